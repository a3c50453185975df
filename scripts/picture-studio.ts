/*
 * Builds pieces of HTML around painted figures and photographs pages made of them. Loading the
 * module starts one browser, with one page kept for painting the cast. The helpers return styles
 * or markup with their images inlined as data addresses, so a page needs no server. Callers
 * compose these into pictures and hand them over once, at the end, since saving them closes the
 * browser.
 */
import { mkdir, readFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { chromium } from 'playwright-core';
import type { Look } from '../library/avatars/draw/compose';
import { paintCharacter } from '../library/avatars/draw/paint-character';
import { findBrowser } from './find-browser.mjs';

const LIBRARY = 'library';
const cast: Record<string, Look> = JSON.parse(await readFile(`${LIBRARY}/avatars/cast.json`, 'utf8'));

const browser = await chromium.launch({ executablePath: findBrowser() });
const studio = await browser.newPage();

/** The style of an element that shows a part of a member of the cast, enlarged to its width. */
export async function figure(
  name: string,
  expression: string,
  [x, y, part]: [number, number, number],
  width: number,
) {
  const picture = await paintCharacter(studio, { ...cast[name], expression });
  // A part 270 wide shown at 190 px gives a scale of about 0.7: the sheet of 843 becomes 593 px
  // wide, and x = 270 moves it left by 190 px.
  const scale = width / part;
  return `width:${width}px;background:url(${picture}) ${-x * scale}px ${-y * scale}px/${843 * scale}px no-repeat`;
}

export const scene = async (name: string) =>
  `data:image/jpeg;base64,${await readFile(`${LIBRARY}/scenery/backgrounds/${name}.jpg`, 'base64')}`;

export async function face(
  name: string,
  expression: string,
  x: number,
  y: number,
  size: number,
  colour: string,
) {
  // The inner element is static because an absolute one would leave the round frame without a
  // size.
  const style = await figure(name, expression, [270, 140, 270], size);
  return `
    <div style="left:${x}px;top:${y}px;border-radius:50%;overflow:hidden;background:${colour};border:5px solid #fdebcb">
      <div style="position:static;height:${size}px;${style}"></div></div>`;
}

export async function standing(name: string, expression: string, x: number, y: number, width: number) {
  // The height of 1.75 widths shows 510 * 1.75, about 892 units of the sheet, from y = 100 down.
  const style = await figure(name, expression, [150, 100, 510], width);
  return `<div style="left:${x}px;top:${y}px;height:${width * 1.75}px;${style}"></div>`;
}

const typeface = async (family: string) => {
  const name = family.toLowerCase();
  const file = `node_modules/@fontsource-variable/${name}/files/${name}-latin-wght-normal.woff2`;
  return `@font-face{font-family:${family};font-weight:100 900;src:url(data:font/woff2;base64,${await readFile(file, 'base64')})}`;
};

interface Picture {
  file: string;
  size: { width: number; height: number };
  /** Every element in it is placed absolutely. */
  markup: string;
}

/** Saves each picture as a PNG or JPEG, then closes the browser. */
export async function drawPictures(pictures: Picture[]) {
  const typefaces = (await typeface('Figtree')) + (await typeface('Fraunces'));
  for (const { file, size, markup } of pictures) {
    const page = await browser.newPage({ viewport: size });
    await page.setContent(
      `<style>${typefaces}body{margin:0}body *{position:absolute;box-sizing:border-box}</style>${markup}`,
    );
    // Without this wait the screenshot could show the texts in a fallback font.
    await page.evaluate('document.fonts.ready');
    await mkdir(dirname(file), { recursive: true });
    const isPhoto = file.endsWith('.jpg');
    // JPEG has no transparency, so only the PNG leaves out the page's white ground.
    await page.screenshot(
      isPhoto ? { path: file, type: 'jpeg', quality: 82 } : { path: file, omitBackground: true },
    );
    await page.close();
  }
  await browser.close();
}
