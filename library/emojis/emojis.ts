/** The emojis of a room as SVG shapes on a square of 128, by their keys. */

const INK = '#33203f';
const CREAM = '#fff4de';
const ROSE = '#ee4d72';
/**
 * Besides tears and drops this colours the angel's ring and the clown's diamonds, so a change here
 * shows there too.
 */
const WATER = '#72cdf4';

/**
 * Light tone first, shade second. Each key is both the word a drawing passes as its colour and the
 * id of its gradient. The two tones needn't be related: "blue" runs into a warm yellow.
 */
const TONES = {
  yellow: ['#ffe08a', '#f6a73e'],
  orange: ['#ffab66', '#e9663c'],
  brown: ['#d39a68', '#96593d'],
  grey: ['#dfe4f4', '#9399c4'],
  green: ['#c4e68a', '#5fa86b'],
  violet: ['#c48bea', '#7d45b8'],
  red: ['#ff7a70', '#d92d50'],
  blue: ['#8aa4f2', '#ffd77a'],
  white: ['#fffaf0', '#e2d3dc'],
};

/**
 * The direction is given in fractions of the painted shape's own box, so a small ear and a big
 * head each run through the whole gradient, from the light at the top to the shade at the bottom.
 * The drawings refer to these by id, so they must stand in the same SVG.
 */
export const GRADIENTS = Object.entries(TONES)
  .map(
    ([name, [light, shade]]) =>
      `<linearGradient id="${name}" x1=".2" y1="0" x2=".6" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${shade}"/></linearGradient>`,
  )
  .join('');

/**
 * A key of TONES becomes a reference, "red" giving "url(#red)"; everything else, such as
 * "#ee4d72", passes unchanged. The words in TONES therefore never mean the plain CSS colours of
 * the same name.
 */
const paint = (colour: string) => (colour in TONES ? `url(#${colour})` : colour);
const shape = (path: string, colour: string) => `<path d="${path}" fill="${paint(colour)}"/>`;
/**
 * Round caps reach half the width past both ends, so a finger 17 wide is 8.5 longer at each tip. A
 * stroke in a gradient mustn't be exactly upright or level: its box would have no area and nothing
 * would be painted. The pole of the red flag leans by one unit, from x 28 to 27.
 */
const line = (path: string, width = 5, colour = INK) =>
  `<path d="${path}" fill="none" stroke="${paint(colour)}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
/**
 * Takes the centre and the radii, not the full width and height.
 */
const oval = (x: number, y: number, wide: number, high: number, colour: string) =>
  `<ellipse cx="${x}" cy="${y}" rx="${wide}" ry="${high}" fill="${paint(colour)}"/>`;
/** With its mirror image. */
const both = (left: string) => `${left}<g transform="matrix(-1 0 0 1 128 0)">${left}</g>`;
/**
 * Scales first and moves afterwards, so the shapes must be drawn around 0 0. HEART at 43 70 with
 * scale 1.25 has its lower tip, 12 below its middle, at 70 + 15 = 85. Stroke widths grow along
 * with it.
 */
const at = (x: number, y: number, scale: number, shapes: string) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">${shapes}</g>`;

const face = (tone: string) => oval(64, 68, 54, 54, tone);
/**
 * Flatter and lower than a face: its top is at 73 - 46 = 27 instead of 14, which leaves room for
 * ears or hair.
 */
const head = (tone: string) => oval(64, 73, 51, 46, tone);
/**
 * The glint sits up and to the left. Mirrored by "both" it moves to the right in the other eye;
 * two separate calls keep it on the same side.
 */
const eye = (x: number, y: number) => oval(x, y, 6, 8, INK) + oval(x - 2, y - 3, 2, 2, CREAM);
/**
 * Four points, 10 from the middle, with sides that bend in towards it. Drawn around 0 0 for "at".
 */
const sparkle = (colour: string) => shape('M0-10Q2-2 10 0Q2 2 0 10Q-2 2-10 0Q-2-2 0-10', colour);
const HEART = shape('M0 12C-22-3-8-19 0-7C8-19 22-3 0 12', ROSE);
/**
 * The last two digits of the colour are its opacity, 0x77 of 0xff or about 47%, so the face
 * beneath shows through and has to be painted first.
 */
