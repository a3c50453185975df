/*
 * Draws six evening and daytime scenes as SVG markup, one function per scene, and exports them in
 * a table keyed by name. A scene takes a painter, builds a few local helpers that return strings,
 * and returns an array of fragments in painting order: sky first, then far to near, then a
 * finishing pass. There is no depth test, so the position of a fragment in that array decides what
 * covers what. The street and hall scenes place things through an Alley, whose distance argument
 * grows away from the viewer, and scale them by one over that distance. The two street scenes
 * share the stall helper and differ in the colours and load they hand it.
 */
import { Alley } from '../alley';
import { mix, type Painter, type Place, type Point } from '../painter';

/**
 * The picks from this list use a literal % 5, so the length and that number have to change
 * together; a sixth colour alone would never be chosen.
 */
const awnings = ['rose', 'amber', 'teal', 'coral', 'mauve'];

/**
 * What varies between markets while the stall's shape stays the same: the tint that far stalls
 * fade into, the colour of the lamp's glow, the shadow colour, and a callback that draws the
 * wares.
 */
interface Goods {
  haze: string;
  lights: string;
  shade: string;
  /**
   * Called once per stall. In at, part runs from 0 at the near end to 1 at the far end and out is
   * the reach from the house front; the point returned lies at counter height. size is one over
   * the near distance. The result is spliced into the markup, so it must be a string.
   */
  load: (at: (part: number, out: number) => Point, size: number) => string;
}

/** A market stall at the side of the street: awning, posts, counter and what lies on it. */
function stall(
  p: Painter,
  street: Alley,
  side: number,
  near: number,
  far: number,
  colour: string,
  { haze, lights, shade, load }: Goods,
): string {
  // Distance haze. A stall at 6.2 gets 5.2 * 0.13 = 0.676 and one at 1.02 gets about 0.003. The
  // clamp stops a stall nearer than 1 from getting a negative weight, and the 0.75 cap, reached
  // near 6.8, keeps some of its own colour in the farthest ones.
  const fade = Math.min(0.75, Math.max(0, (near - 1) * 0.13));
  // Shadow goes in first and haze last, so the haze also lightens the shaded parts and far stalls
  // lose contrast as a whole.
  const tone = (c: string, dark = 0) => mix(mix(c, shade, dark), haze, fade);
  const stripes = 6;
  // Boundary i of the awning stripes. Stripe i ends where stripe i + 1 begins, so no gaps open
  // between them; from 1.02 to 1.58 a stripe is about 0.093 deep.
  const step = (i: number) => near + ((far - near) * i) / stripes;
  // A stripe has two pieces: the sloping roof from height -470 down to -330, and a hanging flap
  // from -330 to -275 along its outer edge. Both use reach 245, which is what joins them.
  const cloth = Array.from({ length: stripes }, (_, i) => {
    const c = i % 2 ? tone('cream', 0.2) : tone(colour, 0.12);
    const [a, b] = [street.at(side, step(i), -330, 245), street.at(side, step(i + 1), -330, 245)];
    const [c1, d1] = [street.at(side, step(i), -275, 245), street.at(side, step(i + 1), -275, 245)];
    // Control point for the flap's curved hem: the middle of its lower edge, pushed down by 26
    // over the distance so that the scallops shrink with the stall. The curve itself dips half
    // that far.
    const mid: Point = [(c1[0] + d1[0]) / 2, (c1[1] + d1[1]) / 2 + 26 / step(i)];
    return (
      p.path(street.slope(side, step(i), step(i + 1), [-470, 0], [-330, 245]), c) +
      p.path(
        `M${a.join(' ')}L${b.join(' ')}L${d1.join(' ')}Q${mid.join(' ')} ${c1.join(' ')}Z`,
        mix(c, shade, 0.28),
      )
    );
  }).join('');
  const size = 1 / near;
  // Binds the callback's part and out to this stall, so the wares need no knowledge of where the
  // stall stands or on which side.
  const onCounter = (part: number, out: number) => street.at(side, near + (far - near) * part, 150, out);
  // A post reaches from the awning's lower edge at -330 to street level at 470. It is a helper
  // because the far post must be painted before the counter and the near one after it.
  const post = (distance: number) =>
    p.path(street.front(side, distance, -330, 470, 225, 240), tone('plum', 0.5));
  const lamp = street.at(side, near + (far - near) * 0.35, -170, 150);
  // Back to front: rear wall, lamp glow, far post, counter top, wares, then the counter's front,
  // which hides the feet of anything standing too far out. The end panel is left out when the near
  // end is at 0.8 or closer. The cloth comes last so it covers the post tops and the lamp's cord.
  return [
    p.path(street.wall(side, near, far, -470, 470), tone('plum', 0.35)),
    p.glow(lamp[0], lamp[1], 330 * size, lights, 0.75),
    post(far),
    p.path(street.slope(side, near, far, [150, 20], [150, 215]), tone('#a8634e', 0.1)),
    load(onCounter, size),
    p.path(street.wall(side, near, far, 150, 470, 215), p.across(tone('#7b4458', 0.1), tone('#4d2f55', 0.2))),
    p.path(street.wall(side, near, far, 150, 172, 217), tone('amber', 0.25)),
    near > 0.8 ? p.path(street.front(side, near, 150, 470, 0, 215), tone('#4a2c50', 0.3)) : '',
    post(near),
    p.line(`M${lamp[0]} ${lamp[1] - 150 * size}V${lamp[1]}`, 'ink', 3 * size),
    p.oval(lamp[0], lamp[1], 21 * size, 25 * size, tone('cream')),
    cloth,
  ].join('');
}

