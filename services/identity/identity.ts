import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import type { IdentityApi } from '../../contracts/identity';
import { isPasswordFormatValid } from '../../src/core/text/account-formats';
import { type Account, accountsOf, accountWithEmail, createAccount, proveAddress } from '../accounts';
import type { ServiceTools } from '../index';
import { MailedCodes } from '../mailed-codes';
import { checked, email, id, text } from '../plumbing/checks';
import { HOUR } from '../plumbing/durations';
import { type Call, type Handlers, type Service, serve } from '../plumbing/framework';
import { table } from '../plumbing/state';
import { providers } from './providers';
import { answerOf, refuse, sessionKey, sessionsOf, signIn } from './sessions';

/** When each account's recent reset codes were asked for. */
const resetsOf = table<number[]>('password-resets');

const PROOF = 'registration';
const RESET = 'new password';
const RESETS_AN_HOUR = 5;

function hash(password: string, salt = randomBytes(16).toString('hex')) {
  return `${salt}:${scryptSync(password, salt, 32).toString('hex')}`;
}

function isPassword(given: string, stored = '') {
  const [salt] = stored.split(':');
  const expected = Buffer.from(stored);
  const actual = Buffer.from(hash(given, salt));
  return expected.length === actual.length && timingSafeEqual(expected, actual);
}

function hashOfNew(password: string) {
  if (!isPasswordFormatValid(password)) throw refuse(400, 'WEAK_PASSWORD', 'The password is too simple.');
  return hash(password);
}

function refuseExternal(account: Account | undefined) {
  if (!account?.provider) return;
  const data = { identityProvider: account.provider };
  throw refuse(409, 'IS_EXTERNAL', 'This address signs in through a provider.', data);
}

function knownAccount({ state }: Call<unknown>, email: string): Account {
  const account = accountWithEmail(state, email);
  if (!account) throw refuse(404, 'NO_SUCH_EMAIL', 'No account has this e-mail address.');
  refuseExternal(account);
  return account;
}

function countReset({ state }: Call<unknown>, { uuid }: Account) {
  const recent = (resetsOf(state).get(uuid) ?? []).filter(time => time > state.now() - HOUR);
  if (recent.length >= RESETS_AN_HOUR)
    throw refuse(429, 'LIMIT', 'Attempt limit exceeded, please try later.');
  resetsOf(state).set(uuid, [...recent, state.now()]);
}

const unverified = () => refuse(403, 'IS_UNVERIFIED', 'Verify your e-mail address first.');

const identityHandlers = (codes: MailedCodes) =>
  ({
    '/api/register': checked({ username: text(254), email, password: text() }, ({ state, body, address }) => {
      const { username, email, password } = body;
      const existing = accountWithEmail(state, email);
      refuseExternal(existing);
      if (existing?.password) throw refuse(409, 'EMAIL_EXISTS', 'This e-mail address has an account.');
      const account = existing ?? createAccount(state, email);
      // An account that was proved without a password keeps its name.
      if (!account.isVerified) {
        const isTaken = accountsOf(state)
          .find({ username })
          .some(other => other.isVerified);
        if (isTaken) throw refuse(409, 'NAME_TAKEN', 'User already exists');
        account.username = username;
      }
      account.unprovedPassword = hashOfNew(password);
      codes.send(PROOF, email, `${address}/u/confirm`);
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
      codes.send(PROOF, knownAccount(call, call.body.username).email ?? '', `${call.address}/u/confirm`);
      return { ok: true };
    }),

    '/api/authenticate': checked({ username: text(254), password: text(), serverId: id }, call => {
      const { username, password } = call.body;
      const account = knownAccount(call, username);
      const stored = account.password ?? account.unprovedPassword;
      if (!isPassword(password, stored)) throw refuse(401, 'WRONG_PASSWORD', 'The password is wrong.');
      if (!account.password) throw unverified();
      return signIn(call, account);
    }),

    '/api/reset': checked({ username: text(254) }, call => {
      const account = knownAccount(call, call.body.username);
      if (!account.isVerified) throw unverified();
      if (!account.password) throw refuse(409, 'IS_LEGACY', 'This address has no password yet.');
      countReset(call, account);
      codes.send(RESET, account.email ?? '', `${call.address}/u/reset`);
      return { ok: true };
    }),

    '/api/resetConfirm': checked(
      { username: text(254), verificationCode: text(), newPassword: text() },
      call => {
        const { username, verificationCode, newPassword } = call.body;
        const account = knownAccount(call, username);
        if (!codes.redeem(RESET, username, verificationCode)) {
          throw refuse(400, 'WRONG_CODE', 'The code is wrong or too old.');
        }
        account.password = hashOfNew(newPassword);
        proveAddress(account);
        sessionsOf(call.state).deleteAll({ accountId: account.uuid });
        return { ok: true };
      },
    ),

    'GET /oauth/profile': call => {
      const session = sessionsOf(call.state).get(sessionKey(call));
      const account = session && accountsOf(call.state).get(session.accountId);
      if (!account) throw refuse(401, 'NO_SESSION', 'Sign in first.');
      return answerOf(account);
    },
  }) satisfies Handlers<IdentityApi>;

/** The identity server. */
export const identity = ({ state, rehearsal }: ServiceTools): Service =>
  serve<IdentityApi>('/identity')(identityHandlers(new MailedCodes(state, rehearsal)), providers);
