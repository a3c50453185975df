/** Draws the sample people's profile pictures from their avatars: `npx tsx scripts/draw-portraits.ts`. */
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { paintCharacter } from '../library/avatars/draw/paint-character';
import { Studio } from '../library/avatars/draw/studio';
import { lookOf, portraitFile } from '../services/community/looks';
import { crowd, everybody } from '../services/community/people';

/** Head and shoulders, with room for a round frame. */
const VIEW = [255, 128, 300, 300] as const;
/** Bright enough that dark hair stands out on the app's dark surfaces. */
const BACKDROPS = [
  ['#bfe9e0', '#3f9f9b'],
  ['#ffe3a3', '#e8933a'],
  ['#d9ccff', '#7c63d6'],
  ['#ffd0c4', '#e56b6f'],
  ['#c6e2ff', '#4f86d4'],
  ['#e3efb8', '#74a35a'],
  ['#ffd3ea', '#c8609f'],
];

const studio = await Studio.open(3);
await studio.run(everybody, async (person, page) => {
  const [light, deep] = BACKDROPS[person.authorId % BACKDROPS.length] ?? [];
  const [x, y, width, height] = VIEW;
  const markup = `
    <radialGradient id="glow" cx=".35" cy=".25" r=".9">
      <stop stop-color="${light}"/><stop offset="1" stop-color="${deep}"/>
    </radialGradient>
    <rect x="${x}" y="${y}" width="${width}" height="${height}" fill="url(#glow)"/>
    <image width="843" height="1200" href="${await paintCharacter(page, lookOf(person))}"/>`;
  const size = crowd.includes(person) ? 240 : 360;
  const sheet = { markup, view: VIEW, width: size, height: size, type: 'image/webp', quality: 0.82 } as const;
  await mkdir(dirname(portraitFile(person)), { recursive: true });
  await writeFile(portraitFile(person), await studio.paint(page, sheet));
});
await studio.close();
