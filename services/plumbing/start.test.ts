/*
 * Starts real servers on a free port, with their state in memory, and checks over HTTP which
 * caching headers and types go out with files that each test writes into a temporary folder.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { FileReply, service } from './framework';
import { startServices } from './start';

/** Its name begins with a dot, as that of a folder around the project may. */
function newFolder() {
  const folder = mkdtempSync(join(tmpdir(), '.norvan-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  return folder;
}

test('only built code is cached for good, also when the project lies in a folder called "code"', async () => {
  // The outer `code` lies above the page's root, so index.html has `/code/` in its full path and
  // yet must stay `no-cache`.
  const page = join(newFolder(), 'code', 'dist');
  mkdirSync(join(page, 'code'), { recursive: true });
  for (const file of ['index.html', 'code/main.js']) writeFileSync(join(page, file), '');
  const { address, stop } = await startServices({ state: 'memory', services: [], page });
  onTestFinished(stop);

  const cachingOf = async (path: string) => (await fetch(address + path)).headers.get('cache-control');
  expect(await cachingOf('/')).toBe('no-cache');
  expect(await cachingOf('/code/main.js')).toContain('immutable');
});

test('a file is sent with its type, and not again while it stays the same', async () => {
  const file = join(newFolder(), 'wave.gif');
  writeFileSync(file, 'GIF');
  const files = service('/files', { 'GET /wave': () => new FileReply(file) });
  const { address, stop } = await startServices({ state: 'memory', services: [files] });
  onTestFinished(stop);

  const { headers } = await fetch(`${address}/files/wave`);
  expect(headers.get('content-type')).toBe('image/gif');
  // `fetch` adds `cache-control: no-cache` to a conditional request that names none, and that asks
  // for the full file; `max-age=0` keeps the 304 possible.
  const known = { 'if-none-match': headers.get('etag') ?? '', 'cache-control': 'max-age=0' };
  expect((await fetch(`${address}/files/wave`, { headers: known })).status).toBe(304);
});