const CHEEKS = both(oval(30, 84, 9, 6, '#f0687c77'));

/**
 * Each list is painted in order, later shapes over earlier ones: ears come before the head that
 * hides their lower edge, glints after the eyes. The strings are simply joined, so one needn't be
 * complete by itself; "oneHundred" opens its rotated group in the first and closes it in the last.
 */
export const EMOJIS: Record<string, string[]> = {
  sparkly: [
    both(shape('M15 60L17 12Q42 16 56 36z', 'grey') + shape('M24 44L25 23Q38 27 44 36z', '#f3a0b5')),
    head('grey'),
    both(
      oval(42, 68, 14, 15, INK) +
        at(42, 67, 1.05, sparkle(CREAM)) +
        line('M22 88L5 86M24 96L9 101', 3, CREAM),
    ),
    shape('M57 84h14l-7 8z', ROSE),
    line('M50 96q8 8 14-3q6 11 14 3', 4),
    at(115, 42, 1.1, sparkle('#ffd76a')),
  ],
  heartEyes: [
    both(
      line('M46 36L36 6M40 22L24 14M41 21L51 9', 6, '#f2d4a4') +
        shape('M30 58Q2 58 2 36Q26 30 38 46z', 'brown'),
    ),
    oval(64, 76, 45, 46, 'brown'),
    oval(64, 100, 23, 19, CREAM),
    both(at(43, 70, 1.25, HEART) + oval(52, 43, 3, 3, CREAM)),
    oval(64, 92, 8, 6, INK),
    line('M54 105q10 8 20 0', 4),
  ],
  angry: [
    head('brown'),
    both(shape('M40 28Q6 20 3 72Q10 90 24 72z', '#683c39') + eye(45, 68) + line('M33 51L56 62', 6)),
    oval(64, 96, 27, 21, CREAM),
    oval(64, 84, 10, 7, INK),
    shape('M46 108q18-22 36 0z', INK),
    both(shape('M52 108l4-9l4 9z', CREAM)),
    line('M100 8q2 10-8 12M110 8q0 10 10 10M120 28q-10 0-10 10', 4, ROSE),
  ],
  thinking: [
    both(shape('M14 64L14 8Q44 14 58 38z', 'orange') + shape('M22 44V20Q36 25 43 37z', INK)),
    shape('M4 80Q14 28 64 28T124 80Q100 118 64 120Q28 118 4 80', 'orange'),
    shape('M4 80Q42 70 64 100Q86 70 124 80Q100 118 64 120Q28 118 4 80', CREAM),
    eye(46, 66) + eye(86, 64) + line('M34 53h18M76 48q10-9 21-1', 4),
    oval(64, 96, 7, 5, INK) + line('M58 109l17-3', 4),
    oval(40, 114, 15, 12, '#683c39') + line('M44 112l16 7', 10, '#683c39'),
  ],
  tongue: [
    both(oval(17, 66, 16, 17, 'brown') + oval(17, 66, 9, 10, '#f7cfa8')),
    oval(64, 66, 47, 50, 'brown'),
    both(oval(48, 58, 20, 21, '#fbdcb8')) + oval(64, 86, 35, 25, '#fbdcb8'),
    eye(48, 58) + line('M72 60q8-9 17 0') + both(oval(60, 75, 2, 2, INK)),
    shape('M52 90h24v16a12 12 0 0 1-24 0z', ROSE) +
      line('M64 94v11', 2, '#b9304f') +
      line('M42 85q22 14 44 0'),
  ],
  redFlag: [
    shape('M30 16Q52 4 72 18T118 22L104 48L116 76Q92 86 72 72T30 70z', 'red'),
    line('M28 12L27 120', 9, 'grey'),
  ],
  crying: [
    face('yellow'),
    both(shape('M28 62h17v56q-10-3-17-10z', WATER) + line('M24 62q13-10 26 0M26 44q12 0 20-9')),
    oval(64, 92, 13, 17, INK) + oval(64, 102, 8, 6, ROSE),
  ],
  scared: [
    face('blue'),
    both(oval(43, 60, 13, 16, CREAM) + oval(44, 61, 4, 4, INK) + line('M28 39q12 0 20-8', 4)),
    oval(64, 97, 11, 16, INK),
    both(shape('M8 80Q34 84 40 124H22Q6 106 8 80', 'yellow')),
  ],
  sick: [
    face('green'),
    both(line('M32 52l16 8l-16 8') + oval(30, 88, 12, 11, '#4d965f')),
    line('M44 94q5-8 10 0t10 0t10 0t10 0'),
    shape('M108 18q16 22 0 26q-16-4 0-26', WATER),
  ],
  angel: [
    oval(64, 74, 50, 50, 'yellow'),
    line('M26 20a38 12 0 1 0 76 0a38 12 0 1 0-76 0', 7, WATER),
    CHEEKS + both(line('M34 70q10-13 20 0')) + line('M44 92q20 20 40 0'),
  ],
  devil: [
    both(shape('M20 50Q4 26 14 4Q24 22 46 24z', 'red')),
    oval(64, 72, 52, 52, 'violet'),
    both(eye(45, 69) + line('M30 51l24 11')),
    shape('M34 88q30 10 60 0q-8 24-30 24t-30-24', INK) + both(shape('M44 91l10 2l-5 9z', CREAM)),
  ],
  oneHundred: [
    `<g transform="rotate(-9 64 64)">${line('M10 38L25 24L21 76', 11, 'red')}`,
    line('M56 26c-20 0-20 50-3 50s21-50 3-50M101 26c-20 0-20 50-3 50s21-50 3-50', 11, 'red'),
    `${line('M14 97Q60 90 112 94M30 114Q64 108 98 111', 8, 'red')}</g>`,
  ],
  thumbsUp: [
    shape(
      'M34 62Q52 46 56 14Q60 4 70 8Q82 16 74 50H106Q122 54 114 68Q122 80 110 86Q116 98 104 103Q106 118 90 118H54L34 110z',
      'yellow',
    ),
    line('M92 68h20M90 86h18M88 102h14', 3, '#d8842f'),
    line('M16 62h14v52H16z', 10, '#7d8fe8') + shape('M16 62h14v52H16z', '#7d8fe8'),
  ],
  fire: [
    shape(
      'M60 2Q92 22 90 52Q98 48 100 36Q122 70 106 100Q94 124 64 124Q22 124 16 86Q14 60 32 38Q34 52 42 54Q38 26 60 2',
      'red',
    ),
    shape('M66 38Q82 58 78 80Q86 78 90 70Q104 120 64 122Q30 120 34 80Q40 88 46 88Q44 58 66 38', 'orange'),
    shape('M64 78Q92 116 64 122Q38 116 64 78', '#ffe9a6'),
  ],
  clown: [
    both(oval(20, 46, 18, 18, 'red') + oval(34, 26, 16, 16, 'red') + oval(14, 68, 12, 12, 'red')),
    oval(64, 72, 48, 50, 'white'),
    both(shape('M44 38l11 22l-11 20l-11-20z', WATER) + eye(44, 60)),
    line('M38 92q26 28 52 0', 15, ROSE) + line('M38 92q26 28 52 0', 4),
    oval(64, 77, 12, 12, 'red') + oval(60, 73, 3, 3, CREAM),
  ],
  pinchedFingers: [
    line('M96 86Q106 52 72 20', 17, '#e5933a') + line('M80 84Q92 48 66 14', 17, '#f3ad49'),
    line('M62 84Q76 50 60 14', 17, '#fcc760'),
    shape('M24 78Q62 58 104 80Q100 106 82 112V124H40V110Q24 100 24 78', 'yellow'),
    line('M34 82Q28 54 50 26', 20, '#ffdc85') + line('M20 26l9 6M34 8l5 9M98 12l-7 8', 4, CREAM),
  ],
};
