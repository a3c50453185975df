import { once } from 'node:events';
import { request } from 'node:http';
import { afterAll, beforeAll, expect, it, onTestFinished, vi } from 'vitest';
import { Database } from './plumbing/database';
import { type RunningServices, startServices } from './plumbing/start';
import { sampleEpisodes } from './sample-library';
import { type WirePlayer, wirePlayer } from './testing/wire-player';

let servers: RunningServices;
let mina: WirePlayer;
let rex: WirePlayer;

beforeAll(async () => {
  servers = await startServices({ state: 'memory' });
  [mina, rex] = [await wirePlayer(servers, 'mina'), await wirePlayer(servers, 'rex')];
  await mina.ask('PUT /engine/v2/threads', { bookId: 'b', mode: 0 });
});
afterAll(() => servers.stop());

/** Gives the statements that write, from now on. */
function watchWrites() {
  const run = vi.spyOn(Database.prototype, 'run');
  onTestFinished(() => run.mockRestore());
  return () => run.mock.calls.map(([sql]) => sql).filter(sql => /^(INSERT|REPLACE|DELETE)/.test(sql));
}

const lastCode = () => servers.rehearsal.outbox.at(-1)?.code;
const picture = (ending: string) => `data:image/png;base64,${btoa(`\x89PNG\r\n\x1a\n${ending}`)}`;
const nested = `{"playerId":"mina","serverId":"secret of mina","ftueChapters":${'['.repeat(20_000)}${']'.repeat(20_000)}}`;

it.each<[string, string, object | string, number]>([
  ['20,000 nested arrays', '/game/v2/updateUserFtueChapters', nested, 400],
  ['a body of 5 MB', '/game/v2/updateAvatarConfig', { avatar: { hair: 'x'.repeat(5_000_000) } }, 413],
  ['a record of 200 kB', '/game/v2/updateAvatarConfig', { avatar: { hair: 'x'.repeat(200_000) } }, 400],
  ['null for a body', '/identity/api/register', 'null', 400],
  ['broken JSON', '/game/v2/rememberDecisions', '{"decisions":', 400],
  ['an empty save', 'PUT /engine/v2/threads/1/save', '{}', 400],
  ['a number for a name', 'PUT /game/v2/updateUserV3', { username: 5 }, 400],
  ['a number for a name in the data', '/game/v2/userGameDataDump', { user: { name: 5 } }, 400],
  ['a list with a hole', '/game/v2/rememberDecisions', { decisions: [null] }, 400],
  ['an object for an id', '/game/v2/getUserGameData', { playerId: { toString: 1 } }, 403],
  ['another’s id', '/game/v2/updateUserTimes', { playerId: 'rex', times: { e: 1 } }, 403],
  [
    'a script for a picture',
    '/game/v2/updateDefaultProfileImageData',
    { picData: `data:image/png;base64,${btoa('<script>')}` },
    400,
  ],
  ['no address for a picture', '/game/v2/updateCustomProfileImageUrl', { profilePicUrl: 'http://' }, 400],
  ['a search given twice', 'GET /engine/v1/searchByStoryTitle?search=a&search=b', {}, 400],
  ['a source file', 'GET /assets/prod/assets/audio/custom/make.ts', {}, 404],
  ['a rehearsal without a path', '/dev/next', { status: 503 }, 400],
])('refuses %s and changes nothing', async (_, path, body, status) => {
  const writes = watchWrites();
  const answer = await mina.ask(path, body);
  expect(answer.status).toBe(status);
  expect(JSON.stringify(answer.body)).not.toMatch(/Cannot read|is not a function/);
  expect(writes()).toEqual([]);
  expect((await rex.ask('/game/v2/checkUsername', { username: 'Rex', suggestNames: false })).status).toBe(
    200,
  );
});

it('writes nothing for questions, and tells nobody of other accounts', async () => {
  const writes = watchWrites();
  for (const path of ['getUserGameData', 'getUserHashtags', 'getSubscriptionsForUser'])
    await mina.ask(`/game/v2/${path}`);
  await mina.ask('/game/v2/getDecisionHistoryForPlaythrough', { episode_id: 'e' });
  await mina.ask('GET /engine/v2/threads/book/b');
  const configuration = JSON.stringify((await mina.ask('/game/v2/getClientConfigData')).body);
  expect(writes()).toEqual([]);
  expect([mina, rex].map(({ accountId }) => configuration.includes(accountId))).toEqual([true, false]);
});

