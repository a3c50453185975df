/** Draws the emojis of a room into the app's pictures: `npx tsx library/emojis/draw.ts`. */
import { writeFileSync } from 'node:fs';
import { chromium } from 'playwright-core';
import { findBrowser } from '../../scripts/find-browser.mjs';
import { MULTIPLAYER_EMOJI_FOLDER, MULTIPLAYER_EMOJI_IMAGES } from '../../src/config/tables';
import { EMOJIS, GRADIENTS } from './emojis';

const SIZE = 160;

const browser = await chromium.launch({ executablePath: findBrowser() });
const page = await browser.newPage({ viewport: { width: SIZE, height: SIZE } });
for (const [key, file] of Object.entries(MULTIPLAYER_EMOJI_IMAGES)) {
  const path = `public/${MULTIPLAYER_EMOJI_FOLDER}${file}`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 128 128" width="${SIZE}" height="${SIZE}"><title>${key}</title><defs>${GRADIENTS}</defs>${EMOJIS[key]?.join('')}</svg>\n`;
  // A picture whose file name ends in .svg is the markup itself; any other goes through the
  // browser and becomes pixels.
  if (file.endsWith('.svg')) writeFileSync(path, svg);
  else {
    // Without the default margin the drawing starts at the corner and, at 160 by 160, fills the
    // viewport exactly.
    await page.setContent(`<body style="margin: 0">${svg}`);
    // Leaves out the browser's white page, so PNG pictures stay transparent around the shapes.
    await page.screenshot({ path, omitBackground: true });
  }
}
await browser.close();
