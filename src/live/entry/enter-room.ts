import type { RoomStatus } from '../../../contracts/live/live-api';
import type { EpisodeId, EpisodeNumber } from '../../../contracts/story-content';
import { readerActivity } from '../../app/reader-activity';
import { app } from '../../app/registry';
import { answerTo } from '../../app/where-it-leads';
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

/** Ends an entry whose failure the player has been told already. The room that they were in is left by then. */
class ToldFailure extends Error {}

/** Ends an entry that the player no longer wants. */
class Overtaken extends Error {}

/** One way into a room, from the tap until its lobby or its story opens. */
class Entry {
  /** Entries that have found their room, by the order of their taps. */
  private static newestFound = 0;
  private static taps = 0;
  /** Those that are under way, by their places. */
  static readonly running = new Map<string, Entry>();

  private readonly tap = ++Entry.taps;
  private readonly screen = app.getInstance().previousScreen;

  constructor(
    readonly rules: EntryRules,
    readonly target: EntryTarget,
  ) {}

  /** From now on no earlier tap leads anywhere. */
  found() {
    if (!this.isWanted()) throw new Overtaken();
    Entry.newestFound = this.tap;
  }

  /** Neither a later tap's room nor another screen has taken its place. */
  readonly isWanted = () => {
    const isOnScreen = !this.screen || app.getInstance().previousScreen === this.screen;
    // An earlier tap's room may have opened first.
    const mayLead = isOnScreen || readerActivity() === 'room';
    return Entry.newestFound <= this.tap && mayLead && (this.target.isWanted?.() ?? true);
  };

  /** A later tap decides where the player goes, also when this one fails. */
  get isOvertaken() {
    const isLater = ({ tap }: Entry) => tap > this.tap;
    return Entry.newestFound > this.tap || [...Entry.running.values()].some(isLater);
  }
}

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

/** Gets the episode ready, and the permission for microphone and camera. */
async function prepare(
  rules: EntryRules,
  episodeNumber: EpisodeNumber | undefined,
  permission: EntryRules['permission'],
) {
  const { video } = room;
  logTap(rules);
  const episode = episodeNumber ? await app.episodes.getStoryInfo(episodeNumber, true) : undefined;
  if (!episodeNumber || !episode) throw new Refusal(UNKNOWN_STORY);
  if (permission === 'state') await video.getPermissionStatus();
  if (permission === 'request' && !(await video.requestPermissions()))
    throw new Refusal(ENABLE_MIC_AND_CAMERA);
  return { storyId: episodeNumber, episodeId: episode.id };
}

async function openRoom(entry: Entry, episodeId: EpisodeId) {
  const { rules, isWanted } = entry;
  const story = await prepare(rules, await app.episodes.findEpisodeNumber(episodeId), 'request');
  entry.found();
  const { newRoom = false, goesLive } = rules;
  await app.getInstance().showLobbyScreen({ ...story, newRoom, goesLive }, isWanted);
}

async function joinRoom(entry: Entry, multiplayerId: number) {
  const { rules, target, isWanted } = entry;
  let status = await askStatus(rules, multiplayerId).catch(error => {
    // An event's link has another place to go to, and says nothing of a room that it can't find.
    if (!target.isQuiet) throw error;
    return undefined;
  });
  if (!status) {
    if (rules.closesPages && !rules.fallback) viewManager._popAll();
    throw new Refusal(STREAM_FINISHED);
  }
  if (rules.refusesFullRoom && status.isFull) {
    if (status.started) throw new Refusal(ALREADY_STARTED);
    if (target.isInvitation) throw new Refusal(NOW_FULL);
  }
  await prepare(rules, status.storyId, rules.permission);
  entry.found();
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
  if (!status.started) return void (await app.getInstance().showLobbyScreen(join, isWanted));
  if (!isWanted()) throw new Overtaken();
  room.forgetAddress();
  room.video.setConfig();
  const isSent = await room.joinMultiplayerRoom({
    ...join,
    role: target.role,
    isStoppingHeartbit: !rules.isResuming,
  });
  if (!isSent) throw new ToldFailure();
}

/** Whoever has something to lose loses nothing by a room that can't be entered. */
function staysInPlace({ isResuming }: EntryRules, { hasLeft }: EntryTarget, error: unknown) {
  if (hasLeft || error instanceof ToldFailure) return false;
  return isResuming ? !(error instanceof Refusal) : answerTo('asked') === 'go if it exists';
}

/** Where the player is after an entry that has failed. */
async function land({ fallback }: EntryRules, stays: boolean) {
  const view = app.getInstance();
  if (stays) {
    if (view.router.current.startsWith('lobby')) view.router.restore();
  } else if (fallback) {
    viewManager._popAll();
    closeAllModals();
    room.forgetAddress();
    await view[fallback]();
  }
}

/** The one way into a room: into its lobby, or straight into its story when that runs. It never rejects. */
export async function enterRoom(point: EntryPoint, target: EntryTarget): Promise<EntryResult> {
  const place = `${target.multiplayerId ?? ''} ${target.episodeId ?? ''}`;
  if (Entry.running.has(place)) return { status: 'busy' };
  const rules: EntryRules = ENTRY_POINTS[point];
  // Joining again would leave the room first, and its host would lose it.
  if (!rules.isResuming && room.isShown(Number(target.multiplayerId))) {
    viewManager._popAll();
    return { status: 'entered' };
  }
  const entry = new Entry(rules, target);
  Entry.running.set(place, entry);
  app.isJoiningMultiplayer = true;
  // The live feed's preview hands back the socket, the stage and the video channel.
  raise('room_entry');
  prepareLiveSession();
  try {
    if (rules.closesPages === 'first') viewManager._popAll();
    const multiplayerId = Number(target.multiplayerId);
    if (multiplayerId) await joinRoom(entry, multiplayerId);
    else if (target.episodeId) await openRoom(entry, target.episodeId);
    else throw new Refusal(STREAM_FINISHED);
    return { status: 'entered' };
  } catch (error) {
    if (error instanceof Overtaken || entry.isOvertaken) return { status: 'busy' };
    if (!(error instanceof Refusal)) log.error('[MultiplayerManager] The room could not be entered.', error);
    const message = error instanceof Refusal ? error.message : NETWORK_FAILURE;
    await land(rules, staysInPlace(rules, target, error));
    if (error instanceof ToldFailure) return { status: 'error', message };
    // A quiet caller shows only that the room is gone.
    if (message !== STREAM_FINISHED || !(rules.isQuiet || target.isQuiet)) showNotice(message);
    return { status: 'error', message };
  } finally {
    Entry.running.delete(place);
    app.isJoiningMultiplayer = Entry.running.size > 0;
  }
}
