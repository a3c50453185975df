/*
 * Paints six interior scenes, each a function that takes a painter and returns an ordered array of
 * SVG fragments. Later entries cover earlier ones, so an array runs from the backdrop through
 * distant shapes to the foreground and ends with a dark wash over the lower part and a finishing
 * pass. Five scenes share the same starfield and planet for the view outside, mostly clipped to a
 * window. Coordinates are absolute, on a canvas about 1080 wide and 1920 high, and big shapes
 * overshoot the edges. The two corridor scenes divide sizes by a depth d, so a larger d means
 * farther away and smaller.
 */
import { Alley } from '../alley';
import { mix, type Painter, type Place, type Point } from '../painter';

/** The night side of a planet below a thin line of air. */
function planet(p: Painter, cx: number, cy: number, r: number, cities: number): string {
  // Two half-circle arcs, from the left point over the top to the right and back underneath,
  // because a single SVG arc whose start and end coincide draws nothing. The same string serves as
  // the filled disc and as the clip for what lies on it.
  const disc = `M${cx - r} ${cy}A${r} ${r} 0 1 1 ${cx + r} ${cy}A${r} ${r} 0 1 1 ${cx - r} ${cy}Z`;
  const lights = p.times(cities, () => {
    // Since y grows downwards, angles from -2.5 to -0.6 radians lie above the centre, so the
    // cities gather on the upper part of the disc. The distance stops at 0.95 r, which keeps each
    // cluster's centre inside the edge; with r = 330 it runs from 181.5 to 313.5.
    const [a, d] = [p.rnd(-2.5, -0.6), r * p.rnd(0.55, 0.95)];
    const [x, y] = [cx + Math.cos(a) * d, cy + Math.sin(a) * d];
    // Cubing a draw between -1 and 1 keeps its sign but pulls it towards zero, so the dots crowd
    // around the city's centre. With r = 330 a draw of 0.5 becomes 0.125 and shifts a dot about
    // 4.5 units sideways, while a draw of 1 shifts it 36.3. The smaller vertical factor flattens
    // the cluster.
    return (
      p.glow(x, y, r * 0.05, 'amber', 0.4) +
      p.times(16, () =>
        p.oval(
          x + p.rnd(-1, 1) ** 3 * r * 0.11,
          y + p.rnd(-1, 1) ** 3 * r * 0.06,
          p.rnd(1, 2.8),
          p.rnd(1, 2.2),
          p.pick(['amber', 'cream', 'coral']),
          `opacity="${p.rnd(0.4, 1).toFixed(2)}"`,
        ),
      )
    );
  });
  // The halo has 1.14 times the disc's radius and comes first, so the disc covers its middle and a
  // rim of 0.14 r remains as air. The clip around the last group is needed because a cloud may be
  // placed 0.9 r sideways and 0.98 r up, which is about 1.33 r from the centre, and city dots can
  // stray over the edge too.
  return [
    p.oval(
      cx,
      cy,
      r * 1.14,
      r * 1.14,
      p.radial([0.5, 0.5, 0.5], 'glass 86 .55', 'teal 91 .25', 'teal 100 0'),
      'style="mix-blend-mode:screen"',
    ),
    p.path(
      disc,
      p.around(
        [cx - r * 0.1, cy - r * 0.1, r * 1.1],
        '#10142f 0',
        '#142247 62',
        '#1c4a68 84',
        '#5fb3b3 91',
        'cream 93',
      ),
    ),
    p.group(
      { clip: p.clip(disc) },
      p.group(
        { blur: 7, alpha: 0.5 },
        p.times(26, () =>
          p.oval(
            cx + p.rnd(-0.9, 0.9) * r,
            cy - r * p.rnd(0.45, 0.98),
            r * p.rnd(0.05, 0.26),
            r * p.rnd(0.006, 0.02),
            p.pick(['slate', 'teal', 'mist']),
            'opacity=".5"',
          ),
        ),
      ),
      lights,
    ),
  ].join('');
}

/**
 * Backdrop for the view outside: a gradient over the whole canvas, a blurred diagonal band and 260
 * stars in the top 1400 units. As it fills the canvas, it has to come first in a scene, or sit
 * inside a clipped group as the windows do; anywhere else it would paint over what is already
 * there.
 */
const space = (p: Painter) =>
  p.wash(p.down('#0f0e26', '#171a3e 50', '#12263f')) +
  p.group(
    { blur: 60, blend: 'screen', alpha: 0.5 },
    p.path('M-100 900Q300 500 1200 60L1200 380Q600 640 -100 1200Z', p.across('#2c3a6e', '#5a3b6e')),
  ) +
  p.stars(260, 0, 0, 1080, 1400);

/**
 * Fakes text on a screen with five bars of random length. They start at 0.16 h and follow every
 * 0.16 h, so the last one ends at 0.85 h, and a bar reaches at most 0.08 + 0.8 = 0.88 of the
 * width. The bars therefore stay inside the rectangle passed in without a clip.
 */
const screenLines = (p: Painter, x: number, y: number, w: number, h: number, colour: string) =>
  p.times(5, i =>
    p.rect(
      x + w * 0.08,
      y + h * (0.16 + i * 0.16),
      w * p.rnd(0.2, 0.8),
      h * 0.05,
      colour,
      'opacity=".75" rx="2"',
    ),
  );

