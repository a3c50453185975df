import { NETWORK_FAILURE } from '../config/texts';
import { AlertModal } from '../core/ui/dialogs/alert-modal';

const alert = new AlertModal();
let answer: Promise<unknown> = Promise.resolve();

/** Resolves with the reader's tap. Several failures at once share one alert. */
export function tellNetworkFailure(): Promise<unknown> {
  if (!alert.isOpen()) answer = alert.open(NETWORK_FAILURE);
  return answer;
}

/** The network is back. */
export function withdrawNetworkFailure() {
  if (alert.isOpen()) alert.close(undefined, true);
}
