/*
 * Draws a mouth as SVG text from a lip colour and a named expression. The numbers in MOUTHS place
 * the two corners, the middle and the opening, and mouth turns them into two shared curves, the
 * edge under the upper lip and the lower rim of the opening. Both lips and the cavity are built on
 * these curves, so they meet without gaps. The parts are then stacked from the lower lip up and
 * tilted together with the head.
 */
import { at, fill, line, stroke, within } from './geometry';
import { lean } from './head';

/** Upper lip, lower lip and its gloss, each with an opacity that lets the skin show through. */
export const LIPS = {
  natural: ['#a8414c', 0.5, '#c25560', 0.42, 0.3],
  rose: ['#b23a5c', 0.8, '#d4627f', 0.82, 0.45],
  coral: ['#c4483f', 0.82, '#e97563', 0.85, 0.45],
  brightred: ['#a3182f', 0.95, '#d0303f', 0.95, 0.5],
  plum: ['#54193f', 0.9, '#7d2f5c', 0.9, 0.4],
} satisfies Record<string, [string, number, string, number, number]>;

export type LipColour = keyof typeof LIPS;

/**
 * All lengths are relative to the mouth's centre at (411, 343), and y grows downwards. Negative
 * corner heights therefore lift the corners, as in smile, and positive ones pull them down, as in
 * sad. The near corner is the one on the left of the picture.
 */
interface Mouth {
  half: number;
  /** Heights of the near and the far corner and of the middle of the upper lip's edge. */
  near: number;
  far: number;
  mid: number;
  /** How far the mouth is open, and what shows. */
  open?: number;
  /**
   * Either value draws the upper teeth; 'both' adds a lower row.
   */
  teeth?: 'upper' | 'both';
  tongue?: boolean;
  x?: number;
  y?: number;
  /** How full the lips are; stretched lips are thinner. */
  full?: number;
}

export const MOUTHS = {
  calm: { half: 18, near: -1.5, far: -1.9, mid: 1 },
  smile: { half: 24, near: -6, far: -6.5, mid: 2, full: 0.85 },
  grin: { half: 27, near: -8, far: -8.5, mid: -2, open: 14, teeth: 'upper', full: 0.7 },
  laugh: { half: 28, near: -9, far: -9, mid: -5, open: 21, teeth: 'upper', tongue: true, full: 0.62, y: -1 },
  smirk: { half: 21, near: 2, far: -9, mid: 1.5 },
  aside: { half: 14, near: 2.5, far: -2, mid: -0.5, x: 6 },
  sad: { half: 18, near: 6, far: 6, mid: -2.5 },
  sob: { half: 21, near: 7, far: 7, mid: -4, open: 10, teeth: 'upper', full: 0.75 },
  worried: { half: 18, near: 5, far: 4, mid: -1.5, open: 5.5, teeth: 'upper', full: 0.85 },
  shy: { half: 15, near: -3, far: -3.5, mid: 1.5 },
  pressed: { half: 20, near: 5, far: 4.5, mid: -1.5, full: 0.65 },
  shout: { half: 25, near: 5, far: 4, mid: -10, open: 23, teeth: 'both', tongue: true, full: 0.62 },
  disgust: { half: 22, near: 7, far: -2, mid: -6, open: 8, teeth: 'upper', full: 0.8 },
  gasp: { half: 12.5, near: 2, far: 2, mid: -9, open: 20, full: 0.75 },
} satisfies Record<string, Mouth>;

export type MouthState = keyof typeof MOUTHS;

