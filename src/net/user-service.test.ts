/*
 * Runs UserService.authenticate against one scripted answer per case and checks the result, the
 * sign-in flag and the calls that a success sets off. The real HttpClient sits between the service
 * and the fake wire, so statuses and bodies pass through its handling too.
 */
import { expect, it, vi } from 'vitest';
import { fakeWire } from './testing/fake-wire';
import { UserService } from './user-service';

const ACCOUNT = { sub: 'n1', email: 'mina@example.com', legacy: { engine_user_id: 7 } };

// The key `ok` in the expected part does double duty: where it's present, success or lost answer,
// isSignInIncomplete must be true. The fourth value holds the arguments for setUserIds; its null
// stands for the admin key, which ACCOUNT doesn't have.
it.each([
  ['a success', { body: { ok: true, data: ACCOUNT } }, { ok: true }, ['n1', 7, null]],
  ['a refusal', { status: 401, body: { ok: false, errorCode: 'IS_EXTERNAL' } }, { errorCode: 'IS_EXTERNAL' }],
  ['a refusal with 200', { body: { ok: false, errorCode: 'IS_LEGACY' } }, { errorCode: 'IS_LEGACY' }],
  [
    'no user',
    { body: { ok: true, data: { ...ACCOUNT, no_api_user: true } } },
    { errorCode: 'NO_SUCH_EMAIL' },
  ],
  ['no connection', 'no connection' as const, { ok: false, isUnanswered: true }],
])('a sign-in answered with %s never throws', async (_, answer, expected, ids?: unknown[]) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const player = {
    id: 'p1',
    serverId: 's1',
    name: 'Mina',
    generateDefaultName: vi.fn(),
    setUserIds: vi.fn(),
  };
  const forgetAccountSetup = vi.fn();
  const service = new UserService({
    http: fakeWire(answer).client(),
    userUrl: 'http://identity',
    serverUrl: 'http://game',
    authHeaders: () => ({}),
    platform: 'Android',
    player: () => player,
    forgetAccountSetup,
  });
  expect(await service.authenticate('mina@example.com', 'secret')).toMatchObject(expected);
  // What it leads to has yet to follow; a lost answer may have been a success.
  expect(service.isSignInIncomplete).toBe('ok' in expected);
  expect(player.setUserIds.mock.calls).toEqual(ids ? [ids] : []);
  expect(forgetAccountSetup).toHaveBeenCalledTimes(ids ? 1 : 0);
});