const greenhouse: Place = p => {
  const ring = new Alley(p, [540, 720], 560);
  // Raises distant sections so that the corridor seems to curve upwards. The shift is zero at d =
  // 1 and -184.8 at d = 5.4, which puts the middle of the farthest arch at y 535.2 instead of 720.
  // Arches, beds and lamps must use the same bend for the same depth or they drift apart.
  const bend = (d: number) => -(d - 1) * 42;
  const greens = ['#3f7a6a', '#55785a', '#2c6668', '#6f9a76', '#2f5f58'];
  const arch = (d: number, w: number) => {
    // Everything scales with 1 / d around the bent centre line. At d = 5.4 the half width is about
    // 111 and the crown stands 137 above y, at d = 1.02 about 588 and 725. The w argument moves
    // only the legs, not the crown's control points, so the negative w of the second call puts the
    // thin highlight just inside the legs.
    const [half, y] = [600 / d, 720 + bend(d)];
    return `M${540 - half - w} ${y + 520 / d}V${y - 180 / d}Q${540 - half} ${y - 720 / d} 540 ${y - 740 / d}Q${540 + half} ${y - 720 / d} ${540 + half + w} ${y - 180 / d}V${y + 520 / d}`;
  };
  // One planting bed beside the path, from depth d back to far. The haze grows by 0.13 per unit of
  // depth and blends the colours into the air: nearly nothing at 1.02, 0.208 at 2.6 and 0.572 at
  // 5.4, with 0.6 as the ceiling.
  const bed = (side: number, d: number, far: number) => {
    const haze = Math.min(0.6, (d - 1) * 0.13);
    // The points taken from ring don't include the bend, so the finished bed is moved as a group.
    // The shift is that of the near end, which keeps a bed straight in itself; the curve comes
    // from the steps between beds.
    const lift = `translate(0 ${bend(d)})`;
    const s = 1 / d;
    const tint = greens.map(g => mix(g, 'glass', haze));
    // The rows go from the far end to the near one so that closer plants overlap those behind. For
    // d = 1.02 and far = 1.2648 they stand at about 1.23, 1.14 and 1.06. Plant sizes use s from
    // the near depth, so the three rows are equally large.
    const rows = [0.85, 0.5, 0.15].map(part => {
      const z = d + (far - d) * part;
      const [x, y] = ring.at(side, z, 270, 110);
      const [x2, y2] = ring.at(side, z, 270, 220);
      return (
        p.tuft(x, y, 330 * s, 12, tint, 62, 0.19) +
        p.tuft(x2, y2, 190 * s, 12, tint, 78, 0.26) +
        p.times(4, () =>
          p.oval(
            x2 + p.rnd(-80, 80) * s,
            y2 - p.rnd(50, 170) * s,
            13 * s,
            14 * s,
            p.pick(['coral', 'rose', 'amber']),
          ),
        )
      );
    });
    // The walls follow the plants so that the side of the bed hides the stems' feet, and the front
    // face comes last because it is nearest to the viewer.
    return p.group(
      { move: lift },
      ...rows,
      p.path(
        ring.wall(side, d, far, 250, 500, 270),
        p.between([0, 800, 0, 1250], mix('#3d5f78', 'glass', haze), mix('#1b2a4c', 'glass', haze * 0.7)),
      ),
      p.path(ring.wall(side, d, far, 250, 268, 272), mix('glass', 'cream', 0.3)),
      p.path(ring.wall(side, d, far, 390, 400, 272), 'coral', 'opacity=".6"'),
      p.path(ring.front(side, d, 250, 500, -100, 270), mix('#22345a', 'glass', haze * 0.8)),
    );
  };
  // A pair of hanging lamps, 250 / d to the left and right of the middle. Each gets its light cone
  // first, then the cord, the tube and a glow, so the tube stays crisp on top of its own beam.
  // Offsets are multiplied by s, which keeps cord, tube and beam joined at any depth.
  const strip = (d: number) => {
    const [y, s] = [720 + bend(d), 1 / d];
    return [-1, 1]
      .map(side => {
        const x = 540 + side * 250 * s;
        return (
          p.beam(
            [x, y - 560 * s],
            [x - 290 * s, y + 330 * s],
            [x + 290 * s, y + 330 * s],
            '#f7b9c4',
            0.3,
            12,
          ) +
          p.line(`M${x} ${y - 720 * s}V${y - 566 * s}`, 'ink', 5 * s) +
          p.rect(x - 92 * s, y - 572 * s, 184 * s, 22 * s, '#ffe6e0', `rx="${8 * s}"`) +
          p.glow(x, y - 560 * s, 260 * s, 'rose', 0.6, 0.5)
        );
      })
      .join('');
  };
  // Must stay sorted from far to near, since there is no depth test and the order of painting
  // alone decides what hides what. Each depth adds an arch, its highlight and two beds that reach
  // back to d * 1.24. Even positions, that is 5.4, 3.4, 1.95 and 1.02, also get lamps, set a
  // little deeper at d * 1.02.
  const depths = [5.4, 4.3, 3.4, 2.6, 1.95, 1.42, 1.02];
  return [
    space(p),
    planet(p, 860, 560, 330, 10),
    p.glow(540, 560, 420, 'glass', 0.55),
    p.path(
      p.poly([
        [500, 560],
        [580, 560],
        [1700, 1940],
        [-620, 1940],
      ]),
      p.between([0, 560, 0, 1920], '#a9d8c8 0', '#4f8f96 18', '#234a68 42', '#171c40 100'),
    ),
    ...depths.flatMap((d, i) => [
      p.line(arch(d, 0), mix('#2b3f66', 'glass', Math.min(0.6, (d - 1) * 0.14)), 46 / d),
      p.line(arch(d, -14 / d), mix('glass', 'cream', 0.4), 5 / d, 'opacity=".7"'),
      bed(-1, d, d * 1.24),
      bed(1, d, d * 1.24),
      i % 2 === 0 ? strip(d * 1.02) : '',
    ]),
    ...[200, 330, 790, 910].map(x =>
      p.times(9, i =>
        p.leaf(
          x + Math.sin(i) * 14,
          60 + i * p.rnd(20, 30),
          p.rnd(50, 80),
          140 + (i % 2) * 80 + p.rnd(-12, 12),
          p.pick(['#1f4a52', '#2a5c58', '#17384a']),
          0.28,
        ),
      ),
    ),
    p.fog(620, 300, 'glass', 0.4, 1.4),
    p.times(5, i => p.line(`M-20 ${1270 + i ** 1.6 * 70}H1100`, '#0f1533', 5, 'opacity=".4"')),
    p.shimmer(540, 1120, 640, 210, 'glass', 60, 0.3),
    p.wash(p.between([0, 1250, 0, 1920], 'ink 0 0', 'ink 100 .6')),
    p.finish('#8fcfc0', 0.14, 0.42),
  ];
};

