/*
 * Draws the bare body of an avatar as a string of shapes, from a table of measures for each body
 * type. The trunk is an outline computed from those measures, while arms, legs and fingers are
 * tubes along lists of joints. The pieces are joined from back to front, so their order decides
 * what covers what. All of them share one coordinate space in which y grows downwards, so changing
 * a measure moves every piece that is built on it.
 */
import { fill, glow, type Joint, line, outline, type Point, solid, stroke, type Tone, tube, within } from './geometry';
import { SKIN, type Skin } from './palette';

export type BodyType = 'female' | 'male';

/** The measures of a body. Clothes are cut from the same measures, so that they fit. */
export interface Figure {
  /**
   * Also sets the size of the hand, which is 1.16 times as large when true.
   */
  male: boolean;
  /** Half width of the neck, and the points where it meets the shoulders. */
  neck: number;
  collar: readonly [left: Point, right: Point];
  /**
   * Corners that trunk rounds off with two points each: the female left one, (326, 432), becomes
   * (342, 425) and (324, 444).
   */
  shoulders: readonly [left: Point, right: Point];
  /** Left and right edge of the trunk from the armpits to the top of the legs. */
  sides: readonly (readonly [y: number, left: number, right: number])[];
  /** The near arm hangs, the far one rests behind the hip. */
  nearArm: readonly Joint[];
  farArm: readonly Joint[];
  /**
   * Runs from hip to ankle. The fourth joint must be the knee and the last the ankle, because body
   * picks them by position.
   */
  nearLeg: readonly Joint[];
  farLeg: readonly Joint[];
  /**
   * The trunk uses only x from here; the height of its lower edge comes from the last row of
   * sides.
   */
  crotch: Point;
}

/**
 * Rows of sides go from top to bottom, and a joint is x, y and half the width there.
 */
export const FIGURES: Record<BodyType, Figure> = {
  female: {
    male: false,
    neck: 19,
    collar: [
      [381, 404],
      [428, 402],
    ],
    shoulders: [
      [326, 432],
      [483, 428],
    ],
    sides: [
      [474, 337, 471],
      [514, 332, 475],
      [558, 343, 462],
      [604, 347, 454],
      [650, 329, 467],
      [694, 315, 480],
      [732, 311, 484],
    ],
    nearArm: [
      [331, 446, 19],
      [318, 480, 20],
      [308, 540, 17],
      [301, 600, 14.5],
      [298, 650, 14],
      [300, 722, 9],
    ],
    farArm: [
      [478, 444, 19],
      [494, 482, 19],
      [516, 536, 16],
      [534, 588, 14.5],
      [520, 624, 13.5],
      [480, 676, 10],
    ],
    nearLeg: [
      [355, 730, 44],
      [350, 800, 40],
      [350, 866, 33],
      [352, 930, 26],
      [347, 1000, 26],
      [349, 1070, 18],
      [352, 1132, 12.5],
    ],
    farLeg: [
      [441, 730, 43],
      [449, 800, 39],
      [457, 866, 32],
      [462, 930, 25],
      [468, 1000, 26],
      [471, 1070, 18],
      [474, 1130, 12.5],
    ],
    crotch: [400, 742],
  },
  male: {
    male: true,
    neck: 26,
    collar: [
      [373, 404],
      [436, 402],
    ],
    shoulders: [
      [306, 436],
      [503, 431],
    ],
    sides: [
      [480, 322, 487],
      [520, 321, 488],
      [566, 330, 479],
      [614, 336, 471],
      [660, 332, 475],
      [700, 325, 481],
      [736, 321, 485],
    ],
    nearArm: [
      [313, 454, 24],
      [298, 490, 25],
      [287, 548, 22],
      [280, 608, 18],
      [278, 660, 17.5],
      [283, 730, 11.5],
    ],
    farArm: [
      [496, 450, 24],
      [514, 488, 24],
      [536, 546, 21],
      [550, 602, 18],
      [536, 640, 17],
      [488, 700, 12],
    ],
    nearLeg: [
      [362, 736, 43],
      [355, 806, 41],
      [353, 870, 35],
      [353, 934, 29],
      [348, 1002, 30],
      [350, 1070, 21],
      [353, 1132, 15],
    ],
    farLeg: [
      [444, 736, 42],
      [453, 806, 40],
      [460, 870, 34],
      [465, 934, 28],
      [471, 1002, 30],
      [474, 1070, 21],
      [477, 1130, 15],
    ],
    crotch: [403, 748],
  },
};

/**
 * Goes down the left side from the neck, across the bottom and up the right side, hence the
 * reversed rows. The bottom lies 26 below the last row: for the female figure at 732 + 26 = 758,
 * from x 360 to 440. An empty list of sides would throw.
 */
function trunk(f: Figure): string {
  const [left, right] = f.collar;
  const lower = f.sides[f.sides.length - 1]!;
  return outline([
    [404 - f.neck, 352, 1],
    [404 - f.neck, 386],
    [left[0], left[1] + 2],
    [f.shoulders[0][0] + 16, f.shoulders[0][1] - 7],
    [f.shoulders[0][0] - 2, f.shoulders[0][1] + 12],
    ...f.sides.map(([y, x]) => [x, y] as const),
    [f.crotch[0] - 40, lower[0] + 26],
    [f.crotch[0] + 40, lower[0] + 26],
    ...f.sides.map(([y, , x]) => [x, y] as const).reverse(),
    [f.shoulders[1][0] + 2, f.shoulders[1][1] + 12],
    [f.shoulders[1][0] - 16, f.shoulders[1][1] - 6],
    [right[0], right[1] + 2],
    [405 + f.neck, 386],
    [405 + f.neck, 352, 1],
  ]);
}

