/*
 * Draws six full-frame SVG scenes, each a function that takes a Painter and returns an array of
 * layers. The layers run from back to front, because later SVG marks cover earlier ones, so moving
 * an entry changes what hides what. Helpers at the top return one string per prop, while helpers
 * inside a scene close over its painter and layout numbers. Coordinates are absolute, for a frame
 * about 1080 wide and 1920 tall with y growing downwards, and many shapes run past the edges on
 * purpose. Much of the scatter comes from p.rnd, so artwork that has to appear twice is built once
 * and its string reused.
 */
import { mix, type Painter, type Place, type Point } from '../painter';

/** A small gabled house with some lit windows. */
function house(
  p: Painter,
  x: number,
  y: number,
  w: number,
  h: number,
  wall: string,
  light: string,
  rim: string,
): string {
  // The roof is part of h, not added to it: with h 100 and a roof of 40, the walls are 60 tall and
  // the tip is at y - 100. The point x, y is the bottom left corner.
  const roof = h * p.rnd(0.28, 0.42);
  const d = p.poly([
    [x, y],
    [x, y - h + roof],
    [x + w / 2, y - h],
    [x + w, y - h + roof],
    [x + w, y],
  ]);
  // Painted before the walls, which hide its lower part. It spans 0.68 to 0.81 of the width, where
  // the roof line lies 0.36 to 0.62 of the roof height below the tip, so what stands clear is the
  // piece from 0.05 down to that slope.
  const chimney = p.rect(x + w * 0.68, y - h + roof * 0.05, w * 0.13, roof * 0.8, wall);
  const window = w * 0.17;
  // Four panes in a two by two grid: index 3 gives column 1, row 1. The lit draw comes before the
  // early return, so a house makes the same number of p.rnd calls here whatever its proportions.
  const panes = p.times(4, i => {
    const [column, row] = [i % 2, Math.floor(i / 2)];
    const lit = p.rnd() < 0.5;
    const wx = x + w * (0.2 + column * 0.42);
    const wy = y - h + roof + h * (0.06 + row * 0.26);
    // Drops a pane that would poke out below the ground line. With w 130, h 100 and roof 42 the
    // walls are 58 tall, and a lower pane would end 32 + 28.7 = 60.7 below the eaves, so it is
    // left out.
    if (wy + window * 1.3 > y) return '';
    return lit
      ? p.glow(wx + window / 2, wy + window * 0.6, window * 4, light, 0.4) +
          p.rect(wx, wy, window, window * 1.3, mix(light, 'cream', 0.3), 'rx="2"')
      : p.rect(wx, wy, window, window * 1.3, mix(wall, 'ink', 0.3), 'rx="2"');
  });
  // A thin chevron laid over the top of the walls. It overhangs each side by 7% of the width, and
  // its lower edge dips back to the wall corners, so it covers the seam where roof and wall meet.
  const eaves = p.path(
    p.poly([
      [x - w * 0.07, y - h + roof * 1.1],
      [x + w / 2, y - h - 4],
      [x + w * 1.07, y - h + roof * 1.1],
      [x + w, y - h + roof * 1.12],
      [x + w / 2, y - h + roof * 0.16],
      [x, y - h + roof * 1.12],
    ]),
    mix(wall, 'ink', 0.35),
  );
  // The order matters: chimney behind the body, panes on top of it, eaves last. A chimney placed
  // after the body would show its whole length down the roof.
  return (
    chimney +
    p.lit(d, p.down(mix(wall, rim, 0.08), mix(wall, 'ink', 0.12)), mix(wall, rim, 0.35), 3, 2) +
    panes +
    eaves
  );
}

function lighthouse(
  p: Painter,
  x: number,
  y: number,
  h: number,
  wall: string,
  shade: string,
  cap: string,
): string {
  // Half the width of the base, not the full width: x is the centre line and y the ground, so h
  // 190 gives a tower 38 wide at the foot.
  const w = h * 0.1;
  const tower = p.poly([
    [x - w, y],
    [x - w * 0.62, y - h * 0.8],
    [x + w * 0.62, y - h * 0.8],
    [x + w, y],
  ]);
  // Each pair is a half width in units of w and a height in units of h, lower edge first. The
  // widths follow the taper by hand: the tower side at height 0.4 is 1 - 0.38 * 0.4 / 0.8 = 0.81
  // of w, and the band uses 0.83 so that it just covers the edge. A change to the 0.62 or 0.8 of
  // the tower needs new pairs here.
  const stripe = ([wide, low]: Point, [narrow, high]: Point) =>
    p.path(
      p.poly([
        [x - w * wide, y - h * low],
        [x - w * narrow, y - h * high],
        [x + w * narrow, y - h * high],
        [x + w * wide, y - h * low],
      ]),
      cap,
      'opacity=".55"',
    );
  // The amber lamp room sits on the gallery between 0.82 and 0.93 of h, with a bar down its middle
  // and a dome over its top edge. Callers that add beams or a glow have to work out that height
  // themselves.
  return [
    p.path(tower, p.across(`${wall} 10`, `${shade} 75`)),
    stripe([0.9, 0.24], [0.83, 0.4]),
    stripe([0.75, 0.54], [0.68, 0.68]),
    p.rect(x - w * 0.95, y - h * 0.82, w * 1.9, h * 0.025, cap),
    p.rect(x - w * 0.5, y - h * 0.93, w, h * 0.11, 'amber'),
    p.rect(x - w * 0.06, y - h * 0.93, w * 0.12, h * 0.11, cap),
    p.path(`M${x - w * 0.66} ${y - h * 0.925}Q${x} ${y - h * 1.06} ${x + w * 0.66} ${y - h * 0.925}Z`, cap),
  ].join('');
}

/**
 * The point x, y is the middle of the glass and s scales every part and both glows. The cord
 * starts hang above that point and stops at s * 1.2 above it, so hang must be larger than s * 1.2
 * or the cord would run upwards. A hang greater than y, as in the kitchen with 260 against 250,
 * starts the cord above the frame.
 */