const market: Place = p => {
  // The first pair is the vanishing point on the canvas. The ground triangle further down repeats
  // 540, 830 as its tip, so the two have to move together or the stalls will no longer stand on
  // the street.
  const street = new Alley(p, [540, 830], 640);
  // The market's load: mounds with their foot at the projected point, each followed by a tray
  // whose top edge lies a little above that foot, so the tray overlaps the mound's base.
  const heap = (at: (part: number, out: number) => Point, size: number) =>
    p.times(5, (_, part) => {
      const [x, y] = at(0.1 + part * 0.8, 120 + p.rnd(-30, 40));
      const c = p.pick(['coral', 'amber', 'rose', 'moss', '#c8743f']);
      const r = p.rnd(34, 50) * size;
      return (
        p.path(
          `M${x - r} ${y}Q${x - r * 0.5} ${y - r * 1.3} ${x} ${y - r * 1.35}Q${x + r * 0.5} ${y - r * 1.3} ${x + r} ${y}Z`,
          p.down(mix(c, 'cream', 0.35), mix(c, 'plum', 0.3)),
        ) +
        p.path(
          `M${x - r * 1.1} ${y - r * 0.1}H${x + r * 1.1}L${x + r * 0.8} ${y + r * 0.45}H${x - r * 0.8}Z`,
          '#6b3d55',
        )
      );
    });
  const goods: Goods = { haze: '#c9705f', lights: 'amber', shade: 'indigo', load: heap };
  // Near ends of the stalls, farthest first, because later ones paint over earlier ones. The
  // depths used below, 0.8 for the first four and 0.56 for the rest, are smaller than the gaps:
  // 3.2 + 0.56 would clear, and 2.4 + 0.56 = 2.96 stops short of 3.2.
  const rows = [6.2, 5.1, 4.1, 3.2, 2.4, 1.68, 1.02];
  // Lantern strings across the street, also far to near. Odd strings have their right end 60
  // lower, so the rows don't look ruled.
  const lines = [5.2, 4, 3, 2.2, 1.55, 1.1].map((d, i) => {
    const [a, b] = [street.at(-1, d, -700), street.at(1, d, -700 + (i % 2) * 60)];
    // The cord and its lanterns must share this value, since the lanterns are placed by asking for
    // points on the same curve.
    const depth = 90 / d;
    return (
      p.line(p.sag(a, b, depth), 'ink', 3 / d) +
      p.times(5, k => {
        // The fraction along the cord. Even strings run from 0.5 / 5.3 = 0.09 to 4.5 / 5.3 = 0.85;
        // odd ones shift by a quarter step and end at 4.75 / 5.3 = 0.90, so lanterns on
        // neighbouring strings don't line up and none reaches the wall.
        const [x, y] = p.onSag(a, b, depth, (k + 0.5 + (i % 2) * 0.25) / 5.3);
        return p.lantern(
          x,
          y + 44 / d,
          (48 + p.rnd(-8, 12)) / d,
          p.pick(['rose', 'coral', 'amber', 'amber', '#e5705f']),
          p.pick([0.8, 1.15, 0.95]),
          0.5 / Math.sqrt(d) + 0.1,
        );
      })
    );
  });
  const crowd = (distance: number, count: number, fill: string, blur: number) =>
    p.group(
      { blur },
      p.times(count, () => {
        // A fractional side, where the stalls use exactly -1 or 1, scatters the figures across the
        // width of the street at one distance. Height 470 is the ground, so their feet share a
        // line.
        const [x, y] = street.at(p.rnd(-1, 1), distance, 470, 270);
        return p.person(x, y, (560 / distance) * p.rnd(0.88, 1.05), fill, mix(fill, 'amber', 0.5));
      }),
    );
  // The two crowds are slotted between the stall rows by hand: the one at 5.6 lies behind the
  // stalls, the one at 3.4 after the fourth row and before the fifth. The second slice restarts i
  // at 0, and its + 4 carries on the colour sequence: 2 * (i + 4) + side + 1 leaves the same
  // remainder by 5 as 2 * i + side + 4.
  return [
    p.wash(p.down('#1b1638 0', '#43285a 18', '#8d4267 32', '#e07d63 42', '#f6b35e 46')),
    p.stars(60, 0, 0, 1080, 300),
    ...[-1, 1].flatMap(side =>
      [7, 4.6, 3, 1.9, 1.2].map((d, i) => {
        // Uneven roof lines without randomness. The remainder keeps its sign in JavaScript, so the
        // farthest house gives -60 on the left and 60 on the right, for tops of -840 and -960. A
        // house reaches to 1.62 times its near distance, past the start of the next one behind
        // (4.6 * 1.62 = 7.45 against 7), so no sky shows between them.
        const top = -900 - ((i * 137 + side * 60) % 240);
        return (
          p.path(
            street.wall(side, d, d * 1.62, top, 470, -20),
            mix(mix('indigo', 'ink', 0.25), '#b55f66', (4 - i) * 0.17),
          ) +
          p.times(7, k => {
            // Seven windows laid out in threes: k % 3 picks the depth along the wall, at 1.08,
            // 1.25 or 1.42 times d, and the whole part of k / 3 picks the storey, 150 apart.
            const [x, y] = street.at(
              side,
              d * (1.08 + (k % 3) * 0.17),
              top + 130 + Math.floor(k / 3) * 150,
              -20,
            );
            // About six in ten windows are lit; for the others nothing is drawn and the plain wall
            // stands for a dark one.
            return p.rnd() < 0.6
              ? p.rect(x - 16 / d, y, 30 / d, 60 / d, 'amber', 'opacity=".75" rx="2"')
              : '';
          })
        );
      }),
    ),
    p.glow(540, 850, 420, 'amber', 0.9),
    p.path(
      p.poly([
        [540, 830],
        [-900, 1940],
        [1980, 1940],
      ]),
      p.between([0, 850, 0, 1920], '#e58a64 0', '#8f4865 16', '#4a2c5c 42', '#211a3e 100'),
    ),
    crowd(5.6, 12, '#a5505f', 2),
    ...rows
      .slice(0, 4)
      .flatMap((d, i) =>
        [-1, 1].map(side => stall(p, street, side, d, d + 0.8, awnings[(i * 2 + (side + 1)) % 5]!, goods)),
      ),
    crowd(3.4, 7, '#7b3d60', 2),
    ...rows
      .slice(4)
      .flatMap((d, i) =>
        [-1, 1].map(side => stall(p, street, side, d, d + 0.56, awnings[(i * 2 + side + 4) % 5]!, goods)),
      ),
    ...lines,
    p.steam(250, 960, 330, 'cream', 0.35),
    p.steam(880, 900, 260, 'cream', 0.3),
    p.shimmer(540, 1190, 620, 240, 'amber', 70, 0.35),
    p.shimmer(200, 1330, 420, 150, 'rose', 26, 0.35),
    p.shimmer(880, 1330, 420, 150, 'coral', 26, 0.35),
    p.wash(p.between([0, 1300, 0, 1920], 'ink 0 0', 'ink 100 .6')),
    p.finish('#f08a6c', 0.14, 0.45),
  ];
};

