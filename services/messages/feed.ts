/*
 * Serves a player's activity feed: its pages, the counters of unseen items, dismissals, and the
 * chain of replies that leads to a given reply. `feedOf` picks the stored items that may be shown,
 * and `itemOf` turns each into the form its kind needs, reading names, texts and stars at that
 * moment. Paging and counting both go through `feedOf`, so they agree on what is hidden. Marking
 * as seen and dismissing change the stored items directly.
 */
import { z } from 'zod';
import type { ActivityItem, ActivityUser, InboxApi } from '../../contracts/game-server/inbox';
import { postsOf } from '../chat/messages';
import { chatUser } from '../chat/people';
import { hasStarred, rowOf } from '../comments/lists';
import { type Message, messagesOf, messageWithId } from '../comments/messages';
import { blocksOf } from '../game-server/blocks';
import { cheersOf } from '../game-server/cheers';
import { accountOfPlayer, type Caller, callerOf, playerOf, playersOf } from '../game-server/players';
import { followsOf } from '../game-server/preferences';
import { checked, count, id, text } from '../plumbing/checks';
import type { Call, Handlers } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import { activityOf, type Filed } from './activity';

const CHAIN_PAGE = 10;

export const dateOf = (time: number) => new Date(time).toISOString();

/** The chat message that an item tells of. */
const postOf = (state: State, { news }: Pick<Filed, 'news'>) =>
  news.type === 'group_chat' ? postsOf(state).get(String(news.messageId)) : undefined;

/** A player's items, the newest first, without deleted chat messages and the people whom they have blocked since. */
function feedOf(state: State, playerId: string): Filed[] {
  // Read once for the whole feed instead of once per item.
  const blocks = blocksOf(state).find({ playerId });
  return activityOf(state)
    .find({ playerId }, { orderBy: 'time desc', newestFirst: true })
    .flatMap(item => {
      const people = item.people.filter(person => !blocks.some(({ blockedId }) => blockedId === person));
      // An item that never had people, such as a book's release, stays. One whose people are all
      // blocked goes; if one of three is blocked, it shows the other two.
      const isGone = postOf(state, item)?.deletedAt || (item.people.length > 0 && people.length === 0);
      // The item is copied, so the stored list of people stays whole and an unblocked person
      // appears again.
      return item.isDismissed || isGone ? [] : { ...item, people };
    });
}

function userOf(state: State, viewer: Caller, playerId: string): ActivityUser {
  const player = playersOf(state).get(playerId);
  const account = accountOfPlayer(state, playerId);
  const creatorId = account?.isCreator ? account.authorId : null;
  return {
    playerId,
    username: player?.name || 'Reader',
    avatarUrl: player?.avatarUrl ?? '',
    isCreator: creatorId !== null,
    creatorId,
    following: followsOf(state).has(`${viewer.player.playerId} ${creatorId}`),
  };
}

/** What every view of the message center shows of a comment or reply. */
export function writingOf(state: State, viewer: Caller, message: Message) {
  const { player_id: userId, username, avatar_url, message: words } = rowOf(state, message, viewer);
  const deleted = message.deleted ? (1 as const) : (0 as const);
  return { userId, username, avatar_url, message: words, deleted, liked: hasStarred(state, viewer, message) };
}

function itemOf(state: State, viewer: Caller, { id, news, people, time }: Filed): ActivityItem {
  const created_at = dateOf(time);
  // A function, so that kinds of news without people don't look anybody up.
  const users = () => people.map(person => userOf(state, viewer, person));
  if (news.type === 'follow') return { ...news, created_at, followItemId: id, users: users() };
  if (news.type === 'patron') {
    const receiverId = viewer.player.playerId;
    const patrons = users().map(user => {
      // The feed belongs to the viewer, so the viewer is the receiver. Gifts of 5 and 20 hearts
      // from one patron make a rank of 25.
      const cheers = cheersOf(state).find({ giverId: user.playerId, receiverId });
      const rank = cheers.reduce((sum, { hearts }) => sum + hearts, 0);
      return { ...user, rank, isPrimary: true, anonymous: false };
    });
    return { ...news, created_at, patronItemId: id, users: patrons };
  }
  if (news.type === 'group_chat') {
    const { userId = '', text } = postOf(state, { news }) ?? {};
    const { name, image: avatarUrl } = chatUser(state, userId);
    const extra = { ...news.extra, user: { name, groupChatId: userId, avatarUrl }, message: { text } };
    return { ...news, created_at, extra };
  }
  // Releases already carry what the feed shows and lack only the time.
  if (news.type !== 'reply' && news.type !== 'like') return { ...news, created_at };

  // Only replies and likes get here, and the `!` relies on their message still being in the table.
  // One marked as deleted is shown with `deleted: 1`.
  const message = messagesOf(state).get(news.id)!;
  const { storyId, branch, stars: score, replies: replyCount } = message;
  const shown = { ...writingOf(state, viewer, message), created_at, storyId, branch };
  if (news.type === 'reply') return { ...shown, type: 'reply', replyId: news.id, score, replyCount };
  const like = { ...shown, type: news.type, users: users() };
  // Likes of comments and of replies are the same kind of news; only the missing parent shows that
  // it was a comment, which decides the name of the id.
  return message.parentId === null
    ? { ...like, messageType: 'comment', commentId: news.id }
    : { ...like, messageType: 'reply', replyId: news.id };
}