function shipLamp(p: Painter, x: number, y: number, s: number, hang: number): string {
  // Both glows are painted before the glass, so they spread around it without washing it out. The
  // caps then cover the cut ends of the glass, and the two bars go on last.
  return [
    p.line(`M${x} ${y - hang}V${y - s * 1.2}`, 'ink', s * 0.1),
    p.line(
      `M${x - s * 0.5} ${y - s * 0.6}Q${x} ${y - s * 1.9} ${x + s * 0.5} ${y - s * 0.6}`,
      '#3a2a44',
      s * 0.1,
    ),
    p.glow(x, y, s * 9, 'amber', 0.55),
    p.glow(x, y, s * 3.2, 'amber', 0.8),
    p.path(
      `M${x - s * 0.45} ${y - s * 0.6}C${x - s * 0.75} ${y - s * 0.2} ${x - s * 0.75} ${y + s * 0.4} ${x - s * 0.45} ${y + s * 0.7}H${x + s * 0.45}C${x + s * 0.75} ${y + s * 0.4} ${x + s * 0.75} ${y - s * 0.2} ${x + s * 0.45} ${y - s * 0.6}Z`,
      p.radial([0.5, 0.6, 0.6], '#fff4dc 0', 'cream 25', 'amber 70', '#c8743f 100'),
    ),
    p.rect(x - s * 0.6, y - s * 0.82, s * 1.2, s * 0.26, '#33243f', `rx="${s * 0.08}"`),
    p.rect(x - s * 0.62, y + s * 0.66, s * 1.24, s * 0.3, '#33243f', `rx="${s * 0.08}"`),
    p.line(
      `M${x - s * 0.22} ${y - s * 0.6}V${y + s * 0.7}M${x + s * 0.22} ${y - s * 0.6}V${y + s * 0.7}`,
      '#5b3a44',
      s * 0.06,
      'opacity=".7"',
    ),
  ].join('');
}

const ferry: Place = p => {
  // The far shores reach 8 below this line and the water rectangle starts exactly on it, later in
  // the list. That overlap keeps a gap from opening between land and sea.
  const horizon = 840;
  // Clouds get flatter towards the horizon: the thickness factor is 1.38 at y 120 but 0.74 at y
  // 760. Those lower than 480 turn coral to match the warmer part of the sky.
  const clouds = p.times(26, () => {
    const y = p.rnd(120, 760);
    const w = p.rnd(160, 460);
    return p.oval(
      p.rnd(0, 1080),
      y,
      w,
      p.rnd(5, 16) * (1.5 - y / 1000),
      y > 480 ? 'coral' : 'mauve',
      `opacity="${p.rnd(0.12, 0.4).toFixed(2)}"`,
    );
  });
  // Gives the foot of a railing post, with part 0 at the far end and 1 nearest the viewer, and
  // side -1 or 1 for left or right. The powers above 1 bunch the far posts together for
  // perspective. At part 0.9 on the right the foot is near x 1161, y 1479, already outside the
  // frame.
  const post = (part: number, side: number): Point => [
    540 + side * (60 + 640 * part ** 1.25),
    1120 + 420 * part ** 1.5,
  ];
  // The upper curve, from -180 1560 to 1260 1560, is repeated by the thick dark line that hides
  // the clipped edge of the boards and, 20 higher, by its highlight. Reshaping the deck means
  // editing those two strings as well.
  const deck = `M-260 1960L-180 1560Q260 1230 540 1130Q820 1230 1260 1560L1340 1960Z`;
  // Yields one string for each side, spread into the layer list later. Posts are listed from far
  // to near, so a nearer post covers the end of the rope that was strung to it from the one
  // behind.
  const rail = [-1, 1].map(side =>
    [0.02, 0.16, 0.34, 0.58, 0.9]
      .map((part, i, all) => {
        const [x, y] = post(part, side);
        const h = 70 + 230 * part;
        const next = all[i + 1];
        // Strings a rope to the next post, with k as the fraction of the post height at which it
        // is tied. Both ends use the same height formula, so changing h means changing the 70 +
        // 230 here too. The second, thinner line repeats the sag 2 higher as a highlight.
        const rope = (k: number) => {
          // The last and nearest post has no neighbour, so it gets no rope. The check comes before
          // post is called, which would otherwise be given undefined and yield NaN coordinates.
          if (next === undefined) return '';
          const [nx, ny] = post(next, side);
          const to: Point = [nx, ny - (70 + 230 * next) * k];
          return (
            p.line(p.sag([x, y - h * k], to, 9 + part * 34), '#a98a84', 4 + part * 7) +
            p.line(
              p.sag([x - 1, y - h * k - 2], [to[0] - 1, to[1] - 2], 9 + part * 34),
              'amber',
              1 + part * 2,
              'opacity=".55"',
            )
          );
        };
        const w = 7 + part * 17;
        // Ropes first, then the post, so that the starting ends of the ropes are hidden behind it.
        return (
          rope(0.86) +
          rope(0.45) +
          p.lit(
            `M${x - w / 2} ${y + 10}V${y - h}a${w / 2} ${w / 2} 0 0 1 ${w} 0V${y + 10}Z`,
            p.down('#4b3350', 'ink 100'),
            '#e59a74',
            3,
            2,
          )
        );
      })
      .join(''),
  );
  // The beams and the bright glow are placed by hand on the lighthouse lamp: the tower stands at y
  // 676 with height 190, so its lamp room starts at 676 - 190 * 0.93 = 499.3, close to their 500
  // and 501. Moving the tower means moving all three. The beams come before it so that they seem
  // to leave from behind the glass.
  return [
    p.wash(p.down('#251f4a 0', '#4a3a6b 14', '#8c5f87 27', '#cf7f83 36', '#f2a87a 42', '#f9cf95 44')),
    p.stars(70, 0, 0, 1080, 430),
    p.group({ blur: 5 }, clouds),
    p.glow(330, horizon, 620, 'amber', 0.6, 0.5),
    p.path(
      p.ridge(
        [
          [430, 850],
          [520, 800],
          [610, 770],
          [690, 690],
          [760, 668],
          [830, 690],
          [910, 740],
          [1020, 760],
          [1100, 800],
        ],
        horizon + 8,
      ),
      p.down('#7c5e86', '#b98089'),
    ),
    p.beam([748, 500], [-260, 250], [-260, 470], 'cream', 0.75, 16),
    p.beam([748, 500], [1400, 520], [1400, 640], 'cream', 0.5, 16),
    lighthouse(p, 748, 676, 190, '#d8a79a', '#7c5a80', '#4d3a66'),
    p.glow(748, 501, 130, 'cream', 1),
    p.path(
      p.ridge(
        [
          [560, 850],
          [650, 822],
          [760, 790],
          [850, 800],
          [960, 770],
          [1100, 790],
        ],
        horizon + 8,
      ),
      '#5d4874',
    ),
    p.times(14, () => {
      // The y range stops at 832, so the small windows end at 835, just above the water that is
      // painted next from 840 down.
      const x = p.rnd(680, 1040);
      const y = p.rnd(800, 832);
      return p.glow(x, y, 22, 'amber', 0.6) + p.rect(x - 2.5, y - 3, 5, 6, 'cream');
    }),
    p.rect(
      0,
      horizon,
      1080,
      1100,
      p.down('#eaa685 0', '#a77089 9', '#5a4a78 24', '#2b2c57 48', '#1b1d3e 75'),
    ),
    p.shimmer(330, horizon + 6, 300, 260, 'cream', 60, 0.7),
    p.shimmer(748, horizon + 6, 180, 60, 'amber', 20, 0.7),
    p.times(46, () => {
      // Raising the draw to 1.5 favours small values, which crowds the ripples near the horizon. A
      // draw of 0.25 gives k 0.125, so y is 906.5 and the half length about 46; larger k puts them
      // lower, longer and thicker.
      const k = p.rnd() ** 1.5;
      return p.oval(
        p.rnd(-40, 1120),
        horizon + 14 + k * 420,
        30 + k * 130,
        1.5 + k * 4,
        p.pick(['#8d6288', '#3a356a', '#c98a8c']),
        'opacity=".35"',
      );
    }),
    p.fog(690, 270, 'mist', 0.75, 1.1),
    p.group(
      { clip: p.clip(deck) },
      p.boards([540, 760], 1100, 1960, 30, ['#43304f', '#4a3454', '#3d2c4b', '#513a58'], '#231a38'),
      p.wash(p.around([420, 1180, 760], 'coral 0 .38', 'coral 100 0')),
      p.wash(p.between([0, 1350, 0, 1920], 'ink 0 0', 'ink 100 .72')),
    ),
    p.line('M-180 1560Q260 1230 540 1130Q820 1230 1260 1560', '#2c2140', 46),
    p.line('M-180 1540Q260 1212 540 1112Q820 1212 1260 1540', '#e59a74', 5, 'opacity=".75"'),
    ...rail,
    p.path('M-20 -20H1100V92Q800 140 540 142Q280 140 -20 92Z', p.down('ink', '#2b2140')),
    p.line('M-20 92Q280 140 540 142Q800 140 1100 92', '#a86a72', 4, 'opacity=".6"'),
    p.path('M-20 0H92L74 1560H-20Z', p.across('ink', '#2d2342')),
    p.line('M92 100L75 1540', '#e59a74', 4, 'opacity=".6"'),
    shipLamp(p, 236, 330, 42, 210),
    p.finish('#d0617c', 0.16),
  ];
};

