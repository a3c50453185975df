/*
 * Answers the questions of chat clients: which channels there are, what was written in them, and
 * who is there. Filters are checked by schema, tested against the places open to the asker, and
 * the places that remain are described by snapshot. A place is either a group channel, whose posts
 * and readings are in tables, or a room, whose lines hang on the room's own channel, and several
 * operations branch on that. Watching and marking as read also tell the channel about the asker.
 */
import { z } from 'zod';
import type { ChannelFilter, ChannelSnapshot, Condition } from '../../contracts/hosted-chat';
import { count, id, text } from '../plumbing/checks';
import { isMember, readingOf, readingsOf } from './channels';
import { type Asker, type Operations, operation, type Place } from './chat';
import { countUnread, describePost, newestPosts, pageOf, postsOf } from './messages';
import { chattersOf, chatUser } from './people';
import { cooldownRemaining } from './writing';

/**
 * The asker's own entry comes on top of these, so a snapshot names up to seven readers.
 */
const READERS_NAMED = 6;
const MEMBERS_NAMED = 100;

/**
 * A bare value asks for equality. In an object, $in and $ne must both hold if both are given.
 */
const condition = z
  .union([id, z.boolean(), z.object({ $in: z.array(id).max(100).optional(), $ne: id.optional() })])
  .optional();

/**
 * The schema contains itself through $and and $or; z.lazy puts off the reference until the
 * constant exists.
 */
const filter: z.ZodType<ChannelFilter> = z.lazy(() => {
  const several = z.array(filter).max(10).optional();
  const fields = { id: condition, type: condition, disabled: condition, members: condition };
  return z.object({ $and: several, $or: several, ...fields });
});

/**
 * A missing condition lets everything through. { $in: ['a', 'b'], $ne: 'b' } holds for 'a' but not
 * for 'b'. As $in lists only strings, a boolean is compared as 'true' or 'false'.
 */
function holds(wanted: Condition | undefined, value: string | boolean) {
  if (typeof wanted !== 'object') return wanted === undefined || wanted === value;
  return wanted.$ne !== value && (wanted.$in?.includes(String(value)) ?? true);
}

/** A user sees only channels of their own, so "members" is tested against them alone. */
function passes(wanted: ChannelFilter, place: Place, userId: string): boolean {
  const passesInner = (inner: ChannelFilter) => passes(inner, place, userId);
  // All parts must hold together. An empty $and lets every place through, an empty $or none.
  return (
    (wanted.$and?.every(passesInner) ?? true) &&
    (wanted.$or?.some(passesInner) ?? true) &&
    holds(wanted.id, place.data.id) &&
    holds(wanted.type, place.data.type) &&
    holds(wanted.disabled, place.data.disabled ?? false) &&
    holds(wanted.members, userId)
  );
}

function snapshot(asker: Asker, place: Place): ChannelSnapshot {
  const { state, user } = asker;
  const { cid, data, group } = place;
  const plain = { channel: data, own_capabilities: place.capabilities, cooldown_remaining: 0 };
  // Rooms keep no readings, so they report nothing unread and no readers.
  if (!group) return { ...plain, unread_count: 0, read: [] };
  const own = readingOf(state, data.id, user.id);
  // The asker is left out here because their reading is put in front below; otherwise they could
  // be listed twice and use up one of the named places.
  const others = readingsOf(state).find(
    { channelId: data.id, userId: { not: user.id } },
    { orderBy: 'lastRead desc', limit: READERS_NAMED },
  );
  // The newest message of the main list that isn't deleted. Thread replies don't count, and an
  // empty channel has none.
  const [last] = newestPosts(state, cid, 1);
  return {
    ...plain,
    channel: { ...data, member_count: readingsOf(state).count({ channelId: data.id }) },
    last_message: last && describePost(state, last),
    unread_count: countUnread(state, cid, user.id, own.lastRead),
    read: [own, ...others].map(({ userId, lastRead }) => ({
      user: chatUser(state, userId),
      last_read: new Date(lastRead).toISOString(),
    })),
    cooldown_remaining: cooldownRemaining(asker, place),
  };
}

/**
 * The channel is told before the socket joins, so the socket isn't among the watchers when its own
 * start is announced. Watching again, or without a socket, does nothing.
 */
function watch({ chat, socket, user }: Asker, { cid }: Place) {
  if (!socket || socket.rooms.has(cid)) return;
  chat.tellChannel(cid, { type: 'user.watching.start', user });
  void socket.join(cid);
}

const withPresence = ({ chat, state }: Asker, userId: string) => ({
  ...chatUser(state, userId),
  online: chat.isOnline(userId),
});

