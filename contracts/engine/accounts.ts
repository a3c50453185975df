import type { AccountLinkData } from '../game-server/account';

/** The signed-in user of the story engine. */
export interface EngineUser {
  /** The author id that other services know. */
  id: number;
  /** The account id. */
  uuid: string;
  email: string | null;
  email_verified: boolean;
  username?: string;
}

export interface EngineProfile {
  id: number;
  username: string;
  avatarUrl?: string | null;
  /** The picture that the user has uploaded. */
  image?: { imageUrl?: string } | null;
  [field: string]: unknown;
}

/** An event that the discovery and rewards pages offer. */
export interface EngineEvent {
  id: number;
  title: string;
  description: string;
  label?: string;
  startTime: string;
  endTime: string;
  active: boolean | 0 | 1;
  /** Higher first. */
  priority: number;
  /** JSON text. */
  prize?: string;
  buttonText: string;
  imageUrl: string;
  buttonAction: string;
  /** JSON text. */
  buttonTarget: string;
  specialRequirements?: string;
}

/** A legal text, or the credits. */
export interface EngineDocument {
  uuid: string;
  alias: string;
  title: string;
  /** HTML. */
  body: string;
}

/** Where each feature flag's value comes from. */
export interface EngineClientConfig {
  constants: Record<string, unknown>;
  /** A yes or no of the flag service, which knows it as `path`. */
  gates: Record<string, { path: string; default: boolean }>;
  /** The parameter `path` of one of the flag service's experiments. */
  experiments: Record<string, { experiment: string; path: string; default: unknown }>;
}

export interface AccountsApi {
  /** The device's secret is the player's `serverId`. */
  '/v1/login': {
    request: { deviceSecret: string };
    answer: { success: boolean; token?: string; user?: EngineUser };
  };
  'GET /v1/userRaw': { request: undefined; answer: { user: EngineUser } };
  /** Mails a code. */
  '/v1/registerEmail': {
    request: { firstName: string; lastName: string; email: string; userId: number };
    answer: unknown;
  };
  '/v1/users/resetDone': {
    request: {
      login: string;
      /** The mailed code. */
      token: string;
      password: string;
      playerId: string;
      serverId: string;
      apiEnvironment: string;
    };
    answer: {
      token: string;
      user: EngineUser;
      /** Documents that the user has yet to accept. */
      documents?: { uuid: string }[];
      appApiResponse?: AccountLinkData;
    };
  };
  '/v1/user/accept': { request: { uuids: string[] }; answer: unknown };
  'GET /v1/user/profile': { request: undefined; answer: { user: EngineProfile } };
  'GET /v1/users/:user/publicprofile': { request: undefined; answer: { user: EngineProfile } };
  'GET /v1/documents/:name': { request: undefined; answer: { document: EngineDocument } };
  'GET /v1/getClientConfig': { request: undefined; answer: EngineClientConfig };
  'GET /v1/getEvents': { request: undefined; answer: { success: boolean; events: EngineEvent[] } };
  'GET /v1/events/:event': { request: undefined; answer: Record<string, unknown> };
}
