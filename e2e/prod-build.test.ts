import { execFile } from 'node:child_process';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { beforeAll, expect, test } from 'vitest';
import { exampleSettings } from '../scripts/prod-settings.mjs';
import type { Phone } from './driver/phone';
import { openPhone } from './journey';

const FOLDER = '.cache/prod-build';

/** What must not ship, by texts that give it away. */
const SCAFFOLDING = {
  'a development page': /\/dev\/|\/configuration\//,
  'a developer tool': /_DEBUG|developer-menu|debug-view|devListItems|a-developers-credential/,
  'a test store': /phone-store|purchaseToken-|unfinishedPurchases|100% BONUS/,
  'a sample address':
    /\.example\b|example\.(com|org)|Example Street|[/.]localhost|localchatkey|555 01|Saffron/,
};

/** Where the stand-in answers for each host of the example's settings. */
const PREFIXES: Record<string, string> = {
  game: '/game',
  rooms: '/live',
  identity: '/identity',
  engine: '/engine',
  ab: '/ab',
  chat: '/group-chat',
  images: '/images',
  stories: '',
  assets: '/assets',
  backgrounds: '/assets',
  picks: '/recommender',
  recommender: '/recommender-server',
  analytics: '/analytics',
};

/**
 * The given settings come last and so win over the environment of whoever runs the test. A build
 * that fails rejects, with its error output in the message.
 */
const build = (settings: Record<string, string>) =>
  promisify(execFile)(
    process.execPath,
    ['node_modules/vite/bin/vite.js', 'build', '--mode', 'prod', '--outDir', FOLDER, '--logLevel', 'warn'],
    { env: { ...process.env, NODE_ENV: 'production', ...settings } },
  );

const textOf = (file: string) => readFileSync(join(FOLDER, file), 'utf8');

// A developer's own settings may be in force, and must change nothing.
beforeAll(async () => {
  await build({
    ...exampleSettings(),
    VITE_EPISODES_URL: 'https://stories.your-company.test/episodes',
    VITE_ANALYTICS_URL: 'https://analytics.your-company.test/',
    VITE_DEVELOPER_MODE: 'true',
    VITE_ALLOW_DEBUG_VIEW: 'true',
    VITE_SERVER_OVERRIDE: 'a-developers-credential',
  });
}, 180_000);

test.each([
  ['is missing', { VITE_LIVE_DOMAIN: '' }, /missing.*VITE_LIVE_DOMAIN/],
  ['is half an address', { VITE_WRITERS_PAGE: 'www.your-company.test/writers' }, /VITE_WRITERS_PAGE/],
])('the build stops when a setting %s', async (_, setting, message) => {
  // These builds name the same folder as the good one, so they have to stop before writing: later
  // tests read what is there.
  await expect(build({ ...exampleSettings(), ...setting })).rejects.toThrow(message);
});

test.each(Object.entries(SCAFFOLDING))('the build is without %s', (_, sign) => {
  const files = readdirSync(FOLDER, { recursive: true, encoding: 'utf8' });
  const found = files
    .filter(file => /\.(html|js|json)$/.test(file))
    .flatMap(file => {
      // The path is searched along with the text, and the added slash lets a top folder match:
      // `dev/a.html` becomes `/dev/a.html`, which contains `/dev/`.
      const [text] = sign.exec(`/${file} ${textOf(file)}`) ?? [];
      return text ? `${file}: ${text}` : [];
    });
  expect(found).toEqual([]);
});

test('neither React nor Socket.IO is in the script of the first screen', () => {
  // Takes the quoted script paths from the page: `"/code/a.js"` yields `code/a.js`, relative to
  // the build folder.
  const first = [...textOf('index.html').matchAll(/"\/(code\/[^"]+\.js)"/g)].map(([, file]) => file!);
  const all = readdirSync(join(FOLDER, 'code')).map(name => `code/${name}`);
  const holding = (sign: string) => (file: string) => file.endsWith('.js') && textOf(file).includes(sign);
  // Shows that the search finds something in these scripts. Likewise, each sign below must occur
  // somewhere in the build, or its absence from the first scripts would prove nothing.
  expect(first.some(holding('/authenticate'))).toBe(true);
  for (const sign of ['react.transitional.element', 'reconnect_attempt']) {
    expect(all.some(holding(sign))).toBe(true);
    expect(first.filter(holding(sign))).toEqual([]);
  }
});

/** Lets the stand-in answer for the hosts of the settings. */
function answerForRealServers({ context, standIn }: Phone) {
  return context.route(/^https:\/\/[\w.]+\.your-company\.test\//, async route => {
    const { hostname, pathname, search } = new URL(route.request().url());
    const url = standIn.address + PREFIXES[hostname.split('.')[0]!] + pathname + search;
    const response = await route.fetch({ url });
    const permission = {
      'access-control-allow-origin': standIn.address,
      'access-control-allow-credentials': 'true',
    };
    await route.fulfill({ response, headers: { ...response.headers(), ...permission } });
  });
}

test('a story is read from the servers that the settings name', async () => {
  const phone = await openPhone({ open: false, services: { page: FOLDER } });
  const sentToOwnHost: string[] = [];
  // An address that missed its setting would fall back on the page's own host. GET requests are
  // left out because the page's files come from there.
  phone.context.on('request', request => {
    if (request.method() !== 'GET' && request.url().startsWith(phone.standIn.address))
      sentToOwnHost.push(request.url());
  });
  await answerForRealServers(phone);
  await phone.goto();
  await phone.waitForLanding();
  const share = phone.page.getByRole('button', { name: 'Share' });
  expect(await share.count()).toBe(0);
  // It has no chat, and so offers none.
  expect(await phone.button('Chat').count()).toBe(0);
  await phone.reader.open('Saffron After Midnight');
  expect(await share.count()).toBe(0);
  await phone.reader.answer('Take the chalk');
  await phone.standIn.waitForRequest('/save');
  expect([sentToOwnHost, phone.errors]).toEqual([[], []]);
  // Requests may still be under way when the phone closes; their handlers must not fail the
  // finished test.
  await phone.context.unrouteAll({ behavior: 'ignoreErrors' });
});
