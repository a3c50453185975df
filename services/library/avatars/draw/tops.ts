/*
 * Draws garments for the trunk as strings of SVG markup and defines the function type that coats
 * and outfits share. A garment asks bodice for an outline with a neckline, a hem and some ease,
 * paints folds on it and, unless it hangs from straps, passes it to dressed with the sleeve
 * measures. Later markup covers earlier markup, so collars, bows and hoods follow the trunk. The
 * exported collar and button helpers also serve the outfits, which change along with them.
 */
import type { Figure } from './body';
import { dot, fill, line, outline, solid, stroke, type Tone, tube, within } from './geometry';
import { CLOTH } from './palette';
import { bodice, dressed, fold, seam } from './tailor';

/**
 * The tone brings its base, light, shade and deep colours together, so a garment can be drawn in
 * whichever cloth it is given.
 */
export type Garment = (f: Figure, tone: Tone) => string;

/**
 * The folds start from the figure's side points and so follow its width. The hem places just the
 * last fold, which rises 58 above it; the jersey and the hoodie pass 690, a little above their
 * real hems, to keep that fold off the lower edge.
 */
const trunkFolds = (f: Figure, tone: Tone, hem: number) => {
  const [l, r] = [f.sides[3]![1], f.sides[3]![2]];
  return (
    fold(tone, [[f.sides[0]![1] + 4, 488], [f.sides[1]![1] + 26, 512], [f.sides[1]![1] + 40, 540]], 2.6, 0.32) +
    fold(tone, [[r + 4, 596], [r - 22, 610], [r - 50, 606]], 3, 0.36) +
    fold(tone, [[r + 4, 620], [r - 28, 636], [r - 62, 630]], 2.6, 0.32) +
    fold(tone, [[l, 610], [l + 22, 624], [l + 46, 620]], 2.6, 0.3) +
    fold(tone, [[l + 60, hem], [l + 54, hem - 30], [l + 58, hem - 58]], 2, 0.25)
  );
};

/**
 * Both kinds of figure get two folds here, thinner and fainter ones for a male figure. Their
 * places are fixed and don't follow the width.
 */
const chest = (f: Figure, tone: Tone) =>
  f.male
    ? fold(tone, [[346, 528], [376, 540], [400, 534]], 2.4, 0.22) + fold(tone, [[412, 534], [440, 541], [470, 527]], 2.4, 0.25)
    : fold(tone, [[346, 536], [368, 548], [396, 538]], 3, 0.3) + fold(tone, [[412, 538], [438, 549], [464, 533]], 3, 0.34);

const simplecamisole: Garment = (f, tone) => {
  const shape = bodice(f, 'wide', 668, 1.5);
  const strap = (x0: number, y0: number, x1: number, y1: number) => fill(tube([[x0, y0, 3.4], [x1, y1, 3.8]]), tone.base);
  const cut = outline([
    [300, 380, 1],
    [f.sides[0]![1] - 4, 470, 1],
    [362, 464],
    [404, 480],
    [446, 463],
    [f.sides[0]![2] + 4, 466, 1],
    [520, 380, 1],
  ]);
  // Keeps the part of the bodice below a neckline that dips to y 474. The shape goes down to 720,
  // past the hem at 668, so it trims the top alone. The light stroke further down repeats the same
  // curve, so the two have to change together.
  const lower = `M250 462C300 470 350 452 366 452C384 458 394 470 405 474C416 468 430 456 444 450C460 452 500 466 560 462V720H250Z`;
  return (
    strap(f.collar[0][0] - 17, f.collar[0][1] + 10, 364, 466) +
    strap(f.collar[1][0] + 17, f.collar[1][1] + 8, 446, 464) +
    within(lower, solid(shape, tone, { dx: 10, dy: 2, inside: '', over: chest(f, tone) + trunkFolds(f, tone, 668) })) +
    stroke('M334 460C350 454 360 452 366 452C384 458 394 470 405 474C416 468 430 456 444 450C456 451 466 456 474 459', tone.light, 2.4, 0.7) +
    (cut ? '' : '')
  );
};