const bridge: Place = p => {
  // A side console drawn outwards from its inner edge x; side is -1 or 1 and mirrors the outline.
  // The call with 400, 420 and -1 covers 400 down to -20, the one with 680 and 1 covers 680 up to
  // 1100.
  const desk = (x: number, w: number, side: number) => {
    const d = `M${x} 1250L${x + side * 26} 1080Q${x + side * 30} 1056 ${x + side * 60} 1056H${x + side * w}V1540H${x + side * 40}Z`;
    // The screens and keys are laid out from left to right on both sides, so they need the smaller
    // end of the mirrored span. On the left desk that is min(340, 0) = 0, on the right one
    // min(740, 1080) = 740.
    const left = Math.min(x + side * 60, x + side * (w - 20));
    return [
      p.lit(d, p.down('#33497a', '#161b3d 60'), 'glass', 4, 4),
      ...[0, 1].map(i => {
        // The screens are 124 wide and start 150 apart, leaving a gap of 26. On the right desk
        // they begin at 750 and 900. The key grid below has nine columns and two rows, with its
        // last key ending 298 units from left.
        const sx = left + 10 + i * 150;
        return (
          p.glow(sx + 62, 1010, 180, i ? 'glass' : 'amber', 0.35) +
          p.lit(
            `M${sx} 1050V950Q${sx} 938 ${sx + 12} 938H${sx + 112}Q${sx + 124} 938 ${sx + 124} 950V1050Z`,
            p.down('#1f5664', '#143350'),
            'glass',
            3,
            3,
          ) +
          screenLines(p, sx, 940, 124, 106, i ? 'glass' : 'amber')
        );
      }),
      p.times(18, i =>
        p.rect(
          left + 14 + (i % 9) * 33,
          1090 + Math.floor(i / 9) * 34,
          20,
          13,
          p.pick(['glass', 'slate', 'slate', 'amber', 'coral']),
          'rx="4" opacity=".8"',
        ),
      ),
    ].join('');
  };
  // The same outline clips the view and is stroked later as the window frame. The wide stroke lies
  // over the clip's hard edge, so both must keep using one string.
  const frame = 'M-60 940V420Q-60 250 130 220Q540 150 950 220Q1140 250 1140 420V940Q540 1040 -60 940Z';
  // The chair is joined into one string here and placed after both desks, which makes it stand in
  // front of them.
  const chair = [
    p.lit(
      'M430 1330Q400 1090 440 1030Q470 1000 540 1000Q610 1000 640 1030Q680 1090 650 1330Q540 1360 430 1330Z',
      p.across('#3d4b78', '#161838 70'),
      'glass',
      5,
      5,
    ),
    p.lit(
      'M472 1010Q470 944 500 938H580Q610 944 608 1010Q540 1024 472 1010Z',
      p.across('#4a5986', '#1b1e42 70'),
      'glass',
      4,
      4,
    ),
    p.lit(
      'M372 1230Q376 1196 410 1196H440V1250H372ZM640 1196H670Q704 1196 708 1230V1250H640Z',
      '#20244c',
      'glass',
      3,
      3,
    ),
    p.path('M510 1340H570V1450H510Z', '#11122c'),
    p.oval(540, 1460, 150, 24, '#11122c'),
  ].join('');
  // The planet's centre at 1330 with radius 820 puts its top at y 510, so only the upper cap
  // appears in the window, whose lower edge cuts off the rest. The console's large shape starts at
  // 952, after the ribs, and overlaps their lower ends at 1010.
  return [
    p.wash('#171a3c'),
    p.group(
      { clip: p.clip(frame) },
      space(p),
      planet(p, 700, 1330, 820, 34),
      p.glow(208, 480, 150, 'cream', 0.6),
      p.oval(208, 480, 9, 9, '#fffaf0'),
    ),
    // The window's ribs and the ceiling with its instruments.
    ...[180, 420, 660, 900].map(x => {
      // The upper end of a rib sits 10 percent closer to the middle than its foot, which makes the
      // window lean away: the rib at 180 starts at 216 and the one at 900 at 864.
      const top = 540 + (x - 540) * 0.9;
      return (
        p.line(`M${top} 180L${x} 1010`, '#20284f', 22) +
        p.line(`M${top - 9} 180L${x - 9} 1010`, 'glass', 3, 'opacity=".6"')
      );
    }),
    p.line(frame, '#20284f', 40),
    p.line('M-60 440V420Q-60 268 130 238Q540 168 950 238Q1140 268 1140 420', 'glass', 4, 'opacity=".55"'),
    p.path('M-20 -20H1100V230Q540 120 -20 230Z', p.down('#0f1029', '#232a54')),
    ...[220, 380, 540, 700, 860].map((x, i) => {
      // The squared distance from the middle lamp bends the row to match the ceiling's curved
      // edge, giving y values of 146, 125, 118, 125 and 146. The lamp at index 3 is the one in
      // coral.
      const y = 118 + Math.abs(i - 2) ** 2 * 7;
      return (
        p.rect(x - 50, y, 100, 14, i === 3 ? 'coral' : '#dff2ea', 'rx="7"') +
        p.glow(x, y + 8, 190, i === 3 ? 'coral' : 'glass', 0.5, 0.6)
      );
    }),
    p.path('M-20 952Q540 1050 1100 952V1960H-20Z', p.down('#2b3867 0', '#1a1f45 30', '#12122c')),
    p.line('M-20 952Q540 1050 1100 952', 'glass', 5, 'opacity=".6"'),
    p.path(
      'M300 1180Q540 1130 780 1180L1180 1960H-100Z',
      p.between([0, 1150, 0, 1920], '#35487a 0', '#1d2450 40', '#12122c 100'),
    ),
    p.line('M300 1180L-100 1960M780 1180L1180 1960', 'glass', 6, 'opacity=".5"'),
    p.group(
      { blur: 16, blend: 'screen' },
      p.line('M300 1180L-100 1960M780 1180L1180 1960', 'teal', 26, 'opacity=".6"'),
    ),
    desk(400, 420, -1),
    desk(680, 420, 1),
    chair,
    p.wash(p.between([0, 1350, 0, 1920], 'ink 0 0', 'ink 100 .65')),
    p.finish('#2c8088', 0.16, 0.42),
  ];
};

