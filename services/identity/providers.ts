/*
 * Plays a provider's sign-in from page to session. The form posts an address, which is kept as a
 * grant under a one-time code; the redirect carries the code to the app, and the app trades it for
 * a session. Signing out deletes that session and also ends in a redirect to the app.
 */
import { randomBytes } from 'node:crypto';
import { z } from 'zod';
import { accountWithEmail, createAccount, digest } from '../accounts';
import { checked, email, id, parse, text } from '../plumbing/checks';
import { type Call, Refusal, Reply } from '../plumbing/framework';
import { table } from '../plumbing/state';
import { pageReply } from '../plumbing/web-page';
import { refuse, sessionKey, sessionsOf, signIn } from './sessions';

/** By the digest of the code. */
const grantsOf = table<{ email: string; provider: string; expires: number }>('provider-grants');

const LIFETIME = 5 * 60_000;
const provider = z.enum(['SignInWithApple', 'Google', 'Facebook']);

/**
 * Status 303 makes the browser follow with a GET, even after the form's POST.
 */
const backToApp = (path: string) => new Reply(303, undefined, { location: `/u/${path}` });

/** Stands in for the providers' own pages: it believes any address. */
export const providers = {
  'GET /oauth/login/': ({ query }: Call) => {
    // The name goes into the HTML unescaped, which relies on parse letting only the three listed
    // names through.
    const name = parse(provider, query.provider);
    return pageReply(
      `Sign in with ${name.replace('SignInWith', '')}`,
      `<p>This is a local stand-in for the provider’s page. It takes any address and asks for no password.</p>
<form method="post" action="./"><input type="hidden" name="provider" value="${name}">
<label>Email <input type="email" name="email" required autofocus></label> <button>Continue</button></form>`,
    );
  },

  '/oauth/login/': checked({ provider, email }, ({ state, body }) => {
    const code = randomBytes(24).toString('base64url');
    // Only the digest is stored; the code itself leaves in the redirect. A grant made at 1,000,000
    // still works at 1,300,000, but not after.
    grantsOf(state).set(digest(code), { ...body, expires: state.now() + LIFETIME });
    return backToApp(`authenticate/${code}`);
  }),

  '/api/authenticate/code': checked({ code: text(), serverId: id }, call => {
    const { state, body } = call;
    const grant = grantsOf(state).get(digest(body.code));
    if (!grant || grant.expires < state.now())
      throw refuse(400, 'WRONG_CODE', 'The code is wrong or too old.');
    // Deleted before signing in, so that a code works once.
    grantsOf(state).delete(digest(body.code));
    const account = accountWithEmail(state, grant.email) ?? createAccount(state, grant.email);
    account.isVerified = true;
    // An account with a password stays free of a provider, since refuseExternal would otherwise
    // block its password sign-in.
    if (!account.password) account.provider ??= grant.provider;
    return signIn(call, account);
  }),

  'GET /oauth/logout': (call: Call) => {
    const { referer = '', 'sec-fetch-mode': mode } = call.headers;
    // A stranger's link, or this address in a picture's place, would sign out whoever taps or sees it.
    if (mode !== 'navigate' || !referer.startsWith(`${call.address}/`))
      throw new Refusal(403, { message: 'To sign out, use the menu of the app.' });
    sessionsOf(call.state).delete(sessionKey(call));
    return backToApp('logout/ok');
  },
};
