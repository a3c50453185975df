/*
 * Builds a head of hair as SVG text in up to two layers, one for behind the head and one for in
 * front of it. `hair` picks a style by name and hands it a `Comb` holding the tones of one colour.
 * The style supplies the outlines, the comb turns them into shaded shapes, and `hair` passes the
 * finished layers through `lean`. Shapes are joined as strings, so whatever comes later in a sum
 * is painted on top, and the order of the terms matters throughout.
 */
import { fill, type Joint, outline, type Point, solid, type Tone, tube, within } from './geometry';
import { FOREHEAD, lean } from './head';
import { HAIR, type HairColour } from './palette';

/**
 * `silverstreak` is no key of HAIR. It is a tint made of two colours, which `hair` resolves before
 * it looks anything up.
 */
export const HAIR_COLOURS = [...(Object.keys(HAIR) as HairColour[]), 'silverstreak'] as const;
export type HairTint = (typeof HAIR_COLOURS)[number];

/** Finer strands inside hair, light and dark by turns. */
export const strands = (tone: Tone, list: readonly (readonly Joint[])[], light = 0.3, dark = 0.5) =>
  list.map((joints, i) => fill(tube(joints), i % 2 ? tone.deep : tone.light, i % 2 ? dark : light)).join('');

/** Draws the locks of one head of hair. */
export class Comb {
  /**
   * The tone is readable from outside because helpers such as `wisps` and `coils` paint with it
   * directly.
   */
  constructor(readonly tone: Tone) {}

  /** A lock, with strands inside it. */
  lock(points: readonly Point[], inside: readonly (readonly Joint[])[] = []): string {
    const { tone } = this;
    // The strands go in as `over`, so they lie above the shade and are clipped to the lock. A
    // strand may therefore run past the outline without showing there.
    return solid(outline(points), tone, { dx: 6, dy: 3, rim: 1.8, over: strands(tone, inside) });
  }

  /** Hair behind the neck, away from the light. */
  behind(points: readonly Point[]): string {
    // Each tone moves one step darker: the usual base becomes the light and the usual shade
    // becomes the base. `deep` has nothing below it and serves twice.
    const { base, shade, deep } = this.tone;
    return solid(
      outline(points),
      { light: base, base: shade, shade: deep, deep },
      { dx: 10, dy: 5, rim: 1.8 },
    );
  }

  /** The shadow that hair throws on the forehead. */
  shadow(points: readonly Point[]): string {
    // The lock's own outline is moved 3 right and 7 down, while the clip to the forehead stays
    // put. Call this before the lock is drawn: the lock then covers most of the shadow and leaves
    // a strip below its edge.
    return within(FOREHEAD, `<g transform="translate(3 7)">${fill(outline(points), '#56203f', 0.3)}</g>`);
  }

  /** A ring of light on the crown. */
  shine(joints: readonly Joint[], opacity = 0.4): string {
    // Nothing clips this band, so the joints have to stay over hair that is already drawn.
    return fill(tube(joints), this.tone.light, opacity);
  }

  /** Loose round curls. */
  curls(spots: readonly Joint[]): string {
    // The third number of a spot is the radius of the curl here, not a half width. Later spots
    // cover earlier ones where they overlap.
    return spots
      .map(([x, y, r], i) => {
        // Six points at slightly uneven distances keep the curl from looking like a perfect
        // circle. All of them scale with the radius.
        const d = outline([
          [x - r, y],
          [x - r * 0.5, y - r * 0.9],
          [x + r * 0.55, y - r * 0.85],
          [x + r, y + r * 0.1],
          [x + r * 0.45, y + r * 0.9],
          [x - r * 0.6, y + r * 0.85],
        ]);
        // An arc inside the curl suggests its winding. Curls 0, 3, 6 and so on get a dark arc, the
        // others a light one.
        const turn = fill(
          tube([
            [x - r * 0.55, y + r * 0.2, 0.4],
            [x - r * 0.2, y - r * 0.5, r * 0.11],
            [x + r * 0.45, y - r * 0.3, r * 0.09],
            [x + r * 0.4, y + r * 0.3, 0.3],
          ]),
          i % 3 ? this.tone.light : this.tone.deep,
          0.42,
        );
        // The shade grows with the curl, so small and large ones look equally round: a radius of
        // 20 gives 6.4 across and 4.8 down. The rim keeps one width.
        return solid(d, this.tone, { dx: r * 0.32, dy: r * 0.24, rim: 1.4, over: turn });
      })
      .join('');
  }
}

