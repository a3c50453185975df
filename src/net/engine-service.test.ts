/*
 * Exercises the engine client from sign-in to account change against a wire with prepared answers.
 * Each case lists its answers in the order the client will ask for them, so an added or reordered
 * request in the client shifts every later answer. Sign-in comes first throughout, because the
 * other requests wait for it.
 */
import { expect, it, vi } from 'vitest';
import { EngineService } from './engine-service';
import { fakeWire } from './testing/fake-wire';

const USER = { id: 7, uuid: 'u7', email: null, email_verified: false };

/**
 * An empty token leaves the store without an entry, so `get` returns null as for a new device.
 * `entries` is handed back to let a test see what was stored.
 */
function start(wire: ReturnType<typeof fakeWire>, { isPhone = false, token = '' } = {}) {
  const entries = new Map(token ? [['engineToken', token]] : []);
  const onAccountId = vi.fn();
  const engine = new EngineService({
    http: wire.client(),
    engineApiUrl: 'http://engine',
    player: () => ({ id: 'p1', serverId: 's1', apiEnvironment: 'local' }),
    onAccountId,
    store: { get: key => entries.get(key) ?? null, set: (key, value) => entries.set(key, value) },
    isPhone,
  });
  return { engine, entries, onAccountId };
}

it('signs in with the stored token; requests wait for it', async () => {
  const wire = fakeWire({ body: { user: USER } }, { body: { data: { threads: [] } } });
  const { engine, onAccountId } = start(wire, { token: 'stored' });
  // Asked before sign-in on purpose: nothing may reach the wire until `ensureAuthorized` runs. The
  // slash in the book id must arrive as `%2F`, or it would split the path.
  const threads = engine.getThreadsForBook('a/b');
  expect(wire.requests).toHaveLength(0);
  await engine.ensureAuthorized();
  expect(await threads).toEqual([]);
  expect(onAccountId).toHaveBeenCalledWith('u7');
  expect(wire.requests.map(({ url, headers }) => [url, headers.Authorization])).toEqual([
    ['http://engine/v1/userRaw', 'stored'],
    ['http://engine/v2/threads/book/a%2Fb', 'stored'],
  ]);
});

it.each([
  { isPhone: false, isAuthorized: true },
  { isPhone: true, isAuthorized: false },
])(
  'a refused token on a phone ($isPhone) leaves it signed in: $isAuthorized',
  async ({ isPhone, isAuthorized }) => {
    // Keeps the expected errors out of the test output.
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const wire = fakeWire({ status: 401 }, { body: { success: true, token: 'new', user: USER } });
    const { engine } = start(wire, { isPhone, token: 'old' });
    // The attempt may reject, and what counts here is the state it leaves. Off the phone the
    // second answer signs the device in anew; on a phone the refusal stands until a later attempt
    // succeeds.
    await engine.ensureAuthorized().catch(() => {});
    expect(engine.isAuthorized).toBe(isAuthorized);
    wire.answer({ body: { user: USER } });
    await engine.ensureAuthorized();
    expect(engine.isAuthorized).toBe(true);
  },
);

it('goes on as the verified account, and tells a failure from nothing', async () => {
  const signedIn = { success: true, token: 'device', user: USER };
  // In order: the device login, the verified code, the accepted documents and the failed thread
  // request.
  const wire = fakeWire(
    { body: signedIn },
    { body: { token: 'mail', user: { ...USER, id: 8 }, documents: [{ uuid: 'd1' }] } },
    {},
    { status: 500 },
  );
  const { engine, entries } = start(wire);
  await engine.login();
  await engine.verifyEmail('mina@example.com', '123456');
  expect(entries.get('engineToken')).toBe('mail');
  // Accepting the documents must already use the new account's token, so the switch has to come
  // before it.
  expect(wire.requests.at(-1)).toMatchObject({ headers: { Authorization: 'mail' }, body: { uuids: ['d1'] } });
  await expect(engine.getThreadsForBook('b')).rejects.toMatchObject({ status: 500 });
  // The config falls back to empty sets on failure, whereas threads reject, so that no threads is
  // never confused with an unknown answer.
  expect(await engine.getClientConfig()).toEqual({ constants: {}, gates: {}, experiments: {} });
});

it.each([
  { email: 'Mina@example.com', is: 'accepted' },
  { email: 'another@example.com', is: 'refused' },
])('a used code for $email is $is on the device of mina@example.com', async ({ email, is }) => {
  const user = { ...USER, id: 8, email: 'mina@example.com', email_verified: true };
  // The code is refused with 400, then a login by device finds a verified account. Its address is
  // compared in lower case, so the capital M still matches while the other address gets the
  // original refusal.
  const wire = fakeWire(
    { body: { success: true, token: 'guest', user: USER } },
    { status: 400 },
    { body: { success: true, token: 'mail', user } },
  );
  const { engine, entries } = start(wire);
  await engine.login();
  const outcome = await engine.verifyEmail(email, '123456').then(
    () => 'accepted',
    () => 'refused',
  );
  // After a refusal the store is still empty: the token found by the second login must not be
  // kept.
  expect([outcome, entries.get('engineToken')]).toEqual([is, is === 'accepted' ? 'mail' : undefined]);
});