const harbour: Place = p => {
  // The top edge of the quay. The water rectangle runs from 960 to 1220, and the quay painted
  // later covers its last 40, so raising this number is harmless while lowering it beyond 1220
  // would uncover a strip.
  const quay = 1180;
  // Sets houses along a line between from and to, with part as the position on it. The sine lifts
  // the middle of the row into a low hill: at part 0.5 it is almost 1, so houses of size 92 stand
  // about 46 higher than those at the ends, give or take the random 10. Every call draws new
  // sizes, so two calls do not give the same row.
  const row = (y: number, count: number, size: number, wall: string, from: number, to: number) =>
    p.times(count, (_, part) =>
      house(
        p,
        from + (to - from) * part + p.rnd(-8, 8),
        y - Math.sin(part * 3.1) * size * 0.5 + p.rnd(-10, 10),
        size * p.rnd(0.8, 1.15),
        size * p.rnd(1.15, 1.7),
        wall,
        'amber',
        'mist',
      ),
    );
  // The point x, y lies at the middle of the hull near the waterline, and s is roughly half the
  // length. The mast and rigging go first so that hull and cabin cover their lower ends.
  const boat = (x: number, y: number, s: number, hull: string) =>
    [
      p.line(`M${x} ${y - s * 0.2}L${x + s * 0.06} ${y - s * 2.5}`, hull, s * 0.05),
      p.line(
        `M${x + s * 0.06} ${y - s * 2.4}L${x + s * 0.95} ${y - s * 0.3}M${x + s * 0.06} ${y - s * 2.4}L${x - s * 0.9} ${y - s * 0.25}M${x + s * 0.02} ${y - s * 0.7}L${x + s * 0.8} ${y - s * 0.9}`,
        hull,
        2.5,
      ),
      p.lit(
        `M${x - s} ${y - s * 0.36}Q${x} ${y - s * 0.08} ${x + s * 1.1} ${y - s * 0.46}Q${x + s * 0.9} ${y + s * 0.12} ${x + s * 0.62} ${y + s * 0.14}H${x - s * 0.66}Q${x - s * 0.92} ${y + s * 0.06} ${x - s} ${y - s * 0.36}Z`,
        hull,
        mix(hull, 'mist', 0.4),
        2,
        4,
      ),
      p.lit(
        `M${x - s * 0.5} ${y - s * 0.2}V${y - s * 0.66}H${x + s * 0.02}V${y - s * 0.14}Z`,
        mix(hull, 'slate', 0.25),
        mix(hull, 'mist', 0.4),
        2,
        3,
      ),
      p.rect(x - s * 0.36, y - s * 0.56, s * 0.22, s * 0.16, 'amber'),
      p.glow(x - s * 0.25, y - s * 0.48, s * 0.8, 'amber', 0.5),
    ].join('');
  // Takes the foot of the post in x, y, while h reaches up to the lantern. The lantern size s is
  // 5.5% of h, so the post of 900 gets a lantern about 94 wide and reads as much closer than the
  // one of 470.
  const lampPost = (x: number, y: number, h: number, tone: string) => {
    const s = h * 0.055;
    const top = y - h;
    return [
      p.glow(x, top, h * 0.62, 'amber', 0.5),
      p.glow(x, top, h * 0.22, 'cream', 0.75),
      p.lit(
        `M${x - s * 0.28} ${top + s * 1.2}H${x + s * 0.28}L${x + s * 0.36} ${y - h * 0.16}Q${x + s} ${y - h * 0.13} ${x + s * 0.9} ${y}H${x - s * 0.9}Q${x - s} ${y - h * 0.13} ${x - s * 0.36} ${y - h * 0.16}Z`,
        tone,
        mix(tone, 'amber', 0.5),
        2,
        2,
      ),
      p.line(`M${x - s * 1.5} ${top + s * 2.6}H${x + s * 1.5}`, tone, s * 0.26),
      p.path(
        p.poly([
          [x - s * 0.55, top + s * 1.2],
          [x - s * 0.95, top - s],
          [x + s * 0.95, top - s],
          [x + s * 0.55, top + s * 1.2],
        ]),
        p.radial([0.5, 0.5, 0.6], '#fff6e0 0', 'cream 45', 'amber 100'),
      ),
      p.path(
        `M${x - s * 1.15} ${top - s}Q${x} ${top - s * 1.5} ${x} ${top - s * 2.3}Q${x} ${top - s * 1.5} ${x + s * 1.15} ${top - s}Z`,
        tone,
      ),
    ].join('');
  };
  // The houses and boats are kept as strings because near and boats are used twice, once painted
  // and once in the reflection. Calling row again for the mirror image would draw different
  // houses. The far row is left out of the reflection.
  const far = [row(760, 7, 92, '#7f92ad', 120, 900), row(840, 7, 110, '#657a9a', 60, 960)].join('');
  const near = row(960, 7, 140, '#43567c', -60, 1000);
  const boats = boat(300, 1030, 92, '#33406a') + boat(640, 1000, 62, '#4a5c84');
  // The reflection goes over the water but under the boats, so the hulls stay solid. The two amber
  // shimmers share their x values, 860 and 210, with the lamp posts and have to move along with
  // them.
  return [
    p.wash(p.down('#26335c 0', '#44587f 20', '#7d92ad 38', '#b3c1cf 50', '#8ea2b8 58')),
    p.glow(760, 250, 420, 'mist', 0.75),
    p.oval(760, 250, 62, 62, 'cream', 'opacity=".75"'),
    p.path(
      p.ridge(
        [
          [-20, 640],
          [160, 560],
          [340, 470],
          [520, 440],
          [700, 500],
          [900, 590],
          [1100, 640],
        ],
        1000,
      ),
      p.down('#8296b0', '#a9b8c8'),
    ),
    far,
    p.fog(600, 360, 'mist', 0.8),
    near,
    p.fog(760, 320, 'mist', 0.85, 1.3),
    p.rect(0, 960, 1080, 260, p.down('#8ea3b8', '#4d6288 60', '#35436c')),
    p.reflect(968, 220, 0.6, near + boats),
    boats,
    p.fog(880, 240, 'mist', 0.6, 1.2),
    p.rect(0, quay, 1080, 760, p.down('#46557c 0', '#2b3259 35', '#1b1d40 100')),
    p.times(9, i => {
      // Rows of paving deepen towards the viewer: the first starts at 1192 and is 17 deep, while
      // the ninth runs from about 1775 to 1904. Computing the next start with the same formula
      // keeps the rows adjoining.
      const y = quay + 12 + i ** 1.7 * 17;
      const next = quay + 12 + (i + 1) ** 1.7 * 17;
      const w = 90 + i * 46;
      return p.times(14, k => {
        // Odd rows shift by half a stone so that the joints do not line up. Fourteen stones are
        // enough even for the narrowest row, which at width 90 runs from -90 to 1170.
        const x = (k - 7) * w + 540 + (i % 2) * w * 0.5;
        // The insets leave joints 6 wide between neighbours and 5 between rows. Opacity falls from
        // 0.55 to 0.19 over the nine rows; it would turn negative at index 13, which limits how
        // many rows can be added.
        return p.rect(
          x + 3,
          y + 3,
          w - 6,
          next - y - 5,
          p.pick(['#52618a', '#3e4b76', '#485883', '#39446f']),
          `rx="${6 + i * 2}" opacity="${(0.55 - i * 0.045).toFixed(2)}"`,
        );
      });
    }),
    p.rect(0, quay - 14, 1080, 30, p.down('#8496b2', '#4d5c84')),
    p.shimmer(860, quay + 40, 560, 130, 'amber', 60, 0.5),
    p.shimmer(210, quay + 30, 260, 60, 'amber', 24, 0.5),
    lampPost(210, quay + 22, 470, '#2e375f'),
    lampPost(860, quay + 120, 900, '#1e2147'),
    p.line(p.sag([300, quay - 2], [470, 1020], 30), '#2b3259', 7),
    p.lit(
      `M268 ${quay + 60}V${quay - 16}Q250 ${quay - 50} 300 ${quay - 52}Q350 ${quay - 50} 332 ${quay - 16}V${quay + 60}Z`,
      '#222750',
      '#a9925f',
      4,
      4,
    ),
    p.fog(1120, 420, 'mist', 0.35, 0.9),
    p.finish('#2c8088', 0.18),
  ];
};

