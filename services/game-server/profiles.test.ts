/*
 * Tests profiles, friendships, names, searches, bans and memes against running services. One
 * server with its state in memory and a ready-made community serves all the tests, so what one
 * test stores is there for the next. Most requests go over the wire and yield a status; those made
 * through community.as call a path as a given person and throw when refused.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { LANTERN_PRESS } from '../community/friends';
import { administrator, authors, moderator } from '../community/people';
import { type RunningServices, startServices } from '../plumbing/start';
import { type WirePlayer, wirePlayer } from '../testing/wire-player';

let servers: RunningServices;
/**
 * Gives each player a credential of its own, so that no test meets the friends, blocks or memes of
 * another.
 */
let players = 0;

beforeAll(async () => {
  servers = await startServices({ state: 'memory', community: true });
});
afterAll(() => servers.stop());

/**
 * Signs in a new player and puts the game server's prefix before each path, so that tests name the
 * bare endpoint.
 */
async function newPlayer() {
  const { playerId, ask } = await wirePlayer(servers, `player-${++players}`);
  return { playerId, ask: (path: string, body = {}) => ask(`/game/v2/${path}`, body) };
}

// Each row holds steps, the status of the last one and the friendship as "a" then sees it. A step
// is the sender's letter and the endpoint: "b rejectRequest" is sent by b and aimed at a.
test.each([
  ['a createFriendRequest', 200, 'waitingForThem'],
  ['a createFriendRequest, b createFriendRequest', 200, 'friends'],
  ['b createFriendRequest, a acceptRequest', 200, 'friends'],
  ['a createFriendRequest, a acceptRequest', 409, 'waitingForThem'],
  ['a createFriendRequest, a cancelFriendRequest, b acceptRequest', 409, 'notFriends'],
  ['a createFriendRequest, b rejectRequest', 200, 'notFriends'],
  ['a addFriend, b removeFriend', 200, 'notFriends'],
  ['a addFriend, b blockUser, a createFriendRequest', 403, 'notFriends'],
  ['b createFriendRequest, a blockUser, b addFriend', 403, 'notFriends'],
])('%s', async (steps, lastStatus, friendship) => {
  const [a, b] = [await newPlayer(), await newPlayer()];
  let status = 0;
  for (const step of steps.split(', ')) {
    const [sender, { playerId }] = step.startsWith('a') ? [a, b] : [b, a];
    // Friend requests and blocks name the other player in different fields; sending both lets one
    // body serve every step. The parentheses let the pattern assign to the outer status.
    ({ status } = await sender.ask(step.slice(2), { friendPlayerId: playerId, blockedPlayerId: playerId }));
  }
  // Asked by a alone, which is why a's own unanswered request reads waitingForThem.
  const { body } = await a.ask('getPlayerProfile', { profilePlayerId: b.playerId });
  expect([status, body.friendshipStatus]).toEqual([lastStatus, friendship]);
});

test('nobody befriends themselves or an unknown player', async () => {
  const { ask, playerId } = await newPlayer();
  expect((await ask('createFriendRequest', { friendPlayerId: playerId })).status).toBe(400);
  expect((await ask('addFriend', { friendPlayerId: 'nobody' })).status).toBe(404);
});

test('of two players who choose one name the first gets it, and nobody one that deceives', async () => {
  const [first, second] = [await wirePlayer(servers, 'first'), await wirePlayer(servers, 'second')];
  // Returns the name in force after the request. A refused name shows up as the old one, not as an
  // error status.
  const rename = async ({ ask }: WirePlayer, username: string) =>
    (await ask('PUT /game/v2/updateUserV3', { username })).body.username;
  expect(await rename(second, 'Ottoline')).toBe('Ottoline');
  expect(await rename(first, 'Mary-Ann')).toBe('Mary-Ann');
  // A non-breaking hyphen and capitals look too much like the first player's name to count as
  // another.
  expect(await rename(second, 'MARY\u2011ANN')).toBe('Ottoline');
  // A zero-width space and a Hangul filler would show as an empty name.
  expect(await rename(second, '\u200b\u3164')).toBe('Ottoline');
  expect(await rename(second, 'Norvan Support')).toBe('Ottoline');
  // Players may change the case of their own name: it doesn't clash with itself.
  expect(await rename(first, 'Mary-ann')).toBe('Mary-ann');
  // The right-to-left override would make this read as "Mary-ann" on a screen. It is removed, and
  // the harmless rest is accepted.
  expect(await rename(second, '\u202enna-yraM')).toBe('nna-yraM');
  const check = { username: 'Mary-A\u200bnn', suggestNames: false };
  expect((await second.ask('/game/v2/checkUsername', check)).body.userExists).toBe(true);
});

