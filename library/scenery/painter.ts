/**
 * Turns drawing calls into the text of one SVG picture. Shapes come back as strings which the
 * caller puts in painting order, while gradients, clips, masks and filters are stored in the
 * painter and come back as `url(#…)` references that can serve as a fill or a style. `svg`
 * therefore has to come last and on the same painter. Random details come from one seeded
 * sequence, so the same calls in the same order give the same picture, and an added call shifts
 * all later ones.
 */
export const palette: Record<string, string> = {
  ink: '#17132b',
  indigo: '#2a2350',
  plum: '#4a2f63',
  mauve: '#7d5383',
  rose: '#d0617c',
  coral: '#f08a6c',
  amber: '#f6b35e',
  cream: '#fdebcb',
  mist: '#c9d3e6',
  slate: '#5d6d92',
  deep: '#12414d',
  teal: '#2c8088',
  glass: '#8fcfc0',
  moss: '#55785a',
};

export type Point = [x: number, y: number];

/**
 * What is not in the palette passes unchanged, which lets hex values and `url(#…)` references
 * serve wherever a colour is expected. A misspelt name passes as well, without an error.
 */
const hex = (name: string) => palette[name] ?? name;
const round = (n: number) => Math.round(n * 10) / 10;

/** The colour between two others; names of the palette and hex values both serve. */
export function mix(a: string, b: string, part: number): string {
  // Reads two digits per channel, so a colour must be a palette name or a hex value of six digits;
  // short ones and gradient references give no usable numbers. Black and white mixed at 0.35 give
  // 89 per channel, `#595959`.
  const channels = (name: string) => [1, 3, 5].map(i => Number.parseInt(hex(name).slice(i, i + 2), 16));
  const [from, to] = [channels(a), channels(b)];
  const channel = (i: number) => Math.round(from[i]! + (to[i]! - from[i]!) * part);
  return `#${[0, 1, 2].map(i => channel(i).toString(16).padStart(2, '0')).join('')}`;
}

type Range = [from: number, to: number];

/**
 * `clip`, `mask` and `filter` expect the references that the painter's methods of those names
 * return; `move` is the text of an SVG transform.
 */
interface GroupStyle {
  blur?: number;
  alpha?: number;
  blend?: 'screen' | 'multiply' | 'soft-light' | 'overlay';
  move?: string;
  clip?: string;
  mask?: string;
  filter?: string;
}

/**
 * Draws one picture: its methods give SVG text and collect the gradients, clips and filters that it needs.
 * Colour stops are written as "colour offset alpha", offset in percent, both numbers optional.
 */
export class Painter {
  private readonly defs: string[] = [];
  private state: number;

  constructor(
    seed: number,
    readonly width = 1080,
    readonly height = 1920,
  ) {
    this.state = seed * 7919 + 17;
  }

  /** A repeatable random number between two bounds. */
  rnd(from = 0, to = 1): number {
    // This is the Mulberry32 generator: a 32-bit state takes a fixed step and is then scrambled.
    // `>>> 0` makes the result unsigned, and dividing by 2^32 gives a share from 0 up to, but not
    // including, 1.
    this.state = (this.state + 0x6d2b79f5) | 0;
    let t = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return from + (((t ^ (t >>> 14)) >>> 0) / 4294967296) * (to - from);
  }

  /**
   * Uses up one random number. The list must not be empty, as there would be nothing to return.
   */
  pick<T>(items: readonly T[]): T {
    return items[Math.floor(this.rnd(0, items.length))]!;
  }

  /**
   * `part` goes from 0 to 1 with both ends included, so five items get 0, 0.25, 0.5, 0.75 and 1. A
   * single item gets 0, which also avoids a division by zero.
   */
  times(count: number, draw: (index: number, part: number) => string): string {
    return Array.from({ length: count }, (_, i) => draw(i, count > 1 ? i / (count - 1) : 0)).join('');
  }