const kitchen: Place = p => {
  const wall = p.between([0, 0, 1080, 0], '#2d2a50 0', '#5b4562 30', '#5f4a66 55', '#322b52 100');
  // Eight stones to a row make ten rows, 112 apart and 98 tall, with odd rows shifted by 70 like
  // brickwork. The lowest ends at about 1182, above the floor edge at 1226.
  const stones = p.times(80, i => {
    const row = Math.floor(i / 8);
    const x = (i % 8) * 150 - 60 + (row % 2) * 70 + p.rnd(-14, 14);
    return p.rect(
      x,
      70 + row * 112 + p.rnd(-6, 6),
      p.rnd(110, 150),
      98,
      p.pick(['#8a6a7c', '#2c2549', '#6d5470']),
      `rx="26" opacity="${p.rnd(0.08, 0.26).toFixed(2)}"`,
    );
  });
  // Here y is the point the pot hangs from, so the body extends downwards to about y + s * 1.7.
  // The cord runs 0.05 of s into the neck to avoid a gap, and the neck covers that piece.
  const pot = (x: number, y: number, s: number, colour: string) =>
    p.line(`M${x} ${y}v${s * 0.55}`, 'ink', 5) +
    p.lit(
      `M${x - s * 0.08} ${y + s * 0.5}h${s * 0.16}v${s * 0.5}Q${x + s * 0.56} ${y + s * 1.05} ${x + s * 0.5} ${y + s * 1.5}Q${x} ${y + s * 1.9} ${x - s * 0.5} ${y + s * 1.5}Q${x - s * 0.56} ${y + s * 1.05} ${x - s * 0.08} ${y + s}Z`,
      p.across(colour, mix(colour, 'ink', 0.6)),
      'amber',
      4,
      4,
    );
  // Unlike a pot, a cup stands on y and rises 0.85 of s, so y should be the top of whatever
  // carries it, such as 560 for the lower shelf. The handle goes first so that the body covers its
  // inner ends.
  const cup = (x: number, y: number, s: number, colour: string) =>
    p.line(`M${x + s * 0.45} ${y - s * 0.6}q${s * 0.42} 0 ${s * 0.1} ${s * 0.42}`, colour, s * 0.12) +
    p.lit(
      `M${x - s * 0.5} ${y - s * 0.85}h${s}l${-s * 0.12} ${s * 0.85}h${-s * 0.76}Z`,
      p.across(colour, mix(colour, 'plum', 0.6)),
      'cream',
      3,
      3,
    );
  // The view in the window is painted larger than the opening and cut by the clip path, so the sky
  // and water need no exact edges. The bars and sill follow outside that group because they must
  // not be clipped. At the stove, glows come before the fire opening and the grate bars after it.
  // The firelight over the floor uses screen blending, which can only lighten, and so it has to
  // precede the final darkening.
  return [
    p.wash(wall),
    p.group({ filter: p.rough(14) }, stones),
    // The window lies deep in the tower's wall.
    p.path('M590 760V420Q590 250 750 250Q910 250 910 420V760Z', p.across('#7d5f74', '#3a2f55')),
    p.group(
      { clip: p.clip('M636 720V430Q636 300 756 300Q876 300 876 430V720Z') },
      p.rect(600, 280, 300, 460, p.down('#223160', '#51678f 50', '#9db0c0 72')),
      p.stars(26, 630, 300, 250, 200),
      p.rect(600, 610, 300, 130, p.down('#7890a8', '#2a3f68')),
      p.shimmer(720, 616, 90, 50, 'cream', 18, 0.7),
      p.glow(720, 410, 160, 'mist', 0.6),
      p.oval(720, 410, 25, 25, 'cream'),
      p.fog(520, 200, 'mist', 0.7, 1.5),
    ),
    p.line('M756 300V720M636 500H876M636 610H876', '#3a2b48', 12),
    p.path('M560 750H940V790Q750 806 560 790Z', p.down('#b98a74', '#5d4258')),
    cup(850, 752, 54, '#7aa39c'),
    p.tuft(655, 700, 120, 11, ['#55785a', '#3f5f58', '#7b9a6a'], 60),
    p.lit('M620 694H692L680 754H632Z', '#a65e54', 'amber', 3, 3),
    // Shelf and hanging pots.
    p.line('M-10 250H470', '#2a1f3b', 14),
    p.line('M-10 246H470', '#c58a62', 3, 'opacity=".7"'),
    pot(96, 256, 84, '#b06a4c'),
    pot(214, 256, 66, '#7c5a6e'),
    pot(318, 256, 92, '#c07a4e'),
    pot(426, 256, 58, '#7b6a80'),
    p.path('M120 560H470V586H120Z', p.down('#a9745e', '#4a3450')),
    cup(170, 560, 56, '#c7a995'),
    cup(250, 560, 50, '#6d9a98'),
    cup(325, 560, 56, '#c97b62'),
    p.lit('M392 560V488Q392 474 410 470V452H436V470Q454 474 454 488V560Z', '#5b8286', 'cream', 3, 3),
    // Stove with its fire.
    p.lit('M150 760V-10H212V760Z', p.across('#3a2d4c', '#1b1630'), '#a86a5c', 5, 0),
    p.rect(140, 640, 82, 18, '#2a2040', 'rx="4"'),
    p.lit(
      'M20 1240V800Q20 764 60 764H320Q360 764 360 800V1240Z',
      p.across('#3b2d4d', '#1d1733'),
      '#c77a58',
      5,
      5,
    ),
    p.rect(-6, 746, 392, 30, p.down('#6a4a5c', '#2a1f3d'), 'rx="10"'),
    p.lit('M206 746Q190 660 220 652H318Q350 660 332 746Z', p.across('#4f7f84', '#1f4456'), 'cream', 4, 4),
    p.line('M220 650Q270 590 320 650', '#2a2040', 8),
    p.line('M332 690Q372 676 376 640', '#2f5f6a', 14),
    p.steam(376, 630, 240, 'cream', 0.4),
    p.glow(190, 950, 520, 'coral', 0.55),
    p.glow(190, 960, 240, 'amber', 0.8),
    p.path(
      'M84 1050V900Q84 872 112 872H268Q296 872 296 900V1050Z',
      p.radial([0.5, 0.85, 0.8], '#fff0cc 0', 'amber 30', 'coral 62', '#8e3a4c 100'),
    ),
    p.line('M124 876V1050M162 876V1050M200 876V1050M238 876V1050M272 876V1050', '#2a1d35', 11),
    p.line('M84 1050V900Q84 872 112 872H268Q296 872 296 900V1050Z', '#2a1d35', 12),
    // Floor.
    p.rect(0, 1240, 1080, 700, '#3b2c48'),
    p.boards([520, 640], 1240, 1960, 24, ['#4d3850', '#46334c', '#54405a', '#402e49'], '#241a36'),
    p.wash(
      p.around([200, 1260, 640], 'coral 0 .55', 'coral 50 .18', 'coral 100 0'),
      'style="mix-blend-mode:screen"',
    ),
    p.wash(p.between([0, 1200, 0, 1920], 'ink 0 0', 'ink 100 .7')),
    p.rect(0, 1226, 1080, 22, '#2b2140'),
    shipLamp(p, 560, 250, 38, 260),
    p.finish('#f08a6c', 0.18, 0.5),
  ];
};

