/*
 * Builds SVG markup strings for glasses, earrings, necklaces, scarves and headwear, plus one
 * faceless light figure. The exported tables pair a drawing function with a list of colour names.
 * Glasses and earrings use fixed face coordinates and pass through lean, while necklaces and
 * scarves also take a Figure and hang from its collar points. Headwear comes back as separate
 * strings instead of one, so its parts can be placed at different depths. Within a string, order
 * is depth: what is concatenated later is painted over what came before.
 */
import type { Figure } from './body';
import { dot, fill, glow, line, outline, solid, stroke, type Tone, tube, within } from './geometry';
import { FOREHEAD, lean } from './head';
import { CLOTH } from './palette';

/**
 * The lens shape comes in as a function, so round and square frames share the arms, the bridge and
 * the rims. Its k argument narrows the far lens to 0.93 of the near one.
 */
const frames = (
  lens: (x: number, y: number, k: number) => string,
  tone: Tone,
  glass: string,
  opacity: number,
) => {
  // One lens, stacked from the inside out: tinted glass, glint, dark rim, narrower coloured rim,
  // then a thin highlight shifted up and left. The 5 wide shade stays visible as an edge around
  // the 3.4 wide base.
  const one = (x: number, k: number) => {
    // The same path serves as fill, as limit for the glint and as rim. The glint runs from y 268
    // to 322, past a round lens that spans 271.5 to 320.5, so it needs that limit.
    const d = lens(x, 296, k);
    return (
      fill(d, glass, opacity) +
      within(d, fill(`M${x - 24} 318L${x - 2} 268h9L${x - 13} 322z`, '#fffaf0', 0.28)) +
      stroke(d, tone.shade, 5) +
      stroke(d, tone.base, 3.4) +
      `<g transform="translate(-.7 -.9)">${stroke(d, tone.light, 1.1, 0.7)}</g>`
    );
  };
  // The arms come first so that the lenses overlap their ends, and the bridge comes last so that
  // it lies over both rims. One lean around the whole string keeps the parts aligned with each
  // other.
  return lean(
    stroke(
      line([
        [351, 292],
        [342, 288],
        [334, 288],
      ]),
      tone.shade,
      3.6,
    ) +
      stroke(
        line([
          [464, 291],
          [470, 288],
        ]),
        tone.shade,
        3.2,
      ) +
      one(375, 1) +
      one(442, 0.93) +
      stroke(
        line([
          [399, 292],
          [409, 288],
          [419, 292],
        ]),
        tone.base,
        3.8,
      ),
  );
};

/**
 * Starts at the leftmost point and draws two half circles, right by 2r and back again. A single
 * arc can't do this, because SVG drops an arc whose end equals its start. With k = 0.93 the radius
 * is 24.5 * 0.93 = 22.785.
 */
const circle = (x: number, y: number, k: number) => {
  const r = 24.5 * k;
  return `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0Z`;
};
/**
 * Here k scales the horizontal offsets and leaves the heights alone, so the far lens gets narrower
 * but not lower: its top edge is 45.57 wide instead of 49. A third value of 1 marks a sharp
 * corner.
 */
const box = (x: number, y: number, k: number) =>
  outline([
    [x - 25 * k, y - 17, 1],
    [x, y - 20],
    [x + 24 * k, y - 16, 1],
    [x + 22 * k, y + 13],
    [x + 8 * k, y + 20],
    [x - 10 * k, y + 20],
    [x - 23 * k, y + 12],
  ]);

/**
 * The shades are the square frames with dark glass at 0.9 opacity instead of 0.14. The glint is
 * painted after the glass, so it still shows on them.
 */
export const GLASSES = {
  round: [(tone: Tone) => frames(circle, tone, '#dfeef5', 0.14), ['gold', 'black']],
  square: [(tone: Tone) => frames(box, tone, '#dfeef5', 0.14), ['black', 'plum']],
  shades: [(tone: Tone) => frames(box, tone, '#1d1634', 0.9), ['black']],
} as const;

