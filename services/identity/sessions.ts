import { randomBytes } from 'node:crypto';
import type { IdentityAccount } from '../../contracts/identity';
import { type Account, deviceOf, digest, linkDevice } from '../accounts';
import { type Call, Refusal, Reply } from '../plumbing/framework';
import { table } from '../plumbing/state';

/** By the digest of the cookie. */
export const sessionsOf = table<{ accountId: string }>('sessions', { indexes: [['accountId']] });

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

export function signIn({ state, body }: Call<{ serverId: string }>, known: Account) {
  const account = linkDevice(state, deviceOf(state, body.serverId), known);
  const session = randomBytes(24).toString('base64url');
  sessionsOf(state).set(digest(session), { accountId: account.uuid });
  const cookie = `${COOKIE}=${session}; Path=/; HttpOnly; SameSite=Lax`;
  return new Reply(200, answerOf(account), { 'set-cookie': cookie });
}
