import type { Participant, RoomId } from '../../../contracts/live/records';
import type { ResyncedToRoom, RoomListeners } from '../../../contracts/live/room-events';
import { log } from '../../core/log';
import { raise } from '../../core/raise';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { viewManager } from '../../core/ui/pages/view-manager';
import type { Room } from '../room/room';
import { startHeartbeat } from '../room/room-heartbeat';
import { setOnAir } from './people-events';
import { endVote, launchStory, takeShares, takeStartingPlace, tellStory } from './story-events';

const STREAM_ENDED = 'The livestream has ended.';
const RESYNC_FAILED = 'Something went wrong. Please check your network connection.';
const LOBBY_FULL = 'The lobby you tried to join was full. A new lobby has been created for you.';
const DISCONNECTED = 'Sorry, you’ve disconnected. Try again!';
const BANNED = 'You have been banned from streams.';
/** How the video channel arranges itself in a room. */
const ROOM_VIDEO_MODE = 2;

/** A toast with a button would lead out of the room. */
function preventMultiplayerNotifications(event: CustomEvent<{ button?: string }>) {
  if (event.detail?.button) event.preventDefault();
}

/** The session is over for this player. The screens hear of it next, and their closing leaves the room. */
function endSession(room: Room) {
  if (room.leaderboardOpen) room.partners.leaderboard?.close();
  room.competition.uninit();
}

function onResyncFailure(room: Room, message: string) {
  endSession(room);
  showNotice(message);
  raise('multiplayer_disconnected');
}

/** The room plays the same episode again: it has made fewer decisions than lie behind this phone. */
const playsAgain = ({ startingDecisionCount, timed }: Room, decisionCount = startingDecisionCount) =>
  !timed && startingDecisionCount > decisionCount;

/** Tells whether the story screen opens. */
function catchUpWithStory(room: Room, progress: ResyncedToRoom['progressData']) {
  if (progress?.started !== 1 && progress?.leaderboardActive !== 1) return false;
  const isOnStory = room.screenInFront === 'story' && room.playing;
  const hasMissedNextEpisode =
    isOnStory &&
    (room.waiting || playsAgain(room, progress.decisionCount)) &&
    !progress.leaderboardActive &&
    !room.partners.leaderboard?.goToNextStory;
  if ((room.screenInFront === 'lobby' && !room.playing) || hasMissedNextEpisode) {
    takeStartingPlace(room, progress);
    // A vote may be running there.
    room.hasMissedStory = true;
    launchStory(room, isOnStory ? room.backToScreenType : null);
    return true;
  }
  const { lastAdvance, decisionCount, choiceResults } = progress;
  tellStory(room, 'multiplayerStateUpdate', { lastAdvance, decisionCount });
  if (choiceResults?.votingResults) endVote(room, choiceResults);
  return false;
}

function catchUpWithPeople(room: Room, participants: Participant[] | undefined) {
  const broadcasters = () => room.people.broadcasterIds.sort().join();
  const before = broadcasters();
  if (participants) {
    const wasHost = room.people.host;
    // Somebody else may have taken over, or nobody yet.
    room.people.hostId = participants.find(entry => entry.host)?.playerId.toLowerCase() ?? '';
    if (room.people.host && !wasHost) room.logEvent('multiplayer_change_role', { role: 'resync_host' });
  }
  for (const entry of participants ?? []) room.people.mergeParticipant(entry);
  // Nobody told this phone of those who left while it was away.
  const present = participants && new Set(participants.map(entry => entry.playerId));
  for (const id of room.people.playerMap.keys())
    if (present && !present.has(id)) room.people.removePlayer(id);
  if (present) room.people.totalAppCount = present.size;
  room.callbacks.makeCall('playerLeftWaitingRoom');
  raise('multiplayermanager_playerchange');
  if (broadcasters() !== before) raise('multiplayermanager_isbroadcasterchange');
}

/** The room was full, and the server has opened another one. */
async function showNewLobby(room: Room, multiplayerId: RoomId) {
  const { partners, storyId, backToScreenType } = room;
  // Whoever came for a story that runs has no screen yet for the room that waits.
  if (room.screenInFront !== 'lobby' && storyId) {
    await partners.getInstance().showLobbyScreen({ multiplayerId, storyId, backToScreenType });
    // Whoever has gone elsewhere meanwhile would host a room that they don't see.
    if (room.screenInFront !== 'lobby') return room.leaveRoom(false);
  }
  showNotice(LOBBY_FULL);
}

