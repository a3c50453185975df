/*
 * Carries out what people do in the chat, from sending and editing to reacting, muting and typing.
 * Operations look up the place or message, check bans, pace and capabilities as each requires,
 * change the data and tell the channel. Sending has two ends: a group channel's message becomes a
 * post in the table, a room's joins a short list on the room's channel. Something forbidden or
 * malformed throws a Refusal, while a text that is merely not accepted comes back to its writer as
 * a message of type "error", neither kept nor announced.
 */
import { find } from 'linkifyjs';
import { z } from 'zod';
import {
  type ChatMessage,
  MOST_ATTACHMENTS,
  type NewMessage,
  REACTION_TYPES,
} from '../../contracts/hosted-chat';
import { counted } from '../../src/core/text/formats';
import { keepPicture } from '../pictures';
import { id, text } from '../plumbing/checks';
import { Refusal } from '../plumbing/framework';
import type { Rehearsal } from '../plumbing/rehearsal';
import { isMember } from './channels';
import { type Asker, type Operations, operation, type Place, requireCapability } from './chat';
import { describePost, type Post, parentIdOf, postsOf } from './messages';
import { chattersOf, chatUser, ownUser } from './people';

/**
 * Counted in UTF-16 units, so an emoji such as 😀 takes two.
 */
const MOST_CHARACTERS = 2000;
const ROOM_LINES = 200;

/**
 * Stands for successes too: a command that worked answers with one, which keeps its text from
 * being posted.
 */
type Objection = Required<Pick<ChatMessage, 'code'>> & Pick<ChatMessage, 'codeParams'>;

const mentions = z.array(id).max(25).default([]);
/**
 * The pattern admits only paths of pictures kept here, so a message can't make its readers load an
 * image from elsewhere.
 */
const picture = z.object({ type: z.literal('image'), image_url: text().regex(/^\/game\/pictures\/[\w-]+$/) });
/**
 * The id is the client's choice. Its pattern excludes colons, which stopWatching expects in a cid,
 * so a thread's list can't be taken for a channel's.
 */
const newMessage = z.object({
  id: id.regex(/^[\w-]+$/),
  text: z.string(),
  parent_id: id.optional(),
  quoted_message_id: id.optional(),
  mentioned_users: mentions,
  attachments: z.array(picture).max(MOST_ATTACHMENTS).default([]),
});

/** How often within a while a person may write, upload a picture, or do anything else that a channel hears of. */
const MOST = { message: 20, picture: 20, other: 200 };

/** Turns away the banned, and for a moment whoever floods the others' phones. Sample people have no socket. */
function admitWriter({ chat, user, socket }: Asker, kind: keyof typeof MOST = 'other') {
  if (user.banned) throw new Refusal(403, { message: 'You are banned from the chat' });
  // Each kind has its own allowance per user, so reactions don't use up messages. The result is
  // the wait in milliseconds, 0 meaning admitted; 2300 is told as 3 seconds.
  const wait = socket ? chat.writes.spend(`${kind} ${user.id}`, MOST[kind]) : 0;
  if (wait === 0) return;
  const rest = counted(Math.ceil(wait / 1000), 'second');
  throw new Refusal(429, { message: `That was a lot at once. You can go on in ${rest}.` });
}

/**
 * In whole seconds, rounded up: with a cooldown of 30 and a last post 12.4 seconds ago, 17.6
 * remain and 18 is returned. Thread replies and deleted posts count as the last post too, so
 * deleting a message doesn't shorten the wait.
 */
export function cooldownRemaining({ state, user }: Asker, { cid, data, capabilities }: Place) {
  if (!data.cooldown || capabilities.includes('skip-slow-mode')) return 0;
  const last = postsOf(state).first({ userId: user.id, cid }, { orderBy: 'time desc' });
  return last ? Math.max(0, Math.ceil(data.cooldown - (state.now() - last.time) / 1000)) : 0;
}

