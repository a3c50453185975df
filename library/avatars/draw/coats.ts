/*
 * Draws the coats, the jacket, the cardigan and the apron as markup on the avatar's canvas,
 * together with the linings seen behind the legs. Garments with sleeves share one path: a cut
 * gives the measures, two front panels are traced from it along the figure's side, and these go
 * with sleeves and details to the tailor's function that dresses the figure. The apron is put
 * together from its own bib, straps and waistband. Across the canvas 404 is the middle from which
 * both fronts are measured, and y grows downwards. The table at the end ties each style to its
 * colours, and the linings are matched to it by name.
 */
import type { Figure } from './body';
import { dot, fill, line, outline, type Point, solid, stroke, type Tone } from './geometry';
import { CLOTH } from './palette';
import { dressed, fold, type Sleeve, seam, side } from './tailor';
import { type Garment, loweredHood } from './tops';

interface CoatCut {
  /**
   * Canvas height of the lower edge, so a larger number makes a longer coat. The front corners of
   * the panels hang 7 lower.
   */
  hem: number;
  /**
   * Room between body and cloth, passed on to the side line. It also widens the shoulder: with 10
   * the two shoulder points lie 0 and 9 outside the figure's own.
   */
  ease: number;
  /**
   * How far the side swings out at the hem. It has no effect at or above a height of 660.
   */
  flare: number;
  /** Distance of the two front edges from the middle at the chest and at the hem. */
  gap: readonly [chest: number, hem: number];
}

/**
 * Traces one front half: from the collar over the shoulder, down the side, along the hem and up
 * the front edge. The points must stay in this order, as the outline joins each to the next. Left
 * means the smaller x; sign mirrors the distances, and index picks the figure's matching measures.
 */
function panel(f: Figure, which: 'left' | 'right', { hem, ease, flare, gap }: CoatCut): string {
  const sign = which === 'left' ? -1 : 1;
  const index = which === 'left' ? 0 : 1;
  const collar = f.collar[index];
  const shoulder = f.shoulders[index];
  const edge = side(f, which, hem, ease).map(([x, y, corner]): Point => {
    // Share of the flare at this height, 0 down to 660 and 1 at the hem. For a hem of 1010 a point
    // at 835 gets 175 / 350 = 0.5, so a flare of 22 moves it by 11. The jacket ends at 643, where
    // the divisor would be negative; it is held at 1 or more.
    const low = Math.max(0, (y - 660) / Math.max(hem - 660, 1));
    return [x + sign * flare * Math.min(low, 1), y, corner ?? 0];
  });
  return outline([
    [collar[0] - sign * 2, collar[1] - 8, 1],
    [shoulder[0] - sign * 30, shoulder[1] - 18],
    [shoulder[0] + sign * (ease * 0.4 - 4), shoulder[1] - 3],
    [shoulder[0] + sign * (ease * 0.5 + 4), shoulder[1] + 20],
    ...edge,
    [404 + sign * gap[1], hem + 7, 1],
    [404 + sign * (gap[0] + gap[1]) * 0.5, (hem + 503) / 2 + 40],
    [404 + sign * gap[0], 503],
    [collar[0] - sign * 3, collar[1] + 24],
  ]);
}

/**
 * Draws both lapels from the collar points down to the front edges. The callers pass the chest gap
 * of their cut as gap, so that the tips end on the edges; depth stretches the notch along with the
 * length.
 */
const lapels = (f: Figure, tone: Tone, depth: number, gap: number) =>
  ([-1, 1] as const)
    .map(sign => {
      const [x, y] = f.collar[sign < 0 ? 0 : 1];
      return solid(
        outline([
          [x - sign * 7, y - 16, 1],
          [x + sign * 13, y - 2],
          [x + sign * 24, y + depth * 0.45, 1],
          [x + sign * 12, y + depth * 0.5, 1],
          [x + sign * 18, y + depth * 0.62, 1],
          [404 + sign * gap, y + depth, 1],
          [x - sign * 2, y + depth * 0.35],
        ]),
        tone,
        { dx: sign < 0 ? 4 : 7, dy: 3 },
      );
    })
    .join('');

