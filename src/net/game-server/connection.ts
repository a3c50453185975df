import type { GameServerApi, PlayerIdentity } from '../../../contracts/game-server/game-server-api';
import type { AdminApi } from '../../../contracts/game-server/rewards';
import type { LoginAnswer } from '../../../contracts/game-server/session';
import { MAINTENANCE_PENDING_STATUS } from '../../config/enumerations';
import { baseAddress, useChatServer } from '../../config/environments';
import { DEVELOPER_MODE } from '../../config/flags';
import { runtime } from '../../config/runtime';
import { Waiters } from '../../core/timing/waiters';
import type { Platform } from '../../platform/platform';
import { AppStatuses, type AppStatusHooks, type ServerAlert } from '../app-statuses';
import { contentOf, type HttpClient, type HttpReply } from '../http-client';
import { type AlertPorts, ServerAlerts } from '../server-alerts';
import { ServerError } from '../server-error';

/** What the client reads from the player's model whenever it sends something. */
export interface SignedInPlayer {
  id: string;
  serverId: string;
  norvanId?: string;
  /** Null for players who are no administrators, absent before the first login. */
  adminKey?: string | null;
}

export interface GatewayAddresses {
  serverUrl: string;
  deletionUrl: string;
  serverPort: string;
  serverApiVersion: string;
  engineApiUrl: string;
  engineImagesUrl: string;
  enginePort: string;
  engineApiVersion: string;
  recommenderUrl: string;
  recommenderServerUrl: string;
  recommenderServerPort: string;
  recommenderServerApiVersion: string;
}

export interface GatewayOptions {
  http: HttpClient;
  addresses: GatewayAddresses;
  platform: Pick<Platform, 'device' | 'build'>;
  player: () => SignedInPlayer;
  hooks: AppStatusHooks;
  alerts: AlertPorts;
  logEvent: (name: string, parameters: Record<string, unknown>) => void;
  /** The credential of developer builds. */
  serverOverride?: string;
}

export interface Login {
  /** The app came back to the front. */
  resumed: boolean;
  username: string;
  pushToken: string;
  uaChannel: string;
}

export interface LoginResult {
  /** 200, 201 and 277 are sign-ins; the server may answer others of the 200s. */
  status: number;
  data: LoginAnswer;
}

export interface CallRules {
  /** "login" waits for one; "session" fails with the code "waiting" unless there is one. */
  needs?: 'login' | 'session';
  /** Concerns comments, which can be switched off by themselves. */
  comments?: boolean;
  /** How the server wants the player's identity named. */
  identity?: 'playerId' | 'player_id' | 'user_id';
  host?: string;
  signal?: AbortSignal;
  /** How often it is sent while there is no connection. */
  tries?: number;
  /** Milliseconds until it counts as unanswered. */
  timeout?: number;
  /** Only 200 counts as success, and what stands in its place while a maintenance is near. */
  strict?: boolean;
  /** The fields travel as a form. */
  isForm?: boolean;
}

type Fields<Path extends keyof GameServerApi> = GameServerApi[Path]['request'];
type Arguments<Path extends keyof GameServerApi> =
  Fields<Path> extends undefined
    ? [fields?: undefined, rules?: CallRules]
    : [fields: Fields<Path>, rules?: CallRules];

/** The line to the game server: who asks, whether they may ask now, and what an answer means for the app. */
export class GameServerConnection {
  readonly host: string;
  readonly hostDelete: string;
  readonly hostAdmin: string;
  readonly engine: string;
  readonly engineV2: string;
  readonly engineImage: string;
  readonly recommender: string;
  readonly recommenderServer: string;

  /** A login is running. */
  authInProgress = false;
  private readonly login = new Waiters();
  private runningLogin: Promise<LoginResult> | undefined;
  private readonly statuses: AppStatuses;
  private readonly serverAlerts: ServerAlerts;

  constructor(readonly options: GatewayOptions) {
    const to = options.addresses;
    this.host = baseAddress(to.serverUrl, to.serverPort, to.serverApiVersion);
    this.hostDelete = baseAddress(to.deletionUrl, to.serverPort, to.serverApiVersion);
    this.hostAdmin = baseAddress(to.serverUrl, to.serverPort, 'admin');
    this.engine = baseAddress(to.engineApiUrl, to.enginePort, to.engineApiVersion);
    this.engineV2 = baseAddress(to.engineApiUrl, to.enginePort, 'v2');
    this.engineImage = baseAddress(to.engineImagesUrl, to.enginePort);
    this.recommender = to.recommenderUrl;
    this.recommenderServer = baseAddress(
      to.recommenderServerUrl,
      to.recommenderServerPort,
      to.recommenderServerApiVersion,
    );
    this.serverAlerts = new ServerAlerts(options.alerts);
    this.statuses = new AppStatuses(options.hooks, alert => this.displayAlert(alert));
  }

