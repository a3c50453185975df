/*
 * Sends the HTTP servers requests that they must refuse, limit or answer without giving anything
 * away. The large table checks that a refusal has the right status, writes nothing to the database
 * and leaves the server working for others. The tests after it follow whole stories: pictures and
 * their owners, sign-up and mailed codes, limits per hour, names shown to others, push messages,
 * password resets, request headers and logs. Most share one in-memory server and two players, so
 * each takes addresses or players of its own where leftovers would matter.
 */
import { once } from 'node:events';
import { request } from 'node:http';
import { deflateSync } from 'node:zlib';
import { io } from 'socket.io-client';
import { afterAll, beforeAll, expect, it, onTestFinished, vi } from 'vitest';
import { CHAT_SOCKET_PATH } from './chat/chat-servers';
import { chatUser } from './chat/people';
import { LivePlayer } from './live/testing/live-player';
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
  // The question for book "b" further down reads the thread that is started here.
  await mina.ask('PUT /engine/v2/threads', { bookId: 'b', mode: 0 });
});
afterAll(() => servers.stop());

/** Gives the statements that write, from now on. */
function watchWrites() {
  // The spy still runs the real method, so the database behaves as usual while its statements are
  // recorded.
  const run = vi.spyOn(Database.prototype, 'run');
  onTestFinished(() => run.mockRestore());
  // The list is worked out at each call, so it holds what was written up to that moment. A
  // statement counts by its first word, in capitals.
  return () => run.mock.calls.map(([sql]) => sql).filter(sql => /^(INSERT|REPLACE|DELETE)/.test(sql));
}

/**
 * This takes the newest entry of the shared outbox, so read it straight after the request that
 * mails the code. It is undefined when nothing was sent, or when the newest entry has no code.
 */
