/*
 * Checks in a real page that two ways of drawing the same avatar agree. The layers come from the
 * engine's prepare request, and a comparison script is bundled by Vite and run next to them in the
 * page. The number it returns has to stay below 100.
 */
import { build, type Rolldown } from 'vite';
import { expect, test } from 'vitest';
import { wirePlayer } from '../services/testing/wire-player';
import { openPhone } from './journey';

const LOOK = {
  type: 'female',
  hairstyle: 'wavy_red',
  stubblestyle: 'shadow',
  topouterstyle: 'apron_coral',
  expression: 'happy',
};

/** No screen of the built app shows a `DefaultCharacter`, so the journey brings one along. */
async function bundleComparison() {
  // An `iife` bundle puts its exports on a global, which is how the evaluated string can call
  // `comparison.compare`.
  const lib = {
    entry: 'e2e/driver/compare-default-character.tsx',
    name: 'comparison',
    formats: ['iife' as const],
  };
  // A library build leaves `process.env.NODE_ENV` in the code, and a browser has no `process`.
  const define = { 'process.env.NODE_ENV': JSON.stringify(process.env.NODE_ENV) };
  const built = await build({
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    define,
    build: { lib, write: false },
  });
  // With `write: false` the code stays in memory, in a list with one entry per format.
  return (built as Rolldown.RolldownOutput[])[0]!.output[0].code;
}

test('the layers that the engine prepares give the picture that the avatar system composes', async () => {
  const avatars = [
    { style: 'norvan', properties: LOOK },
    { style: 'custom', properties: { type: 'custom', image: '' } },
  ];
  const phone = await openPhone({
    path: '/#avatar',
    stored: { playerAvatarConfig: { avatarName: 'Wren', avatars } },
  });
  const creator = await wirePlayer(phone.standIn, 'a-creator');
  const { body: view } = await creator.ask('/engine/v1/avatar/prepare', { properties: LOOK });
  const script = await bundleComparison();
  await phone.page.locator('.AvatarView_img[width="843"]').waitFor();
  expect(await phone.page.evaluate(`${script}; comparison.compare(${JSON.stringify(view)})`)).toBeLessThan(
    100,
  );
  expect(phone.errors).toEqual([]);
});
