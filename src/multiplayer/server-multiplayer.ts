/*
 * Turns calls about live rooms into requests to the session server. The methods put their
 * arguments into a body and hand it to a sender inherited from LiveCommands, and the caller gets
 * the reply as it comes. Only fetchParticipants differs: it repeats its request, shares the
 * inherited `participants` scope between calls, and passes the reply to the receiver instead of
 * returning it.
 */
import type { CheerRequest } from '../../contracts/live/live-api';
import type { RoomId } from '../../contracts/live/records';
import type { RelayedEvents } from '../../contracts/live/room-events';
import type { EpisodeNumber } from '../../contracts/story-content';
import type { AnyEpisodeId } from '../catalog/episodes';
import { DEVELOPER_MODE } from '../config/flags';
import { Scope } from '../core/scope';
import { askUntilKnown } from '../core/timing/ask-until-answered';
import { LiveCommands } from './live-commands';

/**
 * Merges the manager into the registry's type, so that app.Managers.serverMultiplayer type-checks.
 * This creates no instance: one has to be assigned at run time.
 */
declare module '../app/registry' {
  interface Managers {
    serverMultiplayer: ServerMultiplayer;
  }
}

/**
 * The fields a caller has to give; multiplayerCheer fills in the omitted ones itself.
 */
export type CheerDetails = Omit<CheerRequest, 'build' | 'isDeveloper' | 'platform'>;

/** The client of the live-session server. It keeps nothing of a room. */
export class ServerMultiplayer extends LiveCommands {
  getMultiplayerLobbiesForStrip() {
    return this.post('/getMultiplayerLobbiesForStrip', this.build);
  }

  /** The rooms of an episode. */
  getStoryMultiplayerLobbies(episodeNumber: EpisodeNumber) {
    // The episode's number travels as `episodeId` here but as `storyId` in inviteToGroup and
    // isFriendInMultiplayerRoom, so the bodies can't be swapped.
    return this.post('/getStoryMultiplayerLobbies', { ...this.build, episodeId: episodeNumber });
  }

  getHostData(storyId?: AnyEpisodeId, multiplayerId?: RoomId) {
    return this.post('/getHostData', { storyId, multiplayerId, ...this.build });
  }

  getMultiplayerLeaderboard(multiplayerId: RoomId) {
    return this.post('/getMultiplayerLeaderboard', { multiplayerId, ...this.build });
  }

  multiplayerCheer(cheer: CheerDetails) {
    const { platform } = this.options;
    // Later spreads win: `platform` stands last, so the client's own option overrides a field of
    // that name from the build or the cheer.
    return this.post('/multiplayerCheer', { isDeveloper: DEVELOPER_MODE, ...this.build, ...cheer, platform });
  }

  reportLivestream(room: RoomId | string, hostPlayerId: string | null, reason: string) {
    // The id goes out as a number even when the caller holds it as text: "42" becomes 42, and text
    // that is no number becomes NaN.
    return this.post('/reportLivestream', { multiplayerId: Number(room), hostPlayerId, reason });
  }

  reportLivestreamMessage(
    room: RoomId | string,
    messageId: string,
    message: string,
    reportedNorvanId: string,
    reason: string,
  ) {
    const report = { messageId, message, reportedNorvanId, reason };
    return this.post('/reportLivestreamMessage', { multiplayerId: Number(room), ...report });
  }

  muteInChatAndDeleteMessages(room: RoomId | string, reportedNorvanId: string, chatChannelId: string) {
    const multiplayerId = Number(room);
    return this.post('/muteInChatAndDeleteMessages', { multiplayerId, reportedNorvanId, chatChannelId });
  }

  /** Everybody in the room hears the event, the sender too. */
  broadcastToRoomFromClient<Name extends keyof RelayedEvents>(
    room: RoomId | null,
    event: Name,
    data: RelayedEvents[Name],
  ) {
    // A null room is sent as 0, since Number(null) is 0.
    return this.post('/broadcastToRoomFromClient', { room: Number(room), event, data, ...this.build });
  }

  streamLog(room: RoomId | null, data: unknown) {
    return this.post('/streamLog', { multiplayerId: Number(room), data, ...this.build });
  }

  inviteToGroup(friendPlayerId: string, episodeNumber: EpisodeNumber, multiplayerId: RoomId) {
    return this.post('/inviteToGroup', {
      friendPlayerId,
      storyId: episodeNumber,
      multiplayerId,
      ...this.build,
    });
  }

  /** Hands the room's participants to the receiver. It asks until it has them: without them a host can't start. */
  async fetchParticipants(multiplayerId: RoomId) {
    // Ending the earlier scope first makes the latest call win. If room 7 is still being asked for
    // when room 8 is wanted, the answer for 7 is no longer delivered.
    this.participants.end();
    const asking = new Scope();
    this.participants = asking;
    const reply = await askUntilKnown(asking, () =>
      this.post('/getRoomParticipantsV2Web', { multiplayerId, ...this.build }),
    );
    // The scope may have ended during the wait, so it is checked again before the receiver hears
    // of the participants.
    if (!asking.isEnded) await this.receiver?.onParticipantsChange(reply);
  }

  getMultiplayerEmojis(multiplayerId: RoomId) {
    return this.post('/getMultiplayerEmojis', { multiplayerId, ...this.build });
  }

  isFriendInMultiplayerRoom(friendPlayerId: string, episodeNumber: EpisodeNumber) {
    return this._postJSON('/isFriendInMultiplayerRoom', { friendPlayerId, storyId: episodeNumber });
  }
}
