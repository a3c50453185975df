/*
 * Runs the real clients against the local services over HTTP, to check that both sides agree. Each
 * test starts fresh services with their state in memory, and `phone` builds one installed app: a
 * game server gateway, an engine client and an identity client that share a player and an HTTP
 * client. Tests with several phones thus see several devices on the same servers. The order of
 * calls inside a test matters, because later expectations rest on what earlier calls have stored.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { GameData } from '../../contracts/game-server/player-data';
import type { EpisodeId } from '../../contracts/story-content';
import { type RunningServices, startServices } from '../../services/plumbing/start';
import { sampleLibrary } from '../../services/sample-library';
import * as environments from '../config/environments';
import { runtime } from '../config/runtime';
import type { Platform } from '../platform/platform';
import { EngineService } from './engine-service';
import { HttpClient } from './http-client';
import { ServerGateway } from './server-gateway';
import { UserService } from './user-service';

let servers: RunningServices;
// Starting anew for each test lets the tests reuse names such as `mina` without meeting each
// other's data.
beforeEach(async () => {
  runtime.useNorvanServer = true;
  servers = await startServices({ state: 'memory' });
});
afterEach(() => servers.stop());

/** An install of the app with the real clients. */
async function phone(id: string, serverId = `secret of ${id}`) {
  // One cookie per phone, shared by its three clients through `http`, so two phones never share a
  // session.
  let cookie = '';
  const http = new HttpClient({
    // `withCookies` is taken out because `fetch` has no such option; the session below carries the
    // cookie instead.
    async transport({ url, withCookies: _, ...request }) {
      const response = await fetch(url, request);
      const headers = Object.fromEntries(response.headers);
      return { status: response.status, headers, text: await response.text() };
    },
    session: {
      headersFor: async () => ({ cookie }),
      async accept(_, headers) {
        // An answer without a new cookie leaves the former one in place.
        cookie = headers['set-cookie'] ?? cookie;
      },
    },
  });
  // Two phones with the same id also have the same secret unless the test passes a `serverId`.
  const player = {
    id,
    serverId,
    name: id,
    apiEnvironment: 'local',
    adminKey: null,
    generateDefaultName: async () => {},
    setUserIds: vi.fn(),
  };
  const hooks = {
    showMaintenanceScreen: vi.fn(),
    anotherDeviceLogin: vi.fn(),
    requestSync: vi.fn(),
    forceUpdate: vi.fn(),
  };
  const server = new ServerGateway({
    http,
    addresses: { ...environments, serverUrl: `${servers.address}/game` },
    platform: { device: { platform: 'browser' }, build: { version: '1' } } as unknown as Platform,
    // Returns the same object each time, so a change to the player is visible to each client.
    player: () => player,
    hooks,
    alerts: { dialogs: () => ({ isOpen: () => false, alert: async () => false }), blockApp() {} },
    logEvent() {},
  });
  // Memory in place of the device's storage. A `Map` gives undefined for a missing key, which the
  // store turns into null.
  const entries = new Map<string, string>();
  const engine = new EngineService({
    http,
    engineApiUrl: `${servers.address}/engine`,
    player: () => player,
    onAccountId() {},
    store: { get: key => entries.get(key) ?? null, set: (key, value) => entries.set(key, value) },
    isPhone: false,
  });
  const identity = new UserService({
    http,
    userUrl: `${servers.address}/identity`,
    serverUrl: `${servers.address}/game`,
    // Read when it is called, so the headers reflect an engine login that happens after this
    // client was built.
    authHeaders: () => engine.authHeaders,
    platform: 'browser',
    player: () => player,
    forgetAccountSetup() {},
  });
  // Can be called repeatedly; the tests use a second login to see what the server remembers.
  const login = () => server.authenticate({ resumed: false, username: id, pushToken: '', uaChannel: '' });
  return { server, engine, identity, player, hooks, login };
}

/** Everything that the sample books sell. */
const paidAnswers = () =>
  sampleLibrary().flatMap(({ record, episodes }) =>
    episodes.flatMap(({ entry, content }) =>
      Object.entries(content.branches).flatMap(([nodeId, { steps }]) =>
        (steps.at(-1)?.answers ?? []).flatMap(({ type, data }, answerId) =>
          type === 'free' || type === 'passive'
            ? []
            : {
                type: 'hearts' as const,
                level: data?.level ?? -1,
                bonus: false,
                storyId: record.id,
                storyUid: entry.id,
                episodeUid: entry.id,
                nodeId,
                answerId,
                revision: entry.version,
                trait: '',
                traitKeyCount: 0,
              },
        ),
      ),
    ),
  );

/**
 * Lets a test name just the fields it is about; the cast hides the missing ones from the type
 * checker.
 */
const gameData = (own: Partial<GameData>) => own as GameData;
const level = (playerXp: number) => ({ playerLevel: 1, playerXp, bankedXp: {} });

