import type { Painter, Point } from './painter';

/**
 * One-point perspective along a street or corridor. A place in it has a side (-1 left, 1 right), a distance
 * (1 is the picture's own plane, more is farther), a height below the eye, and how far it stands out from the wall.
 */
export class Alley {
  constructor(
    private readonly p: Painter,
    readonly vanish: Point,
    readonly half: number,
  ) {}

  at(side: number, distance: number, below: number, out = 0): Point {
    return [this.vanish[0] + (side * (this.half - out)) / distance, this.vanish[1] + below / distance];
  }

  /** A face along the street, between two distances and two heights. */
  wall(side: number, near: number, far: number, top: number, bottom: number, out = 0): string {
    return this.p.poly([
      this.at(side, near, top, out),
      this.at(side, far, top, out),
      this.at(side, far, bottom, out),
      this.at(side, near, bottom, out),
    ]);
  }

  /** A sloping or level face that reaches from one line along the street to another. */
  slope(side: number, near: number, far: number, [top, inner]: Point, [bottom, outer]: Point): string {
    return this.p.poly([
      this.at(side, near, top, inner),
      this.at(side, far, top, inner),
      this.at(side, far, bottom, outer),
      this.at(side, near, bottom, outer),
    ]);
  }

  /** A face towards the reader, from the wall outwards. */
  front(side: number, distance: number, top: number, bottom: number, from: number, to: number): string {
    return this.p.poly([
      this.at(side, distance, top, from),
      this.at(side, distance, top, to),
      this.at(side, distance, bottom, to),
      this.at(side, distance, bottom, from),
    ]);
  }
}