const stallKitchen: Place = p => {
  // Background lights with sharp edges; the softness comes from the blurred group they are placed
  // in below, which costs one filter for the lot.
  const bokeh = p.times(46, () => {
    const r = p.rnd(16, 54);
    return p.oval(
      p.rnd(0, 1080),
      p.rnd(330, 900),
      r,
      r,
      p.pick(['amber', 'coral', 'rose', 'cream', 'amber']),
      `opacity="${p.rnd(0.12, 0.5).toFixed(2)}"`,
    );
  });
  // x is the left edge and y the base, so passing a shelf's y stands the jar on it. The spice
  // fills from 0.62 to 0.04 of the height: for a base of 520 and a height of 110, from about 452
  // to 516. It goes over the glass, then the lid hides the jar's shoulder, and the highlight comes
  // last.
  const jar = (x: number, y: number, w: number, h: number, spice: string) =>
    [
      p.path(
        `M${x} ${y}V${y - h * 0.82}Q${x} ${y - h * 0.92} ${x + w * 0.14} ${y - h * 0.92}H${x + w * 0.86}Q${x + w} ${y - h * 0.92} ${x + w} ${y - h * 0.82}V${y}Z`,
        p.across('cream 0 .5', 'mist 35 .2', 'plum 100 .5'),
      ),
      p.rect(
        x + w * 0.07,
        y - h * 0.62,
        w * 0.86,
        h * 0.58,
        p.across(mix(spice, 'cream', 0.2), mix(spice, 'plum', 0.45)),
        'rx="5"',
      ),
      p.rect(x + w * 0.04, y - h * 1.02, w * 0.92, h * 0.13, p.across('#c98a62', '#5b3650'), 'rx="4"'),
      p.line(`M${x + w * 0.2} ${y - h * 0.78}V${y - h * 0.15}`, 'cream', 3, 'opacity=".55"'),
    ].join('');
  // Hangs from y 470, inside the 14 wide rail drawn at 466. drop is the handle's length and bowl
  // half the width of the head: with 130 and 28 the head starts at 600 and ends near 645.
  const tool = (x: number, drop: number, bowl: number, colour: string) =>
    p.line(`M${x} 470V${470 + drop}`, colour, 9) +
    p.lit(
      `M${x - bowl} ${470 + drop}Q${x - bowl} ${470 + drop + bowl * 1.5} ${x} ${470 + drop + bowl * 1.6}Q${x + bowl} ${470 + drop + bowl * 1.5} ${x + bowl} ${470 + drop}Z`,
      p.across(colour, mix(colour, 'ink', 0.5)),
      'cream',
      3,
      3,
    );
  // The disc's centre is 540 + r, so its top meets the handle whatever the radius. The amber disc
  // lies underneath and the next one is shifted 3 right and down, which leaves a thin lit crescent
  // at the upper left.
  const pan = (x: number, r: number, colour: string) =>
    p.line(`M${x} 466V${540}`, mix(colour, 'ink', 0.3), 13) +
    p.oval(x, 540 + r, r, r, 'amber') +
    p.oval(x + 3, 543 + r, r - 1, r - 1, p.along([0, 0, 1, 1], colour, mix(colour, 'ink', 0.65))) +
    p.oval(
      x + 2,
      542 + r,
      r * 0.76,
      r * 0.76,
      p.along([0, 0, 1, 1], mix(colour, 'ink', 0.5), mix(colour, 'cream', 0.1)),
    );
  // y is the foot and w half the width of the rim, with the rim 0.72 * w above the foot. The stack
  // below steps up by 50, less than the 66 that a bowl of 92 is high, so the bowls sit into one
  // another.
  const bowl = (x: number, y: number, w: number, colour: string) =>
    p.lit(
      `M${x - w} ${y - w * 0.72}H${x + w}Q${x + w * 0.86} ${y - w * 0.06} ${x + w * 0.42} ${y}H${x - w * 0.42}Q${x - w * 0.86} ${y - w * 0.06} ${x - w} ${y - w * 0.72}Z`,
      p.across(colour, mix(colour, 'plum', 0.55)),
      'cream',
      3,
      3,
    );
  // Height of the counter's surface. The side panels, bowls and woodwork follow it, but the panel
  // edge lines, the wok and its flames use literal heights, so moving the counter means moving
  // those as well.
  const counter = 1190;
  // The onlookers stand at y 1230, and the counter, painted later from 1184 down, hides their
  // lower ends. Wok and bowls are placed before the counter's slab for the same reason: it trims
  // their bases to a clean edge.
  return [
    p.wash(p.down('#2b1f47 0', '#7d3f62 24', '#d57161 42', '#f0a066 56', '#8f4a5f 64')),
    p.group({ blur: 9 }, bokeh),
    p.group(
      { blur: 8 },
      p.times(11, (_, part) =>
        p.person(
          40 + part * 1000 + p.rnd(-30, 30),
          1230,
          p.rnd(430, 520),
          p.pick(['#7d4064', '#6a375d', '#8f4a66']),
          '#f0a874',
        ),
      ),
    ),
    p.wash(p.between([0, 900, 0, 1200], '#4a2c55 0 0', '#4a2c55 100 .6')),
    // Shelf of spices on the left, rail with tools on the right.
    p.rect(-20, 0, 126, counter, p.across('#1e173a', '#4a2f4c')),
    p.line('M106 180V1190', '#e0956a', 4, 'opacity=".6"'),
    p.rect(984, 0, 120, counter, p.across('#3a2444', '#1b1534')),
    p.line('M984 180V1190', '#e0956a', 4, 'opacity=".6"'),
    p.path('M106 520H470V542H106Z', p.down('#d08a62', '#5b3550')),
    p.path('M106 780H410V802H106Z', p.down('#d08a62', '#5b3550')),
    p.wash(p.around([280, 420, 330], 'amber 0 .25', 'amber 100 0'), 'style="mix-blend-mode:screen"'),
    jar(128, 520, 62, 110, 'amber'),
    jar(200, 520, 62, 136, '#c8553f'),
    jar(272, 520, 62, 100, 'moss'),
    jar(344, 520, 56, 130, '#d9a441'),
    jar(408, 520, 50, 96, '#8a4a3c'),
    jar(132, 780, 78, 128, '#e2803f'),
    jar(222, 780, 58, 96, 'rose'),
    p.lit('M296 780V706Q296 686 316 676V636H346V676Q366 686 366 706V780Z', '#55785a', 'cream', 3, 3),
    p.line('M560 466H1000', '#2a1d3b', 14),
    p.line('M560 462H1000', '#f0b07c', 3),
    tool(612, 130, 28, '#b98a80'),
    pan(726, 66, '#9b5a52'),
    tool(824, 160, 34, '#c69a80'),
    pan(920, 50, '#7a5a6c'),
    // The awning, seen from within.
    ...Array.from({ length: 9 }, (_, i) => {
      // Nine panels of 128 from -36 reach 1116, so both sides of the 1080 wide canvas are covered.
      // The hem hangs from 196 towards a control point at 268 and so dips to 232 in the middle.
      const x = i * 128 - 36;
      const c = i % 2 ? '#e9cfae' : 'coral';
      return p.path(
        `M${x} -20V196Q${x + 64} 268 ${x + 128} 196V-20Z`,
        p.down(mix(c, 'ink', 0.72), mix(c, 'plum', 0.32)),
      );
    }),
    p.bulbs([60, 250], [560, 262], 34, 7, ['amber', 'cream'], 11, 0.6),
    p.bulbs([560, 262], [1030, 244], 34, 7, ['amber', 'cream'], 11, 0.6),
    // Counter with wok and bowls.
    p.steam(290, 1060, 520, 'cream', 0.55),
    p.steam(360, 1070, 420, 'cream', 0.4),
    p.glow(310, 1170, 300, 'coral', 0.7),
    p.path(
      `M250 1176Q236 1130 264 1106Q262 1134 282 1120Q286 1090 310 1084Q306 1116 332 1118Q350 1108 346 1090Q386 1130 366 1176Z`,
      p.down('cream', 'amber 40', 'coral'),
    ),
    p.line('M452 1046L590 1000', '#4a2c44', 20),
    p.line('M452 1041L588 996', '#e8a070', 4),
    p.lit(
      'M140 1030H476Q452 1136 360 1146H256Q164 1136 140 1030Z',
      p.across('#5c4160', '#211a38'),
      '#f6b98a',
      4,
      5,
    ),
    p.oval(308, 1030, 168, 20, '#8c4a44'),
    p.times(22, () =>
      p.oval(
        p.rnd(170, 446),
        p.rnd(1020, 1036),
        p.rnd(8, 17),
        p.rnd(6, 11),
        p.pick(['amber', 'coral', 'moss', 'cream', '#e2803f']),
      ),
    ),
    bowl(800, counter, 92, '#3f8a8e'),
    bowl(800, counter - 50, 88, '#d98a6a'),
    bowl(800, counter - 100, 84, '#e8cfae'),
    p.rect(-20, counter - 6, 1120, 62, p.down('#e39a6c', '#a45f58 40', '#6b3d58')),
    p.rect(-20, counter - 8, 1120, 6, '#fbd3a0', 'opacity=".8"'),
    p.rect(-20, counter + 56, 1120, 760, p.down('#4b2d52', '#2c2045 40', '#1b1634')),
    p.times(
      9,
      i =>
        p.line(`M${i * 130 + 20} ${counter + 60}V1940`, '#17132b', 4, 'opacity=".45"') +
        p.line(`M${i * 130 + 25} ${counter + 60}V1940`, '#a8605f', 2, 'opacity=".25"'),
    ),
    p.rect(-20, counter + 56, 1120, 44, p.down('ink 0 .6', 'ink 100 0')),
    p.finish('#f6b35e', 0.14, 0.45),
  ];
};