const airlock: Place = p => {
  // Centre of the round door. Rings, bolts, handles and the porthole view are placed relative to
  // it, but the diagonal stripes, the niches and the ends of the lamp beams use fixed numbers and
  // won't follow if it moves.
  const [cx, cy] = [540, 640];
  // A hanging space suit measured in units of s, with y at the shoulders. The helmet reaches 0.66
  // s above y and the boots end 2.7 s below it, so y = 640 and s = 82 span about 586 to 861. The
  // cream helmet goes down first, and the slightly smaller oval over it, shifted 3 to the right,
  // leaves a bright rim on the left.
  const suit = (x: number, y: number, s: number, cloth: string) =>
    [
      p.lit(
        `M${x - s * 0.5} ${y}Q${x - s * 0.86} ${y + s * 0.1} ${x - s * 0.82} ${y + s * 1.5}L${x - s * 0.56} ${y + s * 1.56}L${x - s * 0.48} ${y + s * 0.8}L${x - s * 0.5} ${y + s * 2.7}H${x - s * 0.06}L${x} ${y + s * 1.6}L${x + s * 0.06} ${y + s * 2.7}H${x + s * 0.5}L${x + s * 0.48} ${y + s * 0.8}L${x + s * 0.56} ${y + s * 1.56}L${x + s * 0.82} ${y + s * 1.5}Q${x + s * 0.86} ${y + s * 0.1} ${x + s * 0.5} ${y}Z`,
        p.across(cloth, mix(cloth, 'indigo', 0.65)),
        'cream',
        4,
        4,
      ),
      p.rect(x - s * 0.26, y + s * 0.34, s * 0.52, s * 0.36, mix(cloth, 'ink', 0.6), 'rx="8"'),
      p.rect(x - s * 0.18, y + s * 0.42, s * 0.12, s * 0.08, 'coral'),
      p.rect(x + s * 0.02, y + s * 0.42, s * 0.14, s * 0.08, 'glass'),
      p.line(
        `M${x - s * 0.5} ${y + s * 1.96}H${x - s * 0.06}M${x + s * 0.06} ${y + s * 1.96}H${x + s * 0.5}`,
        'coral',
        s * 0.07,
      ),
      p.oval(x, y - s * 0.26, s * 0.42, s * 0.4, 'cream'),
      p.oval(x + 3, y - s * 0.24, s * 0.41, s * 0.39, p.across(cloth, mix(cloth, 'indigo', 0.6))),
      p.oval(
        x,
        y - s * 0.24,
        s * 0.3,
        s * 0.26,
        p.along([0, 0, 1, 1], '#f0b07c 0', '#7c5a70 26', '#1a2148 60'),
      ),
    ].join('');
  // A filled circle, not an outline: the door's rings appear because smaller circles are stacked
  // on larger ones, so the calls have to go from large to small. Swapping light and dark between a
  // and b makes a step look sunken instead of raised.
  const ring = (r: number, a: string, b: string) => p.oval(cx, cy, r, r, p.along([0, 0, 1, 1], a, b));
  const bolts = p.times(16, i => {
    // Sixteen bolts stand 22.5 degrees apart, and the offset of 0.2 radians, about half a step,
    // keeps them off the horizontal and vertical axes. The first lands near (885, 710). Their
    // radius of 352 is midway between the circles of 392 and 312, so they must be painted between
    // those two.
    const a = (i / 16) * 6.283 + 0.2;
    return (
      p.oval(cx + Math.cos(a) * 352, cy + Math.sin(a) * 352, 13, 13, '#aebfd4') +
      p.oval(cx + Math.cos(a) * 352 + 2, cy + Math.sin(a) * 352 + 3, 11, 11, '#3d4b78')
    );
  });
  // Wall lamp centred on x and y. The two beams in the list below start from the same points as
  // the two calls, so a lamp and its beam have to be moved together.
  const lampAt = (x: number, y: number) =>
    p.glow(x, y, 420, 'amber', 0.7) +
    p.rect(x - 26, y - 44, 52, 88, 'cream', 'rx="20"') +
    p.rect(x - 26, y - 44, 52, 88, p.across('#fff3d6', 'amber'), 'rx="20"') +
    p.line(`M${x - 28} ${y - 16}H${x + 28}M${x - 28} ${y + 16}H${x + 28}`, '#6b4a54', 7);
  return [
    p.wash(p.between([0, 0, 1080, 0], '#253058 0', '#4a5c88 40', '#2c3765 75', '#1a1d42 100')),
    ...[0, 1, 2, 3, 4, 5, 6].map(
      i =>
        p.rect(-20, i * 190 - 40, 1120, 6, '#151838', 'opacity=".55"') +
        p.rect(-20, i * 190 - 34, 1120, 3, 'mist', 'opacity=".16"'),
    ),
    // Niches with the suits.
    ...[-1, 1].map(side => {
      // Left edge of a niche 140 wide. The centres are therefore 198 and 882, the x values
      // repeated by the glows, the suits and the hanging lines, and they mirror each other around
      // 540.
      const x = side < 0 ? 128 : 812;
      return p.lit(
        `M${x} 1230V380Q${x} 340 ${x + 40} 340H${x + 100}Q${x + 140} 340 ${x + 140} 380V1230Z`,
        p.down('#141a3c', '#1d2750'),
        '#7d92b8',
        -3,
        -3,
      );
    }),
    p.glow(198, 420, 260, 'glass', 0.5),
    p.glow(882, 420, 260, 'glass', 0.5),
    suit(198, 640, 82, '#d8d3cf'),
    suit(882, 640, 82, '#d99a74'),
    p.line('M198 380V570M882 380V570', '#7d92b8', 6),
    // The outer door.
    p.glow(cx, cy, 620, 'slate', 0.4),
    ring(408, '#8ea2c0', '#1b2048'),
    ring(392, '#4f6190', '#232a58'),
    bolts,
    ring(312, '#161a3c', '#6d82a8'),
    ring(296, '#6d80a8', '#242c5a'),
    p.group(
      { clip: p.clip(`M${cx - 296} ${cy}A296 296 0 1 1 ${cx + 296} ${cy}A296 296 0 1 1 ${cx - 296} ${cy}Z`) },
      p.times(12, i =>
        p.path(
          p.poly([
            [i * 90 - 40, 1000],
            [i * 90 + 4, 1000],
            [i * 90 + 154, 840],
            [i * 90 + 110, 840],
          ]),
          'amber',
          'opacity=".55"',
        ),
      ),
      p.rect(200, 820, 700, 20, '#1a1e44'),
      p.rect(200, 908, 700, 60, '#303a6c'),
    ),
    ring(190, '#c9d3e6', '#1b2048'),
    ring(176, '#141634', '#3d4b78'),
    p.group(
      { clip: p.clip(`M${cx - 156} ${cy}A156 156 0 1 1 ${cx + 156} ${cy}A156 156 0 1 1 ${cx - 156} ${cy}Z`) },
      space(p),
      planet(p, cx + 90, cy + 330, 330, 12),
      p.path(
        `M${cx - 200} ${cy - 40}L${cx + 20} ${cy - 220}H${cx + 90}L${cx - 200} ${cy + 50}Z`,
        'cream',
        'opacity=".1"',
      ),
    ),
    p.line(`M${cx - 262} ${cy - 40}V${cy + 40}`, '#f0b07c', 20),
    p.line(`M${cx + 262} ${cy - 40}V${cy + 40}`, '#9a5a5c', 20),
    lampAt(cx - 180, 160),
    lampAt(cx + 180, 160),
    p.beam([cx - 180, 160], [60, 1500], [560, 1560], 'amber', 0.35, 26),
    p.beam([cx + 180, 160], [520, 1560], [1020, 1500], 'amber', 0.35, 26),
    p.path('M-20 -20H1100V62H-20Z', p.down('ink', '#20244c')),
    p.line('M-20 34H1100', '#4f6190', 12),
    p.line('M-20 30H1100', 'mist', 3, 'opacity=".5"'),
    // Floor grating.
    p.rect(-20, 1230, 1120, 740, p.down('#333f70', '#171a3c 45', '#12122c')),
    p.rect(-20, 1222, 1120, 12, '#7d92b8'),
    p.times(15, i => {
      // Fans the floor lines out from a vanishing point above the floor. The middle line, i = 7,
      // is vertical, while i = 0 has x = -630 and runs from 36 at the top to -909 at the bottom.
      // The cross lines that follow widen their spacing with a power of i for the same effect.
      const x = (i - 7) * 90;
      return p.line(`M${540 + x * 0.8} 1234L${540 + x * 2.3} 1940`, '#0f1029', 7, 'opacity=".55"');
    }),
    p.times(9, i => p.line(`M-20 ${1250 + i ** 1.7 * 18}H1100`, '#0f1029', 3 + i * 0.7, 'opacity=".5"')),
    p.wash(p.around([540, 1250, 520], 'amber 0 .35', 'amber 100 0'), 'style="mix-blend-mode:screen"'),
    p.wash(p.between([0, 1350, 0, 1920], 'ink 0 0', 'ink 100 .6')),
    p.finish('#f6b35e', 0.1, 0.45),
  ];
};

