/*
 * Draws whole outfits as layered SVG text. Each garment takes a figure and a tone and joins its
 * parts from back to front: trousers or skirt first, then the bodice through dressed, then the
 * belt where there is one. The upper and lower parts overlap at the waist, so the heights given to
 * them and to the belt have to be changed together. Some details hang on f.collar and f.shoulders,
 * while others sit at fixed coordinates and do not follow the figure.
 */
import type { Figure } from './body';
import { belt } from './bottoms';
import { fill, line, outline, solid, stroke, type Tone, within } from './geometry';
import { CLOTH } from './palette';
import { bodice, dressed, fold, legFolds, seam, skirt, trousers } from './tailor';
import { buttons, creases, type Garment, highCollar, wings } from './tops';

/**
 * The hem is 1138 for every garment with legs. Callers choose a waist above the lower end of their
 * bodice, so that no gap opens between the two.
 */
const legs = (f: Figure, tone: Tone, waist: number, flare: number, ease = 6) =>
  solid(trousers(f, { waist, hem: 1138, ease, flare }), tone, { dx: 12, dy: 0, over: legFolds(f, tone) });

/**
 * The trousers start at 576 and the bodice gets 594, an overlap of 18. The belt at 590 lies across
 * the join, so it has to come last.
 */
const jumpsuit: Garment = (f, tone) =>
  legs(f, tone, 576, 22, 7) +
  dressed(f, tone, { length: 0.4, ease: 7, cuff: 11 }, bodice(f, 'vee', 594, 5, 3), {
    dx: 12,
    dy: 0,
    over:
      creases(f, tone) +
      fold(
        tone,
        [
          [406, 462],
          [398, 520],
          [392, 590],
        ],
        2.6,
        0.45,
      ),
  }) +
  belt(f, 590, tone, CLOTH.gold);

/** A jacket buttoned once, with its lapels over a shirt. */
const suit: Garment = (f, tone) => {
  // Tones are compared as objects, not by their colours, so this works only when the caller passes
  // the entry of CLOTH itself. A black suit gets a cream shirt, any other a white one.
  const shirt = tone === CLOTH.black ? CLOTH.cream : CLOTH.white;
  // The visible piece of shirt. Its sides follow the collar, and it narrows to a tip at 574, just
  // above the point at 578 where the lapels meet and cover its edge.
  const throat = outline([
    [f.collar[0][0] - 2, 390, 1],
    [f.collar[1][0] + 2, 388, 1],
    [f.collar[1][0] + 1, 446],
    [407, 574, 1],
    [f.collar[0][0] - 1, 446],
  ]);
  // One shape serves both sides: sign -1 starts from the left collar point and mirrors the
  // offsets, so x + sign * 23 lies 23 to the left there and 23 to the right for sign 1. The tip at
  // (406, 578) is fixed and shared by both.
  const lapel = (sign: number) => {
    const [x, y] = f.collar[sign < 0 ? 0 : 1];
    return solid(
      outline([
        [x - sign * 4, y - 10, 1],
        [x + sign * 15, y + 6, 1],
        [x + sign * 23, y + 56, 1],
        [x + sign * 10, y + 60, 1],
        [x + sign * 17, y + 72, 1],
        [406, 578, 1],
        [x - sign * 8, y + 56],
      ]),
      tone,
      { dx: sign < 0 ? 4 : 7, dy: 2 },
    );
  };
  // The jacket reaches 58 below the start of the trousers at 632, and no belt is needed to hide
  // the join.
  const shape = bodice(f, 'vee', 690, 8, 12);
  return (
    legs(f, tone, 632, 9) +
    dressed(
      f,
      tone,
      { length: 0.98, ease: 7, cuff: 7 },
      shape,
      {
        dx: 12,
        dy: 3,
        over:
          creases(f, tone) +
          seam(
            tone,
            [
              [406, 574],
              [404, 640],
              [394, 700],
            ],
            2.4,
            0.7,
          ) +
          seam(
            tone,
            [
              [346, 634],
              [382, 630],
            ],
            3.4,
            0.6,
          ) +
          seam(
            tone,
            [
              [434, 630],
              [468, 633],
            ],
            3.4,
            0.6,
          ),
      },
      solid(throat, shirt, {
        dx: 8,
        dy: 0,
        over: seam(
          shirt,
          [
            [405, 420],
            [406, 570],
          ],
          1.6,
          0.35,
        ),
      }) +
        wings(f, shirt) +
        lapel(-1) +
        lapel(1) +
        buttons(402, [594, 626], tone),
    )
  );
};

