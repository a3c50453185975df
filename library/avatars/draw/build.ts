/**
 * Draws all layers, the closet's icons, the configuration and the list of pictures.
 * Everything: `npx tsx library/avatars/draw/build.ts`; only some pictures: the same with words of their paths behind it.
 */
import { mkdir, readdir, rm, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { FRAMES } from './catalogue';
import { drawings } from './compose';
import { fileOf, HOSTED, isShipped, SHIPPED, SHIPPED_LIST } from './files';
import { icons } from './icons';
import { Studio } from './studio';
import { avatarConfig, EXPRESSIONS } from './wardrobe';

type Tree = { [segment: string]: Tree };

const here = join(dirname(fileURLToPath(import.meta.url)), '..');
const words = process.argv.slice(2);
/**
 * One matching word is enough, and it may stand anywhere in the path. Without words everything is
 * wanted.
 */
const isWanted = (path: string) => words.length === 0 || words.some(word => path.includes(word));

async function save(file: string, content: Buffer | string) {
  await mkdir(dirname(file), { recursive: true });
  await writeFile(file, content);
}

const studio = await Studio.open(6);
/**
 * Files written in this run. The sweep at the end compares them as plain strings with the paths it
 * finds on disk, so both must be spelt alike.
 */
const drawn = new Set<string>();
let bytes = 0;

async function savePicture(path: string, picture: Buffer) {
  const file = fileOf(path);
  await save(file, picture);
  drawn.add(file);
  bytes += picture.length;
}

await studio.run(
  [...drawings.values()].filter(({ path }) => isWanted(path)),
  async ({ path, frame, draw }, page) => {
    // The last two numbers of a frame also serve as the picture's size, so one canvas unit becomes
    // one pixel: a hand is 74 by 116.
    const view = FRAMES[frame];
    const picture = await studio.paint(page, {
      markup: draw(),
      view,
      width: view[2],
      height: view[3],
      type: 'image/webp',
      quality: 0.9,
    });
    await savePicture(`${path}.webp`, picture);
  },
);
await studio.run(
  [...icons()].filter(({ path }) => isWanted(path)),
  async ({ path, markup, view }, page) => {
    const picture = await studio.paint(page, {
      markup,
      view,
      width: 144,
      height: 144,
      type: path.endsWith('png') ? 'image/png' : 'image/jpeg',
      quality: 0.82,
    });
    await savePicture(path, picture);
  },
);
await studio.close();

// At the end, so that a server that runs meanwhile always has pictures.
for (const root of words.length === 0 ? [HOSTED, join(SHIPPED, 'avatar')] : []) {
  // Given words leave the list of roots empty, because drawn then holds just a part of the
  // pictures and the sweep would delete the rest.
  for (const entry of await readdir(root, { recursive: true, withFileTypes: true })) {
    const file = join(entry.parentPath, entry.name);
    if (entry.isFile() && !drawn.has(file)) await rm(file);
  }
}

/**
 * Turns paths into nested objects in which a file is an empty object: avatar/full/light/dusk
 * becomes avatar, full, light and dusk.webp, one inside the other. Paths that start alike share
 * their branches.
 */
function listed(paths: readonly string[]): Tree {
  const tree: Tree = {};
  for (const path of paths) {
    let folder = tree;
    for (const segment of `${path}.webp`.split('/')) folder = folder[segment] ??= {};
  }
  return tree;
}
/**
 * Taken from drawings and not from drawn, so the lists are complete even after a run with words.
 * Sorting makes them independent of the order in which the pictures are generated.
 */
const paths = [...drawings.keys()].sort();
await save(join(here, 'asset-manifest.json'), JSON.stringify(listed(paths)));
await save(SHIPPED_LIST, `${JSON.stringify(listed(paths.filter(isShipped)), null, 2)}\n`);
await save(join(here, 'AvatarConfig.json'), JSON.stringify(avatarConfig));
// Ids are positions counted from 1, so an expression inserted before others renumbers those behind
// it.
await save(
  join(here, 'expressions.json'),
  JSON.stringify(
    Object.entries(EXPRESSIONS).map(([value, [title]], id) => ({ id: id + 1, value, title })),
    null,
    2,
  ),
);
console.log(`${drawn.size} pictures, ${Math.round(bytes / 1000)} kB`);
