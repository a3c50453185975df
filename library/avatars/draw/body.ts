/*
 * Holds the measures of the two figures and turns them into the markup of an undressed body.
 * FIGURES is the single source: the trunk, limbs, hand and feet are computed from it, and clothes
 * read the same numbers. body picks a figure and a skin tone and stacks the parts from back to
 * front. The shadow on the ground and the darkening towards the feet are separate layers that body
 * doesn't include.
 */
import {
  fade,
  fill,
  glow,
  type Joint,
  line,
  outline,
  type Point,
  solid,
  stroke,
  type Tone,
  tube,
  within,
} from './geometry';
import { SKIN, type Skin } from './palette';
import { ARMPIT, castShadow } from './tailor';

export type BodyType = 'female' | 'male';

/** The measures of a body. Clothes are cut from the same measures, so that they fit. */
export interface Figure {
  /**
   * Switches the sizes that aren't listed here, such as the scale of the hand.
   */
  male: boolean;
  /** Half width of the neck, and the points where it meets the shoulders. */
  neck: number;
  collar: readonly [left: Point, right: Point];
  shoulders: readonly [left: Point, right: Point];
  /** Left and right edge of the trunk from the armpits to the top of the legs. */
  sides: readonly (readonly [y: number, left: number, right: number])[];
  /** The near arm hangs, the far one rests behind the hip. */
  nearArm: readonly Joint[];
  /**
   * A joint is x, y and half width, listed from the shoulder to the wrist. The last joint of the
   * near arm places the hand.
   */
  farArm: readonly Joint[];
  /**
   * Listed from hip to ankle. Other code picks joints by position: index 3 carries the knee mark
   * and the last one carries the foot, so both legs must keep the same count and meaning.
   */
  nearLeg: readonly Joint[];
  farLeg: readonly Joint[];
  crotch: Point;
}

/**
 * Both figures must keep their lists parallel: seven rows of sides from top to bottom, six arm
 * joints and seven leg joints. Drawing code reads fixed positions, such as the fifth row of sides
 * for trouser pockets, and would land on another part of the body if a row were added in the
 * middle.
 */
export const FIGURES: Record<BodyType, Figure> = {
  female: {
    male: false,
    neck: 21,
    collar: [
      [380, 397],
      [430, 395],
    ],
    shoulders: [
      [323, 427],
      [486, 422],
    ],
    sides: [
      [474, 340, 470],
      [500, 335, 474],
      [540, 345, 461],
      [578, 350, 452],
      [620, 334, 464],
      [658, 316, 479],
      [694, 309, 486],
    ],
    nearArm: [
      [334, 442, 18],
      [320, 478, 19.5],
      [309, 528, 17],
      [302, 580, 14.5],
      [299, 626, 14.5],
      [302, 690, 9.5],
    ],
    farArm: [
      [476, 438, 18],
      [493, 474, 19],
      [515, 524, 16.5],
      [531, 570, 14.5],
      [519, 606, 14],
      [474, 656, 10],
    ],
    nearLeg: [
      [354, 694, 46],
      [346, 770, 42],
      [345, 846, 34],
      [349, 918, 26.5],
      [345, 990, 26],
      [347, 1064, 19],
      [349, 1128, 13],
    ],
    farLeg: [
      [442, 694, 45],
      [453, 770, 41],
      [464, 846, 33],
      [472, 918, 25.5],
      [478, 990, 25],
      [486, 1064, 18.5],
      [490, 1126, 13],
    ],
    crotch: [399, 712],
  },
  male: {
    male: true,
    neck: 29,
    collar: [
      [370, 398],
      [440, 396],
    ],
    shoulders: [
      [301, 425],
      [509, 419],
    ],
    sides: [
      [480, 322, 489],
      [508, 320, 491],
      [548, 325, 486],
      [588, 328, 480],
      [628, 326, 482],
      [664, 322, 485],
      [698, 319, 489],
    ],
    nearArm: [
      [317, 446, 21.5],
      [301, 486, 23],
      [289, 540, 20.5],
      [280, 594, 17.5],
      [276, 642, 18],
      [279, 708, 12.5],
    ],
    farArm: [
      [496, 442, 21.5],
      [515, 482, 22.5],
      [539, 538, 20],
      [555, 588, 17.5],
      [543, 626, 18],
      [490, 678, 13],
    ],
    nearLeg: [
      [362, 700, 44],
      [353, 776, 43],
      [350, 850, 36.5],
      [352, 920, 30],
      [349, 992, 29],
      [350, 1064, 22],
      [352, 1128, 16],
    ],
    farLeg: [
      [446, 700, 43],
      [458, 776, 42],
      [468, 850, 36],
      [476, 920, 29.5],
      [482, 992, 28.5],
      [490, 1064, 21.5],
      [493, 1126, 16],
    ],
    crotch: [404, 722],
  },
};