it('keeps a player’s data over a cleared device: dumps merge, null overwrites nothing', async () => {
  const { server, login } = await phone('mina');
  // The server has nothing for a new player yet, so it asks for a dump.
  expect((await login()).data).toMatchObject({ playerIdMatch: true, isDataDumpRequired: true });
  await server.userGameDataDump(
    gameData({ playerLevel: level(60), purchases: { hat: true }, times: { e1: 5 } }),
  );
  await server.updateUserPlayThroughs({ e1: 2 });
  // Null must not erase the count of 2 stored just before; the merge below relies on it.
  await server.updateUserPlayThroughs(null);

  const { data } = await login();
  expect(data.isDataDumpRequired).toBeUndefined();
  expect(data.userData).toMatchObject({ playerLevel: { playerXp: 60 } });
  // Acts as the cleared device with poorer data. Experience stays 60 against 0, and null purchases
  // leave the hat. For `e1`, the count stays 2 against 1 and the time stays 5 against 9, while
  // `e2` is new and is added.
  const merged = await server.userGameDataDump(
    gameData({
      playerLevel: level(0),
      purchases: null,
      playThroughs: { e1: 1, e2: 1 },
      times: { e1: 9, e2: 7 },
    }),
  );
  expect(merged).toMatchObject({
    player_level: { playerXp: 60 },
    purchases: { hat: true },
    play_throughs: { e1: 2, e2: 1 },
    times: { e1: 5, e2: 7 },
  });
  // Reads the data again, to show that the merge was stored and not just returned.
  expect((await server.getUserGameData()).gameData.playThroughs).toEqual({ e1: 2, e2: 1 });
});

it('lets nobody in under another player’s id', async () => {
  await (await phone('mina')).login();
  // The same id with a different secret, which is what the server must tell apart.
  const stranger = await phone('mina', 'another secret');
  await expect(stranger.server.getUserGameData()).rejects.toMatchObject({ errorCode: 'invalid_user' });
});

it('takes the price that the book asks for an answer, once, and none that the balance doesn’t cover', async () => {
  const { server, login } = await phone('mina');
  await login();
  const { balance: before } = await server.getBalance('hearts');
  const { default: price } = await server.getChoiceCosts();
  // The first answer tests a single purchase; the others are kept to use up the balance.
  const [first, ...others] = paidAnswers();
  // A device that names a cheaper level pays the same.
  expect(await server.payChoiceCost({ ...first!, level: 1 })).toEqual({ balance: before - price });
  // Paying for the same answer again costs nothing: the balance is still `before - price`, not
  // `before - 2 * price`.
  expect(await server.payChoiceCost(first!)).toEqual({ balance: before - price });
  // Changing only the answer's number points to one that the book doesn't have, hence 404 and no
  // charge.
  await expect(server.payChoiceCost({ ...first!, answerId: 9 })).rejects.toMatchObject({ status: 404 });
  // Pays one after the other, so the balance falls step by step and the first refusal ends the
  // loop.
  const buyAll = async () => {
    for (const answer of others) await server.payChoiceCost(answer);
  };
  await expect(buyAll()).rejects.toMatchObject({
    errorCode: 'insufficient_balance',
    answer: { balance: expect.any(Number) },
  });
});