function objectionTo(words: string, { capabilities }: Place): Objection | undefined {
  // Tested first, so the search for links runs only over texts within the limit.
  if (words.length > MOST_CHARACTERS) return { code: 'too_long', codeParams: { limit: MOST_CHARACTERS } };
  if (!capabilities.includes('send-links') && find(words, 'url').length > 0) return { code: 'no_links' };
  return undefined;
}

function setMuted({ chat, state, user }: Asker, place: Place, userId: string, isMuted: boolean) {
  requireCapability(place, 'mute-channel');
  const own = chattersOf(state).get(user.id);
  // Both people need a chat entry, and nobody can mute themselves.
  if (!own || userId === user.id || !chattersOf(state).has(userId))
    throw new Refusal(404, { message: 'There is no such user' });
  // The old entry is removed in either case, so muting twice leaves one entry and unmuting
  // somebody who wasn't muted changes nothing.
  own.mutes = [...own.mutes.filter(one => one !== userId), ...(isMuted ? [userId] : [])];
  chat.tellUser(user.id, { type: 'notification.mutes_updated', me: ownUser(state, user.id) });
}

/** "/mute @name" and "/unmute @name". */
function runCommand(asker: Asker, place: Place, words: string): Objection | undefined {
  const [, command, name = ''] = /^\/([a-z]+)(?:\s+@?(.*))?$/s.exec(words.trim()) ?? [];
  if (!command) return undefined;
  if (command !== 'mute' && command !== 'unmute') return { code: 'unknown_command', codeParams: { command } };
  const { chat, user } = asker;
  // Giving a name makes queryMembers include people offline. It matches parts of names, so the
  // exact one, ignoring case, is picked from its result. A bare "/mute" finds nobody, since
  // chatUser gives no empty names.
  const target = chat
    .act(user.id, 'queryMembers', { cid: place.cid, name: name.slice(0, 200) })
    .members.find(
      member => member.user.name?.toLowerCase() === name.toLowerCase() && member.user.id !== user.id,
    );
  if (!target) return { code: 'unknown_user', codeParams: { user: name } };
  setMuted(asker, place, target.user.id, command === 'mute');
  // The caller treats any result as the end of sending, so the command itself reaches nobody.
  return { code: `command_${command}_success`, codeParams: { user: target.user.name } };
}

/** Only members whom the text names. */
const mentionedIn = ({ state }: Asker, { group }: Place, words: string, ids: string[] = []) =>
  [...new Set(ids)]
    .filter(one => chattersOf(state).has(one))
    .map(one => chatUser(state, one))
    .filter(user => words.includes(`@${user.name}`) && (!group || isMember(group, user)));

/** Tells the channel of a changed message, and answers with it. */
function announce({ chat, state }: Asker, post: Post) {
  const message = describePost(state, post);
  chat.tellChannel(post.cid, { type: post.deletedAt ? 'message.deleted' : 'message.updated', message });
  return { message };
}

/**
 * The parent is announced again because its reply count is part of what clients show. A message
 * outside a thread has no parent and changes nothing.
 */
function countReply(asker: Asker, reply: Post, change: 1 | -1) {
  const parent = postsOf(asker.state).get(parentIdOf(reply) ?? '');
  if (!parent) return;
  parent.replyCount += change;
  announce(asker, parent);
}