  private define(element: (id: string) => string): string {
    // The id is the current number of definitions, so it is fixed before `element` runs. `element`
    // must not define anything itself, or both would get the same id; nested content has to be
    // finished beforehand. Ids are unique within one painter only.
    const id = `d${this.defs.length}`;
    this.defs.push(element(id));
    return `url(#${id})`;
  }

  private stops(stops: string[]): string {
    return stops
      .map((stop, i) => {
        const [colour, offset, alpha] = stop.split(' ');
        // Without offsets the stops spread evenly: three get 0, 50 and 100, and a single one gets
        // 0. `ink 45 0` is ink at 45 percent, fully transparent. The text is split at spaces, so a
        // colour must not contain any.
        const at = offset ?? String((100 * i) / Math.max(1, stops.length - 1));
        return `<stop offset="${at}%" stop-color="${hex(colour!)}" stop-opacity="${alpha ?? 1}"/>`;
      })
      .join('');
  }

  /** A gradient along a line in the shape's own box, downwards unless told otherwise. */
  down(...stops: string[]): string {
    return this.along([0, 0, 0, 1], ...stops);
  }

  across(...stops: string[]): string {
    return this.along([0, 0, 1, 0], ...stops);
  }

  /**
   * The coordinates are shares of the filled shape's box, from 0 to 1. A shape without any width
   * or height, such as the stroke of a level line, has no such box and needs `between` instead.
   */
  along([x1, y1, x2, y2]: number[], ...stops: string[]): string {
    return this.define(
      id =>
        `<linearGradient id="${id}" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}">${this.stops(stops)}</linearGradient>`,
    );
  }

  /** A gradient between two points of the picture, the same for every shape that it fills. */
  between([x1, y1, x2, y2]: number[], ...stops: string[]): string {
    return this.define(
      id =>
        `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}">${this.stops(stops)}</linearGradient>`,
    );
  }

  /**
   * Centre and radius are shares of the shape's box, so in a box that is not square the gradient
   * becomes an ellipse. `around` takes pixels of the picture and stays round.
   */
  radial([cx, cy, r]: number[], ...stops: string[]): string {
    return this.define(
      id => `<radialGradient id="${id}" cx="${cx}" cy="${cy}" r="${r}">${this.stops(stops)}</radialGradient>`,
    );
  }

  around([cx, cy, r]: number[], ...stops: string[]): string {
    return this.define(
      id =>
        `<radialGradient id="${id}" gradientUnits="userSpaceOnUse" cx="${cx}" cy="${cy}" r="${r}">${this.stops(stops)}</radialGradient>`,
    );
  }

  clip(d: string): string {
    return this.define(id => `<clipPath id="${id}"><path d="${d}"/></clipPath>`);
  }

  /**
   * White parts of the content show and black or empty ones hide. The region reaches 200 beyond
   * the picture on each side, so that blurred or shifted edges are not cut at the border.
   */
  mask(content: string): string {
    return this.define(
      id =>
        `<mask id="${id}" maskUnits="userSpaceOnUse" x="-200" y="-200" width="${this.width + 400}" height="${this.height + 400}">${content}</mask>`,
    );
  }

  /**
   * `room` widens the filter's area on each side by a share of the shape's box: 0.2 starts it at
   * -0.2 and makes it 1.4 wide. Blurred or displaced pixels outside it are cut off.
   */
  filter(content: string, room = 0.2): string {
    return this.define(
      id =>
        `<filter id="${id}" x="${-room}" y="${-room}" width="${1 + 2 * room}" height="${1 + 2 * room}" color-interpolation-filters="sRGB">${content}</filter>`,
    );
  }

  /** Edges that waver a little, as if cut or painted by hand. */
  rough(strength = 8, scale = 0.02): string {
    return this.filter(
      `<feTurbulence type="fractalNoise" baseFrequency="${scale}" numOctaves="2" seed="${Math.floor(this.rnd(1, 99))}"/><feDisplacementMap in="SourceGraphic" scale="${strength}" xChannelSelector="R" yChannelSelector="G"/>`,
      0.05,
    );
  }

