import { app } from '../../app/registry';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { whileLocked } from '../../core/ui/while-locked';

interface Source {
  /** Names the screen for the analytics. */
  followedFrom: string;
  /** Names it for the prompt that asks for notifications. */
  location: string;
}

/** Answers a tap on a follow button. Resolves with the new state when the server made the change. */
export function toggleFollow(button: HTMLElement, creatorId: number, source: Source) {
  return whileLocked(button, async () => {
    const { follows } = app;
    if (follows.isFollowing(creatorId)) {
      if (!(await follows.unSubscribeToCreator(creatorId, source.followedFrom))) return undefined;
      showNotice('You have unfollowed');
      return false;
    }
    if (!(await follows.subscribeToCreator(creatorId))) return undefined;
    void tellFollowed(creatorId, source);
    return true;
  });
}

async function tellFollowed(creatorId: number, { followedFrom, location }: Source) {
  app.Managers.analytics.logEvent('creator_followed', { creator_id: creatorId, followed_from: followedFrom });
  await app.notificationPrompt.afterFollow({ location, creatorId });
}
