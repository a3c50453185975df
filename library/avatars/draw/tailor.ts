/*
 * Turns a figure's measurements into SVG outlines of clothes and into the folds, seams and shadows
 * drawn on them. Outlines that follow the trunk start from side, which samples the body's edge and
 * moves it outward by the room the cloth needs; bodice, trousers and skirt join such edges into
 * one shape. dressed takes a finished trunk outline, cuts both sleeves from the arms and returns
 * markup in painting order, where later parts of the string cover earlier ones.
 */
import type { Figure } from './body';
import {
  fill,
  type Joint,
  line,
  newId,
  outline,
  type Point,
  setIn,
  solid,
  stroke,
  type Tone,
  tube,
} from './geometry';

type Edge = readonly Point[];

/** The trunk's edge, cut off at a height, with room for the cloth. */
export function side(f: Figure, which: 'left' | 'right', to: number, ease: number, from = 0): Edge {
  // A row of sides holds a height, then the left and the right x, with rows from top to bottom.
  // The cut must lie below the first row, or the edge is empty and callers that read its last
  // point fail.
  const at = which === 'left' ? 1 : 2;
  const sign = which === 'left' ? -1 : 1;
  const points: Point[] = [];
  f.sides.forEach((row, i) => {
    const before = f.sides[i - 1];
    if (row[0] >= from && row[0] < to) points.push([row[at] + sign * ease, row[0]]);
    else if (row[0] >= to && before && before[0] < to) {
      // The edge ends exactly at the cut: with rows at 500 and 600 and a cut at 550, part is 0.5
      // and x lies midway. The 1 marks the point as a corner.
      const part = (to - before[0]) / (row[0] - before[0]);
      points.push([before[at] + (row[at] - before[at]) * part + sign * ease, to, 1]);
    }
  });
  const last = f.sides[f.sides.length - 1]!;
  // Below the last row there is nothing left to measure, so the edge drops straight down from it.
  if (to > last[0]) points.push([last[at] + sign * ease, to, 1]);
  return points;
}

export type Neckline = 'crew' | 'vee' | 'scoop' | 'high' | 'wide';

/**
 * Each neckline runs from the larger x to the smaller, because bodice goes on from its last point
 * to the left shoulder. Only the ends follow the figure; the points between are fixed.
 */
const NECKLINES: Record<Neckline, (f: Figure) => Edge> = {
  crew: f => [
    [f.collar[1][0] + 2, f.collar[1][1] + 2, 1],
    [424, 408],
    [405, 414],
    [387, 409],
    [f.collar[0][0] - 2, f.collar[0][1] + 2, 1],
  ],
  vee: f => [
    [f.collar[1][0] + 2, f.collar[1][1] + 1, 1],
    [406, 461, 1],
    [f.collar[0][0] - 2, f.collar[0][1] + 1, 1],
  ],
  scoop: f => [
    [f.collar[1][0] + 16, f.collar[1][1] + 9, 1],
    [435, 429],
    [405, 443],
    [375, 431],
    [f.collar[0][0] - 16, f.collar[0][1] + 9, 1],
  ],
  high: f => [
    [f.collar[1][0] - 2, f.collar[1][1] - 1, 1],
    [405, 400],
    [f.collar[0][0] + 2, f.collar[0][1], 1],
  ],
  wide: f => [
    [f.shoulders[1][0] - 24, f.shoulders[1][1] - 8, 1],
    [440, 426],
    [405, 430],
    [370, 426],
    [f.shoulders[0][0] + 24, f.shoulders[0][1] - 7, 1],
  ],
};

