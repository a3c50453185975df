/*
 * Draws the garments worn on the upper body and lists them with the colours they come in. Each
 * garment is a function of figure and tone that returns SVG markup; apart from the camisole, which
 * builds its own straps and edge, they hand dressed a bodice outline, sleeve measures, surface
 * drawing such as creases, and details such as collars. The details go in last because dressed
 * lays them over the trunk but under the near sleeve. Many coordinates are fixed and centre on x
 * 405, so they rely on figures that stand in the same place.
 */
import type { Figure } from './body';
import { dot, fill, line, outline, type Point, solid, stroke, type Tone, tube, within } from './geometry';
import { CLOTH } from './palette';
import { bodice, dressed, fold, seam } from './tailor';

/**
 * Tone is left open until the drawing, so one function serves each colour of a garment.
 */
export type Garment = (f: Figure, tone: Tone) => string;

/** The creases of cloth at the chest, the waist and under the arms. */
export const creases = (f: Figure, tone: Tone) => {
  // The sideways positions follow two rows of the figure's edge, while the heights are fixed. The
  // sides therefore need at least four rows.
  const [, l, r] = f.sides[3]!;
  const [, cl, cr] = f.sides[1]!;
  return (
    fold(
      tone,
      [
        [cl + 2, 478],
        [cl + 24, 498],
        [cl + 36, 524],
      ],
      2.6,
      0.3,
    ) +
    fold(
      tone,
      [
        [r + 6, 566],
        [r - 22, 580],
        [r - 52, 575],
      ],
      3,
      0.38,
    ) +
    fold(
      tone,
      [
        [r + 6, 590],
        [r - 28, 604],
        [r - 60, 598],
      ],
      2.6,
      0.34,
    ) +
    fold(
      tone,
      [
        [l - 4, 580],
        [l + 20, 592],
        [l + 46, 588],
      ],
      2.6,
      0.3,
    ) +
    (f.male
      ? fold(
          tone,
          [
            [cl + 22, 512],
            [376, 524],
            [400, 517],
          ],
          2.4,
          0.22,
        ) +
        fold(
          tone,
          [
            [412, 517],
            [440, 524],
            [cr - 18, 510],
          ],
          2.4,
          0.25,
        )
      : fold(
          tone,
          [
            [cl + 10, 517],
            [368, 529],
            [396, 519],
          ],
          3,
          0.28,
        ) +
        fold(
          tone,
          [
            [412, 519],
            [438, 530],
            [cr - 10, 514],
          ],
          3,
          0.34,
        ))
  );
};

const simplecamisole: Garment = (f, tone) => {
  const [, l, r] = f.sides[0]!;
  const edge: Point[] = [
    [l - 6, 466],
    [l + 24, 450],
    [386, 452],
    [405, 462],
    [424, 451],
    [r - 24, 449],
    [r + 6, 464],
  ];
  // The area below the neckline edge, made far wider than the trunk so that it trims the bodice
  // only at the top. The bodice's own wide neckline lies higher and would otherwise show.
  const below = outline([[200, 470, 1], ...edge, [620, 470, 1], [620, 700, 1], [200, 700, 1]]);
  // Two tubes make one strap. The upper one is 0.8 narrower on each side and shifted left by 0.8,
  // so the left edges meet and 1.6 of shade shows on the right.
  const strap = (x: number, y: number, x1: number) =>
    fill(
      tube([
        [x, y, 3.2],
        [x1, 454, 3.8],
      ]),
      tone.shade,
    ) +
    fill(
      tube([
        [x - 0.8, y, 2.4],
        [x1 - 0.8, 454, 3],
      ]),
      tone.base,
    );
  // Straps come first so that the bodice covers their lower ends. The light line leaves out the
  // outermost points of the edge, which lie beyond the trunk.
  return (
    strap(f.collar[0][0] - 16, f.collar[0][1] + 10, l + 25) +
    strap(f.collar[1][0] + 16, f.collar[1][1] + 8, r - 25) +
    within(below, solid(bodice(f, 'wide', 640, 1.5), tone, { dx: 10, dy: 2, over: creases(f, tone) })) +
    stroke(line(edge.slice(1, -1)), tone.light, 2, 0.8)
  );
};

/**
 * Runs about 4 below the crew neckline, so the stroke of 4.4 lies on the cloth and not across its
 * edge. Changes to that neckline need the same change here.
 */
const neckband = (f: Figure, tone: Tone) =>
  stroke(
    line([
      [f.collar[0][0] - 3, f.collar[0][1] + 4],
      [386, 413],
      [405, 418],
      [425, 412],
      [f.collar[1][0] + 3, f.collar[1][1] + 4],
    ]),
    tone.shade,
    4.4,
  );

