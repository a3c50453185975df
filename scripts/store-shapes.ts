/** The shapes that the pictures of the store and the rewards are made of, as SVG. */

const gradient = (id: string, ...colours: string[]) =>
  `<linearGradient id="${id}" x2=".3" y2="1">${colours
    .map((colour, index) => `<stop offset="${index / (colours.length - 1)}" stop-color="${colour}"/>`)
    .join('')}</linearGradient>`;

/**
 * Each key must equal the id inside its gradient, as `svg` searches for the key. `light` is
 * measured in the shape's own units around its centre, not by the shape's box, so it fades out 100
 * units from the centre in a halo and in a ray alike.
 */
const PAINTS = {
  rose: gradient('rose', '#ff9d8e', '#f0587c', '#c23a6b'),
  gold: gradient('gold', '#ffe3a3', '#f6b35e', '#dd8a3c'),
  teal: gradient('teal', '#56b3ad', '#2c8088', '#1d5c6b'),
  wood: gradient('wood', '#a8664c', '#6e3b3f'),
  mint: gradient('mint', '#b9ecdf', '#8fcfc0'),
  light:
    '<radialGradient id="light" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="100"><stop stop-color="#f6b35e" stop-opacity=".8"/><stop offset="1" stop-color="#f08a6c" stop-opacity="0"/></radialGradient>',
};

/** A whole picture with the paints that its shapes use. */
export function svg(width: number, height: number, ...shapes: string[]) {
  const body = shapes.join('');
  // A shape names its paint as `url(#rose)`, so a picture of hearts alone gets just the `rose`
  // gradient. New shapes need no registration as long as their paint is in the table.
  const paints = Object.entries(PAINTS).flatMap(([id, paint]) => (body.includes(`#${id}`) ? paint : []));
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}"><defs>${paints.join('')}</defs>${body}</svg>`;
}

/** Shapes are drawn around their centre, 100 wide. */
export const at = (x: number, y: number, size: number, shape: string, turn = 0) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${size / 100})">${shape}</g>`;

/**
 * The filled outline comes first and the white gloss on its upper left lies over it.
 */
export const HEART =
  '<path d="M0 44C-10 37-48 12-48-15C-48-45-12-52 0-25C12-52 48-45 48-15C48 12 10 37 0 44Z" fill="url(#rose)" stroke="#8f2a5c" stroke-width="2.5"/><path d="M-37-14C-37-25-30-31-22-31" fill="none" stroke="#fff" stroke-opacity=".7" stroke-width="6" stroke-linecap="round"/>';
export const SPARK = '<path d="M0-50Q6-6 50 0Q6 6 0 50Q-6 6-50 0Q-6-6 0-50Z" fill="#fdebcb"/>';
export const COIN = `<circle r="47" fill="url(#gold)" stroke="#b8692e" stroke-width="3"/><circle r="35" fill="#e59a45" stroke="#ffe3a3" stroke-width="3"/>${at(0, 0, 54, SPARK)}`;
/**
 * The radius is 100, so a halo is twice as wide as the size given to `at`: size 120 gives a radius
 * of 120.
 */
export const HALO = '<circle r="100" fill="url(#light)"/>';
/**
 * The rays stand about 25.7 degrees apart and are each some 12.6 degrees wide, so the gaps are
 * about as wide as the rays.
 */
export const RAYS = Array.from({ length: 14 }, (_, ray) =>
  at(0, 0, 100, '<path d="M0 0L-11-100H11Z" fill="url(#light)"/>', (ray * 360) / 14),
).join('');

/**
 * The rim lies just above the centre; what is painted before the bowl and reaches below the rim
 * disappears behind it.
 */
export const BOWL =
  '<path d="M-18 24h36l4 8h-44z" fill="#1d5c6b"/><path d="M-50-6H50C48 16 26 27 0 27S-48 16-50-6Z" fill="url(#teal)"/><rect x="-52" y="-9" width="104" height="6" rx="3" fill="#8fcfc0"/>';
export const BASKET =
  '<path d="M-48-6H48L39 30Q38 34 33 34H-33Q-38 34-39 30Z" fill="url(#gold)"/><path d="M-44 8H44M-41 21H41M-28-4l4 38M-9-4l1 38M9-4l-1 38M28-4l-4 38" stroke="#b8692e" stroke-width="2"/><rect x="-52" y="-11" width="104" height="9" rx="4.5" fill="#c97a38"/>';
/**
 * Shares its centre with `CHEST`, whose upper edge at -9 overlaps the lid's lower edge at -6. It
 * is a separate shape so that the contents can be painted between the two.
 */
export const CHEST_LID =
  '<path d="M-46-6V-40Q-46-58-28-58H28Q46-58 46-40V-6Z" fill="#4a2440" stroke="#f6b35e" stroke-width="4"/>';
export const CHEST =
  '<rect x="-48" y="-6" width="96" height="38" rx="4" fill="url(#wood)"/><path d="M-50-9H50v8H-50zM-38-2h8v34h-8zM30-2h8v34h-8z" fill="url(#gold)"/><rect x="-9" y="-4" width="18" height="21" rx="4" fill="url(#gold)"/><path d="M0 4v6" stroke="#4a2440" stroke-width="4" stroke-linecap="round"/>';
export const GIFT =
  '<rect x="-38" y="-8" width="76" height="52" rx="6" fill="url(#teal)"/><rect x="-44" y="-22" width="88" height="18" rx="5" fill="#56b3ad"/><path d="M-7-22H7V44H-7z" fill="url(#gold)"/><path d="M0-24C-14-52-38-36-22-26ZM0-24C14-52 38-36 22-26Z" fill="none" stroke="#f6b35e" stroke-width="6" stroke-linejoin="round"/>';
/**
 * The print is a whole `HEART`, so a picture with a shirt needs the `rose` paint too.
 */
export const SHIRT = `<path d="M-16-42Q0-28 16-42L48-26L38-4L27-9V44H-27V-9L-38-4L-48-26Z" fill="#fdebcb" stroke="#fdebcb" stroke-width="4" stroke-linejoin="round"/>${at(0, 2, 30, HEART)}`;

/** Rows of hearts from the top one down, the lowest at `bottom`. */
export const pile = (x: number, bottom: number, size: number, rows: number[]) =>
  rows
    .flatMap((count, row) =>
      Array.from({ length: count }, (_, place) => {
        // Counts from the middle of the row: three hearts get -1, 0 and 1, two get -0.5 and 0.5.
        const offset = place - (count - 1) / 2;
        // Rows 2, 3, 4 of size 25 with the bottom at 54 lie at 30, 42 and 54. Lower rows are
        // painted later and so overlap those above.
        const y = bottom - (rows.length - 1 - row) * size * 0.48;
        // Neighbours are 0.7 of a size apart, so they overlap, and they lean outwards: four in a
        // row turn from -19.5 to 19.5 degrees.
        return at(x + offset * size * 0.7, y, size, HEART, offset * 13);
      }),
    )
    .join('');
