/*
 * Draws what is worn below the waist: belts, trousers, skirts and shoes. Garments are functions
 * from a figure and a tone to markup, and they take their edges from the figure through the tailor
 * helpers, so one definition fits both bodies. Cloth is drawn first with its folds and seams, then
 * the belt over the waist. Shoes come from a factory that turns a short description into such a
 * garment.
 */
import type { Figure } from './body';
import { type Joint, line, outline, type Point, solid, stroke, type Tone } from './geometry';
import { CLOTH } from './palette';
import { fold, legAt, legFolds, seam, side, skirt, trousers } from './tailor';
import type { Garment } from './tops';

/**
 * The edges are looked up at the belt's upper and lower heights separately, so its ends follow the
 * slope of the waist. The buckle has a fixed place, x 396 to 412, because the middle is the same
 * on both figures.
 */
export const belt = (f: Figure, y: number, tone: Tone, buckle: Tone = CLOTH.gold) => {
  const edge = (which: 'left' | 'right', height: number) => side(f, which, height, 3.5).at(-1)![0];
  return (
    solid(
      outline([
        [edge('left', y - 7), y - 7, 1],
        [404, y - 2],
        [edge('right', y - 7), y - 8, 1],
        [edge('right', y + 8), y + 7, 1],
        [404, y + 14],
        [edge('left', y + 8), y + 8, 1],
      ]),
      tone,
      { dx: 8, dy: 2, rim: 1.4 },
    ) + stroke(`M396 ${y - 3}h16v16h-16z`, buckle.base, 3)
  );
};

/**
 * One seam runs down the middle and stops 10 above the crotch; the other two are pockets. These
 * hang from the fifth row of sides, so they move outwards on wider hips: the left one starts at x
 * 332 on the female figure and 324 on the male.
 */
const flies = (f: Figure, tone: Tone, waist: number) =>
  seam(
    tone,
    [
      [404, waist + 8],
      [406, waist + 60],
      [f.crotch[0], f.crotch[1] - 10],
    ],
    1.8,
    0.4,
  ) +
  seam(
    tone,
    [
      [f.sides[4]![1] - 2, 647],
      [f.sides[4]![1] + 20, 636],
      [f.sides[4]![1] + 28, waist + 16],
    ],
    2,
    0.5,
  ) +
  seam(
    tone,
    [
      [f.sides[4]![2] + 2, 645],
      [f.sides[4]![2] - 20, 634],
      [f.sides[4]![2] - 28, waist + 16],
    ],
    2,
    0.5,
  );

/**
 * The belt's y is 7 below the waist, because belt reaches 7 upwards and so meets the cloth's edge
 * at 614. Black is recognised by identity, so the tone must be the CLOTH entry itself to get the
 * plum belt.
 */
const pants: Garment = (f, tone) =>
  solid(trousers(f, { waist: 614, hem: 1134, ease: 5, flare: 7 }), tone, {
    dx: 12,
    dy: 0,
    over: legFolds(f, tone) + flies(f, tone, 614),
  }) + belt(f, 621, tone === CLOTH.black ? CLOTH.plum : CLOTH.brown);

/**
 * The added folds take their x from the leg joints at index 1, 3 and 6 but use fixed heights,
 * ending 4 above the hem of 1150.
 */
const widepants: Garment = (f, tone) =>
  solid(trousers(f, { waist: 590, hem: 1150, ease: 8, flare: 27 }), tone, {
    dx: 14,
    dy: 0,
    over:
      legFolds(f, tone) +
      [f.nearLeg, f.farLeg]
        .map(leg =>
          fold(
            tone,
            [
              [leg[1]![0], 780],
              [leg[3]![0] + 2, 930],
              [leg[6]![0] + 3, 1146],
            ],
            2.6,
            0.4,
          ),
        )
        .join(''),
  }) + belt(f, 597, tone, CLOTH.gold);

/**
 * The folds fan out downwards. For x = 62 with spread 30 the line passes x 439.2 at the top, 467.1
 * halfway and 507.4 at the hem. The two rightmost are darker, and they run 4 past the hem so that
 * no gap shows.
 */
const pleats = (tone: Tone, waist: number, hem: number, spread: number) =>
  [-58, -28, 2, 32, 62]
    .map((x, i) =>
      fold(
        tone,
        [
          [402 + x * 0.6, waist + 20],
          [402 + x * 1.05, (waist + hem) / 2],
          [402 + x * (1.2 + spread / 60), hem + 4],
        ],
        3.4,
        i > 2 ? 0.5 : 0.34,
      ),
    )
    .join('');

/**
 * The pleats get 612 instead of the waist of 588, so they start at y 632, clear of the belt. Their
 * hem and spread repeat the skirt's 960 and 30 and must change with them.
 */
const midi: Garment = (f, tone) =>
  solid(skirt(f, 588, 960, 30), tone, { dx: 15, dy: 4, over: pleats(tone, 612, 960, 30) }) +
  belt(f, 595, tone, tone);

const shorts: Garment = (f, tone) =>
  solid(trousers(f, { waist: 610, hem: 868, ease: 8, flare: 12 }), tone, {
    dx: 12,
    dy: 2,
    over: legFolds(f, tone) + flies(f, tone, 610),
  }) + belt(f, 618, CLOTH.brown);