const rooftop: Place = p => {
  // The parapet's line and the foot of the whole skyline. Towers, tank legs and cat run below the
  // coping's top at edge - 26 and are covered by the parapet, which has to stay after them in the
  // list.
  const edge = 1170;
  const tower = (x: number, w: number, top: number, wall: string, lights: number) => {
    // A sixth of the width: five window columns, with the rest left as margins.
    const cell = w / 6;
    return (
      p.rect(x, top, w, edge - top, p.down(wall, mix(wall, '#d0617c', 0.35))) +
      p.rect(x, top, 4, edge - top, mix(wall, 'coral', 0.4)) +
      p.rect(x + w * 0.3, top - 26, w * 0.25, 28, wall) +
      p.times(Math.floor(((edge - top) / cell / 1.5) * 5), i => {
        // Windows fill row by row, five across and one and a half cells apart. A tower 90 wide
        // with its top at 800 has cells of 15 and floor(370 / 15 / 1.5 * 5) = 82 windows, so the
        // last row holds just two. That row starts at 1175, below the edge, where the parapet
        // hides it.
        const [cx, cy] = [x + cell * 0.7 + (i % 5) * cell, top + cell + Math.floor(i / 5) * cell * 1.5];
        return p.rnd() < lights
          ? p.rect(
              cx,
              cy,
              cell * 0.55,
              cell * 0.8,
              p.pick(['amber', 'amber', 'cream', 'coral']),
              `opacity="${p.rnd(0.5, 0.95).toFixed(2)}"`,
            )
          : '';
      })
    );
  };
  // Shares 1200 units, starting at -60, among count towers, with a small shift and a varying width
  // so that some overlap and others leave gaps. low and high refer to how it looks: y grows
  // downwards, so high is the smaller number, as in 690 against 900. Fewer towers means wider
  // ones, which is how the nearer rows look closer.
  const row = (count: number, low: number, high: number, wall: string, lights: number) =>
    p.times(count, i =>
      tower(
        -60 + (i * 1200) / count + p.rnd(-14, 14),
        (1200 / count) * p.rnd(0.78, 1.02),
        p.rnd(high, low),
        wall,
        lights,
      ),
    );
  // x is the middle and y the foot of the pot. The leaves start at half of s above the foot, below
  // the rim at 0.56, so painting the pot last hides where they begin.
  const plant = (x: number, y: number, s: number) =>
    p.tuft(x, y - s * 0.5, s * 1.15, 15, ['#3f6a5c', '#55785a', '#2c5058'], 74, 0.24) +
    p.times(7, () =>
      p.leaf(x + p.rnd(-0.5, 0.5) * s, y - s * p.rnd(0.7, 1.3), s * 0.2, 180 + p.rnd(-20, 20), 'coral', 0.2),
    ) +
    p.lit(
      `M${x - s * 0.38} ${y - s * 0.56}H${x + s * 0.38}L${x + s * 0.28} ${y}H${x - s * 0.28}Z`,
      p.across('#a85a50', '#5a3050'),
      '#f6b98a',
      3,
      3,
    );
  // Moon and clouds come before the skyline. Its three rows go back to front with fog between
  // them, so the farther a row is, the more layers of haze lie over it.
  return [
    p.wash(p.down('#161334 0', '#2f2459 22', '#643a70 40', '#b5567a 52', '#f08a6c 62')),
    p.stars(170, 0, 0, 1080, 700),
    p.glow(770, 330, 520, 'rose', 0.35),
    p.glow(770, 330, 240, 'cream', 0.7),
    p.oval(770, 330, 92, 92, p.radial([0.4, 0.4, 0.7], '#fff6e2', 'cream 50', '#f0c3a0 100')),
    p.oval(742, 308, 20, 16, '#f0c9a4', 'opacity=".5"'),
    p.oval(796, 356, 26, 20, '#f0c9a4', 'opacity=".45"'),
    p.oval(780, 290, 9, 8, '#f0c9a4', 'opacity=".5"'),
    p.clouds(10, 9, { x: [0, 1080], y: [380, 720], w: [120, 330], h: [6, 16] }, 'coral', () =>
      p.rnd(0.12, 0.35),
    ),
    row(13, 900, 690, '#8a4a78', 0.25),
    p.fog(760, 380, 'coral', 0.5),
    row(9, 960, 760, '#56346c', 0.4),
    p.fog(880, 330, 'coral', 0.45, 1.3),
    row(6, 1060, 900, '#35265a', 0.5),
    p.glow(540, edge + 20, 900, 'amber', 0.8, 0.32),
    p.steam(300, edge, 260, 'cream', 0.25),
    p.steam(700, edge, 300, 'cream', 0.25),
    // A water tank and a washing line on the neighbouring roof.
    p.lit('M120 890L132 640H300L312 890Z', p.across('#6a4268', '#2a2048'), '#f0a07c', 4, 4),
    p.path('M112 646L216 560L320 646Z', p.across('#4f3560', '#211a3e')),
    p.line('M124 720H308M122 800H310', '#2a2048', 7),
    p.line('M140 890L124 1170M292 890L308 1170M140 890L300 1170M292 890L132 1170', '#221b40', 14),
    // Parapet with a cat that listens to the market.
    p.path(
      'M0 0M640 1150Q640 1066 668 1054Q650 1020 664 990L680 1008Q694 1002 706 1008L724 988Q736 1022 716 1052Q748 1080 742 1150Q790 1156 800 1120Q806 1100 820 1108Q820 1176 740 1172H650Z',
      '#1b1638',
    ),
    p.line('M664 992L680 1008Q694 1002 706 1008', '#f0a07c', 3),
    p.rect(-20, edge - 8, 1120, 130, p.down('#7d4a70', '#3a2854 50', '#2a2048')),
    p.rect(-20, edge - 26, 1120, 28, p.down('#d98474', '#7d4a70')),
    p.rect(-20, edge + 118, 1120, 700, p.down('#33264f', '#1d1838')),
    p.boards([540, 700], edge + 118, 1940, 15, ['#3d2d58', '#382a53', '#423160'], '#1b1638'),
    p.times(6, i => p.line(`M-20 ${edge + 150 + i ** 1.8 * 26}H1100`, '#1b1638', 3, 'opacity=".5"')),
    p.wash(p.around([540, edge + 100, 760], 'coral 0 .28', 'coral 100 0'), 'style="mix-blend-mode:screen"'),
    plant(170, edge + 210, 150),
    plant(930, edge + 190, 130),
    plant(1010, edge + 250, 170),
    p.line('M62 1310V150M1010 1290V110', '#1b1638', 15),
    p.line('M56 1300V160M1004 1280V120', '#d98474', 3, 'opacity=".6"'),
    p.bulbs([62, 170], [1010, 130], 120, 13, ['amber', 'cream', 'amber'], 12, 0.6),
    p.bulbs([62, 330], [1010, 480], 130, 11, ['amber', 'coral', 'cream'], 11, 0.55),
    p.wash(p.between([0, 1360, 0, 1920], 'ink 0 0', 'ink 100 .6')),
    p.finish('#d0617c', 0.14, 0.4),
  ];
};

