import { makeCreator } from '../../services/testing/scheduling';
import type { Phone } from './phone';
import { playerIdOf } from './room-phones';

/** Makes the phone's reader a registered creator, and starts the app again. */
export async function becomeCreator(phone: Phone, isAdmin = false) {
  const playerId = await playerIdOf(phone);
  const authorId = makeCreator(phone.services, playerId, isAdmin);
  await phone.page.evaluate(
    account => localStorage.setItem('user', JSON.stringify({ ...JSON.parse(localStorage.user), ...account })),
    { authorId, email: `${playerId}@example.com` },
  );
  await phone.page.reload();
  await phone.waitForLanding();
  return { playerId, creatorId: authorId };
}