/**
 * Looks only among the caller's own items, so a topic can't reach another player's. Items are
 * marked, not deleted, because `fileActivity` needs a dismissed like item to keep later likes of
 * that message quiet. If nothing matches, the answer is the same.
 */
function dismiss(call: Call, topic: string, itemId?: number) {
  for (const item of activityOf(call.state).find({ playerId: playerOf(call).playerId, topic })) {
    if (itemId === undefined || item.id === itemId) item.isDismissed = true;
  }
  return {};
}

const key = z.union([count, id]);

/** The Activity tab, its counters and the reply chains. */
export const activityFeed = {
  '/getMessageCenterData': checked({ page: count, pageSize: z.int().min(1).max(50) }, call => {
    const { state, body } = call;
    const viewer = callerOf(call);
    const feed = feedOf(state, viewer.player.playerId);
    // Pages start at 0: page 2 with 10 items ends at 30 and shows items 20 to 29. More follow only
    // if the feed is longer than 30.
    const end = (body.page + 1) * body.pageSize;
    return {
      messageData: feed.slice(end - body.pageSize, end).map(item => itemOf(state, viewer, item)),
      totalLength: feed.length,
      canContinue: end < feed.length,
    };
  }),

  '/getMessageCenterQueueCount': checked({ id: count }, call => {
    // Replies are counted by the last message id that the caller sends, whether or not they were
    // marked as seen. Everything else goes by `isSeen`.
    const unseen = feedOf(call.state, playerOf(call).playerId).filter(({ news, isSeen }) =>
      news.type === 'reply' ? news.id > call.body.id : !isSeen,
    );
    const of = (type: ActivityItem['type']) => unseen.filter(({ news }) => news.type === type).length;
    return {
      queueCount: of('reply') + of('like'),
      storyCount: of('fav_book_release'),
      creatorSubscriptionsStoryCount: of('creator_subscription_book_release'),
      groupchatItemsCount: of('group_chat'),
      followerItemCount: of('follow'),
      patronItemCount: of('patron'),
    };
  }),

  '/markActivityNotificationsAsSeen': call => {
    const { state } = call;
    for (const item of activityOf(state).find({ playerId: playerOf(call).playerId })) {
      // An item dated later than the present state time stays unseen.
      if (!item.isSeen && item.time <= state.now()) item.isSeen = true;
    }
    return {};
  },

  '/removeFromMessageQueue': checked({ replyId: key }, call => dismiss(call, `reply ${call.body.replyId}`)),
  '/dismissMessageCenterStory': checked({ type: text(), bookId: id }, call =>
    dismiss(call, `${call.body.type} ${call.body.bookId}`),
  ),
  '/dismissMessageCenterLike': checked({ type: text(), id: z.union([count, text()]) }, call => {
    const { type, id } = call.body;
    // The topic of these two carries no id, so several items can share it: new followers start
    // another item once the last was seen. The item's id picks the one to dismiss.
    if (type === 'follow' || type === 'patron') return dismiss(call, type, Number(id));
    // Likes are filed under the message's id alone, so both `comment` 7 and `reply` 7 mean the
    // topic `like 7`.
    return dismiss(call, `${type === 'comment' || type === 'reply' ? 'like' : type} ${id}`);
  }),

  '/getReplyChain': checked({ replyId: count }, call => {
    const { state } = call;
    const viewer = callerOf(call);
    // Starts with the reply asked for and puts each parent in front, so the oldest comes first. In
    // a chain of 12 it stops at the third, and `canContinue` is true because that one still has a
    // parent reply.
    const way = [messageWithId(state, call.body.replyId, 'reply')];
    while (way.length < CHAIN_PAGE && way[0]!.parentReplyId !== null) {
      way.unshift(messageWithId(state, way[0]!.parentReplyId, 'reply'));
    }
    // `parentId` names the comment even for a reply to a reply, so the comment can be found
    // although the chain was cut.
    const comment = messageWithId(state, way[0]!.parentId!, 'comment');
    const entryOf = (message: Message) => ({
      ...writingOf(state, viewer, message),
      commentId: comment.id,
      createdAt: dateOf(message.time),
      likes: message.stars,
      replyCount: message.replies,
    });
    return {
      replyChain: {
        ...entryOf(comment),
        storyId: comment.storyId,
        branch: comment.branch,
        canContinue: way[0]!.parentReplyId !== null,
        replies: way.map(reply => ({ ...entryOf(reply), id: reply.id, parentReplyId: reply.parentReplyId })),
      },
    };
  }),
} satisfies Handlers<InboxApi>;