const uniform: Garment = (f, tone) => {
  const trim = CLOTH.amber;
  const [ls, rs] = f.shoulders;
  // Darkens the chest and shoulders. The trim line further down repeats its lower edge, through
  // the same point (404, 486), so the two have to be moved together.
  const yoke = outline([
    [ls[0] - 20, 410, 1],
    [404, 380, 1],
    [rs[0] + 20, 408, 1],
    [rs[0] + 6, 458, 1],
    [404, 486, 1],
    [ls[0] - 6, 460, 1],
  ]);
  const badge = solid('M440 506l11 5v12q-2 9-11 13q-9-4-11-13v-12z', trim, { dx: 4, dy: 1 });
  // The strap starts at the shoulder and climbs towards the neck. On the left, sign -1 turns x -
  // sign * 36 into x + 36, and on the right the same term runs the other way. Straps are added
  // after dressed so that they lie on top of the bodice.
  const strap = (x: number, y: number, sign: number) =>
    solid(
      outline([
        [x, y - 5, 1],
        [x - sign * 36, y - 19, 1],
        [x - sign * 37, y - 9, 1],
        [x, y + 7, 1],
      ]),
      trim,
      { dx: 4, dy: 2, rim: 1 },
    );
  return (
    legs(f, tone, 632, 7) +
    dressed(
      f,
      tone,
      { length: 0.98, ease: 6, cuff: 6, band: trim },
      bodice(f, 'high', 692, 7, 10),
      {
        dx: 12,
        dy: 3,
        inside:
          fill(yoke, tone.deep, 0.45) +
          stroke(
            line([
              [ls[0] - 8, 459],
              [404, 486, 1],
              [rs[0] + 8, 457],
            ]),
            trim.base,
            3,
          ),
        over:
          creases(f, tone) +
          seam(
            tone,
            [
              [404, 486],
              [403, 700],
            ],
            2.4,
            0.7,
          ),
      },
      highCollar(f, tone, false) +
        stroke(
          line([
            [404 - f.neck - 4, 378],
            [405, 388],
            [406 + f.neck + 4, 376],
          ]),
          trim.base,
          3,
        ) +
        badge,
    ) +
    strap(ls[0] + 6, ls[1] + 1, -1) +
    strap(rs[0] - 6, rs[1] + 1, 1) +
    belt(f, 612, CLOTH.black, CLOTH.gold)
  );
};

const coverall: Garment = (f, tone) => {
  const pocket = (x: number) =>
    solid(`M${x} 484h40v36q-20 10-40 0z`, tone, { dx: 5, dy: 3 }) +
    stroke(`M${x} 496q20 8 40 0`, tone.deep, 2, 0.6);
  return (
    legs(f, tone, 592, 13, 10) +
    dressed(
      f,
      tone,
      { length: 0.64, ease: 9, cuff: 8, band: tone },
      bodice(f, 'vee', 616, 10, 6),
      {
        dx: 13,
        dy: 0,
        over:
          creases(f, tone) +
          seam(
            tone,
            [
              [406, 460],
              [404, 620],
            ],
            4,
            0.7,
          ) +
          seam(
            CLOTH.silver,
            [
              [406, 460],
              [404, 620],
            ],
            1.6,
            0.9,
          ),
      },
      within(
        outline([
          [386, 406, 1],
          [426, 406, 1],
          [406, 462, 1],
        ]),
        fill('M360 418h90v60h-90z', CLOTH.cream.shade),
      ) +
        wings(f, tone, 4) +
        pocket(350) +
        pocket(424),
    ) +
    belt(f, 606, CLOTH.black, CLOTH.silver)
  );
};