/**
 * Both are SVG text. `back` is left out by styles that have nothing to show behind the head, such
 * as `crop` and `buzz`.
 */
export interface Hair {
  front: string;
  back?: string;
}

type Style = (comb: Comb) => Hair;

/** Hair close to the skull, seen under longer locks and behind the ears. */
const cap: readonly Point[] = [
  [333, 288, 1],
  [328, 244],
  [348, 196],
  [404, 172],
  [460, 194],
  [480, 244],
  [476, 286, 1],
  [466, 262],
  [458, 236],
  [430, 216],
  [384, 216],
  [354, 236],
  [345, 264],
];

/**
 * The side lock is painted before the fringe, whose starting corner at 444, 186 lies over it and
 * so hides where the two meet. The shadow comes first of all, so that it darkens skin and not
 * hair.
 */
const shortcut: Style = comb => {
  const fringe: Point[] = [
    [444, 186, 1],
    [396, 164],
    [344, 186],
    [322, 238],
    [325, 288],
    [338, 318, 1],
    [344, 284],
    [356, 268, 1],
    [364, 262],
    [378, 264, 1],
    [404, 252],
    [432, 226],
  ];
  const side: Point[] = [
    [432, 172, 1],
    [468, 186],
    [488, 234],
    [486, 290],
    [472, 316, 1],
    [470, 282],
    [460, 246],
    [440, 216],
  ];
  return {
    back: comb.behind([
      [326, 268],
      [350, 186],
      [404, 170],
      [462, 188],
      [486, 268],
      [476, 340],
      [452, 372, 1],
      [404, 368],
      [352, 374, 1],
      [332, 336],
    ]),
    front:
      comb.shadow(fringe) +
      comb.lock(side, [
        [
          [446, 190, 0.5],
          [468, 222, 2.2],
          [474, 270, 0.4],
        ],
        [
          [440, 190, 0.5],
          [460, 226, 1.6],
          [469, 280, 0.4],
        ],
      ]) +
      comb.lock(fringe, [
        [
          [436, 190, 0.5],
          [376, 196, 4],
          [340, 252, 0.6],
        ],
        [
          [438, 194, 0.5],
          [390, 214, 2],
          [346, 266, 0.4],
        ],
        [
          [438, 200, 0.4],
          [402, 228, 2.6],
          [366, 254, 0.4],
        ],
        [
          [420, 178, 0.4],
          [356, 190, 1.8],
          [331, 262, 0.4],
        ],
      ]),
  };
};