/** The near hand, relaxed: the thumb in front, the fingers a little bent. */
export function hand(f: Figure, skin: Skin): string {
  const tone = SKIN[skin];
  // The wrist, which is the last joint of the near arm, anchors the whole hand, so the hand
  // follows when the arm is changed.
  const [x, y] = f.nearArm[f.nearArm.length - 1]!;
  const k = f.male ? 1.16 : 1;
  // Places a joint relative to the wrist and scales it. With the female wrist at (300, 722), j(-9,
  // 22, 4.6) gives [291, 744, 4.6].
  const j = (dx: number, dy: number, half: number): Joint => [x + dx * k, y + dy * k, half * k];
  const finger = (joints: Joint[]) => solid(tube(joints), tone, { dx: 2.6, dy: 1, rim: 1 });
  // Three fingers come first so that the palm covers their roots; the last finger and the thumb
  // are laid over the palm.
  return (
    finger([j(-9, 22, 4.6), j(-10, 38, 4.4), j(-6, 51, 3.2), j(-4, 54, 1.4)]) +
    finger([j(-4, 24, 5), j(-5, 43, 4.8), j(0, 58, 3.6), j(2, 61, 1.6)]) +
    finger([j(3, 24, 5.2), j(3, 45, 5), j(7, 60, 3.7), j(9, 63, 1.6)]) +
    solid(
      outline([
        [x - 9 * k, y - 8, 1],
        [x - 14 * k, y + 12 * k],
        [x - 14 * k, y + 30 * k],
        [x + 2 * k, y + 36 * k],
        [x + 12 * k, y + 30 * k],
        [x + 13 * k, y + 12 * k],
        [x + 9 * k, y - 8, 1],
      ]),
      tone,
      { dx: 4, dy: 0, rim: 1.6 },
    ) +
    finger([j(9, 22, 5), j(11, 42, 4.9), j(13, 56, 3.6), j(13, 60, 1.6)]) +
    finger([j(6, 4, 6.4), j(14, 20, 5.6), j(18, 34, 4.6), j(17, 44, 3.4), j(16, 47, 1.4)])
  );
}

/**
 * The turn swings the toes sideways while the ankle stays put: -0.5 moves the tip 7 to the left,
 * 0.8 moves it 11.2 to the right.
 */
function foot([x, y]: Joint, turn: number, tone: Tone): string {
  return solid(
    outline([
      [x - 12, y - 14, 1],
      [x + 12, y - 14, 1],
      [x + 14, y + 16],
      [x + 19 + turn * 9, y + 38],
      [x + 13 + turn * 14, y + 52],
      [x - 13 + turn * 14, y + 53],
      [x - 19 + turn * 9, y + 38],
      [x - 14, y + 16],
    ]),
    tone,
    { dx: 6, dy: 4 },
  );
}

export function body(type: BodyType, skin: Skin): string {
  const f = FIGURES[type];
  const tone = SKIN[skin];
  const shape = trunk(f);
  const limb = (joints: readonly Joint[], dx: number) => solid(tube(joints), tone, { dx, dy: 2 });
  // Fixed for both types and wider than either neck (385 to 424 and 378 to 431), so it is drawn
  // within the trunk's shape.
  const throat = outline([
    [374, 352],
    [440, 352],
    [440, 392],
    [424, 400],
    [407, 410],
    [388, 398],
    [376, 380],
  ]);
  const bones =
    stroke(line([[f.collar[0][0] - 22, 428], [386, 427], [399, 434]]), tone.deep, 2.4, 0.32) +
    stroke(line([[f.collar[1][0] + 22, 425], [424, 425], [411, 433]]), tone.deep, 2.4, 0.36);
  // The far leg must stay first: it lies behind, and the index also picks the turn of each foot.
  const legs = [f.farLeg, f.nearLeg].map((leg, i) => {
    const ankle = leg[leg.length - 1]!;
    const knee = leg[3]!;
    // The foot precedes the leg, so the leg covers the joint at the ankle.
    return (
      foot(ankle, i ? -0.5 : 0.8, tone) +
      limb(leg, 11) +
      stroke(line([[knee[0] - 9, knee[1] + 8], [knee[0], knee[1] + 13], [knee[0] + 9, knee[1] + 8]]), tone.deep, 2, 0.25)
    );
  });
  // The far arm comes first to pass behind the hip; the trunk then covers the tops of the legs,
  // and the near arm hangs over the trunk.
  return (
    limb(f.farArm, 7) +
    legs.join('') +
    solid(shape, tone, {
      dx: 9,
      dy: 0,
      over: within(shape, fill(throat, tone.shade, 0.95)) + bones + glow(372, 452, 50, 26, tone.light, 0.3),
    }) +
    limb(f.nearArm, 8) +
    hand(f, skin)
  );
}
