/*
 * Keeps the messages of group channels in one table and turns them into pages, unread counts and
 * the message shape that clients receive. Each post stands in one list, either its channel's main
 * list or the thread of one parent, and paging, counting and the recognition of replies rest on
 * that field. A deleted post stays in the table with deletedAt set, so the queries for pages and
 * counts ask for an undefined deletedAt to leave it out.
 */
import type { Attachment, ChatMessage, MessagePage, PageQuery } from '../../contracts/hosted-chat';
import { Refusal } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';
import { chattersOf, chatUser, mutesOf } from './people';

/** A message of a group channel. */
export interface Post {
  /**
   * Comes from the sender and is the key in the table, so a new post must not reuse one.
   */
  id: string;
  cid: string;
  /** The list that it stands in: its channel's cid, or the id of its thread's parent. */
  list: string;
  /** Orders messages that have the same time. */
  place: number;
  /**
   * In milliseconds. Unread counts and slow mode go by it, pages by place.
   */
  time: number;
  userId: string;
  text: string;
  quotedId?: string;
  mentions: string[];
  attachments: Attachment[];
  /**
   * User ids by type of reaction. A type that everybody has withdrawn keeps an empty list.
   */
  reactions: Record<string, string[]>;
  /**
   * Kept by countReply, which adds one for a new reply and takes one away for a deleted reply.
   */
  replyCount: number;
  pinned?: boolean;
  deletedAt?: string;
}

/**
 * The indexes serve pages by place, unread counts by time, and the search for a person's latest
 * post in a channel.
 */
export const postsOf = table<Post>('chat-messages', {
  indexes: [
    ['list', 'place'],
    ['list', 'time'],
    ['userId', 'cid', 'time'],
  ],
});

/** The messages and mutes of an account that nobody can sign in to any more go to the one that its owner has now. */
export function moveChatter(state: State, fromId: string, toId: string) {
  for (const post of postsOf(state).find({ userId: fromId })) post.userId = toId;
  for (const chatter of chattersOf(state).find()) {
    if (!chatter.mutes.includes(fromId)) continue;
    // Both ids go before the new one is added, so whoever had muted both accounts keeps a single
    // entry: [a, from, to] becomes [a, to]. The new account's own list becomes [a], since nobody
    // may mute themselves.
    const others = chatter.mutes.filter(one => one !== fromId && one !== toId);
    chatter.mutes = chatter.id === toId ? others : [...others, toId];
  }
  // Whom they had muted stays so, too.
  const muted = mutesOf(state, fromId).filter(one => one !== toId);
  // Has to come after the mutes are read, as they go with the entry.
  chattersOf(state).delete(fromId);
  if (!muted.length) return;
  // The new account may not have connected yet; it gets an entry here so that the mutes have
  // somewhere to go.
  const own = chattersOf(state).get(toId) ?? { id: toId, joinedAt: state.now(), mutes: [] };
  chattersOf(state).set(toId, { ...own, mutes: [...new Set([...own.mutes, ...muted])] });
}

export const parentIdOf = (post: Post) => (post.list === post.cid ? undefined : post.list);

/**
 * The inner call passes false for withQuote, so a quote inside a quote is left out and a chain of
 * quotes ends after one step.
 */
export function describePost(state: State, post: Post, withQuote = true): ChatMessage {
  const quoted = withQuote && post.quotedId ? postsOf(state).get(post.quotedId) : undefined;
  return {
    id: post.id,
    cid: post.cid,
    type: post.deletedAt ? 'deleted' : 'regular',
    text: post.text,
    user: chatUser(state, post.userId),
    created_at: new Date(post.time).toISOString(),
    deleted_at: post.deletedAt,
    parent_id: parentIdOf(post),
    reply_count: post.replyCount,
    quoted_message: quoted && describePost(state, quoted, false),
    mentioned_users: post.mentions.map(id => chatUser(state, id)),
    attachments: post.attachments,
    pinned: post.pinned,
    reactions: post.reactions,
  };
}

export const newestPosts = (state: State, list: string, limit: number, offset = 0) =>
  postsOf(state).find({ list, deletedAt: undefined }, { orderBy: 'place desc', limit, offset });

export function pageOf(state: State, cid: string, query: PageQuery): MessagePage {
  const posts = postsOf(state);
  // An id from another channel gets the same answer as an unknown one. A deleted message still
  // works as a starting point, because only its channel is compared.
  const postHere = (id: string) => {
    const post = posts.get(id);
    if (post?.cid !== cid) throw new Refusal(404, { message: 'There is no such message' });
    return post;
  };
  const { limit, id_lt, id_gt, id_gte, id_around, parent_id, offset = 0 } = query;
  const parent = parent_id ? postHere(parent_id) : undefined;
  const shown = { list: parent?.id ?? cid, deletedAt: undefined };
  // Descending order makes the limit keep the posts nearest to the starting point; ascending order
  // would keep the oldest of the channel. The reversal puts the page back in reading order.
  const before = (below: number, limit: number) =>
    posts.find({ ...shown, place: { below } }, { orderBy: 'place desc', limit }).reverse();
  const after = (above: number, limit: number) =>
    posts.find({ ...shown, place: { above } }, { orderBy: 'place', limit });
  // Going one below the place makes "above" include the message itself. A limit of 5 has a half of
  // 2: two older posts, then the message and two newer ones.
  const around = (place: number, half: number) => [...before(place, half), ...after(place - 1, limit - half)];

  let page: Post[];
  // If several starting points are given, the first in this order counts. The offset applies only
  // when there is none.
  if (id_lt) page = before(postHere(id_lt).place, limit);
  else if (id_gt) page = after(postHere(id_gt).place, limit);
  else if (id_gte) page = after(postHere(id_gte).place - 1, limit);
  else if (id_around) page = around(postHere(id_around).place, Math.floor(limit / 2));
  else page = newestPosts(state, shown.list, limit, offset).reverse();
  // One more post is looked for on either side of the page. An empty page reports neither older
  // nor newer posts.
  const [first, last] = [page[0], page.at(-1)];
  return {
    messages: page.map(post => describePost(state, post)),
    hasOlder: first !== undefined && before(first.place, 1).length > 0,
    hasNewer: last !== undefined && after(last.place, 1).length > 0,
    parent: parent && describePost(state, parent),
  };
}

/** Others' messages after a time, without deleted ones, thread replies and muted senders. */
export function countUnread(state: State, cid: string, userId: string, since: number) {
  const later = { list: cid, deletedAt: undefined, time: { above: since } };
  const ignored = [userId, ...mutesOf(state, userId)];
  // With 10 later posts, 3 of them by the user or by people they have muted, the result is 7.
  return postsOf(state).count(later) - postsOf(state).count({ ...later, userId: { oneOf: ignored } });
}