/**
 * Five folds that fan out from the waist around x = 402. With spread 44 the outermost right one
 * runs from 444 at the top through 468 to 518 at the hem. The two folds right of the middle are
 * stronger than the other three. Hem and spread should match those of the skirt, or the folds no
 * longer follow its flare.
 */
const gathers = (tone: Tone, top: number, hem: number, spread: number) =>
  [-60, -30, 0, 30, 60]
    .map((x, i) =>
      fold(
        tone,
        [
          [402 + x * 0.7, top],
          [402 + x * 1.1, (top + hem) / 2],
          [402 + x * (1.2 + spread / 60), hem + 4],
        ],
        4,
        i > 2 ? 0.48 : 0.32,
      ),
    )
    .join('');

/**
 * The belt has the cloth's own tone for band and buckle alike, so it reads as a waist seam over
 * the join of skirt and bodice.
 */
const dress: Garment = (f, tone) =>
  solid(skirt(f, 572, 930, 44), tone, { dx: 16, dy: 4, over: gathers(tone, 590, 930, 44) }) +
  dressed(f, tone, { length: 0.28, ease: 8, cuff: 11 }, bodice(f, 'scoop', 584, 4, 3), {
    dx: 11,
    dy: 0,
    over: creases(f, tone),
  }) +
  belt(f, 580, tone, tone);

const kaftan: Garment = (f, tone) => {
  // An amber kaftan would swallow an amber trim, so it gets teal; the test is again for the very
  // same CLOTH object.
  const trim = tone === CLOTH.amber ? CLOTH.teal : CLOTH.amber;
  let border = '';
  // The step equals the width of a diamond, so they touch in an unbroken row: 15 of them, from 240
  // to 570, between 1073 and 1099 and so above the hem at 1112.
  for (let x = 240; x < 570; x += 22) border += fill(`M${x} 1086l11 -13l11 13l-11 13z`, trim.base);
  const panel = outline([
    [f.collar[0][0] - 5, 397, 1],
    [405, 420],
    [f.collar[1][0] + 5, 395, 1],
    [f.collar[1][0] + 18, 404, 1],
    [430, 438],
    [417, 506, 1],
    [393, 506, 1],
    [380, 440],
    [f.collar[0][0] - 18, 406, 1],
  ]);
  return (
    solid(skirt(f, 540, 1112, 40), tone, {
      dx: 17,
      dy: 4,
      inside:
        border +
        stroke(
          line([
            [230, 1064],
            [404, 1080],
            [580, 1062],
          ]),
          trim.base,
          5,
        ),
      over: gathers(tone, 580, 1112, 40),
    }) +
    dressed(
      f,
      tone,
      { length: 0.82, ease: 9, cuff: 24, band: trim },
      bodice(f, 'crew', 600, 9, 6),
      { dx: 13, dy: 0, over: creases(f, tone) },
      solid(panel, trim, { dx: 5, dy: 3 }),
    )
  );
};

/**
 * The colour names are keys of CLOTH. The constant assertion keeps each pair a fixed tuple with
 * literal names, which types derived from this table can rely on.
 */
export const OUTFITS = {
  jumpsuit: [jumpsuit, ['red', 'teal']],
  suit: [suit, ['black', 'navy']],
  uniform: [uniform, ['slate', 'plum']],
  coverall: [coverall, ['slate', 'coral']],
  dress: [dress, ['rose', 'teal']],
  kaftan: [kaftan, ['plum', 'amber']],
} as const;