const tram: Place = p => {
  // Where the houses meet the road. The tram's feet reach 1130, and the road, painted after the
  // tram, covers the last 10.
  const street = 1120;
  const facade = (x: number, w: number, top: number, wall: string, lit: number) => {
    // At least two columns, however narrow the house: 130 / 74 rounds to 2 and 260 / 74 to 4. The
    // second value then serves only as the radius of a lit window's glow.
    const [columns, cell] = [Math.max(2, Math.round(w / 74)), 74];
    return (
      p.rect(x, top, w, street - top, p.down(wall, mix(wall, 'teal', 0.25))) +
      p.rect(x - 8, top - 14, w + 16, 18, mix(wall, 'mist', 0.15)) +
      p.times(columns * Math.floor((street - top - 120) / 118), i => {
        // Centres a window 34 wide in its column, hence the 17. The number of storeys keeps 120
        // free in total: with the top at 560, floor(440 / 118) = 3.
        const wx = x + (w / columns) * ((i % columns) + 0.5) - 17;
        const wy = top + 44 + Math.floor(i / columns) * 118;
        // Drawn once and kept, because the glow and the pane must agree on whether the window is
        // lit.
        const on = p.rnd() < lit;
        return (
          (on ? p.glow(wx + 17, wy + 32, cell, 'amber', 0.3) : '') +
          p.path(
            `M${wx} ${wy + 66}V${wy + 14}Q${wx + 17} ${wy - 8} ${wx + 34} ${wy + 14}V${wy + 66}Z`,
            on ? p.down('cream', 'amber') : mix(wall, 'ink', 0.35),
          )
        );
      })
    );
  };
  // The two darker, taller houses at the sides come last, as the nearest. The result is a finished
  // string, used once for the street and once for its reflection, so the random windows match in
  // both; calling facade again would light different ones.
  const buildings = [
    facade(330, 170, 560, '#4f5f8a', 0.3),
    facade(500, 130, 640, '#5a6b95', 0.3),
    facade(640, 190, 520, '#4a5985', 0.35),
    facade(90, 230, 420, '#33406f', 0.4),
    facade(840, 260, 380, '#2e3968', 0.4),
  ].join('');
  const [cx, base] = [610, 1130];
  // Built around cx so the car stays symmetrical. The passengers stand at 1010, below the window's
  // lower edge at 930, and the clip cuts them off there. The bar on the roof at 608 meets the
  // overhead wires, whose coordinates are literals in the list below, so moving cx alone would
  // part them.
  const tramCar = [
    p.glow(cx, 900, 420, 'amber', 0.4),
    p.lit(
      `M${cx - 130} ${base}V760Q${cx - 130} 700 ${cx - 70} 692H${cx + 70}Q${cx + 130} 700 ${cx + 130} 760V${base}Z`,
      p.across('#e06f5c', '#8a3a58'),
      'cream',
      4,
      4,
    ),
    p.rect(cx - 130, 960, 260, 26, 'cream', 'opacity=".9"'),
    p.path(
      `M${cx - 108} 930V780Q${cx - 108} 752 ${cx - 78} 752H${cx + 78}Q${cx + 108} 752 ${cx + 108} 780V930Z`,
      p.down('#fff1d0', 'amber'),
    ),
    p.rect(cx - 60, 706, 120, 32, '#2a2048', 'rx="8"'),
    p.rect(cx - 50, 712, 100, 20, 'amber', 'rx="4"'),
    p.line(`M${cx - 36} 752V930M${cx + 36} 752V930`, '#8a3a58', 8),
    p.group(
      { clip: p.clip(`M${cx - 108} 752H${cx + 108}V930H${cx - 108}Z`), blur: 1 },
      p.person(cx - 70, 1010, 210, '#a2584f'),
      p.person(cx + 4, 1010, 200, '#a2584f'),
      p.person(cx + 72, 1010, 214, '#a2584f'),
    ),
    p.oval(cx - 80, 1040, 20, 20, '#fffaf0'),
    p.oval(cx + 80, 1040, 20, 20, '#fffaf0'),
    p.glow(cx - 80, 1040, 170, 'cream', 0.9),
    p.glow(cx + 80, 1040, 170, 'cream', 0.9),
    p.rect(cx - 140, 1090, 280, 34, '#241d42', 'rx="8"'),
    p.line(`M${cx - 30} 690L${cx} 610L${cx + 30} 690M${cx - 50} 608H${cx + 50}`, '#1d1838', 7),
  ].join('');
  // Drops slant to the left by 0.16 of their fall: a full one of 70 moves about 11 sideways. The
  // lower case l in the path makes the offset relative to the start. It is called twice, for many
  // thin drops and for a few long, thicker ones.
  const rain = (count: number, length: number, width: number, alpha: number) =>
    p.times(count, () => {
      const x = p.rnd(-60, 1180);
      const y = p.rnd(-60, 1700);
      const l = length * p.rnd(0.5, 1);
      return p.line(
        `M${x} ${y}l${-l * 0.16} ${l}`,
        'mist',
        width,
        `opacity="${(alpha * p.rnd(0.4, 1)).toFixed(2)}"`,
      );
    });
  // Its posts end at 1230, below the road's line at 1120, because the shelter stands nearer than
  // the houses. So it has to be painted after the road and the reflection, unlike the tram.
  const shelter = [
    p.rect(130, 560, 330, 640, p.across('glass 0 .16', 'mist 60 .07', 'glass 100 .16')),
    p.rect(170, 700, 130, 330, p.down('#fbe3bd', '#f0a06c'), 'rx="6"'),
    p.oval(235, 830, 40, 40, 'rose'),
    p.path('M170 960Q235 880 300 960V1030H170Z', '#a2584f'),
    p.glow(235, 860, 340, 'amber', 0.55),
    p.line('M138 550V1230M452 550V1230', '#1b1a3c', 15),
    p.line('M131 560V1220', '#8fcfc0', 3, 'opacity=".5"'),
    p.rect(180, 1096, 250, 20, p.down('#b06a5c', '#5a3352'), 'rx="5"'),
    p.line('M210 1116V1200M400 1116V1200', '#1b1a3c', 10),
    p.path('M60 520Q270 470 520 510L530 560H52Z', p.down('#3f5f86', '#1f234a')),
    p.line('M60 520Q270 470 520 510', 'mist', 4, 'opacity=".7"'),
  ].join('');
  // What the wet road mirrors. These are the same strings that are painted upright, joined in the
  // same back to front order.
  const scene = buildings + tramCar + shelter;
  return [
    p.wash(p.down('#141738 0', '#27345f 24', '#4a6088 44', '#7c93a8 58')),
    p.group(
      { blur: 22 },
      p.times(16, () =>
        p.oval(
          p.rnd(0, 1080),
          p.rnd(20, 420),
          p.rnd(120, 320),
          p.rnd(24, 60),
          p.pick(['#1b2048', '#34487a']),
          'opacity=".5"',
        ),
      ),
    ),
    p.group({}, buildings),
    p.fog(620, 560, 'mist', 0.6, 1.2),
    p.line(
      'M-20 330Q500 560 608 606Q760 470 1100 300M-20 420Q480 580 608 608M608 608Q820 520 1100 440',
      '#15143a',
      3.5,
    ),
    tramCar,
    p.rect(0, street, 1080, 820, p.down('#4d6288 0', '#273259 25', '#161838 100')),
    p.reflect(street + 10, 620, 0.75, scene, 5),
    p.line(
      `M${cx - 70} ${street + 14}L330 1940M${cx + 70} ${street + 14}L900 1940`,
      '#0f1230',
      13,
      'opacity=".6"',
    ),
    p.line(
      `M${cx - 74} ${street + 14}L322 1940M${cx + 66} ${street + 14}L892 1940`,
      'mist',
      3,
      'opacity=".45"',
    ),
    p.shimmer(cx, street + 20, 560, 170, 'amber', 70, 0.5),
    p.shimmer(235, street + 90, 400, 110, 'coral', 30, 0.4),
    shelter,
    p.times(34, () => {
      // Rings on the wet road that grow towards the viewer: a radius of 13.5 at y 1240 and 48.5 at
      // 1800. The 1120 repeats the road's line. Flattening them to 0.28 lays them on the ground,
      // and only the outline is drawn.
      const y = p.rnd(1240, 1800);
      const r = (y - 1120) / 16 + 6;
      return `<ellipse cx="${p.rnd(0, 1080).toFixed(0)}" cy="${y.toFixed(0)}" rx="${r.toFixed(0)}" ry="${(r * 0.28).toFixed(0)}" fill="none" stroke="#c9d3e6" stroke-width="2" opacity=".3"/>`;
    }),
    rain(190, 70, 2, 0.4),
    rain(46, 170, 4, 0.25),
    p.wash(p.between([0, 1400, 0, 1920], 'ink 0 0', 'ink 100 .55')),
    p.finish('#2c8088', 0.16, 0.42),
  ];
};