const lamp: Place = p => {
  // The centre of the lens, shared by rings, prisms, beams and glows. The pedestal foot, glazing
  // bars and floor use fixed numbers, so shifting this point moves the light but not the room
  // around it.
  const [cx, cy] = [540, 640];
  // Even rings are greenish and odd ones cream, each thinner and fainter than the one inside it.
  // The calls use indexes 0 to 6, which gives radii from 46 to 190 and opacity from 0.85 down to
  // 0.52.
  const ring = (rx: number, ry: number, i: number) =>
    p.oval(
      cx,
      cy,
      rx,
      ry,
      'none',
      `stroke="${i % 2 ? '#fff3d6' : '#9fc9c4'}" stroke-width="${9 - i * 0.4}" opacity="${(0.85 - i * 0.055).toFixed(2)}"`,
    );
  // Used twice, as the glass fill and again as a dark outline after the rings and prisms. The
  // sides bulge to 210 from the centre, halfway between the corner at 150 and the control point at
  // 270, so the outer ring of 190 fits inside.
  const lens = `M${cx - 150} ${cy - 330}Q${cx - 270} ${cy} ${cx - 150} ${cy + 330}H${cx + 150}Q${cx + 270} ${cy} ${cx + 150} ${cy - 330}Z`;
  // Four curved bars above the centre and four below, with side flipping both position and bend.
  // The first starts 205 from the centre, just clear of the outer ring, and the ends of the last
  // reach 307 + 22 = 329, level with the end of the glass at 330. They shorten by 13 a side to
  // follow its narrowing shape.
  const prisms = [-1, 1].flatMap(side =>
    [0, 1, 2, 3].map(i => {
      const y = cy + side * (205 + i * 34);
      const w = 196 - i * 13;
      return p.path(
        `M${cx - w} ${y}Q${cx} ${y + side * 26} ${cx + w} ${y}L${cx + w - 6} ${y + side * 22}Q${cx} ${y + side * 50} ${cx - w + 6} ${y + side * 22}Z`,
        p.across('#6fa3a8 0 .6', 'cream 35 .95', 'amber 60 .9', '#58808c 100 .6'),
      );
    }),
  );
  // The beams come before the glazing bars, which therefore stand dark against the light. The
  // cream glow at the centre is painted after the lens parts so that it bleaches them.
  return [
    p.wash(p.down('#120f2c 0', '#1f2450 25', '#36467a 45', '#5e7798 58')),
    p.stars(240, 0, 0, 1080, 900),
    p.group(
      { blur: 26, blend: 'screen', alpha: 0.3 },
      p.path('M-100 500Q400 300 1180 -40L1180 120Q500 420 -100 660Z', 'mauve'),
    ),
    p.rect(0, 960, 1080, 400, p.down('#55709a', '#1f2e5a 40', '#14183c')),
    p.path(
      p.ridge(
        [
          [-20, 965],
          [120, 930],
          [260, 945],
          [380, 965],
        ],
        970,
      ),
      '#2a3766',
    ),
    p.times(8, () => p.rect(p.rnd(40, 330), p.rnd(948, 960), 4, 5, 'amber')),
    p.fog(860, 240, 'mist', 0.6),
    p.beam([cx, cy], [-700, cy - 330], [-700, cy + 130], 'cream', 0.95, 22),
    p.beam([cx, cy], [1780, cy - 130], [1780, cy + 330], 'cream', 0.95, 22),
    // Glazing bars of the lantern room.
    ...[-1, 0, 1, 2, 3, 4].map(
      i =>
        p.line(
          `M${i * 270 - 60} 130L${i * 270 + 210} 1120M${i * 270 + 210} 130L${i * 270 - 60} 1120`,
          '#1a1737',
          15,
        ) + p.line(`M${i * 270 - 65} 130L${i * 270 + 205} 1120`, '#c99a76', 3, 'opacity=".55"'),
    ),
    p.path('M-20 -20H1100V110Q540 210 -20 110Z', p.down('ink', '#2b2347')),
    p.line('M-20 110Q540 210 1100 110', '#d9a67c', 6, 'opacity=".7"'),
    p.glow(cx, cy, 760, 'amber', 0.5),
    // The lens.
    p.lit(
      `M${cx - 190} ${cy + 330}H${cx + 190}L${cx + 150} ${cy + 420}V1340H${cx - 150}V${cy + 420}Z`,
      p.across('#6d4b58 0', '#b07a60 28', '#37284a 75'),
      'cream',
      4,
      3,
    ),
    p.path(
      lens,
      p.radial([0.5, 0.5, 0.62], '#fffaf0 0', 'cream 22', 'amber 55', '#5f8b94 100'),
      'opacity=".92"',
    ),
    ...prisms,
    ...[0, 1, 2, 3, 4, 5, 6].map(i => ring(46 + i * 24, 46 + i * 24, i)),
    p.line(lens, '#3b2b48', 13),
    p.line(`M${cx - 148} ${cy - 326}Q${cx - 266} ${cy} ${cx - 148} ${cy + 326}`, 'amber', 4),
    p.path(
      `M${cx - 180} ${cy - 330}H${cx + 180}Q${cx + 150} ${cy - 410} ${cx} ${cy - 430}Q${cx - 150} ${cy - 410} ${cx - 180} ${cy - 330}Z`,
      p.across('#8a5f5e', '#2e2244 80'),
    ),
    p.glow(cx, cy, 300, 'cream', 1),
    p.rect(-10, 1110, 1100, 34, p.down('#a97a68', '#2c2145')),
    p.rect(-10, 1144, 1100, 800, p.down('#2f2850', 'ink')),
    p.path(
      `M${cx - 260} 1344Q${cx} 1290 ${cx + 260} 1344V1400Q${cx} 1450 ${cx - 260} 1400Z`,
      p.across('#7d5458', '#2a2043 80'),
    ),
    p.boards([540, 980], 1400, 1960, 34, ['#2f2850', '#352c56', '#2a2449'], '#17132b'),
    p.wash(p.around([540, 1380, 620], 'amber 0 .4', 'amber 100 0'), 'style="mix-blend-mode:screen"'),
    p.wash(p.between([0, 1380, 0, 1920], 'ink 0 0', 'ink 100 .7')),
    p.finish('#f6b35e', 0.12, 0.45),
  ];
};

