import type { PlayerDataApi } from './player-data';

/** Sent with every request of a player. */
export interface PlayerIdentity {
  playerId: string;
  serverId: string;
  /** The page's build number. */
  build?: string | number;
}

/** A refused request's answer. */
export interface ServerRefusal {
  errorCode?: string;
  message?: string;
}

/** The game server, under /v2. Requests are written without the player's identity, which the client adds. */
export interface GameServerApi extends PlayerDataApi {}
