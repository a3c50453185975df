/*
 * Checks SessionCookie through a real client on a fake wire: which addresses receive the cookie,
 * and how long it lives. The store and the secrets are plain maps that outlive each SessionCookie,
 * so a second startApp() acts as a restart.
 */
import { expect, it } from 'vitest';
import { SessionCookie } from './session-cookie';
import { fakeWire } from './testing/fake-wire';

const SET = { headers: { 'set-cookie': 'session.sid=abc; Path=/; HttpOnly' } };

function phone() {
  const entries = new Map<string, string>();
  const secrets = new Map<string, string>();
  const store = {
    get: (key: string) => entries.get(key) ?? null,
    set: (key: string, value: string) => void entries.set(key, value),
  };
  // The passphrase is part of the map's key, so a value is found only with the passphrase it was
  // stored under.
  const native = {
    getNativeStorageItem: async (key: string, passphrase: string) => secrets.get(`${passphrase} ${key}`),
    setNativeStorageItem: async (key: string, value: string, passphrase: string) =>
      void secrets.set(`${passphrase} ${key}`, value),
    removeNativeStorageItem: async () => secrets.clear(),
  };
  const services = ['https://identity.example', 'https://game.example/v2'];
  const startApp = () => new SessionCookie({ store, secrets: native, passphrase: () => 's1', services });
  return { entries, secrets, startApp };
}

it('keeps the session for the services alone, over a restart, until the store is cleared', async () => {
  const { entries, secrets, startApp } = phone();
  const wire = fakeWire(SET, {});
  // Sends one request and returns the Cookie header it carried, or undefined.
  const cookieAt = async (client: ReturnType<typeof wire.client>, url: string, withSession = true) => {
    await client.send(url, { withSession });
    return wire.requests.at(-1)?.headers.Cookie;
  };
  const client = wire.client(startApp());
  await cookieAt(client, 'https://identity.example/api/authenticate');
  // The store holds only a marker; the cookie itself goes to the secrets.
  expect(entries.get('cookie')).not.toContain('abc');
  expect(await cookieAt(client, 'https://game.example/v2/authenticate')).toBe('session.sid=abc');
  expect(await cookieAt(client, 'https://game.example/v2/other', false)).toBeUndefined();
  // Whole origins are compared, so an address that merely begins like a service's gets nothing.
  expect(await cookieAt(client, 'https://identity.example.evil.example/')).toBeUndefined();

  const restarted = wire.client(startApp());
  expect(await cookieAt(restarted, 'https://identity.example/oauth/profile')).toBe('session.sid=abc');
  // The missing marker outweighs the cookie still in memory: the next request drops it and removes
  // the secret.
  entries.clear();
  expect(await cookieAt(restarted, 'https://identity.example/oauth/profile')).toBeUndefined();
  expect(secrets.size).toBe(0);
});

it('takes a session from nobody else', async () => {
  const { entries, startApp } = phone();
  const client = fakeWire(SET).client(startApp());
  await client.send('https://elsewhere.example/', { withSession: true });
  expect(entries.size).toBe(0);
});
