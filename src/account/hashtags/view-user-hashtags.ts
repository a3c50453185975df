import { app } from '../../app/registry';
import { noticeNetworkFailure } from '../../app/tell-network-failure';
import { runtime } from '../../config/runtime';
import { GENERIC_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import { showNotice } from '../../core/ui/dialogs/notification-modal';

/** Opens the picker of preferred tags, unless it is open. Whoever hasn't tapped hears nothing of missing tags. */
export async function viewUserHashtags(isTapped = true) {
  try {
    const { userHashtagsModal } = await import('./user-hashtags-modal');
    // The start's request for the tags may have failed.
    if (isTapped && !runtime.HASHTAG_GROUPS.length) await app.clientConfig.loadHashtagConfig();
    userHashtagsModal.show(saveHashtags);
  } catch (error) {
    log.warn('[HASHTAGS] The picker could not be loaded.', error);
    void noticeNetworkFailure();
  }
}

/** Opens the picker for a reader without preferred tags, and tells whether they are such a reader. */
export async function viewUserHashtagsIfNecessary(): Promise<boolean> {
  const { user } = app;
  const hasTags = () => Boolean(user.userHashtags?.hashtags?.length);
  if (!hasTags() && !user.didLoadHashtags()) await user.loadUserHastags();
  if (hasTags()) return false;
  await viewUserHashtags(false);
  return true;
}

/** Makes every known tag a preferred one; does nothing before the tags are known. */
export async function saveAllHashtags() {
  if (runtime.ALL_HASHTAGS) await saveHashtags(runtime.ALL_HASHTAGS);
}

/** The device keeps the choices also when the server refuses them. */
async function saveHashtags(hashtags: string[]) {
  app.user.setUserHashtags({ hashtags });
  try {
    await app.Managers.serverGateway.updateUserHashtags(hashtags);
  } catch (error) {
    log.warn('[HASHTAGS] The preferred tags were not saved.', error);
    return showNotice(GENERIC_FAILURE);
  }
  await app.user.loadUserHastags();
}
