/**
 * Draws the library's backgrounds.
 * All of them: `npx tsx library/scenery/draw.ts`; some: the same with words of their names behind it.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Browser, chromium } from 'playwright-core';
import { findBrowser } from '../../scripts/find-browser.mjs';
import { Painter, type Place } from './painter';
import { dark } from './places/dark';
import { marrow } from './places/marrow';
import { saffron } from './places/saffron';
import { shared } from './places/shared';

const here = dirname(fileURLToPath(import.meta.url));
const words = process.argv.slice(2);
/**
 * The weight in bytes that `shoot` aims for, not a limit that it guarantees.
 */
const heaviest = 158_000;

const places: Record<string, Place> = { ...marrow, ...saffron, ...dark, ...shared };

async function shoot(browser: Browser, svg: string, width: number, height: number, file: string) {
  const page = await browser.newPage({ viewport: { width, height } });
  await page.setContent(`<body style="margin:0;background:#17132b">${svg}</body>`);
  let picture = await page.screenshot({ type: 'jpeg', quality: 84 });
  // Goes down through the qualities 78, 72, 66, 60, 54 and 48 until the file is light enough. A
  // picture that is still too heavy at 48 is written all the same.
  for (let quality = 78; picture.length > heaviest && quality >= 48; quality -= 6) {
    picture = await page.screenshot({ type: 'jpeg', quality });
  }
  await writeFile(file, picture);
  await page.close();
  console.log(`${file.slice(here.length + 1)} ${Math.round(picture.length / 1000)} kB`);
}

const browser = await chromium.launch({ executablePath: findBrowser() });
await mkdir(join(here, 'backgrounds'), { recursive: true });
const wanted = Object.entries(places).filter(
  ([name]) => words.length === 0 || words.some(word => name.includes(word)),
);
for (const [name, draw] of wanted) {
  // The seed depends on the name alone, so a scene comes out the same whichever others are drawn
  // with it. A name `ab` would give 97 × 3 + 98 = 389.
  const painter = new Painter([...name].reduce((sum, letter) => sum * 3 + letter.charCodeAt(0), 0) % 9973);
  // `draw` has to run before `svg`: it fills the painter's definitions, which `svg` then writes
  // out.
  await shoot(
    browser,
    painter.svg(draw(painter)),
    painter.width,
    painter.height,
    join(here, 'backgrounds', `${name}.jpg`),
  );
}
await browser.close();
