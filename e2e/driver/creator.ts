import { makeCreator } from '../../services/testing/scheduling';
import { encrypt } from '../../src/device/passphrase-cipher';
import type { Phone } from './phone';

/** Leaves on the phone and the servers what a creator's sign-in would, and starts the app again. */
export async function becomeCreator(phone: Phone, isAdmin = false) {
  // The install's credential, which the stored address is encrypted with, shows only in its requests.
  const login = phone.page.waitForRequest('**/authenticate');
  await phone.fire('pause');
  await phone.fire('resume');
  const { playerId, serverId } = (await login).postDataJSON() as { playerId: string; serverId: string };
  await (await login).response();
  const authorId = makeCreator(phone.services, playerId, isAdmin);
  const email = await encrypt(`${playerId}@example.com`, serverId);
  await phone.page.evaluate(
    ({ authorId, email }) =>
      new Promise(resolve => {
        localStorage.setItem('user', JSON.stringify({ ...JSON.parse(localStorage.user), authorId }));
        const opening = indexedDB.open('norvan-phone');
        opening.onsuccess = () => {
          const writing = opening.result.transaction('values', 'readwrite');
          writing.objectStore('values').put(email, 'email');
          writing.oncomplete = () => resolve(true);
        };
      }),
    { authorId, email },
  );
  await phone.page.reload();
  await phone.waitForLanding();
  return { playerId, creatorId: authorId };
}
