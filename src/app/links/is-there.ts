/*
 * Asks, before a link is followed, whether its destination exists. The share type decides whom to
 * ask: the server, the stories, the episodes or the platform. False means that there is no such
 * place, while a rejection means that the question stayed open.
 */
import { INVITE_TYPE } from '../../config/enumerations';
import { platform } from '../../platform/platform';
import type { PendingLink } from '../opening-link';
import { app } from '../registry';

const isProfileThere = ({ shared_player_id, shared_creator_id }: PendingLink) =>
  app.Managers.serverGateway
    .getPlayerProfile({ profilePlayerId: shared_player_id, creatorId: Number(shared_creator_id) || null })
    .then(
      () => true,
      (error: { status?: number }) => {
        // Only a 404 proves that the profile is missing. Other errors go on to the caller, so that
        // an outage isn't taken for a lost profile.
        if (error.status === 404) return false;
        throw error;
      },
    );

/** Whether the place of a link can be opened. Fails when nobody can tell now. */
export async function isThere(link: PendingLink): Promise<boolean> {
  const { share_type, story, episode, event_id } = link;
  switch (share_type) {
    case INVITE_TYPE.Profile:
      return isProfileThere(link);
    case INVITE_TYPE.Episode:
    case INVITE_TYPE.Prompt:
      return Boolean(story && (await app.storyManager.findStory(story)));
    case INVITE_TYPE.Schedule:
    case INVITE_TYPE.Competitive:
      // Without an event it is the schedule itself.
      return (
        !Number(event_id) || Boolean(await app.Managers.serverGateway.getScheduledEvent(Number(event_id)))
      );
    // Asks only whether the platform has chat, not whether the channel or message exists.
    case INVITE_TYPE.ChatMessage:
    case 'chat_channel':
      return Boolean(platform.connectChat);
    // Without a share type the episode alone decides.
    case undefined:
      return Boolean(episode && (await app.episodes.getStoryInfo(episode)));
    default:
      return false;
  }
}
