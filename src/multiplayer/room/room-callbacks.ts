import type {
  Advance,
  AudienceType,
  NextStory,
  Participant,
  RoomId,
  RoomProgress,
  VoteEnd,
} from '../../../contracts/live/records';
import type { RoomEvents } from '../../../contracts/live/room-events';
import type { Scope } from '../../core/scope';

declare global {
  interface WindowEventMap {
    multiplayermanager_playerchange: Event;
    multiplayermanager_isbroadcasterchange: Event;
    multiplayermanager_mutechange: Event;
    multiplayermanager_settingschange: Event;
    multiplayermanager_playerLeft: Event;
    multiplayermanager_kicked: Event;
    multiplayer_shut_down: CustomEvent<{ message: string }>;
    multiplayer_disconnected: Event;
    multiplayer_cheered: CustomEvent<RoomEvents['cheer']>;
    multiplayer_room_cheering_hearts_collected: Event;
    refresh_camera_permissions: Event;
  }
}

export type AudienceGroup = Exclude<AudienceType, 'webGuest'>;

/** A row of an audience list. The one that stands for all viewers on the web has only these four fields. */
export type AudienceProfile = Pick<Participant, 'playerId' | 'audienceType' | 'username' | 'avatarUrl'> &
  Partial<Participant>;

/** What screens can hear of a room, with the arguments. */
export interface RoomNews {
  multiplayerInited: [room: { multiplayerId: RoomId }];
  newHost: [hostId: string, hostName: string | null];
  playerLeftWaitingRoom: [];
  multiplayerStateUpdate: [progress: RoomProgress];
  voteStart: [endTime: number, currentPath?: Partial<Advance>];
  advance: [advance: Advance];
  /** The host's advance has not come back, however often it was sent. */
  advanceFailed: [];
  voteEnd: [result: VoteEnd];
  setNextEpisode: [next: NextStory];
  updateAudienceList: [profile: AudienceProfile, removedFrom: Partial<Record<AudienceGroup, true>>];
  initializeAudienceList: [];
  showChoiceMemoryAlertModal: [alert: RoomEvents['showChoiceMemoryAlertModal']];
  dismissChoiceMemoryAlertModal: [];
  showChoiceMemoryMyProgressPanel: [panel: RoomEvents['showChoiceMemoryMyProgressPanel']];
  dismissChoiceMemoryMyProgressPanel: [];
}

type Callback<Name extends keyof RoomNews> = (...data: RoomNews[Name]) => unknown;

/** Who follows the player's rooms. They may come before the room does. */
export class RoomCallbacks {
  private readonly byName = new Map<keyof RoomNews, Set<Callback<never>>>();

  /** Returns the removal. A name takes any number of functions. */
  addCallback<Name extends keyof RoomNews>(name: Name, callback: Callback<Name>): () => void {
    const callbacks = this.byName.get(name) ?? new Set();
    this.byName.set(name, callbacks.add(callback));
    return () => callbacks.delete(callback);
  }

  /** Calls back until the scope ends. */
  on<Name extends keyof RoomNews>(name: Name, scope: Scope, callback: Callback<Name>) {
    scope.add(this.addCallback(name, callback));
  }

  /** Tells whether somebody listened. */
  makeCall<Name extends keyof RoomNews>(name: Name, ...data: RoomNews[Name]) {
    const callbacks = [...(this.byName.get(name) ?? [])] as Callback<Name>[];
    for (const callback of callbacks) callback(...data);
    return callbacks.length > 0;
  }
}