const lastCode = () => servers.rehearsal.outbox.at(-1)?.code;
/** A PNG of these chunks, each a name and its content. */
function picture(chunks: Record<string, string | Buffer>, side = 1) {
  // Width and height go into the first eight of the 13 bytes, and the other five stay at 8.
  const header = Buffer.alloc(13, 8);
  for (const at of [0, 4]) header.writeUInt32BE(side, at);
  // Objects keep the order of such keys, so IHDR comes first, the given chunks follow in their
  // order, and IEND closes the file.
  const parts = Object.entries({ IHDR: header, ...chunks, IEND: '' }).map(([kind, content]) => {
    // The first four dots hold the place of the length, and the last four stand where the checksum
    // belongs. No real checksum is computed. In latin1 each character is one byte, so the
    // content's length is also its size in the file.
    const bytes = Buffer.from(`....${kind}${content.toString('latin1')}....`, 'latin1');
    bytes.writeUInt32BE(content.length);
    return bytes;
  });
  // The signature needs latin1 as well, since UTF-8 would turn \x89 into two bytes.
  const file = Buffer.concat([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'), ...parts]);
  return `data:image/png;base64,${file.toString('base64')}`;
}
/**
 * Equal bytes deflate to about a thousandth of their size, so a profile of 90,000,000 bytes
 * travels in roughly 90 kB.
 */
const profileOf = (bytes: number) =>
  Buffer.concat([Buffer.from('sRGB\0\0'), deflateSync(Buffer.alloc(bytes))]);
/** A frame header after a marker without a length, which could be taken for the way past it to a smaller one. */
const jpegOfTwoSizes = Buffer.concat([
  Buffer.from('ffd8ffd0ffc000110840004000', 'hex'),
  Buffer.alloc(0xffc0 - 9),
  Buffer.from('ffc00011080001000100', 'hex'),
]).toString('base64');
/**
 * The marker for a scan is repeated a thousand times in a file of about 2 kB, which declares a
 * picture of one pixel.
 */
const jpegOfManyScans = Buffer.from(`ffd8ffc00011080001000100${'ffda'.repeat(1000)}`, 'hex').toString(
  'base64',
);
/**
 * The screen is always 1 by 1, while each frame states its own size, low byte first. In the table,
 * "\0@" is 0x4000, or 16,384, and "\0\x10" is 0x1000, or 4,096.
 */
const gif = (frames: string) =>
  `data:image/gif;base64,${Buffer.from(`GIF89a\x01\0\x01\0\0\0\0${frames};`, 'latin1').toString('base64')}`;
/**
 * Padding makes each key 20 characters long, so an entry takes about 25 bytes as JSON and the
 * whole about 2.5 MB.
 */
const manyTimes = Object.fromEntries(
  Array.from({ length: 100_000 }, (_, key) => [`episode-${key}-`.padEnd(20), 1]),
);
/**
 * This is written as text and sent as the body itself, so it has to carry mina's id and secret
 * along with the nested field.
 */
const nested = `{"playerId":"mina","serverId":"secret of mina","ftueChapters":${'['.repeat(20_000)}${']'.repeat(20_000)}}`;

// Each row holds a title, a path with an optional method before it, the body and the expected
// status. A string is a body given as raw text, which allows broken JSON.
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
  ['a picture of 16,000 px', '/game/v2/updateDefaultProfileImageData', { picData: picture({}, 16_000) }, 400],
  [
    'a PNG whose comment hides that it moves',
    '/game/v2/updateDefaultProfileImageData',
    { picData: picture({ tEXt: 'Comment\0IDAT', acTL: '', IDAT: '' }, 4096) },
    400,
  ],
  [
    'a PNG whose colours unpack to 90 MB',
    '/game/v2/updateDefaultProfileImageData',
    { picData: picture({ iCCP: profileOf(90_000_000), IDAT: '' }) },
    400,
  ],
  [
    'a PNG with much before its pixels',
    '/game/v2/updateDefaultProfileImageData',
    { picData: picture({ zTXt: 'x'.repeat(100_001), IDAT: '' }) },
    400,
  ],
  [
    'a PNG that is cut off',
    '/game/v2/updateDefaultProfileImageData',
    { picData: picture({ IDAT: 'x'.repeat(100) }).slice(0, -60) },
    400,
  ],
  [
    'a GIF of 1 px with a frame of 16,384 px',
    '/game/v2/updateDefaultProfileImageData',
    { picData: gif(',\0\0\0\0\0@\0@\0\x02\0') },
    400,
  ],
  [
    'an animation of 4,096 px',
    '/game/v2/updateDefaultProfileImageData',
    { picData: gif(',\0\0\0\0\0\x10\0\x10\0\x02\0'.repeat(2)) },
    400,
  ],
  [
    'a JPEG that hides its size',
    '/game/v2/updateDefaultProfileImageData',
    { picData: `data:image/jpeg;base64,${jpegOfTwoSizes}` },
    400,
  ],
  [
    'a JPEG that takes minutes to draw',
    '/game/v2/updateDefaultProfileImageData',
    { picData: `data:image/jpeg;base64,${jpegOfManyScans}` },
    400,
  ],
  [
    'a stranger’s host for a portrait',
    '/game/v2/updateCustomProfileImageUrl',
    { profilePicUrl: 'https://evil.example/game/pictures/x' },
    400,
  ],
  [
    'a sign-out for a portrait',
    '/game/v2/updateCustomProfileImageUrl',
    { profilePicUrl: '/game/pictures/../../identity/oauth/logout' },
    400,
  ],
  ['data of 100,000 episodes', '/game/v2/userGameDataDump', { times: manyTimes }, 413],
  ['no address for a picture', '/game/v2/updateCustomProfileImageUrl', { profilePicUrl: 'http://' }, 400],
  ['a search given twice', 'GET /engine/v1/searchByStoryTitle?search=a&search=b', {}, 400],
  ['a source file', 'GET /assets/prod/assets/audio/custom/make.ts', {}, 404],
  ['a rehearsal without a path', '/dev/next', { status: 503 }, 400],
])('refuses %s and changes nothing', async (_, path, body, status) => {
  // The watch starts before the request, so that no write can slip past it.
  const writes = watchWrites();
  const answer = await mina.ask(path, body);
  expect(answer.status).toBe(status);
  // Such words would come from a JavaScript TypeError, and show that the request was stopped by
  // accident and not by a check.
  expect(JSON.stringify(answer.body)).not.toMatch(/Cannot read|is not a function/);
  expect(writes()).toEqual([]);
  // A second player is still served, so the refused request has not brought the server down.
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
  // The configuration names the account of the player who asks, and no word of rex's, though both
  // are on the same server.
  expect([mina, rex].map(({ accountId }) => configuration.includes(accountId))).toEqual([true, false]);
});

it('looks for names without reading what the players have uploaded', async () => {
  // 10,000 entries make about 250 kB of JSON, small enough to be accepted but easy to notice if it
  // is parsed again.
  const lastSeen = Object.fromEntries(Object.entries(manyTimes).slice(0, 10_000));
  await rex.ask('PUT /game/v2/updateUserV3', { username: 'Rex' });
  expect((await rex.ask('/game/v2/updateUserLastSeen', { lastSeen })).status).toBe(200);
  // The spy comes after the upload, whose own parsing would otherwise count. It sees the server's
  // calls because both run in one process.
  const read = vi.spyOn(JSON, 'parse');
  onTestFinished(() => read.mockRestore());
  const { body } = await mina.ask('/game/v2/searchUsername', { searchText: 'r', page: 0, pageSize: 25 });
  expect(body.results).toMatchObject([{ username: 'Rex' }]);
  // The longest text parsed during the search stays below 10,000 characters, so rex's upload
  // cannot have been among them.
  expect(Math.max(...read.mock.calls.map(([text]) => text.length))).toBeLessThan(10_000);
});

