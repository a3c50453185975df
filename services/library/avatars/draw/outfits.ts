/*
 * Draws outfits that dress trunk and legs together, as strings of SVG markup in which later pieces
 * cover earlier ones. The lower part comes first, as trousers or as a skirt; then the trunk,
 * shaped by bodice, goes to dressed with the sleeve measures, and most outfits finish with a belt
 * over the join. Shirt collars, high collars and buttons are borrowed from the tops, so a change
 * there shows here too.
 */
import type { Figure } from './body';
import { fill, line, outline, solid, stroke, type Tone, within } from './geometry';
import { CLOTH } from './palette';
import { belt } from './bottoms';
import { bodice, dressed, fold, legFolds, seam, skirt, trousers } from './tailor';
import { buttons, type Garment, highCollar, wings } from './tops';

/**
 * The waist creases start from the figure's own edges and follow its width, while the chest ones
 * have fixed places. A male figure gets one thin chest fold, any other gets two wider ones.
 */
const creases = (f: Figure, tone: Tone) => {
  const [l, r] = [f.sides[3]![1], f.sides[3]![2]];
  return (
    fold(tone, [[r + 2, 590], [r - 24, 604], [r - 52, 598]], 3, 0.38) +
    fold(tone, [[l - 2, 596], [l + 22, 610], [l + 48, 606]], 2.6, 0.3) +
    (f.male
      ? fold(tone, [[350, 530], [376, 541], [400, 534]], 2.4, 0.24)
      : fold(tone, [[346, 536], [368, 549], [396, 538]], 3, 0.3) + fold(tone, [[412, 538], [438, 550], [464, 533]], 3, 0.34))
  );
};

/**
 * Has to come before the trunk. Callers set the waist higher than the trunk's hem, 606 against 622
 * in the jumpsuit, so that the two overlap and leave no gap.
 */
const legs = (f: Figure, tone: Tone, waist: number, flare: number, ease = 6) =>
  solid(trousers(f, { waist, hem: 1138, ease, flare }), tone, { dx: 12, dy: 0, over: legFolds(f, tone) });

const jumpsuit: Garment = (f, tone) =>
  legs(f, tone, 606, 20, 7) +
  dressed(
    f,
    tone,
    { length: 0.4, ease: 7, cuff: 11 },
    solid(bodice(f, 'vee', 622, 5, 3), tone, { dx: 12, dy: 0, over: creases(f, tone) + fold(tone, [[406, 476], [398, 540], [392, 612]], 2.4, 0.4) }),
  ) +
  belt(f, 618, tone, CLOTH.gold);

/** A jacket buttoned once, with its lapels over a shirt. */
const blazer = (f: Figure, tone: Tone, shirt: Tone) => {
  // The layers are jacket, shirt front, shirt collar, lapels and buttons, in that order. The
  // lapels have to follow the shirt front because they cover its slanting sides down to the tip
  // near y 600.
  const shape = bodice(f, 'vee', 712, 8, 11);
  const throat = outline([[f.collar[0][0] - 4, 398, 1], [f.collar[1][0] + 4, 396, 1], [446, 470], [407, 600, 1], [364, 470]]);
  const lapel = (side: number) => {
    const [x, y] = side < 0 ? f.collar[0] : f.collar[1];
    return outline([
      [x - side * 4, y - 8, 1],
      [x + side * 14, y + 6, 1],
      [x + side * 20, y + 62, 1],
      [x + side * 8, y + 66, 1],
      [x + side * 16, y + 78, 1],
      [406, 604, 1],
      [x - side * 8, y + 60],
    ]);
  };
  return (
    solid(shape, tone, {
      dx: 12,
      dy: 3,
      over: creases(f, tone) + seam(tone, [[406, 600], [404, 660], [396, 716]], 2.4, 0.7) + seam(tone, [[350, 656], [384, 652]], 3, 0.6) + seam(tone, [[432, 652], [464, 655]], 3, 0.6),
    }) +
    solid(throat, shirt, { dx: 8, dy: 0, over: seam(shirt, [[405, 430], [406, 590]], 1.6, 0.35) }) +
    wings(f, shirt) +
    solid(lapel(-1), tone, { dx: 4, dy: 2 }) +
    solid(lapel(1), tone, { dx: 7, dy: 2 }) +
    buttons(402, 622, 660, 38, tone)
  );
};

/**
 * A black suit takes a cream shirt, the others a white one. The tone is compared by identity, so a
 * copy of CLOTH.black would get white.
 */
const suit: Garment = (f, tone) =>
  legs(f, tone, 660, 9) + dressed(f, tone, { length: 0.98, ease: 7, cuff: 7 }, blazer(f, tone, tone === CLOTH.black ? CLOTH.cream : CLOTH.white));