function keepPost(asker: Asker, place: Place, sent: NewMessage) {
  const { chat, state, user } = asker;
  const { cid } = place;
  const [parent, quoted] = [sent.parent_id, sent.quoted_message_id].map(one =>
    one ? chat.post(user, one).post : undefined,
  );
  // A parent must stand in the main list, which keeps threads one level deep: a reply can't be
  // replied to. A quoted message may itself be a reply, as long as it is in the same channel.
  if ((parent && parent.list !== cid) || (quoted && quoted.cid !== cid))
    throw new Refusal(400, { message: 'That message cannot be answered here' });
  if (quoted) requireCapability(place, 'quote-message');
  // The mentions are ids reduced to people whom the text names, so a client can't notify somebody
  // unmentioned. The place is drawn here and gives the post its position in every page.
  const post = postsOf(state).set(sent.id, {
    id: sent.id,
    cid,
    list: parent?.id ?? cid,
    place: state.nextId('chat message'),
    time: state.now(),
    userId: user.id,
    text: sent.text,
    quotedId: quoted?.id,
    mentions: mentionedIn(asker, place, sent.text, sent.mentioned_users).map(one => one.id),
    attachments: sent.attachments ?? [],
    reactions: {},
    replyCount: 0,
  });
  countReply(asker, post, 1);
  return describePost(state, post);
}

function send(asker: Asker, cid: string, sent: NewMessage): ChatMessage {
  const { chat, state, user } = asker;
  const place = chat.place(user, cid);
  const room = place.room && chat.channelOfRoom(place.room);
  const known = room ? undefined : postsOf(state).get(sent.id);
  const earlier = known ? describePost(state, known) : room?.lines.find(line => line.id === sent.id);
  // A repeated send with the same id, as after a lost answer, returns the first message. It comes
  // before admitWriter, so the repeat costs no allowance and is neither stored nor announced
  // again.
  if (earlier?.user?.id === user.id && earlier.cid === cid) return earlier;
  // The id belongs to somebody else or to another channel. Without this, storing a post under it
  // would replace theirs.
  if (earlier) throw new Refusal(409, { message: 'That id is taken' });
  admitWriter(asker, 'message');
  requireCapability(place, sent.parent_id ? 'send-reply' : 'send-message');
  // A picture alone is enough; blank text is refused only when nothing is attached.
  if (sent.attachments?.length) requireCapability(place, 'upload-file');
  else if (!sent.text.trim()) throw new Refusal(400, { message: 'The message is empty' });

  const plain = { id: sent.id, cid, user, created_at: state.timestamp() };
  const seconds = cooldownRemaining(asker, place);
  // The first result wins, and runCommand already mutes or unmutes while being evaluated. Commands
  // thus work during slow mode and for those silenced in a room. With 18 seconds left, a text of
  // 3000 characters is answered with slow_mode, not too_long.
  const objection =
    runCommand(asker, place, sent.text) ??
    (room?.silenced.has(user.id) ? { code: 'muted_in_room' } : undefined) ??
    (seconds > 0 ? { code: 'slow_mode', codeParams: { seconds } } : objectionTo(sent.text, place));
  // Goes back to the sender only. Nothing is stored, so the same id can be used for the next try.
  if (objection) return { ...plain, type: 'error', text: '', parent_id: sent.parent_id, ...objection };

  let message: ChatMessage;
  if (room) {
    const mentioned_users = mentionedIn(asker, place, sent.text, sent.mentioned_users);
    message = { ...plain, type: 'regular', text: sent.text, mentioned_users };
    // Keeps the newest lines: the 201st pushes out the oldest.
    room.lines = [...room.lines, message].slice(-ROOM_LINES);
  } else {
    message = keepPost(asker, place, sent);
    // Comes after keepPost, so the post exists when listeners run. The assertion relies on a place
    // without a room having a group.
    chat.emit('post', message, place.group!);
  }
  chat.tellChannel(cid, { type: 'message.new', message });
  return message;
}