it('takes no hearts for a free answer', async () => {
  const { entry, content } = sampleEpisodes()[0]!;
  // Only the last step of each branch is searched for a free or passive answer without modifiers.
  // A branch with no steps or no answers gives -1 and adds nothing, and the first match becomes
  // the payment.
  const [payment] = Object.entries(content.branches).flatMap(([nodeId, { steps }]) => {
    const answerId =
      steps
        .at(-1)
        ?.answers?.findIndex(({ type, modifiers }) => /free|passive/.test(type) && !modifiers?.length) ?? -1;
    return answerId < 0 ? [] : { type: 'hearts', episodeUid: entry.id, nodeId, answerId };
  });
  const before = await mina.ask('/game/v2/getBalanceV2', { type: 'hearts' });
  // The payment answers with the balance, so an equal body shows that no hearts were taken.
  expect((await mina.ask('/game/v2/payChoiceCost', payment)).body).toEqual(before.body);
});

it('deletes a replaced picture only for its owner', async () => {
  // The text chunk tells the pictures apart later. A profile that unpacks to 3,000 bytes is
  // accepted here, unlike the one of 90 MB in the table.
  const upload = (player: WirePlayer, tEXt: string) =>
    player.ask('/game/v2/updateDefaultProfileImageData', {
      picData: picture({ iCCP: profileOf(3000), tEXt, IDAT: 'x'.repeat(200_000) }),
    });
  const { avatarUrl } = (await upload(mina, 'first')).body;
  // Rex now shows mina's picture without owning it, so his next upload replaces a portrait that
  // must survive.
  await rex.ask('/game/v2/updateCustomProfileImageUrl', { profilePicUrl: avatarUrl });
  await upload(rex, 'own');
  expect((await rex.ask(`GET ${avatarUrl}`)).body).toContain('first');
  await upload(mina, 'second');
  // Once mina replaces it, her first picture is gone, even for others who knew its address.
  expect((await rex.ask(`GET ${avatarUrl}`)).status).toBe(404);
});

it.each(['mailed codes', 'a password'])('gives a stranger no address whose owner uses %s', async way => {
  const email = `${way.replace(' ', '-')}@example.com`;
  const register = (player: WirePlayer, password: string) =>
    player.ask('/identity/api/register', { username: player.playerId, email, password });
  const signIn = async (player: WirePlayer, password: string) =>
    (await player.ask('/identity/api/authenticate', { username: email, password })).status;
  // The servers outlive each run, so the length of the wording keeps the players apart: olga-12
  // for mailed codes, olga-10 for a password.
  const [owner, stranger] = [
    await wirePlayer(servers, `olga-${way.length}`),
    await wirePlayer(servers, `x-${way.length}`),
  ];
  // The owner comes first in both cases, but only the mailed code has proved the address by the
  // time the stranger registers.
  if (way === 'a password') await register(owner, 'Owner-of-it-1');
  else await owner.proveAddress(servers, email);
  await register(stranger, 'Stranger-1');
  // The owner enters the newest code after the stranger's attempt, so that verifying must not
  // bring the stranger's password into force.
  await owner.ask('/identity/api/verify', { username: email, code: lastCode() });
  // With a password, the owner gets in and the stranger gets 401. With mailed codes, the owner
  // never set a password, so that sign-in gives 401 too, and the stranger's gives 403.
  expect([await signIn(stranger, 'Stranger-1'), await signIn(owner, 'Owner-of-it-1')]).toEqual([
    way === 'a password' ? 401 : 403,
    way === 'a password' ? 200 : 401,
  ]);
});

it.each([
  ['code', '/identity/api/verify', { code: '0' }, 400],
  ['password', '/identity/api/authenticate', { password: 'Wrong-one-1' }, 401],
  ['mail', '/identity/api/resend', {}, 200],
])('takes ten guesses or mails an hour: %s', async (kind, path, guess, status) => {
  // Each case has an address of its own, so guesses at codes do not count against passwords or
  // mails.
  const username = `${kind}@example.com`;
  await mina.ask('/identity/api/register', { username, email: username, password: 'Right-one-1' });
  const answers = [];
  for (let attempt = 0; attempt < 11; attempt++) {
    answers.push((await rex.ask(path, { username, ...guess })).status);
  }
  // Nine ordinary answers are required, and a refusal at the eleventh. The tenth is not compared,
  // so the limit may fall on either side of it.
  expect(answers.slice(0, 9)).toEqual(Array(9).fill(status));
  expect(answers.at(-1)).toBe(429);
});

