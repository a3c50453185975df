/*
 * Plays several starts of the app against one in-memory game server, with a real store, gateway
 * and player models. The backing storage passed to a start decides whether the device remembers
 * earlier ones. Uploads are counted over the whole test, which shows when a start sends data and
 * when it has nothing new to send.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type RunningServices, startServices } from '../../../services/plumbing/start';
import { app } from '../../app/registry';
import * as environments from '../../config/environments';
import { HttpClient } from '../../net/http-client';
import { ServerGateway } from '../../net/server-gateway';
import type { Platform } from '../../platform/platform';
import { memoryStorage } from '../../storage/backing-storage';
import { NorvanStorage } from '../../storage/norvan-storage';
import { fakePartners } from '../testing/fake-partners';
import { playerDataModels } from './create-player-models';
import { DateManager } from './date-manager';
import { PlayerLevel } from './player-level';
import { Purchases } from './purchases';
import { User } from './user';

let servers: RunningServices;
beforeEach(async () => {
  Object.assign(app, { sidemenu: { updateUsername() {} } });
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  servers = await startServices({ state: 'memory' });
  // Only the timeouts are faked, and only once the servers are up, so that their start and the
  // network run in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterEach(async () => {
  // Real timers come back first, so that a wait during the shutdown can end.
  vi.useRealTimers();
  vi.restoreAllMocks();
  await servers.stop();
});

/** One start of the app on a device, with the entries that earlier starts have left. */
async function start(backing = memoryStorage()) {
  const events = new EventTarget();
  const store = new NorvanStorage(backing, events);
  const partners = { ...fakePartners(), store };
  const user = new User(partners);
  const server = new ServerGateway({
    http: new HttpClient(),
    addresses: { ...environments, serverUrl: `${servers.address}/game` },
    platform: { device: { platform: 'browser' }, build: { version: '1' } } as unknown as Platform,
    player: () => user,
    hooks: { showMaintenanceScreen() {}, anotherDeviceLogin() {}, requestSync() {}, forceUpdate() {} },
    alerts: { dialogs: () => ({ isOpen: () => false, alert: async () => false }), blockApp() {} },
    logEvent() {},
  });
  const playerLevel = new PlayerLevel(store, partners.analytics);
  const purchases = new Purchases(store);
  // Rebuilding the models asks hearts and coins to sync; this stub answers at once.
  const balance = { syncWithServer: async () => {} } as never;
  const models = {
    user,
    playerLevel,
    purchases,
    date: new DateManager(store, server),
    hearts: balance,
    coins: balance,
  };
  store.connect(
    server,
    playerDataModels(models, async () => {}),
  );
  // An event target doesn't repeat past events, so the store has to register before the connection
  // is announced below.
  store.registerForEvent();
  await server.authenticate({ resumed: false, username: user.name, pushToken: '', uaChannel: '' });
  events.dispatchEvent(new Event('norvan_connected'));
  return { backing, store, user, playerLevel, purchases };
}

/**
 * Takes the last part of each request's path and leaves out pulls and other calls.
 */
const uploads = () =>
  servers.rehearsal.requests
    .map(({ path }) => path.split('/').at(-1)!)
    .filter(path => /Dump|updateUser/.test(path));

/** Lets the store's wait pass and its requests arrive. */
async function pass(count: number) {
  // The count is a running total for all starts, hence 1, 2 and 3 in the test.
  vi.advanceTimersByTime(2000);
  await vi.waitFor(() => expect(uploads()).toHaveLength(count));
}

test('what the player has earned outlives a cleared device', async () => {
  const first = await start();
  await pass(1);
  // A request is counted on arrival, before its answer has been handled, so the flag needs a wait
  // of its own.
  await vi.waitFor(() => expect(first.store.hasDumpedData()).toBe('true'));
  first.playerLevel.addExperience(5, 'ep-1');
  first.playerLevel.grantExperience('ep-1');
  await pass(2);
  await start(first.backing);
  // A restart with the same storage uploads nothing, even after ten seconds.
  vi.advanceTimersByTime(10_000);
  expect(uploads()).toEqual(['userGameDataDump', 'updateUserPlayerLevel']);

  // Without a backing the start gets empty storage, while the server still holds the 5 points.
  const cleared = await start();
  expect(cleared.playerLevel.data.playerXp).toBe(0);
  await pass(3);
  await vi.waitFor(() => expect(cleared.playerLevel.data).toMatchObject({ playerLevel: 1, playerXp: 5 }));
  // Another pull brings the same 5 points, which neither add up nor replace anything.
  await cleared.store.fetchUserGameData();
  const { color } = first.user.userData;
  expect(cleared.user.userData).toMatchObject({ id: 'player-1', serverId: 'secret-1', color });
  expect(cleared.playerLevel.data.playerXp).toBe(5);
});