const bob: Style = comb => {
  // The lower edge swings between corners at about 262 and smooth points at about 256, which gives
  // the fringe blunt, slightly parted tips.
  const fringe: Point[] = [
    [341, 264, 1],
    [340, 220],
    [366, 180],
    [408, 164],
    [450, 180],
    [472, 218],
    [473, 262, 1],
    [452, 256],
    [434, 262, 1],
    [412, 255],
    [390, 262, 1],
    [366, 257],
  ];
  // Both side locks start from the same corner at 404, 164. The fringe then covers that meeting
  // point, and the shine goes last so that it crosses fringe and sides alike.
  return {
    back: comb.behind([
      [314, 310],
      [322, 226],
      [352, 178],
      [404, 162],
      [462, 180],
      [490, 228],
      [498, 312],
      [494, 374],
      [478, 400, 1],
      [404, 388],
      [332, 402, 1],
      [314, 374],
    ]),
    front:
      comb.shadow(fringe) +
      comb.lock(
        [
          [404, 164, 1],
          [350, 180],
          [321, 228],
          [312, 310],
          [314, 368],
          [328, 402, 1],
          [350, 384],
          [347, 330],
          [344, 276],
          [356, 236],
        ],
        [
          [
            [372, 184, 0.5],
            [332, 240, 3.4],
            [324, 350, 0.5],
          ],
          [
            [366, 200, 0.5],
            [342, 256, 1.6],
            [338, 374, 0.4],
          ],
        ],
      ) +
      comb.lock(
        [
          [404, 164, 1],
          [462, 180],
          [491, 228],
          [500, 312],
          [496, 372],
          [480, 402, 1],
          [464, 382],
          [469, 330],
          [470, 276],
          [456, 236],
        ],
        [
          [
            [440, 186, 0.5],
            [478, 244, 2.6],
            [482, 360, 0.5],
          ],
          [
            [446, 200, 0.5],
            [474, 270, 1.6],
            [474, 374, 0.4],
          ],
        ],
      ) +
      comb.lock(fringe, [
        [
          [400, 184, 0.5],
          [372, 214, 3],
          [362, 252, 0.4],
        ],
        [
          [408, 186, 0.5],
          [398, 220, 1.5],
          [392, 258, 0.4],
        ],
        [
          [414, 186, 0.5],
          [424, 216, 2.4],
          [426, 254, 0.4],
        ],
        [
          [424, 188, 0.5],
          [450, 220, 1.5],
          [456, 254, 0.4],
        ],
      ]) +
      comb.shine(
        [
          [338, 232, 0.5],
          [370, 208, 3.6],
          [412, 200, 3],
          [452, 214, 0.5],
        ],
        0.3,
      ),
  };
};

/** The two halves below the ears: outside down to the tip, then up again. */
const FALLS: Record<'straight' | 'wavy', { left: Point[]; right: Point[] }> = {
  straight: {
    left: [
      [308, 350],
      [306, 420],
      [302, 500],
      [318, 560, 1],
      [338, 510],
      [344, 430],
      [346, 366],
    ],
    right: [
      [504, 370],
      [502, 430],
      [508, 470],
      [494, 526, 1],
      [476, 470],
      [474, 420],
      [472, 350],
    ],
  },
  wavy: {
    left: [
      [300, 326],
      [309, 376],
      [295, 426],
      [303, 476],
      [298, 511, 1],
      [314, 515],
      [329, 530, 1],
      [347, 484],
      [337, 440],
      [351, 394],
      [341, 346],
    ],
    right: [
      [511, 346],
      [501, 394],
      [515, 440],
      [506, 480],
      [512, 501, 1],
      [496, 499],
      [482, 512, 1],
      [469, 462],
      [480, 416],
      [467, 370],
      [475, 326],
    ],
  },
};

/**
 * The long styles share this top and differ in the points spliced in from FALLS. These must run
 * down the outside and up the inside, because the points before them end at the outer edge and
 * those after them go on along the inner one. Another order would make the outline cross itself.
 */
const parted = (comb: Comb, fall: keyof typeof FALLS): Hair => {
  // `length` places the hem of the back and the ends of the long strands. `wave` widens the back:
  // 9 puts its sides at 517 and 293, just beyond the wavy locks at 515 and 295.
  const [length, wave] = fall === 'wavy' ? [530, 9] : [560, 0];
  const left: Point[] = [
    [424, 168, 1],
    [368, 164],
    [326, 202],
    [312, 276],
    ...FALLS[fall].left,
    [340, 306],
    [350, 262],
    [384, 224],
  ];
  const right: Point[] = [
    [420, 168, 1],
    [468, 180],
    [494, 230],
    [500, 300],
    ...FALLS[fall].right,
    [472, 286],
    [456, 232],
    [428, 206],
  ];
  // Both shadows come before both locks, so neither half darkens the other. The left half covers
  // the right at the parting, and a narrower lock from the same corner lies over the left half to
  // give it depth.
  return {
    back: comb.behind([
      [308, 320],
      [322, 220],
      [356, 176],
      [404, 164],
      [462, 178],
      [492, 224],
      [504, 330],
      [508 + wave, 440],
      [500, length - 60],
      [460, length - 20, 1],
      [404, length - 40],
      [350, length - 14, 1],
      [306, length - 60],
      [302 - wave, 440],
    ]),
    front:
      comb.shadow(left) +
      comb.shadow(right) +
      comb.lock(right, [
        [
          [432, 182, 0.5],
          [478, 240, 3],
          [486, 350, 2.4],
          [488, length - 100, 0.5],
        ],
        [
          [436, 196, 0.5],
          [474, 262, 1.8],
          [480, 380, 1.6],
          [482, length - 110, 0.4],
        ],
      ]) +
      comb.lock(left, [
        [
          [416, 176, 0.5],
          [344, 210, 4.4],
          [322, 320, 3],
          [318, length - 90, 0.5],
        ],
        [
          [412, 188, 0.5],
          [356, 226, 2],
          [330, 330, 2.2],
          [328, length - 70, 0.5],
        ],
        [
          [400, 202, 0.5],
          [352, 244, 2],
          [338, 330, 1.6],
          [336, 440, 0.4],
        ],
      ]) +
      comb.lock(
        [
          [424, 168, 1],
          [392, 182],
          [358, 222],
          [342, 276],
          [344, 338, 1],
          [354, 286],
          [380, 236],
          [420, 200],
        ],
        [
          [
            [412, 186, 0.5],
            [372, 226, 2.2],
            [350, 292, 0.4],
          ],
        ],
      ),
  };
};

