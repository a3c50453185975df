/*
 * Drives a real ServerGateway against a fake wire and checks which requests go out, which hooks
 * run and how failures reach the caller. Each test gets its own gateway, player and hooks from
 * start(), then queues further answers with answer() as it goes. Time is faked, so retries, the
 * returning alert and the refresh limit move only when a test advances the clock. Many tests count
 * requests over their whole length, so an added call shifts the later numbers.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import * as environments from '../config/environments';
import { runtime } from '../config/runtime';
import { Scope } from '../core/scope';
import type { Platform } from '../platform/platform';
import { ServerGateway } from './server-gateway';
import { fakeWire } from './testing/fake-wire';

const LOGIN = { resumed: false, username: 'Mina', pushToken: '', uaChannel: '' };

/**
 * The answers are used in order and the last one goes on serving: a single 503 is enough for all
 * four login tries below.
 */
function start(...answers: Parameters<typeof fakeWire>) {
  const wire = fakeWire(...answers);
  const hooks = {
    showMaintenanceScreen: vi.fn(),
    anotherDeviceLogin: vi.fn(),
    requestSync: vi.fn(),
    forceUpdate: vi.fn(),
  };
  // False stands for an alert that nobody dismissed, so by default it is shown once and no timer
  // brings it back.
  const alert = vi.fn(async () => false);
  // The gateway gets this same object at each call of player(), so a test can change the identity
  // after the gateway is built.
  const player = { id: 'p1', serverId: 's1', adminKey: null };
  const gateway = new ServerGateway({
    http: wire.client(),
    addresses: { ...environments, serverUrl: 'http://game' },
    platform: {
      device: { platform: 'Android', deviceTag: 'tag' },
      build: { version: '1.0.0' },
    } as unknown as Platform,
    player: () => player,
    hooks,
    alerts: { dialogs: () => ({ isOpen: () => false, alert }), blockApp: vi.fn() },
    logEvent: vi.fn(),
  });
  return { ...wire, hooks, alert, player, gateway };
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // The runtime object is shared by the tests of this file, so both fields are set again before
  // each one. The build number turns up in the expected bodies below.
  runtime.useNorvanServer = true;
  runtime.BUILD_VERSION = '929';
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

describe('the login', () => {
  it('tries four times, shows the maintenance screen, and leaves a later login to succeed', async () => {
    const { gateway, requests, hooks, answer } = start({ status: 503 });
    const authorized = vi.fn();
    // Asked for before the login fails: the same promise must stay pending through the failure and
    // resolve with the later success.
    void gateway.whenAuthorized().then(authorized);
    // The expectation is attached before the clock moves. Otherwise the rejection would happen
    // while nobody handles it, and the run would report an unhandled error.
    const failed = expect(gateway.authenticate(LOGIN)).rejects.toMatchObject({ status: 503 });
    // Long enough for the pauses between all four tries.
    await vi.advanceTimersByTimeAsync(1500);
    await failed;
    expect(requests.map(({ method, url }) => `${method} ${url}`)).toEqual(
      Array(4).fill('PUT http://game/v2/authenticate'),
    );
    expect(hooks.showMaintenanceScreen.mock.lastCall).toEqual([true]);
    expect(authorized).not.toHaveBeenCalled();

    // 277 lies within 200 to 299, so it counts as success, and the caller gets the status along
    // with the data.
    answer({ status: 277, body: { norvanId: 'n1' } });
    expect(await gateway.authenticate(LOGIN)).toEqual({ status: 277, data: { norvanId: 'n1' } });
    expect(hooks.showMaintenanceScreen.mock.lastCall).toEqual([false]);
    expect(authorized).toHaveBeenCalled();
  });

  it('gives a second caller the running one’s answer, and lets waiters wait again meanwhile', async () => {
    const { gateway, requests } = start({ body: { norvanId: 'n1' } });
    await gateway.authenticate(LOGIN);
    // Neither call is awaited, so the second finds the first still running. The login before them
    // shows that authorized falls back to false as soon as a new one starts.
    const [first, second] = [gateway.authenticate(LOGIN), gateway.authenticate(LOGIN)];
    expect(gateway.authorized).toBe(false);
    await expect(gateway.getPlayerMailCount(0)).rejects.toMatchObject({ status: 0, errorCode: 'waiting' });
    expect(await first).toBe(await second);
    // One request for the first login and one shared by the two callers; the refused mail count
    // sent nothing.
    expect(requests).toHaveLength(2);
    await gateway.whenAuthorized();
  });

  it('switches the server off for a device without an identity', async () => {
    const { gateway, requests, player } = start();
    player.serverId = '';
    await expect(gateway.authenticate(LOGIN)).rejects.toMatchObject({ errorCode: 'no_server' });
    // A method other than the login is refused in the same way, and the count of 0 shows that both
    // stop before the wire.
    await expect(gateway.getUserGameData()).rejects.toMatchObject({ errorCode: 'no_server' });
    expect(requests).toHaveLength(0);
  });
});

describe('an answer’s status', () => {
  it.each([
    [503, 'showMaintenanceScreen'],
    [455, 'anotherDeviceLogin'],
    [460, 'requestSync'],
    [499, 'forceUpdate'],
    [466, undefined],
    [500, undefined],
  ] as const)('%i calls %s and fails the request', async (status, expected) => {
    const { gateway, hooks, answer } = start();
    await gateway.authenticate(LOGIN);
    // Forgets what the login itself called, so that only the answer under test counts.
    vi.clearAllMocks();
    // The body is HTML, not JSON, yet the status still decides: the error keeps it and has no
    // errorCode, not even 'unreadable'.
    answer({ status, text: '<h1>Sorry</h1>', headers: { 'content-type': 'text/html' } });
    await expect(gateway.getUserGameData()).rejects.toMatchObject({ status, errorCode: undefined });
    // Comparing the full list of called hooks also catches one that should have stayed quiet.
    const called = Object.entries(hooks).filter(([, hook]) => hook.mock.calls.length);
    expect(called.map(([name]) => name)).toEqual(expected ? [expected] : []);
  });

  it('455 means nothing before the first login', async () => {
    const { gateway, hooks } = start({ status: 455 });
    await expect(gateway.getUserGameData()).rejects.toMatchObject({ status: 455 });
    expect(hooks.anotherDeviceLogin).not.toHaveBeenCalled();
  });

  it('455 means nothing to a request that another login has overtaken', async () => {
    const { gateway, hooks, answer } = start();
    await gateway.authenticate(LOGIN);
    // The 455 goes to the data request and the empty answer to the login after it. The request is
    // not awaited until that login is done, so its refusal belongs to an earlier session.
    answer({ status: 455 }, {});
    const refused = expect(gateway.getUserGameData()).rejects.toMatchObject({ status: 455 });
    await gateway.authenticate(LOGIN);
    await refused;
    expect(hooks.anotherDeviceLogin).not.toHaveBeenCalled();
  });

  it('467 shows the server’s words again after each dismissal, and the caller gets them too', async () => {
    const body = { title: 'Closed', message: 'Come back later', button: 'OK' };
    const { gateway, alert } = start({ status: 467, body });
    // Only the first alert is dismissed. That sets the timer of 1000 ms, the second alert returns
    // false, and the chain ends at two calls.
    alert.mockResolvedValueOnce(true);
    await expect(gateway.getUserGameData()).rejects.toMatchObject({ status: 467, answer: body });
    await vi.advanceTimersByTimeAsync(1000);
    expect(alert.mock.calls).toEqual(Array(2).fill(['Closed', 'Come back later', 'OK']));
  });

  it('tells a refusal with all it says from no answer', async () => {
    const body = { errorCode: 'insufficient_balance', message: 'Too few hearts', balance: 3 };
    const { gateway, answer } = start({ status: 402, body });
    const receipt = { purchaseData: {} };
    await expect(gateway.verifyIAP(receipt)).rejects.toMatchObject({
      status: 402,
      errorCode: 'insufficient_balance',
      originalMessage: 'Too few hearts',
      answer: body,
    });
    // The same call with no answer at all gives status 0, so isRefusal is true for the 402 and
    // false here.
    answer('no connection');
    await expect(gateway.verifyIAP(receipt)).rejects.toMatchObject({ status: 0, errorCode: 'no_answer' });
  });
});

it('repeats downloads while there is no connection, and nothing else', async () => {
  const { gateway, requests, answer } = start('no connection', 'no connection', { body: { avatars: [] } });
  expect(await gateway.getUserAvatarV2('norvan')).toEqual({ avatars: [] });
  // Two failed tries and the one that was answered. Below, the 500 adds just one request because
  // it is an answer, and the mail update adds just one because it is not a download.
  expect(requests).toHaveLength(3);
  answer({ status: 500 });
  await expect(gateway.getUserAvatarV2('norvan')).rejects.toMatchObject({ status: 500 });
  expect(requests).toHaveLength(4);
  answer('no connection');
  await expect(gateway.updateUserLastMailId(4)).rejects.toMatchObject({ errorCode: 'no_answer' });
  expect(requests).toHaveLength(5);
});

// The server's methods differ in how they spell the player's fields, and of these three only the
// first sends the build. A changed spelling would break the request without a type error here.
it('names the player as each method expects it', async () => {
  const { gateway, requests } = start();
  await gateway.updateUserLastMailId(4);
  await gateway.rememberDecisions([]);
  await gateway.getMessageCenterData();
  expect(requests.map(({ body }) => body)).toEqual([
    { lastMailId: 4, playerId: 'p1', serverId: 's1', build: '929' },
    { decisions: [], user_id: 'p1', server_id: 's1' },
    { pageSize: 20, lastReplyId: 0, page: 0, player_id: 'p1', server_id: 's1' },
  ]);
});

it('asks for an episode’s decisions again when others have been sent since', async () => {
  // Three requests are expected: the history asked for ahead, the sent decisions, and the history
  // again, since the first copy may lack what was just sent.
  const { gateway, requests } = start({ body: [] });
  gateway.askForDecisionsAhead(new Scope(), 'episode');
  await gateway.rememberDecisions([]);
  await gateway.getEpisodeDecisionHistory('episode');
  expect(requests).toHaveLength(3);
});

it('reads the story table once a second at most, and keeps what it learned through a failure', async () => {
  const entry = { id: 12, uid: 'AB-1', bookUid: 'BOOK', fullName: 'The Last Ferry', chapter: 2 };
  // The second entry has no uid, so it can be found by its number but adds nothing to the two
  // maps.
  const { gateway, requests, answer } = start({ body: [entry, { ...entry, id: 13, uid: undefined }] });
  const { storyLookup } = gateway;
  expect(await storyLookup.find('12')).toMatchObject({ chapter: 2 });
  expect(requests[0]).toMatchObject({
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    body: { playerId: 'p1', serverId: 's1', build: '929' },
  });
  // The clock has not moved since the reading, so the unknown number 99 causes no second request.
  // After exactly 1000 ms the limit no longer holds.
  await storyLookup.find(99);
  expect(requests).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(1000);
  answer({ status: 500 });
  expect(await storyLookup.find(99)).toBeUndefined();
  expect(requests).toHaveLength(2);
  // The failed reading replaced the entries with an empty table, while the two maps are only added
  // to. They hold lower-case ids: 'AB-1' became 'ab-1' and 'BOOK' became 'book'.
  expect(storyLookup.get(12)).toBeUndefined();
  expect([...storyLookup.storyIdToEpisodeId]).toEqual([['12', 'ab-1']]);
  expect(storyLookup.episodeStoryMapping.get('ab-1')).toBe('book');
});
