import { afterAll, beforeAll, expect, it } from 'vitest';
import type { CommentBoardEntry, CommentsApi } from '../../contracts/comments';
import { authors, moderator } from '../community/people';
import { LivePlayer } from '../live/testing/live-player';
import { type RunningServices, startServices } from '../plumbing/start';
import { type WirePlayer, wirePlayer } from '../testing/wire-player';
import { commentBansOf } from './messages';

let servers: RunningServices;
let players = 0;
/** An episode on which the sample community has written nothing. */
const thread = { story_id: 7103, branch: 'intro' };
const author = authors[0]!;

const newPlayer = () => wirePlayer(servers, `player-${++players}`);
const post = (player: WirePlayer, fields = {}, path = '/postStoryMessage') =>
  player.ask(`/game/v4${path}`, { ...thread, message: 'Hello', ...fields });
const list = async (player: WirePlayer, sort = 'new') =>
  (await player.ask('/game/v4/getStoryMessages', { ...thread, sort, page: 0, pageSize: 10 })).body;

beforeAll(async () => {
  servers = await startServices({ state: 'memory', community: true });
});
afterAll(() => servers.stop());

const ban = ({ playerId }: WirePlayer) => commentBansOf(servers.state).set(playerId, true);
const blockByAuthor = ({ playerId }: WirePlayer) =>
  servers.community!.as(author).game('/blockUser', { blockedPlayerId: playerId });

/** Elsewhere, so that the thread stays as it is. */
const writeTwenty = (player: WirePlayer) =>
  Promise.all(Array.from({ length: 20 }, () => post(player, { story_id: 7101 })));

it.each<[string, object, string?, ((player: WirePlayer) => unknown)?]>([
  ['a blank text', { message: ' \n' }],
  ['476 characters', { message: 'a'.repeat(476) }],
  ['an unknown episode', { story_id: 1 }],
  ['an unknown branch', { branch: 'nowhere' }],
  ['an unknown parent', { parent_id: 999_999 }, '/postStoryReply'],
  ['a parent in another thread', { parent_id: 1 }, '/postStoryReply'],
  ['a banned player', {}, undefined, ban],
  ['a player whom the author has blocked', {}, undefined, blockByAuthor],
  ['the 21st comment within a minute', {}, undefined, writeTwenty],
])('refuses %s in words for the reader', async (_case, fields, path, prepare) => {
  const player = await newPlayer();
  await prepare?.(player);
  const before = (await list(player)).messageCount;
  const { status, body } = await post(player, fields, path);
  expect([status >= 400, body.showMessage, (await list(player)).messageCount]).toEqual([true, true, before]);
});

it('takes a repeated post once', async () => {
  const player = await newPlayer();
  const first = await post(player, { timestamp: 1 });
  expect((await post(player, { timestamp: 1 })).body).toEqual(first.body);
  expect((await post(player, { timestamp: 2 })).body).not.toEqual(first.body);
});

it('takes one star a player, and a delete from the writer alone', async () => {
  const [writer, reader] = [await newPlayer(), await newPlayer()];
  const { id } = (await post(writer, { username: 'Somebody else', score: 99 })).body;
  await post(reader);
  await post(reader, { parent_id: id }, '/postStoryReply');
  for (const _ of [1, 2]) await reader.ask('/game/v4/starStoryMessage', { message_id: id });
  expect((await reader.ask('/game/v4/deleteStoryMessage', { messageId: id })).status).toBe(403);
  await writer.ask('/game/v4/deleteStoryMessage', { messageId: id });
  const { messages, stars } = await list(reader, 'hot');
  expect(messages[0]).toMatchObject({
    id,
    score: 1,
    replies: 1,
    deleted: true,
    message: '',
    username: 'Reader',
  });
  expect(stars).toEqual([{ message_id: id }]);
});

it('hides for the third different reporter until a moderator looks, and deletes for the author', async () => {
  const [one, two, three] = [await newPlayer(), await newPlayer(), await newPlayer()];
  const commentId = (await post(one)).body.id;
  const outcomes = [];
  for (const player of [one, two, two, three]) {
    outcomes.push((await player.ask('/game/v2/reportStoryComment', { commentId })).body.softDelete);
  }
  expect(outcomes).toEqual([false, false, false, true]);
  const shown = async () =>
    (await list(one)).messages.find(({ id }: { id: number }) => id === commentId).message;
  expect(await shown()).toBe('');
  const look = servers.community!.as(moderator).server<CommentsApi>('/game/v4');
  look('/getStoryMessages', { ...thread, sort: 'new', page: 0, pageSize: 10 });
  expect(await shown()).toBe('Hello');
  const second = { commentId: (await post(one)).body.id };
  expect(servers.community!.as(author).game('/reportStoryComment', second).softDelete).toBe(true);
});

it('opens the comments of a choice to whom a live room has taken there', async () => {
  const player = await newPlayer();
  const phone = await LivePlayer.connect(servers.address, player);
  await phone.join(0, { storyId: thread.story_id });
  const board = async () =>
    (await player.ask('/game/v4/getCommentBoardData', thread)).body.commentBoardData as CommentBoardEntry[];
  const { branch } = (await board()).at(-1)!;
  await phone.ask('addDecisionPoint', { branch });
  phone.socket.close();
  expect((await board()).filter(({ hasUserRead }) => hasUserRead)).toMatchObject([{ branch }]);
});

it('knows a creator on a second device: their own rows, and what they have not read', async () => {
  const device = await newPlayer();
  await device.proveAddress(servers, author.email!);
  await device.ask('PUT /game/v2/authenticate');
  const { id } = (await post(await newPlayer())).body;
  await post(device);
  expect((await list(device)).messages[0]).toMatchObject({ player_id: device.playerId, creator: true });
  const unread = async () => (await device.ask('/game/v2/getCreatorUnreadCommentIds')).body.commentIds;
  expect(await unread()).toContain(id);
  await device.ask('/game/v2/markCreatorCommentRead', { commentIds: [id] });
  expect(await unread()).not.toContain(id);
});

it('takes one report of a running stream from a player, and none of what does not exist', async () => {
  const host = await LivePlayer.connect(servers.address);
  const multiplayerId = await host.join();
  const player = await newPlayer();
  const report = (path: string, fields = {}) =>
    player.ask(`/live/v5${path}`, { multiplayerId, reason: 'spam', ...fields });
  expect((await report('/reportLivestream')).body.success).toBe(true);
  expect((await report('/reportLivestream')).body.success).toBe(false);
  expect((await report('/reportLivestream', { multiplayerId: 999_999 })).status).toBe(404);
  expect((await report('/reportLivestreamMessage', { messageId: 'never-written' })).status).toBe(404);
  host.socket.close();
});
