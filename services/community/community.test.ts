/*
 * Checks the sample community both from inside, by reading tables and acting through `community`,
 * and from outside, as players who send requests. Most tests share one set of servers with its
 * state in memory, started once and stopped at the end. What one test writes therefore stays for
 * the next, and each test that needs a player wires one under an id of its own. The test about
 * filling starts its own servers twice on a temporary directory, because it needs state that
 * outlives a stop.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it, onTestFinished } from 'vitest';
import { nameKey } from '../../contracts/game-server/player-name';
import { gameDataOf, playersOf } from '../game-server/players';
import { DAY } from '../plumbing/durations';
import { type RunningServices, startServices } from '../plumbing/start';
import { sampleLibrary } from '../sample-library';
import { wirePlayer } from '../testing/wire-player';
import type { Community } from './community';
import { administrator, authorOf, everybody, regulars } from './people';

let servers: RunningServices;
let community: Community;
const { id: bookId, author } = sampleLibrary()[0]!.record;

beforeAll(async () => {
  servers = await startServices({ state: 'memory', community: true });
  community = servers.community as Community;
});
afterAll(() => servers.stop());

it('makes players with names of their own, levels and a past', () => {
  const players = everybody.map(({ playerId }) => playersOf(servers.state).get(playerId));
  // Compares keys, not names as written, so two names that share a key count as one and leave the
  // set too small.
  expect(new Set(players.map(player => nameKey(player?.name ?? ''))).size).toBe(everybody.length);
  for (const player of players) {
    expect(gameDataOf(servers.state).get(player!.playerId)?.playerLevel?.playerLevel).toBeGreaterThan(0);
    expect(Date.parse(player?.createdAt ?? '')).toBeLessThan(Date.now() - 100 * DAY);
  }
  // The route is looked up by its pattern, so `:book` stays in the path and the value goes into
  // `params`.
  const { data } = community
    .as(regulars.amara)
    .engine('GET /v2/threads/book/:book/episodes', undefined, { params: { book: bookId } });
  expect(data.completedEpisodes).not.toEqual([]);
});

it('fills a database once', async () => {
  const state = mkdtempSync(join(tmpdir(), 'norvan-'));
  // Registered before the servers start, so the directory goes even if a start or an expectation
  // fails.
  onTestFinished(() => rmSync(state, { recursive: true }));
  const first = await startServices({ state, community: true });
  // A change made after the filling serves as the marker: a second filling that set up Kofi anew
  // would not leave him this name.
  first.community?.as(regulars.kofi).game('PUT /updateUserV3', { username: 'Renamed' });
  await first.stop();
  const second = await startServices({ state, community: true });
  // Read while the servers run but checked after they stop, so a failed expectation leaves nothing
  // running.
  const kofi = playersOf(second.state).get(regulars.kofi.playerId);
  await second.stop();
  expect(kofi?.name).toBe('Renamed');
});

it('answers a sample author’s public profile with a name and a picture that loads', async () => {
  const { ask } = await wirePlayer(servers, 'mina');
  const { user } = (await ask(`GET /engine/v1/users/${author.id}/publicprofile`)).body;
  expect(user.username).toBe(author.name);
  expect((await ask(`GET ${user.image.imageUrl}`)).headers.get('content-type')).toBe('image/webp');
});

it('presents no book as news that the reader has begun', async () => {
  const { ask } = await wirePlayer(servers, 'begun');
  const books = async () =>
    (await ask('/game/v2/getEventScreens')).body.filter(({ type }: { type: string }) => type === 'episode');
  const [news] = await books();
  await ask('/game/v2/updateUserLastSeen', { lastSeen: { [news.data.episode]: 1 } });
  // An empty list needs more than the begun book's absence: no other news of type 'episode' may
  // take its place.
  expect(await books()).toEqual([]);
});

it('tells who follows an author of a book that they haven’t begun', async () => {
  const { ask } = await wirePlayer(servers, 'follower');
  // Needs an author with at least two books in the library: one to begin and one to be told about.
  const [read, unread] = sampleLibrary().filter(({ record }) => record.author.id === author.id);
  await ask('/game/v2/updateUserLastSeen', { lastSeen: { [read!.episodes[0]!.entry.id]: 1 } });
  await ask('/game/v2/subscribeToCreator', { creatorId: author.id });
  const { messageData } = (await ask('/game/v2/getMessageCenterData', { page: 0, pageSize: 9 })).body;
  // `toMatchObject` also compares the length of arrays, so the begun book must not bring a second
  // message.
  expect(messageData).toMatchObject([{ bookId: unread!.record.id }]);
});

it('offers a reader the author whom they have read last, and nobody once they follow them', async () => {
  const { ask } = await wirePlayer(servers, 'fan');
  const { record, episodes } = sampleLibrary().at(-1)!;
  const playerHistory = { last_story: episodes[0]!.entry.id, last_story_finished: '' };
  await ask('/game/v2/updateUserPlayerHistory', { playerHistory });
  // A function, because the screens must be fetched again after the reader follows the author.
  const creators = async () =>
    (await ask('/game/v2/getEventScreens')).body.filter(({ type }: { type: string }) => type === 'creator');
  const creatorId = record.author.id;
  expect(await creators()).toMatchObject([{ data: { follow_creator: creatorId } }]);
  await ask('/game/v2/subscribeToCreator', { creatorId });
  expect(await creators()).toEqual([]);
});

it('lets a newcomer sign in as an author, who goes on acting without pushing the newcomer out', async () => {
  const ines = authorOf(bookId);
  const newcomer = await wirePlayer(servers, 'newcomer');
  const { body } = await newcomer.proveAddress(servers, ines.email as string);
  expect(body).toMatchObject({ user: { id: author.id }, appApiResponse: { creator: true } });

  const heard: unknown[] = [];
  // Listens before any of the requests below, so that `heard` would also catch those that should
  // stay unheard.
  community.onRequest('/updateUserHashtags', ({ call }) => heard.push(call.body));
  community.as(ines).game('/updateUserHashtags', { hashtags: ['fog'] });
  // Nor by an act that is refused inside a transaction that goes on.
  const refused = () => community.as(ines).game('/updateUserHashtags');
  // `toThrow` catches the refusal inside the transaction, which then commits. The account's active
  // player must already be put back by then, or the newcomer's next request would find Ines's
  // player active.
  servers.state.transaction(() => expect(refused).toThrow());
  expect(JSON.stringify((await newcomer.ask('/game/v2/getUserHashtags')).body)).toContain('fog');
  await newcomer.ask('/game/v2/updateUserHashtags', { hashtags: 'refused' });
  await newcomer.ask('/game/v2/updateUserHashtags', { hashtags: ['space'] });
  // Exactly one entry: 'fog' was an act of the community, which doesn't pass through `overhear`,
  // and the plain string was refused. Only the newcomer's accepted request counts.
  expect(heard).toMatchObject([{ hashtags: ['space'] }]);
});

it('lets nobody be a sample player by knowing the id', async () => {
  const impostor = await wirePlayer(servers, administrator.playerId);
  // The id is only half of what `credentialsOf` sends for a sample person; the other half is a
  // `serverId` signed with the database's own state.
  expect((await impostor.ask('PUT /game/v2/authenticate')).status).toBe(401);
});
