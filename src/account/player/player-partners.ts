import type { DailyGoalAnswer } from '../../../contracts/game-server/rewards';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import type { ServerGateway } from '../../net/server-gateway';
import type { DeviceInformation } from '../../platform/platform';
import type { LocalStore } from '../../storage/local-store';
import type { PfpManager } from '../pictures/pfp-manager';

export interface PlayerAnalytics {
  logEvent(name: string, parameters?: Record<string, unknown>): void;
  /** An event of the deep-link service. */
  logBranchEvent(name: string, properties?: Record<string, unknown>, custom?: Record<string, unknown>): void;
  /** An event of the social network. */
  logFacebookAppEvent(name: string, parameters: Record<string, unknown>): void;
}

/** The layered character that stands for the player. */
export interface AvatarModel {
  set(properties: Record<string, unknown>): void;
  toJSON(): Record<string, unknown>;
}

/** What the player's model needs of the rest of the app. */
export interface UserPartners {
  store: LocalStore;
  device: Pick<DeviceInformation, 'sharedId' | 'nativeUniqueId'>;
  server: Pick<
    ServerGateway,
    | 'checkUsername'
    | 'getDailyGoals'
    | 'getFavoriteStories'
    | 'getSubscriptionsForUser'
    | 'getUserHashtags'
    | 'reportNorvanId'
    | 'updateAvatarConfig'
    | 'updateCustomProfileImageInfo'
    | 'updateCustomProfileImageUrl'
    | 'updateProfileImageData'
    | 'updateUser'
    | 'updateUserAsync'
    | 'updateUserNsfwSettings'
  >;
  analytics: PlayerAnalytics;
  /** Constants, gates and experiments by name. */
  flags: { get(name: string): Promise<unknown> };
  pictures: Pick<PfpManager, 'findAndSetImage'>;
  /** A PNG data URL with the initials of the name. */
  drawInitials(name: string, colour: string): Promise<string>;
  createAvatar(): AvatarModel;
  /** The player's id as a creator at the story engine, once signed in there. */
  findAuthorId(): Promise<number | undefined>;
  /** The book of an episode, as far as the catalogue knows it. */
  findBookId(episodeId: EpisodeId): BookId | undefined;
  /** Whether a live session is playing a story. */
  isPlayingLive(): boolean;
  /** Writes to the on-screen log of a developer build. */
  debugLog?(line: string): void;
  /** When the app last came to the front, in milliseconds. */
  activeSince(): number;
  /** Signs in to the game server again. */
  login(): void;
  /** Whether this device has the newest data, as far as the last login knows. */
  isInStep(): boolean;
  /** Shows the player's new name in the shell. */
  showName(): void;
  /** Names the player's built avatar. */
  nameAvatar(name: string): void;
  /** A short notice over the screen. */
  notify(text: string): void;
  takeDailyGoals(answer: DailyGoalAnswer): void;
  playerXp(): number;
}