const uniform: Garment = (f, tone) => {
  const shape = bodice(f, 'high', 716, 7, 9);
  // The lower edge of the yoke dips to y 500 in the middle, which is where the front seam starts.
  const yoke = outline([
    [f.shoulders[0][0] - 10, 426, 1],
    [f.collar[0][0] - 2, 398, 1],
    [404, 420],
    [f.collar[1][0] + 2, 396, 1],
    [f.shoulders[1][0] + 12, 424, 1],
    [f.shoulders[1][0] + 6, 474, 1],
    [404, 500, 1],
    [f.shoulders[0][0] - 4, 476, 1],
  ]);
  const trim = CLOTH.amber;
  const badge = solid('M442 522l11 5v12q-2 9-11 13q-9-4-11-13v-12z', trim, { dx: 4, dy: 1 });
  // With side pointing outwards, the strap begins 4 outside the given point and rises towards the
  // neck, ending 36 inside it. Both straps are added after dressed, so they lie over what it
  // draws.
  const strap = (x: number, y: number, side: number) =>
    solid(outline([[x + side * 4, y - 8, 1], [x - side * 34, y - 20, 1], [x - side * 36, y - 9, 1], [x + side * 4, y + 5, 1]]), trim, { dx: 4, dy: 2, rim: 1 });
  return (
    legs(f, tone, 660, 7) +
    dressed(
      f,
      tone,
      { length: 0.98, ease: 6, cuff: 6, band: trim },
      solid(shape, tone, {
        dx: 12,
        dy: 3,
        inside: fill(yoke, tone.deep, 0.5) + stroke(yoke, trim.base, 3),
        over: creases(f, tone) + seam(tone, [[404, 500], [403, 716]], 2.4, 0.7),
      }) +
        highCollar(f, tone) +
        stroke(line([[404 - f.neck - 4, 384], [404, 393], [405 + f.neck + 4, 382]]), trim.base, 3) +
        badge,
    ) +
    strap(f.shoulders[0][0] + 4, f.shoulders[0][1] + 2, -1) +
    strap(f.shoulders[1][0] - 4, f.shoulders[1][1] + 2, 1) +
    belt(f, 640, CLOTH.black, CLOTH.gold)
  );
};

const coverall: Garment = (f, tone) => {
  const pocket = (x: number) =>
    solid(`M${x} 500h40v36q-20 10-40 0z`, tone, { dx: 5, dy: 3 }) + stroke(`M${x} 512q20 8 40 0`, tone.deep, 2, 0.6);
  // The zip is two seams along the same points, a silver one of 1.6 over a wider one of 4; the
  // other way round the silver would be covered. The cream rectangle is cut to the triangle of the
  // open neck.
  return (
    legs(f, tone, 620, 12, 10) +
    dressed(
      f,
      tone,
      { length: 0.64, ease: 9, cuff: 8, band: tone },
      solid(bodice(f, 'vee', 646, 10, 6), tone, { dx: 13, dy: 0, over: creases(f, tone) + seam(tone, [[406, 474], [404, 646]], 4, 0.7) + seam(CLOTH.silver, [[406, 474], [404, 646]], 1.6, 0.9) }) +
        within(outline([[388, 414, 1], [424, 414, 1], [406, 476, 1]]), fill('M360 430h90v60h-90z', CLOTH.cream.shade)) +
        wings(f, tone, 4) +
        pocket(348) +
        pocket(426),
    ) +
    belt(f, 636, CLOTH.black, CLOTH.silver)
  );
};

/**
 * Five folds that fan out from the waist: for x 60 and spread 40 the outermost runs through x 444,
 * 468 and 514. The two on the right are stronger. Hem and spread repeat what the caller gives to
 * skirt, so the folds keep to its shape.
 */
const gathers = (tone: Tone, top: number, hem: number, spread: number) =>
  [-60, -30, 0, 30, 60]
    .map((x, i) => fold(tone, [[402 + x * 0.7, top], [402 + x * 1.1, (top + hem) / 2], [402 + x * (1.2 + spread / 60), hem + 4]], 4, i > 2 ? 0.48 : 0.32))
    .join('');

const dress: Garment = (f, tone) =>
  solid(skirt(f, 600, 950, 40), tone, { dx: 16, dy: 4, over: gathers(tone, 618, 950, 40) }) +
  dressed(
    f,
    tone,
    { length: 0.28, ease: 8, cuff: 11 },
    solid(bodice(f, 'scoop', 612, 4, 3), tone, { dx: 11, dy: 0, over: creases(f, tone) }),
  ) +
  belt(f, 608, tone, tone);

const kaftan: Garment = (f, tone) => {
  // Amber cloth takes teal trim, because amber on amber would not show.
  const trim = tone === CLOTH.amber ? CLOTH.teal : CLOTH.amber;
  const robe = skirt(f, 560, 1116, 34);
  let border = '';
  // The diamonds are as wide as the step, 22, so they touch tip to tip: fourteen of them, starting
  // at x 262 and ending with the one at 548.
  for (let x = 262; x < 550; x += 22) border += fill(`M${x} 1086l11 -13l11 13l-11 13z`, trim.base);
  return (
    solid(robe, tone, {
      dx: 17,
      dy: 4,
      inside: border + stroke(line([[250, 1066], [404, 1080], [560, 1064]]), trim.base, 5),
      over: gathers(tone, 600, 1116, 34),
    }) +
    dressed(
      f,
      tone,
      { length: 0.82, ease: 9, cuff: 22, band: trim },
      solid(bodice(f, 'crew', 640, 9, 10), tone, { dx: 13, dy: 0, over: creases(f, tone) }) +
        solid(outline([[f.collar[0][0] - 6, 404, 1], [405, 428], [f.collar[1][0] + 6, 402, 1], [f.collar[1][0] + 18, 410, 1], [430, 446], [416, 520, 1], [394, 520, 1], [380, 448], [f.collar[0][0] - 18, 412, 1]]), trim, { dx: 5, dy: 3 }),
    )
  );
};

/**
 * Pairs the drawing function with the names of the tones the outfit comes in.
 */
export const OUTFITS = {
  jumpsuit: [jumpsuit, ['red', 'teal']],
  suit: [suit, ['black', 'navy']],
  uniform: [uniform, ['slate', 'plum']],
  coverall: [coverall, ['slate', 'coral']],
  dress: [dress, ['rose', 'teal']],
  kaftan: [kaftan, ['plum', 'amber']],
} as const;