/** The front of anything worn on the trunk. */
export function bodice(f: Figure, neckline: Neckline, hem: number, ease = 4, hemEase = ease): string {
  const left = side(f, 'left', hem, ease);
  const right = side(f, 'right', hem, ease);
  // side has already added ease, so the last point gets only the difference: with ease 12 and
  // hemEase 7 the hem moves in by 5 on either side.
  const out = (edge: Edge, sign: number): Edge =>
    edge.map(([x, y, corner], i) =>
      i === edge.length - 1 ? ([x + sign * (hemEase - ease), y, corner ?? 0] as const) : [x, y, corner ?? 0],
    );
  const [ls, rs] = f.shoulders;
  return outline([
    ...NECKLINES[neckline](f),
    [ls[0] + 30, ls[1] - 16 - ease * 0.4],
    [ls[0] + 4 - ease * 0.3, ls[1] - ease * 0.3],
    [ls[0] - 4 - ease * 0.5, ls[1] + 20],
    ...out(left, -1),
    [(left[left.length - 1]![0] + right[right.length - 1]![0]) / 2, hem + 5],
    ...[...out(right, 1)].reverse(),
    [rs[0] + 4 + ease * 0.5, rs[1] + 20],
    [rs[0] - 4 + ease * 0.3, rs[1] - ease * 0.3],
    [rs[0] - 30, rs[1] - 16 - ease * 0.4],
  ]);
}

/** The part of an arm from the shoulder down to a share of its length, as wide as a sleeve. */
export function sleeveJoints(arm: readonly Joint[], length: number, ease: number, cuff = ease): Joint[] {
  // Counts in joints, not in distance. For an arm of seven joints and a length of 0.42 it is 2.52:
  // joints 0 to 2 stay, and a new one is set 0.52 of the way from joint 2 to joint 3. Length must
  // lie between 0 and 1.
  const end = length * (arm.length - 1);
  const joints: Joint[] = [];
  for (let i = 0; i < arm.length && i < end; i++) {
    const [x, y, half] = arm[i]!;
    // The shoulder gets 3 at most, so a wide sleeve still starts close to the arm; further down
    // the room shifts evenly from ease to cuff.
    joints.push([x, y, half + (i === 0 ? Math.min(ease, 3) : ease + ((cuff - ease) * i) / end)]);
  }
  const low = arm[Math.floor(end)]!;
  const next = arm[Math.min(Math.floor(end) + 1, arm.length - 1)]!;
  const part = end - Math.floor(end);
  joints.push([
    low[0] + (next[0] - low[0]) * part,
    low[1] + (next[1] - low[1]) * part,
    low[2] + (next[2] - low[2]) * part + cuff,
  ]);
  return joints;
}

export interface Sleeve {
  /** 0 at the shoulder, 1 at the wrist. */
  length: number;
  ease?: number;
  cuff?: number;
  /** A band at the end: a rolled sleeve, a knitted or buttoned cuff. */
  band?: Tone;
}

const folds = (joints: readonly Joint[], tone: Tone) => {
  // A sleeve of fewer than four joints gets no folds.
  const elbow = joints[3];
  if (!elbow) return '';
  const [x, y, half] = elbow;
  return (
    fill(
      tube([
        [x - half * 0.8, y - 14, 0.4],
        [x, y - 6, 2.4],
        [x + half * 0.9, y - 8, 0.4],
      ]),
      tone.deep,
      0.35,
    ) +
    fill(
      tube([
        [x - half * 0.7, y + 3, 0.4],
        [x + half * 0.2, y + 5, 2],
        [x + half * 0.9, y - 1, 0.4],
      ]),
      tone.deep,
      0.35,
    )
  );
};

const cuffBand = (joints: readonly Joint[], band: Tone) => {
  const end = joints[joints.length - 1]!;
  const before = joints[joints.length - 2]!;
  // The fallback to 1 avoids dividing by zero when the last two joints coincide. The band follows
  // the direction of the sleeve's last piece, from 13 before its end to 2 past it.
  const length = Math.hypot(end[0] - before[0], end[1] - before[1]) || 1;
  const [ux, uy] = [(end[0] - before[0]) / length, (end[1] - before[1]) / length];
  return solid(
    tube([
      [end[0] - ux * 13, end[1] - uy * 13, end[2] + 1.6],
      [end[0] + ux * 2, end[1] + uy * 2, end[2] + 1.8],
    ]),
    band,
    { dx: 6, dy: 2, rim: 1.6 },
  );
};

