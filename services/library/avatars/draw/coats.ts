/*
 * Draws coats, a jacket, a cardigan and an apron as strings of SVG markup, in which later pieces
 * cover earlier ones. Five of them hand a cut, sleeve measures and trimmings to one shared
 * builder, which makes two front panels from the figure's side outline; the apron is put together
 * on its own from straps, a bib and a tie. The two tables at the end go together by name: one
 * pairs a garment with its tones, the other gives the lining for the longer ones.
 */
import type { Figure } from './body';
import { dot, fill, line, outline, type Point, solid, stroke, type Tone } from './geometry';
import { CLOTH } from './palette';
import { dressed, fold, seam, side, type Sleeve } from './tailor';
import type { Garment } from './tops';

interface CoatCut {
  /**
   * The y coordinate of the lower edge; y grows downwards, so a longer coat has a larger hem.
   */
  hem: number;
  ease: number;
  /**
   * Extra width on each side at the hem; it grows from nothing at y 690.
   */
  flare: number;
  /** Distance of the two front edges from the middle at the chest and at the hem. */
  gap: readonly [chest: number, hem: number];
}

/**
 * Walks round one front half: collar, shoulder, down the side, along the hem and up the front
 * edge. Both halves measure from the middle line at x 404, and sign mirrors the offsets.
 */
function panel(f: Figure, which: 'left' | 'right', { hem, ease, flare, gap }: CoatCut): string {
  const sign = which === 'left' ? -1 : 1;
  const index = which === 'left' ? 0 : 1;
  const collar = f.collar[index];
  const shoulder = f.shoulders[index];
  const edge = side(f, which, hem, ease).map(([x, y, corner]): Point => {
    // The share of the flare at this height: with hem 1010 and flare 22, a point at y 850 moves
    // out by 160 / 320 * 22 = 11. The jacket's hem of 672 lies above 690, so the divisor is held
    // at 1 or more.
    const low = Math.max(0, (y - 690) / Math.max(hem - 690, 1));
    return [x + sign * flare * Math.min(low, 1), y, corner ?? 0];
  });
  // The front edge bends through the mean of both gaps: gaps 26 and 48 with hem 1010 put that
  // point 37 from the middle at y 805.
  return outline([
    [collar[0] - sign * 2, collar[1] - 8, 1],
    [shoulder[0] - sign * 15, shoulder[1] - 11],
    [shoulder[0] + sign * (ease * 0.6), shoulder[1] + 8],
    ...edge,
    [404 + sign * gap[1], hem + 7, 1],
    [404 + sign * (gap[0] + gap[1]) * 0.5, (hem + 520) / 2 + 40],
    [404 + sign * gap[0], 520],
    [collar[0] - sign * 3, collar[1] + 24],
  ]);
}

/**
 * The tip of a lapel lies on the panel's front edge, so gap has to repeat the chest gap of the
 * cut, as the three callers do. The middle three corners form the notch: for depth 130 they lie
 * 58.5, 65 and 80.6 below the collar point.
 */
const lapels = (f: Figure, tone: Tone, depth: number, gap: number) =>
  ([-1, 1] as const)
    .map(sign => {
      const [x, y] = f.collar[sign < 0 ? 0 : 1];
      return solid(
        outline([
          [x - sign * 7, y - 16, 1],
          [x + sign * 13, y - 2],
          [x + sign * 24, y + depth * 0.45, 1],
          [x + sign * 12, y + depth * 0.5, 1],
          [x + sign * 18, y + depth * 0.62, 1],
          [404 + sign * gap, y + depth, 1],
          [x - sign * 2, y + depth * 0.35],
        ]),
        tone,
        { dx: sign < 0 ? 4 : 7, dy: 3 },
      );
    })
    .join('');

/**
 * The left panel is painted after the right one and wins where they meet. The trimmings in `over`
 * come last, or the panels would hide them.
 */
const open = (f: Figure, tone: Tone, cut: CoatCut, sleeves: Sleeve, over: string) => {
  const inner = (sign: number) =>
    fold(tone, [[404 + sign * (cut.gap[0] + 26), 560], [404 + sign * (cut.gap[0] + 34), 660], [404 + sign * (cut.gap[1] + 34), cut.hem]], 3.4, 0.32);
  return dressed(
    f,
    tone,
    sleeves,
    solid(panel(f, 'right', cut), tone, { dx: 13, dy: 3, over: inner(1) }) +
      solid(panel(f, 'left', cut), tone, { dx: 9, dy: 3, over: inner(-1) }) +
      over,
  );
};

/**
 * The slits hang from the figure's own left and right edge, so they follow its width; the coat
 * sets just their height.
 */
const pockets = (f: Figure, tone: Tone, y: number) =>
  seam(tone, [[f.sides[4]![1] + 2, y], [f.sides[4]![1] + 32, y - 5]], 4, 0.6) + seam(tone, [[f.sides[4]![2] - 30, y - 6], [f.sides[4]![2], y - 2]], 4, 0.6);

const coat: Garment = (f, tone) =>
  open(
    f,
    tone,
    { hem: 1010, ease: 10, flare: 22, gap: [26, 48] },
    { length: 0.98, ease: 9, cuff: 9, band: tone },
    pockets(f, tone, 700) + lapels(f, tone, 130, 26),
  );

const labcoat: Garment = (f, tone) =>
  open(
    f,
    tone,
    { hem: 930, ease: 9, flare: 12, gap: [24, 34] },
    { length: 0.98, ease: 8, cuff: 9 },
    pockets(f, tone, 712) +
      lapels(f, tone, 112, 24) +
      stroke(`M436 528h28`, tone.deep, 2.4, 0.6) +
      stroke('M446 530v-16M454 530v-13', CLOTH.teal.base, 3.2),
  );