const straight: Style = comb => parted(comb, 'straight');
const wavy: Style = comb => parted(comb, 'wavy');

/**
 * Front hair drawn back from a parting, shared by `ponytail`, `bun` and `braid`. The left half
 * reaches to 440 and the right one starts at 430. This overlap closes the parting, with the left
 * half on top.
 */
const tied = (comb: Comb): string => {
  const left: Point[] = [
    [440, 171, 1],
    [384, 165],
    [340, 188],
    [325, 240],
    [331, 284],
    [342, 302, 1],
    [346, 266],
    [366, 238],
    [402, 218],
    [438, 206, 1],
  ];
  const right: Point[] = [
    [430, 171, 1],
    [464, 183],
    [485, 234],
    [479, 296, 1],
    [470, 260],
    [456, 232],
    [433, 205, 1],
  ];
  return (
    comb.shadow(left) +
    comb.shadow(right) +
    comb.lock(left, [
      [
        [430, 178, 0.5],
        [370, 186, 4],
        [334, 250, 0.5],
      ],
      [
        [430, 188, 0.5],
        [376, 204, 2],
        [337, 272, 0.4],
      ],
      [
        [430, 196, 0.5],
        [384, 214, 2.4],
        [346, 258, 0.4],
      ],
      [
        [414, 174, 0.4],
        [352, 196, 1.6],
        [331, 254, 0.4],
      ],
    ]) +
    comb.lock(right, [
      [
        [438, 184, 0.5],
        [466, 216, 2.6],
        [476, 270, 0.4],
      ],
      [
        [438, 194, 0.5],
        [460, 226, 1.6],
        [473, 276, 0.4],
      ],
    ])
  );
};

/**
 * Loose hairs beside the face. The left one has the base tone and the right one the shade, in
 * keeping with light from the upper left.
 */
const wisps = (comb: Comb) =>
  fill(
    tube([
      [346, 262, 2.6],
      [335, 300, 3.2],
      [342, 344, 0.5],
    ]),
    comb.tone.base,
  ) +
  fill(
    tube([
      [470, 262, 2.2],
      [479, 302, 2.6],
      [472, 338, 0.5],
    ]),
    comb.tone.shade,
  );

/**
 * The tail uses `lock` rather than `behind`, so it keeps the full tones although it belongs to the
 * back layer. Being there, its root is covered by the tied hair in front.
 */
const ponytail: Style = comb => ({
  back: comb.lock(
    [
      [440, 176, 1],
      [490, 150],
      [534, 176],
      [552, 250],
      [546, 330],
      [560, 410],
      [546, 472, 1],
      [520, 430],
      [504, 360],
      [506, 280],
      [484, 226],
    ],
    [
      [
        [470, 184, 1],
        [526, 210, 5],
        [532, 320, 3.4],
        [546, 440, 0.5],
      ],
      [
        [476, 196, 1],
        [514, 240, 2.4],
        [518, 340, 2.4],
        [538, 444, 0.5],
      ],
    ],
  ),
  front: tied(comb) + wisps(comb),
});

