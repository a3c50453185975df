/*
 * Decides from an activity item's data alone which server call dismisses it and which words and
 * button label its row gets. The functions hold no state and send nothing themselves. A dismissal
 * is a tuple that the tab uses twice, spread into the gateway call and joined into the item's key
 * in the list, so a change to its shape affects both.
 */
import type {
  ActivityItem,
  DismissedKind,
  FollowActivity,
  GroupChatActivity,
  LikeActivity,
  PatronActivity,
  ReleaseActivity,
} from '../../../../contracts/game-server/inbox';
import type { BookId } from '../../../../contracts/story-content';

type Dismissal =
  | [call: 'removeFromMessageQueue', replyId: string]
  | [call: 'dismissMessageCenterLike', type: DismissedKind, id: number | string]
  | [call: 'dismissMessageCenterStory', type: ReleaseActivity['type'], bookId: BookId];

export const isRelease = (item: ActivityItem): item is ReleaseActivity =>
  item.type === 'fav_book_release' || item.type === 'creator_subscription_book_release';

/** The gateway's call that dismisses an item, with its arguments; nothing for an item that can't be shown. */
export function dismissalOf(item: ActivityItem): Dismissal | undefined {
  const like = (type: DismissedKind, id: number | string | undefined): Dismissal | undefined =>
    id === undefined ? undefined : ['dismissMessageCenterLike', type, id];
  // False for a kind without users and also for an absent or empty list, since undefined > 0 is
  // false.
  const hasPeople = 'users' in item && item.users?.length > 0;
  switch (item.type) {
    case 'reply':
      return ['removeFromMessageQueue', String(item.replyId)];
    case 'like':
      if (!hasPeople) return undefined;
      // A like with a replyId of 7 gives ['dismissMessageCenterLike', 'reply', 7]; without one, or
      // with 0, it is dismissed by its commentId.
      return item.replyId ? like('reply', item.replyId) : like('comment', item.commentId);
    case 'follow':
      return hasPeople ? like('follow', item.followItemId) : undefined;
    case 'patron':
      return hasPeople ? like('patron', item.patronItemId) : undefined;
    case 'group_chat':
      if (item.subType === 1) return like('group_chat', item.messageId);
      return item.subType === 2 ? like('group_chat_common', item.feedItemId) : undefined;
    default:
      return isRelease(item) ? ['dismissMessageCenterStory', item.type, item.bookId] : undefined;
  }
}

/** What follows the first person's name. */
export function phraseOf(item: LikeActivity | FollowActivity | PatronActivity) {
  // With three users this is 2 and a follow reads "and 2 others followed you!"; with two it is
  // "and 1 other". For one person the company is empty, and its trailing space goes with it.
  const others = item.users.length - 1;
  const company = others > 0 ? `and ${others} ${others === 1 ? 'other' : 'others'} ` : '';
  if (item.type === 'like') return `${company}liked your ${item.messageType} on`;
  return company + (item.type === 'follow' ? 'followed you!' : 'became your patron!');
}

/** Empty: the row has no button. */
export function buttonLabelOf({ type, users }: FollowActivity | PatronActivity, isFollowing: boolean) {
  // The order matters: a group gets "View" whatever the follow state, and a lone person without a
  // creatorId gets no button.
  if (users.length > 1) return 'View';
  if (!users[0]?.creatorId) return '';
  if (isFollowing) return 'Following';
  return type === 'follow' ? 'Follow Back' : 'Follow';
}

export function newEpisodesLine({ newEpisodes = 0 }: ReleaseActivity) {
  // The default covers only undefined; the negated test also turns null, NaN and 0 into an empty
  // line.
  if (!(newEpisodes > 0)) return '';
  return newEpisodes === 1 ? '1 new episode!' : `${newEpisodes} new episodes!`;
}

/** A chat message as the name that it begins with, if it is a mention, and the rest. */
export function splitMention({ subType, extra }: GroupChatActivity): [mention: string, rest: string] {
  const text = extra?.message?.text ?? '';
  const mention = (subType === 1 && /^@[^ ]+/.exec(text)?.[0]) || '';
  return [mention, text.slice(mention.length)];
}
