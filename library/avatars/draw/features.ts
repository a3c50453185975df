/*
 * Draws eyes, eyebrows and nose as markup from small tables of measures. For eyes and brows one
 * table holds the resting shape of a style and another what a mood does to it: eyes multiply the
 * two, brows add them. One function draws either eye, mirrored about its centre and slightly
 * smaller on the far side, and the brows use the same two places. Each finished feature passes
 * through lean as its last step, so all coordinates here are those before it.
 */
import { at, dot, fill, glow, line, newId, outline, stroke, tube, within } from './geometry';
import { lean } from './head';
import { HAIR, INK, PLUM, SKIN, type Skin } from './palette';

/**
 * Colours of the iris from top to bottom. The first also forms the ring around it.
 */
export const IRIS = {
  brown: ['#3a1d22', '#7c4630', '#c98850'],
  hazel: ['#4a2f25', '#8a6a35', '#d0b25f'],
  green: ['#1d4238', '#3f8263', '#a3cf8a'],
  blue: ['#1f3a66', '#3f7fb5', '#9fdcee'],
  grey: ['#323c57', '#6d7f9c', '#c3d3e2'],
  violet: ['#38245f', '#7a55b0', '#cdaaf0'],
} satisfies Record<string, [string, string, string]>;

interface EyeShape {
  /** Half the width, height over and under the line between the corners, how much higher the outer corner lies. */
  half: number;
  up: number;
  low: number;
  lift: number;
}

export const EYES = {
  round: { half: 18, up: 15.5, low: 9.5, lift: 0 },
  almond: { half: 19.5, up: 13, low: 7.5, lift: 2.5 },
  downturned: { half: 19, up: 14, low: 8, lift: -3 },
  upturned: { half: 19.5, up: 13, low: 7.5, lift: 5 },
  narrow: { half: 20, up: 10.5, low: 6.5, lift: 2.5 },
} satisfies Record<string, EyeShape>;

export type EyeStyle = keyof typeof EYES;
export type Iris = keyof typeof IRIS;

interface Gaze {
  /**
   * Here up and low are factors for the heights of the eye's shape: round with wide opens 15.5 *
   * 1.26 = 19.5 upwards.
   */
  up: number;
  low: number;
  /**
   * Shifts of the iris in canvas units. They are not mirrored, so both eyes look the same way; a
   * negative y looks up.
   */
  x?: number;
  y?: number;
  iris?: number;
  /** Which eyes are shut, and whether by a smile. */
  shut?: 'both' | 'far';
  /**
   * Matters only for a shut eye, whose line then bends up instead of down.
   */
  merry?: boolean;
  /**
   * Has no effect on a shut eye, which is finished before tears are drawn.
   */
  tears?: boolean;
  /** Above 0 the upper lid presses down at the nose, as in anger; below 0 at the temple, as in grief. */
  slant?: number;
}

export const GAZES = {
  open: { up: 1, low: 1 },
  soft: { up: 0.94, low: 0.66 },
  merry: { up: 1, low: 1, shut: 'both', merry: true },
  wink: { up: 1, low: 0.8, shut: 'far', merry: true },
  shut: { up: 1, low: 1, shut: 'both' },
  wide: { up: 1.26, low: 1.2, iris: 0.84 },
  narrow: { up: 0.72, low: 0.6, slant: 0.75 },
  level: { up: 0.6, low: 0.7 },
  half: { up: 0.5, low: 0.95, y: 1.5 },
  aside: { up: 0.98, low: 0.9, x: 5.5, y: -4.5 },
  down: { up: 0.64, low: 1, x: -3, y: 4.5, slant: -0.5 },
  anxious: { up: 1.06, low: 1, iris: 0.92, slant: -0.45 },
  glare: { up: 0.98, low: 0.9, iris: 0.8, slant: 0.85 },
  wet: { up: 0.94, low: 1.05, y: -1, tears: true, slant: -0.7 },
} satisfies Record<string, Gaze>;

export type EyeState = keyof typeof GAZES;

const EYE_Y = 294;
/**
 * The side turns local coordinates around: the outer corner is at the smaller x for the near eye
 * and at the larger x for the far one.
 */
const NEAR = { x: 375, side: 1, scale: 1 };
const FAR = { x: 442, side: -1, scale: 0.93 };