/**
 * The second lock is a low band painted across the foot of the bun, so that the bun seems to rise
 * out of the hair. The tied front then overlaps that band.
 */
const bun: Style = comb => ({
  back:
    comb.lock(
      [
        [360, 160],
        [372, 124],
        [410, 108],
        [450, 122],
        [462, 158],
        [444, 188],
        [408, 196],
        [374, 186],
      ],
      [
        [
          [374, 168, 0.6],
          [386, 130, 4],
          [432, 124, 0.6],
        ],
        [
          [392, 182, 0.6],
          [402, 146, 2.4],
          [448, 140, 0.6],
        ],
        [
          [408, 186, 0.6],
          [424, 160, 3],
          [456, 156, 0.6],
        ],
      ],
    ) +
    comb.lock([
      [378, 178],
      [410, 166],
      [444, 178],
      [440, 190],
      [380, 190],
    ]),
  front: tied(comb) + wisps(comb),
});

const braid: Style = comb => {
  let plait = '';
  // The links are drawn from the bottom up, so each lies over the one below it. They are 23 apart,
  // while one reaches from 9 above its own height to 24 below, which leaves no gaps.
  for (let i = 8; i >= 0; i--) {
    // The plait sways by up to 4 and narrows as it falls: link 0 sits at height 348 with a width
    // of 20 a side, link 8 at 532 with 12.8.
    const [x, y] = [334 - Math.sin(i / 3) * 4, 348 + i * 23];
    const w = 20 - i * 0.9;
    // `side` is 1 or -1 and mirrors the half. Its inner points cross the middle by up to 0.4 of
    // the width, so the two halves overlap instead of meeting in an open seam.
    const half = (side: number) =>
      comb.lock(
        [
          [x - side * 2, y + 24, 1],
          [x + side * w, y + 12],
          [x + side * w * 0.92, y - 3],
          [x - side * w * 0.4, y - 9],
          [x - side * w * 0.3, y + 6],
        ],
        [
          [
            [x + side * w * 0.5, y - 2, 0.4],
            [x + side * w * 0.5, y + 8, 1.5],
            [x, y + 18, 0.3],
          ],
        ],
      );
    // The half painted last lies on top. Even links end with the right one and odd links with the
    // left one, which makes the halves look woven.
    plait += half(i % 2 ? 1 : -1) + half(i % 2 ? -1 : 1);
  }
  // The loose end starts at 556, exactly where the lowest link stops (532 + 24). The coloured band
  // from about 551 to 564 is painted later and hides the joint.
  const tip = comb.lock([
    [325, 556, 1],
    [341, 556, 1],
    [348, 586],
    [334, 616, 1],
    [321, 586],
  ]);
  // The lock beside the face is painted over the plait and hides its first link, and the tied hair
  // then covers the top of that lock. Only a right wisp is added here, as the lock fills the left
  // side.
  return {
    back: comb.behind([
      [326, 268],
      [350, 190],
      [404, 172],
      [462, 190],
      [483, 262],
      [474, 318],
      [436, 362],
      [384, 386],
      [336, 388],
      [318, 350],
    ]),
    front:
      tip +
      plait +
      fill(
        outline([
          [322, 552],
          [343, 551],
          [344, 563],
          [323, 564],
        ]),
        '#d0617c',
      ) +
      comb.lock(
        [
          [331, 268, 1],
          [322, 300],
          [316, 336],
          [322, 360, 1],
          [350, 362, 1],
          [353, 340],
          [344, 306],
          [346, 280],
        ],
        [
          [
            [334, 290, 0.4],
            [326, 326, 2.4],
            [332, 356, 0.4],
          ],
          [
            [340, 300, 0.4],
            [340, 330, 1.6],
            [342, 356, 0.4],
          ],
        ],
      ) +
      tied(comb) +
      fill(
        tube([
          [470, 262, 2.2],
          [480, 302, 2.8],
          [473, 344, 0.5],
        ]),
        comb.tone.base,
      ),
  };
};

