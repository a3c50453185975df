/*
 * Checks over the wire when a device is told that its copy of the player is out of date.
 * Authenticating only compares, while fetching the game data is what brings the device into step.
 */
import { afterAll, expect, test } from 'vitest';
import { startServices } from '../plumbing/start';
import { wirePlayer } from '../testing/wire-player';

const services = await startServices({ port: 0, state: 'memory' });
afterAll(() => services.stop());

test('a device has to pull as long as it shows another player than the chosen one', async () => {
  const owner = await wirePlayer(services, 'owner');
  await owner.proveAddress(services, 'owner@example.org');
  const guest = await wirePlayer(services, 'guest');
  // Proving the same address brings both players into one account. The owner's player is the main
  // one there, so the guest's device is out of step before anything was chosen.
  await guest.proveAddress(services, 'owner@example.org');
  const isInStep = async () => (await guest.ask('PUT /game/v2/authenticate')).body.playerIdMatch;
  const choose = (primaryId: string) => guest.ask('/game/v2/setPrimaryUser', { primaryId });

  expect(await isInStep()).toBe(false);
  await choose('guest');
  expect(await isInStep()).toBe(true);
  await choose('owner');
  expect(await isInStep()).toBe(false);
  // This is the pull: from here on the device counts as showing the owner, which is why choosing
  // the guest again puts it out of step.
  await guest.ask('/game/v2/getUserGameData');
  expect(await isInStep()).toBe(true);
  await choose('guest');
  expect(await isInStep()).toBe(false);
});

test('another device hears of new pronouns before the record is uploaded anew', async () => {
  const { ask } = await wirePlayer(services, 'ada');
  const history = { decisions: 0, stories: 0, tutorialStep: 0, profileStep: 0, timeSpent: 0 };
  const user = { version: '3', color: 'red', pronouns: 'he', history, tutorials: {} };
  await ask('/game/v2/userGameDataDump', { user });
  // Changes the pronouns apart from the uploaded record, which still says "he". The answer to
  // authenticating has to carry the newer value without a second upload.
  await ask('PUT /game/v2/updateUserV3', { username: 'Ada', pronouns: 'she' });
  expect((await ask('PUT /game/v2/authenticate')).body.userData.user.pronouns).toBe('she');
});
