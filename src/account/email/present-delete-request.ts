/*
 * Has the reader type a phrase, sends the deletion request and tells how it went. The status in
 * SERVER_ALERT can come as an answer or as a thrown error, and neither gets the generic message.
 * The result is undefined after a failure as well as after a success.
 */
import { app } from '../../app/registry';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { withSpinner } from '../../core/ui/dialogs/with-spinner';
import { Toast } from '../../core/ui/toast';
import { ServerError } from '../../net/server-error';
import { askForDeletionConfirmation, DELETION_PHRASE } from './ask-for-text';

const SERVER_ALERT = 467;

/** Asks the server to delete the account. False when the reader doesn't confirm. */
export async function presentDeleteRequest(): Promise<false | undefined> {
  const { analytics, serverGateway } = app.Managers;
  const typed = await askForDeletionConfirmation(
    'Delete Account Request',
    'This will permanently delete your personal data and cannot be undone.\n\nType "delete account" to confirm.',
  );
  // A cancel arrives as the empty initial value and ends here.
  if (typed.trim().toLowerCase() !== DELETION_PHRASE) return false;
  try {
    const answer = await withSpinner(() => serverGateway.requestAccountDeletion());
    // The answer is spread last, so its own title, message or button replaces these defaults.
    if (answer?.status === SERVER_ALERT)
      serverGateway.displayAlert({ title: '', message: '', button: 'OK', ...answer });
    else showNotice('Your request is being processed.');
    analytics.logEvent('delete_account_request', {});
  } catch (error) {
    // The game server's client has shown the alert of that status.
    if (!(error instanceof ServerError && error.status === SERVER_ALERT)) void Toast.showGenericError();
  }
}