test('suggestions change, and searches page by rows', async () => {
  const { ask } = await newPlayer();
  const suggest = async () => (await ask('listSuggestedFriendsV2')).body.suggestedFriends;
  expect(await suggest()).not.toEqual(await suggest());
  const search = async (page: number) =>
    (await ask('searchUsernameV2', { searchText: 'mar', page, pageSize: 3, count: true })).body.results;
  // The page is an offset in rows: page 0 holds rows 0 to 2 and page 2 starts at row 2, the last
  // of these. Were it a page number, page 2 would start at row 6.
  expect((await search(2))[0]).toBe((await search(0))[2]);
  const { results } = (await ask('searchCreatorName', { searchText: 'press', page: 0, pageSize: 25 })).body;
  expect(results).toEqual([{ creatorId: LANTERN_PRESS.authorId, username: LANTERN_PRESS.username }]);
});

test('only the owner learns how many hearts a patron gave, and nobody who the unnamed ones are', async () => {
  const owner = { profilePlayerId: authors[0]!.playerId };
  const { body } = await (await newPlayer()).ask('getPatronsListForProfile', owner);
  expect(body.allowRanks).toBe(false);
  // This also proves that the list isn't empty, without which the check of every rank below would
  // pass for nothing.
  expect(body.patronsList).toContainEqual(
    expect.objectContaining({ anonymous: true, player_id: '', rank: 0 }),
  );
  // The same request as the profile's owner, who needs no key to see the ranks.
  const own = servers.community!.as(authors[0]!).game('/getPatronsListForProfile', owner);
  expect(own.allowRanks && own.patronsList.every(({ rank }) => rank > 0)).toBe(true);
});

test("bans need the administrator's key, the chat ban a moderator", async () => {
  const stranger = await newPlayer();
  // The key is wrong on purpose, so that even the administrator is refused below.
  const ban = { profilePlayerId: authors[1]!.playerId, value: true, adminKey: 'guessed' };
  // Taken off its object, the method would lose its this.
  const as = servers.community!.as.bind(servers.community);
  expect((await stranger.ask('toggleGlobalGroupChatBan', ban)).status).toBe(403);
  expect(() => as(moderator).game('/toggleGlobalStreamsBan', ban)).toThrow();
  expect(() => as(administrator).game('/toggleGlobalStreamsBan', ban)).toThrow();
  as(moderator).game('/toggleGlobalGroupChatBan', ban);
  // The refused bans on streams must have left no trace, while the chat ban shows. Only viewers
  // with a role get these fields as numbers.
  expect(as(moderator).game('/getPlayerProfile', ban)).toMatchObject({
    hasGroupChatBlock: 1,
    hasStreamsBlock: 0,
  });
});

test('a meme needs a real picture, and only its owner sees or deletes it', async () => {
  const [owner, other] = [await newPlayer(), await newPlayer()];
  const meme = (base64: string) => ({
    memeData: {
      id: 'vs',
      backgroundImage: '',
      foregroundImage: '',
      objects: [],
      previewImage: `data:image/jpeg;base64,${base64}`,
    },
  });
  // The label image/jpeg and valid base64 are not enough; the content is checked too.
  expect((await owner.ask('addUserMeme', meme('AAAA'))).status).toBe(400);
  await owner.ask('addUserMeme', meme('/9j/wAARCAABAAE='));
  const [{ uid: memeUid }] = (await owner.ask('getUserMemes')).body.memes;
  expect((await other.ask('getUserMemes')).body.memes).toEqual([]);
  // Another's meme is answered like one that doesn't exist, and it must still be there for its
  // owner to delete.
  expect((await other.ask('deleteMeme', { memeUid })).status).toBe(404);
  expect((await owner.ask('deleteMeme', { memeUid })).body).toBe('success');
});