it('mails codes to no more than fifty strangers an hour', async () => {
  // A separate server starts with an unused allowance, and keeps the fifty mails of this test from
  // using up that of the others.
  const own = await startServices({ state: 'memory' });
  onTestFinished(() => own.stop());
  const player = await wirePlayer(own, 'mina');
  const statuses = [];
  for (let count = 0; count < 51; count++) {
    const email = `stranger-${count}@example.com`;
    statuses.push((await player.ask('/engine/v1/registerEmail', { email })).status);
  }
  // Each address is new, so a limit per address would not stop the 51st request. Only a count over
  // all of them does.
  expect(statuses).toEqual([...Array(50).fill(200), 429]);
});

it('shows nobody under the name that they gave their account', async () => {
  const [email, password] = ['nameless@example.com', 'First-one-1'];
  const nameless = await wirePlayer(servers, 'nameless');
  await nameless.ask('/identity/api/register', { username: 'Rex', email, password });
  await nameless.ask('/identity/api/verify', { username: email, code: lastCode() });
  await nameless.ask('/identity/api/authenticate', { username: email, password });
  const player = await LivePlayer.connect(servers.address, nameless);
  await player.join();
  // The name is read before the socket closes, since leaving could take the room away.
  const inRoom = servers.rooms.of('nameless')?.host?.username;
  player.socket.disconnect();
  const { username } = (await rex.ask('/game/v2/getPlayerProfile', { profilePlayerId: 'nameless' })).body;
  const inChat = chatUser(servers.state, nameless.accountId).name;
  // Room and chat fall back to "Reader", and the profile gives an empty name. None of them shows
  // the "Rex" from the registration.
  expect([inRoom, inChat, username]).toEqual(['Reader', 'Reader', '']);
});

it('lets a phone ring once for a like and for a room, however often it is repeated', async () => {
  // The outbox also holds mails and messages to others, so only pushes to mina are counted.
  const rings = () =>
    servers.rehearsal.outbox.filter(({ kind, playerId }) => kind === 'push' && playerId === 'mina');
  const { storyId: story_id } = sampleEpisodes()[0]!;
  const comment = { story_id, branch: 'intro', message: 'That ending!' };
  const { id: message_id } = (await mina.ask('/game/v4/postStoryMessage', comment)).body;
  // Each asks the other, so that the request is mutual before the invitation to the room.
  for (const [one, other] of [[mina, rex] as const, [rex, mina] as const])
    await one.ask('/game/v2/createFriendRequest', { friendPlayerId: other.playerId });
  const host = await LivePlayer.connect(servers.address, rex);
  onTestFinished(() => void host.socket.disconnect());
  const invitation = { multiplayerId: await host.join(), friendPlayerId: 'mina' };
  // Taking the star back each time makes the next like a new one, and the invitation is answered
  // with 200 each time, though only the first may ring.
  for (let time = 0; time < 3; time++) {
    await rex.ask('/game/v4/starStoryMessage', { message_id });
    await rex.ask('/game/v4/removeMessageStar', { message_id });
    expect((await host.post('/inviteToGroup', invitation)).status).toBe(200);
  }
  // An array must match in length too, so exactly two pushes are allowed: the like first, then the
  // room.
  expect(rings()).toMatchObject([{ typeAlias: 'likes' }, { typeAlias: 'live_events' }]);
});

