/*
 * Takes the loader through one story with fetch replaced: no system yet, a good load, an error
 * status, then a configuration that can't be built. The steps build on each other, as the loaded
 * system lives in the module.
 */
import { expect, test, vi } from 'vitest';
import { getAvatarSystem, loadAvatarSystem, reloadAvatarSystem } from './load-avatar-system';

const document = (url: string) => ({
  url,
  size: [1, 1],
  types: ['female'],
  layers: [],
  properties: {},
  overrides: {},
});

test('a load that fails at any point leaves the last avatar system whole', async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const answers: Response[] = [];
  const fetch = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => answers.shift()!);
  // The manifest is requested first and the configuration second, so the answers are queued in
  // that order.
  const answer = (config: unknown, status = 200) =>
    answers.splice(0, 2, Response.json({}), Response.json(config, { status }));

  expect(getAvatarSystem).toThrow();
  answer(document('https://first.example'));
  await loadAvatarSystem();
  const [manifest, config] = fetch.mock.calls.map(([address]) => new URL(String(address)));
  expect([manifest!.pathname, config!.pathname]).toEqual([
    '/assets/prod/asset-manifest.json',
    '/assets/prod/AvatarConfig.js',
  ]);
  expect(config!.searchParams.get('t')).toBe(manifest!.searchParams.get('t'));

  const first = getAvatarSystem();
  answer(document('https://error-page.example'), 500);
  await expect(loadAvatarSystem()).rejects.toThrow('500');
  // This answer has status 200, but the AvatarSystem constructor throws at the address, before the
  // current system is replaced.
  answer(document('not an address'));
  await reloadAvatarSystem();
  expect(warn).toHaveBeenCalled();
  expect([getAvatarSystem(), getAvatarSystem().config.url]).toEqual([first, 'https://first.example']);
});