function eye(place: typeof NEAR, style: EyeStyle, iris: Iris, state: EyeState, male: boolean): string {
  const shape = EYES[style];
  const gaze: Gaze = GAZES[state];
  const { side } = place;
  // A round far eye of a male face is 18 * 0.93 * 0.95 = 15.9 wide to either side.
  const half = shape.half * place.scale * (male ? 0.95 : 1);
  // Local x runs from the outer corner (-) to the inner corner (+) of either eye.
  const p = (x: number, y: number) => at(place.x + side * x, EYE_Y + y);
  // Negative because y grows downwards: a lift of 5 puts the outer corner 5 above the line.
  const outer = -shape.lift;
  const lash = male ? 0.62 : 1;
  // The far eye is recognised by identity, so callers must pass the constant FAR itself and not a
  // copy.
  if (gaze.shut === 'both' || (gaze.shut === 'far' && place === FAR)) {
    const bow = gaze.merry ? -11 : 8;
    const y = gaze.merry ? 5 : 1;
    // The lid line is a thin closed shape: this edge runs from the outer to the inner corner, and
    // the next one returns a little higher. The gap between them makes the thickness, less for a
    // male face.
    const top = `M${p(-half - 1, y + outer * 0.5)}C${p(-half * 0.5, y + bow * 1.2)} ${p(half * 0.45, y + bow * 1.2)} ${p(half - 1, y + 1)}`;
    const back = `C${p(half * 0.45, y + bow * 1.2 - 3.4)} ${p(-half * 0.5, y + bow * 1.2 - 5 * lash)} ${p(-half - 1, y + outer * 0.5)}Z`;
    const flick = male
      ? ''
      : stroke(
          `M${p(-half * 0.9, y + bow * 0.25)}L${p(-half - 5, y + bow * 0.25 + (gaze.merry ? 1 : 4))}`,
          INK,
          2,
        ) +
        stroke(
          `M${p(-half * 0.65, y + bow * 0.55)}L${p(-half - 1, y + bow * 0.55 + (gaze.merry ? -3 : 5))}`,
          INK,
          1.7,
        );
    return fill(top + back, INK) + flick;
  }
  const up = shape.up * gaze.up * (male ? 0.9 : 1);
  // Each sign acts on one end of the lid. A slant of 0.85 leaves the temple alone and multiplies
  // the bow at the nose by 1 - 0.85 * 0.95 = 0.19, which flattens it; -0.7 multiplies the bow at
  // the temple by 0.475.
  const slant = gaze.slant ?? 0;
  // Heights of the lid's bow towards the temple and towards the nose.
  const [bowOut, bowIn] = [
    -up * 1.28 * (1 + Math.min(slant, 0) * 0.75),
    -up * 1.42 * (1 - Math.max(slant, 0) * 0.95),
  ];
  const low = shape.low * gaze.low;
  const upper = `C${p(-half * 0.72, bowOut)} ${p(half * 0.36, bowIn)} ${p(half, 3 + Math.max(slant, 0) * 2)}`;
  // Closed outline of the visible eyeball, used to clip everything on it and to cut the hole in
  // the lid's shadow.
  const opening = `M${p(-half, outer)}${upper}C${p(half * 0.5, low * 1.3)} ${p(-half * 0.55, low * 1.42)} ${p(-half, outer)}Z`;
  const r = 11.6 * (gaze.iris ?? 1);
  const ix = place.x + (gaze.x ?? 0) + 1.2;
  const iy = EYE_Y - 1.6 + (gaze.y ?? 0);
  const colours = IRIS[iris];
  // A portrait or a picture holds several eyes in one document, where a shared id would give one
  // iris the colours of another.
  const tint = newId();
  // Painted in order: white, ring, iris, pupil, shadow, highlights. The shadow is a large area
  // with the opening cut out by the even-odd rule and then moved down by 4.2, so a strip of it
  // falls inside the upper edge; the clip removes the rest. The split takes the first number of
  // the pair that at writes.
  const ball =
    fill(opening, '#fff6ec') +
    `<linearGradient id="${tint}" x1="0" y1="0" x2="0" y2="1"><stop offset=".12" stop-color="${colours[0]}"/><stop offset=".58" stop-color="${colours[1]}"/><stop offset="1" stop-color="${colours[2]}"/></linearGradient>` +
    dot(ix, iy, r + 0.6, colours[0]) +
    dot(ix, iy, r - 0.9, `url(#${tint})`) +
    dot(ix, iy + 0.3, r * 0.43, '#1c1024') +
    // The lid's shadow on the ball.
    `<path d="M0 0H900V900H0Z${opening}" fill-rule="evenodd" fill="${PLUM}" opacity=".3" transform="translate(0 ${at(4.2, 0).split(' ')[0]})"/>` +
    dot(ix - 4.1, iy - 4.4, r * 0.29, '#fffdf6') +
    dot(ix + 4.2, iy + 4.6, r * 0.15, '#fffdf6', 0.75);
  const weight = 5.4 * lash;
  // The upper edge lies above the opening by the lash weight, and the lower edge follows the
  // opening. Without the male flag the outer end reaches 5 further out and 3.5 higher, which forms
  // a wing.
  const lid =
    `M${p(-half - (male ? 0.5 : 5), outer - (male ? 0 : 3.5))}C${p(-half * 0.8, bowOut - weight)} ${p(half * 0.36, bowIn - weight * 0.72)} ${p(half + 1.2, 4 + Math.max(slant, 0) * 2)}` +
    `C${p(half * 0.36, bowIn + up * 0.04)} ${p(-half * 0.72, bowOut + up * 0.08)} ${p(-half + 0.5, outer + 1.5)}Z`;
  const crease = `M${p(-half * 0.95, -up * 0.72 - 7 + outer * 0.4)}C${p(-half * 0.5, bowOut - 7)} ${p(half * 0.3, bowIn - 6)} ${p(half * 0.8, -up * 0.5 - 4)}`;
  const under = `M${p(-half * 0.86, outer * 0.5 + low * 0.55)}C${p(-half * 0.5, low * 1.2 + 0.6)} ${p(0, low * 1.22 + 0.8)} ${p(half * 0.45, low * 0.9 + 0.6)}`;
  // A wet rim along the lower lid and a drop that runs from it. All heights build on low, so both
  // follow the lid as it moves.
  const tear = gaze.tears
    ? stroke(
        `M${p(-half * 0.62, low * 0.95)}C${p(-half * 0.2, low * 1.25)} ${p(half * 0.2, low * 1.15)} ${p(half * 0.62, low * 0.7)}`,
        '#eafaff',
        3,
        0.95,
      ) +
      fill(
        `M${p(-half * 0.34, low + 1)}C${p(-half * 0.42, low + 12)} ${p(-half * 0.72, low + 20)} ${p(-half * 0.62, low + 27)}C${p(-half * 0.5, low + 33)} ${p(-half * 0.16, low + 33)} ${p(-half * 0.14, low + 26)}C${p(-half * 0.12, low + 18)} ${p(-half * 0.1, low + 10)} ${p(-half * 0.12, low + 1)}Z`,
        '#cfeaf2',
        0.8,
      ) +
      dot(place.x - side * half * 0.44, EYE_Y + low + 25, 2, '#ffffff', 0.95)
    : '';
  // The ball alone is clipped. The lid comes after it to cover the cut edge, and the tear stays
  // outside the clip because it runs down below the eye.
  return (
    stroke(crease, PLUM, 1.7, 0.42) +
    within(opening, ball) +
    stroke(under, PLUM, 1.5, 0.55) +
    fill(lid, INK) +
    tear
  );
}