  /**
   * `blur` and `filter` both write the CSS property `filter`, so with both set only the second one
   * works; `reflect` nests groups to have the two. An alpha of 0 is kept because it is compared
   * with `undefined`, whereas a blur of 0 is simply left out.
   */
  group(style: GroupStyle, ...content: string[]): string {
    const css = [
      style.blur && `filter:blur(${style.blur}px)`,
      style.filter && `filter:${style.filter}`,
      style.blend && `mix-blend-mode:${style.blend}`,
    ].filter(Boolean);
    const attributes = [
      css.length > 0 && `style="${css.join(';')}"`,
      style.alpha !== undefined && `opacity="${style.alpha}"`,
      style.move && `transform="${style.move}"`,
      style.clip && `clip-path="${style.clip}"`,
      style.mask && `mask="${style.mask}"`,
    ].filter(Boolean);
    return `<g ${attributes.join(' ')}>${content.join('')}</g>`;
  }

  path(d: string, fill: string, extra = ''): string {
    return `<path d="${d}" fill="${hex(fill)}" ${extra}/>`;
  }

  line(d: string, colour: string, width: number, extra = ''): string {
    return `<path d="${d}" fill="none" stroke="${hex(colour)}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${extra}/>`;
  }

  rect(x: number, y: number, w: number, h: number, fill: string, extra = ''): string {
    return `<rect x="${round(x)}" y="${round(y)}" width="${round(w)}" height="${round(h)}" fill="${hex(fill)}" ${extra}/>`;
  }

  oval(cx: number, cy: number, rx: number, ry: number, fill: string, extra = ''): string {
    return `<ellipse cx="${round(cx)}" cy="${round(cy)}" rx="${round(rx)}" ry="${round(ry)}" fill="${hex(fill)}" ${extra}/>`;
  }

  wash(fill: string, extra = ''): string {
    return this.rect(0, 0, this.width, this.height, fill, extra);
  }

  poly(points: Point[]): string {
    return `M${points.map(([x, y]) => `${round(x)} ${round(y)}`).join('L')}Z`;
  }

  /** A smooth line through all points. */
  curve(points: Point[], closed = false): string {
    // Looks up a point beyond either end: a closed line wraps round to the other end, an open one
    // repeats its last point, which lets it finish without an extra bend.
    const at = (i: number) =>
      closed
        ? points[(i + points.length) % points.length]!
        : points[Math.max(0, Math.min(points.length - 1, i))]!;
    const parts = [`M${round(points[0]![0])} ${round(points[0]![1])}`];
    for (let i = 0; i < points.length - (closed ? 0 : 1); i++) {
      const [p0, p1, p2, p3] = [at(i - 1), at(i), at(i + 1), at(i + 2)];
      // A Catmull-Rom spline written as Bézier curves: a handle lies a sixth of the way between
      // the neighbours of its point. An open line through (0, 0), (60, 0) and (120, 60) starts
      // with handles at (10, 0) and (40, -10).
      const handle = (a: Point, b: Point, from: Point, sign: number) =>
        `${round(from[0] + (sign * (b[0] - a[0])) / 6)} ${round(from[1] + (sign * (b[1] - a[1])) / 6)}`;
      parts.push(`C${handle(p0, p2, p1, 1)} ${handle(p1, p3, p2, -1)} ${round(p2[0])} ${round(p2[1])}`);
    }
    return parts.join('') + (closed ? 'Z' : '');
  }

  /** A smooth skyline that is filled down to a level. */
  ridge(points: Point[], bottom: number): string {
    // The points should run from one side to the other, as the outline drops from the last one to
    // the level and returns below the first.
    return `${this.curve(points)}L${points.at(-1)![0]} ${bottom}L${points[0]![0]} ${bottom}Z`;
  }

