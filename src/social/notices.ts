import { GENERIC_FAILURE } from '../config/texts';
import { log } from '../core/log';
import { notificationModalInstance } from '../core/ui/dialogs/notification-modal';

export const ACTION_FAILED = 'An error occurred. Please try again or contact support';

/** Shows a notice that closes itself. */
export const tell = (text: string) => void notificationModalInstance(text).open();

export function tellFailure(error: unknown) {
  log.warn('[SOCIAL] A request failed.', error);
  tell(ACTION_FAILED);
}

/** For a refused or unanswered action that the reader can simply repeat. */
export function tellTryAgain(error: unknown) {
  log.warn('[SOCIAL] An action failed.', error);
  tell(GENERIC_FAILURE);
}
