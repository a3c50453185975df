import type { EpisodeId } from '../story-content';
import type { GameData, ServerPlayerRecord } from './player-data';

export interface LoginRequest {
  /** True after a return of the app to the front. */
  resumed: boolean;
  username: string;
  userDeviceTag: string;
  client: string;
  platform: string;
  os_version: string;
  form_factor: string;
  push_token: string;
  ua_channel: string;
  developerMode: 0 | 1;
}

export interface LoginAnswer {
  /** False: the server's copy belongs to another player of the account and has to be pulled. */
  playerIdMatch: boolean;
  userData: Partial<GameData<ServerPlayerRecord>>;
  isDataDumpRequired?: boolean;
  /** The account id that other players see. */
  norvanId: string;
  /** For administrators only. */
  adminKey?: string;
  createdAt: string;
  lastUpdated: string;
}

export interface PlayerUpdate {
  username: string;
  pronouns?: string;
  decisionCount: number;
  storyCount: number;
  experience: number;
  /** The avatar's properties as JSON text. */
  avatar: string;
}

export interface HostAccount {
  username: string;
  email: string;
  avatarUrl: string;
  playerId: string;
  creatorId: number | null;
}

export type ReviewReason = 'rateAppDailyGoals' | 'rateAppSingle' | 'rateAppStream';

export interface ClientUpdate {
  updateRequired: boolean;
  action?: string;
  title?: string;
  description?: string;
  imageUrl?: string;
}

export interface SessionApi {
  'PUT /authenticate': { request: LoginRequest; answer: LoginAnswer };
  /** Answers with the name that holds: the earlier one when somebody else has the wanted name. */
  'PUT /updateUserV3': { request: PlayerUpdate; answer: { username?: string } };
  /** `request` true: ask the player for a review of the app. */
  '/updateUserStatsV2': {
    request: { platform: string; stats: Record<string, number>; returnType?: ReviewReason };
    answer: { request?: boolean };
  };
  '/validateAdminKey': {
    request: { adminKey: string | null; hostPlayerId?: string };
    answer: { isAdmin: boolean; eventHostData?: HostAccount };
  };
  '/validateHostByEmail': {
    request: { adminKey: string | null; email: string };
    answer: { isValid: boolean } & Partial<HostAccount>;
  };
  '/reportNorvanId': {
    request: { norvanIdClient?: string; norvanIdServer?: string; sourceTag?: string };
    answer: unknown;
  };
  '/checkUsername': {
    request: { username: string; suggestNames: boolean };
    answer: { userExists: boolean; suggestedNames?: string[] };
  };
  '/getMainAccountPlayerId': { request: undefined; answer: { mainAccountPlayerId: string } };
  '/updateUserFirebaseToken': { request: { token: string }; answer: unknown };
  /** Answers 499 when this build is too old. */
  '/checkBuildVersion': { request: { platform: string }; answer: unknown };
  '/checkClientUpdate': {
    request: { platform: string; buildVerson: string; jsVersion: string | number };
    answer: ClientUpdate;
  };
  /** Hours, positive west of UTC. */
  '/updateUserUtcDiff': { request: { diff_hour: number }; answer: unknown };
  /** Times in whole seconds. */
  '/setUserTime': { request: { episodeUid: EpisodeId; time: number }; answer: unknown };
  '/setUserLastSeen': { request: { episodeUid: EpisodeId; lastSeen: number }; answer: unknown };
  '/updateNotificationPermissionStatus': { request: { enabled: 0 | 1; status: number }; answer: unknown };
  '/clearUserDeviceTag': { request: { adminoverride: string }; answer: unknown };
  '/logEvent': { request: { info: Record<string, unknown> }; answer: unknown };
}