const open = (f: Figure, tone: Tone, cut: CoatCut, sleeves: Sleeve, over: string) => {
  // Fold beside a front edge, following the cut: on the coat's right side it runs from 456 at the
  // chest to 486 at the hem.
  const inner = (sign: number) =>
    fold(
      tone,
      [
        [404 + sign * (cut.gap[0] + 26), 540],
        [404 + sign * (cut.gap[0] + 34), 632],
        [404 + sign * (cut.gap[1] + 34), cut.hem],
      ],
      3.4,
      0.32,
    );
  // The panels are path data, so joining the strings gives one shape with two parts. What is in
  // the last argument is separate markup for details such as pockets and lapels.
  return dressed(
    f,
    tone,
    sleeves,
    panel(f, 'right', cut) + panel(f, 'left', cut),
    { dx: 11, dy: 3, over: inner(1) + inner(-1) },
    over,
  );
};

/**
 * Both slits hang on the figure's side measures and reach about 30 inwards, so they stay at the
 * hips of either body type. Only their height is left to the coat.
 */
const pockets = (f: Figure, tone: Tone, y: number) =>
  seam(
    tone,
    [
      [f.sides[4]![1] + 2, y],
      [f.sides[4]![1] + 32, y - 5],
    ],
    4,
    0.6,
  ) +
  seam(
    tone,
    [
      [f.sides[4]![2] - 30, y - 6],
      [f.sides[4]![2], y - 2],
    ],
    4,
    0.6,
  );

const coat: Garment = (f, tone) =>
  open(
    f,
    tone,
    { hem: 1010, ease: 10, flare: 22, gap: [26, 48] },
    { length: 0.98, ease: 9, cuff: 9, band: tone },
    pockets(f, tone, 669) + lapels(f, tone, 130, 26),
  );

const labcoat: Garment = (f, tone) =>
  open(
    f,
    tone,
    { hem: 930, ease: 9, flare: 12, gap: [24, 34] },
    { length: 0.98, ease: 8, cuff: 9 },
    pockets(f, tone, 680) +
      lapels(f, tone, 112, 24) +
      stroke(`M436 510h28`, tone.deep, 2.4, 0.6) +
      stroke('M446 512v-16M454 512v-13', CLOTH.teal.base, 3.2),
  );

const oilskin: Garment = (f, tone) => {
  // Each loop runs from 386 to 422, evenly across the middle at 404, where the fronts meet. Cream
  // and brown are fixed and do not follow the coat's tone.
  const toggles = [508, 562, 616, 670]
    .map(
      y =>
        stroke(`M386 ${y}q18 -7 36 0`, CLOTH.cream.base, 3.4) +
        dot(386, y, 4.4, CLOTH.brown.base) +
        dot(422, y, 4.4, CLOTH.brown.base),
    )
    .join('');
  // The chest gap of 0 closes the fronts, and at the hem they part by 6 on either side. The hood
  // comes last in the details, after the toggles.
  return open(
    f,
    tone,
    { hem: 860, ease: 13, flare: 20, gap: [0, 6] },
    { length: 0.98, ease: 11, cuff: 12, band: tone },
    seam(
      tone,
      [
        [408, 457],
        [409, 632],
        [411, 866],
      ],
      3,
      0.6,
    ) +
      pockets(f, tone, 706) +
      toggles +
      loweredHood(f, tone),
  );
};

/**
 * Too short for any flare. The upper pair of seams stops at 372 and 438, just outside the front
 * edges, which lie at 374 and 434 at the chest.
 */
const jacket: Garment = (f, tone) =>
  open(
    f,
    tone,
    { hem: 643, ease: 10, flare: 0, gap: [30, 38] },
    { length: 0.98, ease: 8, cuff: 6, band: tone },
    seam(
      tone,
      [
        [f.sides[3]![1] - 6, 623],
        [372, 629],
      ],
      2,
      0.6,
    ) +
      seam(
        tone,
        [
          [436, 629],
          [f.sides[3]![2] + 8, 623],
        ],
        2,
        0.6,
      ) +
      seam(
        tone,
        [
          [f.sides[0]![1] - 4, 486],
          [372, 490],
        ],
        2,
        0.5,
      ) +
      seam(
        tone,
        [
          [438, 490],
          [f.sides[0]![2] + 6, 485],
        ],
        2,
        0.5,
      ) +
      lapels(f, tone, 88, 30),
  );