/**
 * Draws the same earring at both ears. The callback gets absolute coordinates of the point it
 * hangs from, and the far ear sits 2 higher.
 */
const pair = (one: (x: number, y: number) => string) => lean(one(332, 316) + one(478, 314));

/**
 * Depth comes from repeating a shape slightly smaller and shifted up and left, which leaves a
 * shaded edge at the lower right. A hoop's centre lies 13 below the ear with a vertical radius of
 * 13, so its top touches the ear point. The small stud above a drop stays gold whichever tone is
 * chosen.
 */
export const EARRINGS = {
  hoops: [
    (tone: Tone) =>
      pair(
        (x, y) =>
          `<ellipse cx="${x}" cy="${y + 13}" rx="9.5" ry="13" fill="none" stroke="${tone.shade}" stroke-width="4"/><ellipse cx="${x - 0.6}" cy="${y + 12.4}" rx="9.5" ry="13" fill="none" stroke="${tone.base}" stroke-width="2.6"/>`,
      ),
    ['gold', 'silver'],
  ],
  studs: [
    (tone: Tone) =>
      pair(
        (x, y) =>
          dot(x, y, 4.6, tone.shade) +
          dot(x - 0.5, y - 0.5, 3.8, tone.base) +
          dot(x - 1.4, y - 1.6, 1.4, '#fffdf6'),
      ),
    ['gold', 'pearl'],
  ],
  drops: [
    (tone: Tone) =>
      pair(
        (x, y) =>
          dot(x, y, 2.8, CLOTH.gold.base) +
          solid(`M${x} ${y + 3}c8 12 9 21 0 25c-9 -4 -8 -13 0 -25z`, tone, { dx: 3, dy: 1, rim: 1.2 }),
      ),
    ['gold', 'teal'],
  ],
} as const;

/**
 * The middle sinks by the full low and its neighbours by 0.4 of it. With low = 22 the three inner
 * points lie at y 440.8, 464 and 439.8. The ends sit 4 outside the collar points, so the chain
 * widens with the neck.
 */
const chain = (f: Figure, low: number) =>
  line([
    [f.collar[0][0] - 4, 410],
    [386, 432 + low * 0.4],
    [405, 442 + low],
    [425, 431 + low * 0.4],
    [f.collar[1][0] + 4, 408],
  ]);

/**
 * Three dots make a ball: a shade offset to the lower right, a base at 0.9 of the radius, and a
 * highlight at the upper left. For r = 5 the highlight has radius 1.5.
 */
const bead = (x: number, y: number, r: number, tone: Tone) =>
  dot(x + 0.7, y + 0.8, r, tone.shade) +
  dot(x, y, r * 0.9, tone.base) +
  dot(x - r * 0.3, y - r * 0.35, r * 0.3, tone.light);

/**
 * Spaces beads evenly in x and lets them sag along half a sine wave, from y 408 at the ends to 438
 * + low at the deepest. Later beads overlap earlier ones when the spacing is less than their
 * width, as with the pearls: 58 / 11 is about 5.3 on the female figure.
 */
const string = (f: Figure, low: number, r: number, tone: Tone, count: number) => {
  let beads = '';
  const from = f.collar[0][0] - 4;
  const to = f.collar[1][0] + 4;
  // The upper bound is included, so count is the number of gaps: 11 gives 12 beads. It must be
  // above zero, or t becomes 0 / 0 and the coordinates turn into NaN.
  for (let i = 0; i <= count; i++) {
    const t = i / count;
    const x = from + (to - from) * t;
    beads += bead(x, 408 + Math.sin(t * Math.PI) * (30 + low), r, tone);
  }
  return beads;
};

/**
 * The pendant starts at y 461 to overlap the chain's lowest point at 464, so its path and the low
 * of 22 must change together. Its second, thinner chain lies slightly higher as a highlight. In
 * beads the long strand is drawn first and the short gold one over it.
 */
