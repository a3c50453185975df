import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const library = join(dirname(fileURLToPath(import.meta.url)), '..');

/** The pictures of the asset host, and those that ship with the app and so need no network. */
export const HOSTED = join(library, 'assets');
export const SHIPPED = join(library, '../../public/assets/img');
/** Which pictures the app has itself. */
export const SHIPPED_LIST = join(library, '../../src/avatar/system/shipped-pictures.json');

/** What every character has ships with the app, and the closet's icons. */
const IS_SHIPPED = /^avatar\/(icon|full\/(light|blush|face|(fe)?male\/(body|hand|head|nose|mouth)))\//;

export const isShipped = (path: string) => IS_SHIPPED.test(path);
export const fileOf = (path: string) => join(isShipped(path) ? SHIPPED : HOSTED, path);