export function mouth(colour: LipColour, state: MouthState, male: boolean): string {
  // The entries of MOUTHS keep their own narrow types, so the wider type is needed to read fields
  // that some of them lack.
  const shape: Mouth = MOUTHS[state];
  const { half, near, far, mid, open = 0, full = 1 } = shape;
  const [x0, y0] = [411 + (shape.x ?? 0), 343 + (shape.y ?? 0)];
  const p = (x: number, y: number) => at(x0 + x, y0 + y);
  const [upperColour, upperAlpha, lowerColour, lowerAlpha, gloss] = LIPS[colour];
  // Lip heights shrink with full and again for a male face: for calm the upper lip goes from 5.2
  // to 3.64 and the lower from 7.2 to 5.4.
  const top = 5.2 * full * (male ? 0.7 : 1);
  const bottom = 7.2 * full * (male ? 0.75 : 1);
  // Only a closed mouth gets the small wave in the middle of its line; an open one has a smooth
  // upper edge.
  const dip = open ? 0 : 1.2;
  // Runs from the near to the far corner but has no move command, so whatever uses it must first
  // set the starting point.
  const edge = `C${p(-half * 0.6, near * 0.45 + mid * 0.7)} ${p(-half * 0.25, mid - dip)} ${p(0, mid + dip)}C${p(half * 0.25, mid - dip)} ${p(half * 0.6, far * 0.45 + mid * 0.7)} ${p(half, far)}`;
  const floor = mid + open;
  // Runs back from the far corner to the near one. When the mouth is closed it is edge with its
  // points in reverse, so the two lips touch along one line; when it is open it sinks to floor,
  // for grin -2 + 14 = 12.
  const low = open
    ? `C${p(half * 0.82, floor * 0.72 + far * 0.2)} ${p(half * 0.45, floor)} ${p(0, floor)}C${p(-half * 0.45, floor)} ${p(-half * 0.82, floor * 0.72 + near * 0.2)} ${p(-half, near)}`
    : `C${p(half * 0.6, far * 0.45 + mid * 0.7)} ${p(half * 0.25, mid - dip)} ${p(0, mid + dip)}C${p(-half * 0.25, mid - dip)} ${p(-half * 0.6, near * 0.45 + mid * 0.7)} ${p(-half, near)}`;
  const cavity = `M${p(-half, near)}${edge}${low}Z`;
  // Goes right along edge and returns over the top of the lip. The control points rise higher than
  // the middle point, which leaves a notch there between two peaks.
  const upperLip = `M${p(-half, near)}${edge}C${p(half * 0.66, far * 0.6 + mid * 0.4 - top * 0.75)} ${p(half * 0.34, mid - top * 1.35)} ${p(0, mid - top * 0.72)}C${p(-half * 0.34, mid - top * 1.35)} ${p(-half * 0.66, near * 0.6 + mid * 0.4 - top * 0.75)} ${p(-half, near)}Z`;
  // The lowest point of the lower lip; the shadow below the mouth hangs from it too. For calm on a
  // female face it is 1 + 7.2 * 1.2 = 9.64.
  const reach = floor + bottom * 1.2;
  const lowerLip = `M${p(half * 0.94, far + 0.3)}${low}C${p(-half * 0.7, floor * 0.75 + near * 0.25 + bottom * 0.85)} ${p(-half * 0.4, reach)} ${p(0, reach)}C${p(half * 0.4, reach)} ${p(half * 0.7, floor * 0.75 + far * 0.25 + bottom * 0.85)} ${p(half * 0.94, far + 0.3)}Z`;
  let inside = '';
  // Tongue and teeth are drawn larger than the opening and are cut to the cavity when the parts
  // are joined. The teeth come after the tongue and cover it where they overlap.
  if (open) {
    inside = fill(cavity, '#4a1430');
    if (shape.tongue)
      inside += `<ellipse cx="${x0}" cy="${y0 + floor + 1}" rx="${half * 0.55}" ry="${open * 0.36}" fill="#d3566a"/>`;
    if (shape.teeth)
      inside += fill(
        `M${p(-half - 2, near - 3)}${edge}L${p(half, far + 3)}C${p(half * 0.6, mid + open * 0.5)} ${p(-half * 0.6, mid + open * 0.5)} ${p(-half, near + 3)}Z`,
        '#fff4ea',
      );
    if (shape.teeth === 'both')
      inside += fill(
        `M${p(-half * 0.7, floor + 2)}C${p(-half * 0.5, floor - 5)} ${p(half * 0.5, floor - 5)} ${p(half * 0.7, floor + 2)}Z`,
        '#ecd9d8',
      );
  }
  // A short stroke beyond each corner that carries on its direction: up for a negative height,
  // down for zero or more.
  const corner = (side: number, y: number) =>
    stroke(
      line([
        [x0 + side * half, y0 + y - 1],
        [x0 + side * (half + 2.2), y0 + y + (y < 0 ? -1.5 : 1.5)],
      ]),
      '#6d2740',
      2,
      0.55,
    );
  // The gloss is cut to the lower lip and lies under the upper one. The cavity, or the dark line
  // of a closed mouth, comes after both lips so that their edges do not cover it.
  return lean(
    fill(lowerLip, lowerColour, lowerAlpha) +
      within(
        lowerLip,
        `<ellipse cx="${x0 - 3}" cy="${y0 + floor + bottom * 0.55}" rx="${half * 0.34}" ry="${bottom * 0.24}" fill="#fff1e6" opacity="${gloss}"/>`,
      ) +
      fill(upperLip, upperColour, upperAlpha) +
      (open ? within(cavity, inside) : stroke(`M${p(-half, near)}${edge}`, '#5a1c36', 1.9, 0.85)) +
      corner(-1, near) +
      corner(1, far) +
      `<ellipse cx="${x0}" cy="${y0 + reach + 4.5}" rx="${half * 0.45}" ry="1.8" fill="#7a3040" opacity=".2"/>`,
  );
}
