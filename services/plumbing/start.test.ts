import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { startServices } from './start';

test('only built code is cached for good, also when the project lies in a folder called "code"', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'norvan-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const page = join(folder, 'code', 'dist');
  mkdirSync(join(page, 'code'), { recursive: true });
  for (const file of ['index.html', 'code/main.js']) writeFileSync(join(page, file), '');
  const { address, stop } = await startServices({ state: 'memory', services: [], page });
  onTestFinished(stop);

  const cachingOf = async (path: string) => (await fetch(address + path)).headers.get('cache-control');
  expect(await cachingOf('/')).toBe('no-cache');
  expect(await cachingOf('/code/main.js')).toContain('immutable');
});
