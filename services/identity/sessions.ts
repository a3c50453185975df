import { randomBytes } from 'node:crypto';
import type { IdentityAccount } from '../../contracts/identity';
import { type Account, deviceOf, devicesOf, digest } from '../accounts';
import { signOutDevices } from '../game-server/players';
import { linkDevice } from '../link-device';
import { type Call, Refusal, Reply } from '../plumbing/framework';
import { table } from '../plumbing/state';

interface Session {
  /** Absent before a sign-in. */
  accountId?: string;
  /** The key of the device that signed in. */
  deviceKey?: string;
  registration?: Registration;
}

/** Waits for the code that was mailed for it. */
interface Registration {
  email: string;
  username: string;
  /** Salt and digest. */
  password: string;
}

/** By the digest of the cookie. */
export const sessionsOf = table<Session>('sessions', { indexes: [['accountId']] });

const COOKIE = 'session.sid';

export const refuse = (status: number, errorCode: string, error: string, data?: unknown) =>
  new Refusal(status, { ok: false, errorCode, error, data });

export const sessionKey = ({ headers }: Call<unknown>) =>
  digest(new RegExp(`${COOKIE}=([^;]+)`).exec(headers.cookie ?? '')?.[1] ?? '');

export const answerOf = (account: Account): { ok: true; data: IdentityAccount } => ({
  ok: true,
  data: {
    sub: account.uuid,
    email: account.email ?? '',
    identityProvider: account.provider,
    legacy: account.isCreator ? { engine_user_id: account.authorId } : undefined,
    legacyApi: { apiAdminKey: account.adminKey },
  },
});

function startSession({ state }: Call<unknown>, session: Session, answer: object) {
  const id = randomBytes(24).toString('base64url');
  sessionsOf(state).set(digest(id), session);
  return new Reply(200, answer, { 'set-cookie': `${COOKIE}=${id}; Path=/; HttpOnly; SameSite=Lax` });
}

export function signIn(call: Call<{ serverId: string }>, known: Account) {
  const { state, body } = call;
  const account = linkDevice(state, deviceOf(state, body.serverId), known);
  return startSession(call, { accountId: account.uuid, deviceKey: digest(body.serverId) }, answerOf(account));
}

/** A chosen password waits in the session that chose it: whoever proves the address elsewhere doesn't get it. */
export function keepRegistration(call: Call<unknown>, registration: Registration) {
  const session = sessionsOf(call.state).get(sessionKey(call));
  if (!session) return startSession(call, { registration }, { ok: true });
  session.registration = registration;
  return { ok: true };
}

export function registrationOf(call: Call<unknown>, { email }: Account) {
  const registration = sessionsOf(call.state).get(sessionKey(call))?.registration;
  return registration?.email === email ? registration : undefined;
}

/** After a new password only the device that set it goes on, if it was signed in. Returns its player's id. */
export function signOutOthers(call: Call<unknown>, account: Account) {
  const session = sessionsOf(call.state).get(sessionKey(call));
  const ownKey = session?.accountId === account.uuid ? session.deviceKey : undefined;
  signOutDevices(call.state, account, ownKey);
  sessionsOf(call.state).deleteAll({ accountId: account.uuid });
  const own = devicesOf(call.state).get(ownKey ?? '');
  return own?.ownId ?? own?.playerId;
}