type Light = NonNullable<Parameters<typeof solid>[2]>;

/** The heights between which an arm parts from the trunk. */
export const ARMPIT = [446, 506] as const;

/**
 * Trunk and sleeves in their order: the far arm lies behind the trunk, the near one before it.
 * Details of the trunk (collars, buttons) go under the near sleeve.
 */
export function dressed(
  f: Figure,
  tone: Tone,
  sleeves: Sleeve,
  trunk: string,
  light: Light,
  details = '',
): string {
  const { length, ease = 4, cuff = ease, band } = sleeves;
  const cut = (arm: readonly Joint[]) => sleeveJoints(arm, length, ease, cuff);
  const [far, near] = [cut(f.farArm), cut(f.nearArm)];
  // Sleeves share the trunk's inside, so a print covers both, but not its over, whose creases are
  // placed for the trunk. Options in more come last and win.
  const sleeve = (joints: readonly Joint[], more: Light) =>
    solid(tube(joints, true), tone, {
      dx: 8,
      dy: 2,
      inside: light.inside ?? '',
      over: folds(joints, tone),
      ...more,
    }) + (band ? cuffBand(joints, band) : '');
  const nearShape = tube(near, true);
  return (
    sleeve(far, {}) +
    solid(trunk, tone, {
      ...light,
      from: ARMPIT,
      over: `${light.over ?? ''}${castShadow(nearShape, tone)}`,
    }) +
    details +
    sleeve(near, { from: ARMPIT, joins: trunk })
  );
}

/** What the hanging arm darkens on the trunk beside it. */
export function castShadow(arm: string, tone: Tone): string {
  // Each call needs its own id, because the url reference is looked up in the whole SVG document
  // and two garments would otherwise share one definition.
  const id = newId();
  return `${setIn(id, ARMPIT, tone.shade)}<path d="${arm}" fill="url(#${id})" transform="translate(8 4)"/>`;
}

export interface Cut {
  /** Where the waist lies and where the legs end. */
  waist: number;
  hem: number;
  ease: number;
  /** Room at the hem. */
  flare?: number;
}

/**
 * Interpolates between the two joints around a height: half widths of 40 at 800 and 30 at 900 give
 * 35 at 850. Heights beyond either end continue the nearest piece. Neighbouring joints must differ
 * in height.
 */
export const legAt = (leg: readonly Joint[], y: number): Joint => {
  for (let i = 1; i < leg.length; i++) {
    const [a, b] = [leg[i - 1]!, leg[i]!];
    if (y <= b[1] || i === leg.length - 1) {
      const part = (y - a[1]) / (b[1] - a[1]);
      return [a[0] + (b[0] - a[0]) * part, y, a[2] + (b[2] - a[2]) * part];
    }
  }
  return leg[0]!;
};

