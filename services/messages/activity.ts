import type { GroupChatActivity, ReleaseActivity } from '../../contracts/game-server/inbox';
import { hasBlocked } from '../game-server/blocks';
import { type State, table } from '../plumbing/state';

/** What has happened. A reply or like names its message, whose text and stars are read when the feed is. */
export type News =
  | { type: 'reply'; id: number }
  | { type: 'like'; id: number }
  | { type: 'follow' }
  | { type: 'patron' }
  | Omit<ReleaseActivity, 'created_at'>
  | Omit<GroupChatActivity, 'created_at'>;

/** An item of one player's activity feed. */
export interface Filed {
  id: number;
  playerId: string;
  /** News with the same topic joins this item, and a dismissal names it. */
  topic: string;
  news: News;
  /** The main players who did it, the latest first. */
  people: string[];
  time: number;
  isSeen: boolean;
  isDismissed: boolean;
}

export const activityOf = table<Filed>('activity', {
  indexes: [
    ['playerId', 'topic'],
    ['playerId', 'time'],
  ],
});

function topicOf(news: News) {
  if (news.type === 'group_chat') {
    return news.subType === 1 ? `group_chat ${news.messageId}` : `group_chat_common ${news.feedItemId}`;
  }
  if ('bookId' in news) return `${news.type} ${news.bookId}`;
  return 'id' in news ? `${news.type} ${news.id}` : news.type;
}

/**
 * Files news in a player's feed, unless it is their own doing or that of a player whom they have blocked. Both are
 * main players. A message's likes are one item; so are the followers, the patrons and a book's releases that the
 * player hasn't seen. Tells whether it was filed.
 */
export function fileActivity(state: State, playerId: string, news: News, by?: string): boolean {
  if (by && (by === playerId || hasBlocked(state, playerId, by))) return false;
  const items = activityOf(state);
  const topic = topicOf(news);
  const isLike = news.type === 'like';
  const open = items
    .find({ playerId, topic })
    .find(({ isSeen, isDismissed }) => isLike || !(isSeen || isDismissed));
  if (open?.isDismissed) return false;
  const id = open?.id ?? state.nextId('activity');
  const earlier = open && 'bookId' in open.news ? (open.news.newEpisodes ?? 0) : 0;
  // A book has one row of each kind: the one that was seen gives way.
  if ('bookId' in news && !open) items.deleteAll({ playerId, topic });
  items.set(id, {
    id,
    playerId,
    topic,
    news: 'bookId' in news ? { ...news, newEpisodes: earlier + (news.newEpisodes ?? 0) } : news,
    people: [...new Set([...(by ? [by] : []), ...(open?.people ?? [])])],
    time: Math.max(state.now(), open?.time ?? 0),
    isSeen: false,
    isDismissed: false,
  });
  return true;
}

/** Takes back what a player did, such as a like. An item that nobody is left in goes. */
export function withdrawActivity(state: State, playerId: string, news: News, by: string) {
  for (const item of activityOf(state).find({ playerId, topic: topicOf(news) })) {
    item.people = item.people.filter(person => person !== by);
    if (item.people.length === 0 && !item.isDismissed) activityOf(state).delete(item.id);
  }
}
