/** Lays the drawn pictures out on one sheet: `npx tsx library/scenery/sheet.ts OUT.png [words of names]`. */
import { readdir, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { chromium } from 'playwright-core';
import { findBrowser } from '../../scripts/find-browser.mjs';

const here = dirname(fileURLToPath(import.meta.url));
/**
 * Without words every picture is taken; with several, a name needs to contain just one of them.
 */
const [out = 'sheet.png', ...words] = process.argv.slice(2);

const files: string[] = [];
// Backgrounds come before covers on the sheet, each folder in the order of its names.
for (const folder of ['backgrounds', 'covers']) {
  const names = (await readdir(join(here, folder))).filter(name => name.endsWith('.jpg')).sort();
  files.push(
    ...names
      .filter(name => words.length === 0 || words.some(word => name.includes(word)))
      .map(name => join(here, folder, name)),
  );
}
const cells = files.map(file => `<div style="background-image:url('${pathToFileURL(file)}')"></div>`);
const page = `<style>body{margin:0;display:flex;flex-wrap:wrap;gap:6px;background:#888}div{width:390px;height:844px;background:center/auto 100% no-repeat}</style>${cells.join('')}`;
/**
 * The page is saved next to the picture and stays there. Opened from a file address, it may load
 * the local pictures.
 */
const file = `${out}.html`;
await writeFile(file, page);
const browser = await chromium.launch({ executablePath: findBrowser() });
/**
 * A cell takes 390 and the gap 6, so four fit in a row: 4 * 396 = 1584. Further rows lie below the
 * viewport, and `fullPage` takes them in.
 */
const tab = await browser.newPage({ viewport: { width: 396 * Math.min(4, files.length), height: 844 } });
await tab.goto(pathToFileURL(file).href);
await tab.screenshot({ path: out, fullPage: true });
await browser.close();