const curls: Style = comb => {
  // Centre and radius of each curl, from the outer ones to the inner ones. As later curls lie on
  // top, the small ones along the hairline stay whole; moving entries changes which are covered.
  const ring: Joint[] = [
    [338, 270, 15],
    [474, 268, 14],
    [331, 244, 17],
    [481, 240, 17],
    [338, 214, 19],
    [472, 210, 20],
    [358, 188, 20],
    [450, 184, 21],
    [382, 172, 21],
    [418, 168, 22],
    [362, 212, 18],
    [448, 210, 18],
    [388, 194, 20],
    [422, 192, 20],
    [356, 236, 14],
    [454, 232, 13],
    [376, 220, 16],
    [436, 218, 15],
    [404, 214, 17],
    [390, 234, 12],
    [418, 232, 11],
  ];
  // The shadow gets an outline of its own that follows the hairline, because the ring is made of
  // many separate curls and has no single edge to reuse.
  return {
    back: comb.behind([
      [324, 262],
      [346, 186],
      [404, 166],
      [464, 186],
      [488, 262],
      [476, 330],
      [404, 350],
      [334, 330],
    ]),
    front:
      comb.shadow([
        [342, 266, 1],
        [350, 220],
        [404, 190],
        [460, 220],
        [470, 264, 1],
        [436, 236],
        [404, 248],
        [368, 238],
      ]) + comb.curls(ring),
  };
};

/** Tight coils: small arcs in light and dark, denser towards the edge. */
const coils = (comb: Comb, inner: number, outer: number, count: number) => {
  let arcs = '';
  for (let i = 0; i < count; i++) {
    // This step is the golden angle in radians, about 137.5 degrees, so successive arcs never line
    // up in spokes.
    const angle = i * 2.39996;
    // The square root moves most arcs outwards. From 30 to 104 with 210 arcs, arc 52 already
    // stands at radius 67, so about three quarters of them lie beyond the middle.
    const r = inner + (outer - inner) * Math.sqrt((i + 0.5) / count);
    const [x, y] = [405 + Math.cos(angle) * r, 240 + Math.sin(angle) * r * 0.98];
    // The cosine peaks at an angle of -2.3, which is the upper left because y grows downwards. The
    // limit of -0.1 makes the lit side slightly larger than half.
    const lit = Math.cos(angle + 2.3) > -0.1;
    arcs += `<path d="M${Math.round(x - 4)} ${Math.round(y + 2)}q1 -7 6 -5q4 2 1 6" fill="none" stroke="${lit ? comb.tone.light : comb.tone.deep}" stroke-width="2" stroke-linecap="round" opacity="${lit ? 0.34 : 0.4}"/>`;
  }
  return arcs;
};

const afro: Style = comb => {
  // The radius alternates between 112 and 105.5, and the sine adds up to 2 either way so that the
  // bumps don't look regular. Centre and flattening are the same as in `coils`, so the arcs fill
  // this shape.
  const cloud = Array.from({ length: 36 }, (_, i): Point => {
    const angle = (i / 36) * Math.PI * 2;
    const r = 108 + (i % 2 ? 4 : -2.5) + Math.sin(i * 2.3) * 2;
    return [405 + Math.cos(angle) * r, 240 + Math.sin(angle) * r * 0.98];
  });
  const edge: Point[] = [
    [333, 296, 1],
    [318, 270],
    [322, 206],
    [370, 170],
    [440, 170],
    [486, 206],
    [490, 270],
    [476, 294, 1],
    [471, 262],
    [460, 234],
    [436, 217],
    [404, 221],
    [374, 216],
    [351, 235],
    [342, 264],
  ];
  // With no shade and no rim, the front piece shows no border against the cloud behind it. Both
  // get the same coils, so the arcs run on across the edge. The text can be used twice because it
  // holds no ids.
  const flat = { dx: 0, dy: 0, rim: 0, over: coils(comb, 30, 104, 210) };
  return {
    back: solid(outline(cloud), comb.tone, { dx: 13, dy: 9, over: flat.over }),
    front: comb.shadow(edge) + solid(outline(edge), comb.tone, flat),
  };
};