export const eyes = (style: EyeStyle, iris: Iris, state: EyeState, male: boolean) =>
  lean(eye(NEAR, style, iris, state, male) + eye(FAR, style, iris, state, male));

/**
 * Heights count downwards from the brow's base line, so the negative bow of each style rises above
 * it.
 */
interface BrowShape {
  weight: number;
  /** Heights of the inner end, the bow and the outer end. */
  inner: number;
  bow: number;
  outer: number;
}

export const BROWS = {
  soft: { weight: 3.3, inner: 1, bow: -3.5, outer: 3 },
  arched: { weight: 3.2, inner: 3, bow: -6, outer: 3.5 },
  straight: { weight: 3.5, inner: 0, bow: -1.5, outer: 1 },
  bold: { weight: 4.8, inner: 1, bow: -3.5, outer: 2.5 },
} satisfies Record<string, BrowShape>;

export type BrowStyle = keyof typeof BROWS;

/** How the inner end, the bow and the outer end move, for the near and the far brow. */
export const BROW_STATES = {
  calm: [
    [0, 0, 0],
    [0, 0, 0],
  ],
  lifted: [
    [-5, -7, -4],
    [-5, -7, -4],
  ],
  high: [
    [-11, -15, -9],
    [-11, -15, -9],
  ],
  sad: [
    [-10, -3, 6],
    [-10, -3, 6],
  ],
  worried: [
    [-13, -6, 4],
    [-13, -6, 4],
  ],
  lowered: [
    [10, 5, -2],
    [10, 5, -2],
  ],
  furious: [
    [15, 6, -9],
    [15, 6, -9],
  ],
  oneup: [
    [5, 4, 1],
    [-8, -14, -7],
  ],
} satisfies Record<string, [[number, number, number], [number, number, number]]>;

export type BrowState = keyof typeof BROW_STATES;
export const BROW_COLOURS = [
  'black',
  'darkbrown',
  'lightbrown',
  'darkblonde',
  'taupe',
  'orange',
  'white',
] as const;
export type BrowColour = (typeof BROW_COLOURS)[number];

