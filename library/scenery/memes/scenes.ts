/*
 * Describes the scenery of each meme as functions that are handed a painter and return SVG parts
 * in painting order. A back fills the whole sheet and ends with `finish`; a front leaves open the
 * places where the avatars should show and has no such last wash, as that would cover them too.
 * The coordinates are fixed for 900 × 1200, so the painter must be made with that size instead of
 * its default one. Within a list, a new random call changes the random details of the parts after
 * it.
 */
import { mix, type Place } from '../painter';
import { bookPile, bubble, cat, paperRoll, pine, rays, shelf, sparkle } from './props';

/** What lies behind and in front of a meme's avatars, on 900 × 1200. Without `back` a story's place stands behind. */
export interface MemeScene {
  back?: Place;
  front: Place;
}

/**
 * Left open so that it can serve both as a stroke and, once closed along the left side, as an
 * area. Both ends lie 20 outside the sheet, which hides the round caps of a stroke 26 wide.
 */
const BOLT = 'M500 -20L410 330L486 320L400 690L490 670L400 1220';
/**
 * The large arc is a circle of radius 300 around about (435, 390), open at the bottom where the
 * sides spread outwards. They end at 1210, just below the sheet, so the hole has no lower edge
 * inside the picture.
 */
const KEYHOLE = 'M285 650A300 300 0 1 1 585 650L730 1210H140Z';