  /** A shape with a thin edge of light where the light meets it. */
  lit(d: string, fill: string, rim: string, dx = 4, dy = 4): string {
    // The whole shape is painted in the rim's colour, then again in its fill, shifted by `dx` and
    // `dy` and clipped to the unshifted outline. Positive values thus leave the edge of light at
    // the upper left. The clip sits on the outer group, since on the path itself it would be
    // shifted too.
    return `${this.path(d, rim)}<g clip-path="${this.clip(d)}"><path d="${d}" fill="${hex(fill)}" transform="translate(${dx} ${dy})"/></g>`;
  }

  glow(x: number, y: number, r: number, colour: string, alpha = 0.8, flat = 1): string {
    // The light falls off quickly at first: an alpha of 0.8 is 0.4 at 22 percent of the radius,
    // about 0.11 at 55 and 0 at the rim. Blended as `screen`, it can only brighten what was drawn
    // before it.
    const fill = this.radial(
      [0.5, 0.5, 0.5],
      `${colour} 0 ${alpha}`,
      `${colour} 22 ${alpha * 0.5}`,
      `${colour} 55 ${alpha * 0.14}`,
      `${colour} 100 0`,
    );
    return `<g style="mix-blend-mode:screen">${this.oval(x, y, r, r * flat, fill)}</g>`;
  }

  /** A soft beam from a point towards a far edge. */
  beam(from: Point, a: Point, b: Point, colour: string, alpha = 0.5, blur = 14): string {
    // The fade runs from the source to the middle of the far edge, in the picture's own
    // coordinates, so it follows the beam in any direction.
    const far: Point = [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2];
    const fill = this.between(
      [...from, ...far],
      `${colour} 0 ${alpha}`,
      `${colour} 45 ${alpha * 0.4}`,
      `${colour} 100 0`,
    );
    return this.group({ blur, blend: 'screen' }, this.path(this.poly([from, a, b]), fill));
  }

  /** Drifting fog in a band of the picture, thickest in the middle of the band. */
  fog(y: number, h: number, colour: string, alpha = 0.7, scale = 1): string {
    // The matrix turns the noise's green channel into opacity, 3.2 × green - 1.05: below about
    // 0.33 there is no fog, above 0.64 it is full. The lower frequency across than down stretches
    // the patches sideways, and the last step keeps the band's colour only where there is fog.
    const drift = this.filter(
      `<feTurbulence type="fractalNoise" baseFrequency="${0.0016 * scale} ${0.0062 * scale}" numOctaves="4" seed="${Math.floor(this.rnd(1, 99))}"/><feColorMatrix values="0 0 0 0 1 0 0 0 0 1 0 0 0 0 1 0 3.2 0 0 -1.05"/><feComposite in="SourceGraphic" operator="in"/>`,
      0,
    );
    return this.group(
      { filter: drift },
      this.rect(0, y, this.width, h, this.down(`${colour} 0 0`, `${colour} 50 ${alpha}`, `${colour} 100 0`)),
    );
  }

  /** Long flat clouds, scattered between these bounds of their middles and half widths. */
  clouds(
    count: number,
    blur: number,
    { x, y, w, h }: Record<'x' | 'y' | 'w' | 'h', Range>,
    colour: string,
    alpha: () => number,
  ): string {
    const cloud = () =>
      this.oval(
        this.rnd(...x),
        this.rnd(...y),
        this.rnd(...w),
        this.rnd(...h),
        colour,
        `opacity="${alpha().toFixed(2)}"`,
      );
    // One blur for the whole group lets overlapping clouds melt into each other.
    return this.group({ blur }, this.times(count, cloud));
  }

  stars(count: number, x: number, y: number, w: number, h: number, colour = 'cream'): string {
    return this.times(count, () => {
      // The fourth power keeps most stars small: a random 0.5 gives a radius of about 1.1, and the
      // largest stay below 3.9.
      const size = this.rnd() ** 4 * 3 + 0.9;
      return this.oval(
        this.rnd(x, x + w),
        this.rnd(y, y + h),
        size,
        size,
        colour,
        `opacity="${round(this.rnd(0.3, 1))}"`,
      );
    });
  }

