/*
 * Draws beards, moustaches, stubble, skin marks and blush as SVG strings laid on the face. The
 * drawing functions work in plain face coordinates, and the exported beard, upperBeard, complexion
 * and blush look one up by name and pass the result through lean; stubble calls lean itself. The
 * two larger beards and the stubble share one jaw outline, so a change to it reaches all three.
 * Blush is scaled by the family of skin so that it suits light and dark tones.
 */
import type { BrowColour } from './features';
import {
  at,
  dot,
  fill,
  glow,
  type Joint,
  line,
  newId,
  outline,
  type Point,
  solid,
  stroke,
  type Tone,
} from './geometry';
import { strands } from './hair';
import { lean } from './head';
import { HAIR } from './palette';

/**
 * Each joint is x, y and half width, so a hair that goes 0.4, 2.6, 0.4 is thin at both ends and
 * thick in the middle.
 */
const bristles = (tone: Tone, list: readonly (readonly Joint[])[]) => strands(tone, list, 0.4, 0.35);

/**
 * The first nine points run down one side, under the chin and up the other; the last seven return
 * along the mouth. stubble slices off the first nine, so their number and order must hold. deep
 * lowers the chin fully and its neighbours by half: 15 puts them at y 377.5, 393 and 375.5.
 */
const jawline = (deep: number, top: number): Point[] => [
  [337, 268, 1],
  [334, 300],
  [342, 338],
  [364, 370 + deep * 0.5],
  [408, 378 + deep],
  [450, 368 + deep * 0.5],
  [468, 334],
  [475, 300],
  [472, 268, 1],
  [465, 300],
  [457, top],
  [437, top + 8],
  [411, top + 3],
  [385, top + 9],
  [360, top],
  [348, 302],
];

const fullbeard = (tone: Tone) =>
  solid(outline(jawline(15, 327)), tone, {
    dx: 8,
    dy: 5,
    over: bristles(tone, [
      [
        [350, 322, 0.4],
        [358, 350, 2.6],
        [384, 384, 0.4],
      ],
      [
        [366, 334, 0.4],
        [376, 360, 1.8],
        [398, 388, 0.4],
      ],
      [
        [384, 346, 0.4],
        [392, 368, 2.4],
        [406, 390, 0.4],
      ],
      [
        [434, 346, 0.4],
        [430, 368, 1.8],
        [416, 390, 0.4],
      ],
      [
        [452, 332, 0.4],
        [446, 358, 2.4],
        [428, 384, 0.4],
      ],
    ]),
  });

/**
 * With deep = 0 the chin stays at y 378, 15 higher than on the full beard, and the upper edge sits
 * 4 lower. That gives a closer, trimmed shape without separate hairs.
 */
const boxedbeard = (tone: Tone) => solid(outline(jawline(0, 331)), tone, { dx: 7, dy: 4 });

const goatee = (tone: Tone) =>
  solid(
    outline([
      [392, 352, 1],
      [411, 356],
      [430, 351, 1],
      [432, 368],
      [412, 388],
      [390, 369],
    ]),
    tone,
    {
      dx: 5,
      dy: 3,
      over: bristles(tone, [
        [
          [402, 358, 0.4],
          [406, 370, 1.6],
          [410, 384, 0.4],
        ],
      ]),
    },
  );

const moustache = (tone: Tone) =>
  solid(
    outline([
      [411, 331, 1],
      [398, 329],
      [383, 336],
      [376, 348, 1],
      [392, 344],
      [411, 341],
      [430, 343],
      [446, 346, 1],
      [438, 335],
      [424, 329],
    ]),
    tone,
    { dx: 4, dy: 3, rim: 1.4 },
  );

/**
 * Shares the middle notch at 411, 331 with the plain moustache, but its tips end at y 333 and 331
 * instead of 348 and 346, so they curl upwards.
 */
