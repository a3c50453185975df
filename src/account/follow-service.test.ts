/*
 * Tests following and unfollowing against a server stub that answers with a given row of statuses.
 * setUp starts with creator 7 followed and 3 as the player's own id, and records each call of the
 * watcher in seen. Many tests look at the state twice, before and after the answer, because the
 * list changes at once and is corrected later.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FollowService } from './follow-service';

/**
 * Stands in for the player's list. Adding goes through a Set, so entering a creator again, as
 * happens when a change settles, leaves no duplicate.
 */
class List {
  creatorSubscriptions: number[] = [7];
  addLocalCreatorSubscription(id: number) {
    this.creatorSubscriptions = [...new Set([...this.creatorSubscriptions, id])];
  }
  removeLocalCreatorSubscription(id: number) {
    this.creatorSubscriptions = this.creatorSubscriptions.filter(other => other !== id);
  }
}

function setUp(...statuses: number[]) {
  const server = {
    postForReply: vi.fn(async () => {
      // Each request uses up one status. A 0 or a used-up row throws, which plays the part of a
      // lost connection.
      const status = statuses.shift();
      if (!status) throw new Error('no connection');
      return { status };
    }),
  };
  const showRefusal = vi.fn();
  const analytics = { logEvent: vi.fn() };
  const list = new List();
  const seen: Parameters<Parameters<FollowService['watch']>[0]>[] = [];
  const follows = new FollowService({
    server,
    list,
    // The undefined entry covers a player's missing id, which must match no creator.
    ownIds: () => [undefined, 3],
    showRefusal,
    analytics,
  });
  follows.watch((...change) => seen.push(change));
  return { follows, server, list, showRefusal, analytics, seen };
}

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
});

test.each([
  [200, 'changed', true],
  [201, 'unchanged', true],
  [203, 'changed', true],
  [500, 'refused', false],
  [0, 'refused', false],
])('a follow answered with %d is %s', async (status, outcome, isFollowing) => {
  const { follows, showRefusal, seen } = setUp(status);
  const answer = follows.subscribeToCreator('12');
  // Checked before the answer is awaited: the follow shows at once, even when it is refused later.
  // The id goes in as text and is found as a number.
  expect(follows.isFollowing(12)).toBe(true);
  expect(await answer).toBe(outcome === 'changed');
  expect(follows.isFollowing(12)).toBe(isFollowing);
  expect(showRefusal).toHaveBeenCalledTimes(isFollowing ? 0 : 1);
  expect(seen.at(-1)).toEqual([12, isFollowing]);
});

test('an unfollow is told to the analytics with its screen', async () => {
  const { follows, analytics } = setUp(200);
  await follows.unSubscribeToCreator(7, 'followers');
  expect(analytics.logEvent).toHaveBeenCalledWith('creator_unfollowed', {
    creator_id: 7,
    followed_from: 'followers',
  });
});

test('a refused unfollow leaves the creator followed', async () => {
  const { follows } = setUp(500);
  await follows.unSubscribeToCreator(7);
  expect(follows.isFollowing(7)).toBe(true);
});

// The 200 confirms the follow and the 500 refuses the unfollow, so the service falls back to the
// last confirmed state: followed. The repeated follow gets the promise already under way, which is
// why two requests suffice.
test('of quick taps the last one wins, and a repeated one asks only once', async () => {
  const { follows, server } = setUp(200, 500);
  const followed = follows.subscribeToCreator(12);
  expect(follows.follow(12)).toBe(follows.follow(12));
  const unfollowed = follows.unSubscribeToCreator(12);
  expect(follows.isFollowing(12)).toBe(false);
  expect(await Promise.all([followed, unfollowed])).toEqual([true, false]);
  expect(follows.isFollowing(12)).toBe(true);
  expect(server.postForReply).toHaveBeenCalledTimes(2);
});

test('a list that arrives undoes no change that it cannot know of', async () => {
  const { follows, seen } = setUp(200, 200);
  const askedAt = performance.now();
  // The server's list follows only 14, and the entry without an id must be skipped.
  const people = [7, 12, 13, 14, null].map(creatorId => ({ creatorId, following: creatorId === 14 }));
  await follows.follow(12);
  const sending = follows.follow(13);
  follows.learn(people, askedAt);
  const following = () => [7, 12, 13, 14].filter(id => follows.isFollowing(id));
  // 7 goes, as nothing newer speaks for it. 12 stays because its change was answered after
  // askedAt, and 13 because its request is still running.
  expect(following()).toEqual([12, 13, 14]);
  // A call without arguments tells watchers that the whole list is new.
  expect(seen.at(-1)).toEqual([]);
  await sending;
  expect(following()).toEqual([12, 13, 14]);
  // Only a settling time strictly before askedAt lets the server's word count, so the clock has to
  // move on first.
  await new Promise(resolve => setTimeout(resolve, 5));
  follows.learn(people, performance.now());
  expect(following()).toEqual([14]);
});

test('a whole list that comes during a change does not undo it', async () => {
  const { follows, list } = setUp(200);
  const sending = follows.follow(12);
  list.creatorSubscriptions = [7];
  follows.announceList();
  expect(follows.isFollowing(12)).toBe(true);
  // Replaced again without an announcement: this time the settling of the request itself has to
  // put 12 back.
  list.creatorSubscriptions = [7];
  await sending;
  expect(follows.isFollowing(12)).toBe(true);
});

test('a follow is offered neither for followed creators nor for oneself', () => {
  const { follows } = setUp();
  expect([3, 7, 12].filter(id => follows.canFollow(id))).toEqual([12]);
});

test('nobody is asked about a creator without an id', async () => {
  const { follows, server } = setUp();
  // Number(null) is 0, which is turned down before any request or change to the list.
  expect(await follows.subscribeToCreator(null)).toBe(false);
  expect(server.postForReply).not.toHaveBeenCalled();
});