const cave: Place = p => {
  // Fills an oversized rectangle and uses the even-odd rule to turn the closed curve into a hole
  // through which earlier layers show. The margin around the frame keeps the roughened outer
  // border out of sight. A hole may run beyond the rectangle, as the last one does at y 2400; the
  // rule then fills the part outside, but that lies below the frame.
  const rock = (inner: Point[], fill: string) =>
    p.group(
      { filter: p.rough(40, 0.012) },
      p.path(`M-80 -80H1160V2000H-80Z${p.curve(inner, true)}`, fill, 'fill-rule="evenodd"'),
    );
  // Hangs tapering points at random places across the width. The wide root is 60 above y and the
  // tip h below it, so size 210 gives lengths from 84 to 294.
  const drops = (y: number, count: number, fill: string, size: number) =>
    p.times(count, () => {
      const x = p.rnd(0, 1080);
      const h = size * p.rnd(0.4, 1.4);
      const w = h * 0.16;
      return p.path(
        `M${x - w} ${y - 60}Q${x - w * 0.2} ${y + h * 0.4} ${x} ${y + h}Q${x + w * 0.2} ${y + h * 0.4} ${x + w} ${y - 60}Z`,
        fill,
      );
    });
  // The opening in the farthest rock layer. Its two lowest points, at 1010, are pushed down to
  // 1070 when used, which lets the distant water show further down while the arch above keeps its
  // shape.
  const mouth: Point[] = [
    [430, 1010],
    [400, 760],
    [470, 520],
    [620, 400],
    [780, 440],
    [880, 620],
    [900, 840],
    [870, 1010],
  ];
  // Each rock layer is nearer, darker and has a wider hole than the one before, so a rim of every
  // layer stays visible: the holes start at x 400, 290, 120 and 10. The pool from 1090 covers the
  // feet of the first two, while the last two come after it and have holes reaching beyond 2000,
  // so that they frame the water instead of hiding it.
  return [
    p.wash(p.down('#a9d8cb 20', '#d9ecd9 40', '#f4ecd0 50', '#7fc0b6 53')),
    p.glow(660, 800, 420, 'cream', 0.9),
    p.path(
      p.ridge(
        [
          [380, 970],
          [520, 930],
          [600, 925],
          [680, 960],
        ],
        980,
      ),
      '#8dbdb6',
    ),
    p.rect(0, 965, 1080, 900, p.down('#bfe3d2 0', '#5fb0a8 12', '#2c8088 30', '#12414d 62', '#0f2238 100')),
    rock(
      mouth.map(([x, y]): Point => [x, y + (y > 1000 ? 60 : 0)]),
      p.between([300, 0, 1000, 0], '#4f9a98 0', '#2c6f7c 100'),
    ),
    rock(
      [
        [330, 1110],
        [290, 820],
        [330, 520],
        [520, 300],
        [800, 280],
        [960, 480],
        [1000, 800],
        [960, 1110],
      ],
      p.between([200, 0, 1100, 0], '#246a76 0', '#1b4f62 100'),
    ),
    drops(330, 13, '#1b4a5c', 150),
    p.rect(0, 1090, 1080, 900, p.down('#4fa39e 0', '#226a76 18', '#12414d 45', '#101f38 100')),
    p.group({ blur: 2 }, p.shimmer(650, 1095, 620, 330, '#d6f2df', 120, 0.75)),
    p.shimmer(650, 1095, 300, 150, 'cream', 50, 0.8),
    p.beam([700, 380], [120, 1300], [430, 1350], 'cream', 0.45, 26),
    p.beam([720, 380], [480, 1400], [700, 1420], 'cream', 0.4, 24),
    rock(
      [
        [190, 1420],
        [120, 1000],
        [190, 560],
        [330, 250],
        [640, 130],
        [920, 190],
        [1010, 480],
        [1130, 1000],
        [1060, 1420],
        [640, 2200],
      ],
      p.between([0, 0, 1080, 0], '#17465a 0', '#123247 60', '#0f2238 100'),
    ),
    drops(200, 9, '#123449', 210),
    rock(
      [
        [60, 1500],
        [10, 900],
        [60, 420],
        [240, 120],
        [600, 20],
        [980, 80],
        [1090, 500],
        [1180, 1000],
        [1180, 1500],
        [700, 2400],
      ],
      '#14172f',
    ),
    p.times(40, () => {
      // The range starts below the pool's edge at 1090, so the glints stay on water, even behind
      // the boat that is painted afterwards.
      const x = p.rnd(40, 1040);
      const y = p.rnd(1120, 1700);
      return p.glow(x, y, p.rnd(8, 26), 'glass', 0.8);
    }),
    shipLamp(p, 232, 520, 36, 330),
    // A rowing boat waits on the water.
    p.group({ blur: 3, alpha: 0.6 }, p.oval(600, 1222, 190, 18, '#0f2a3c')),
    p.lit(
      'M420 1140Q600 1200 800 1130Q770 1222 700 1226H500Q440 1216 420 1140Z',
      p.down('#2b5563', '#14243c'),
      'cream',
      3,
      5,
    ),
    p.line('M560 1150L760 1290', '#14243c', 9),
    p.wash(p.between([0, 1350, 0, 1920], 'ink 0 0', 'ink 100 .75')),
    p.finish('#8fcfc0', 0.14, 0.5),
  ];
};

