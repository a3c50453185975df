import { ACTIONS, INVITE_TYPE } from '../../config/enumerations';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import { waitAtMost } from '../../core/timing/waits';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { viewManager } from '../../core/ui/pages/view-manager';
import type { PendingLink } from '../opening-link';
import { app } from '../registry';
import { befriending } from './take-link-data';

/** What a link waits for on its way; without an answer by then it leads on. */
const ANSWER_PATIENCE = 3000;

export { isThere } from './is-there';
export { initBranchData } from './link-record';
export { takeLinkData } from './take-link-data';

async function showProfile({ shared_player_id, shared_creator_id, shared_user_name, forceTab }: PendingLink) {
  const view = app.getInstance();
  const { id, authorId } = app.user.userData;
  const playerId = sameId(shared_player_id, id) ? undefined : shared_player_id;
  const creatorId = sameId(shared_creator_id, authorId) ? 0 : Number(shared_creator_id);
  if (!playerId && !creatorId) {
    closeAllModals();
    return view.showProfileScreen();
  }
  const prepared = waitAtMost(app.prepareProfilePage(), ANSWER_PATIENCE);
  // The profile is a page, and needs a screen behind it.
  if (!view.previousScreen || view.screenClassName === 'avatar') {
    await view.showMainScreenSimple({ skipModalCheck: true });
  }
  // Or the sharer's profile would offer to add a friend who is one already.
  await waitAtMost(befriending, ANSWER_PATIENCE);
  await prepared;
  if (playerId) void app.viewPlayerProfile(playerId, { forceTab });
  else void app.viewPlayerProfile(null, { creatorId, username: shared_user_name ?? undefined, forceTab });
}

const loadEvent = (eventId: number) =>
  waitAtMost(app.Managers.serverGateway.getScheduledEvent(eventId), ANSWER_PATIENCE);

/** The player is in the room that the link leads to, and sees it. */
async function isInFront({ event_id }: PendingLink) {
  const room = app.multiplayerManager;
  if (!room?.isInStream || !Number(event_id)) return false;
  return room.isShown(Number((await loadEvent(Number(event_id)))?.multiplayerId));
}

async function joinEvent(eventId: number) {
  const { serverGateway } = app.Managers;
  await waitAtMost(serverGateway.addScheduledEventAttendee(eventId), ANSWER_PATIENCE);
  const event = await loadEvent(eventId);
  if (!event?.multiplayerId) return false;
  const entry = await app.enterRoom('eventLink', {
    multiplayerId: event.multiplayerId,
    eventId,
    isQuiet: true,
  });
  return entry.status !== 'error';
}

async function showEvent({ share_type, event_id: eventId }: PendingLink) {
  const view = app.getInstance();
  if (Number(eventId) && (await joinEvent(Number(eventId)))) return;
  if (share_type === INVITE_TYPE.Competitive) await view.showRewardsScreen({ eventId });
  else await view.showEventScheduleScreen({ eventId });
}

function showDestination(link: PendingLink) {
  const view = app.getInstance();
  const { share_type, story, episode, version, channelId, messageId } = link;
  switch (share_type) {
    case INVITE_TYPE.Profile:
      return showProfile(link);
    case INVITE_TYPE.Episode:
      return view.showShowcaseScreen({
        episodeId: episode,
        storyId: story,
        version,
        action: ACTIONS.SkipCarousel,
      });
    case INVITE_TYPE.Prompt:
      if (!story || !episode) return view.showMainScreenSimple();
      return view.showFilteredStoriesScreen({
        filter: 'similar',
        episode,
        book: story,
        authorName: null,
        tag: null,
      });
    case INVITE_TYPE.Schedule:
    case INVITE_TYPE.Competitive:
      return showEvent(link);
    case INVITE_TYPE.ChatMessage:
    case 'chat_channel':
      return view.showGroupChatScreen({ channelId, messageId });
    default:
      log.error(`[LINK] The share type "${share_type}" has no destination.`);
      return view.showMainScreenSimple();
  }
}

/** Leads to the shared thing. Tells whether the link named one. */
export async function followLink(link: PendingLink, mayStay: boolean): Promise<boolean> {
  const view = app.getInstance();
  app.promotions.closeCarousel(true);
  app.sidemenu.close();
  // It closes what is in its way once it knows that there is a room.
  if (link.share_type === INVITE_TYPE.Multiplayer) {
    void app.enterRoom('roomLink', { multiplayerId: link.multiplayerId, hasLeft: !mayStay });
    return true;
  }
  viewManager._popAll();
  // Closing the dialogs closes the leaderboard too, which leaves the room. A profile lies over it.
  if (await isInFront(link)) return true;
  if (link.share_type !== INVITE_TYPE.Profile || !app.multiplayerManager?.leaderboardOpen) closeAllModals();
  if (!link.share_type) return false;
  await showDestination(link);
  // A start must end on some screen.
  if (!view.previousScreen && !app.isJoiningMultiplayer) await view.showMainScreenSimple();
  return true;
}