/** The operations that look at channels, messages and people. */
export const reading = {
  queryChannels: operation(
    {
      filters: filter,
      options: z
        .object({ watch: z.boolean().optional(), limit: count.max(100).optional(), offset: count.optional() })
        .default({}),
    },
    (asker, { filters, options: { limit = 30, offset = 0, ...options } }) => {
      // Channels without a position count as 0. The sort is stable, so equal positions keep the
      // order of placesOf.
      const position = ({ data }: Place) => data.channel_list_position ?? 0;
      const places = asker.chat
        .placesOf(asker.user)
        .filter(place => passes(filters, place, asker.user.id))
        .sort((one, other) => position(one) - position(other))
        .slice(offset, offset + limit);
      // Only the channels of the requested page are watched, not all that pass the filter.
      if (options.watch) for (const place of places) watch(asker, place);
      return { channels: places.map(place => snapshot(asker, place)) };
    },
  ),

  watch: operation({ cid: id }, (asker, { cid }) => {
    const place = asker.chat.place(asker.user, cid);
    watch(asker, place);
    return snapshot(asker, place);
  }),

  stopWatching: operation({ cid: id }, ({ chat, socket, user }, { cid }) => {
    // In Socket.IO a socket is also in a room named after its own id, which has no colon. Without
    // the first test a client could take itself out of that room.
    if (!cid.includes(':') || !socket?.rooms.has(cid)) return;
    void socket.leave(cid);
    chat.tellChannel(cid, { type: 'user.watching.stop', user });
  }),

  markRead: operation({ cid: id }, ({ chat, state, user }, { cid }) => {
    const { group, data } = chat.place(user, cid);
    if (!group) return;
    // Moves lastRead only; the badge has a time of its own. Rooms have returned above, having no
    // reading to move.
    readingOf(state, data.id, user.id).lastRead = state.now();
    chat.tellChannel(cid, { type: 'message.read', user, created_at: state.timestamp() });
  }),

  queryMessages: operation(
    {
      cid: id,
      limit: count.max(1000),
      offset: count.optional(),
      parent_id: id.optional(),
      id_lt: id.optional(),
      id_gt: id.optional(),
      id_gte: id.optional(),
      id_around: id.optional(),
    },
    ({ chat, state, user }, { cid, ...query }) => {
      const { room } = chat.place(user, cid);
      // A room's lines are answered whole, without limit or starting point, as send keeps their
      // number small.
      if (!room) return pageOf(state, cid, query);
      return { messages: chat.channelOfRoom(room).lines, hasOlder: false, hasNewer: false };
    },
  ),

  search: operation({ id, channels: filter }, ({ chat, state, user }, body) => {
    // Finds one message by its id, not by words. An unknown or deleted message, one in a channel
    // closed to the asker, and one outside the filter all give the same empty result.
    const post = postsOf(state).get(body.id);
    const place = chat.placesOf(user).find(({ cid }) => cid === post?.cid);
    if (!post || post.deletedAt || !place || !passes(body.channels, place, user.id)) return { results: [] };
    const channel = { id: place.data.id, type: place.data.type };
    return { results: [{ message: { ...describePost(state, post), channel } }] };
  }),

  queryMembers: operation({ cid: id, name: text().optional() }, (asker, { cid, name }) => {
    const { chat, state } = asker;
    const { room, group } = chat.place(asker.user, cid);
    // A room offers its present members. A group channel starts from everybody with a chat entry,
    // and isMember narrows them down below.
    const ids = room
      ? [...room.members.values()].map(member => member.norvanId)
      : chattersOf(state)
          .find()
          .map(chatter => chatter.id);
    // Without a name only people online are listed; with one, the search covers those offline too,
    // which /mute relies on. People online are sorted to the front before the cut, so the limit
    // drops offline ones first.
    const members = ids
      .filter(one => name !== undefined || chat.isOnline(one))
      .map(one => withPresence(asker, one))
      .filter(user => !group || isMember(group, user))
      .filter(user => user.name?.toLowerCase().includes(name?.toLowerCase() ?? ''))
      .sort((one, other) => Number(other.online) - Number(one.online))
      .slice(0, MEMBERS_NAMED);
    return { members: members.map(user => ({ user, role: user.role })) };
  }),

  queryUsers: operation({ role: id }, (asker, { role }) => ({
    users: chattersOf(asker.state)
      .find()
      .map(chatter => withPresence(asker, chatter.id))
      .filter(user => user.role === role)
      .slice(0, MEMBERS_NAMED),
  })),
} satisfies Operations;