export const NECKLACES = {
  pendant: [
    (f: Figure, tone: Tone) =>
      stroke(chain(f, 22), tone.shade, 2.8) +
      stroke(chain(f, 21.4), tone.light, 1.2) +
      solid('M405 461c8 8 8 18 0 22c-8 -4 -8 -14 0 -22z', tone, { dx: 3, dy: 1, rim: 1.2 }),
    ['gold', 'silver'],
  ],
  pearls: [(f: Figure, tone: Tone) => string(f, 2, 5, tone, 11), ['white']],
  beads: [
    (f: Figure, tone: Tone) => string(f, 34, 7, tone, 13) + string(f, 8, 5, CLOTH.gold, 11),
    ['coral', 'teal'],
  ],
} as const;

/**
 * Painted as fringe, tail, then loop, so the loop hides where the tail begins. Only the loop gets
 * 8 wider on each side for the male neck; the tail stays put.
 */
const knit = (f: Figure, tone: Tone) => {
  const wide = f.male ? 8 : 0;
  const loop = outline([
    [362 - wide, 388],
    [382, 376, 1],
    [405, 392],
    [430, 375, 1],
    [449 + wide, 386],
    [454 + wide, 412],
    [430, 434],
    [404, 440],
    [378, 435],
    [356 - wide, 414],
  ]);
  const tail = outline([
    [420, 424, 1],
    [446, 420],
    [458, 470],
    [456, 552, 1],
    [426, 556, 1],
    [424, 480],
  ]);
  let fringe = '';
  // Gives five threads, at x 430, 436, 442, 448 and 454. They start at y 552, inside the tail's
  // lower edge, and the tail painted afterwards covers their upper ends.
  for (let x = 430; x < 456; x += 6) fringe += stroke(`M${x} 552l1 16`, tone.base, 3);
  const rows = [440, 458, 476, 494, 512, 530]
    .map(y => stroke(`M416 ${y}q22 8 46 0`, tone.deep, 2, 0.3))
    .join('');
  return (
    fringe +
    solid(tail, tone, { dx: 8, dy: 2, over: rows }) +
    solid(loop, tone, {
      dx: 8,
      dy: 6,
      over:
        fill(
          tube([
            [362, 402, 0.4],
            [398, 420, 3],
            [446, 400, 0.4],
          ]),
          tone.deep,
          0.4,
        ) +
        fill(
          tube([
            [370, 418, 0.4],
            [404, 430, 2.4],
            [440, 418, 0.4],
          ]),
          tone.deep,
          0.35,
        ),
    })
  );
};

/**
 * Band, two loose ends, then the knot on top to hide where they meet. Only the band follows the
 * collar, so the knot and ends rely on both figures having their neck around x 405.
 */
const silk = (f: Figure, tone: Tone) =>
  solid(
    outline([
      [f.collar[0][0] - 4, 392, 1],
      [404, 412],
      [f.collar[1][0] + 4, 390, 1],
      [f.collar[1][0] + 6, 412],
      [405, 430],
      [f.collar[0][0] - 6, 414],
    ]),
    tone,
    { dx: 6, dy: 4 },
  ) +
  solid(
    outline([
      [398, 424, 1],
      [372, 452],
      [366, 478, 1],
      [392, 464],
      [406, 432],
    ]),
    tone,
    { dx: 5, dy: 3 },
  ) +
  solid(
    outline([
      [406, 424, 1],
      [424, 456],
      [436, 486, 1],
      [410, 472],
      [400, 436],
    ]),
    tone,
    { dx: 6, dy: 3 },
  ) +
  solid(
    outline([
      [394, 416],
      [414, 415],
      [416, 434],
      [396, 436],
    ]),
    tone,
    { dx: 5, dy: 3 },
  );

export const SCARVES = {
  knit: [knit, ['coral', 'slate', 'moss']],
  silk: [silk, ['rose', 'amber']],
} as const;

/**
 * The parts are kept apart because they belong at different depths. Of the headwear below, only
 * the headscarf has a back, and the headband and flower have no shadow.
 */
export interface Headwear {
  front: string;
  back?: string;
  /** Its shadow on the forehead; headwear that has one covers the hair. */
  shadow?: string;
}

