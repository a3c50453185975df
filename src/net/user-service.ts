import type { LinkedPlayer } from '../../contracts/game-server/account';
import type { IdentityAccount, IdentityAnswer, IdentityApi } from '../../contracts/identity';
import type { HttpClient } from './http-client';
import { ServerError } from './server-error';

declare module '../app/registry' {
  interface Managers {
    userService: UserService;
  }
}

export interface UserServiceOptions {
  http: HttpClient;
  userUrl: string;
  serverUrl: string;
  /** The story engine's token, by which the identity server knows who links an account. */
  authHeaders: () => Record<string, string>;
  platform: string;
  player: () => {
    id: string;
    serverId: string;
    name: string;
    /** Gives the player a free name. */
    generateDefaultName(): Promise<void>;
    setUserIds(accountId: string, creatorId: number | undefined, adminKey: string | null): void;
  };
  /** Forgets the address and password that the account set-up holds between its steps. */
  forgetAccountSetup: () => void;
}

const isAnswer = (value: unknown): value is IdentityAnswer =>
  typeof value === 'object' && value !== null && 'ok' in value;

/** The identity server's client. Answers say in `ok` whether they are a success. */
export class UserService {
  /**
   * The servers know this device as an account's, or may do so, and the app doesn't: the answer to a sign-in was lost,
   * or what follows it has yet to succeed. Another sign-in completes it, or the next start.
   */
  isSignInIncomplete = false;

  constructor(private readonly options: UserServiceOptions) {}

  /** Signs in with the code that a provider's page handed back. Never throws. */
  async authenticateOAuthLogIn(code: string): Promise<IdentityAnswer<IdentityAccount>> {
    // The code counts once: after a lost answer the next try is refused.
    this.isSignInIncomplete = true;
    return this.signIn(async () => {
      await this.ensureName();
      const { http, userUrl, authHeaders, platform } = this.options;
      const reply = await http.sendPatiently(`${userUrl}/api/authenticate/code`, {
        body: { code, ...this.device(), platform: platform.toLowerCase() },
        headers: authHeaders(),
        withSession: true,
      });
      return reply.body as IdentityAnswer<IdentityAccount>;
    });
  }

  /** Signs in with an address and its password. Never throws. */
  async authenticate(email: string, password: string): Promise<IdentityAnswer<IdentityAccount>> {
    const { http, userUrl, authHeaders, forgetAccountSetup } = this.options;
    const answer = await this.signIn(() =>
      http.ask(`${userUrl}/api/authenticate`, {
        body: { username: email, password, ...this.device() },
        headers: authHeaders(),
        withSession: true,
      }),
    );
    if (answer.ok) forgetAccountSetup();
    return answer;
  }

  /** The server mails a code to the address. */
  async register(email: string, password: string): Promise<IdentityAnswer> {
    await this.ensureName();
    const username = this.options.player().name;
    return this.post('/api/register', { username, email, password, method: 'EMAIL', mobile: true });
  }

  verifyCode(email: string, code: string) {
    return this.post('/api/verify', { username: email, code });
  }

  resendCode(email: string) {
    return this.post('/api/resend', { username: email, mobile: true });
  }

  resetPassword(email: string) {
    return this.post('/api/reset', { username: email, mobile: true });
  }

  resetPasswordConfirm(email: string, code: string, password: string) {
    return this.post('/api/resetConfirm', {
      username: email,
      verificationCode: code,
      newPassword: password,
    });
  }

  /** The signed-in account; nothing without a session, and in a desktop browser. */
  async getProfileData(): Promise<IdentityAnswer<IdentityAccount> | undefined> {
    const { http, userUrl, platform } = this.options;
    if (platform.toLowerCase() === 'browser') return undefined;
    try {
      const answer = await http.ask<IdentityAnswer<IdentityAccount>>(`${userUrl}/oauth/profile`, {
        withSession: true,
      });
      this.adopt(answer);
      return answer;
    } catch (error) {
      console.error('getProfileData error:', error);
      return undefined;
    }
  }

  /** All players of the account that this one belongs to. */
  getUserByPlayerServer(): Promise<IdentityAnswer<LinkedPlayer[]>> {
    return this.read(`${this.options.serverUrl}/v3/getUserByPlayerServer`, this.device());
  }

  private device() {
    const { id, serverId } = this.options.player();
    return { playerId: id, serverId };
  }

  /** A new account needs a name. */
  private async ensureName() {
    const player = this.options.player();
    if (!player.name) await player.generateDefaultName();
  }

  private async signIn(
    send: () => Promise<IdentityAnswer<IdentityAccount>>,
  ): Promise<IdentityAnswer<IdentityAccount>> {
    const canArrive = globalThis.navigator?.onLine !== false;
    try {
      const answer = await send();
      if (answer.data?.no_api_user) return { ok: false, errorCode: 'NO_SUCH_EMAIL' };
      this.isSignInIncomplete ||= answer.ok;
      if (answer.ok) this.adopt(answer);
      return answer;
    } catch (error) {
      if (error instanceof ServerError && isAnswer(error.answer)) {
        return error.answer as IdentityAnswer<IdentityAccount>;
      }
      this.isSignInIncomplete ||= canArrive;
      console.error('[IDENTITY] The sign-in failed.', error);
      return { ok: false, isUnanswered: true };
    }
  }

  private adopt({ data }: IdentityAnswer<IdentityAccount>) {
    if (!data) throw new Error('The identity server named no account');
    const adminKey = data.legacyApi?.apiAdminKey || null;
    this.options.player().setUserIds(data.sub, data.legacy?.engine_user_id, adminKey);
  }

  private post<Path extends keyof IdentityApi>(
    path: Path,
    body: IdentityApi[Path]['request'],
  ): Promise<IdentityApi[Path]['answer']> {
    return this.read(this.options.userUrl + path, body);
  }

  /** Refusals are answers too; throws only when none arrives. */
  private async read<Answer extends IdentityAnswer>(url: string, body: unknown): Promise<Answer> {
    const reply = await this.options.http.send(url, { body, withSession: true });
    if (!isAnswer(reply.body)) throw ServerError.of(reply);
    return reply.body as Answer;
  }
}
