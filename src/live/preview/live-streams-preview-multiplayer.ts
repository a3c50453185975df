import type { RoomId } from '../../../contracts/live/records';
import type { RoomEvents, RoomListeners } from '../../../contracts/live/room-events';
import type { EpisodeNumber } from '../../../contracts/story-content';
import { MultiplayerEvent } from '../../config/enumerations';
import type { LiveReceiver } from '../../multiplayer/live-connection';
import type { LiveSocket } from '../../multiplayer/live-socket';
import { multiplayerManager } from '../../multiplayer/multiplayer-manager';

type EventName = keyof RoomEvents;

/** Watches a room as a spectator, on the socket that it borrows from the player's own room client. */
export class LiveStreamsPreviewMultiplayer implements LiveReceiver {
  private readonly server = multiplayerManager.server;
  private handlers: Partial<RoomListeners> = {};
  private socket: LiveSocket | undefined;
  private isCutOff = false;

  constructor(
    private readonly multiplayerId: RoomId,
    private readonly episodeNumber: EpisodeNumber,
  ) {}

  /** Needs the socket's library loaded, and the handlers registered: the server answers at once. */
  initSocket() {
    const { server } = this;
    multiplayerManager.clearListeners();
    server.setMultiplayerManager(this);
    this.socket = server.getSocket();
    for (const name of new Set(Object.values(MultiplayerEvent) as EventName[]))
      this.socket.on(name, (record: unknown) => this.useHandler(name, record as never));
    this.join();
  }

  uninitSocket() {
    const { server, socket } = this;
    if (!socket) return;
    this.socket = undefined;
    socket.removeAllListeners();
    server.leaveMultiplayerRoom(this.multiplayerId);
    server.disconnect();
    server.setMultiplayerManager(multiplayerManager);
  }

  addHandler<Name extends EventName>(name: Name, handler: RoomListeners[Name]) {
    this.handlers[name] = handler;
  }

  useHandler<Name extends EventName>(name: Name, record: RoomEvents[Name]) {
    this.handlers[name]?.(record);
  }

  removeAllHandelers() {
    this.handlers = {};
  }

  onDisconnect() {
    this.isCutOff = true;
  }

  /** The server has forgotten a spectator whose connection broke. */
  onConnect() {
    if (this.isCutOff) this.join();
    this.isCutOff = false;
  }

  resyncToLivestream() {}
  // A spectator keeps no list of participants.
  onParticipantsChange() {}

  private join() {
    const { multiplayerId, episodeNumber } = this;
    this.server.joinMultiplayerRoom({
      multiplayerId,
      storyId: episodeNumber,
      hasCameraPermission: false,
      isSpectatorOnly: true,
    });
  }
}
