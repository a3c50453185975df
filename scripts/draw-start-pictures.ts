/** Draws the pictures of the welcome and of the maintenance break: `npx tsx scripts/draw-start-pictures.ts`. */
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
async function figure(
  name: string,
  expression: string,
  [x, y, part]: [number, number, number],
  width: number,
) {
  const picture = await paintCharacter(studio, { ...cast[name], expression });
  const scale = width / part;
  return `width:${width}px;background:url(${picture}) ${-x * scale}px ${-y * scale}px/${843 * scale}px no-repeat`;
}

const scene = async (name: string) =>
  `data:image/jpeg;base64,${await readFile(`${LIBRARY}/scenery/backgrounds/${name}.jpg`, 'base64')}`;

async function face(name: string, expression: string, x: number, y: number, size: number, colour: string) {
  const style = await figure(name, expression, [270, 140, 270], size);
  return `
    <div style="left:${x}px;top:${y}px;border-radius:50%;overflow:hidden;background:${colour};border:5px solid #fdebcb">
      <div style="position:static;height:${size}px;${style}"></div></div>`;
}

async function standing(name: string, expression: string, x: number, y: number, width: number) {
  const style = await figure(name, expression, [150, 100, 510], width);
  return `<div style="left:${x}px;top:${y}px;height:${width * 1.75}px;${style}"></div>`;
}

/** A scene like a playing card; a turned one keeps its figure on the side that stays visible. */
const card = async (place: string, name: string, expression: string, x: number, y: number, turn: number) => `
  <div style="left:${x}px;top:${y}px;transform:rotate(${turn}deg);width:330px;height:480px;border-radius:32px;
    overflow:hidden;border:6px solid #fdebcb;background:url(${await scene(place)}) center/cover">
    ${await standing(name, expression, turn * 8 - 15, 70, 350)}</div>`;

const pictures = [
  {
    file: 'public/assets/img/ui/ftue/pfps.png',
    size: { width: 720, height: 560 },
    markup:
      (await face('marrow/wren', 'happy', 30, 60, 190, '#2c8088')) +
      (await face('dark/amara', 'smile', 500, 50, 190, '#4a2f63')) +
      (await face('marrow/brannock', 'smile', 60, 300, 170, '#5d6d92')) +
      (await face('saffron/juno', 'wink', 490, 300, 180, '#12414d')) +
      (await face('saffron/auntie', 'smile', 275, 385, 160, '#7d5383')) +
      (await face('saffron/kavi', 'smirk', 220, 90, 280, '#d0617c')),
  },
  {
    file: 'public/assets/img/home/promo/friends.jpg',
    size: { width: 860, height: 640 },
    markup:
      `<img src="${await scene('saffron_market')}" style="width:100%;height:100%;object-fit:cover">` +
      (await standing('saffron/juno', 'happy', 95, 130, 330)) +
      (await standing('saffron/auntie', 'smile', 445, 130, 330)) +
      (await standing('saffron/kavi', 'smirk', 255, 90, 360)),
  },
  {
    file: 'public/assets/design-library/value_prop/nuf_value_prop_games.png',
    size: { width: 720, height: 620 },
    markup:
      (await card('marrow_harbour', 'marrow/odile', 'doubt', 40, 40, -9)) +
      (await card('dark_bridge', 'dark/amara', 'worried', 350, 40, 9)) +
      (await card('saffron_market', 'saffron/kavi', 'smirk', 195, 120, 0)),
  },
];

for (const { file, size, markup } of pictures) {
  const page = await browser.newPage({ viewport: size });
  await page.setContent(
    `<style>body{margin:0}body *{position:absolute;box-sizing:border-box}</style>${markup}`,
  );
  await mkdir(dirname(file), { recursive: true });
  const isPhoto = file.endsWith('.jpg');
  await page.screenshot(
    isPhoto ? { path: file, type: 'jpeg', quality: 82 } : { path: file, omitBackground: true },
  );
  await page.close();
}
await browser.close();