export const MEME_SCENES: Record<string, MemeScene> = {
  sixftdistancing: {
    // The 14 marks in the snow form a trail in perspective. `part` runs from 0 to 1, taking them
    // from (810, 730) with a half width of 5 to (630, 1180) with 22, while `i % 2` sets every
    // second one to the right. The power of 1.6 crowds them together in the distance.
    back: p => [
      p.wash(p.down('#6f8fd0 0', '#f3c4c4 42', 'cream 55')),
      p.glow(760, 470, 380, 'cream', 0.8),
      p.lit('M-60 700L130 330L300 540L480 380L640 560L760 470L960 700Z', '#8c94c4', '#ffffff', 22, 26),
      p.lit('M300 700L560 500L700 620L860 560L960 700Z', '#a9b4d8', '#ffffff', 14, 16),
      p.path('M0 700Q450 610 900 660V1200H0Z', p.down('#ffffff', '#b5c3e6')),
      pine(p, 640, 690, 130),
      pine(p, 700, 672, 90),
      p.times(14, (i, part) =>
        p.oval(
          810 - part * 230 + (i % 2) * (10 + part * 40),
          730 + part ** 1.6 * 450,
          5 + part * 17,
          2 + part * 9,
          '#93a2cf',
        ),
      ),
      p.times(60, () => p.oval(p.rnd(0, 900), p.rnd(0, 1200), 4, 4, '#ffffff', 'opacity=".8"')),
      p.finish('mist', 0.1, 0.15),
    ],
    // The box is given as x, y, width and height, followed by the tail's root and its tip. The
    // root at 290 lies above the box's lower edge at 312, so the two shapes join without a gap.
    front: p => [bubble(p, [380, 120, 474, 192], [520, 290], [460, 420])],
  },
  kitchenroadtrip: {
    // The lines at the top are only strokes, so whoever stands behind is seen through the frame,
    // while the body from 590 downwards hides the rest. Bumper and wheels come after the body
    // because they overlap it.
    front: p => [
      p.line('M60 610L120 150H780L840 610', '#b9835a', 26),
      p.line('M540 610A105 105 0 0 1 760 610', 'ink', 22),
      p.path('M40 590H860L890 1090H10Z', '#c9956a'),
      p.path('M40 590H860L830 630H70Z', '#a8734f'),
      p.rect(0, 650, 900, 116, 'plum'),
      ...[160, 740].flatMap(x => [
        p.rect(x - 80, 1070, 160, 130, 'ink', 'rx="30"'),
        p.oval(x, 890, 78, 78, 'cream'),
        p.oval(x, 890, 52, 52, 'amber'),
      ]),
      p.times(4, i => p.line(`M310 ${836 + i * 38}H590`, '#7d5238', 14)),
      p.rect(-10, 1020, 920, 74, 'mist', 'rx="30"'),
      p.line('M380 1057H520M490 1040l32 17l-32 17', 'rose', 10),
    ],
  },
  fancygroceries: {
    // The shelves start at -10 and are 930 wide, so no end of a board shows within the sheet. The
    // floor comes after them and the glow after both, as it has to brighten what is already there.
    back: p => [
      p.wash(p.down('glass', 'teal')),
      p.times(4, i => shelf(p, -10, 300 + i * 190, 930, 62, 130, 'teal')),
      p.rect(0, 900, 900, 300, p.down('cream', '#c99a9c')),
      p.path('M300 900H600L780 1200H120Z', '#b03a5b'),
      p.glow(450, 380, 520, 'cream', 0.75),
      p.bulbs([0, 40], [900, 40], 50, 11, ['amber', 'cream'], 12),
      p.finish('amber'),
    ],
    // The goods come before the basket, whose tinted side and bars then lie over them. The nine
    // bars lean with the basket: their tops spread from 190 to 710 and their feet from 240 to 660,
    // so only the middle one, at 450, is upright.
    front: p => [
      p.line('M300 860L230 600', '#e0a56c', 56),
      p.line('M232 650l30 -14M246 704l30 -14', 'cream', 8),
      p.tuft(640, 760, 190, 9, ['moss', '#7fa37a'], 40),
      p.rect(540, 680, 60, 200, 'deep', 'rx="24"') + p.rect(558, 610, 24, 90, 'amber', 'rx="6"'),
      p.times(16, () => p.oval(p.rnd(330, 500), p.rnd(760, 900), 38, 36, p.pick(['coral', 'rose', 'amber']))),
      p.path('M190 790H710L660 1060H240Z', 'plum', 'opacity=".45"'),
      p.times(9, (_, part) => p.line(`M${190 + part * 520} 790L${240 + part * 420} 1060`, 'amber', 7)),
      p.line('M190 790H710L660 1060H240ZM206 880H694M224 970H676M240 1060v70H660v-70', 'amber', 14),
      ...[270, 630].map(x => p.oval(x, 1160, 32, 32, 'ink')),
      ...[130, 250, 680, 790].map((x, i) => sparkle(p, x, 560 - (i % 3) * 150, 44 - i * 5)),
    ],
  },
  toiletpaper: {
    // Rows are stacked from the floor up with 4, 3, 3, 2, 2, 2 and 2 rolls, each row counted from
    // the right and every second one pushed 30 to the left. They stand 100 apart although a roll
    // is 114 deep below its top, so each roll covers a little of the one beneath.
    back: p => [
      p.wash(p.down('glass', 'teal')),
      p.times(10, i => p.line(`M0 ${i * 100}H900M${i * 100} 0V1000`, 'cream', 4, 'opacity=".3"')),
      p.rect(0, 1000, 900, 200, p.down('slate', 'indigo')),
      p.times(7, row =>
        p.times(row < 3 ? 4 - Math.ceil(row / 2) : 2, i =>
          paperRoll(p, 850 - i * 110 - (row % 2) * 30, 1020 - row * 100),
        ),
      ),
      p.group(
        { move: 'translate(770 240) scale(1.75)' },
        paperRoll(p, 0, 0),
        p.path('M-46 38H46v8q-4 20 -22 20t-22 -18h-4q-4 18 -22 18t-22 -20Z', 'ink'),
        p.line('M-20 84q22 14 42 -4', 'ink', 4),
      ),
      p.finish('amber', 0.1, 0.25),
    ],
    front: p => [
      bubble(p, [196, 46, 400, 208], [560, 190], [668, 300]),
      bubble(p, [300, 536, 328, 176], [350, 566], [270, 460]),
    ],
  },
  quarantinefriendly: {
    // The warm glow and the bulbs follow the shelves so that their light falls on the books.
    back: p => [
      p.wash(p.down('#e8a27c', 'mauve')),
      p.times(3, i => shelf(p, 520, 290 + i * 170, 330, 30, 110, 'mauve')),
      p.glow(620, 200, 520, 'amber', 0.7),
      p.bulbs([60, 110], [840, 110], 36, 10, ['amber', 'cream'], 11),
      p.finish('amber'),
    ],
    // With `evenodd` the inner outline cuts a window out of the wall, and the avatars show through
    // it. The order hides the joints: the sill covers the cat's lower edge and the open foot of
    // the frame, and the planter, whose top is at 1020, covers the leaves' roots at 1030.
    front: p => [
      p.path(
        'M0 0H900V1200H0ZM80 900H820V210Q820 70 680 70H220Q80 70 80 210Z',
        'indigo',
        'fill-rule="evenodd"',
      ),
      p.line('M80 900V210Q80 70 220 70H680Q820 70 820 210V900', 'cream', 26),
      p.line('M610 330l130 -130M640 400l130 -130', '#ffffff', 14, 'opacity=".3"'),
      cat(p, 660, 886, 0.85, 'amber'),
      p.rect(30, 880, 840, 40, 'cream', 'rx="10"'),
      p.times(8, i => p.tuft(130 + i * 92, 1030, 130, 7, ['moss', '#7fa37a'], 55)),
      p.times(15, i => p.oval(110 + i * 49, p.rnd(930, 1000), 17, 17, p.pick(['rose', 'coral', 'amber']))),
      p.path('M70 1020H830L800 1150H100Z', 'teal'),
      p.path('M450 1122c-70 -44 -30 -92 0 -56c30 -36 70 12 0 56', 'cream'),
    ],
  },
  airport: {
    back: p => [
      p.wash(p.down('#7a9fd6 0', '#fbc9a0 65')),
      p.clouds(8, 8, { x: [0, 900], y: [200, 600], w: [80, 170], h: [10, 22] }, 'cream', () => 0.7),
      p.group(
        { move: 'translate(520 350) rotate(-14)' },
        p.path('M-110 0l-16 -46h22l30 32H80q46 14 0 28H10l-50 46h-24l26 -46H-96Z', '#ffffff'),
      ),
      p.line('M0 20H900M0 780H900M20 0V780M320 0V780M660 0V780', 'indigo', 20),
      p.rect(0, 780, 900, 420, p.down('mist', 'slate')),
      p.line('M780 400V330', 'indigo', 10) + p.oval(780, 322, 16, 16, 'rose'),
      p.rect(700, 560, 160, 260, 'teal', 'rx="46"'),
      p.rect(676, 400, 208, 170, 'cream', 'rx="52"') + p.rect(698, 428, 164, 112, 'ink', 'rx="36"'),
      p.line('M742 464v18M818 464v18M760 508q20 16 40 0', 'glass', 12),
      p.lit('M670 720H910V1110H670Z', 'indigo', 'amber', 0, 18),
      p.line('M400 1010v-60h60v60', 'ink', 9) + p.rect(360, 1000, 140, 170, 'coral', 'rx="20"'),
      p.finish('amber', 0.1, 0.2),
    ],
    // Three bubbles with tails to two sides: the first and third point to x 700, the second to
    // 240. The boxes leave room between them, so no bubble hides another one's text.
    front: p => [
      bubble(p, [180, 26, 424, 248], [560, 220], [700, 390]),
      bubble(p, [224, 446, 348, 188], [290, 490], [240, 425]),
      bubble(p, [344, 730, 320, 196], [600, 760], [700, 590]),
    ],
  },
  women_vs_cat: {
    back: p => [
      p.wash(p.radial([0.3, 0.2, 0.7], 'coral', '#8a2f55', 'plum')),
      rays(p, [250, 230], 'ink', 0.16),
      p.path('M520 40l-50 120h44l-34 110l104 -140h-48l40 -90Z', 'amber'),
      p.finish('rose'),
    ],
    // The ground rises from about 600 and hides what stands lower behind it. The cat comes after
    // the plate and is therefore seen lying on it.
    front: p => [
      p.path('M0 660Q230 560 450 620T900 540V1200H0Z', 'indigo'),
      p.line('M-10 664Q230 560 450 620T910 536', 'cream', 14),
      p.stars(40, 0, 680, 900, 220),
      p.path('M150 700a56 56 0 1 0 60 80a48 48 0 0 1 -60 -80', 'cream'),
      p.oval(650, 1070, 230, 74, 'rose') + p.oval(650, 1052, 214, 54, mix('rose', 'cream', 0.25)),
      cat(p, 680, 1060, 1.2, 'coral'),
      p.group(
        { move: 'translate(430 1000) rotate(-16)' },
        p.rect(0, 0, 76, 128, 'ink', 'rx="14"') + p.rect(7, 9, 62, 108, 'glass', 'rx="8"'),
      ),
      ...[0, 1, 2].map(i => sparkle(p, 640 + i * 70, 780 - i * 44, 14 + i * 7, 'amber')),
    ],
  },
  quillmoorboss: {
    // Rays, frame and cushion share the middle line x = 445, so they have to be moved together.
    back: p => [
      p.wash(p.radial([0.5, 0.3, 0.8], 'teal', 'deep', 'ink')),
      rays(p, [445, 300], 'amber', 0.12, 18),
      p.path('M230 900V260L200 150L320 200L445 120L570 200L690 150L660 260V900Z', 'amber'),
      p.rect(268, 236, 354, 700, p.down('#b03a5b', 'plum'), 'rx="70"'),
      p.finish('amber'),
    ],
    // The pile ends at 760 and the desk's edge begins at 756; drawn later, the edge covers the
    // gap, and the books seem to stand behind it.
    front: p => [
      bookPile(p, 50, 760, 6),
      p.leaf(750, 720, 270, 16, 'cream', 0.2) + p.line('M750 720L800 540', 'slate', 4),
      p.rect(706, 690, 88, 74, 'ink', 'rx="18"'),
      p.rect(20, 790, 860, 410, '#43284a') + p.rect(-10, 756, 920, 50, '#8a5256', 'rx="12"'),
      p.line('M70 860H380M520 860H830', 'amber', 6) + sparkle(p, 450, 860, 40, 'amber'),
    ],
  },
  leavinghome: {
    // The six books rise along a root curve, steep at first and then flatter: the first is at
    // (190, 420), the last at about (815, 85), while their tilt goes from -25 to 20 degrees.
    back: p => [
      p.wash(p.down('indigo 0', 'mauve 40', 'coral 66')),
      p.stars(70, 0, 0, 900, 420),
      p.glow(760, 700, 420, 'amber', 0.8),
      p.path('M0 780Q300 680 560 760T900 720V1200H0Z', p.down('teal', 'deep')),
      p.rect(-20, 470, 330, 400, 'indigo') + p.path('M-80 480L130 270L350 480Z', 'ink'),
      p.rect(110, 620, 130, 250, 'amber') + p.path('M110 620L50 590V900L110 870Z', 'rose'),
      p.path('M110 870H240L860 1200H300Z', 'amber', 'opacity=".4"'),
      p.glow(175, 740, 260, 'amber'),
      p.times(6, i =>
        p.group(
          { move: `translate(${190 + i * 125} ${420 - Math.sqrt(i) * 150}) rotate(${i * 9 - 25})` },
          p.path('M0 0q-26 -26 -58 -12v44q32 -12 58 12q26 -24 58 -12v-44q-32 -14 -58 12', 'cream'),
          p.line('M0 0v44', 'mauve', 3),
        ),
      ),
      p.finish('coral'),
    ],
    // The pile's lower edge and the suitcase's upper edge are both at 900, so the books rest on it
    // only as long as the two values agree.
    front: p => [
      bookPile(p, 130, 900, 3),
      p.rect(70, 900, 300, 190, 'coral', 'rx="22"') + p.line('M130 904v182M310 904v182', 'plum', 16),
      p.path('M0 1020Q450 980 900 1020V1200H0Z', 'ink'),
    ],
  },
  curiositytrait: {
    back: p => [
      p.wash(p.down('plum', 'mauve')),
      p.times(7, i => shelf(p, 0, 170 + i * 170, 900, 34, 130, 'plum')),
      p.glow(430, 380, 480, 'amber', 0.9),
      p.finish('amber'),
    ],
    // The sheet's outline and the keyhole form one path, and `evenodd` leaves the keyhole empty.
    // The same outline is then stroked twice, a thin light line on a broad one, which must follow
    // the cut exactly.
    front: p => [
      p.path(`M0 0H900V1200H0Z${KEYHOLE}`, 'deep', 'fill-rule="evenodd"'),
      p.line(KEYHOLE, 'amber', 26) + p.line(KEYHOLE, 'cream', 5),
      ...[90, 790].map((x, i) =>
        p.group(
          { move: `translate(${x} ${820 - i * 60}) rotate(${i * 32 - 16})` },
          p.line('M-34 -40a36 36 0 1 1 52 32q-18 10 -18 34M0 64v1', 'glass', 18),
        ),
      ),
      ...[80, 820, 760].map((x, i) => sparkle(p, x, 90 + i * i * 250, 36, 'amber')),
    ],
  },
  thatsallfolks: {
    back: p => [
      p.wash(p.down('ink', 'indigo', 'plum')),
      p.stars(110, 0, 0, 900, 900),
      p.beam([480, -100], [120, 1200], [840, 1200], 'cream', 0.8),
      p.glow(480, 540, 420, 'amber', 0.6),
      p.finish('rose'),
    ],
    // One half of the curtain is described and drawn twice. The second transform turns x into 900
    // - x, so the edge at 330 reappears at 570 and the avatars stand in the gap between.
    front: p => [
      ...['', 'translate(900 0) scale(-1 1)'].map(move =>
        p.group(
          { move },
          p.path('M0 0H330Q290 500 90 720Q170 900 170 1200H0Z', '#a82f52'),
          p.line('M70 0Q70 480 24 720Q50 900 44 1200M200 0Q180 480 58 720Q110 900 112 1200', '#7a2246', 22),
          p.line('M-10 730L96 716', 'amber', 26),
        ),
      ),
      p.times(5, i => p.oval(90 + i * 180, 10, 120, 110, '#c23f62', 'stroke="#f6b35e" stroke-width="10"')),
      p.rect(0, 1080, 900, 120, 'ink'),
      p.times(7, i => p.path(`M${50 + i * 120} 1082a40 40 0 0 1 80 0Z`, 'amber')),
      p.times(22, () =>
        p.leaf(p.rnd(120, 780), p.rnd(680, 1040), 34, p.rnd(0, 360), p.pick(['rose', 'cream']), 0.5),
      ),
    ],
  },
  vs: {
    // Closing the bolt along the left side of the sheet colours that half, and its edge falls
    // exactly under the bolt that the front draws.
    back: p => [
      p.wash(p.down('teal', 'indigo')),
      p.path(`${BOLT}H-20V-20Z`, p.down('coral', '#8a2f55')),
      rays(p, [450, 760], 'cream', 0.12, 20),
      p.finish('amber'),
    ],
    // Both letters are strokes rather than text, so the drawing does not depend on an installed
    // font.
    front: p => [
      p.line(BOLT, 'amber', 26) + p.line(BOLT, 'cream', 10),
      p.oval(450, 800, 136, 136, 'ink', 'stroke="#f6b35e" stroke-width="14"'),
      p.line('M362 746l38 110l40 -110M532 756c-60 -36 -88 26 -30 44c58 20 26 84 -36 46', 'cream', 24),
    ],
  },
  yuno: {
    back: p => [
      p.wash(p.radial([0.55, 0.4, 0.8], 'amber', 'coral', 'rose')),
      rays(p, [490, 480], 'cream', 0.2, 16),
      p.finish('amber'),
    ],
    // The pale plate at the bottom comes last and covers the lower end of the tilted phone if the
    // two meet.
    front: p => [
      p.group(
        { move: 'translate(40 600) rotate(-10)' },
        p.rect(0, 0, 210, 400, 'ink', 'rx="34"') + p.rect(14, 18, 182, 364, 'teal', 'rx="22"'),
        p.line('M105 100v120M60 178l45 46l45 -46M56 270h98', 'cream', 18),
      ),
      p.rect(26, 950, 848, 200, '#fffaf0', 'rx="36" stroke="#17132b" stroke-width="6"'),
    ],
  },
};