const quarters: Place = p => {
  // Here y is the bottom of the book and h rises from it, so the four books share y = 800, the top
  // of the shelf. Their x values leave 2 units between neighbours, for example 130 + 34 = 164
  // before the next at 166.
  const book = (x: number, y: number, w: number, h: number, colour: string) =>
    p.lit(`M${x} ${y}V${y - h}H${x + w}V${y}Z`, colour, mix(colour, 'cream', 0.55), 3, 2) +
    p.rect(x + 4, y - h * 0.8, w - 6, 5, 'cream', 'opacity=".5"');
  // Centre and glass radius of the window. The frame is made of filled discs of radius 224, 210
  // and 194, largest first, and the view is clipped to 190, so each disc leaves a visible band
  // around the next.
  const [wx, wy, r] = [700, 500, 190];
  const round = (k: number) =>
    `M${wx - k} ${wy}A${k} ${k} 0 1 1 ${wx + k} ${wy}A${k} ${k} 0 1 1 ${wx - k} ${wy}Z`;
  // Each entry holds x, y, a turn in degrees and a colour. The const assertion keeps them as
  // tuples; without it the destructured values would be a mix of string and number, and the
  // arithmetic on x and y wouldn't compile.
  const photos = [
    [170, 470, -5, 'coral'],
    [268, 500, 4, 'glass'],
    [190, 610, 3, 'amber'],
    [296, 640, -6, 'mauve'],
  ] as const;
  return [
    p.wash(p.between([0, 0, 1080, 0], '#3b3f6e 0', '#66638e 35', '#4a4a7c 65', '#262853 100')),
    ...[0, 1, 2, 3, 4].map(i => {
      // The wall ribs stand 262 apart and lean towards the middle at the top. The shift there is
      // 60 - i * 30, so the first rib moves 60 to the right, the third stays upright and the fifth
      // moves 60 to the left.
      const x = i * 262 - 10;
      return p.path(
        `M${x} 1250V190Q${x} 60 ${x + 60 - i * 30} -20H${x + 88 - i * 30}Q${x + 26} 60 ${x + 26} 190V1250Z`,
        p.across('#8a86ae', '#2b2d5a'),
        'opacity=".5"',
      );
    }),
    p.rect(-20, 180, 1120, 5, '#1e2048', 'opacity=".5"'),
    // The round window above the bunk.
    p.path(round(r + 34), p.along([0, 0, 1, 1], '#b9bad6', '#25264f')),
    p.path(round(r + 20), p.along([0, 0, 1, 1], '#55588a', '#34366a')),
    p.path(round(r + 4), '#14153a'),
    p.group(
      { clip: p.clip(round(r)) },
      space(p),
      planet(p, 830, 760, 300, 12),
      p.path(
        `M${wx - 220} ${wy + 20}L${wx + 60} ${wy - 240}H${wx + 130}L${wx - 220} ${wy + 110}Z`,
        'cream',
        'opacity=".09"',
      ),
    ),
    // Photos on a string, and a shelf.
    p.line(p.sag([120, 428], [400, 452], 16), '#f0d0b0', 3),
    ...photos.map(([x, y, turn, c]) =>
      p.group(
        { move: `rotate(${turn} ${x} ${y})` },
        p.rect(x - 42, y - 44, 84, 100, '#f3e3cf'),
        p.rect(x - 34, y - 36, 68, 66, p.down(mix(c, 'cream', 0.4), c)),
        p.path(
          `M${x - 34} ${y + 30}V${y + 12}Q${x - 10} ${y - 14} ${x + 8} ${y + 8}Q${x + 22} ${y - 4} ${x + 34} ${y + 14}V${y + 30}Z`,
          mix(c, 'indigo', 0.55),
        ),
      ),
    ),
    p.path('M104 800H450V824H104Z', p.down('#d99a7c', '#5a4168')),
    book(130, 800, 34, 128, '#a8505c'),
    book(166, 800, 28, 108, '#2c8088'),
    book(196, 800, 40, 138, '#c98a52'),
    book(238, 800, 26, 116, '#5d6d92'),
    p.tuft(360, 748, 150, 15, ['#55785a', '#6f9a76', '#2c6668'], 78, 0.2),
    p.lit('M316 742H404L390 800H330Z', '#d8cfc8', 'cream', 3, 3),
    p.times(9, i =>
      p.leaf(
        408 + Math.sin(i * 1.7) * 8,
        764 + i * 18,
        34,
        150 + (i % 2) * 70,
        p.pick(['#55785a', '#6f9a76']),
        0.36,
      ),
    ),
    // Bunk with pillow, blanket and reading lamp.
    p.line('M980 760V700Q980 660 940 660H912', '#2b2d5a', 13),
    p.path('M864 700Q868 640 914 640Q944 644 940 700Z', p.across('#e8a878', '#a0585c')),
    p.glow(900, 720, 460, 'amber', 0.7),
    p.glow(902, 702, 120, 'cream', 0.9),
    p.beam([902, 690], [640, 1040], [1100, 1040], 'amber', 0.55, 18),
    p.lit('M440 1250V1060Q440 1030 470 1030H1120V1250Z', p.down('#4b4d80', '#22244e'), '#b9bad6', 4, 4),
    p.path('M470 1036V1000Q472 966 520 968H1120V1036Z', p.down('#f1e0d4', '#b49ab0')),
    p.lit(
      'M800 984Q780 900 850 896Q960 884 1060 900Q1090 930 1070 984Q930 1000 800 984Z',
      p.across('#fdf0dc', '#d9b3a8'),
      '#fffaf0',
      3,
      4,
    ),
    p.path(
      'M460 1110V990Q470 940 540 950Q640 930 760 956Q800 980 790 1060Q780 1130 740 1122Q700 1140 650 1120Q600 1146 540 1122Q500 1130 460 1110Z',
      p.down('#4fa09c', '#1f5a6c'),
    ),
    p.line('M470 1000Q600 960 786 1000M464 1054Q620 1020 790 1050', '#fdebcb', 9, 'opacity=".5"'),
    p.rect(500, 1150, 260, 60, '#2b2d5a', 'rx="10"'),
    p.rect(590, 1170, 80, 12, '#b9bad6', 'rx="6"'),
    p.rect(800, 1150, 260, 60, '#2b2d5a', 'rx="10"'),
    p.rect(890, 1170, 80, 12, '#b9bad6', 'rx="6"'),
    // Ceiling light and floor.
    p.rect(240, 104, 480, 18, '#dff2ea', 'rx="9"'),
    p.glow(480, 114, 520, 'glass', 0.5, 0.5),
    p.rect(-20, 1250, 1120, 720, p.down('#4a4874', '#24244e 40', '#17172f')),
    p.rect(-20, 1242, 1120, 10, '#8a86ae'),
    p.path(
      'M230 1400Q540 1350 850 1400Q960 1470 880 1540Q540 1610 200 1540Q120 1470 230 1400Z',
      p.down('#a8606c', '#5a3558'),
      'opacity=".8"',
    ),
    p.line(
      'M260 1424Q540 1380 820 1424Q900 1470 840 1516Q540 1574 240 1516Q180 1470 260 1424Z',
      'cream',
      6,
      'opacity=".35"',
    ),
    p.wash(p.around([780, 1260, 620], 'amber 0 .32', 'amber 100 0'), 'style="mix-blend-mode:screen"'),
    p.wash(p.between([0, 1400, 0, 1920], 'ink 0 0', 'ink 100 .55')),
    p.finish('#f6b35e', 0.12, 0.4),
  ];
};