/**
 * Walks the outline once around: down the left from neck to hip, across the bottom, and up the
 * right. The lower edge reaches 24 below the last row of sides, so it covers the tops of the legs,
 * which body paints earlier.
 */
function trunk(f: Figure): string {
  const [left, right] = f.collar;
  const [ls, rs] = f.shoulders;
  const lower = f.sides[f.sides.length - 1]!;
  // Rows of sides store y first, so they are swapped into x, y points. The right edge is reversed
  // to run upwards; map has already made a new array, so the shared figure isn't changed.
  return outline([
    [405 - f.neck, 346, 1],
    [405 - f.neck, 380],
    [left[0], left[1] + 1],
    [ls[0] + 30, ls[1] - 15],
    [ls[0] + 4, ls[1]],
    [ls[0] - 3, ls[1] + 20],
    ...f.sides.map(([y, x]) => [x, y] as const),
    [f.crotch[0] - 40, lower[0] + 24],
    [f.crotch[0] + 40, lower[0] + 24],
    ...f.sides.map(([y, , x]) => [x, y] as const).reverse(),
    [rs[0] + 3, rs[1] + 20],
    [rs[0] - 4, rs[1]],
    [rs[0] - 30, rs[1] - 15],
    [right[0], right[1] + 1],
    [406 + f.neck, 380],
    [406 + f.neck, 346, 1],
  ]);
}

/** The near hand, relaxed: the thumb in front, the fingers a little bent. */
export function hand(f: Figure, skin: Skin): string {
  const tone = SKIN[skin];
  const [wx, wy, half] = f.nearArm[f.nearArm.length - 1]!;
  const k = f.male ? 1.2 : 1;
  // Turns an offset from the wrist into a page position and keeps the corner mark. For the male
  // wrist at 279, 708 and k = 1.2, the offset 5, 65 becomes 285, 786.
  const at = ([x, y, corner]: Point): Point => [wx + x * k, wy + y * k, corner ?? 0];
  // The first and last points use the arm's own half width, unscaled, and start 6 above the wrist,
  // so the hand meets the arm without a step.
  const shape = outline([
    [wx - half, wy - 6, 1],
    at([-12, 10]),
    at([-14, 26]),
    at([-12, 43]),
    at([-7, 56]),
    at([-1, 63]),
    at([5, 65]),
    at([10, 61]),
    at([13, 52]),
    at([14, 38]),
    at([15, 22]),
    at([12, 8]),
    [wx + half, wy - 6, 1],
  ]);
  const thumb = outline([
    at([6, 6]),
    at([14, 9]),
    at([20, 21]),
    at([22, 35]),
    at([19, 46]),
    at([14, 47]),
    at([12, 37]),
    at([8, 26]),
  ]);
  const between = (points: readonly Point[]) => stroke(line(points.map(at)), tone.deep, 1.6 * k, 0.42);
  // The finger lines go over the palm, and the thumb is painted after them so that it lies in
  // front. Its own line has to follow it, or the thumb would hide it.
  return (
    solid(shape, tone, { dx: 5, dy: 3, rim: 1.6, joins: tube(f.nearArm) }) +
    between([
      [-8, 34],
      [-7, 46],
      [-3, 58],
    ]) +
    between([
      [-1, 35],
      [0, 48],
      [3, 62],
    ]) +
    between([
      [6, 36],
      [7, 48],
      [9, 59],
    ]) +
    solid(thumb, tone, { dx: 3.5, dy: 2, rim: 0 }) +
    between([
      [8, 25],
      [12, 36],
      [13.5, 46],
    ])
  );
}