const handlebar = (tone: Tone) =>
  solid(
    outline([
      [411, 331, 1],
      [396, 329],
      [382, 338],
      [368, 341],
      [362, 333, 1],
      [363, 347],
      [386, 347],
      [411, 341],
      [434, 346],
      [456, 345],
      [457, 331, 1],
      [451, 339],
      [438, 337],
      [424, 329],
    ]),
    tone,
    { dx: 4, dy: 3, rim: 1.4 },
  );

/**
 * Beards and moustaches are separate tables, so one of each can be combined.
 */
export const BEARDS = { fullbeard, boxedbeard, goatee };
export const MOUSTACHES = { moustache, handlebar };

export const beard = (style: keyof typeof BEARDS, colour: BrowColour) => lean(BEARDS[style](HAIR[colour]));
export const upperBeard = (style: keyof typeof MOUSTACHES, colour: BrowColour) =>
  lean(MOUSTACHES[style](HAIR[colour]));

/** A day's growth: a shade with the hairs in it. Laid only over the head's own pixels, so it may reach past the jaw. */
export const stubble = () => {
  // Names both the blur filter and, with an m added, the mask. Ids are shared across a whole page,
  // so a fixed one would let two drawings refer to each other's definitions.
  const soft = newId();
  // Takes only the outer edge from jawline, lowered to y 402 at the chin, and adds its own inner
  // edge around the mouth. The 328 has no effect here, because the points that use it are cut off.
  const shape = outline([
    ...jawline(24, 328).slice(0, 9),
    [465, 306],
    [458, 330],
    [444, 343],
    [434, 335],
    [422, 327],
    [411, 331],
    [400, 327],
    [387, 336],
    [376, 344],
    [358, 331],
    [346, 306],
  ]);
  const scattered = (seed: number) => Math.abs(Math.sin(seed * 12.9898) * 43758.5453) % 1;
  let hairs = '';
  // Scatters hairs over x 334 to 476 and y 296 to 402. The half step in the second seed keeps y
  // from repeating x. They are joined into one path, which is far lighter than 1100 elements.
  for (let i = 0; i < 1100; i++)
    hairs += `M${at(334 + scattered(i) * 142, 296 + scattered(i + 0.5) * 106)}l.3 1.5`;
  // The blurred shape is used twice: as a faint tint, and in white as a mask. White lets the hairs
  // through and the blurred edge fades them, so the growth has no hard border.
  return lean(
    `<filter id="${soft}" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="3.4"/></filter>` +
      `<g filter="url(#${soft})" opacity=".2">${fill(shape, '#4a2430')}</g>` +
      `<mask id="${soft}m"><g filter="url(#${soft})">${fill(shape, '#fff')}</g></mask>` +
      `<g mask="url(#${soft}m)">${stroke(hairs, '#2f1c2c', 0.8, 0.3)}</g>`,
  );
};

const freckles = () => {
  let spots = '';
  // Even numbers go to the near cheek, odd ones to the far. Turning by 2.4 radians, close to the
  // golden angle, avoids visible rows, and the square root spreads the spots evenly instead of
  // crowding the centre. For i = 0 the reach is about 0.17, so the spot lands near x 375.9, y 318.
  for (let i = 0; i < 34; i++) {
    const near = i % 2 === 0;
    const angle = i * 2.4;
    const reach = Math.sqrt((i + 1) / 34);
    const [x, y] = near ? [372, 318] : [443, 317];
    spots += dot(
      x + Math.cos(angle) * reach * (near ? 23 : 19),
      y + Math.sin(angle) * reach * 9,
      1.1 + (i % 3) * 0.35,
      '#a4502f',
      0.55,
    );
  }
  // A few spots across the nose join the two cheek groups.
  for (const [x, y] of [
    [402, 309],
    [409, 305],
    [416, 310],
    [398, 314],
  ] as const)
    spots += dot(x, y, 1.2, '#a4502f', 0.5);
  return spots;
};

const crease = (points: readonly Point[], width = 1.7, opacity = 0.34) =>
  stroke(line(points), '#5b2433', width, opacity);

/**
 * Folds beside the mouth are strongest at 0.4, and the two lines on the forehead faintest at about
 * 0.2. The short ones at the eye corners take crease's default opacity.
 */
