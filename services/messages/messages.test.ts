/*
 * Plays several players against one running server and checks what its message center then tells
 * them about likes, replies, followers, releases, mail and comments. The server keeps its state in
 * memory and comes with a sample community. The tests share it, so they make new players instead
 * of cleaning up, and leave the sample author to the last one.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { authors } from '../community/people';
import { type RunningServices, startServices } from '../plumbing/start';
import { type WirePlayer, wirePlayer } from '../testing/wire-player';
import { fileActivity } from './activity';

const THREAD = { story_id: 7101, branch: 'intro' };

let services: RunningServices;
/**
 * Counts up across the tests, so that no two players of this server get the same name.
 */
let players = 0;
beforeAll(async () => {
  services = await startServices({ state: 'memory', community: true });
});
afterAll(() => services.stop());

const newPlayer = () => wirePlayer(services, `player-${++players}`);
/**
 * Gives the body alone, whatever the status, so a refusal shows up as its `message`.
 */
const game = async (player: WirePlayer, path: string, body = {}) =>
  (await player.ask(`/game/v2${path}`, body)).body;
/**
 * Fields in `body` win over the thread and the default text.
 */
const write = async (player: WirePlayer, path: string, body = {}) =>
  (await player.ask(`/game/v4${path}`, { ...THREAD, message: 'Hello', ...body })).body.id as number;
const feedOf = async (player: WirePlayer) =>
  (await game(player, '/getMessageCenterData', { page: 0, pageSize: 20 })).messageData;

test('likes are one item without the reader, the blocked and those who took theirs back', async () => {
  const [ann, ben, cat, dan] = [await newPlayer(), await newPlayer(), await newPlayer(), await newPlayer()];
  await write(ann, '/postStoryMessage');
  const message_id = await write(ann, '/postStoryMessage');
  for (const player of [ann, ben, cat, dan]) await write(player, '/starStoryMessage', { message_id });
  await write(cat, '/removeMessageStar', { message_id });
  await write(ann, '/postStoryReply', { parent_id: message_id });
  await write(dan, '/postStoryReply', { parent_id: message_id });
  // Dan's like and reply are already there, so the block has to hide them afterwards.
  await game(ann, '/blockUser', { blockedPlayerId: dan.playerId });
  // Arrays must match in length too: Ann's own like, Cat's withdrawn one and Dan's are gone, and
  // neither reply adds an item.
  expect(await feedOf(ann)).toMatchObject([{ commentId: message_id, users: [{ playerId: ben.playerId }] }]);

  const replyId = await write(ben, '/postStoryReply', { parent_id: message_id });
  const countAbove = async (id: number) =>
    (await game(ann, '/getMessageCenterQueueCount', { id })).queueCount;
  expect(await countAbove(0)).toBe(2);
  await game(ann, '/markActivityNotificationsAsSeen');
  // The bound is exclusive: nothing counts above the reply's own id.
  expect([await countAbove(0), await countAbove(replyId)]).toEqual([1, 0]);

  await game(ann, '/dismissMessageCenterLike', { type: 'comment', id: message_id });
  // A like that comes after the dismissal must not bring the item back.
  await write(cat, '/starStoryMessage', { message_id });
  expect(await feedOf(ann)).toMatchObject([{ type: 'reply', replyId }]);
});

test('followers and releases gather until they are seen', async () => {
  const [ann, ben, cat, dan] = [await newPlayer(), await newPlayer(), await newPlayer(), await newPlayer()];
  const follow = (player: WirePlayer) => game(player, '/subscribeToCreator', { creatorId: ann.authorId });
  const { state } = services;
  const release = { type: 'fav_book_release', bookId: 'book', newEpisodes: 1 } as const;
  await follow(ben);
  await follow(cat);
  // Splits the followers: Ben and Cat stay one item, and Dan starts another.
  await game(ann, '/markActivityNotificationsAsSeen');
  await follow(dan);
  for (const news of [release, release]) state.transaction(() => fileActivity(state, ann.playerId, news));
  // Newest first: two releases of one episode add up to 2, then Dan, then the earlier pair. An
  // empty object matches any user, so only the numbers of users count.
  expect(await feedOf(ann)).toMatchObject([{ newEpisodes: 2 }, { users: [{}] }, { users: [{}, {}] }]);
});

test('a mail pays once, to its owner, and a sticky one counts until it is seen', async () => {
  const [ann, ben] = [await newPlayer(), await newPlayer()];
  const { systemMail } = await game(ann, '/getUserMail');
  const { id } = systemMail.find(({ message }: { message: { type: string } }) => message.type === 'reward');
  const claims = [];
  // Ben tries first, which shows that a stranger's attempt doesn't use up the mail.
  for (const player of [ben, ann, ann]) claims.push(await game(player, '/redeemRewardMailV2', { id }));
  expect(claims).toEqual([
    { message: 'There is no such mail' },
    { hearts: 140 },
    { message: 'already redeemed' },
  ]);

  await game(ann, '/dailyRewardReceivedV2');
  // `game` would put its prefix before the method, so this goes through `ask`.
  await ann.ask('PUT /game/v2/authenticate');
  // Two calls with a sign-in between them end only 5 above the mail's 140.
  expect(await game(ann, '/dailyRewardReceivedV2')).toEqual({ hearts: 145 });
  const countFrom = async (lastSystemMessageId: number) =>
    (await game(ann, '/getUserMailCount', { lastSystemMessageId })).activeSystemMailCount;
  expect([await countFrom(0), await countFrom(id)]).toEqual([3, 2]);
});

test('the first author has a long feed, a long chain and comments; a reader has no comments', async () => {
  const { game: ask } = services.community!.as(authors[0]!);
  const { messageData, totalLength } = ask('/getMessageCenterData', { page: 0, pageSize: 50 });
  expect(totalLength).toBeGreaterThan(40);
  // Items other than replies give an empty list, which `flatMap` drops.
  const chains = messageData.flatMap(item =>
    item.type === 'reply' ? ask('/getReplyChain', { replyId: item.replyId }).replyChain : [],
  );
  let chain = chains.find(({ canContinue }) => canContinue)!;
  const lengths = [chain.replies.length];
  while (chain.canContinue) {
    // The first reply of each part leads to the next part, until one can't continue: 10, 10, then
    // 5.
    chain = ask('/getReplyChain', { replyId: chain.replies[0]!.id }).replyChain;
    lengths.push(chain.replies.length);
  }
  expect(lengths).toEqual([10, 10, 5]);
  expect(ask('/getCreatorMCData', { pageSize: 30 }).totalLength).toBeGreaterThan(30);
  expect((await game(await newPlayer(), '/getCreatorMCData', { pageSize: 30 })).writerMCData).toEqual([]);
});