/**
 * The area under a hat's front edge, shared by the headscarf and the beanie. Only its lower edge
 * matters for the shadow; the rest lies beneath the hat.
 */
const brow = outline([
  [332, 262, 1],
  [352, 236],
  [404, 226],
  [456, 235],
  [476, 260, 1],
  [470, 180],
  [404, 160],
  [338, 180],
]);
/**
 * The shift of 8 down moves the middle of the edge from y 226 to 234, just past the headscarf's
 * edge at 230, and FOREHEAD limits where the shadow may fall.
 */
const shadow = () => within(FOREHEAD, `<g transform="translate(2 8)">${fill(brow, '#56203f', 0.32)}</g>`);

const headscarf = (tone: Tone): Headwear => {
  // Compares object identity, so the tone must be the CLOTH entry itself. A copy of amber would
  // get an amber trim on amber cloth.
  const trim = tone === CLOTH.amber ? CLOTH.coral : CLOTH.amber;
  const wrap = outline([
    [330, 290, 1],
    [322, 244],
    [332, 190],
    [372, 152],
    [430, 146],
    [474, 176],
    [488, 232],
    [479, 288, 1],
    [468, 256],
    [440, 236],
    [404, 230],
    [366, 238],
    [342, 260],
  ]);
  const knot = (points: Parameters<typeof outline>[0]) => solid(outline(points), tone, { dx: 7, dy: 5 });
  // The two big loops go before the wrap, which covers their roots, and the small knot goes last
  // over the place where they meet. The back uses the tone one step darker, with shade as its base
  // and deep as its shade, so it recedes.
  return {
    shadow: shadow(),
    back: solid(
      outline([
        [330, 268],
        [350, 200],
        [460, 200],
        [480, 268],
        [468, 326],
        [404, 342],
        [342, 326],
      ]),
      { ...tone, base: tone.shade, shade: tone.deep },
      { rim: 0 },
    ),
    front:
      knot([
        [424, 176],
        [446, 128],
        [492, 112],
        [510, 146],
        [484, 184],
        [448, 194],
      ]) +
      knot([
        [396, 176],
        [374, 132],
        [398, 100],
        [440, 108],
        [446, 150],
        [430, 184],
      ]) +
      solid(wrap, tone, {
        dx: 10,
        dy: 5,
        over:
          [
            [
              [336, 252, 0.4],
              [380, 196, 4],
              [438, 170, 0.4],
            ],
            [
              [350, 244, 0.4],
              [404, 206, 3],
              [456, 182, 0.4],
            ],
            [
              [398, 230, 0.4],
              [436, 208, 3],
              [468, 196, 0.4],
            ],
            [
              [330, 220, 0.4],
              [360, 174, 3],
              [410, 156, 0.4],
            ],
          ]
            .map(joints => fill(tube(joints as [number, number, number][]), tone.deep, 0.36))
            .join('') +
          stroke(
            line([
              [342, 258],
              [366, 234],
              [404, 226],
              [440, 232],
              [468, 252],
            ]),
            trim.base,
            5,
          ),
      }) +
      knot([
        [418, 172],
        [438, 156],
        [460, 166],
        [458, 192],
        [434, 200],
        [418, 190],
      ]),
  };
};

const beanie = (tone: Tone): Headwear => {
  const dome = outline([
    [330, 244, 1],
    [330, 196],
    [360, 154],
    [404, 142],
    [452, 152],
    [482, 194],
    [482, 242, 1],
  ]);
  const cuff = outline([
    [324, 244],
    [332, 214],
    [404, 199],
    [478, 212],
    [488, 240],
    [482, 262, 1],
    [446, 243],
    [404, 237],
    [362, 244],
    [329, 264, 1],
  ]);
  let ribs = '';
  // Fifteen ribs fan out from the crown. The outermost run from x 404 ± 79.8 at the bottom to 404
  // ± 23.8 at the top, and the lower ends rise from y 262 at the sides to 248 in the middle,
  // echoing the cuff's curve.
  for (let i = -7; i <= 7; i++)
    ribs += stroke(
      `M${404 + i * 11.4} ${262 - (7 - Math.abs(i)) * 2}Q${404 + i * 10.6} 190 ${404 + i * 3.4} 140`,
      tone.deep,
      2.2,
      0.3,
    );
  // Dome and cuff get the same ribs, so the lines run on from one to the other.
  return {
    shadow: shadow(),
    front: solid(dome, tone, { dx: 10, dy: 4, over: ribs }) + solid(cuff, tone, { dx: 9, dy: 5, over: ribs }),
  };
};