const spine: Place = p => {
  const [cx, cy] = [540, 640];
  const shaft = new Alley(p, [cx, cy], 560);
  // Eight corners of the shaft's cross-section, clockwise on screen and stretched by 1.12 in
  // height. The half step puts the first corner at 22.5 degrees, so flat sides face up, down, left
  // and right. Corner k means the same direction at every radius, which lets rings of different
  // depth be joined by index.
  const ngon = (r: number, turn = 0): Point[] =>
    Array.from({ length: 8 }, (_, i): Point => {
      const a = ((i + 0.5) / 8) * Math.PI * 2 + turn;
      return [cx + Math.cos(a) * r, cy + Math.sin(a) * r * 1.12];
    });
  // From far to near, because nearer rings have to cover the edges of the ones behind. Both the
  // neighbour lookup and the lamp rules below work by position in this list, so inserting a depth
  // also changes which rings carry lamps and which one turns coral.
  const depths = [9, 7, 5.4, 4.2, 3.25, 2.5, 1.9, 1.45, 1.1, 0.82, 0.6];
  const rings = depths.map((d, i) => {
    const outer = ngon(900 / d);
    const inner = ngon(760 / d);
    const tone = mix('#1b2148', '#6fc4b8', Math.min(0.7, (d - 0.6) * 0.1));
    // The ring is one path with a hole, which the even-odd fill rule leaves open. The inner
    // corners are copied before reversing because reverse works in place, and the lamps and the
    // edge line still need the original order.
    const d1 = `${p.poly(outer)}${p.poly([...inner].reverse())}`;
    // The wall panels stretch from this ring to the next nearer one. The first runs from radius
    // 100 to about 128.6; the last ring has no successor, so 0.42 stands in as a depth and carries
    // the wall past the canvas.
    const gap = ngon(900 / (depths[i + 1] ?? 0.42));
    const panels = outer.map((a, k) => {
      // The remainder closes the octagon: for k = 7 the neighbour is corner 0.
      const [b, c, e] = [outer[(k + 1) % 8]!, gap[(k + 1) % 8]!, gap[k]!];
      // Shades the eight walls as if lit from one side. The result is lowest for k = 6, the upper
      // right wall, at about 0.18, and highest for k = 3, the left wall, at about 0.45. Panels
      // nearer than depth 5 get extra ink on top, up to 0.22 at d = 0.6.
      const shade = 0.16 + 0.5 * Math.abs(((k + 4.5) % 8) / 8 - 0.35);
      return p.path(
        p.poly([a, b, c, e]),
        mix(mix('#3d5f86', '#8fcfc0', Math.min(0.6, d * 0.06)), 'ink', shade + Math.max(0, 0.25 - d * 0.05)),
      );
    });
    const lamps = inner.map((a, k) => {
      const b = inner[(k + 1) % 8]!;
      const [x, y] = [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2];
      // Lamps sit at the middle of every other inner edge, which are the four diagonal ones. The
      // three farthest rings stay without, and the ring at index 7, depth 1.45, gets coral ones.
      return i > 2 && k % 2 === 0
        ? p.glow(x, y, 150 / d, i === 7 ? 'coral' : 'glass', 0.55) +
            p.oval(x, y, 17 / d, 17 / d, i === 7 ? 'coral' : '#eafff6')
        : '';
    });
    // The panels come first, because the frame and the lamps belong on top of them. The outer part
    // of a panel is then covered by the frame of the next ring.
    return (
      panels.join('') +
      p.path(d1, tone, 'fill-rule="evenodd"') +
      p.line(p.poly(inner), mix(tone, 'cream', 0.55), 5 / d) +
      lamps.join('')
    );
  });
  const pipes = [-1, 1].flatMap(side =>
    [
      [-330, 10, 34, '#c9795c'],
      [-250, 10, 20, '#5d7d9c'],
      [200, 10, 26, '#4f8f96'],
    ].map(
      ([h, out, w, c]) =>
        p.path(
          shaft.wall(side, 0.6, 9, h as number, (h as number) + (w as number) * 2, out as number),
          p.between(
            [cx, 0, side < 0 ? 0 : 1080, 0],
            mix(c as string, 'glass', 0.6),
            mix(c as string, 'ink', 0.45),
          ),
        ) +
        p.path(
          shaft.wall(side, 0.6, 9, h as number, (h as number) + 9, (out as number) + 2),
          'cream',
          'opacity=".4"',
        ),
    ),
  );
  // The farthest ring is split off so that the first glow lies over it but behind the nearer
  // rings, like light at the end of the shaft. The later glows spread over rings and pipes alike.
  return [
    p.wash('#12122c'),
    ...rings.slice(0, 1),
    p.glow(cx, cy, 300, 'cream', 1),
    ...rings.slice(1),
    ...pipes,
    p.glow(cx, cy, 720, 'glass', 0.7),
    p.glow(cx, cy, 260, 'cream', 1),
    p.oval(cx, cy, 40, 44, '#fffdf4'),
    ...[0.4, 1.3, 2.4, 3.5, 4.6, 5.6].map(a =>
      p.beam(
        [cx, cy],
        [cx + Math.cos(a) * 1100, cy + Math.sin(a) * 1100],
        [cx + Math.cos(a + 0.16) * 1100, cy + Math.sin(a + 0.16) * 1100],
        'glass',
        0.35,
        20,
      ),
    ),
    // Catwalk with its rails.
    p.path(
      p.poly([
        [cx - 26, cy + 86],
        [cx + 26, cy + 86],
        [1010, 1960],
        [70, 1960],
      ]),
      p.between([0, 720, 0, 1920], '#8fcfc0 0', '#3d6a84 14', '#232e5c 45', '#15163a 100'),
    ),
    p.times(17, i => {
      // Depth shrinks by a constant factor, so the steps grow apart towards the viewer. The first
      // plank is at d = 7.5 and y of about 715; for i = 15, d is about 0.46 and y about 1862. The
      // width grows with 1 / d too, which keeps the planks in line with the catwalk.
      const d = 7.5 * 0.83 ** i;
      const y = cy + 560 / d;
      const half = (240 / d) * 0.86;
      return p.line(`M${cx - half} ${y}H${cx + half}`, '#10132f', 11 / d, 'opacity=".6"');
    }),
    ...[-1, 1].map(side =>
      [
        ...[5, 3.6, 2.6, 1.9, 1.4, 1.03, 0.76].map(d => {
          // Foot of a railing post. The post rises 270 / d from the 560 used here, and 560 - 270
          // gives the 290 of the top rail, so a new post height needs new rail values as well. The
          // posts come before the rails, which run over them.
          const [x, y] = shaft.at(side, d, 560, 350);
          return (
            p.line(`M${x} ${y}V${y - 270 / d}`, '#141738', 13 / d) +
            p.line(`M${x - 4 / d} ${y}V${y - 270 / d}`, 'glass', 3 / d)
          );
        }),
        p.line(
          `M${shaft.at(side, 8, 290, 350).join(' ')}L${shaft.at(side, 0.5, 290, 350).join(' ')}`,
          '#1b2148',
          12,
        ),
        p.line(
          `M${shaft.at(side, 8, 284, 350).join(' ')}L${shaft.at(side, 0.5, 284, 350).join(' ')}`,
          'glass',
          3,
        ),
        p.line(
          `M${shaft.at(side, 8, 420, 350).join(' ')}L${shaft.at(side, 0.5, 420, 350).join(' ')}`,
          '#1b2148',
          7,
        ),
      ].join(''),
    ),
    p.wash(p.between([0, 1250, 0, 1920], 'ink 0 0', 'ink 100 .65')),
    p.finish('#2c8088', 0.16, 0.5),
  ];
};