const shaven = (comb: Comb, opacity: number) => {
  // The cap is drawn in towards 405, 262 so that cropped hair lies closer to the skull than long
  // hair: its top point moves from 172 to about 182.
  const area = outline(
    cap.map(([x, y, corner]) => [405 + (x - 405) * 0.955, 262 + (y - 262) * 0.885, corner ?? 0] as const),
  );
  // The see-through base lets the skin show. Next, a large rectangle with the area cut out as a
  // hole is moved 7 left and 2 up; clipped to the area, it leaves a dark band along the right and
  // lower edges. The last patch is the light on the crown.
  return (
    fill(area, comb.tone.base, opacity) +
    within(
      area,
      `<path d="M0 0H900V900H0Z${area}" fill-rule="evenodd" fill="${comb.tone.deep}" opacity=".4" transform="translate(-7 -2)"/>`,
    ) +
    within(
      area,
      fill(
        tube([
          [350, 232, 1],
          [372, 204, 9],
          [412, 194, 1],
        ]),
        comb.tone.light,
        0.22,
      ),
    )
  );
};

const undercut: Style = comb => {
  const top: Point[] = [
    [452, 204, 1],
    [440, 170],
    [396, 154],
    [346, 172],
    [316, 226],
    [312, 290],
    [322, 346, 1],
    [340, 314],
    [346, 284],
    [366, 262],
    [400, 248],
    [436, 226],
  ];
  // The shaved part goes first and stays visible on the right, where the long top doesn't reach.
  // The second lock lies over the lower edge of the top and splits it into two layers.
  return {
    front:
      shaven(comb, 0.72) +
      comb.shadow(top) +
      comb.lock(top, [
        [
          [440, 190, 0.5],
          [362, 186, 5],
          [324, 290, 0.6],
        ],
        [
          [442, 198, 0.5],
          [376, 206, 2.4],
          [332, 302, 0.5],
        ],
        [
          [442, 206, 0.5],
          [392, 224, 3],
          [346, 270, 0.5],
        ],
        [
          [424, 172, 0.5],
          [350, 182, 2],
          [320, 262, 0.5],
        ],
      ]) +
      comb.lock(
        [
          [446, 200, 1],
          [402, 208],
          [364, 236],
          [348, 276],
          [352, 306, 1],
          [366, 268],
          [400, 244],
          [440, 222, 1],
        ],
        [
          [
            [436, 210, 0.5],
            [388, 232, 2],
            [358, 280, 0.4],
          ],
        ],
      ),
  };
};

const crop: Style = comb => {
  // The fringe is read from right to left. The corners at 440, 404 and 368 are tips, and the point
  // after each lies 10 higher, which cuts the notches of a choppy edge.
  const top: Point[] = [
    [336, 284, 1],
    [328, 240],
    [344, 190],
    [398, 165],
    [456, 181],
    [483, 236],
    [476, 284, 1],
    [469, 256],
    [462, 234, 1],
    [452, 240],
    [440, 236, 1],
    [440, 226],
    [424, 238],
    [404, 240, 1],
    [408, 230],
    [390, 244],
    [368, 247, 1],
    [373, 237],
    [358, 250],
    [346, 268],
  ];
  return {
    front:
      comb.shadow(top) +
      comb.lock(top, [
        [
          [446, 184, 0.5],
          [396, 186, 4],
          [352, 240, 0.5],
        ],
        [
          [450, 190, 0.5],
          [412, 200, 2.2],
          [374, 240, 0.4],
        ],
        [
          [454, 196, 0.5],
          [430, 206, 3.4],
          [404, 234, 0.5],
        ],
        [
          [458, 202, 0.5],
          [448, 212, 1.8],
          [436, 230, 0.4],
        ],
        [
          [464, 206, 0.5],
          [472, 232, 2.4],
          [472, 262, 0.4],
        ],
        [
          [420, 174, 0.5],
          [358, 190, 1.8],
          [335, 252, 0.4],
        ],
        [
          [390, 174, 0.5],
          [346, 204, 2.4],
          [336, 268, 0.4],
        ],
      ]),
  };
};