const mature = () =>
  crease(
    [
      [391, 324],
      [381, 332],
      [377, 344],
    ],
    2,
    0.4,
  ) +
  crease(
    [
      [430, 323],
      [440, 331],
      [443, 342],
    ],
    2,
    0.4,
  ) +
  crease(
    [
      [358, 312],
      [370, 317],
      [385, 313],
    ],
    1.6,
    0.34,
  ) +
  crease(
    [
      [430, 313],
      [443, 316],
      [455, 311],
    ],
    1.6,
    0.34,
  ) +
  crease(
    [
      [349, 290],
      [343, 287],
    ],
    1.6,
  ) +
  crease(
    [
      [350, 295],
      [343, 296],
    ],
    1.6,
  ) +
  crease(
    [
      [464, 289],
      [470, 286],
    ],
    1.6,
  ) +
  crease(
    [
      [463, 294],
      [470, 295],
    ],
    1.6,
  ) +
  crease(
    [
      [380, 240],
      [404, 236],
      [432, 239],
    ],
    1.6,
    0.22,
  ) +
  crease(
    [
      [386, 249],
      [406, 246],
      [426, 248],
    ],
    1.6,
    0.2,
  );

export const COMPLEXIONS = {
  freckles,
  beautymark: () => dot(446, 331, 2.3, '#4a2030', 0.85),
  mature,
  // A wide dark line with a thin light one 1 to its right reads as a raised edge.
  scar: () =>
    stroke(
      line([
        [352, 270],
        [361, 300],
        [366, 330],
      ]),
      '#8e3f4a',
      3,
      0.4,
    ) +
    stroke(
      line([
        [353, 270],
        [362, 300],
        [367, 330],
      ]),
      '#ffe3d2',
      1.3,
      0.7,
    ),
};

export const complexion = (style: keyof typeof COMPLEXIONS) => lean(COMPLEXIONS[style]());

/** The colour of warm cheeks, and how strongly it shows, by family of skin. */
const WARMTH = { lighter: ['#dd3f5e', 1], tan: ['#cb3a45', 0.86], darker: ['#a92f41', 0.72] } as const;
/**
 * Derived from WARMTH, so a new family there extends the type and the list below. The list needs
 * its cast because Object.keys returns plain strings.
 */
export type SkinFamily = keyof typeof WARMTH;
export const SKIN_FAMILIES = Object.keys(WARMTH) as SkinFamily[];

/**
 * The far cheek is narrower, at 0.82 of the width. Strength multiplies the opacity: deep on darker
 * skin gives 0.58 * 0.72, about 0.42.
 */
const cheeks = (family: SkinFamily, width: number, height: number, opacity: number) => {
  const [colour, strength] = WARMTH[family];
  return (
    glow(368, 319, width, height, colour, opacity * strength) +
    glow(446, 318, width * 0.82, height * 0.95, colour, opacity * strength)
  );
};

export const BLUSHES: Record<string, (family: SkinFamily) => string> = {
  warm: family => cheeks(family, 25, 15, 0.4),
  deep: family =>
    cheeks(family, 29, 17, 0.58) +
    [358, 366, 374, 438, 446, 454]
      .map(x => stroke(`M${x + 3} 314l-5 9`, WARMTH[family][0], 1.8, 0.6 * WARMTH[family][1]))
      .join(''),
  flushed: family =>
    cheeks(family, 32, 20, 0.48) + glow(410, 312, 24, 16, WARMTH[family][0], 0.28 * WARMTH[family][1]),
  // Unlike the others this is a cool glow on the forehead, not on the cheeks. It doesn't use
  // WARMTH and sets its own opacity for darker skin.
  pale: family => glow(404, 248, 76, 34, '#6f7fc0', family === 'darker' ? 0.2 : 0.3),
};

/**
 * The state must be a key of BLUSHES. The table is typed by plain string, so the compiler won't
 * catch a wrong name, and calling the missing entry would throw.
 */
export const blush = (state: string, family: SkinFamily) => lean(BLUSHES[state]!(family));