const cardigan: Garment = (f, tone) => {
  // A stroke 13 wide that hides the front edge beneath it. At a height of 540 it covers distances
  // of 20.5 to 33.5 from the middle, while the edge lies at about 23. A change of the gap below
  // therefore needs new points here.
  const band = (sign: number) =>
    stroke(
      line([
        [f.collar[sign < 0 ? 0 : 1][0] + sign * 2, 394],
        [404 + sign * 34, 457],
        [404 + sign * 27, 540],
        [404 + sign * 34, 770],
      ]),
      tone.shade,
      13,
    );
  return open(
    f,
    tone,
    { hem: 768, ease: 11, flare: 4, gap: [22, 28] },
    { length: 0.97, ease: 9, cuff: 7, band: tone },
    band(-1) +
      band(1) +
      pockets(f, tone, 660) +
      [556, 602, 648, 694].map(y => dot(434, y, 4, tone.light)).join(''),
  );
};

const apron: Garment = (f, tone) => {
  const bib = outline([
    [370, 477, 1],
    [404, 483],
    [440, 475, 1],
    [452, 540],
    [f.sides[3]![2] + 4, 601],
    [f.sides[5]![2] + 4, 669],
    [f.sides[5]![2] + 6, 890, 1],
    [404, 902],
    [f.sides[5]![1] - 4, 892, 1],
    [f.sides[5]![1] - 2, 669],
    [f.sides[3]![1] - 3, 603],
    [358, 540],
  ]);
  // Painted from back to front: the straps start a little below the bib's upper corners, so the
  // bib covers their ends, and the waistband comes last to lie across the bib.
  return (
    stroke(
      line([
        [372, 481],
        [374, 438],
        [f.collar[0][0] - 3, 398],
      ]),
      tone.shade,
      7,
    ) +
    stroke(
      line([
        [438, 479],
        [440, 437],
        [f.collar[1][0] + 3, 396],
      ]),
      tone.shade,
      7,
    ) +
    solid(bib, tone, {
      dx: 13,
      dy: 4,
      over:
        fold(
          tone,
          [
            [380, 614],
            [366, 706],
            [352, 890],
          ],
          3.4,
          0.3,
        ) +
        fold(
          tone,
          [
            [430, 614],
            [444, 706],
            [456, 890],
          ],
          3.4,
          0.4,
        ) +
        fill('M362 660h84v52q-42 12-84 0z', tone.shade, 0.5) +
        stroke('M362 660h84v52q-42 12-84 0z', tone.deep, 2, 0.4),
    }) +
    stroke(
      line([
        [f.sides[3]![1] - 4, 597],
        [404, 608],
        [f.sides[3]![2] + 4, 595],
      ]),
      tone.shade,
      8,
    )
  );
};

/** The lining that shows between the legs under a long coat; it lies behind the body. */
export const COAT_BACKS: Record<string, (f: Figure, tone: Tone) => string> = Object.fromEntries(
  (
    [
      ['coat', 1002, 12],
      ['labcoat', 922, 8],
      ['oilskin', 852, 12],
      ['cardigan', 758, 2],
    ] as const
  ).map(([name, hem, flare]) => [
    name,
    (f: Figure, tone: Tone) => {
      // The lining starts at the figure's last side measure and ends 8 or 10 above the hem of its
      // coat, with a smaller flare. So it does not stick out below or beside the fronts; whoever
      // lengthens a coat should move its lining too.
      const last = f.sides[5]!;
      return fill(
        outline([
          [last[1], 632, 1],
          [last[2], 632, 1],
          [last[2] + flare, hem, 1],
          [404, hem - 6],
          [last[1] - flare, hem, 1],
        ]),
        tone.deep,
      );
    },
  ]),
);

/**
 * Keys and colours end up in the picture paths, and each colour must be a name in CLOTH. A new
 * colour on a style with a lining gives a new lining as well.
 */
export const COATS = {
  oilskin: [oilskin, ['amber', 'teal']],
  coat: [coat, ['green', 'plum', 'sand']],
  labcoat: [labcoat, ['white']],
  jacket: [jacket, ['black', 'denim']],
  cardigan: [cardigan, ['mauve', 'moss']],
  apron: [apron, ['cream', 'coral']],
} as const;
