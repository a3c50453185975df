/*
 * Turns the app's calls into named messages on the room socket. Each goes through `emit` of
 * `LiveConnection`, which prefixes the protocol's version to the name and adds the player's
 * identity. `emit` drops a message while the socket isn't active, so the connection has to be
 * begun first, and no method here tells its caller whether anything was sent. The app's build is
 * added command by command in this class, not in `emit`, so a new command has to spread
 * `this.build` itself where it is wanted.
 */
import type { CameraPermissionValue, ChoiceKind, RoomId } from '../../contracts/live/records';
import type { Join, RoomCommands } from '../../contracts/live/room-events';
import type { EpisodeNumber } from '../../contracts/story-content';
import { LiveConnection } from './live-connection';

/** Where the host's story stands when the room starts. */
export interface SavedState {
  branch: string;
  stepIndex: number;
  memoryBank: { getValueRecords(): Record<string, unknown> };
}

interface Decision {
  multiplayerId: RoomId;
  storyId: EpisodeNumber;
  choice: string;
  branchId: number;
  decisionCount: number;
  choiceType?: ChoiceKind;
}

/** What the app says on the room socket. No command waits for an answer. */
export class LiveCommands extends LiveConnection {
  /** Asks for a room. */
  joinRoom({
    multiplayerId = 0,
    newRoom = false,
    storyType = 'regular',
    ...join
  }: Omit<Join, 'build' | 'multiplayerId'> & { multiplayerId?: RoomId }) {
    // The build comes last, so that nothing in `join` can replace it. A call without a room sends
    // `multiplayerId: 0`, `newRoom: false` and `storyType: 'regular'`.
    this.emit('join', { ...join, multiplayerId, newRoom, storyType, ...this.build });
  }

  /**
   * Sends the same event as `joinRoom`, but fills in `isSpectatorOnly` alone: `newRoom` and
   * `storyType` are absent unless the caller gives them.
   */
  joinMultiplayerRoom({ isSpectatorOnly = false, ...join }: Omit<Join, 'build'>) {
    this.emit('join', { ...join, isSpectatorOnly, ...this.build });
  }

  confirmJoin(multiplayerId: RoomId) {
    this.emit('confirmJoin', { multiplayerId, ...this.build });
  }

  rejoinMultiplayerRoom(multiplayerId: RoomId, hasCameraPermission: CameraPermissionValue) {
    this.emit('rejoin', { multiplayerId, hasCameraPermission, ...this.build });
  }

  resyncToMultiplayerRoom(standing: Omit<RoomCommands['resync'], 'build'>) {
    this.emit('resync', { ...standing, ...this.build });
  }

  leaveMultiplayerRoom(multiplayerId: RoomId) {
    this.emit('leave', { multiplayerId, ...this.build });
  }

  /** 0 audience, 1 broadcaster, 2 competitor. */
  changeRole(multiplayerId: RoomId, otherPlayerId: string, role: number) {
    this.emit('changeRole', { multiplayerId, otherPlayerId, role, ...this.build });
  }

  vote({ answer, isGood = null, ...decision }: Decision & { answer: number; isGood?: boolean | null }) {
    // `isGood` goes out as null when the caller has no verdict, so the field is there in either
    // case. A vote with `decisionCount` 3 and `answer` 1 carries `decision: 3` and `answer: 1`.
    this.emit('vote_v2', { ...this.decision(decision), answer, isGood });
  }

  startStory(multiplayerId: RoomId, state: SavedState, clearInactiveUser: boolean, isLeaderboard = false) {
    // The variables are read from the memory bank at this moment. A story at `stepIndex` 4 of
    // branch "intro" goes out as `step: 4, branch: 'intro'`.
    const place = {
      branch: state.branch,
      step: state.stepIndex,
      variables: state.memoryBank.getValueRecords(),
    };
    this.emit('startMultiplayer', { multiplayerId, ...place, clearInactiveUser, isLeaderboard });
  }

  startVoteTimer(decision: Decision) {
    this.emit('startVoteTimer_v2', this.decision(decision));
  }

  addDecisionPoint(episodeNumber: EpisodeNumber, branch: string) {
    this.emit('addDecisionPoint', { storyId: episodeNumber, branch });
  }

  setNextEpisode(next: Omit<RoomCommands['setNextEpisode'], 'build'>) {
    this.emit('setNextEpisode', { ...next, ...this.build });
  }

  /**
   * Mutes when called without `mute`; false lifts it again.
   */
  hostMutePlayer(multiplayerId: RoomId, targetPlayerId: string, mute = true) {
    this.emit('hostMutePlayer', { multiplayerId, targetPlayerId, mute });
  }

  hostSetMuteAll(multiplayerId: RoomId, muted = true) {
    this.emit('hostSetMuteAll', { multiplayerId, muted });
  }

  hostKickPlayer(multiplayerId: RoomId, targetPlayerId: string) {
    this.emit('hostKickPlayer', { multiplayerId, targetPlayerId });
  }

  multiplayerShutDown(multiplayerId: RoomId) {
    this.emit('multiplayerShutDown', { multiplayerId });
  }

  makePlayerHost(multiplayerId: RoomId, targetPlayerId: string) {
    this.emit('makePlayerHost', { multiplayerId, targetPlayerId });
  }

  repairStream(multiplayerId: RoomId) {
    // Shares its event with `makePlayerHost`. Here `repair: true` takes the place of a target
    // player.
    this.emit('makePlayerHost', { multiplayerId, repair: true });
  }

  makeSelfHost(multiplayerId: RoomId, hostPlayerId: string | null, transferType: string) {
    this.emit('makeSelfHost', { multiplayerId, hostPlayerId, transferType });
  }

  rejectHostTransfer(multiplayerId: RoomId) {
    this.emit('rejectHostTransfer', { multiplayerId });
  }

  setLargeVideo(multiplayerId: RoomId, largeVideo: boolean) {
    this.emit('setLargeVideo', { multiplayerId, largeVideo });
  }

  requestVideoPermission(multiplayerId: RoomId, targetPlayerId: string) {
    this.emit('requestVideoPermission', { multiplayerId, targetPlayerId });
  }

  setVideoPermissionStatus(multiplayerId: RoomId, hasCameraPermission: CameraPermissionValue) {
    this.emit('setVideoPermissionStatus', { multiplayerId, hasCameraPermission });
  }

  enterLeaderboard(multiplayerId: RoomId, hostName: string | null) {
    this.emit('enterLeaderboard', { multiplayerId, hostName, ...this.build });
  }

  heartbeat(multiplayerId: RoomId, heartbeats: number, videoCount = 0) {
    this.emit('heartbeat', { multiplayerId, heartbeats, videoCount, ...this.build });
  }

  heartbeatStop(multiplayerId: RoomId, heartbeats: number, videoCount = 0) {
    this.emit('heartbeatStop', { multiplayerId, heartbeats, videoCount, ...this.build });
  }

  /**
   * Gives a vote and its timer the same description of the decision, so both must keep using it.
   * `decisionCount` is renamed to `decision`, and a missing choice type becomes "regular".
   */
  private decision({ decisionCount, choiceType = 'regular', ...choice }: Decision) {
    return { ...choice, decision: decisionCount, choiceType, ...this.build };
  }
}
