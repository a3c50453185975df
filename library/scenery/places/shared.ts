/*
 * Draws an evening bedroom as a list of picture fragments, made by the painter `p` that the place
 * is called with. The order of the list is the order of painting, so the work goes from back to
 * front: wall, window, curtains, pictures and shelf, then bed, bedside table, floor and rug, with
 * the finish over everything. Two local helpers draw what occurs twice, a curtain and a framed
 * picture, and each joins its pieces into one string. The place is exported under a name in a
 * record.
 */
import { mix, type Place } from '../painter';

const bedroom: Place = p => {
  // The arched opening, 520 to 940 across and 290 to 860 down, serves as the clip for the view.
  // The sky and the hills run past it on each side, from 500 to 960, so that no gap shows at the
  // edge.
  const pane = 'M520 860V330Q520 290 560 290H900Q940 290 940 330V860Z';
  // `x` is the straight outer edge and `side` the direction in which the cloth hangs from it: 1 to
  // the right, -1 to the left. The inner edge is drawn in to half the width at height 760 and
  // opens to 0.72 of it at the hem. With 450, 130 and 1 it goes from 580 through 515 to about 544.
  // The three folds follow the same bend with smaller shares, which keeps them inside the cloth.
  const curtain = (x: number, w: number, side: number) =>
    p.path(
      `M${x} 240H${x + side * w}Q${x + side * w * 0.9} 600 ${x + side * w * 0.5} 760Q${x + side * w * 0.66} 860 ${x + side * w * 0.72} 1000H${x}Z`,
      p.across('#f3cfc0', '#c58a98'),
    ) +
    [0.2, 0.42, 0.64]
      .map(k =>
        p.line(
          `M${x + side * w * k} 244Q${x + side * w * k * 0.96} 600 ${x + side * w * k * 0.55} 760Q${x + side * w * k * 0.7} 860 ${x + side * w * k * 0.74} 994`,
          '#a86a86',
          7,
          'opacity=".28"',
        ),
      )
      .join('');
  // Shadow, frame, picture, hill and sun, in that order. The frame takes 12 from each side, so `w`
  // and `h` must be over 24. Hill and sun are placed by shares of the size: at 132, 400 with 136
  // by 176, the sun's centre is at about 227, 456. Both its radii come from `w`, which keeps it
  // round in a tall frame.
  const picture = (x: number, y: number, w: number, h: number, a: string, b: string) =>
    p.rect(x + 7, y + 9, w, h, '#5a3b66', 'opacity=".35"') +
    p.rect(x, y, w, h, '#f6e4cd') +
    p.rect(x + 12, y + 12, w - 24, h - 24, p.down(a, mix(a, 'cream', 0.4))) +
    p.path(
      `M${x + 12} ${y + h - 12}V${y + h * 0.66}Q${x + w * 0.34} ${y + h * 0.4} ${x + w * 0.58} ${y + h * 0.64}Q${x + w * 0.76} ${y + h * 0.5} ${x + w - 12} ${y + h * 0.7}V${y + h - 12}Z`,
      b,
    ) +
    p.oval(x + w * 0.7, y + h * 0.32, w * 0.09, w * 0.09, 'cream');
  // Some rows are computed. The books stand 30 apart, and their tops step down from 650 by 7 each,
  // since `i * 37` modulo 30 gives 0, 7, 14, 21, 28. The blanket has 8 by 3 patches; a step to the
  // right or down moves the colour on by 2 of 5, so patches that share an edge differ. The floor
  // lines spread towards the viewer: 1340, 1364, about 1418. The floor must come after the bed and
  // table, because it covers their lower edges at 1330.
  return [
    p.wash(p.between([0, 0, 1080, 900], '#8a6a98 0', '#b98aa2 45', '#9a7299 100')),
    p.times(11, i => p.rect(i * 104 - 20, 0, 46, 1230, '#fdebcb', 'opacity=".05"')),
    p.group({ blur: 12 }, p.path('M80 560L420 700V1130L80 990Z', 'amber', 'opacity=".28"')),
    // Evening outside the window.
    p.path('M498 884V320Q498 266 552 266H908Q962 266 962 320V884Z', p.across('#fdebcb', '#c99a9c')),
    p.group(
      { clip: p.clip(pane) },
      p.rect(500, 280, 460, 600, p.down('#7a6ba5 0', '#e08f97 45', '#fbc98c 78')),
      p.clouds(7, 6, { x: [540, 920], y: [380, 640], w: [60, 130], h: [5, 12] }, 'cream', () => 0.5),
      p.glow(660, 700, 300, 'cream', 0.9),
      p.oval(660, 700, 40, 40, '#fffaf0'),
      p.path(
        p.ridge(
          [
            [500, 770],
            [620, 730],
            [740, 760],
            [860, 710],
            [960, 740],
          ],
          880,
        ),
        '#a8709a',
      ),
      p.path(
        p.ridge(
          [
            [500, 820],
            [640, 800],
            [780, 826],
            [960, 790],
          ],
          880,
        ),
        '#6a4a80',
      ),
    ),
    p.line('M730 290V860M520 560H940', '#f6dcc2', 16),
    p.line('M736 290V860M520 567H940', '#b98490', 4, 'opacity=".6"'),
    p.path('M470 880H990V912H470Z', p.down('#fdebcb', '#b98490')),
    p.tuft(860, 820, 110, 13, ['#55785a', '#7fa37a', '#3f6a5c'], 72, 0.22),
    p.lit('M818 816H902L888 880H832Z', '#e08a6c', 'cream', 3, 3),
    p.line('M430 236H1030', '#6a4a72', 16),
    p.oval(430, 236, 16, 16, '#6a4a72'),
    curtain(450, 130, 1),
    curtain(1012, 130, -1),
    picture(132, 400, 136, 176, '#8fcfc0', '#2c8088'),
    picture(292, 446, 108, 130, '#f6b35e', '#d0617c'),
    p.path('M110 760H400V782H110Z', p.down('#fbd9b8', '#a8708a')),
    ...(['#d0617c', '#2c8088', '#f6b35e', '#5d6d92', '#f08a6c'] as const).map((c, i) =>
      p.lit(`M${130 + i * 30} 760V${650 + ((i * 37) % 30)}H${156 + i * 30}V760Z`, c, 'cream', 2, 2),
    ),
    p.tuft(346, 720, 90, 11, ['#55785a', '#7fa37a'], 80, 0.26),
    p.lit('M318 716H374L366 760H326Z', '#f6e4cd', '#fffaf0', 3, 3),
    p.bulbs([70, 190], [560, 160], 70, 9, ['amber', 'cream'], 11, 0.5),
    p.bulbs([560, 160], [1020, 200], 54, 8, ['amber', 'cream'], 11, 0.5),
    // Bed with a patchwork blanket.
    p.lit(
      'M420 1330V900Q424 850 480 852Q760 820 1120 850V1330Z',
      p.across('#a8605f', '#6a3d62'),
      'amber',
      4,
      5,
    ),
    p.path('M440 1090Q430 1010 500 1004H1120V1330H440Z', p.down('#fdebdc', '#d9b3b8')),
    p.lit(
      'M500 1020Q478 930 560 920Q680 906 760 926Q786 980 760 1026Q620 1046 500 1020Z',
      p.down('#fff3e2', '#e0b8b8'),
      '#fffaf0',
      3,
      4,
    ),
    p.lit(
      'M800 1020Q782 936 860 924Q980 910 1070 930V1026Q920 1046 800 1020Z',
      p.down('#9fd0c4', '#4f8f96'),
      '#fffaf0',
      3,
      4,
    ),
    p.group(
      { clip: p.clip('M430 1330V1130Q440 1080 520 1084Q800 1060 1120 1084V1330Z') },
      ...Array.from({ length: 24 }, (_, i) =>
        p.rect(
          420 + (i % 8) * 92,
          1050 + Math.floor(i / 8) * 96,
          92,
          96,
          ['#d0617c', '#f0a06c', '#8a5f9a', '#f6c98c', '#4f8f96'][(i * 2 + Math.floor(i / 8)) % 5]!,
        ),
      ),
      p.rect(420, 1050, 700, 300, p.down('cream 0 .22', 'plum 100 .4')),
    ),
    // Bedside table with a lamp.
    p.lit('M180 1330V1096H380V1330Z', p.across('#c98a7c', '#7a4a70'), 'cream', 4, 4),
    p.rect(166, 1076, 228, 24, p.down('#fbd9b8', '#a8708a'), 'rx="6"'),
    p.rect(204, 1140, 152, 66, '#8a5676', 'rx="8"'),
    p.oval(280, 1172, 9, 9, 'cream'),
    p.lit('M262 1076Q246 1030 270 1000H292Q316 1030 300 1076Z', '#4f8f96', 'cream', 3, 3),
    p.glow(281, 940, 460, 'amber', 0.6),
    p.path('M236 1000L256 890H306L326 1000Z', p.down('#fff3d6', 'amber')),
    p.rect(-20, 1326, 1120, 640, p.down('#a87a8c 0', '#7d5680 40', '#5a3b66')),
    p.rect(-20, 1318, 1120, 14, '#f3cfc0'),
    p.times(7, i => p.line(`M-20 ${1340 + i ** 1.7 * 24}H1100`, '#5a3b66', 4, 'opacity=".3"')),
    p.path(
      'M180 1480Q540 1410 900 1480Q1040 1560 940 1660Q540 1750 140 1660Q40 1560 180 1480Z',
      p.down('#f3cfc0', '#c58a98'),
    ),
    p.line(
      'M216 1510Q540 1448 864 1510Q970 1566 890 1636Q540 1710 190 1636Q110 1566 216 1510Z',
      '#d0617c',
      9,
      'opacity=".5"',
    ),
    p.finish('#f6b35e', 0.14, 0.22),
  ];
};

/**
 * The place is found by this key, not by the constant's name. The "You" tag in library/tags.ts
 * asks for a background of the same name.
 */
export const shared: Record<string, Place> = { bedroom_03: bedroom };