const dome: Place = p => {
  const [cx, base] = [540, 1130];
  // Rows of a dome seen from within: each row's nodes stand on an ever narrower arc.
  const node = (row: number, k: number): Point => {
    // Here k goes from 0 on the left to 10 on the right, and t from 0 at the base to 1 at the top.
    // Row 0 spans x -220 to 1300 and bulges 120 upwards in the middle, row 5 spans 340 to 740 and
    // is flat. The exponent makes the sides rise steeply at first and close in faster higher up.
    const t = row / 5;
    const a = Math.PI * (k / 10);
    return [cx - Math.cos(a) * (760 - 560 * t ** 1.6), base - t * 1020 - Math.sin(a) * 120 * (1 - t)];
  };
  const bars: string[] = [];
  for (let row = 0; row < 5; row++) {
    // Nodes take even k on even rows and odd k on odd rows. A step of one to either side therefore
    // meets a node of the row above, and the bars form triangles.
    for (let k = row % 2; k <= 10; k += 2) {
      const from = node(row, k);
      // The bounds drop the bar that would leave the arc at its ends: node 0 has no left-hand bar
      // and node 10 no right-hand one.
      for (const step of [-1, 1])
        if (k + step >= 0 && k + step <= 10)
          bars.push(`M${from.join(' ')}L${node(row + 1, k + step).join(' ')}`);
      if (k + 2 <= 10) bars.push(`M${from.join(' ')}L${node(row, k + 2).join(' ')}`);
    }
  }
  // The bars are joined into a single path and stroked twice, wide and dark, then thin and light
  // with a small shift, for a lit edge. The planet's top lies at y 550 and the gallery floor,
  // painted later, hides it from about 1080 down in the middle.
  return [
    space(p),
    p.stars(220, 0, 0, 1080, 900),
    p.group(
      { blur: 34, blend: 'screen', alpha: 0.75 },
      p.path('M-60 620Q260 120 620 -60H860Q420 260 40 860Z', p.down('#7d5383', '#2c8088')),
      p.path('M120 560Q360 160 640 40L700 70Q440 260 200 640Z', '#c9d3e6', 'opacity=".5"'),
    ),
    planet(p, 660, 1560, 1010, 70),
    p.group(
      { blur: 16, blend: 'screen', alpha: 0.8 },
      p.times(24, i => {
        // Each streak is 34 wide at a spacing of 38, and the blur of the group closes the gaps so
        // that they merge into one curtain. The sine bends its lower edge while i * 5 lifts it to
        // the right: 690 at i = 0, about 595 at i = 7.
        const x = 90 + i * 38;
        const y = 690 - Math.sin(i / 4.2) * 60 - i * 5;
        return p.path(
          `M${x} ${y}L${x + 8} ${y - p.rnd(90, 230)}L${x + 34} ${y - 10}Z`,
          p.down('teal 0 0', 'glass 100 .7'),
        );
      }),
    ),
    p.line(bars.join(''), '#1b2046', 15),
    p.group({ move: 'translate(-5 -4)' }, p.line(bars.join(''), 'glass', 2.5, 'opacity=".55"')),
    ...[0, 1, 2, 3, 4].flatMap(row =>
      [0, 2, 4, 6, 8, 10].map(k => {
        // Uses the same row % 2 shift as the bar loop, so the studs of odd rows land on joints 1,
        // 3, 5, 7 and 9. They follow the bars in the list to cover the spots where the strokes
        // meet.
        const [x, y] = node(row, Math.min(10, k + (row % 2)));
        return p.oval(x, y, 17, 17, '#2b3464') + p.oval(x - 3, y - 3, 7, 7, 'glass');
      }),
    ),
    // The gallery with a telescope and a bench.
    p.path('M-20 1120Q540 1040 1100 1120V1960H-20Z', p.down('#34426f 0', '#1b2046 22', '#111229 80')),
    p.line('M-20 1120Q540 1040 1100 1120', 'glass', 6, 'opacity=".8"'),
    p.group(
      { blur: 20, blend: 'screen' },
      p.line('M-20 1124Q540 1044 1100 1124', 'teal', 40, 'opacity=".8"'),
    ),
    p.line('M848 1060L800 1260M848 1060L900 1262M848 1060V1250', '#12132e', 15),
    p.group(
      { move: 'rotate(-38 848 1040)' },
      p.lit(
        'M730 1012H930V1066H730ZM930 1002H1010V1076H930ZM690 1024H730V1054H690Z',
        p.down('#4f6190', '#1b1f45'),
        'glass',
        3,
        4,
      ),
    ),
    p.lit('M150 1236H440V1262H150Z', p.down('#4f6190', '#20264f'), 'glass', 2, 4),
    p.line('M184 1262V1320M406 1262V1320', '#12132e', 15),
    p.lit('M210 1236V1196H244V1236Z', '#d98a6a', 'cream', 3, 3),
    p.line('M244 1204Q262 1214 244 1226', '#d98a6a', 5),
    p.steam(228, 1190, 130, 'cream', 0.35),
    p.path(
      'M340 1236Q352 1200 400 1210Q446 1220 440 1240L436 1290Q400 1270 380 1290L372 1240Z',
      p.down('#d0617c', '#5a2f55'),
    ),
    p.times(
      5,
      i =>
        `<ellipse cx="540" cy="1990" rx="${640 + i * 170}" ry="${330 + i * 130}" fill="none" stroke="#0f1029" stroke-width="5" opacity=".5"/>`,
    ),
    p.wash(p.between([0, 1350, 0, 1920], 'ink 0 0', 'ink 100 .5')),
    p.finish('#2c8088', 0.12, 0.38),
  ];
};

/**
 * The scenes can be reached from outside only through these keys. With string as the key type the
 * compiler won't notice a misspelt or renamed key where one is looked up.
 */
export const dark: Record<string, Place> = {
  dark_greenhouse: greenhouse,
  dark_bridge: bridge,
  dark_airlock: airlock,
  dark_quarters: quarters,
  dark_spine: spine,
  dark_dome: dome,
};