it('resumes, lists and resets a reader’s thread; what came later stays playable', async () => {
  const { engine } = await phone('mina');
  await engine.login();
  const { id } = await engine.createThread('b1', 0);
  // Asking again for the same book resumes the existing thread instead of making a second one.
  expect((await engine.createThread('b1', 0)).id).toBe(id);
  // The state repeats the step number, so a later expectation can tell which push it came from:
  // step 9 gives `{ met: 9 }`.
  const push = (episodeId: EpisodeId, stepIndex: number, isSavePoint: boolean, isFinal = false) =>
    engine.updateSavePoint(
      id,
      {
        episodeId,
        stepIndex,
        isFinal,
        state: { met: stepIndex },
        branchName: 'intro',
        prevBranchName: null,
        revision: 1,
      },
      isSavePoint,
    );
  await push('e1', 0, true);
  await push('e1', 4, false);
  // Step 4 was no save point, yet it is where the reader resumes. `isFinal` goes out as a boolean
  // and comes back as 0 or 1.
  expect((await engine.getResumePoint(id)).latestResumePoint).toMatchObject({ stepIndex: 4, isFinal: 0 });
  await push('e1', 9, false, true);
  await push('e2', 0, true);
  const points = (await engine.getSavePointsForEpisode(id, 'e1')).savePoints;
  // Of the steps 0, 4 and 9, the list has the save point 0 and the final step 9, although 9 wasn't
  // pushed as a save point. Step 4 is only a place to resume.
  expect(points.map(({ stepIndex, isFinal }) => [stepIndex, isFinal])).toEqual([
    [0, 0],
    [9, 1],
  ]);

  // Going back to the start of `e2` drops its own progress, so the latest point is the end of
  // `e1`, with the state reached at step 9. What was there before goes into a backup thread.
  const { backupThreadId } = await engine.resetThreadToEpisode(id, 'e2');
  expect(await engine.getResumePoint(id)).toMatchObject({
    currentEpisodeId: 'e2',
    latestResumePoint: { episodeId: 'e1', isFinal: 1, state: { met: 9 } },
  });
  // `points[0]` is step 0 of `e1`. The list was read before the resets, and its id is still valid.
  await engine.resetThreadToSavePoint(id, points[0]?.id ?? 0);
  expect((await engine.getResumePoint(id)).latestResumePoint).toMatchObject({ stepIndex: 0 });
  // Of the two points of `e1`, the one at step 9 lies after the target and is gone.
  expect((await engine.getSavePointsForEpisode(id, 'e1')).savePoints).toHaveLength(1);
  const threads = await engine.getThreadsForBook('b1');
  // Resets must leave one thread of mode 0 for the book; the backup is listed beside it.
  expect(threads.filter(({ mode }) => mode === 0)).toHaveLength(1);
  expect(threads.map(thread => thread.id)).toContain(backupThreadId);

  const other = await phone('joss');
  await other.engine.login();
  // Another player gets the same 404 as for a thread that doesn't exist, not a refusal that would
  // confirm it.
  await expect(other.engine.getResumePoint(id)).rejects.toMatchObject({ status: 404 });
});

it('registers an address with a mailed code and shares its data between two phones', async () => {
  const mina = await phone('mina');
  await mina.engine.login();
  await mina.login();
  // Gives the first phone something to recognise: 60 must turn up on the tablet later.
  await mina.server.updateUserPlayerLevel(level(60));
  const [email, password] = ['Mina@example.com', 'Str0ng-enough!'];
  expect(await mina.identity.register(email, password)).toMatchObject({ ok: true });
  // The password is right, but the address must be verified first.
  expect(await mina.identity.authenticate(email, password)).toMatchObject({ errorCode: 'IS_UNVERIFIED' });
  expect(await mina.identity.verifyCode(email, '000000')).toMatchObject({ ok: false });
  // The services keep their mail in an outbox instead of sending it; the last entry is the one for
  // this registration.
  const code = String(servers.rehearsal.outbox.at(-1)?.code);
  expect(await mina.identity.verifyCode(email, code)).toMatchObject({ ok: true });
  expect(await mina.identity.authenticate(email, password)).toMatchObject({ ok: true });

  const tablet = await phone('tablet');
  await tablet.login();
  expect(await tablet.identity.authenticate(email, 'wrong')).toMatchObject({ ok: false });
  expect(await tablet.identity.authenticate(email, password)).toMatchObject({ ok: true });
  // The tablet has joined the account but still goes by its own player id, so the first login
  // reports a mismatch. The data it then reads is already the account's, and the next login
  // matches.
  expect((await tablet.login()).data.playerIdMatch).toBe(false);
  expect((await tablet.server.getUserGameData()).gameData.playerLevel?.playerXp).toBe(60);
  expect((await tablet.login()).data.playerIdMatch).toBe(true);

  // Only one device at a time is current. The tablet's login has displaced the first phone, whose
  // next request gets 455 and triggers the hook.
  await expect(mina.server.getUserGameData()).rejects.toMatchObject({ status: 455 });
  expect(mina.hooks.anotherDeviceLogin).toHaveBeenCalled();
  // Logging in again takes the place back, with the shared data intact.
  await mina.login();
  expect((await mina.server.getUserGameData()).gameData.playerLevel?.playerXp).toBe(60);
});

it('remembers what a player follows and likes to read', async () => {
  const { server, login } = await phone('mina');
  await login();
  await server.updateUserHashtags(['mystery']);
  await server.addFavoriteStory('b1');
  // `postForReply` is used because the status is the point here: 200 for a new subscription, 201
  // for one that exists.
  expect((await server.postForReply('/subscribeToCreator', { creatorId: 7 })).status).toBe(200);
  expect((await server.postForReply('/subscribeToCreator', { creatorId: 7 })).status).toBe(201);
  await server.updateNotificationSettings({ likes: 0 });
  expect((await server.getUserHashtags()).hashtags.hashtags).toEqual({ hashtags: ['mystery'] });
  expect(await server.getFavoriteStories('mina')).toEqual({ stories: ['b1'] });
  // Two requests for creator 7 leave one entry.
  expect(await server.getSubscriptionsForUser()).toEqual({ creatorSubscriptions: [7] });
  expect(await server.getNotificationSettings()).toContainEqual(
    expect.objectContaining({ type: 'likes', active: 0 }),
  );
});
