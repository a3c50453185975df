/**
 * Puts finished characters on one sheet to look at, from the picture files as the app composes them.
 * `npx tsx library/avatars/draw/gallery.ts cast|faces|expressions|random|stage [file.png]`
 */
import { readdir, readFile, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright-core';
import { findBrowser } from '../../../scripts/find-browser.mjs';
import type { Look } from './compose';
import { paintCharacter } from './paint-character';
import { avatarConfig, EXPRESSIONS } from './wardrobe';

interface Card {
  title: string;
  look: Look;
  /** The part of the avatar that shows, and its scale. */
  view: readonly [x: number, y: number, width: number, height: number];
  scale: number;
  scene?: string;
}

/**
 * This is the avatars folder, one above this script, so the cast and the scenery are found
 * whatever folder the command runs in.
 */
const here = join(dirname(fileURLToPath(import.meta.url)), '..');
/**
 * `what` comes first because the default of `file` uses it. With no arguments the sheet goes to
 * `avatars-cast.png` in the temporary folder.
 */
const [what = 'cast', file = join(tmpdir(), `avatars-${what}.png`)] = process.argv.slice(2);
const cast: Record<string, Look> = JSON.parse(await readFile(join(here, 'cast.json'), 'utf8'));
const FIGURE = [120, 90, 570, 1110] as const;
const FACE = [285, 158, 240, 240] as const;

/**
 * The same SEED gives the same sheet again. It should be a whole number from 1 to 2147483646,
 * since 0 times anything stays 0. From 7 the first step gives 7 * 48271 = 337897. Products stay
 * far below 2^53, so the remainder is exact.
 */
let seed = Number(process.env.SEED ?? 7);
const random = () => {
  seed = (seed * 48271) % 2147483647;
  return seed / 2147483647;
};
/**
 * `random` stays below 1, so the index stays inside the list. An empty list yields undefined in
 * spite of the `!`.
 */
const pick = <Item>(list: readonly Item[]) => list[Math.floor(random() * list.length)]!;

/**
 * The type is drawn first because the values of each property are listed by type. Each draw moves
 * the shared seed on, so adding or reordering draws changes every later character of the same
 * seed.
 */
function somebody(): Look {
  const look: Look = { type: pick(avatarConfig.types) };
  const rare = [
    'facialcomplexion',
    'glassesstyle',
    'earringstyle',
    'headwearstyle',
    'scarfstyle',
    'necklacestyle',
    'topouterstyle',
    'outfitstyle',
  ];
  for (const [name, property] of Object.entries(avatarConfig.properties)) {
    if (!('values' in property) || !('isCustomizable' in property)) continue;
    // Women skip facial hair without using up a draw; others keep each such property about three
    // times in ten, as with the rare ones below.
    if (/facialhair|stubble/.test(name) && (look.type === 'female' || random() > 0.3)) continue;
    if (rare.includes(name) && random() > 0.3) continue;
    look[name] = pick((property.values as Record<string, { id: string }[]>)[look.type!]!).id;
  }
  return { ...look, expression: pick(Object.keys(EXPRESSIONS)) };
}

async function cards(): Promise<Card[]> {
  const people = Object.entries(cast);
  const names = Object.keys(EXPRESSIONS);
  switch (what) {
    case 'cast':
      // `smile` stands before the spread, so an expression in the cast's own look wins.
      return people.map(([title, look]) => ({
        title,
        look: { expression: 'smile', ...look },
        view: FIGURE,
        scale: 0.42,
      }));
    case 'faces':
      // Two faces per person, seven expressions apart and wrapping at the end of the list, so that
      // a large cast runs through the expressions. Here the card's expression replaces the cast's
      // own.
      return people.flatMap(([title, look], i) =>
        [names[i % names.length]!, names[(i + 7) % names.length]!].map(expression => ({
          title: `${title} ${expression}`,
          look: { ...look, expression },
          view: FACE,
          scale: 1,
        })),
      );
    case 'expressions':
      return ['saffron/kavi', 'marrow/wren', 'dark/amara'].flatMap(who =>
        names.map(expression => ({
          title: expression,
          look: { ...cast[who], expression },
          view: FACE,
          scale: 0.8,
        })),
      );
    case 'stage': {
      const scenes = (await readdir(join(here, '../scenery/backgrounds'))).filter(name =>
        /\.(jpg|webp)$/.test(name),
      );
      // People are numbered after the filter. A scene fits when its file name starts with the part
      // of the title before the slash, such as `saffron` for `saffron/kavi`. Without a match
      // `scene` is empty or undefined, and the frame falls back to a gradient.
      return people
        .filter(([title]) => !title.endsWith('player'))
        .map(([title, look], i) => ({
          title,
          look: { expression: names[(i * 5 + 1) % names.length]!, ...look },
          view: [190, -133, 616, 1333],
          scale: 0.633,
          scene: pick(
            scenes.filter(name => name.startsWith(title.split('/')[0]!)).concat(scenes.length ? [] : ['']),
          ),
        }));
    }
    default:
      return Array.from({ length: 24 }, (_, i) => ({
        title: `${i}`,
        look: somebody(),
        view: FIGURE,
        scale: 0.42,
      }));
  }
}

const address = async (path: string) => `data:image/webp;base64,${(await readFile(path)).toString('base64')}`;

const browser = await chromium.launch({ executablePath: findBrowser() });
/**
 * Eight figures of 570 * 0.42 = 239.4 pixels and seven gaps of 6 take about 1957 pixels, so they
 * fit in one row.
 */
const page = await browser.newPage({ viewport: { width: 1980, height: 900 } });
await page.setContent(
  '<body style="margin:0;background:#2a2350;color:#fdebcb;font:12px sans-serif;display:flex;flex-wrap:wrap;gap:6px"></body>',
);
// Cards are painted one after another, since they share one page, and this also keeps them in
// order on the sheet.
for (const { title, look, view, scale, scene } of await cards()) {
  const figure = await paintCharacter(page, look);
  // The function runs inside the browser and can't see this module's variables, so everything it
  // uses is handed over as the second argument.
  await page.evaluate(
    ({ title, figure, view, scale, scene }) => {
      const picture = new Image();
      picture.src = figure;
      const [x, y, w, h] = view;
      const card = document.createElement('div');
      const frame = document.createElement('div');
      frame.style.cssText = `position:relative;overflow:hidden;width:${w * scale}px;height:${h * scale}px;background:${scene ? `url(${scene}) center/auto 100%` : 'linear-gradient(#8d9cc0,#5d6d92)'}`;
      // The whole 843 by 1200 picture is scaled, then moved so that the corner of the view meets
      // the corner of the frame, which cuts off the rest. FACE at scale 1 moves it 285 pixels left
      // and 158 up.
      picture.style.cssText = `position:absolute;left:${-x * scale}px;top:${-y * scale}px;width:${843 * scale}px;height:${1200 * scale}px`;
      frame.append(picture);
      card.append(frame, title);
      document.body.append(card);
    },
    {
      title,
      figure,
      view: [...view] as [number, number, number, number],
      scale,
      scene: scene && (await address(join(here, '../scenery/backgrounds', scene))),
    },
  );
}
// `fullPage` takes in the rows that run below the 900 pixels of the viewport.
await writeFile(file, await page.screenshot({ fullPage: true }));
await browser.close();
console.log(file);
