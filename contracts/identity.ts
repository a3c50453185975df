import type { LinkedPlayer } from './game-server/account';

/** At least 8 characters, with a digit, a small and a capital letter and another character; no white space. */
export const isPasswordFormatValid = (text: string) =>
  text.length >= 8 &&
  [/\d/, /[a-z]/, /[A-Z]/, /[^\da-zA-Z]/].every(kind => kind.test(text)) &&
  !/\s/.test(text);

export type IdentityErrorCode =
  'IS_UNVERIFIED' | 'NO_SUCH_EMAIL' | 'IS_EXTERNAL' | 'IS_LEGACY' | 'EMAIL_EXISTS';

/** Every answer of the identity server, whatever its status. */
export interface IdentityAnswer<Data = unknown> {
  ok: boolean;
  errorCode?: IdentityErrorCode | (string & {});
  /** For the user. */
  error?: string;
  data?: Data;
  /** Set by the client for a sign-in that got no readable reply. */
  isUnanswered?: boolean;
}

export interface IdentityAccount {
  /** The account id that other players see. */
  sub: string;
  email: string;
  /** For an account of another provider. */
  identityProvider?: string;
  legacy?: { engine_user_id: number };
  legacyApi?: { apiAdminKey?: string };
  /** The address has no account behind it. */
  no_api_user?: boolean;
}

interface Device {
  playerId: string;
  serverId: string;
}

export interface IdentityApi {
  '/api/authenticate': {
    request: Device & { username: string; password: string };
    answer: IdentityAnswer<IdentityAccount>;
  };
  /** With the one-time code that a sign-in page handed back. */
  '/api/authenticate/code': {
    request: Device & { code: string; platform: string };
    answer: IdentityAnswer<IdentityAccount>;
  };
  /** Mails a code to the address. */
  '/api/register': {
    request: { username: string; email: string; password: string; method: 'EMAIL'; mobile: true };
    answer: IdentityAnswer;
  };
  '/api/verify': { request: { username: string; code: string }; answer: IdentityAnswer };
  '/api/resend': { request: { username: string; mobile: true }; answer: IdentityAnswer };
  '/api/reset': { request: { username: string; mobile: true }; answer: IdentityAnswer };
  '/api/resetConfirm': {
    request: { username: string; verificationCode: string; newPassword: string };
    answer: IdentityAnswer;
  };
  'GET /oauth/profile': { request: undefined; answer: IdentityAnswer<IdentityAccount> };
}

/** The one method of the game server that answers in the same form, under /v3. */
export interface AccountPlayersApi {
  '/getUserByPlayerServer': { request: Device; answer: IdentityAnswer<LinkedPlayer[]> };
}
