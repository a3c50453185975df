import { NETWORK_FAILURE } from '../config/texts';
import { AlertModal } from '../core/ui/dialogs/alert-modal';
import { showNotice } from '../core/ui/dialogs/notification-modal';
import { outliveRelease } from './new-release';

const alert = new AlertModal();
let answer: Promise<unknown> = Promise.resolve();

/** Resolves with the reader's tap. Several failures at once share one alert. */
export async function tellNetworkFailure(): Promise<unknown> {
  if (await outliveRelease()) return;
  if (!alert.isOpen()) answer = alert.open(NETWORK_FAILURE);
  return answer;
}

/** In passing, for something whose code may be what is missing; `place` is the address that was to open. */
export async function noticeNetworkFailure(place?: string, text = NETWORK_FAILURE) {
  if (!(await outliveRelease(place))) showNotice(text);
}

/** The network is back. */
export function withdrawNetworkFailure() {
  if (alert.isOpen()) alert.close(undefined, true);
}
