import type { AccountApi } from './account';
import type { ConfigurationApi } from './configuration';
import type { ContentApi } from './content';
import type { DecisionsApi } from './decisions';
import type { EconomyApi } from './economy';
import type { EventsApi } from './events';
import type { FriendsApi } from './friends';
import type { InboxApi } from './inbox';
import type { PlayerDataApi } from './player-data';
import type { ProfilesApi } from './profiles';
import type { RewardsApi } from './rewards';
import type { SessionApi } from './session';

/** Sent with every request of a player. */
export interface PlayerIdentity {
  playerId: string;
  /** This install's credential: never shown, never logged. */
  serverId: string;
  /** The page's build number. */
  build?: string | number;
}

/** The game server, under /v2. Requests are written without the player's identity, which the client adds. */
export interface GameServerApi
  extends SessionApi,
    AccountApi,
    PlayerDataApi,
    EconomyApi,
    RewardsApi,
    DecisionsApi,
    EventsApi,
    ConfigurationApi,
    ContentApi,
    ProfilesApi,
    FriendsApi,
    InboxApi {}