const tshirt: Garment = (f, tone) => {
  // The neckband is stroked from one collar point to the other after the body, so that it covers
  // the edge of the neckline.
  const shape = bodice(f, 'crew', 690, 5);
  return dressed(
    f,
    tone,
    { length: 0.42, ease: 6, cuff: 9 },
    solid(shape, tone, { dx: 11, dy: 3, over: chest(f, tone) + trunkFolds(f, tone, 690) }) +
      stroke(line([[f.collar[0][0] - 2, f.collar[0][1] + 4], [387, 421], [405, 426], [424, 420], [f.collar[1][0] + 2, f.collar[1][1] + 4]]), tone.shade, 4) +
      seam(tone, [[f.sides[5]![1], 680], [400, 688], [f.sides[5]![2], 679]], 1.4, 0.4),
  );
};

/** The two wings of a shirt's collar, open at the throat. */
export const wings = (f: Figure, tone: Tone, drop = 0) =>
  solid(
    outline([
      [f.collar[0][0] + 6, 392, 1],
      [f.collar[0][0] - 9, 410],
      [f.collar[0][0] + 2, 440 + drop, 1],
      [403, 428 + drop, 1],
      [391, 414],
    ]),
    tone,
    { dx: 4, dy: 4 },
  ) +
  solid(
    outline([
      [f.collar[1][0] - 6, 390, 1],
      [f.collar[1][0] + 9, 408],
      [f.collar[1][0] - 1, 438 + drop, 1],
      [407, 428 + drop, 1],
      [419, 413],
    ]),
    tone,
    { dx: 5, dy: 4 },
  );

/**
 * Both ends count when the steps land on them: 488 to 690 in steps of 42 gives buttons at 488,
 * 530, 572, 614 and 656. A dark dot one unit lower forms the shadow. The step must be above zero,
 * or the loop would not end.
 */
export const buttons = (x: number, from: number, to: number, step: number, tone: Tone) => {
  let row = '';
  for (let y = from; y <= to; y += step) row += dot(x, y + 1, 3, tone.deep, 0.6) + dot(x, y, 2.6, tone.light);
  return row;
};

/**
 * The trunk of both shirts, without sleeves. The two long seams frame the strip that holds the
 * buttons at x 405, and the collar comes last to lie over its upper end.
 */
const shirtBody = (f: Figure, tone: Tone, pattern = '') => {
  const shape = bodice(f, 'vee', 696, 6);
  return (
    solid(shape, tone, {
      dx: 12,
      dy: 3,
      inside: pattern,
      over: chest(f, tone) + trunkFolds(f, tone, 696) + seam(tone, [[399, 470], [398, 590], [397, 706]], 1.6, 0.45) + seam(tone, [[413, 470], [412, 590], [411, 706]], 1.6, 0.45),
    }) +
    buttons(405, 488, 690, 42, tone) +
    wings(f, tone)
  );
};

const shirt: Garment = (f, tone) => dressed(f, tone, { length: 0.66, ease: 6, cuff: 6, band: tone }, shirtBody(f, tone));

const loudshirt: Garment = (f, tone) => {
  let leaves = '';
  for (let row = 0; row < 8; row++)
    for (let column = 0; column < 7; column++) {
      // The places come from arithmetic, not chance, so the shirt looks the same whenever it is
      // drawn. Odd rows shift by half a column: row 1, column 2 lands at x 367, y 464, turned by
      // 269 degrees, and in amber because 1 + 2 divides by 3.
      const x = 262 + column * 42 + (row % 2) * 21;
      const y = 428 + row * 36;
      const spin = (row * 67 + column * 101) % 360;
      const colour = (row + column) % 3 === 0 ? CLOTH.amber.base : (row + column) % 3 === 1 ? CLOTH.cream.base : CLOTH.rose.base;
      leaves += `<g transform="translate(${x} ${y}) rotate(${spin})">${fill('M0 -15C9 -8 9 6 0 14C-9 6 -9 -8 0 -15Z', colour)}${fill('M3 2C12 0 17 7 16 15C8 15 2 10 3 2Z', colour, 0.8)}</g>`;
    }
  return dressed(f, tone, { length: 0.46, ease: 9, cuff: 13 }, shirtBody(f, tone, leaves));
};

/**
 * The lines span x 290 to 515 whatever the figure's width, much wider than a collar, so callers
 * pass them to solid with the shape they belong to.
 */
const ribs = (from: number, to: number, tone: Tone) => {
  let lines = '';
  for (let x = 290; x < 520; x += 9) lines += `<path d="M${x} ${from}V${to}" stroke="${tone.deep}" stroke-width="1.6" opacity=".28"/>`;
  return lines;
};

