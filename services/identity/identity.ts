/*
 * Runs e-mail and password accounts: registering, proving the address with a mailed code, signing
 * in and setting a new password. Registering keeps the password's hash in the caller's session,
 * not on the account. The verify step copies it to an account that has none if the same session
 * brings the code, and until then authenticate refuses to sign in. The handlers share one
 * MailedCodes object, so a code sent by one can be redeemed by another. Accounts tied to a
 * provider are turned away from the password steps.
 */
import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import { type IdentityApi, isPasswordFormatValid } from '../../contracts/identity';
import { type Account, accountsOf, accountWithEmail, createAccount } from '../accounts';
import { MailedCodes } from '../mailed-codes';
import { checked, email, id, text } from '../plumbing/checks';
import { type Call, type Handlers, type Service, serve } from '../plumbing/framework';
import type { ServiceTools } from '../tools';
import { providers } from './providers';
import {
  answerOf,
  keepRegistration,
  refuse,
  registrationOf,
  sessionKey,
  sessionsOf,
  signIn,
  signOutOthers,
} from './sessions';

/**
 * Sending and redeeming must name the same purpose: register and resend use PROOF for verify,
 * reset uses RESET for resetConfirm.
 */
const PROOF = 'registration';
const RESET = 'new password';

/**
 * Gives salt:digest, with a fresh salt 32 + 1 + 64 = 97 characters. To repeat an earlier result,
 * the caller must pass the salt that made it.
 */
function hash(password: string, salt = randomBytes(16).toString('hex')) {
  return `${salt}:${scryptSync(password, salt, 32).toString('hex')}`;
}

/**
 * Hashes the given password with the salt before the stored colon, then compares the whole
 * strings. Lengths go first because timingSafeEqual throws when they differ.
 */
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

/**
 * Callers pass body.username as the address: outside register, that field holds an e-mail address.
 */
function knownAccount({ state }: Call<unknown>, email: string): Account {
  const account = accountWithEmail(state, email);
  if (!account) throw refuse(404, 'NO_SUCH_EMAIL', 'No account has this e-mail address.');
  refuseExternal(account);
  return account;
}

const unverified = () => refuse(403, 'IS_UNVERIFIED', 'Verify your e-mail address first.');

const identityHandlers = (codes: MailedCodes, { chat, rooms }: ServiceTools) =>
  ({
    '/api/register': checked({ username: text(254), email, password: text() }, call => {
      const { state, address } = call;
      const { username, email, password } = call.body;
      const existing = accountWithEmail(state, email);
      refuseExternal(existing);
      // An account without a password may register again, for instance when its first code was
      // never used.
      if (existing?.password) throw refuse(409, 'EMAIL_EXISTS', 'This e-mail address has an account.');
      if (!existing?.isVerified) {
        // Only verified accounts hold a name, so an unfinished registration doesn't block it. A
        // verified account skips this test because verify won't rename it.
        const isTaken = accountsOf(state)
          .find({ username })
          .some(other => other.isVerified);
        if (isTaken) throw refuse(409, 'NAME_TAKEN', 'User already exists');
      }
      if (!existing) createAccount(state, email);
      codes.send(call, PROOF, email, `${address}/u/confirm`);
      return keepRegistration(call, { email, username, password: hashOfNew(password) });
    }),

    '/api/verify': checked({ username: text(254), code: text() }, call => {
      const account = knownAccount(call, call.body.username);
      if (!codes.redeem(PROOF, call.body.username, call.body.code)) {
        throw refuse(400, 'WRONG_CODE', 'The code is wrong or too old.');
      }
      const registration = registrationOf(call, account);
      // An account that was proved without a password keeps its name.
      if (registration && !account.isVerified) account.username = registration.username;
      // The code proves the address, not who chose a password for it in another session.
      account.password ??= registration?.password;
      // Must follow the choice of the name, which depends on whether the account was verified
      // before this call.
      account.isVerified = true;
      return { ok: true };
    }),

    '/api/resend': checked({ username: text(254) }, call => {
      codes.send(
        call,
        PROOF,
        knownAccount(call, call.body.username).email ?? '',
        `${call.address}/u/confirm`,
      );
      return { ok: true };
    }),

    '/api/authenticate': checked({ username: text(254), password: text(), serverId: id }, call => {
      const { username, password } = call.body;
      const account = knownAccount(call, username);
      // Before verification the hash waits in the session. Checking against it lets the right
      // password reach IS_UNVERIFIED below instead of WRONG_PASSWORD.
      const stored = account.password ?? registrationOf(call, account)?.password;
      if (!codes.checkPassword(username, () => isPassword(password, stored)))
        throw refuse(401, 'WRONG_PASSWORD', 'The password is wrong.');
      if (!account.password) throw unverified();
      return signIn(call, account);
    }),

    '/api/reset': checked({ username: text(254) }, call => {
      const account = knownAccount(call, call.body.username);
      if (!account.isVerified) throw unverified();
      if (!account.password) throw refuse(409, 'IS_LEGACY', 'This address has no password yet.');
      codes.send(call, RESET, account.email ?? '', `${call.address}/u/reset`);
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
        account.isVerified = true;
        // Has to run before rooms.signOut, which takes the id it returns.
        const ownId = signOutOthers(call, account);
        chat.disconnect(account.uuid);
        rooms.signOut(account.uuid, ownId);
        return { ok: true };
      },
    ),

    'GET /oauth/profile': call => {
      // A session that only keeps a registration has no accountId, so a cookie alone doesn't mean
      // signed in.
      const session = sessionsOf(call.state).get(sessionKey(call));
      const account = accountsOf(call.state).get(session?.accountId ?? '');
      if (!account) throw refuse(401, 'NO_SESSION', 'Sign in first.');
      return answerOf(account);
    },
  }) satisfies Handlers<IdentityApi>;

/** The identity server. */
export const identity = (tools: ServiceTools): Service =>
  serve<IdentityApi>('/identity')(
    identityHandlers(new MailedCodes(tools.state, tools.rehearsal), tools),
    providers,
  );