export function eyebrows(style: BrowStyle, colour: BrowColour, state: BrowState, male: boolean): string {
  const shape = BROWS[style];
  const one = (place: typeof NEAR, moves: readonly [number, number, number]) => {
    // The base line lies at 264, or at 266 for a male face, whose brows sit closer to the eyes.
    const y = EYE_Y - 30 + (male ? 2 : 0);
    // Positive local values point to the nose: 18 gives 393 for the near brow and about 425 for
    // the far one.
    const x = (local: number) => place.x + place.side * local * place.scale;
    const w = shape.weight * (male ? 1.3 : 1);
    // Four points with a thickness each, from the thick inner end to a tip of 0.5. The second has
    // no move of its own and blends its neighbours': for sad that is -10 * 0.6 - 3 * 0.4 = -7.2.
    return tube(
      [
        [x(18), y + shape.inner + moves[0], w * 0.72],
        [x(8), y + shape.inner * 0.4 + shape.bow * 0.5 + moves[0] * 0.6 + moves[1] * 0.4, w],
        [x(-8), y + shape.bow + moves[1], w * 0.82],
        [x(-25), y + shape.outer + moves[2], 0.5],
      ],
      true,
    );
  };
  const tone = HAIR[colour];
  const moves = BROW_STATES[state];
  // Black alone uses its base colour; the other colours, white among them, use their shade.
  const ink = colour === 'white' ? tone.shade : colour === 'black' ? tone.base : tone.shade;
  // Two short creases between the brows, for the two states that press the inner ends down on both
  // sides.
  const knit =
    state === 'lowered' || state === 'furious'
      ? stroke(
          line([
            [402, 270],
            [405, 279],
          ]),
          PLUM,
          2,
          0.4,
        ) +
        stroke(
          line([
            [413, 270],
            [411, 278],
          ]),
          PLUM,
          1.8,
          0.35,
        )
      : '';
  // The moves are looked up for each brow separately, which is what lets oneup lower the near one
  // while the far one rises.
  return lean(fill(one(NEAR, moves[0]), ink) + fill(one(FAR, moves[1]), ink) + knit);
}

interface NoseShape {
  /**
   * Distance from the middle to the side of the nose, not the full width.
   */
  wide: number;
  /**
   * A height on the canvas, not a length: a larger number gives a longer nose, since the upper end
   * is fixed at 282.
   */
  tip: number;
  /**
   * Strength of the light and shade along the bridge; it moves no points. Aquiline on a male face
   * reaches 1.25 and so an opacity of 0.55 + 0.375 = 0.925; from 1.5 on the shade would be fully
   * opaque.
   */
  bridge: number;
}

export const NOSES = {
  button: { wide: 10, tip: 321, bridge: 0.35 },
  pointed: { wide: 9.5, tip: 325, bridge: 0.7 },
  straight: { wide: 11, tip: 326, bridge: 0.85 },
  wide1: { wide: 15, tip: 325, bridge: 0.5 },
  aquiline: { wide: 11.5, tip: 329, bridge: 1.1 },
} satisfies Record<string, NoseShape>;

export type NoseStyle = keyof typeof NOSES;

export function nose(style: NoseStyle, skin: Skin, male: boolean): string {
  const shape = NOSES[style];
  const [wide, tip, bridge] = male
    ? [shape.wide + 1.8, shape.tip + 2, shape.bridge + 0.15]
    : [shape.wide, shape.tip, shape.bridge];
  const tone = SKIN[skin];
  const x = 411;
  // Pushes just the upper point of the ridge outwards, which gives the bump.
  const hook = style === 'aquiline' ? 4 : 0;
  // The shaded side. Only the side with the larger x gets one, so the nose looks turned rather
  // than seen from the front.
  const side = outline([
    [x + 2, 282, 1],
    [x + 5 + hook, 298],
    [x + 6, tip - 7],
    [x + wide, tip - 3],
    [x + wide - 3, tip + 2],
    [x + 3, tip + 1, 1],
    [x + 1, 305],
  ]);
  // The shadow beneath the tip, reaching to both sides.
  const under = outline([
    [x - wide + 2, tip - 1, 1],
    [x - 3, tip + 1.5],
    [x + 2, tip + 2.5],
    [x + wide - 1, tip - 2, 1],
    [x + wide * 0.5, tip + 5],
    [x + 1, tip + 6.5],
    [x - wide * 0.55, tip + 4.5],
  ]);
  // Shades come first and the two highlights last, so that the light on tip and bridge is not
  // darkened by them.
  return lean(
    fill(side, tone.shade, 0.55 + bridge * 0.3) +
      fill(under, tone.deep, 0.55) +
      stroke(
        line([
          [x - wide, tip - 6],
          [x - wide - 1.5, tip - 2],
          [x - wide + 2, tip],
        ]),
        tone.deep,
        1.6,
        0.5,
      ) +
      glow(x - 1, tip - 7, 6, 7, tone.light, 0.85) +
      glow(x - 2, 296, 4, 14, tone.light, 0.35 * bridge),
  );
}
