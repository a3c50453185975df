import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import { z } from 'zod';
import type { IdentityAccount, IdentityApi } from '../../contracts/identity';
import {
  type Account,
  accountsOf,
  accountWithEmail,
  createAccount,
  deviceOf,
  digest,
  linkDevice,
  proveAddress,
} from '../accounts';
import type { ServiceTools } from '../index';
import { MailedCodes } from '../mailed-codes';
import { checked, email, id, text } from '../plumbing/checks';
import { type Call, type Handlers, Refusal, Reply, type Service, service } from '../plumbing/framework';
import { table } from '../plumbing/state';

/** By the digest of the cookie. */
const sessionsOf = table<{ accountId: string }>('sessions', { indexes: [['accountId']] });

const password = z.string().min(1).max(200);

const COOKIE = 'session.sid';
const PROOF = 'registration';
const RESET = 'new password';

const refuse = (status: number, errorCode: string, error: string) =>
  new Refusal(status, { ok: false, errorCode, error });

function hash(password: string, salt = randomBytes(16).toString('hex')) {
  return `${salt}:${scryptSync(password, salt, 32).toString('hex')}`;
}

function isPassword(given: string, stored = '') {
  const [salt] = stored.split(':');
  const expected = Buffer.from(stored);
  const actual = Buffer.from(hash(given, salt));
  return expected.length === actual.length && timingSafeEqual(expected, actual);
}

const answerOf = ({
  uuid,
  email,
  isCreator,
  authorId,
  adminKey,
}: Account): { ok: true; data: IdentityAccount } => ({
  ok: true,
  data: {
    sub: uuid,
    email: email ?? '',
    legacy: isCreator ? { engine_user_id: authorId } : undefined,
    legacyApi: { apiAdminKey: adminKey },
  },
});

function signIn({ state, body }: Call<{ serverId: string }>, known: Account) {
  const account = linkDevice(state, deviceOf(state, body.serverId), known);
  const session = randomBytes(24).toString('base64url');
  sessionsOf(state).set(digest(session), { accountId: account.uuid });
  const cookie = `${COOKIE}=${session}; Path=/; HttpOnly; SameSite=Lax`;
  return new Reply(200, answerOf(account), { 'set-cookie': cookie });
}

function knownAccount({ state }: Call<unknown>, email: string): Account {
  const account = accountWithEmail(state, email);
  if (!account) throw refuse(404, 'NO_SUCH_EMAIL', 'No account has this e-mail address.');
  return account;
}

const identityHandlers = (codes: MailedCodes): Handlers<IdentityApi> => ({
  '/api/register': checked({ username: text(254), email, password }, call => {
    const { username, email, password } = call.body;
    const existing = accountWithEmail(call.state, email);
    if (existing?.isVerified) throw refuse(409, 'EMAIL_EXISTS', 'This e-mail address has an account.');
    const account = existing ?? createAccount(call.state, email);
    account.username = username;
    account.unprovedPassword = hash(password);
    codes.send(PROOF, email);
    return { ok: true };
  }),

  '/api/verify': checked({ username: text(254), code: text() }, call => {
    const account = knownAccount(call, call.body.username);
    if (!codes.redeem(PROOF, call.body.username, call.body.code)) {
      throw refuse(400, 'WRONG_CODE', 'The code is wrong or too old.');
    }
    account.password = account.unprovedPassword ?? account.password;
    proveAddress(account);
    return { ok: true };
  }),

  '/api/resend': checked({ username: text(254) }, call => {
    codes.send(PROOF, knownAccount(call, call.body.username).email ?? '');
    return { ok: true };
  }),

  '/api/authenticate': checked({ username: text(254), password: text(), serverId: id }, call => {
    const { username, password } = call.body;
    const account = knownAccount(call, username);
    const stored = account.isVerified ? account.password : account.unprovedPassword;
    if (!isPassword(password, stored)) throw refuse(401, 'WRONG_PASSWORD', 'The password is wrong.');
    if (!account.isVerified) throw refuse(403, 'IS_UNVERIFIED', 'Verify your e-mail address first.');
    return signIn(call, account);
  }),

  '/api/reset': checked({ username: text(254) }, call => {
    codes.send(RESET, knownAccount(call, call.body.username).email ?? '');
    return { ok: true };
  }),

  '/api/resetConfirm': checked(
    { username: text(254), verificationCode: text(), newPassword: password },
    call => {
      const { username, verificationCode, newPassword } = call.body;
      const account = knownAccount(call, username);
      if (!codes.redeem(RESET, username, verificationCode)) {
        throw refuse(400, 'WRONG_CODE', 'The code is wrong or too old.');
      }
      account.password = hash(newPassword);
      proveAddress(account);
      sessionsOf(call.state).deleteAll({ accountId: account.uuid });
      return { ok: true };
    },
  ),

  'GET /oauth/profile': ({ state, headers }) => {
    const cookie = new RegExp(`${COOKIE}=([^;]+)`).exec(headers.cookie ?? '')?.[1];
    const session = sessionsOf(state).get(digest(cookie ?? ''));
    const account = session && accountsOf(state).get(session.accountId);
    if (!account) throw refuse(401, 'NO_SESSION', 'Sign in first.');
    return answerOf(account);
  },
});

/** The identity server. */
export const identity = ({ state, rehearsal }: ServiceTools): Service =>
  service('/identity', identityHandlers(new MailedCodes(state, rehearsal)));