const sidepart: Style = comb => {
  const sweep: Point[] = [
    [360, 208, 1],
    [366, 172],
    [410, 154],
    [462, 164],
    [490, 202],
    [484, 244],
    [476, 262, 1],
    [464, 240],
    [440, 228],
    [406, 232],
    [376, 226],
  ];
  // The cap comes first as the short side. Its points above 230 sink by 4, so the crown goes from
  // 172 to 176 and stays well under the sweep, which rises to 154. The shadow of the sweep is laid
  // between the two.
  return {
    front:
      comb.lock(
        cap.map(([x, y, corner]) => [x, y + (y < 230 ? 4 : 0), corner ?? 0] as const),
        [
          [
            [350, 214, 0.5],
            [338, 240, 2],
            [338, 270, 0.4],
          ],
        ],
      ) +
      comb.shadow(sweep) +
      comb.lock(sweep, [
        [
          [370, 200, 0.5],
          [412, 172, 5],
          [474, 204, 0.6],
        ],
        [
          [374, 210, 0.5],
          [420, 190, 2.4],
          [474, 224, 0.5],
        ],
        [
          [380, 218, 0.5],
          [424, 206, 3],
          [470, 238, 0.5],
        ],
        [
          [376, 186, 0.5],
          [420, 162, 1.8],
          [468, 182, 0.4],
        ],
      ]),
  };
};

const slickback: Style = comb => {
  const top: Point[] = [
    [336, 284, 1],
    [327, 236],
    [342, 182],
    [398, 154],
    [458, 172],
    [484, 230],
    [475, 282, 1],
    [466, 248],
    [448, 216],
    [424, 204],
    [406, 210, 1],
    [384, 204],
    [358, 218],
    [346, 252],
  ];
  // The strands start at the hairline and run up towards the crown, the reverse of the fringes
  // above, and so the hair reads as combed back. No lock hangs over the forehead, and no shadow is
  // drawn.
  return {
    front: comb.lock(top, [
      [
        [370, 212, 0.5],
        [372, 178, 3.6],
        [402, 158, 0.5],
      ],
      [
        [386, 206, 0.5],
        [392, 178, 2],
        [416, 160, 0.4],
      ],
      [
        [406, 208, 0.5],
        [414, 180, 3],
        [434, 166, 0.5],
      ],
      [
        [426, 205, 0.5],
        [438, 186, 2],
        [452, 176, 0.4],
      ],
      [
        [444, 214, 0.5],
        [460, 200, 2.4],
        [468, 194, 0.5],
      ],
      [
        [354, 226, 0.5],
        [346, 200, 2],
        [362, 174, 0.4],
      ],
    ]),
  };
};

/**
 * The shaved cap alone, a little denser than the 0.72 of the undercut.
 */
const buzz: Style = comb => ({ front: shaven(comb, 0.82) });

/**
 * `satisfies` checks each entry yet keeps the exact keys, from which `HairStyle` is derived. A new
 * style needs only its entry here to become selectable.
 */
export const HAIRSTYLES = {
  shortcut,
  bob,
  straight,
  wavy,
  ponytail,
  bun,
  braid,
  curls,
  afro,
  undercut,
  crop,
  sidepart,
  slickback,
  buzz,
} satisfies Record<string, Style>;

export type HairStyle = keyof typeof HAIRSTYLES;

/** One lock above the left temple, through which the same hair shows in silver. */
const STREAK = outline([
  [430, 60],
  [402, 130],
  [366, 186],
  [342, 260],
  [336, 350, 1],
  [354, 284],
  [372, 230],
  [400, 176],
  [430, 120],
  [446, 60],
]);

export function hair(style: HairStyle, tint: HairTint): Hair {
  const isStreaked = tint === 'silverstreak';
  // Each call draws the style afresh, so its clips get new ids and two drawings can share one
  // picture.
  const draw = (colour: HairColour) => HAIRSTYLES[style](new Comb(HAIR[colour]));
  // The streaked tint starts as a full drawing in black, and its back layer stays black.
  const { front: plain, back } = draw(isStreaked ? 'black' : tint);
  // The same style in white, cut to the streak, is laid over the black front. Its locks match
  // those below line for line, so only the colour changes. This happens before `lean`, so streak
  // and hair are moved together.
  const front = isStreaked ? plain + within(STREAK, draw('white').front) : plain;
  // A style without a back gives a result with no `back` key at all, not one that holds undefined.
  return back ? { front: lean(front), back: lean(back) } : { front: lean(front) };
}