  /** Broken streaks of a light on water or wet ground. */
  shimmer(
    x: number,
    y: number,
    length: number,
    spread: number,
    colour: string,
    count = 26,
    alpha = 0.7,
  ): string {
    return this.times(count, () => {
      // `part` is the distance down the streak. Marks further along are on average wider, and they
      // are thicker and fainter: the thickness grows from 1.6 to 5.6 while the opacity drops to 30
      // percent. The power above 1 gathers more of them near the start.
      const part = this.rnd() ** 1.3;
      const w = spread * (0.25 + part * 0.75) * this.rnd(0.3, 1);
      return this.oval(
        x + this.rnd(-0.35, 0.35) * spread * (0.4 + part),
        y + part * length,
        w,
        1.6 + part * 4,
        colour,
        `opacity="${round(alpha * this.rnd(0.3, 1) * (1 - part * 0.7))}"`,
      );
    });
  }

  /** The same things upside down in water or on a wet floor below the given level. */
  reflect(y: number, depth: number, alpha: number, content: string, blur = 3): string {
    const ripple = this.filter(
      '<feTurbulence type="fractalNoise" baseFrequency=".004 .05" numOctaves="2" seed="5"/><feDisplacementMap in="SourceGraphic" scale="34" xChannelSelector="R" yChannelSelector="A"/>',
      0,
    );
    const fade = this.mask(
      this.rect(-200, y, this.width + 400, depth, this.down('#ffffff 0 1', '#ffffff 100 0')),
    );
    // The matrix maps a height v to 2y - v, so something 40 above the level appears 40 below it.
    // The fade sits on the outermost group, where it is neither flipped nor rippled and runs out
    // at the given depth.
    return this.group(
      { mask: fade, alpha },
      this.group({ filter: ripple }, this.group({ blur, move: `matrix(1 0 0 -1 0 ${2 * y})` }, content)),
    );
  }

  sag([x1, y1]: Point, [x2, y2]: Point, depth: number): string {
    // A quadratic curve passes halfway between its control point and the middle of its ends, so
    // the control point hangs twice as deep as the line should.
    return `M${x1} ${y1}Q${(x1 + x2) / 2} ${(y1 + y2) / 2 + depth * 2} ${x2} ${y2}`;
  }

  /** The point of a hanging line at a part of its way. */
  onSag([x1, y1]: Point, [x2, y2]: Point, depth: number, part: number): Point {
    // Must use the same control point as `sag`, or things would float beside their line. Between
    // (0, 0) and (100, 0) with a depth of 20, the part 0.5 gives (50, 20).
    const [cx, cy] = [(x1 + x2) / 2, (y1 + y2) / 2 + depth * 2];
    const at = (a: number, c: number, b: number) =>
      (1 - part) ** 2 * a + 2 * part * (1 - part) * c + part ** 2 * b;
    return [at(x1, cx, x2), at(y1, cy, y2)];
  }

  /** Boards that run towards a vanishing point. */
  boards(vanish: Point, top: number, bottom: number, count: number, colours: string[], seam: string): string {
    const [vx, vy] = vanish;
    const reach = this.width * 1.5;
    // `x` is a place on the bottom edge, pulled towards the vanishing point as `y` rises: halfway
    // up, half the distance is left. The bottom must not be at the vanishing point's height, as
    // that would divide by zero.
    const at = (x: number, y: number): Point => [vx + ((x - vx) * (y - vy)) / (bottom - vy), y];
    // The boards cover three picture widths at the bottom, because they narrow towards the top and
    // would otherwise leave the corners bare.
    const edges = Array.from({ length: count + 1 }, (_, i) => vx - reach + (2 * reach * i) / count);
    return edges
      .slice(0, -1)
      .map((x, i) => {
        const next = edges[i + 1]!;
        const d = this.poly([at(x, top), at(next, top), at(next, bottom), at(x, bottom)]);
        return (
          this.path(d, this.pick(colours)) +
          this.line(`M${at(next, top).join(' ')}L${at(next, bottom).join(' ')}`, seam, 3, 'opacity=".5"')
        );
      })
      .join('');
  }