const tshirt: Garment = (f, tone) =>
  dressed(
    f,
    tone,
    { length: 0.42, ease: 6, cuff: 10 },
    bodice(f, 'crew', 660, 5),
    {
      dx: 11,
      dy: 3,
      over:
        creases(f, tone) +
        seam(
          tone,
          [
            [300, 650],
            [400, 657],
            [500, 649],
          ],
          1.4,
          0.4,
        ),
    },
    neckband(f, tone),
  );

/** The two wings of a shirt's collar, open at the throat. */
export const wings = (f: Figure, tone: Tone, drop = 0) =>
  ([-1, 1] as const)
    .map(sign => {
      // The sign picks the collar end and mirrors the offsets around it. drop lowers only the two
      // bottom points, which makes the wing longer.
      const [x, y] = f.collar[sign < 0 ? 0 : 1];
      return solid(
        outline([
          [x - sign * 6, y - 13, 1],
          [x + sign * 9, y + 4],
          [x + sign * 1, y + 34 + drop, 1],
          [405 + sign * 2, y + 24 + drop, 1],
          [405 + sign * 14, y + 9],
        ]),
        tone,
        { dx: sign < 0 ? 4 : 5, dy: 4 },
      );
    })
    .join('');

/**
 * The darker dot is larger and 1 lower, so it shows as a shadow under the light one.
 */
export const buttons = (x: number, heights: readonly number[], tone: Tone) =>
  heights.map(y => dot(x, y + 1, 3.2, tone.deep, 0.6) + dot(x, y, 2.7, tone.light)).join('');

/**
 * The first call fixes the cut and the print, the second draws. A rolled sleeve has a cuff of 6
 * and a band; any other widens by 4, so an ease of 9 ends at 13. The two seams frame the buttons
 * at 405.
 */
const shirtWith =
  (length: number, ease: number, rolled: boolean, pattern = ''): Garment =>
  (f, tone) =>
    dressed(
      f,
      tone,
      { length, ease, cuff: rolled ? 6 : ease + 4, ...(rolled && { band: tone }) },
      bodice(f, 'vee', 672, 7, 9),
      {
        dx: 12,
        dy: 3,
        inside: pattern,
        over:
          creases(f, tone) +
          seam(
            tone,
            [
              [398, 458],
              [397, 560],
              [396, 680],
            ],
            1.6,
            0.45,
          ) +
          seam(
            tone,
            [
              [412, 458],
              [411, 560],
              [410, 680],
            ],
            1.6,
            0.45,
          ),
      },
      buttons(405, [476, 516, 556, 596, 636], tone) + wings(f, tone),
    );

/**
 * Nothing here is random, so the print is the same in each drawing.
 */
const leaves = () => {
  const colours = [CLOTH.amber.base, CLOTH.cream.base, CLOTH.rose.base];
  let print = '';
  for (let row = 0; row < 9; row++)
    for (let column = 0; column < 9; column++) {
      // Odd rows move by half a column. Row 1, column 2 lands at x 331 and y 444, turned by 269
      // degrees, in the third colour.
      const x = 226 + column * 42 + (row % 2) * 21;
      const y = 410 + row * 34;
      const spin = (row * 67 + column * 101) % 360;
      const colour = colours[(row + column * 2) % 3]!;
      print += `<g transform="translate(${x} ${y}) rotate(${spin})">${fill('M0 -15C9 -8 9 6 0 14C-9 6 -9 -8 0 -15Z', colour)}${fill('M3 2C12 0 17 7 16 15C8 15 2 10 3 2Z', colour, 0.8)}</g>`;
    }
  return print;
};

const ribs = (from: number, to: number, tone: Tone) => {
  let lines = '';
  // Covers a fixed width, from 290 to 514 in steps of 8, whatever the garment; callers pass the
  // lines as part of over.
  for (let x = 290; x < 520; x += 8)
    lines += `<path d="M${x} ${from}V${to}" stroke="${tone.deep}" stroke-width="1.6" opacity=".28"/>`;
  return lines;
};

/**
 * The top follows the neck and the bottom reaches 5 past the collar ends, which hides the high
 * neckline of the bodice beneath.
 */
export const highCollar = (f: Figure, tone: Tone, ribbed = true) =>
  solid(
    outline([
      [404 - f.neck - 5, 375, 1],
      [405, 385],
      [406 + f.neck + 5, 373, 1],
      [f.collar[1][0] + 5, 400, 1],
      [405, 415],
      [f.collar[0][0] - 5, 402, 1],
    ]),
    tone,
    { dx: 8, dy: 3, over: ribbed ? ribs(360, 420, tone) : '' },
  );