const flowers: Place = p => {
  const street = new Alley(p, [540, 800], 640);
  const blossoms = ['rose', 'coral', 'cream', '#f5a9b8', 'amber', '#b98acb', '#fbd9d0'];
  // x and y are the point the stems rise from; the blossoms gather around a centre 0.75 * r above
  // it.
  const bunch = (x: number, y: number, r: number, colour: string) =>
    p.tuft(x, y, r * 1.25, 11, ['#6f9a76', '#55785a', '#8db58a'], 82, 0.2) +
    p.times(17, () => {
      // The square root spreads the blossoms evenly over the disc; a plain random radius would
      // crowd them in the middle. The vertical part is then squeezed to 0.7.
      const [a, d] = [p.rnd(0, 6.28), Math.sqrt(p.rnd()) * r * 0.8];
      const [fx, fy, s] = [x + Math.cos(a) * d, y - r * 0.75 + Math.sin(a) * d * 0.7, r * p.rnd(0.17, 0.27)];
      return (
        p.oval(fx, fy, s, s * 0.9, mix(colour, 'plum', 0.22)) +
        p.oval(fx - s * 0.14, fy - s * 0.16, s * 0.8, s * 0.7, mix(colour, 'cream', p.rnd(0.05, 0.35))) +
        p.oval(fx, fy, s * 0.26, s * 0.22, mix(colour, 'rose', 0.55))
      );
    });
  // The rim is 1.05 * r above the foot and the bunch starts at 0.95 * r, just inside it, so the
  // leaves seem to come out of the bucket.
  const bucket = (x: number, y: number, r: number) =>
    p.lit(
      `M${x - r * 0.62} ${y - r * 1.05}H${x + r * 0.62}L${x + r * 0.46} ${y}H${x - r * 0.46}Z`,
      p.across('#9fc0bb', '#55789a'),
      'cream',
      3,
      3,
    ) + bunch(x, y - r * 0.95, r, p.pick(blossoms));
  const goods: Goods = {
    haze: '#fbd0b0',
    lights: 'cream',
    shade: 'mauve',
    // Counts down from 0.9, the far end, so that as part grows the bunches come nearer and overlap
    // the ones behind them.
    load: (at, size) =>
      p.times(4, (_, part) => {
        const [x, y] = at(0.9 - part * 0.8, 110);
        return bunch(x, y, 74 * size, p.pick(blossoms));
      }),
  };
  // Near ends again, farthest first. The smallest gap, 1.95 - 1.2 = 0.75, leaves room for the
  // stall depth of 0.62.
  const stalls = [6, 4.8, 3.7, 2.75, 1.95, 1.2];
  return [
    p.wash(p.down('#b9a3cf 0', '#e3aebb 18', '#fbc9a4 34', '#fde7c4 43')),
    p.clouds(9, 10, { x: [300, 800], y: [60, 420], w: [80, 220], h: [8, 20] }, 'cream', () => 0.45),
    ...[-1, 1].flatMap(side =>
      [7.4, 5, 3.3, 2.1, 1.3, 0.86].map((d, i) => {
        // The same signed remainder as in the market, here giving tops between -1100 and -754. The
        // wall colour is mixed with haze by (5 - i) * 0.15, from 0.75 for the farthest house to
        // none for the nearest.
        const top = -1010 + ((i * 173 + side * 90) % 260);
        const wall = mix(p.pick(['#c98a94', '#b58aa8', '#d6a08c', '#a98ab5']), '#fde0bd', (5 - i) * 0.15);
        return (
          p.path(street.wall(side, d, d * 1.56, top, 470, -10), side < 0 ? mix(wall, 'mauve', 0.3) : wall) +
          p.times(9, k => {
            const z = d * (1.09 + (k % 3) * 0.15);
            const y = top + 120 + Math.floor(k / 3) * 190;
            // Ends the window column above the awnings. A house with its top at -754 keeps the row
            // at -634 and drops the one at -444, while one at -1100 keeps three rows, the lowest
            // at -600.
            if (y > -560) return '';
            return (
              p.path(
                street.wall(side, z, z * 1.07, y, y + 120, -8),
                mix(mix(wall, 'plum', 0.35), 'mist', 0.25),
              ) +
              p.path(street.wall(side, z * 0.97, z, y, y + 120, -6), 'teal', 'opacity=".5"') +
              (k % 2
                ? bunch(
                    street.at(side, z * 1.03, y + 136, 0)[0],
                    street.at(side, z * 1.03, y + 136, 0)[1],
                    42 / z,
                    p.pick(blossoms),
                  )
                : '')
            );
          })
        );
      }),
    ),
    p.glow(540, 800, 760, 'cream', 1),
    p.oval(540, 742, 54, 54, '#fffaf0'),
    p.path(
      p.poly([
        [540, 800],
        [-900, 1940],
        [1980, 1940],
      ]),
      p.between([0, 820, 0, 1920], '#fde3c0 0', '#e3aea4 22', '#a8819f 55', '#6d5684 100'),
    ),
    ...Array.from({ length: 9 }, (_, i) =>
      p.line(`M-20 ${830 + i ** 1.9 * 16}H1100`, '#8a6688', 2 + i * 0.4, 'opacity=".22"'),
    ),
    ...stalls.flatMap((d, i) =>
      [-1, 1].map(
        side =>
          stall(
            p,
            street,
            side,
            d,
            d + 0.62,
            ['rose', 'glass', 'amber', '#b98acb', 'coral'][(i * 2 + side + 1) % 5]!,
            goods,
          ) +
          [0.72, 0.42, 0.12]
            .map(part => {
              // The 0.62 must equal the depth passed to stall, or the buckets would drift off its
              // front. The parts run from 0.72 down to 0.12 so nearer buckets cover farther ones,
              // and the reach of 280 puts them in front of the counter at 215.
              const z = d + 0.62 * part;
              const [x, y] = street.at(side, z, 486, 280);
              return bucket(x, y, 78 / z);
            })
            .join(''),
      ),
    ),
    p.beam([540, 720], [-60, 1500], [330, 1700], 'cream', 0.5, 26),
    p.beam([540, 720], [760, 1700], [1140, 1500], 'cream', 0.5, 26),
    p.bulbs([60, 250], [1020, 210], 90, 9, ['cream', 'amber'], 10, 0.35),
    p.times(38, () =>
      p.leaf(
        p.rnd(60, 1020),
        p.rnd(1200, 1880),
        p.rnd(14, 26),
        p.rnd(0, 360),
        p.pick(['#f5b6bd', '#fbd9d0', 'coral']),
        0.5,
      ),
    ),
    p.wash(p.between([0, 1450, 0, 1920], 'plum 0 0', 'plum 100 .5')),
    p.finish('#f6b35e', 0.16, 0.22),
  ];
};