it('signs everybody else out at a password reset', async () => {
  const [username, password] = ['pia@example.com', 'First-one-1'];
  const pia = await wirePlayer(servers, 'pia');
  await pia.ask('/identity/api/register', { username, email: username, password });
  await pia.ask('/identity/api/verify', { username, code: lastCode() });
  const thief = await wirePlayer(servers, 'thief');
  // This gives the status of the profile request and the main account's player. Authenticating
  // first makes the server decide anew whose account the player belongs to.
  const standing = async (player: WirePlayer) => {
    await player.ask('PUT /game/v2/authenticate');
    const { status } = await player.ask('GET /identity/oauth/profile');
    return [status, (await player.ask('/game/v2/getMainAccountPlayerId')).body.mainAccountPlayerId];
  };
  // Both sign in with pia's password, so the second device truly shares the account before the
  // reset.
  for (const player of [pia, thief]) await player.ask('/identity/api/authenticate', { username, password });
  expect(await standing(thief)).toEqual([200, 'pia']);
  const { token } = (await thief.ask('/group-chat/api/getToken')).body;
  const chat = io(servers.address, { path: CHAT_SOCKET_PATH, auth: { token } });
  const inRoom = await LivePlayer.connect(servers.address, thief);
  onTestFinished(() => void [chat, inRoom.socket].map(socket => socket.disconnect()));
  await inRoom.join();
  // The chat connects in the background, so the state is polled. The room must already carry pia's
  // account, or its closing later would prove nothing.
  await expect
    .poll(() => [chat.connected, servers.rooms.of('thief')?.host?.norvanId])
    .toEqual([true, pia.accountId]);
  await pia.ask('PUT /game/v2/authenticate');
  // Pia holds a room as well, to show that the reset spares the player who asks for it.
  const hosting = await LivePlayer.connect(servers.address, pia);
  onTestFinished(() => void hosting.socket.disconnect());
  await hosting.join();

  await pia.ask('/identity/api/reset', { username });
  const newPassword = 'Second-one-2';
  const reset = { username, verificationCode: lastCode(), newPassword };
  expect((await pia.ask('/identity/api/resetConfirm', reset)).status).toBe(200);
  // The sockets are closed from the server's side, which may reach the client after the answer to
  // the reset, hence the polling.
  await expect.poll(() => [chat.connected, servers.rooms.of('thief')]).toEqual([false, undefined]);
  expect([hosting.socket.connected, servers.rooms.of('pia')?.hostId]).toEqual([true, 'pia']);
  // The other device loses the profile with 401, and its main account no longer points to pia.
  expect(await standing(thief)).toEqual([401, expect.not.stringMatching('pia')]);
  // Pia signs in with the new password before her standing is checked, which also shows that the
  // new password works.
  await pia.ask('/identity/api/authenticate', { username, password: newPassword });
  expect(await standing(pia)).toEqual([200, 'pia']);
});

/**
 * The sign-out rows vary these headers one at a time: it needs both the referer of the app and a
 * navigation to give 303.
 */
const fromApp = { host: 'localhost:4000', referer: 'http://localhost:4000/#showcase' };
it.each([
  ['GET', '/dev/outbox', {}, 200],
  ['GET', '/dev/outbox', { host: 'evil.example' }, 403],
  ['GET', '/%64ev/outbox', { host: 'localhost.evil.example' }, 403],
  ['POST', '/dev/reset', { host: 'player2.localhost:4000', origin: 'http://player2.localhost:4000' }, 200],
  ['POST', '/dev/next', { origin: 'https://evil.example' }, 403],
  ['PUT', '/configuration/flags/x', { origin: 'http://localhost:1' }, 403],
  ['POST', '/identity/api/reset', { host: 'evil.example' }, 403],
  ['GET', '/identity/oauth/logout', { ...fromApp, 'sec-fetch-mode': 'no-cors' }, 403],
  ['GET', '/identity/oauth/logout', { host: fromApp.host, 'sec-fetch-mode': 'navigate' }, 403],
  ['GET', '/identity/oauth/logout', { ...fromApp, 'sec-fetch-mode': 'navigate' }, 303],
  ['POST', '/recommender-server/v1/contentFlagging/reportBook', { origin: 'https://evil.example' }, 403],
])('answers %s %s with the headers %j with %i, never in a frame', async (method, path, headers, status) => {
  // Node's own request sends the host and fetch headers as given and does not follow redirects, so
  // the 303 can be seen as such.
  const [response] = await once(request(servers.address + path, { method, headers }).end(), 'response');
  // The body is not needed, but it must be drained, or the connection would stay occupied.
  response.resume();
  expect(response.statusCode).toBe(status);
  expect(response.headers['content-security-policy']).toContain('frame-ancestors');
});

it('logs requests without secrets, and cuts long ones', async () => {
  // The values sit at the top, inside a list, in an address and, below, in the query, so hiding
  // only top-level fields of the body would not be enough.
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
  // The log entry may be written after the answer has arrived, so the test waits until it can be
  // found.
  const logged = JSON.stringify(
    await vi.waitUntil(() => servers.rehearsal.requests.find(({ path }) => path === '/errors/reports')),
  );
  // "secret of" begins the secret with which the test players identify themselves, so that must be
  // missing as well.
  expect(logged).not.toMatch(/hush|secret of/);
  // errorCode stays readable although verificationCode is hidden, so a field is not dropped just
  // for ending in "Code".
  expect(logged).toContain('shown');
  // The text alone has a million characters, so a log under 3,000 shows that it was cut.
  expect(logged.length).toBeLessThan(3000);
});