  leaf(x: number, y: number, length: number, angle: number, fill: string, width = 0.26): string {
    // `w` is how far the curve's handles stand out; the leaf itself reaches three quarters of that
    // on each side. A length of 100 at 0.26 is thus 39 wide. The root is at (x, y), and at angle 0
    // the tip points straight up.
    const w = length * width;
    return `<path transform="translate(${round(x)} ${round(y)}) rotate(${round(angle)})" d="M0 0C${round(w)} ${round(-length * 0.25)} ${round(w)} ${round(-length * 0.7)} 0 ${round(-length)}C${round(-w)} ${round(-length * 0.7)} ${round(-w)} ${round(-length * 0.25)} 0 0Z" fill="${hex(fill)}"/>`;
  }

  /** A tuft of leaves that fans out from its root. */
  tuft(x: number, y: number, size: number, count: number, fills: string[], open = 70, width = 0.2): string {
    // The angles run from `-open` to `open`, each off by up to 8 degrees. A single leaf gets the
    // part 0 and so leans fully to the left.
    return this.times(count, (_, part) =>
      this.leaf(
        x + this.rnd(-0.1, 0.1) * size,
        y,
        size * this.rnd(0.6, 1),
        -open + 2 * open * part + this.rnd(-8, 8),
        this.pick(fills),
        width,
      ),
    );
  }

  steam(x: number, y: number, height: number, colour = 'cream', alpha = 0.35): string {
    // `sway` sets where a strand's wave starts, so the three do not run in parallel. The swing
    // grows from 8 at the foot to 50 at the top, as rising steam spreads.
    const strand = (sway: number, width: number) =>
      this.line(
        this.curve(
          Array.from(
            { length: 7 },
            (_, i): Point => [x + Math.sin(i * 1.25 + sway) * (8 + i * 7) + sway * 4, y - (height * i) / 6],
          ),
        ),
        this.between([0, y, 0, y - height], `${colour} 0 0`, `${colour} 25 ${alpha}`, `${colour} 100 0`),
        width,
      );
    return this.group({ blur: 11, blend: 'screen' }, strand(0, 34), strand(2.1, 22), strand(4, 26));
  }

  /** A paper lantern with its light. */
  lantern(x: number, y: number, r: number, colour: string, flat = 0.86, light = 0.5): string {
    const body = this.radial(
      [0.45, 0.55, 0.62],
      `${mix(colour, 'cream', 0.75)} 0`,
      `${mix(colour, 'cream', 0.25)} 40`,
      `${colour} 78`,
      `${mix(colour, 'plum', 0.45)} 100`,
    );
    const ribs = [-0.62, -0.22, 0.22, 0.62].map(k =>
      this.line(
        `M${round(x + k * r * 0.4)} ${round(y - r * flat)}Q${round(x + k * r * 1.9)} ${round(y)} ${round(x + k * r * 0.4)} ${round(y + r * flat)}`,
        mix(colour, 'plum', 0.5),
        Math.max(1, r * 0.025),
        'opacity=".35"',
      ),
    );
    const cap = mix('plum', 'ink', 0.4);
    // The order matters: the glow lies behind the body, the ribs on it, and the two caps cover the
    // places where the ribs meet. `colour` also goes through `mix`, so it must be a palette name
    // or six hex digits.
    return [
      this.glow(x, y, r * 4.2, colour, light),
      this.oval(x, y, r, r * flat, body),
      ...ribs,
      this.rect(x - r * 0.34, y - r * flat - r * 0.1, r * 0.68, r * 0.16, cap, `rx="${round(r * 0.05)}"`),
      this.rect(x - r * 0.3, y + r * flat - r * 0.06, r * 0.6, r * 0.14, cap, `rx="${round(r * 0.05)}"`),
      this.line(
        `M${round(x)} ${round(y + r * flat)}v${round(r * 0.7)}`,
        mix(colour, 'plum', 0.3),
        Math.max(1.5, r * 0.07),
      ),
    ].join('');
  }