const banquet: Place = p => {
  const hall = new Alley(p, [540, 800], 660);
  const back = 3.1;
  // Projects two opposite corners of the end wall to get its left, top, right and bottom on the
  // canvas. The wall, windows, floor and side wall gradients are built from these, so changing
  // back moves them together.
  const [[l, t], [r, b]] = [hall.at(-1, back, -1500), hall.at(1, back, 500)];
  const window = (x: number, w: number) => {
    // One outline with two uses: as the clip for the view outside and, with the glazing bars
    // added, as the frame. The clip is needed because the houses are 300 high and run past the
    // sill at b - 60, and the last one passes the right edge.
    const d = `M${x - w} ${b - 60}V${t + 240}Q${x - w} ${t + 130} ${x} ${t + 100}Q${x + w} ${t + 130} ${x + w} ${t + 240}V${b - 60}Z`;
    return (
      p.group(
        { clip: p.clip(d) },
        p.rect(x - w, t, w * 2, b - t, p.down('#1f2456', '#6a3f78 55', '#e0786a')),
        p.stars(14, x - w, t + 100, w * 2, 200),
        p.times(7, i => {
          const top = b - p.rnd(130, 250);
          return (
            p.rect(x - w + i * w * 0.3, top, w * 0.27, 300, '#3a2a5c') +
            p.rect(x - w + i * w * 0.3 + 5, top + 14, 6, 9, 'amber') +
            p.rect(x - w + i * w * 0.3 + 12, top + 44, 6, 9, 'amber')
          );
        }),
      ) + p.line(`${d}M${x} ${t + 100}V${b - 60}M${x - w} ${t + 330}H${x + w}`, '#f0b07c', 7)
    );
  };
  // The lanterns follow the curve of the lower arm: the middle one hangs 0.42 * s below y and the
  // outer ones 0.2 * s, so for y 250 and s 200 at 334 and 290.
  const chandelier = (x: number, y: number, s: number) =>
    p.line(`M${x} -20V${y}`, '#2a1c3c', s * 0.05) +
    p.line(
      `M${x - s} ${y}Q${x} ${y + s * 0.5} ${x + s} ${y}M${x - s * 0.6} ${y + s * 0.2}Q${x} ${y - s * 0.5} ${x + s * 0.6} ${y + s * 0.2}`,
      '#c98a52',
      s * 0.05,
    ) +
    [-1, -0.5, 0, 0.5, 1]
      .map(k =>
        p.lantern(
          x + k * s,
          y + s * (0.42 - Math.abs(k) * 0.22),
          s * 0.2,
          k === 0 ? 'coral' : 'amber',
          1.1,
          0.5,
        ),
      )
      .join('');
  const table = (side: number) => {
    // The cloth's top spans the reaches 130 to 330 and its hanging side drops from the inner one.
    // The distances listed for candles and folds have to stay between near and far, or they would
    // float off the table.
    const [near, far, out, inner] = [0.86, 2.8, 130, 330];
    const candles = [2.6, 2.2, 1.85, 1.55, 1.3, 1.1].map((z, i) => {
      const [x, y] = hall.at(side, z, 230, 230);
      // Plate, candle, glow and flame all scale with this, so the whole setting shrinks together.
      // The list runs far to near for the overlap.
      const s = 1 / z;
      return (
        p.oval(x + 40 * s, y + 6 * s, 42 * s, 11 * s, '#fff3dc') +
        p.oval(x + 40 * s, y + 4 * s, 26 * s, 6 * s, i % 2 ? '#e8a878' : '#c9706a') +
        p.rect(x - 6 * s, y - 80 * s, 12 * s, 82 * s, p.across('#fff3dc', '#d99a7c')) +
        p.glow(x, y - 96 * s, 150 * s, 'amber', 0.8) +
        p.leaf(x, y - 80 * s, 34 * s, 0, '#fff6dc', 0.4)
      );
    });
    return [
      p.path(
        hall.slope(side, near, far, [230, out], [230, inner]),
        p.between([0, 900, 0, 1400], '#fde3c0', '#d8a08c'),
      ),
      p.path(
        hall.wall(side, near, far, 230, 520, inner),
        p.between([0, 900, 0, 1700], '#b8606c', '#5a3058 70'),
      ),
      ...[2.5, 2.1, 1.8, 1.55, 1.35, 1.18, 1.04, 0.93].map(z =>
        p.path(hall.wall(side, z, z * 1.05, 232, 520, inner), '#3f2450', 'opacity=".35"'),
      ),
      ...candles,
    ].join('');
  };
  const pillar = (side: number, z: number) => {
    // Grows with distance: 0.34 for the pillar at 2.6 and 0.004 at 0.92. There is no clamp here,
    // so z should not go below 0.9, where the weight would turn negative.
    const haze = (z - 0.9) * 0.2;
    const d = hall.front(side, z, -1500, 520, -10, 96);
    const tone = mix('#5a3560', '#d98a6c', haze);
    return (
      p.lit(d, p.across(mix(tone, 'amber', 0.25), mix(tone, 'ink', 0.35)), '#f6b98a', 3, 0) +
      p.path(hall.front(side, z, -620, -580, -10, 116), mix(tone, 'amber', 0.5)) +
      p.path(hall.front(side, z, 440, 520, -10, 120), mix(tone, 'amber', 0.2))
    );
  };
  const drape = (side: number, z: number) => {
    const [a, c] = [hall.at(side, z, -1100, 60), hall.at(side, z * 1.55, -1100, 60)];
    // Three layers share the same two ends, with control points 2.2, 1.6 and 1.0 times this depth
    // below them. The deepest is painted first and the shallower, darker ones over it, so the
    // cloth darkens towards its top.
    const depth = 260 / z;
    return [0, 1, 2]
      .map(i =>
        p.path(
          `M${a.join(' ')}Q${(a[0] + c[0]) / 2} ${(a[1] + c[1]) / 2 + depth * (2.2 - i * 0.6)} ${c.join(' ')}Z`,
          mix('#a23e60', 'ink', 0.12 + i * 0.18),
        ),
      )
      .join('');
  };
  // The pair of pillars at 0.92 is kept apart from the other three so that it can be painted after
  // the tables and stand in front of them. The smaller chandelier comes before the larger for the
  // same reason.
  return [
    p.wash(p.down('#2c1d44 0', '#5c3358 40', '#3a2450')),
    ...[-1, 1].map(side =>
      p.path(
        hall.wall(side, 0.6, back, -1700, 520),
        p.between([side < 0 ? 0 : 1080, 0, side < 0 ? l : r, 0], '#3b2450', '#9a5060'),
      ),
    ),
    p.rect(l, t, r - l, b - t, p.down('#6b3a5c', '#b8646a')),
    window(540, 62),
    window(540 - 140, 46),
    window(540 + 140, 46),
    p.path(
      p.poly([
        [l, b],
        [r, b],
        [1700, 1940],
        [-620, 1940],
      ]),
      p.between([0, b, 0, 1920], '#e09070 0', '#8a4862 25', '#3c2650 65', '#211a3c 100'),
    ),
    p.glow(540, b, 430, 'amber', 0.5, 0.5),
    ...[2.6, 1.9, 1.35].flatMap(z => [-1, 1].map(side => drape(side, z) + pillar(side, z))),
    table(-1),
    table(1),
    ...[-1, 1].map(side => drape(side, 0.92) + pillar(side, 0.92)),
    chandelier(540, 470, 92),
    chandelier(540, 250, 200),
    p.shimmer(540, 1020, 760, 200, 'amber', 90, 0.32),
    p.wash(p.between([0, 1350, 0, 1920], 'ink 0 0', 'ink 100 .6')),
    p.finish('#f6b35e', 0.16, 0.45),
  ];
};

/**
 * Holds the functions themselves, so nothing is drawn until a caller passes one a painter. The
 * keys are plain strings to the type, so a renamed key is not caught by the compiler where it is
 * looked up.
 */
export const saffron: Record<string, Place> = {
  saffron_market: market,
  saffron_stall: stallKitchen,
  saffron_rooftop: rooftop,
  saffron_tram: tram,
  saffron_flowers: flowers,
  saffron_banquet: banquet,
};