export const BOTTOMS = {
  pants: [pants, ['black', 'jeans', 'sand', 'navy', 'moss']],
  widepants: [widepants, ['cream', 'plum', 'teal']],
  skirt: [midi, ['rose', 'black', 'moss']],
  shorts: [shorts, ['sand', 'jeans']],
} as const;

interface Shoe {
  /** Height of the shaft over the ankle; negative for low shoes. */
  shaft: number;
  sole: Tone;
  /**
   * Measured upwards from the ground line, so a thicker sole covers more of the upper and doesn't
   * push the shoe down.
   */
  soleHeight: number;
  /**
   * Extra width on each side of the foot, for bulky shoes; left out, it counts as 0.
   */
  wide?: number;
  detail?: (x: number, y: number, turn: number, tone: Tone) => string;
}

/**
 * Lower laces shift further in the direction of the toes. At dy = 26 and a turn of 0.8 the shift
 * is 5.2.
 */
const laces = (x: number, y: number, turn: number) =>
  [10, 18, 26]
    .map(dy =>
      stroke(
        `M${x - 7 + turn * dy * 0.25} ${y + dy}L${x + 8 + turn * dy * 0.25} ${y + dy + 2}`,
        '#fdf2e0',
        2.4,
      ),
    )
    .join('');

/**
 * Takes the description first and returns the garment, which draws the far shoe and then the near
 * one.
 */
const shoe =
  ({ shaft, sole, soleHeight, wide = 0, detail }: Shoe): Garment =>
  (f, tone) =>
    [f.farLeg, f.nearLeg]
      .map((leg, i) => {
        const [x, y, ankle] = leg[leg.length - 1] as Joint;
        // The same turns as the bare feet in body; if they differed, the toes would stick out
        // beside the shoe.
        const turn = i ? -0.5 : 0.8;
        // Larger than the foot itself, which has no such scale, so that the shoe covers it.
        const k = f.male ? 1.24 : 1.1;
        const half = ankle + 3 + wide;
        const top = y - shaft;
        // A high shaft follows the leg, so that it fits under trousers.
        const shaftEdge = (sign: number): Point[] =>
          shaft > 30
            ? [top, y - shaft / 2, y - 8].map((height, row) => {
                // Takes the leg's centre and half width at three heights and adds 3, or 6 just
                // above the ankle. For a shaft of 118 on an ankle at y 1128 the heights are 1010,
                // 1069 and 1120. Only the top one is a sharp corner.
                const [centre, , calf] = legAt(leg, height);
                return [centre + sign * (calf + (row === 2 ? 6 : 3)), height, row ? 0 : 1];
              })
            : [[x + sign * half, top, 1]];
        // The left edge is reversed to run upwards, so that the outline goes up the left, across
        // the top and down the right without crossing itself.
        const upper = outline([
          ...shaftEdge(-1).reverse(),
          ...shaftEdge(1),
          [x + half + 1, y + 12],
          [x + (21 + turn * 9) * k + wide, y + 36],
          [x + (17 + turn * 15) * k, y + 53, 1],
          [x + (-17 + turn * 15) * k, y + 54, 1],
          [x + (-21 + turn * 9) * k - wide, y + 38],
          [x - half - 1, y + 12],
        ]);
        const base = outline([
          [x + (-21 + turn * 11) * k - wide, y + 55 - soleHeight, 1],
          [x + turn * 12, y + 57 - soleHeight],
          [x + (21 + turn * 11) * k + wide, y + 54 - soleHeight, 1],
          [x + (19 + turn * 15) * k, y + 56],
          [x + turn * 14, y + 58],
          [x + (-19 + turn * 15) * k, y + 57],
        ]);
        // The sole overlaps the upper's lower edge, and details lie over both. The empty string
        // matters: a missing detail would otherwise print the word undefined into the markup.
        return (
          solid(upper, tone, { dx: 7, dy: 4 }) +
          solid(base, sole, { dx: 8, dy: 1, rim: 1.4 }) +
          (detail?.(x, y, turn, tone) ?? '')
        );
      })
      .join('');

export const SHOES = {
  boots: [
    shoe({
      shaft: 62,
      sole: CLOTH.black,
      soleHeight: 9,
      wide: 1,
      // Rows above the ankle stay centred on the shaft, since Math.max gives them no shift; those
      // below drift with the toes.
      detail: (x, y, turn, tone) =>
        [-34, -20, -6, 8, 20]
          .map(dy => stroke(`M${x - 7 + Math.max(0, dy) * turn * 0.25} ${y + dy}l14 3`, tone.light, 2, 0.8))
          .join(''),
    }),
    ['black', 'brown'],
  ],
  sneakers: [shoe({ shaft: 2, sole: CLOTH.white, soleHeight: 11, wide: 2, detail: laces }), ['white', 'red']],
  flats: [shoe({ shaft: -26, sole: CLOTH.brown, soleHeight: 4 }), ['black', 'rose']],
  loafers: [
    shoe({
      shaft: -14,
      sole: CLOTH.black,
      soleHeight: 7,
      detail: (x, y, turn, tone) =>
        stroke(
          line([
            [x - 15 + turn * 6, y + 30],
            [x + turn * 7, y + 25],
            [x + 16 + turn * 6, y + 29],
          ]),
          tone.light,
          3,
          0.8,
        ),
    }),
    ['brown', 'black'],
  ],
  wellies: [
    shoe({
      shaft: 118,
      sole: CLOTH.cream,
      soleHeight: 8,
      wide: 5,
    }),
    ['teal', 'amber'],
  ],
} as const;
