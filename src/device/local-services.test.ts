/*
 * Runs the device layer's code against the project's own servers, which start with their state in
 * memory before each test and stop after it. The tests hold both sides to the same terms: how a
 * changed setting reaches a listener, which names exist, and how an event is signed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ConfigurationApi } from '../../contracts/game-server/configuration';
import { type RunningServices, startServices } from '../../services/plumbing/start';
import { CLIENT_CONFIG } from '../config/client-config';
import { StatsigVariables } from '../config/statsig-variables';
import { InhouseAnalyticsManager } from './analytics/inhouse-analytics-manager';
import { ClientConfig } from './configuration/client-config';
import { fakePhone, fakeStore } from './testing/fake-phone';

let servers: RunningServices;
beforeEach(async () => {
  servers = await startServices({ state: 'memory' });
});
afterEach(() => servers.stop());

/**
 * Without a body, `JSON.stringify` gives undefined and the request carries none, as a GET
 * requires. The status is not looked at, only the JSON of the answer.
 */
async function ask(path: string, body?: object, method = 'POST') {
  const headers = { 'Content-Type': 'application/json' };
  const response = await fetch(servers.address + path, { method, headers, body: JSON.stringify(body) });
  return response.json();
}

test('a changed value reaches its listener with the next load after 30 seconds', async () => {
  const post = async <Path extends keyof ConfigurationApi>(
    path: Path,
  ): Promise<ConfigurationApi[Path]['answer']> => ask(`/game/v2${path}`, { platform: 'browser' });
  const config = new ClientConfig({
    server: () => ({
      getClientConfigData: () => post('/getClientConfigData'),
      getHashtags: () => post('/getHashtags'),
    }),
    store: fakeStore(),
    user: () => ({}),
    getGroupedBookTags: async () => ({}),
  });
  const heard: unknown[] = [];
  config.setListener('test', () => heard.push(config.getValue(CLIENT_CONFIG.Gameplay, 'clickDelay')));
  await config.load();
  await ask('/configuration/sections/gameplay', { value: { clickDelay: 900 } }, 'PUT');
  // Only `Date.now` moves ahead by 30 seconds, so the second load counts as late enough without a
  // real wait.
  const later = Date.now() + 30_000;
  vi.spyOn(Date, 'now').mockReturnValue(later);
  await config.load();
  vi.mocked(Date.now).mockRestore();
  // One entry for each load: 500 before the change at the server, 900 after it.
  expect(heard).toEqual([500, 900]);
});

test('the servers name every section and every flag', async () => {
  const sections = (await ask('/game/v2/getClientConfigData', {})).map(({ k }: { k: string }) => k);
  // `CLIENT_CONFIG` has these three keys, but the server sends no such sections. They are taken
  // out before the comparison, so a name that only one side knows still fails the test.
  const unread = ['recommender_settings', 'username', 'save_points'];
  expect(sections.sort()).toEqual(
    Object.values(CLIENT_CONFIG)
      .filter(key => !unread.includes(key))
      .sort(),
  );
  const { constants, gates, experiments } = await ask('/engine/v1/getClientConfig', undefined, 'GET');
  expect(Object.keys({ ...constants, ...gates, ...experiments }).sort()).toEqual(
    Object.values(StatsigVariables).sort(),
  );
});

test('the analytics server accepts the signature of an event', async () => {
  // The real `fetch` has to be kept first: the stub below takes its global name and would
  // otherwise call itself.
  const send = fetch;
  const answers: Promise<Response>[] = [];
  vi.stubGlobal('fetch', (address: string, request: RequestInit) => {
    const answer = send(address.replace('http://localhost', servers.address), request);
    answers.push(answer);
    return answer;
  });
  // The values try what an encoding can get wrong: reserved and non-ASCII characters, names in
  // capitals or with an underscore, null and a nested list. The parameter `event` must not
  // displace the event's own name, 'opened'.
  new InhouseAnalyticsManager(fakePhone('ios').platform).logEvent('opened', {
    text: 'a b&c=é“+',
    Z: true,
    _n: 1.5,
    missing: null,
    list: [1, { a: 2 }],
    event: 'replaced',
  });
  // The stub can go at once only because `logEvent` has called `fetch` by the time it returns;
  // `answers` is read right after, too.
  vi.unstubAllGlobals();
  const [answer] = await Promise.all(answers);
  expect(answer?.status).toBe(200);
  const [logged] = servers.rehearsal.requests;
  expect(logged?.query).toMatchObject({
    event: 'opened',
    player_id: 'ab12',
    missing: '',
    list: '[1,{"a":2}]',
  });
});
