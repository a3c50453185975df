import { app } from '../../app/registry';
import { sleep } from '../../core/timing/waits';
import { verificationModalInstance } from './verification-modal';

/** Resolves when the player's data is here and the dialogs of the start are gone. */
export async function whenAccountIsSettled() {
  await app.getInstance().whenFinishInitialization();
  await verificationModalInstance().whenClosed();
  while (!app.multiDeviceSelect.isClosed()) await sleep(100);
}
