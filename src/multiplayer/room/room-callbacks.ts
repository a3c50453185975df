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

export type AudienceGroup = Exclude<AudienceType, 'webGuest'>;

/** A row of an audience list. The one that stands for all viewers on the web has only these four fields. */
export type AudienceProfile = Pick<Participant, 'playerId' | 'audienceType' | 'username' | 'avatarUrl'> &
  Partial<Participant>;

/** What screens can hear of the room, with the arguments. */
export interface RoomCallbacks {
  settingsChange: [settings: { timed: boolean }];
  multiplayerInited: [room: { multiplayerId: RoomId }];
  newHost: [hostId: string, hostName: string | null];
  playerLeftWaitingRoom: [];
  playerLeftRoom: [];
  someoneConnectedToRoom: [playerId: string];
  multiplayerStateUpdate: [progress: RoomProgress];
  voteStart: [endTime: number, currentPath?: Partial<Advance>];
  advance: [advance: Advance];
  /** The host's advance has not come back, however often it was sent. */
  advanceFailed: [];
  voteEnd: [result: VoteEnd];
  setMuteAll: [state: { muted: boolean }];
  setNextEpisode: [next: NextStory];
  request_camera_permissions: [status: string, message: string];
  updateAudienceList: [profile: AudienceProfile, removedFrom: Partial<Record<AudienceGroup, true>>];
  initializeAudienceList: [];
  showChoiceMemoryAlertModal: [alert: RoomEvents['showChoiceMemoryAlertModal']];
  dismissChoiceMemoryAlertModal: [];
  showChoiceMemoryMyProgressPanel: [panel: RoomEvents['showChoiceMemoryMyProgressPanel']];
  dismissChoiceMemoryMyProgressPanel: [];
}

export type RoomCallback<Name extends keyof RoomCallbacks> = (...data: RoomCallbacks[Name]) => unknown;

/** What the room raises on `window`. Only the shut-down (`{ message }`) and a cheer carry a detail. */
export type RoomWindowEvent =
  | 'multiplayermanager_playerchange'
  | 'multiplayermanager_isbroadcasterchange'
  | 'multiplayermanager_mutechange'
  | 'multiplayermanager_settingschange'
  | 'multiplayermanager_playerLeft'
  | 'multiplayermanager_kicked'
  | 'multiplayer_shut_down'
  | 'multiplayer_disconnected'
  | 'multiplayer_cheered'
  | 'multiplayer_room_cheering_hearts_collected'
  | 'refresh_camera_permissions';

export function raise(name: RoomWindowEvent, detail?: unknown) {
  window.dispatchEvent(new CustomEvent(name, { detail }));
}