/**
 * turn points the toes: lower points shift further than higher ones. At 0.8 the sole moves 11.2 to
 * the right, at -0.5 it moves 7 to the left. The top keeps the ankle's width, so it fits the leg.
 */
function foot([x, y, ankle]: Joint, turn: number, tone: Tone, leg: string): string {
  return solid(
    outline([
      [x - ankle, y - 14, 1],
      [x + ankle, y - 14, 1],
      [x + ankle + 2, y + 16],
      [x + 21 + turn * 9, y + 40],
      [x + 14 + turn * 14, y + 53],
      [x - 14 + turn * 14, y + 54],
      [x - 21 + turn * 9, y + 40],
      [x - ankle - 2, y + 16],
    ]),
    tone,
    { dx: 11, dy: 3, joins: leg },
  );
}

export function body(type: BodyType, skin: Skin): string {
  const f = FIGURES[type];
  const tone = SKIN[skin];
  const shape = trunk(f);
  // Used three times in effect: as the arm itself, as the source of its shadow on the trunk, and
  // so computed once to keep both in the same place.
  const near = tube(f.nearArm, true);
  // The shade below the chin. It is wider than the neck on purpose and gets cut to the trunk's
  // shape when drawn.
  const throat = outline([
    [360, 340],
    [450, 340],
    [446, 384],
    [430, 393],
    [412, 403],
    [392, 392],
    [376, 374],
  ]);
  // The inner ends are fixed and only the outer ends move with the collar, so the collarbones are
  // longer on the wider figure.
  const bones =
    stroke(
      line([
        [f.collar[0][0] - 20, 421],
        [386, 420],
        [399, 427],
      ]),
      tone.deep,
      2.4,
      0.3,
    ) +
    stroke(
      line([
        [f.collar[1][0] + 20, 418],
        [424, 418],
        [411, 426],
      ]),
      tone.deep,
      2.4,
      0.34,
    );
  // The far leg comes first so that the near one overlaps it. Index 0 is therefore the far foot,
  // turned by 0.8, and index 1 the near one, turned by -0.5.
  const legs = [f.farLeg, f.nearLeg].map((leg, i) => {
    const ankle = leg[leg.length - 1]!;
    const [x, y] = leg[3]!;
    const shape = tube(leg);
    return (
      solid(shape, tone, { dx: 11, dy: 0 }) +
      foot(ankle, i ? -0.5 : 0.8, tone, shape) +
      stroke(
        line([
          [x - 9, y + 8],
          [x, y + 13],
          [x + 9, y + 8],
        ]),
        tone.deep,
        2,
        0.25,
      )
    );
  });
  // The order is the depth: far arm, legs, trunk, near arm, hand. The near arm's shadow belongs to
  // the trunk's shading, so the arm painted afterwards covers its inner part and leaves the rim of
  // it showing.
  return (
    solid(tube(f.farArm, true), tone, { dx: 7, dy: 2 }) +
    legs.join('') +
    solid(shape, tone, {
      dx: 9,
      dy: 0,
      from: ARMPIT,
      over:
        within(shape, fill(throat, tone.shade)) +
        bones +
        glow(372, 444, 50, 26, tone.light, 0.3) +
        castShadow(near, tone),
    }) +
    solid(near, tone, { dx: 8, dy: 2, from: ARMPIT, joins: shape }) +
    hand(f, skin)
  );
}

/**
 * Centred at y 1182, where the near sole ends: its ankle lies at 1128 and the foot reaches 54
 * further down.
 */
export const groundShadow = () => glow(422, 1182, 172, 17, '#17132b', 0.6);

/** Laid over the body: it darkens towards the feet. */
export const dusk = () => fade(620, 1190, '#2a2350', 0, 0.26);
