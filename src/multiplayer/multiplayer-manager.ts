import type { RoomId, StoryKind } from '../../contracts/live/records';
import type { EpisodeNumber } from '../../contracts/story-content';
import { app } from '../app/registry';
import type { AnyEpisodeId } from '../catalog/episodes';
import { NETWORK_FAILURE } from '../config/texts';
import { answerFor } from '../core/data/answer-for';
import { log } from '../core/log';
import { showNotice } from '../core/ui/dialogs/notification-modal';
import { listenToRoom } from './events/listen-to-room';
import type { Audience } from './room/audience';
import { isGone } from './room/is-gone';
import type { LargeVideo } from './room/large-video';
import type { People } from './room/people';
import { Room } from './room/room';
import { RoomCallbacks } from './room/room-callbacks';
import type { RoomCommands } from './room/room-commands';
import { STREAM_FINISHED } from './room/room-notices';
import type { RoomPartners } from './room-partners';

declare module '../app/registry' {
  interface App {
    /** Absent until the player first heads for a room: its code loads then. */
    multiplayerManager?: MultiplayerManager & RoomMembers;
  }
}

export interface JoinParameters {
  storyId: AnyEpisodeId;
  backToScreenType?: string | null;
  storyType?: StoryKind;
  /** In a competition: 1 for the host, 2 for a competitor. */
  role?: number;
}

export interface ExistingRoom extends JoinParameters {
  multiplayerId: RoomId;
  /** False keeps the state and the heartbeat: the player returns to the room that they are in. */
  isStoppingHeartbit?: boolean;
}

export interface NewRoom extends JoinParameters {
  episodeId?: AnyEpisodeId;
  /** Else a room that waits with this episode comes first. */
  newRoom?: boolean;
  /** The tap that asks for the room said "Go live". */
  goesLive?: boolean;
}

const JOIN_PATIENCE = 10_000;

/** The lasting door to the player's rooms: how they join one, and the one that they are in. */
class MultiplayerManager {
  room: Room;
  private readonly callbacks = new RoomCallbacks();

  constructor(readonly partners: RoomPartners) {
    this.room = this.createRoom();
  }

  getMultiplayerStatus(multiplayerId: RoomId) {
    return this.room.server._postJSON('/getMultiplayerStatusV2', { multiplayerId });
  }

  getMultiplayerStartStatus(multiplayerId: RoomId) {
    return this.room.server._postJSON('/getMultiplayerStartStatus', { multiplayerId });
  }

  getMultiplayerState(multiplayerId: RoomId) {
    return this.room.server._postJSON('/getMultiplayerState', { multiplayerId });
  }

  /** Tells whether the join was sent. When it wasn't, the player knows why, or has left meanwhile. */
  async joinMultiplayerRoom(join: ExistingRoom): Promise<boolean> {
    const { multiplayerId, storyType = 'regular', role } = join;
    return this.joinRoomShared(join, ({ server, video }, storyId) => {
      const hasCameraPermission = video.getCameraPermission();
      const rights = { hasCameraPermission, isSpectatorOnly: null };
      server.joinMultiplayerRoom({ multiplayerId, storyId, ...rights, storyType, role });
    });
  }

  /** Asks the server for a room. Tells whether the request was sent. */
  async joinRoom(join: NewRoom): Promise<boolean> {
    const { episodeId, newRoom, storyType, role, goesLive = false } = join;
    return this.joinRoomShared(join, (room, storyId) => {
      const { server, video } = room;
      room.isGoingLive = goesLive;
      const hasCameraPermission = video.getCameraPermission();
      server.joinRoom({ storyId, episodeId, newRoom, hasCameraPermission, liveChatUrl: '', storyType, role });
    });
  }

  /** Follows a shared link of an event whose room runs. Tells whether the room is active. */
  async joinLivestreamSession(room: RoomId | undefined, eventId: number | string, showErrors = false) {
    if (!room) return false;
    const entry = await this.partners.enterRoom('eventLink', {
      multiplayerId: room,
      eventId,
      isQuiet: !showErrors,
    });
    return entry.status !== 'error' || entry.message !== STREAM_FINISHED;
  }

  /** Takes leave of any other room, whose tear-down would undo what is set up for the next one. */
  leaveBefore(next: RoomId | undefined) {
    const before = this.room;
    if (before.joining || (before.isInStream && before.multiplayerId !== next))
      before.leaveRoom(before.playing);
    before.completeLeave();
  }

  /** Ends the stay, and makes room for the next one. */
  reset_() {
    this.room.visit.end();
    this.room = this.createRoom();
  }

  private createRoom() {
    return new Room(this.partners, this.callbacks, () => this.reset_());
  }

  /** Gets all ready for the room, then has the join sent. */
  private async joinRoomShared(
    join: JoinParameters & Partial<ExistingRoom>,
    send: (room: Room, episodeNumber: EpisodeNumber) => void,
  ): Promise<boolean> {
    const { multiplayerId, isStoppingHeartbit = true } = join;
    this.leaveBefore(multiplayerId);
    if (isStoppingHeartbit) this.reset_();
    else this.room.clearListeners();
    const { room } = this;
    const { server } = room;
    const joining = room.visit.inner();
    room.joining = joining;
    const fail = (notice: string) => {
      if (joining.isEnded) return false;
      room.leaveRoom(room.playing);
      showNotice(notice);
      if (room.screenInFront === 'lobby' || room.playing) room.closeRoomScreen();
      return false;
    };
    joining.after(JOIN_PATIENCE, () => fail(NETWORK_FAILURE));
    try {
      const [episodeNumber] = await Promise.all([
        multiplayerId === undefined
          ? this.partners.episodes.findEpisodeNumber(join.storyId)
          : this.checkMultiplayerStatus(multiplayerId),
        server.loadSocketClient(),
      ]);
      if (!episodeNumber) return fail(multiplayerId === undefined ? NETWORK_FAILURE : STREAM_FINISHED);
      if (joining.isEnded) return false;
      room.backToScreenType = join.backToScreenType ?? null;
      room.storyId = episodeNumber;
      server.setMultiplayerManager(multiplayerManager);
      listenToRoom(room, server.getSocket());
      room.waiting = true;
      await room.chat.connect();
      if (joining.isEnded) return false;
      send(room, episodeNumber);
      room.logEvent('multiplayer_joined_room');
      return true;
    } catch (error) {
      log.error('[MultiplayerManager] The join failed.', error);
      return fail(NETWORK_FAILURE);
    }
  }

  /** The episode that the room plays; nothing when the room is gone. */
  private checkMultiplayerStatus(room: RoomId) {
    const check = async () => {
      const status = await this.getMultiplayerStartStatus(room);
      return isGone(status) ? undefined : status.storyId;
    };
    // Whoever comes back to their room would lose it by one failed answer.
    return check().catch(check);
  }
}

type Public<Part> = Pick<Part, keyof Part>;
type RoomMembers = Public<Room> &
  Public<People> &
  Public<Audience> &
  Public<RoomCommands> &
  Public<LargeVideo> &
  Public<RoomCallbacks>;

const manager = new MultiplayerManager(app);
// Screens ask the manager for everything about the room that the player is in now.
answerFor(manager, () => manager.room);
answerFor(manager, () => manager.room.people);
answerFor(manager, () => manager.room.audience);
answerFor(manager, () => manager.room.commands);
answerFor(manager, () => manager.room.largeVideo);
answerFor(manager, () => manager.room.callbacks);

export const multiplayerManager = manager as MultiplayerManager & RoomMembers;
app.multiplayerManager = multiplayerManager;
