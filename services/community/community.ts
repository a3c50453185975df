import type { EngineApi } from '../../contracts/engine/engine-api';
import type { GameServerApi } from '../../contracts/game-server/game-server-api';
import { accountsOf, engineToken, signatureOf } from '../accounts';
import { type Call, type Endpoint, Reply, type Service } from '../plumbing/framework';
import type { ServiceTools } from '../tools';
import type { Person } from './people';

/** One side of the sample community's life, in a file of its own. */
export interface Subject {
  name: string;
  /** Runs once for a database. Each act is a transaction; to change tables directly use `state.transaction`. */
  fill?(community: Community): void;
  /** Runs at every start, after all filling: sets timers and listens to real players. */
  live?(community: Community): void;
}

/** A real player's request that was answered. The call's `body` is the body as it was sent. */
export interface Overheard<Request, Answer> {
  call: Call<Request>;
  answer: Answer;
}

type Part<Api, Path extends keyof Api, Name extends keyof Endpoint> = Api[Path] extends Endpoint
  ? Api[Path][Name]
  : never;

/** Calls a handler at once and returns its answer; a refusal throws. */
type Ask<Api> = <Path extends keyof Api & string>(
  path: Path,
  body?: Partial<Part<Api, Path, 'request'>>,
  more?: Partial<Pick<Call, 'params' | 'query' | 'uncheckedBody'>>,
) => Part<Api, Path, 'answer'>;

/** Lets sample people use the servers' own operations. */
export class Community {
  readonly state: ServiceTools['state'];
  readonly timers: ServiceTools['timers'];
  private readonly routes = new Map<string, Service['routes'][number]>();
  private readonly listeners: { path: string; listener: (overheard: never) => void }[] = [];

  constructor(
    readonly tools: ServiceTools,
    services: readonly Service[],
  ) {
    this.state = tools.state;
    this.timers = tools.timers;
    for (const { prefix, routes } of services) {
      for (const route of routes) this.routes.set(`${route.method} ${prefix}${route.path}`, route);
    }
  }

  /** What the person's phone would send. The secret differs in every database, so nobody can guess it. */
  credentialsOf({ playerId }: Person) {
    return { playerId, serverId: signatureOf(this.state, `sample device ${playerId}`) };
  }

  /** Acts as a person, `ago` milliseconds in the past: `as(host, 2 * DAY).game('/addFavoriteStory', { bookId })`. */
  as(person: Person, ago = 0) {
    const server = <Api>(prefix: string) =>
      ((path, body, more) => this.ask(person, ago, prefix, path, body, more)) as Ask<Api>;
    return { game: server<GameServerApi>('/game/v2'), engine: server<EngineApi>('/engine'), server };
  }

  /** Hears of real players' successful requests whose path ends so, each in a transaction of its own. */
  onRequest<Request = unknown, Answer = unknown>(
    path: string,
    listener: (overheard: Overheard<Request, Answer>) => void,
  ) {
    this.listeners.push({ path, listener });
  }

  /** For the server, once a request is committed. */
  overhear(path: string, call: Call, result: unknown) {
    if (result instanceof Reply && result.status >= 300) return;
    const answer = result instanceof Reply ? result.body : result;
    const overheard = { call: { ...call, body: call.uncheckedBody }, answer };
    for (const { listener } of this.listeners.filter(own => path.endsWith(own.path))) {
      try {
        this.state.transaction(() => listener(overheard as never));
      } catch (error) {
        console.error(`[COMMUNITY] The reaction to ${path} failed.`, error);
      }
    }
  }

  private ask(person: Person, ago: number, prefix: string, key: string, body?: object, more?: Partial<Call>) {
    const { state } = this;
    const [method, path] = key.includes(' ') ? key.split(' ') : ['POST', key];
    const route = this.routes.get(`${method} ${prefix}${path}`);
    if (!route) throw new Error(`No server answers ${method} ${prefix}${path}`);
    const act = () => {
      const account = accountsOf(state).get(person.accountId);
      if (!account) throw new Error(`${person.name} has no account`);
      // A newcomer may be signed in to this account: the two must not push each other out.
      const { activePlayerId = person.playerId } = account;
      account.activePlayerId = person.playerId;
      try {
        const result = route.handler({
          body: undefined,
          // As over the wire, the handler gets a copy.
          uncheckedBody: JSON.parse(JSON.stringify({ ...this.credentialsOf(person), ...body })),
          params: {},
          query: {},
          headers: { authorization: engineToken(state, account) },
          state,
          address: 'http://localhost',
          ...more,
        });
        return result instanceof Reply ? result.body : result;
      } finally {
        // Also after a refusal, which the caller may catch inside a transaction that goes on.
        account.activePlayerId = activePlayerId;
      }
    };
    return state.at(Date.now() - ago, () => state.transaction(act));
  }
}
