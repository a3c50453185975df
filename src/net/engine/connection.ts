import type { EngineUser } from '../../../contracts/engine/accounts';
import type { EngineApi } from '../../../contracts/engine/engine-api';
import { Waiters } from '../../core/timing/waiters';
import type { HttpClient, HttpRequest } from '../http-client';
import { ServerError } from '../server-error';

export interface EngineOptions {
  http: HttpClient;
  engineApiUrl: string;
  /** `apiEnvironment` names the game server that the engine asks about accounts. */
  player: () => { id: string; serverId: string; apiEnvironment: string };
  /** Told the account id that a stored token stands for. */
  onAccountId: (uuid: string) => void;
  /** The local store; the embedded screens read and write the same two entries. */
  store: { get(key: string): string | null; set(key: string, value: string): void };
  /** A refused token ends the sign-in on a phone; a desktop browser may come with another player's. */
  isPhone: boolean;
}

interface Parts {
  /** Values for the path's `:names`. */
  params?: Record<string, string | number>;
  query?: Record<string, string | number | boolean>;
  /** How often it is sent while there is no connection; once unless given. */
  tries?: number;
}

type Arguments<Key extends keyof EngineApi> = EngineApi[Key]['request'] extends undefined
  ? [body?: undefined, parts?: Parts]
  : [body: EngineApi[Key]['request'], parts?: Parts];

const TOKEN_KEY = 'engineToken';
const USER_KEY = 'engineUserData';

/** The sign-in to the story engine, and its typed requests. */
export class EngineConnection {
  /** The signed-in user; absent before. */
  authorData: EngineUser | undefined;
  private token: string | undefined;
  private readonly signedIn = new Waiters();
  private runningLogin: Promise<boolean> | undefined;

  constructor(protected readonly options: EngineOptions) {}

  get isAuthorized() {
    return this.signedIn.isOpen;
  }

  /** Also for the services that know players by their engine token. */
  get authHeaders(): Record<string, string> {
    return this.token ? { Authorization: this.token } : {};
  }

  /** Resolves at once while signed in, else with the next sign-in that succeeds. */
  whenAuthorized(): Promise<void> {
    return this.signedIn.when();
  }

  /** Signs in unless that is done; throws when the engine refuses or can't be reached. */
  async ensureAuthorized() {
    if (this.isAuthorized || (await this.login())) return;
    throw new Error('cannot make authenticated engine get without a token set');
  }

  /** True once signed in, false when refused. */
  login(): Promise<boolean> {
    this.runningLogin ??= this.signIn().finally(() => {
      this.runningLogin = undefined;
    });
    return this.runningLogin;
  }

  /** The device has joined another account: its old token would still name the guest. */
  async signInAnew() {
    if (!(await this.signInDevice())) throw new Error('The engine refused the device.');
    this.switchAccount(this.token!, this.authorData!);
  }

  /** Asks the engine as its signed-in user: waits for the sign-in, resolves with the answer or throws. */
  async ask<Key extends keyof EngineApi>(
    key: Key,
    ...[body, parts = {}]: Arguments<Key>
  ): Promise<EngineApi[Key]['answer']> {
    await this.whenAuthorized();
    const [path, method = 'POST'] = key.split(' ').reverse() as [string, HttpRequest['method']];
    const filled = path.replace(/:(\w+)/g, (_, name) => encodeURIComponent(String(parts.params?.[name])));
    return this.request(filled, { method, body, query: parts.query, tries: parts.tries });
  }

  /** Goes on as another account, also after the next start. */
  protected switchAccount(token: string, user: EngineUser) {
    this.enter(token, user);
    this.options.store.set(TOKEN_KEY, token);
    this.options.store.set(USER_KEY, JSON.stringify(user));
  }

  private async signIn(): Promise<boolean> {
    const stored = this.options.store.get(TOKEN_KEY);
    if (stored) {
      try {
        const headers = { Authorization: stored };
        const { user } = await this.request<{ user: EngineUser }>('/v1/userRaw', { headers });
        this.options.onAccountId(user.uuid);
        this.enter(stored, user);
        return true;
      } catch (error) {
        console.error('[ENGINE] The stored sign-in failed.', error);
        if (this.options.isPhone) return false;
      }
    }
    return this.signInDevice();
  }

  private async signInDevice(): Promise<boolean> {
    const { http, engineApiUrl, player } = this.options;
    const { success, token, user } = await http.ask<EngineApi['/v1/login']['answer']>(
      `${engineApiUrl}/v1/login`,
      { body: { deviceSecret: player().serverId }, tries: 3 },
    );
    if (!success || !token || !user) {
      console.error('[ENGINE] engine login by deviceId failed');
      return false;
    }
    this.enter(token, user);
    return true;
  }

  private enter(token: string, user: EngineUser) {
    this.token = token;
    this.authorData = user;
    this.signedIn.open();
  }

  private async request<Answer>(path: string, request: HttpRequest): Promise<Answer> {
    const { http, engineApiUrl } = this.options;
    const headers = { ...this.authHeaders, ...request.headers };
    const answer = await http.ask<Answer>(engineApiUrl + path, { ...request, headers, withSession: true });
    // A page is a stranger's. The engine speaks JSON, or a mere "OK" where nobody reads the answer.
    if (typeof answer === 'string' && answer.trimStart().startsWith('<'))
      throw new ServerError(200, { errorCode: 'unreadable' });
    return answer;
  }
}
