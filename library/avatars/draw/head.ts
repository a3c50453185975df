/*
 * Builds the outline of a face and paints head, ears and skin shading as SVG text. headPath turns
 * a row of HEADS into a closed path, which head fills and onFace uses as a clip, so whatever is
 * cut to the face follows the same edge. The coordinates are those of an upright head; the tilt is
 * added last, by lean or by the same transform on the clip.
 */
import { glow, line, newId, outline, type Point, solid, stroke } from './geometry';
import { SKIN, type Skin } from './palette';

/** The head leans a little; everything that belongs to it is drawn upright and leans with it. */
const LEAN = 'rotate(-2.2 405 366)';
export const lean = (content: string) => `<g transform="${LEAN}">${content}</g>`;

interface Jaw {
  cheek: number;
  jaw: number;
  jawY: number;
  chin: number;
  chinY: number;
}

export const HEADS = {
  heart: { cheek: 69, jaw: 49, jawY: 336, chin: 15, chinY: 365 },
  oval: { cheek: 67, jaw: 52, jawY: 337, chin: 18, chinY: 367 },
  round: { cheek: 71, jaw: 57, jawY: 335, chin: 22, chinY: 362 },
  square: { cheek: 67, jaw: 55, jawY: 341, chin: 23, chinY: 368 },
  triangle: { cheek: 67, jaw: 47, jawY: 333, chin: 13, chinY: 370 },
} satisfies Record<string, Jaw>;

export type HeadShape = keyof typeof HEADS;

/** The skull above the cheeks is the same for every head, so that all hair fits all heads. */
const skull = { top: 186, temple: 69 };

/**
 * The points run clockwise from the crown. The upper ones are fixed, and only cheeks, jaw and chin
 * come from the table. A male jaw and chin are 3 wider on either side and 3 lower: for oval the
 * right jaw point moves from (459, 337) to (462, 340).
 */
export function headPath(shape: HeadShape, male: boolean): string {
  const { cheek, jaw, jawY, chin, chinY } = HEADS[shape];
  const wide = male ? 3 : 0;
  const low = male ? 3 : 0;
  const points: Point[] = [
    [404, skull.top],
    [454, 204],
    [473, 248],
    [405 + cheek - 1, 296],
    [407 + jaw + wide, jawY + low],
    [410 + chin + wide, chinY - 2 + low],
    [408 - chin - wide, chinY - 2 + low],
    [403 - jaw - wide, jawY + 1 + low],
    [405 - cheek - 1, 298],
    [335, 248],
    [354, 204],
  ];
  return outline(points);
}

/** Cuts what lies on the skin to the face. */
export function onFace(shape: HeadShape, male: boolean, content: string) {
  // Ids count for the whole SVG document, so each clip needs its own. Only the clip path is tilted
  // here; content has to arrive already leaned.
  const clip = newId();
  return `<clipPath id="${clip}"><path d="${headPath(shape, male)}" transform="${LEAN}"/></clipPath><g clip-path="url(#${clip})">${content}</g>`;
}

export const FOREHEAD = outline([
  [404, skull.top],
  [452, 203],
  [473, 246],
  [471, 290],
  [462, 330],
  [405, 350],
  [348, 330],
  [337, 290],
  [335, 246],
  [356, 203],
]);

export function head(shape: HeadShape, skin: Skin, male: boolean): string {
  const tone = SKIN[skin];
  // With side 1 the ear grows to the left and with -1 to the right, so the outermost points lie at
  // 338 - 15 = 323 and 472 + 15 = 487.
  const ear = (x: number, side: number) => {
    const d = outline([
      [x, 282],
      [x - side * 9, 274],
      [x - side * 15, 283],
      [x - side * 12, 302],
      [x - side * 5, 315],
      [x + side * 4, 312],
    ]);
    const fold = line([
      [x - side * 2, 284],
      [x - side * 9, 283],
      [x - side * 8, 297],
      [x - side * 3, 303],
    ]);
    return solid(d, tone, { dx: 4, dy: 2, rim: 1.5 }) + stroke(fold, tone.deep, 2, 0.45);
  };
  const warm = glow(369, 320, 27, 20, '#e2566a', 0.2) + glow(447, 319, 21, 19, '#e2566a', 0.2);
  const planes = glow(345, 340, 26, 46, tone.shade, 0.55) + glow(392, 232, 46, 32, tone.light, 0.5);
  // The ears come first so that the head covers their inner edge.
  return lean(
    ear(338, 1) +
      ear(472, -1) +
      solid(headPath(shape, male), tone, { dx: 8, dy: 4, rim: 2, inside: planes + warm }),
  );
}
