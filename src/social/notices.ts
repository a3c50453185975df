import { GENERIC_FAILURE } from '../config/texts';
import { log } from '../core/log';
import { showNotice } from '../core/ui/dialogs/notification-modal';

export const ACTION_FAILED = 'An error occurred. Please try again or contact support';

export function tellFailure(error: unknown) {
  log.warn('[SOCIAL] A request failed.', error);
  showNotice(ACTION_FAILED);
}

/** For a refused or unanswered action that the reader can simply repeat. */
export function tellTryAgain(error: unknown) {
  log.warn('[SOCIAL] An action failed.', error);
  showNotice(GENERIC_FAILURE);
}