/**
 * The outline goes over the top and returns along a lower edge, which leaves a strip 19 deep at
 * the crown (y 168 to 187) instead of a cap.
 */
const headband = (tone: Tone): Headwear => ({
  front: solid(
    outline([
      [325, 250, 1],
      [334, 206],
      [370, 176],
      [404, 168],
      [446, 176],
      [478, 206],
      [486, 248, 1],
      [478, 250, 1],
      [464, 214],
      [438, 194],
      [404, 187],
      [372, 194],
      [346, 216],
      [333, 252, 1],
    ]),
    tone,
    { dx: 6, dy: 4 },
  ),
});

const flower = (tone: Tone): Headwear => {
  // One petal turned six times by 60 degrees around its own inner tip, 348 216. The rotation wraps
  // the finished petal, so its shading turns too. The centre dots drawn later cover the meeting
  // tips.
  const petals = Array.from(
    { length: 6 },
    (_, i) =>
      `<g transform="rotate(${i * 60} 348 216)">${solid('M348 216C336 206 337 192 348 188C359 192 360 206 348 216Z', tone, { dx: 4, dy: 2, rim: 1.4 })}</g>`,
  ).join('');
  return {
    front:
      solid('M338 226C318 226 312 240 314 250C328 250 340 242 338 226Z', CLOTH.moss, { dx: 5, dy: 2 }) +
      petals +
      dot(348, 216, 6, CLOTH.amber.base) +
      dot(346.5, 214.5, 2.4, CLOTH.amber.light),
  };
};

export const HEADWEAR = {
  headscarf: [headscarf, ['amber', 'plum', 'teal']],
  beanie: [beanie, ['navy', 'coral']],
  headband: [headband, ['rose', 'amber']],
  flower: [flower, ['coral', 'white']],
} as const;

/** Lull has no body: a breathing ring of light in the place where others have a face. */
export function lull(light: string, glowColour: string): string {
  // The index thins and fades the rings outwards: width 5 to 2, opacity 0.85 to 0.25. The 47
  // degree steps keep the dash gaps from lining up. The formulas suit a short list, since a sixth
  // ring would have width 0 and a negative opacity.
  const rings = [64, 92, 124, 160]
    .map(
      (r, i) =>
        `<ellipse cx="405" cy="${278 + i * 2}" rx="${r}" ry="${r * 0.96}" fill="none" stroke="${light}" stroke-width="${5 - i}" opacity="${0.85 - i * 0.2}" stroke-dasharray="${r * 1.7} ${r * 0.28}" transform="rotate(${i * 47} 405 278)"/>`,
    )
    .join('');
  // The wide glow and the tall column of light lie behind the rings, and the bright core in front
  // of them. The seven trailing dots sink from y 470 to 1022 while shrinking from radius 5 to 2,
  // swaying wider as they go.
  return (
    glow(405, 278, 250, 250, glowColour, 0.55) +
    glow(405, 700, 120, 520, glowColour, 0.28) +
    rings +
    glow(405, 278, 70, 70, light, 0.95) +
    dot(405, 278, 26, '#fffaf0') +
    [0, 1, 2, 3, 4, 5, 6]
      .map(i =>
        dot(405 + Math.sin(i * 2.1) * (30 + i * 10), 470 + i * 92, 5 - i * 0.5, light, 0.8 - i * 0.09),
      )
      .join('')
  );
}