const oilskin: Garment = (f, tone) => {
  const hood = outline([
    [366, 386, 1],
    [340, 404],
    [340, 434],
    [374, 452],
    [404, 468, 1],
    [436, 450],
    [470, 432],
    [468, 402],
    [444, 384, 1],
    [430, 414],
    [405, 434],
    [380, 416],
  ]);
  const toggles = [520, 580, 640, 700]
    .map(y => stroke(`M386 ${y}q18 -7 36 0`, CLOTH.cream.base, 3.4) + dot(386, y, 4.4, CLOTH.brown.base) + dot(422, y, 4.4, CLOTH.brown.base))
    .join('');
  // A chest gap of 0 makes the panels meet in the middle, and the hood comes last to lie over
  // them.
  return open(
    f,
    tone,
    { hem: 860, ease: 13, flare: 20, gap: [0, 6] },
    { length: 0.98, ease: 11, cuff: 12, band: tone },
    seam(tone, [[408, 470], [409, 660], [411, 866]], 3, 0.6) + pockets(f, tone, 740) + toggles + solid(hood, tone, { dx: 7, dy: 6 }),
  );
};

const jacket: Garment = (f, tone) =>
  open(
    f,
    tone,
    { hem: 672, ease: 10, flare: 0, gap: [30, 38] },
    { length: 0.98, ease: 8, cuff: 6, band: tone },
    seam(tone, [[f.sides[3]![1] - 6, 650], [372, 656]], 2, 0.6) +
      seam(tone, [[436, 656], [f.sides[3]![2] + 8, 650]], 2, 0.6) +
      seam(tone, [[f.sides[0]![1] - 4, 502], [372, 506]], 2, 0.5) +
      seam(tone, [[438, 506], [f.sides[0]![2] + 6, 500]], 2, 0.5) +
      lapels(f, tone, 88, 30),
  );

const cardigan: Garment = (f, tone) => {
  // The stroke is 13 wide and covers the panel's front edge. Its end at y 770 is matched by hand
  // to the hem of 768, so change both together.
  const band = (sign: number) =>
    stroke(
      line([
        [f.collar[sign < 0 ? 0 : 1][0] + sign * 2, 402],
        [404 + sign * 34, 470],
        [404 + sign * 27, 560],
        [404 + sign * 34, 770],
      ]),
      tone.shade,
      13,
    );
  return open(
    f,
    tone,
    { hem: 768, ease: 11, flare: 4, gap: [22, 28] },
    { length: 0.97, ease: 9, cuff: 7, band: tone },
    band(-1) + band(1) + pockets(f, tone, 690) + [570, 620, 670, 720].map(y => dot(434, y, 4, tone.light)).join(''),
  );
};

/**
 * The straps come before the bib, which hides their lower ends, and the waist tie comes after it.
 */
const apron: Garment = (f, tone) => {
  const bib = outline([
    [370, 492, 1],
    [404, 498],
    [440, 490, 1],
    [452, 560],
    [f.sides[3]![2] + 4, 626],
    [f.sides[5]![2] + 4, 700],
    [f.sides[5]![2] + 6, 890, 1],
    [404, 902],
    [f.sides[5]![1] - 4, 892, 1],
    [f.sides[5]![1] - 2, 700],
    [f.sides[3]![1] - 3, 628],
    [358, 560],
  ]);
  return (
    stroke(line([[372, 496], [374, 450], [f.collar[0][0] - 3, 406]]), tone.shade, 7) +
    stroke(line([[438, 494], [440, 448], [f.collar[1][0] + 3, 404]]), tone.shade, 7) +
    solid(bib, tone, {
      dx: 13,
      dy: 4,
      over:
        fold(tone, [[380, 640], [366, 740], [352, 890]], 3.4, 0.3) +
        fold(tone, [[430, 640], [444, 740], [456, 890]], 3.4, 0.4) +
        fill('M362 690h84v52q-42 12-84 0z', tone.shade, 0.5) +
        stroke('M362 690h84v52q-42 12-84 0z', tone.deep, 2, 0.4),
    }) +
    stroke(line([[f.sides[3]![1] - 4, 622], [404, 634], [f.sides[3]![2] + 4, 620]]), tone.shade, 8)
  );
};

/** The lining that shows between the legs under a long coat; it lies behind the body. */
export const COAT_BACKS: Record<string, (f: Figure, tone: Tone) => string> = Object.fromEntries(
  (
    [
      ['coat', 1002, 12],
      ['labcoat', 922, 8],
      ['oilskin', 852, 12],
      ['cardigan', 758, 2],
    ] as const
  ).map(([name, hem, flare]) => [
    name,
    (f: Figure, tone: Tone) => {
      // The hems listed above stop 8 to 10 short of the coats' own, 1002 against 1010 for example,
      // so the lining ends higher than the front. The jacket and the apron have no entry, and a
      // lookup by their names gives undefined.
      const last = f.sides[5]!;
      return fill(
        outline([
          [last[1], 660, 1],
          [last[2], 660, 1],
          [last[2] + flare, hem, 1],
          [404, hem - 6],
          [last[1] - flare, hem, 1],
        ]),
        tone.deep,
      );
    },
  ]),
);

/**
 * The keys of COAT_BACKS repeat these names as plain strings, so the type checker won't notice if
 * one is renamed alone.
 */
export const COATS = {
  oilskin: [oilskin, ['amber', 'teal']],
  coat: [coat, ['green', 'plum', 'sand']],
  labcoat: [labcoat, ['white']],
  jacket: [jacket, ['black', 'denim']],
  cardigan: [cardigan, ['mauve', 'moss']],
  apron: [apron, ['cream', 'coral']],
} as const;
