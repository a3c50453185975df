/*
 * Signs two phones in to one account and checks that a push addressed to the first player is
 * collected by the second phone.
 */
import { expect, onTestFinished, test } from 'vitest';
import { startServices } from '../plumbing/start';
import { wirePlayer } from '../testing/wire-player';

test('a push reaches the phone that the account is used on', async () => {
  const services = await startServices({ state: 'memory' });
  onTestFinished(() => services.stop());
  const phones = await Promise.all(['first', 'second'].map(id => wirePlayer(services, id)));
  // One phone after the other: proveAddress takes the newest code in the outbox, and the second
  // phone has to prove the address last.
  for (const { ask, playerId, proveAddress } of phones) {
    await proveAddress(services, 'reader@example.org');
    await ask('/game/v2/updateUserFirebaseToken', { token: `token of the ${playerId}` });
  }
  const [first, second] = phones;
  await second!.ask('/dev/push', { playerId: first!.playerId, message: { title: 'Hello' } });
  const { body } = await second!.ask('/push/collect', { token: 'token of the second' });
  expect(body).toMatchObject([{ message: { title: 'Hello' } }]);
});