/**
 * The upper edge stands 5 clear of the neck on both sides, and the lower edge widens to just
 * outside the collar points. Add it after the trunk, whose neckline it covers.
 */
export const highCollar = (f: Figure, tone: Tone) => {
  const shape = outline([
    [404 - f.neck - 5, 380, 1],
    [404, 389],
    [405 + f.neck + 5, 378, 1],
    [f.collar[1][0] + 4, 408, 1],
    [405, 421],
    [f.collar[0][0] - 4, 409, 1],
  ]);
  return solid(shape, tone, { dx: 8, dy: 2, over: ribs(370, 430, tone) });
};

const jersey: Garment = (f, tone) => {
  // The ribs begin at y 680, along the seam that marks off the waistband, and run on to 712, past
  // the hem at 698.
  const shape = bodice(f, 'high', 698, 7);
  return dressed(
    f,
    tone,
    { length: 0.97, ease: 6, cuff: 5, band: tone },
    solid(shape, tone, { dx: 12, dy: 3, over: chest(f, tone) + trunkFolds(f, tone, 690) + ribs(680, 712, tone) + seam(tone, [[300, 679], [404, 684], [510, 678]], 1.8, 0.5) }) +
      highCollar(f, tone),
  );
};

const blouse: Garment = (f, tone) => {
  const shape = bodice(f, 'crew', 672, 6);
  // Loops first, then the tails, and the knot last, because it covers the spot where the other
  // four pieces meet.
  const bow =
    solid(outline([[404, 428, 1], [378, 412], [362, 424], [372, 444]]), tone, { dx: 4, dy: 4 }) +
    solid(outline([[406, 428, 1], [432, 411], [448, 422], [438, 443]]), tone, { dx: 5, dy: 4 }) +
    solid(outline([[402, 430, 1], [392, 470], [378, 506, 1], [396, 502, 1], [407, 440]]), tone, { dx: 5, dy: 2 }) +
    solid(outline([[406, 430, 1], [416, 468], [432, 500, 1], [412, 500, 1], [404, 440]]), tone, { dx: 6, dy: 2 }) +
    solid(outline([[398, 420], [412, 420], [413, 436], [397, 436]]), tone, { dx: 4, dy: 3 });
  return dressed(
    f,
    tone,
    { length: 0.96, ease: 8, cuff: 4, band: tone },
    solid(shape, tone, { dx: 11, dy: 3, over: chest(f, tone) + trunkFolds(f, tone, 672) }) + bow,
  );
};

const hoodie: Garment = (f, tone) => {
  const shape = bodice(f, 'crew', 700, 12);
  const hood = outline([
    [360, 398, 1],
    [346, 416],
    [356, 438],
    [384, 446],
    [405, 458, 1],
    [428, 445],
    [456, 436],
    [464, 414],
    [450, 396, 1],
    [432, 414],
    [405, 430],
    [380, 416],
  ]);
  const pocket = outline([[352, 640, 1], [366, 608, 1], [440, 606, 1], [456, 638, 1], [456, 678, 1], [352, 680, 1]]);
  // The two cords follow the hood, which would otherwise hide their upper ends.
  return dressed(
    f,
    tone,
    { length: 0.97, ease: 10, cuff: 6, band: tone },
    solid(shape, tone, { dx: 13, dy: 3, over: chest(f, tone) + trunkFolds(f, tone, 690) + seam(tone, [[300, 684], [404, 690], [510, 683]], 2, 0.5) + stroke(pocket, tone.deep, 2, 0.5) }) +
      solid(hood, tone, { dx: 6, dy: 6 }) +
      stroke(line([[388, 446], [384, 480], [387, 504]]), CLOTH.cream.base, 3.4) +
      stroke(line([[422, 446], [426, 478], [424, 498]]), CLOTH.cream.base, 3.4),
  );
};

/**
 * The first item draws the garment, the second names the tones it comes in.
 */
export const TOPS = {
  simplecamisole: [simplecamisole, ['black', 'white', 'rose']],
  tshirt: [tshirt, ['black', 'white', 'teal', 'coral']],
  shirt: [shirt, ['white', 'blue', 'amber', 'moss']],
  loudshirt: [loudshirt, ['coral', 'teal']],
  jersey: [jersey, ['navy', 'cream', 'plum', 'black']],
  blouse: [blouse, ['cream', 'rose']],
  hoodie: [hoodie, ['slate', 'rose']],
} as const;