  /** The last login succeeded and no other has begun since. */
  get authorized() {
    return this.login.isOpen;
  }

  /** Resolves at once while signed in, else with the next login that succeeds. */
  whenAuthorized(): Promise<void> {
    return this.login.when();
  }

  /** In lower case, as the server knows it. */
  get platformName() {
    return this.options.platform.device.platform.toLowerCase();
  }

  /** The player's identity as requests carry it, beside their own fields. */
  identify<Own extends object>(fields?: Own): Own & PlayerIdentity {
    const { id, serverId } = this.options.player();
    return { ...(fields as Own), playerId: id, serverId, build: runtime.BUILD_VERSION };
  }

  /** Asks one of the game server's methods; resolves with its answer or throws `ServerError`. */
  async post<Path extends keyof GameServerApi>(
    path: Path,
    ...rest: Arguments<Path>
  ): Promise<GameServerApi[Path]['answer']> {
    const reply = await this.postForReply(path, ...rest);
    const isPlain = reply.status === 200 || reply.status === MAINTENANCE_PENDING_STATUS;
    if (rest[1]?.strict && !isPlain) throw ServerError.of(reply);
    return contentOf(reply);
  }

  /** Like `post`, for callers to whom the status says something: resolves with every answer. */
  async postForReply<Path extends keyof GameServerApi>(
    path: Path,
    ...[fields, rules = {}]: Arguments<Path>
  ): Promise<HttpReply> {
    const [name, method] = path.split(' ').reverse() as [string, 'PUT' | undefined];
    if (!runtime.useNorvanServer || (rules.comments && !useChatServer)) {
      throw new ServerError(0, { errorCode: 'no_server' });
    }
    if (rules.needs === 'login') await this.whenAuthorized();
    if (rules.needs === 'session' && !this.authorized) throw new ServerError(0, { errorCode: 'waiting' });
    const { signal, tries, timeout } = rules;
    const identified = this.bodyOf(fields, rules.identity);
    const body = rules.isForm ? new URLSearchParams(Object.entries(identified)) : identified;
    return this.send((rules.host ?? this.host) + name, { method, body, signal, tries, timeout });
  }

  /** Asks one of the methods of developer builds. */
  async postAsAdmin<Path extends keyof AdminApi>(
    path: Path,
    fields: AdminApi[Path]['request'],
  ): Promise<AdminApi[Path]['answer']> {
    return contentOf(await this.send(this.hostAdmin + path, { body: this.identify(fields) }));
  }

  /** For clients of other services whose statuses mean the same for the app. */
  async send(url: string, request: Parameters<HttpClient['send']>[1]): Promise<HttpReply> {
    const { login } = this.statuses;
    const reply = await this.options.http.send(url, request);
    this.statuses.react(reply, login);
    return reply;
  }

  /** Signs the player in. A call during a running login gets that one's answer. */
  authenticate(login: Login): Promise<LoginResult> {
    this.runningLogin ??= this.signIn(login).finally(() => {
      this.runningLogin = undefined;
    });
    return this.runningLogin;
  }

  /** Blocks the app with the server's words for as long as it runs. */
  displayAlert(alert: ServerAlert | undefined) {
    void this.serverAlerts.display(alert);
  }

  private bodyOf(fields: object | undefined, naming: CallRules['identity'] = 'playerId') {
    if (naming === 'playerId') return this.identify(fields);
    const { id, serverId } = this.options.player();
    return { ...fields, [naming]: id, server_id: serverId };
  }

  private async signIn(login: Login): Promise<LoginResult> {
    const { http, hooks, player } = this.options;
    const { id, serverId } = player();
    if (!id || !serverId) runtime.useNorvanServer = false;
    if (!runtime.useNorvanServer) throw new ServerError(0, { errorCode: 'no_server' });
    this.login.close();
    this.statuses.login = undefined;
    this.authInProgress = true;
    try {
      await http.whenPatientRequestsEnd();
      const reply = await http.sendPatiently(`${this.host}/authenticate`, {
        method: 'PUT',
        body: this.loginBody(login),
        withSession: true,
      });
      this.statuses.login = reply;
      this.authInProgress = false;
      this.login.open();
      hooks.showMaintenanceScreen(false);
      return { status: reply.status, data: reply.body as LoginAnswer };
    } catch (error) {
      this.authInProgress = false;
      console.error('[SERVER] The login failed.', error);
      if (error instanceof ServerError && error.status === 503) hooks.showMaintenanceScreen(true);
      throw error;
    }
  }

  private loginBody({ resumed, username, pushToken, uaChannel }: Login) {
    const { device, build } = this.options.platform;
    return this.identify({
      resumed,
      username,
      userDeviceTag: device.deviceTag,
      client: build.version,
      platform: device.platform,
      os_version: device.version,
      form_factor: device.formFactor,
      push_token: pushToken,
      ua_channel: uaChannel,
      developerMode: DEVELOPER_MODE ? 1 : 0,
    });
  }
}