  /** A string of small bulbs between two points. */
  bulbs(a: Point, b: Point, depth: number, count: number, colours: string[], size = 7, light = 0.6): string {
    return (
      this.line(this.sag(a, b, depth), 'ink', 2.5, 'opacity=".8"') +
      this.times(count, i => {
        // The half step keeps bulbs off the ends of the line: four of them hang at 0.125, 0.375,
        // 0.625 and 0.875 of the way.
        const [x, y] = this.onSag(a, b, depth, (i + 0.5) / count);
        const colour = this.pick(colours);
        return (
          this.glow(x, y + size, size * 7, colour, light) +
          this.oval(x, y + size, size * 0.8, size, mix(colour, 'cream', 0.7))
        );
      })
    );
  }

  /** A standing passer-by, seen as a soft shape. */
  person(x: number, y: number, h: number, fill: string, rim?: string): string {
    // `y` is the ground under the feet. The outline goes up the left side and down the right; only
    // points from the shoulders up get `lean`, so the feet stay in place. The head's centre at
    // 0.92 of the height brings its top to almost exactly `h`.
    const w = h * this.rnd(0.13, 0.17);
    const lean = this.rnd(-0.02, 0.02) * h;
    const head = h * 0.068;
    const d = this.curve(
      [
        [x - w * 0.5, y],
        [x - w * 0.85, y - h * 0.42],
        [x - w + lean, y - h * 0.74],
        [x - w * 0.3 + lean, y - h * 0.845],
        [x + w * 0.3 + lean, y - h * 0.845],
        [x + w + lean, y - h * 0.74],
        [x + w * 0.85, y - h * 0.42],
        [x + w * 0.5, y],
      ],
      true,
    );
    const top =
      this.oval(x + lean, y - h * 0.92, head * 0.86, head * 1.1, rim ?? fill) +
      (rim ? this.oval(x + lean + 2, y - h * 0.92 + 3, head * 0.86, head * 1.1, fill) : '');
    return (rim ? this.lit(d, fill, rim, 3, 3) : this.path(d, fill)) + top;
  }

  /** The last touch of every picture: paint texture, a darker frame and one tone over everything. */
  finish(tone: string, toneAlpha = 0.12, frame = 0.42, texture = 0.16): string {
    // The noise replaces its source completely, so the wash that it is applied to only supplies
    // the area, not a colour. The matrix copies the red channel to all three, which gives a grey
    // with more contrast.
    const paint = this.filter(
      `<feTurbulence type="fractalNoise" baseFrequency=".009 .014" numOctaves="4" seed="8"/><feColorMatrix values="1.6 0 0 0 -.3 1.6 0 0 0 -.3 1.6 0 0 0 -.3 0 0 0 0 1"/>`,
      0,
    );
    const vignette = this.radial([0.5, 0.42, 0.75], 'ink 45 0', `ink 100 ${frame}`);
    // These washes blend with what lies beneath them, so `finish` belongs at the end of a list.
    // The vignette stays clear up to 45 percent of its radius and darkens to `frame` at the rim.
    return [
      this.group({ blend: 'soft-light', alpha: toneAlpha }, this.wash(tone)),
      `<g style="mix-blend-mode:soft-light" opacity="${texture}"><g style="filter:${paint}">${this.wash('ink')}</g></g>`,
      this.group({ blend: 'multiply' }, this.wash(vignette)),
    ].join('');
  }

  svg(content: string[]): string {
    return `<svg xmlns="http://www.w3.org/2000/svg" width="${this.width}" height="${this.height}" viewBox="0 0 ${this.width} ${this.height}"><defs>${this.defs.join('')}</defs>${content.join('')}</svg>`;
  }
}

/**
 * Returns its parts from back to front. They may refer to definitions of the painter that was
 * passed in, so that same painter has to write the picture.
 */
export type Place = (p: Painter) => string[];
