/** Refuses imports against the order of the folders, scaffolding in shipped code, and the registry in logic. */
import { readdirSync, readFileSync } from 'node:fs';
import { posix } from 'node:path';

/** The folders of src/, then its files. Each imports only from those before it. */
const ORDER = [
  'config',
  'platform',
  'core',
  'app',
  'renderer',
  'storage',
  'net',
  'device',
  'catalog',
  'avatar',
  'account',
  'memory',
  'multiplayer',
  'story',
  'live',
  'browse',
  'events',
  'package',
  'social',
  'store',
  'chat',
  'creation',
  'main',
  'page',
  'globals',
];

/**
 * Logic is handed its partners, so that a test can hand it fakes. In these folders only the files that put things
 * together ask the registry, and the app's own screens around declarative ones (`screens/`).
 */
const HANDED_PARTNERS = [
  'account/pictures',
  'account/player',
  'catalog/feed',
  'catalog/requests',
  'chat',
  'creation',
  'device/configuration',
  'memory',
  'multiplayer/competition',
  'multiplayer/events',
  'multiplayer/room',
  'net',
  'package',
  'renderer',
  'storage',
  'store/goals',
  'store/packs',
  'store/promotions',
  'store/rewards',
  'story/choices',
  'story/editing',
  'story/ending',
  'story/info',
  'story/leaving',
  'story/opening',
  'story/stage',
  'story/state',
  'story/steps',
  'story/suggestions',
  'story/text',
];
const MAY_ASK = /\/(?:feature|create-[\w-]+)\.ts$|\/screens\//;

const IMPORT = /(?:from|import|import\(|new URL\()\s*'(\.[^']*)'/g;

const isTest = path => /\.test\.tsx?$|\/testing\//.test(path);
const isHandedPartners = file =>
  HANDED_PARTNERS.some(folder => file.startsWith(`src/${folder}/`)) && !MAY_ASK.test(file);
const placeOf = path => ORDER.indexOf(path.split('/')[1].split('.')[0]);

/** Why this file may not import that one; nothing when it may. */
function objection(file, target) {
  if (isTest(target)) return 'shipped code imports no test and no fake';
  if (target.startsWith('contracts/')) return undefined;
  if (file.startsWith('contracts/')) return 'contracts import only contracts';
  if (!target.startsWith('src/')) return 'shipped code imports only from src/ and contracts/';
  if (target === 'src/app/registry' && isHandedPartners(file))
    return 'logic is handed its partners, by a feature.ts, a create-….ts or a screen';
  if (placeOf(file) < 0) return 'its folder has no place in the order (scripts/check-imports.mjs)';
  if (placeOf(target) > placeOf(file)) return 'that folder comes later: reach it through the registry';
  return undefined;
}

for (const top of ['contracts', 'src']) {
  for (const name of readdirSync(top, { recursive: true })) {
    const file = posix.join(top, name.replaceAll('\\', '/'));
    if (!/\.tsx?$/.test(file) || isTest(file)) continue;
    for (const [, path] of readFileSync(file, 'utf8').matchAll(IMPORT)) {
      const reason = objection(file, posix.join(posix.dirname(file), path));
      if (!reason) continue;
      console.error(`${file} imports ${path}: ${reason}.`);
      process.exitCode = 1;
    }
  }
}
