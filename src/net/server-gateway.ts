import { account } from './game-server/account';
import { GameServerConnection, type GatewayOptions } from './game-server/connection';
import { content } from './game-server/content';
import { decisions } from './game-server/decisions';
import { economy } from './game-server/economy';
import { events } from './game-server/events';
import { inbox } from './game-server/inbox';
import { moderation } from './game-server/moderation';
import { playerData } from './game-server/player-data';
import { profiles } from './game-server/profiles';
import { rewards } from './game-server/rewards';
import { session } from './game-server/session';

declare module '../app/registry' {
  interface Managers {
    serverGateway: ServerGateway;
  }
}

const families = (server: GameServerConnection) => ({
  ...session(server),
  ...account(server),
  ...playerData(server),
  ...economy(server),
  ...rewards(server),
  ...decisions(server),
  ...events(server),
  ...content(server),
  ...profiles(server),
  ...moderation(server),
  ...inbox(server),
});

// The families' methods are added by the constructor; the cast tells the compiler about them.
const Connection = GameServerConnection as new (
  options: GatewayOptions,
) => GameServerConnection & ReturnType<typeof families>;

/** The game server's client: one method for each of the server's, grouped by files in game-server/. */
export class ServerGateway extends Connection {
  constructor(options: GatewayOptions) {
    super(options);
    Object.assign(this, families(this));
  }
}
