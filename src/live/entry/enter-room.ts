import type { RoomStatus } from '../../../contracts/live/live-api';
import type { EpisodeId, EpisodeNumber } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { ENABLE_MIC_AND_CAMERA, NETWORK_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import { raise } from '../../core/raise';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { viewManager } from '../../core/ui/pages/view-manager';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { isGone } from '../../multiplayer/room/is-gone';
import { STREAM_FINISHED } from '../../multiplayer/room/room-notices';
import {
  ENTRY_POINTS,
  type EntryPoint,
  type EntryResult,
  type EntryRules,
  type EntryTarget,
} from './entry-points';
import { prepareLiveSession } from './prepare-live-session';
import { switchMedia } from './switch-media';

declare global {
  interface WindowEventMap {
    /** The player enters a room, whichever way led there. */
    room_entry: Event;
  }
}

const ALREADY_STARTED = 'We are very sorry, but this game has already started';
const NOW_FULL = 'We are very sorry, but this session is now full';
const NO_LONGER_EXISTS = 'We are very sorry but this session no longer exists';
const UNKNOWN_STORY = 'Something went wrong. Please try again!';

/** Ends an entry with words for the player. */
class Refusal extends Error {}

/** Ends an entry whose failure the player has been told already. */
class ToldFailure extends Error {}

/** Nothing when the room is gone. */
async function askStatus({ status }: EntryRules, id: number): Promise<RoomStatus | undefined> {
  if (status === 'getMultiplayerState') {
    const state = await room.getMultiplayerState(id);
    return state.active === 1 ? state : undefined;
  }
  const answer: RoomStatus = await room[status ?? 'getMultiplayerStartStatus'](id);
  return isGone(answer) ? undefined : answer;
}

function logTap({ source }: EntryRules) {
  if (!source) return;
  const parameters = { player_id: app.user.id, multiplayer_room_id: room.getRoomId(), source };
  app.Managers.analytics.logEvent('video_chat_start_pressed', parameters);
}

/** Gets the episode, the microphone and the camera ready. */
async function prepare(
  rules: EntryRules,
  episodeNumber: EpisodeNumber | undefined,
  permission: EntryRules['permission'],
) {
  const { video } = room;
  logTap(rules);
  const episode = episodeNumber ? await app.episodes.getStoryInfo(episodeNumber, true) : undefined;
  if (!episodeNumber || !episode) throw new Refusal(UNKNOWN_STORY);
  if (rules.media !== 'kept') switchMedia(rules.media !== 'off');
  if (permission === 'state') await video.getPermissionStatus();
  if (permission === 'request' && !(await video.requestPermissions()))
    throw new Refusal(ENABLE_MIC_AND_CAMERA);
  return { storyId: episodeNumber, episodeId: episode.id };
}

async function openRoom(rules: EntryRules, episodeId: EpisodeId, isWanted: EntryTarget['isWanted']) {
  const story = await prepare(rules, await app.episodes.findEpisodeNumber(episodeId), 'request');
  await app.getInstance().showLobbyScreen({ ...story, newRoom: rules.newRoom ?? false }, isWanted);
}

async function joinRoom(rules: EntryRules, target: EntryTarget, multiplayerId: number) {
  let status = await askStatus(rules, multiplayerId).catch(error => {
    // An event's link has another place to go to, and says nothing of a room that it can't find.
    if (!target.isQuiet) throw error;
    return undefined;
  });
  if (!status) {
    if (rules.closesPages) viewManager._popAll();
    throw new Refusal(STREAM_FINISHED);
  }
  if (rules.refusesFullRoom && status.isFull) {
    if (status.started) throw new Refusal(ALREADY_STARTED);
    if (target.isInvitation) throw new Refusal(NOW_FULL);
  }
  await prepare(rules, status.storyId, rules.permission);
  if (target.eventId !== undefined) {
    const parameters = {
      player_id: app.user.id,
      event_id: target.eventId,
      multiplayer_room_id: multiplayerId,
    };
    app.Managers.analytics.logEvent('multiplayer_join_from_shared_event_link', parameters);
  }
  if (rules.closesPages) {
    viewManager._popAll();
    closeAllModals();
  }
  if (rules.asksTwice) status = await askStatus(rules, multiplayerId);
  if (rules.checksStory && status?.storyId !== Number(target.episodeNumber))
    throw new Refusal(NO_LONGER_EXISTS);
  if (!status?.storyId) throw new Refusal(STREAM_FINISHED);

  const join = { multiplayerId, storyId: status.storyId, backToScreenType: rules.backToScreenType };
  if (!status.started) return void (await app.getInstance().showLobbyScreen(join, target.isWanted));
  room.forgetAddress();
  room.video.setConfig();
  const isSent = await room.joinMultiplayerRoom({
    ...join,
    role: target.role,
    isStoppingHeartbit: !rules.isResuming,
  });
  if (!isSent) throw new ToldFailure();
}

/** The one way into a room: into its lobby, or straight into its story when that runs. It never rejects. */
export async function enterRoom(point: EntryPoint, target: EntryTarget): Promise<EntryResult> {
  if (app.isJoiningMultiplayer) return { status: 'busy' };
  const rules: EntryRules = ENTRY_POINTS[point];
  // Joining again would leave the room first, and its host would lose it.
  if (!rules.isResuming && room.isShown(Number(target.multiplayerId))) {
    viewManager._popAll();
    return { status: 'entered' };
  }
  app.isJoiningMultiplayer = true;
  // The live feed's preview hands back the socket, the stage and the video channel.
  raise('room_entry');
  prepareLiveSession();
  try {
    if (rules.closesPages === 'first') viewManager._popAll();
    const multiplayerId = Number(target.multiplayerId);
    if (multiplayerId) await joinRoom(rules, target, multiplayerId);
    else if (target.episodeId) await openRoom(rules, target.episodeId, target.isWanted);
    else throw new Refusal(STREAM_FINISHED);
    return { status: 'entered' };
  } catch (error) {
    if (!(error instanceof Refusal)) log.error('[MultiplayerManager] The room could not be entered.', error);
    const message = error instanceof Refusal ? error.message : NETWORK_FAILURE;
    if (rules.fallback) {
      room.forgetAddress();
      await app.getInstance()[rules.fallback]();
    }
    if (error instanceof ToldFailure) return { status: 'error', message };
    // A quiet caller shows only that the room is gone.
    if (message !== STREAM_FINISHED || !(rules.isQuiet || target.isQuiet)) showNotice(message);
    return { status: 'error', message };
  } finally {
    app.isJoiningMultiplayer = false;
  }
}