/** How a player's stay in a room begins, is repaired and is ended by the server. */
export const connectionEvents = (room: Room): Partial<RoomListeners> => ({
  connectedToRoom(data) {
    const { multiplayerId, timed, canBroadcast, liveChatUrl } = data;
    if (!multiplayerId) return;
    room.joining?.end();
    room.joining = undefined;
    const isArriving = !room.isInStream;
    // A player who returns after a pause may find their room full, and another one opened for them.
    if (room.multiplayerId !== multiplayerId) {
      room.video.beginStay(data.host && room.isGoingLive);
      room.isGoingLive = false;
    } else if (data.host && room.video.hostSwitch.isLarge) {
      // Back from the background on a new connection: the server took it for an app with its switch off.
      room.server.setLargeVideo(multiplayerId, true);
    }
    room.multiplayerId = multiplayerId;
    room.timed = timed;
    room.callbacks.makeCall('multiplayerInited', { multiplayerId });
    room.people.forgetCompany();
    room.maxPlayers = data.max;
    room.maxBroadcasters = data.maxBroadcasters;
    room.people.canBroadcast = canBroadcast;
    takeShares(room, data);
    room.isTrustedUser = data.isTrusted ?? false;
    room.people.audienceType = data.audienceType;
    room.people.askForParticipants();
    if (data.overflow) void showNewLobby(room, multiplayerId);
    room.visit.listen(window, 'toast_show', preventMultiplayerNotifications);
    room.video.joinChannel(
      `room${multiplayerId}`,
      room.partners.user.id,
      canBroadcast,
      ROOM_VIDEO_MODE,
      data.videoConfig,
    );
    if (liveChatUrl) room.chat.enterChannel(liveChatUrl);
    else log.error('[MultiplayerManager] ConnectedToRoom: <liveChatUrl> is empty');
    room.competition.init(room);
    if (isArriving) startHeartbeat(room, multiplayerId);
    room.logEvent('multiplayer_connected_to_room', { role: data.host ? 'host' : 'audience' });
  },

  resyncedToRoom({ statusData, progressData, profile, participants, hearts }) {
    if (!statusData || statusData.status >= 300)
      return onResyncFailure(room, statusData?.errorCode === 'session_ended' ? STREAM_ENDED : RESYNC_FAILED);
    if (progressData?.active === 0) return onResyncFailure(room, STREAM_ENDED);
    if (profile) room.people.mergeParticipant(profile);
    if (hearts) room.people.roomCheeringHeartsCollected = hearts;
    const isLaunching = catchUpWithStory(room, progressData);
    if (hearts && !isLaunching) raise('multiplayer_room_cheering_hearts_collected');
    catchUpWithPeople(room, participants);
  },

  reconned() {
    if (!room.multiplayerId || !(room.waiting || room.playing)) return;
    room.server.rejoinMultiplayerRoom(room.multiplayerId, room.video.getCameraPermission());
  },

  reconnectedToRoom({ canBroadcast }) {
    if (canBroadcast !== room.people.canBroadcast) setOnAir(room, canBroadcast);
    room.chat.returnToChannel();
    raise('multiplayermanager_isbroadcasterchange');
    room.people.askForParticipants();
  },

  socket_error({ message }) {
    if (!(room.waiting || room.playing) || message?.includes('does not exist')) return;
    // A refused join of a running story has no screen whose closing would end it.
    if (!room.isInStream) room.leaveRoom(false);
    showNotice(message?.includes('banned') ? BANNED : DISCONNECTED);
    room.closeRoomScreen();
  },

  kicked({ player }) {
    if (!room.people.isSelf(player)) return;
    log.info('YOU WERE KICKED');
    endSession(room);
    raise('multiplayermanager_kicked');
  },

  shutDown({ message }) {
    endSession(room);
    raise('multiplayer_shut_down', { message });
    viewManager.pop();
  },

  settingsChange({ timed }) {
    room.timed = timed;
    raise('multiplayermanager_settingschange');
  },
});