/** The knitted edge at the hips. */
const waistband = (tone: Tone, y: number, width: number) =>
  ribs(y + 2, y + 36, tone) +
  seam(
    tone,
    [
      [290, y],
      [404, y + 6],
      [520, y - 1],
    ],
    width,
    0.5,
  );

/**
 * The bodice hem lies at 670, so the ribs, which run from 650 to 684, reach past it and leave no
 * gap at the bottom.
 */
const jersey: Garment = (f, tone) =>
  dressed(
    f,
    tone,
    { length: 0.97, ease: 6, cuff: 5, band: tone },
    bodice(f, 'high', 670, 7, 6),
    {
      dx: 12,
      dy: 3,
      over: creases(f, tone) + waistband(tone, 648, 1.8),
    },
    highCollar(f, tone),
  );

const blouse: Garment = (f, tone) => {
  const loop = (sign: number) =>
    outline([
      [405, 420, 1],
      [405 + sign * 26, 404],
      [405 + sign * 43, 415],
      [405 + sign * 34, 435],
    ]);
  const end = (sign: number) =>
    outline([
      [405 - sign * 2, 422, 1],
      [405 + sign * 11, 460],
      [405 + sign * 27, 492, 1],
      [405 + sign * 8, 494, 1],
      [405 - sign * 2, 434],
    ]);
  const knot = outline([
    [398, 412],
    [412, 412],
    [413, 428],
    [397, 428],
  ]);
  // Order matters: the ends lie lowest, the loops cover their tops, and the knot hides where all
  // four meet.
  const bow = [end(-1), end(1), loop(-1), loop(1), knot].map(d => solid(d, tone, { dx: 5, dy: 4 })).join('');
  return dressed(
    f,
    tone,
    { length: 0.96, ease: 8, cuff: 4, band: tone },
    bodice(f, 'crew', 646, 6),
    { dx: 11, dy: 3, over: creases(f, tone) },
    bow,
  );
};

/** A hood that lies on the shoulders. */
export const loweredHood = (f: Figure, tone: Tone) => {
  // Widens only the outer points for the male figure; the middle of the hood stays where it is.
  const w = f.male ? 8 : 0;
  return solid(
    outline([
      [364 - w, 382, 1],
      [343 - w, 402],
      [348 - w, 428],
      [380, 440],
      [405, 454, 1],
      [432, 439],
      [464 + w, 425],
      [467 + w, 399],
      [446 + w, 380, 1],
      [432, 408],
      [405, 425],
      [378, 409],
    ]),
    tone,
    {
      dx: 7,
      dy: 6,
      over:
        fold(
          tone,
          [
            [358 - w, 404],
            [378, 424],
            [402, 438],
          ],
          2.4,
          0.35,
        ) +
        fold(
          tone,
          [
            [452 + w, 402],
            [432, 423],
            [408, 438],
          ],
          2.4,
          0.4,
        ),
    },
  );
};

/**
 * The hem has less room than the body, 7 against 12, so the cloth gathers at the waistband. The
 * cords follow the hood in the string and so lie on top of it.
 */
const hoodie: Garment = (f, tone) =>
  dressed(
    f,
    tone,
    { length: 0.97, ease: 10, cuff: 6, band: tone },
    bodice(f, 'crew', 674, 12, 7),
    {
      dx: 13,
      dy: 3,
      over:
        creases(f, tone) +
        waistband(tone, 652, 2) +
        stroke(
          outline([
            [350, 616, 1],
            [366, 584, 1],
            [440, 582, 1],
            [458, 614, 1],
            [458, 650, 1],
            [350, 652, 1],
          ]),
          tone.deep,
          2,
          0.5,
        ),
    },
    loweredHood(f, tone) +
      stroke(
        line([
          [388, 440],
          [384, 470],
          [387, 494],
        ]),
        CLOTH.cream.base,
        3.4,
      ) +
      stroke(
        line([
          [422, 440],
          [426, 468],
          [424, 488],
        ]),
        CLOTH.cream.base,
        3.4,
      ),
  );

/**
 * Keys and colours form the ids of the wardrobe, such as tshirt_white, so a rename also touches
 * defaults, labels and prices there. Keys must not contain an underscore, which separates style
 * from colour. Both shirts are built once, when the module loads, and the leaf print with them.
 */
export const TOPS = {
  simplecamisole: [simplecamisole, ['black', 'white', 'rose']],
  tshirt: [tshirt, ['black', 'white', 'teal', 'coral']],
  shirt: [shirtWith(0.66, 6, true), ['white', 'blue', 'amber', 'moss']],
  loudshirt: [shirtWith(0.46, 9, false, leaves()), ['coral', 'teal']],
  jersey: [jersey, ['navy', 'cream', 'plum', 'black']],
  blouse: [blouse, ['cream', 'rose']],
  hoodie: [hoodie, ['slate', 'rose']],
} as const;