const chapel: Place = p => {
  // The waterline. Walls and piers go down to 4 below it and the water painted over them starts
  // exactly here, so no gap shows at their feet.
  const water = 1090;
  // Outlines a pointed arch as a closed path: straight sides up to half * 1.5 below the tip, then
  // two curves that meet there. The bottom must lie lower than that shoulder; for the large window
  // it is 380 + 225 = 605 against 930.
  const arch = (cx: number, half: number, top: number, bottom: number) =>
    `M${cx - half} ${bottom}V${top + half * 1.5}Q${cx - half} ${top + half * 0.55} ${cx} ${top}Q${cx + half} ${top + half * 0.55} ${cx + half} ${top + half * 1.5}V${bottom}Z`;
  // The holes are joined to the wall outline in one path, so the even-odd rule leaves them open to
  // the sky and sun. The shape is painted in the rim colour and again 5 right and down in the
  // fill, which leaves a lit strip on edges that face left or up. Both sit in one roughened group,
  // so the strip follows the ragged edge.
  const wallWith = (holes: string[], top: Point[], fill: string, rim: string) => {
    const d = `${p.ridge(top, water + 4)}${holes.join('')}`;
    return p.group(
      { filter: p.rough(10, 0.03) },
      p.path(d, rim, 'fill-rule="evenodd"'),
      p.group({ move: 'translate(5 5)' }, p.path(d, fill, 'fill-rule="evenodd"')),
    );
  };
  const back = wallWith(
    [arch(540, 150, 380, 930), arch(300, 62, 640, 940), arch(780, 62, 640, 940)],
    [
      [170, 700],
      [230, 600],
      [330, 520],
      [430, 350],
      [540, 210],
      [640, 330],
      [700, 400],
      [790, 560],
      [880, 640],
      [910, 760],
    ],
    p.down('#a9799a', '#c98f98'),
    'cream',
  );
  // Drawn to fit the large window by hand: 540 and 150 repeat its centre and half width, and 930
  // its sill. Changing that arch means changing these lines too.
  const tracery = [
    p.line(`M540 400V930M${540 - 75} 560V930M${540 + 75} 560V930`, '#a9799a', 12),
    p.line(`M${540 - 150} 640Q${540 - 75} 470 540 640Q${540 + 75} 470 ${540 + 150} 640`, '#a9799a', 12),
    p.oval(540, 520, 52, 52, 'none', 'stroke="#a9799a" stroke-width="12"'),
    p.line('M540 468V572M488 520H592', '#a9799a', 7),
  ].join('');
  // A pillar with a capital wider by 0.2 of w on each side and the stump of a broken arch. With
  // side 1 the stump leans right, with -1 left, and it ends w * 3.6 from the pillar's middle. For
  // the near pair that gives 100 + 432 = 532 and 980 - 432 = 548, so the stumps almost meet over
  // the centre.
  const pier = (x: number, w: number, top: number, fill: string, rim: string, side: number) =>
    p.group(
      { filter: p.rough(8, 0.03) },
      p.lit(
        `M${x} ${water + 4}V${top + 60}L${x - w * 0.2} ${top + 30}V${top}H${x + w * 1.2}V${top + 30}L${x + w} ${top + 60}V${water + 4}Z`,
        fill,
        rim,
        5,
        4,
      ),
      p.path(
        `M${x + (side > 0 ? 0 : w)} ${top}Q${x + w / 2 + side * w * 1.6} ${top - w * 3} ${x + w / 2 + side * w * 3.6} ${top - w * 3.7}L${x + w / 2 + side * w * 3.4} ${top - w * 4.3}Q${x + side * w * 0.8} ${top - w * 3.4} ${x + (side > 0 ? -w * 0.2 : w * 1.2)} ${top}Z`,
        fill,
      ),
    );
  const piers = [
    pier(232, 52, 640, p.across('#8a5f88', '#6a4a7c'), '#f8c9a0', 1),
    pier(796, 52, 640, p.across('#8a5f88', '#5f4476'), '#f8c9a0', -1),
  ].join('');
  const near =
    pier(40, 120, 560, p.across('#553c6c', '#33284f'), '#f0a98c', 1) +
    pier(920, 120, 560, p.across('#553c6c', '#2b2347'), '#f0a98c', -1);
  const sky = p.rect(
    0,
    0,
    1080,
    water + 4,
    p.down('#6a5c92 0', '#b37f9c 26', '#ec9f8f 50', '#f9c990 74', '#fdebcb 92'),
  );
  const sun = p.glow(540, 800, 560, 'cream', 1) + p.oval(540, 800, 66, 66, '#fffaf0');
  // The picture that the water mirrors, joined in the same back to front order as the scene.
  // Stars, clouds, fog, beams and gulls are not in it, so a new layer is reflected only if it is
  // added here as well.
  const everything = sky + sun + back + tracery + piers + near;
  const gull = (x: number, y: number, s: number) =>
    p.line(
      `M${x - s} ${y - s * 0.3}Q${x - s * 0.4} ${y - s * 0.6} ${x} ${y}Q${x + s * 0.4} ${y - s * 0.6} ${x + s} ${y - s * 0.2}`,
      '#5b4676',
      s * 0.14,
    );
  // The beams aim at y 1500, but the water comes later and covers them from 1090 down. The
  // reflection must follow the water for the same reason, with shimmer and ripples on top.
  return [
    sky,
    p.stars(30, 0, 0, 1080, 260),
    p.clouds(16, 7, { x: [0, 1080], y: [140, 640], w: [120, 320], h: [5, 15] }, 'cream', () =>
      p.rnd(0.1, 0.4),
    ),
    sun,
    back,
    tracery,
    p.fog(760, 380, 'cream', 0.7),
    piers,
    p.beam([540, 800], [120, 1500], [360, 1500], 'cream', 0.4, 22),
    p.beam([540, 800], [720, 1500], [960, 1500], 'cream', 0.4, 22),
    near,
    gull(420, 300, 34),
    gull(690, 230, 24),
    gull(760, 290, 18),
    p.rect(0, water, 1080, 900, p.down('#f2b48f 0', '#b57a92 14', '#664a7c 42', '#2a2350 85')),
    p.reflect(water, 640, 0.62, everything),
    p.shimmer(540, water + 8, 560, 150, 'cream', 80, 0.85),
    p.times(30, () => {
      const k = p.rnd() ** 1.4;
      return p.oval(
        p.rnd(-40, 1120),
        water + 12 + k * 700,
        40 + k * 150,
        1.5 + k * 4,
        p.pick(['#f9c990', '#6a4a7c', '#8a5f88']),
        'opacity=".28"',
      );
    }),
    p.wash(p.between([0, 1300, 0, 1920], 'indigo 0 0', 'ink 100 .7')),
    p.finish('#d0617c', 0.14, 0.35),
  ];
};

/**
 * Maps a scene name to its function, which draws nothing until it is called with a painter. The
 * keys are typed as plain strings, so the compiler does not catch a misspelt name at a lookup.
 */
export const marrow: Record<string, Place> = {
  marrow_ferry: ferry,
  marrow_harbour: harbour,
  marrow_kitchen: kitchen,
  marrow_lamp: lamp,
  marrow_cave: cave,
  marrow_chapel: chapel,
};