export function trousers(f: Figure, { waist, hem, ease, flare = ease }: Cut): string {
  // Heights within 20 of the hem would crowd its own point. A hem at 826 keeps only 770, and one
  // at 790 keeps none.
  const heights = [770, 846, 918, 990, 1064].filter(y => y < hem - 20);
  // Room stays at ease down to 800, then grows evenly to flare: with ease 4, flare 14 and a hem at
  // 1000 it is 9 at 900. The minimum of 1 covers hems at or above 800.
  const room = (y: number) => ease + ((flare - ease) * Math.max(0, y - 800)) / Math.max(hem - 800, 1);
  const edge = (leg: readonly Joint[], sign: number): Point[] => [
    ...heights.map(y => {
      const [x, , half] = legAt(leg, y);
      return [x + sign * (half + room(y)), y] as const;
    }),
    (() => {
      const [x, , half] = legAt(leg, hem);
      return [x + sign * (half + flare), hem, 1] as const;
    })(),
  ];
  // Dropping the third value removes the corner at the cut, so the hip runs smoothly into the leg.
  const hips = (which: 'left' | 'right') =>
    side(f, which, 694, Math.min(ease, 5), waist + 4).map(([x, y]) => [x, y] as const);
  const top = (which: 'left' | 'right') => {
    const cut = side(f, which, waist, 2.5);
    return cut[cut.length - 1]!;
  };
  // Goes down the outside of the near leg, up its inside, past the crotch, then down and up the
  // far leg; the reversals keep the outline from crossing itself.
  return outline([
    top('left'),
    ...hips('left'),
    ...edge(f.nearLeg, -1),
    ...edge(f.nearLeg, 1).reverse(),
    [f.crotch[0], f.crotch[1] + 8, 1],
    ...edge(f.farLeg, -1),
    ...edge(f.farLeg, 1).reverse(),
    ...[...hips('right')].reverse(),
    top('right'),
  ]);
}

/** A skirt from the waist to a hem that swings out. */
export function skirt(f: Figure, waist: number, hem: number, spread: number): string {
  const [left, right] = [side(f, 'left', waist, 3), side(f, 'right', waist, 3)];
  const [l, r] = [left[left.length - 1]!, right[right.length - 1]!];
  // Needs at least six rows in sides. The value third is half the drop from hip to hem, where the
  // skirt has swung out by half its spread.
  const hip = f.sides[5]!;
  const third = (hem - hip[0]) / 2;
  return outline([
    l,
    [hip[1] - 6, hip[0]],
    [hip[1] - 6 - spread * 0.5, hip[0] + third],
    [hip[1] - 6 - spread, hem - 4, 1],
    [350, hem + 7],
    [404, hem + 10],
    [450, hem + 6],
    [hip[2] + 8 + spread, hem - 8, 1],
    [hip[2] + 7 + spread * 0.5, hip[0] + third],
    [hip[2] + 6, hip[0]],
    r,
  ]);
}

/** A fold: a dark line that swells and fades. */
export const fold = (tone: Tone, points: readonly Point[], width = 3, opacity = 0.45) =>
  fill(
    tube(points.map(([x, y], i) => [x, y, i === 0 || i === points.length - 1 ? 0.4 : width] as const)),
    tone.deep,
    opacity,
  );

export const seam = (tone: Tone, points: readonly Point[], width = 1.8, opacity = 0.6) =>
  stroke(line(points), tone.deep, width, opacity);

export const legFolds = (f: Figure, tone: Tone) =>
  fold(tone, [
    [f.crotch[0] - 2, f.crotch[1] + 4],
    [f.crotch[0] - 26, f.crotch[1] - 4],
    [f.crotch[0] - 52, f.crotch[1] - 20],
  ]) +
  fold(tone, [
    [f.crotch[0] + 2, f.crotch[1] + 4],
    [f.crotch[0] + 26, f.crotch[1] - 6],
    [f.crotch[0] + 50, f.crotch[1] - 24],
  ]) +
  fold(
    tone,
    [
      [f.crotch[0], f.crotch[1] + 6],
      [f.crotch[0] + 1, f.crotch[1] - 30],
      [f.crotch[0] + 2, f.crotch[1] - 66],
    ],
    1.6,
  ) +
  [f.nearLeg, f.farLeg]
    .map(leg => {
      const [x, y, half] = leg[3]!;
      return (
        fold(
          tone,
          [
            [x - half, y - 16],
            [x, y - 6],
            [x + half * 0.8, y - 14],
          ],
          2.4,
          0.35,
        ) +
        fold(
          tone,
          [
            [x - half * 0.6, y + 14],
            [x + 4, y + 18],
            [x + half, y + 8],
          ],
          2.4,
          0.35,
        )
      );
    })
    .join('');