/** The operations that write, change and report messages. */
export const writing = (rehearsal: Rehearsal) =>
  ({
    sendMessage: operation({ cid: id, message: newMessage }, (asker, { cid, message }) => ({
      message: send(asker, cid, message),
    })),

    updateMessage: operation(
      { id, text: z.string().trim().min(1), mentioned_users: mentions },
      (asker, body) => {
        const { post, place } = asker.chat.post(asker.user, body.id);
        admitWriter(asker);
        requireCapability(place, post.userId === asker.user.id ? 'update-own-message' : 'update-any-message');
        const objection = objectionTo(body.text, place);
        // The stored post is still untouched here; only the editor gets this altered copy.
        if (objection)
          return {
            message: { ...describePost(asker.state, post), type: 'error' as const, text: '', ...objection },
          };
        post.text = body.text;
        // Worked out anew, so a name taken out of the text loses its mention. No "post" event
        // follows an edit, unlike a new message.
        post.mentions = mentionedIn(asker, place, body.text, body.mentioned_users).map(one => one.id);
        return announce(asker, post);
      },
    ),

    deleteMessage: operation({ id }, (asker, body) => {
      const { post, place } = asker.chat.post(asker.user, body.id);
      requireCapability(place, post.userId === asker.user.id ? 'delete-own-message' : 'delete-any-message');
      const deletedAt = asker.state.timestamp();
      // The content is emptied but the entry stays, so its id remains taken and replies keep a
      // parent to point at. Clients see it as type "deleted".
      Object.assign(post, {
        deletedAt,
        text: '',
        attachments: [],
        mentions: [],
        reactions: {},
        pinned: false,
      });
      // The parent's new count is announced before the deletion itself.
      countReply(asker, post, -1);
      return announce(asker, post);
    }),

    setPinned: operation({ id, pinned: z.boolean() }, (asker, body) => {
      const { post, place } = asker.chat.post(asker.user, body.id);
      requireCapability(place, 'pin-message');
      post.pinned = body.pinned;
      return announce(asker, post);
    }),

    setReaction: operation(
      { id, type: z.enum(REACTION_TYPES), isOn: z.boolean() },
      (asker, { type, isOn, ...body }) => {
        const { post, place } = asker.chat.post(asker.user, body.id);
        admitWriter(asker);
        requireCapability(place, 'send-reaction');
        // The user is taken out first and then put back if wanted, so repeating either request has
        // no further effect: ['a', 'b'] stays the same when b reacts again.
        const others = (post.reactions[type] ?? []).filter(one => one !== asker.user.id);
        post.reactions[type] = isOn ? [...others, asker.user.id] : others;
        return announce(asker, post);
      },
    ),

    flagMessage: operation({ id }, (asker, body) => {
      const { post, place } = asker.chat.post(asker.user, body.id);
      admitWriter(asker);
      requireCapability(place, 'flag-message');
      // Holds the text as it stands at this moment, so a later edit or deletion doesn't change
      // what was reported.
      const flag = { messageId: post.id, channel: post.cid, text: post.text, flaggedBy: asker.user.id };
      asker.state.afterCommit(() => rehearsal.send('chat-flag', flag));
    }),

    setMuted: operation({ cid: id, userId: id, isMuted: z.boolean() }, (asker, { cid, userId, isMuted }) =>
      setMuted(asker, asker.chat.place(asker.user, cid), userId, isMuted),
    ),

    sendImage: operation({ cid: id, picture: z.string() }, (asker, body) => {
      // Uploads have an allowance apart from messages. The picture isn't posted yet: a later
      // sendMessage attaches it.
      admitWriter(asker, 'picture');
      requireCapability(asker.chat.place(asker.user, body.cid), 'upload-file');
      // An owner of its own, so that a changed profile picture takes no posted one with it.
      return { file: keepPicture(asker.state, `chat ${asker.user.id}`, body.picture) };
    }),

    setTyping: operation({ cid: id, isTyping: z.boolean() }, (asker, { cid, isTyping }) => {
      const { chat, user } = asker;
      // Typing signals draw on the allowance for other actions, so they can't use up that for
      // messages.
      admitWriter(asker);
      const place = chat.place(user, cid);
      requireCapability(place, 'send-typing-events');
      // Whom a room's host has muted, nobody hears of.
      if (place.room && chat.channelOfRoom(place.room).silenced.has(user.id)) return;
      chat.tellChannel(cid, { type: isTyping ? 'typing.start' : 'typing.stop', user });
    }),
  }) satisfies Operations;
