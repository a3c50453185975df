/** Draws the chat's reactions, channel pictures and banners: `npx tsx library/chat/draw.ts`. */
import { mkdirSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright-core';
import { findBrowser } from '../../scripts/find-browser.mjs';
import { drawPictures } from '../../scripts/picture-studio';
import { EMOJIS, GRADIENTS } from '../emojis/emojis';

/**
 * createRequire gives this ES module a CommonJS require, resolved from its own URL, and gifenc is
 * loaded through it.
 */
const { GIFEncoder, quantize, applyPalette } = createRequire(import.meta.url)('gifenc');

/**
 * Side of a finished GIF in pixels. The shapes are drawn in a 128-unit box and shrunk to this by
 * drawImage.
 */
const SIZE = 72;
/**
 * At a delay of 90 ms a frame, twelve frames make a loop of 1.08 seconds.
 */
const FRAMES = 12;

/**
 * The viewBox equals the size, so one unit is one pixel. Shapes go in unescaped and must be valid
 * markup.
 */
const svg = (width: number, height: number, shapes: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">${shapes}</svg>\n`;
const stroke = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
const fill = (path: string, colour: string) => `<path d="${path}" fill="${colour}"/>`;
/**
 * A four-pointed star whose `size` runs from centre to tip. Its sides curve inwards because the
 * centre is the control point of each: star(98, 34, 22) starts at 98,12 and bends past 98,34 to
 * 120,34.
 */
const star = (x: number, y: number, size: number) =>
  fill(
    `M${x} ${y - size}q0 ${size} ${size} ${size}q${-size} 0 ${-size} ${size}q0 ${-size} ${-size} ${-size}q${size} 0 ${size} ${-size}`,
    '#fdebcb',
  );

/**
 * Names are relative to this module's folder, wherever the command is run. Missing folders are
 * made, and a file already there is overwritten.
 */
function save(name: string, content: string | Uint8Array) {
  const file = new URL(name, import.meta.url);
  mkdirSync(new URL('.', file), { recursive: true });
  writeFileSync(file, content);
}

/** `swing` runs from -1 to 1 and back. */
type Motion = (swing: number) => string;
/**
 * Scales from .82 to .98, so a drawing never grows beyond the size it was drawn at.
 */
const beat: Motion = swing => `scale(${0.9 + 0.08 * swing})`;
const rock: Motion = swing => `scale(.9) rotate(${12 * swing})`;
const flicker: Motion = swing => `scale(.92 ${0.92 + 0.05 * swing}) skewX(${5 * swing})`;

/**
 * Keys become file names under emoji/. Shapes are drawn around 64,64, the point about which the
 * frame loop moves them, and their url(#...) fills are looked up in the defs that the loop adds.
 */
const REACTIONS: Record<string, [Motion, string]> = {
  'sparkling-heart': [
    beat,
    fill('M64 118C20 88 8 66 8 46a29 29 0 0 1 56-11 29 29 0 0 1 56 11c0 20-12 42-56 72z', 'url(#red)') +
      star(98, 34, 22) +
      star(36, 78, 14),
  ],
  '100': [beat, EMOJIS.oneHundred!.join('')],
  joy: [
    rock,
    fill('M10 120 40 42l48 48z', 'url(#yellow)') +
      stroke('M30 70l30 30M20 96l14 14', '#d0617c', 7) +
      stroke('M62 44q14-14 4-32', '#c48bea', 8) +
      stroke('M86 66q16-12 32-2', '#8fcfc0', 8) +
      stroke('M80 48l18-18', '#ff7a70', 8) +
      star(112, 18, 12) +
      star(110, 98, 10) +
      star(32, 18, 10),
  ],
  wave: [
    rock,
    stroke('M44 72 36 28M60 66 58 16M76 66l4-46M90 74l10-36M44 96 16 72', '#ffc766', 17) +
      fill('M35 66h64c2 30-8 54-34 54-20 0-32-20-30-54z', '#ffc766'),
  ],
  laugh: [
    rock,
    `<circle cx="64" cy="64" r="56" fill="url(#yellow)"/>${stroke('M32 52q10-14 22 0M74 52q12-14 22 0', '#33203f', 7)}${fill('M32 70h64a32 34 0 0 1-64 0z', '#33203f')}${fill('M38 72h52l-3 10H41z', '#fff4de')}${fill('M24 56C0 70 2 90 14 88s12-16 10-32zM104 56c24 14 22 34 10 32s-12-16-10-32z', '#72cdf4')}`,
  ],
  fire: [flicker, EMOJIS.fire!.join('')],
};

const BOOK = 'M5 7c3-1 5-.500 7 1 2-1.500 4-2 7-1v10c-3-1-5-.500-7 1-2-1.500-4-2-7-1zM12 8v10';
/**
 * Paths are laid out on a 24 by 24 grid. The spread adds book-1 to book-6, one for each colour,
 * all with the same outline.
 */
const CHANNELS: Record<string, [colour: string, path: string]> = {
  announcements: ['#f6b35e', 'M5 10v4h3l8 4V6l-8 4zM9 15l1 4M19 10.500v3'],
  general: ['#f08a6c', 'M6 10h10v4a5 5 0 0 1-10 0zM16 11h1a2 2 0 0 1 0 4h-1M9 5v2M13 5v2'],
  theories: ['#c48bea', 'M10 19h4M10 16c0-2-3-3-3-6a5 5 0 0 1 10 0c0 3-3 4-3 6z'],
  pictures: ['#8fcfc0', 'M5 6h14v12H5zM5 15l4-4 5 5 2-2 3 3M15 9.500v.010'],
  writers: ['#fdebcb', 'M6 18l1-4 8-8 3 3-8 8zM13 18h5'],
  moderators: ['#c9d3e6', 'M12 5l6 2v5c0 4-3 6-6 7-3-1-6-3-6-7V7z'],
  ...Object.fromEntries(
    ['#8fcfc0', '#f6b35e', '#8aa4f2', '#d0617c', '#f08a6c', '#c9d3e6'].map((colour, index) => [
      `book-${index + 1}`,
      [colour, BOOK],
    ]),
  ),
};

/**
 * In points. The background, sun and stars in `banner` are placed for this width with numbers of
 * their own, so they have to change with it.
 */
const BANNER_WIDTH = 360;

/** A JPEG at three pixels a point: an SVG in an image element has none of the app's typefaces. */
const banner = (name: string, height: number, [from, to]: [string, string], title: string, line: string) => ({
  file: fileURLToPath(new URL(`banners/${name}.jpg`, import.meta.url)),
  size: { width: 3 * BANNER_WIDTH, height: 3 * height },
  markup: `<div style="zoom:3">${svg(
    BANNER_WIDTH,
    height,
    `<linearGradient id="sky"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><rect width="360" height="${height}" fill="url(#sky)"/><circle cx="318" cy="${height}" r="${height * 0.6}" fill="#f6b35e" opacity=".85"/>${star(268, height * 0.3, 7)}${star(338, height * 0.2, 5)}<g fill="#fdebcb"><text x="18" y="${height / 2 - 2}" font-family="Fraunces" font-size="${12 + height / 10}" font-weight="700">${title}</text><text x="18" y="${height / 2 + 17}" font-family="Figtree" font-size="12">${line}</text></g>`,
  )}</div>`,
});

for (const [name, [colour, path]] of Object.entries(CHANNELS))
  save(
    `channels/${name}.svg`,
    svg(24, 24, `<rect width="24" height="24" rx="7" fill="${colour}"/>${stroke(path, '#2a2350', 1.6)}`),
  );
// Heights are in points: 92 gives a picture of 1080 by 276 pixels, with a title of size 21.2 on a
// baseline at 44 and the line below it at 63.
await drawPictures([
  banner('list', 92, ['#4a2f63', '#d0617c'], 'Readers, together', 'Meet the Norvan community'),
  banner('writers', 60, ['#12414d', '#2c8088'], 'Your story belongs here', 'Become a Norvan writer'),
]);

const browser = await chromium.launch({ executablePath: findBrowser() });
const page = await browser.newPage();
for (const [name, [motion, shapes]] of Object.entries(REACTIONS)) {
  const gif = GIFEncoder();
  // One full sine wave: the swing is 0 at frame 0, 1 at frame 3 and -1 at frame 9. Frame 12 would
  // repeat frame 0, so it isn't drawn and the loop closes without a pause.
  for (let frame = 0; frame < FRAMES; frame++) {
    // SVG applies these from right to left: the centre moves to the origin, the motion acts there,
    // and the drawing moves back. Without the shifts it would turn about its top left corner.
    const transform = `translate(64 64) ${motion(Math.sin((2 * Math.PI * frame) / FRAMES))} translate(-64 -64)`;
    const source = svg(128, 128, `<defs>${GRADIENTS}</defs><g transform="${transform}">${shapes}</g>`);
    // This function runs inside the browser and can't see the module's constants, so the picture
    // and the size are passed as arguments.
    const pixels = await page.evaluate(
      async ([address, size]) => {
        const image = Object.assign(new Image(), { src: address });
        // Drawing before the image has been decoded would leave the canvas empty.
        await image.decode();
        const context = new OffscreenCanvas(size, size).getContext('2d')!;
        context.drawImage(image, 0, 0, size, size);
        // Spread into a plain array so that it can be serialised on its way back to Node: 72 × 72
        // × 4 = 20,736 numbers.
        return [...context.getImageData(0, 0, size, size).data];
      },
      [`data:image/svg+xml,${encodeURIComponent(source)}`, SIZE] as const,
    );
    const colours = new Uint8Array(pixels);
    // A GIF pixel is either opaque or see-through, hence the one-bit alpha.
    const palette: number[][] = quantize(colours, 32, { format: 'rgba4444', oneBitAlpha: true });
    // The palette is made anew for each frame, so the transparent entry may sit elsewhere each
    // time.
    const transparentIndex = palette.findIndex(colour => colour[3] === 0);
    const options = { palette, delay: 90, transparent: true, transparentIndex };
    // The format has to be the one given to quantize, or pixels would be matched to the palette by
    // another measure.
    gif.writeFrame(applyPalette(colours, palette, 'rgba4444'), SIZE, SIZE, options);
  }
  // Writes the end of the GIF, so it comes before the bytes are taken.
  gif.finish();
  save(`emoji/${name}.gif`, gif.bytes());
}
await browser.close();
