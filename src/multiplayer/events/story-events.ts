import {
  type RevenueShares,
  type RoomProgress,
  VOTE_TIMER,
  type VoteEnd,
} from '../../../contracts/live/records';
import type { RoomListeners } from '../../../contracts/live/room-events';
import { MULTIPLAYER_START_COUNTDOWN_TIMER } from '../../config/timers';
import { AvailableThreads } from '../../memory/progress/threads';
import type { Room } from '../room/room';
import type { RoomNews } from '../room/room-callbacks';

export function takeShares(room: Room, { streamShare, spinOffShare }: RevenueShares) {
  room.streamShare = streamShare || null;
  room.spinOffShare = spinOffShare || null;
}

export function takeStartingPlace(room: Room, { revision, lastAdvance, decisionCount }: RoomProgress) {
  room.revision = revision;
  room.choicesResolved = [];
  room.hasMissedStory = false;
  room.voteTimer = 0;
  room.startingStoryPath = lastAdvance ?? null;
  room.startingDecisionCount = decisionCount ?? 0;
}

export function launchStory(
  room: Room,
  backToScreenType = room.backToScreenType,
  episodeNumber = room.storyId,
) {
  if (room.isLeavingSoon) return;
  const run = room.launching.start();
  // The host may have chosen the next episode already.
  room.waiting = episodeNumber !== room.storyId;
  room.phase = 'opening';
  room.forgetAddress();
  room.storyGate.close();
  room.partners.leaderboard?.close();
  const thread = room.people.host ? AvailableThreads.MultiplayerHost : AvailableThreads.MultiplayerAudience;
  void room.partners
    .getInstance()
    .showStoryScreen(String(episodeNumber), { backToScreenType, thread, version: room.revision })
    .then(hasOpened => {
      // No screen is there whose closing would leave the room.
      if (!hasOpened && !run.isStale && (room.phase === 'opening' || room.screenInFront !== 'story'))
        room.leaveRoom(true);
    });
}

/**
 * Tells the story's screen how the room goes on. While a story opens, only the one that makes way for it could hear: it
 * would note a result as shown, and leave the room at the episode's end.
 */
export function tellStory<Name extends 'advance' | 'voteEnd' | 'multiplayerStateUpdate'>(
  room: Room,
  name: Name,
  ...news: RoomNews[Name]
) {
  if (room.phase === 'opening' || !room.callbacks.makeCall(name, ...news)) room.hasMissedStory = true;
}

/** The competition marks who is out before the story shows the result. */
export function endVote(room: Room, result: VoteEnd) {
  room.voteTimer = 0;
  room.competition.eliminate(result);
  tellStory(room, 'voteEnd', result);
}

/**
 * Where the player waits for the next episode. Whoever joins a running one hears of its start before the room has named
 * its people, and waits for nothing.
 */
function waitingPlace({ leaderboardOpen, people, screenInFront, waiting }: Room) {
  if (people.hostId === null) return undefined;
  if (waiting && screenInFront === 'lobby') return 'lobby';
  return waiting && screenInFront === 'story' && leaderboardOpen ? 'leaderboard' : undefined;
}

function start(room: Room, multiplayerId: number) {
  const place = waitingPlace(room);
  if (!place) {
    room.shouldConfirmJoin = true;
    room.joinConfirmed = false;
    launchStory(room);
    room.video.setConfig();
    room.video.showVideoChat(true);
    return;
  }
  room.wasInLobby = true;
  if (place === 'lobby') room.shouldConfirmJoin = false;
  const { storyId } = room;
  const { leaderboard, Views } = room.partners;
  const screen = place === 'lobby' ? Views.lobby : leaderboard;
  screen?.startMultiplayerTimer(multiplayerId);
  const launch = () => {
    if (waitingPlace(room) === place && room.multiplayerId === multiplayerId)
      launchStory(room, room.backToScreenType, storyId);
  };
  room.visit.after(MULTIPLAYER_START_COUNTDOWN_TIMER, () => {
    // A story that can't be loaded would end the stay, so it waits for the line. The device's own word isn't enough:
    // without a network it may still reach servers of its own.
    if (room.server.isConnected) launch();
    else room.server.socket?.once('connect', launch);
  });
}

/** How the room's story starts and moves on. */
export const storyEvents = (room: Room): Partial<RoomListeners> => ({
  multiplayerStarted(data) {
    if (!room.multiplayerId || room.isLeavingSoon) return;
    const { currentPath, leaderboardOpen } = room;
    const { branch, index } = data.lastAdvance ?? {};
    // The episode ended while this phone joined anew, and the answer only tells where. No other one starts.
    if (leaderboardOpen && branch && branch === currentPath?.branch && index === currentPath.index) return;
    room.people.allAreMuted = false;
    takeStartingPlace(room, data);
    takeShares(room, data);
    start(room, room.multiplayerId);
    room.competition.startRound();
  },

  /** The host repairs the stream. Whoever has missed the start has no story that could move on. */
  multiplayerStateUpdate(progress) {
    if (!room.callbacks.makeCall('multiplayerStateUpdate', progress)) room.resyncToLivestream();
  },

  advance(advance) {
    room.voteTimer = 0;
    tellStory(room, 'advance', advance);
    room.commands.waitingForOwnAdvance = false;
  },

  voteStart() {
    room.voteTimer = Date.now() + VOTE_TIMER;
    room.callbacks.makeCall('voteStart', room.voteTimer);
  },

  voteEnd: result => endVote(room, result),

  someoneReconnectedToRoom({ playerId }) {
    const { currentPath, voteTimer } = room;
    if (voteTimer) void room.commands.relay('voteTimerInProgress', { currentPath, voteTimer, playerId });
  },

  /** Everybody with a running vote answers a player who is back; the first answer counts. */
  voteTimerInProgress({ currentPath, voteTimer, playerId }) {
    if (room.voteTimer || !room.people.isSelf(playerId)) return;
    // The time is another clock's.
    room.voteTimer = Math.min(Math.max(voteTimer, Date.now()), Date.now() + VOTE_TIMER);
    // A story that opens reads the time itself, and the one that makes way for it must not move any more.
    if (room.phase !== 'opening') room.callbacks.makeCall('voteStart', room.voteTimer, currentPath);
  },

  async setNextEpisode(next) {
    const { visit } = room;
    room.storyId = next.storyIdInt;
    room.waiting = true;
    const episode = await room.partners.episodes.getStoryInfo(next.episodeId);
    if (visit.isEnded || room.storyId !== next.storyIdInt) return;
    room.competition.setNextEpisode(episode);
    room.callbacks.makeCall('setNextEpisode', next);
  },

  nextCompetitiveGame: round => room.competition.announceRound(round ?? 0),
  showChoiceMemoryAlertModal: alert => room.callbacks.makeCall('showChoiceMemoryAlertModal', alert),
  dismissChoiceMemoryAlertModal: () => room.callbacks.makeCall('dismissChoiceMemoryAlertModal'),
  showChoiceMemoryMyProgressPanel: panel => room.callbacks.makeCall('showChoiceMemoryMyProgressPanel', panel),
  dismissChoiceMemoryMyProgressPanel: () => room.callbacks.makeCall('dismissChoiceMemoryMyProgressPanel'),
});