it('takes no hearts for a free answer', async () => {
  const { entry, content } = sampleEpisodes()[0]!;
  const [payment] = Object.entries(content.branches).flatMap(([nodeId, { steps }]) => {
    const answerId =
      steps
        .at(-1)
        ?.answers?.findIndex(({ type, modifiers }) => /free|passive/.test(type) && !modifiers?.length) ?? -1;
    return answerId < 0 ? [] : { type: 'hearts', episodeUid: entry.id, nodeId, answerId };
  });
  const before = await mina.ask('/game/v2/getBalanceV2', { type: 'hearts' });
  expect((await mina.ask('/game/v2/payChoiceCost', payment)).body).toEqual(before.body);
});

it('deletes a replaced picture only for its owner', async () => {
  const upload = (player: WirePlayer, ending: string) =>
    player.ask('/game/v2/updateDefaultProfileImageData', { picData: picture(ending) });
  const { avatarUrl } = (await upload(mina, 'first')).body;
  await rex.ask('/game/v2/updateCustomProfileImageUrl', { profilePicUrl: avatarUrl });
  await upload(rex, 'own');
  expect((await rex.ask(`GET ${avatarUrl}`)).body).toContain('first');
  await upload(mina, 'second');
  expect((await rex.ask(`GET ${avatarUrl}`)).status).toBe(404);
});

it('drops the password of a stranger’s registration when the owner proves the address', async () => {
  const [email, password] = ['olga@example.com', 'Stranger-1'];
  await rex.ask('/identity/api/register', { username: email, email, password });
  const olga = await wirePlayer(servers, 'olga');
  expect((await olga.proveAddress(servers, email)).status).toBe(200);
  await rex.ask('/identity/api/resend', { username: email });
  await olga.ask('/identity/api/verify', { username: email, code: lastCode() });
  expect((await rex.ask('/identity/api/authenticate', { username: email, password })).status).toBe(401);
});

it('ends the sessions at a password reset, and counts wrong codes although they are refused', async () => {
  const [username, password] = ['pia@example.com', 'First-one-1'];
  const pia = await wirePlayer(servers, 'pia');
  await pia.ask('/identity/api/register', { username, email: username, password });
  await pia.ask('/identity/api/verify', { username, code: lastCode() });
  const cookie = (await pia.ask('/identity/api/authenticate', { username, password })).headers.get(
    'set-cookie',
  );
  const profile = async () => (await pia.ask('GET /identity/oauth/profile', {}, { cookie })).status;
  const confirm = async (verificationCode: unknown) =>
    (await pia.ask('/identity/api/resetConfirm', { username, verificationCode, newPassword: 'Second-one-2' }))
      .status;

  await pia.ask('/identity/api/reset', { username });
  for (let guess = 0; guess < 5; guess++) await confirm('0');
  expect([await confirm(lastCode()), await profile()]).toEqual([400, 200]);
  await pia.ask('/identity/api/reset', { username });
  expect([await confirm(lastCode()), await profile()]).toEqual([200, 401]);
});

it.each([
  ['GET', '/dev/outbox', {}, 200],
  ['GET', '/dev/outbox', { host: 'evil.example' }, 403],
  ['GET', '/%64ev/outbox', { host: 'localhost.evil.example' }, 403],
  ['POST', '/dev/reset', { host: 'player2.localhost:4000', origin: 'http://player2.localhost:4000' }, 200],
  ['POST', '/dev/next', { origin: 'https://evil.example' }, 403],
  ['PUT', '/configuration/flags/x', { origin: 'http://localhost:1' }, 403],
])('answers %s %s with the headers %j with %i, never in a frame', async (method, path, headers, status) => {
  const [response] = await once(request(servers.address + path, { method, headers }).end(), 'response');
  response.resume();
  expect(response.statusCode).toBe(status);
  expect(response.headers['content-security-policy']).toContain('frame-ancestors');
});

it('logs requests without secrets, and cuts long ones', async () => {
  const secrets = {
    newPassword: 'hush',
    verificationCode: 'hush',
    inner: [{ deviceId: 'hush' }],
    login: 'hush@example.com',
  };
  await mina.ask('/errors/reports?deviceId=hush', {
    ...secrets,
    errorCode: 'shown',
    text: 'x'.repeat(1_000_000),
  });
  const logged = JSON.stringify(
    await vi.waitUntil(() => servers.rehearsal.requests.find(({ path }) => path === '/errors/reports')),
  );
  expect(logged).not.toMatch(/hush|secret of/);
  expect(logged).toContain('shown');
  expect(logged.length).toBeLessThan(3000);
});
