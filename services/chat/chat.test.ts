/*
 * Tests the chat's rules of access, its unread badges and what becomes of mutes when a guest signs
 * in. All tests share one service with its state in memory and a sample community, so messages and
 * mutes carry over from one to the next. Sample people act directly on the chat, while wire
 * players go through the server's requests.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import type { NewMessage } from '../../contracts/hosted-chat';
import { crowd, moderator, type Person, regulars } from '../community/people';
import type { Refusal } from '../plumbing/framework';
import { startServices } from '../plumbing/start';
import { wirePlayer } from '../testing/wire-player';
import { mutesOf } from './people';

const services = await startServices({ state: 'memory', community: true });
afterAll(() => services.stop());
const { chat } = services;
const { amara, jonas } = regulars;

const send = ({ accountId }: Person, cid: string, text: string, more: Partial<NewMessage> = {}) =>
  chat.act(accountId, 'sendMessage', { cid, message: { id: randomUUID(), text, ...more } }).message;

/**
 * Turns an operation's result into one value to compare: the code of its answer, "done" for an
 * answer without one, or the status of a thrown refusal.
 */
function outcome(act: () => unknown) {
  try {
    return (act() as { code?: string }).code ?? 'done';
  } catch (error) {
    return (error as Refusal).status;
  }
}

/**
 * Posts a new message on each call, so a case that deletes its message leaves nothing missing for
 * the next.
 */
const byJonas = () => ({ id: send(jonas, 'public:general', 'Mine').id });

// A 404 stands for a channel that the person may not see, a 403 for one they see without having
// the right. Text that breaks a channel's rules isn't refused by throwing: it is answered with a
// code, as 2001 letters are with "too_long".
test.each<[string, () => unknown, string | number]>([
  ['a reader posts an announcement', () => send(amara, 'public:announcements', 'Hi'), 403],
  ['a reader writes to the staff', () => send(amara, 'team:moderators', 'Hi'), 404],
  ['a reader writes into a foreign room', () => send(crowd[100]!, 'livestream:room1', 'Hi'), 404],
  ["a reader deletes another's message", () => chat.act(amara.accountId, 'deleteMessage', byJonas()), 403],
  ['a moderator deletes it', () => chat.act(moderator.accountId, 'deleteMessage', byJonas()), 'done'],
  [
    'a moderator edits it',
    () => chat.act(moderator.accountId, 'updateMessage', { ...byJonas(), text: 'x' }),
    403,
  ],
  ['a reader pins', () => chat.act(jonas.accountId, 'setPinned', { ...byJonas(), pinned: true }), 403],
  ["a reader takes another's id", () => send(amara, 'public:general', 'Hi', byJonas()), 409],
  [
    'a reader quotes the staff',
    () =>
      send(amara, 'public:general', 'Hi', { quoted_message_id: send(moderator, 'team:moderators', 'x').id }),
    404,
  ],
  ['a long message', () => send(amara, 'public:general', 'a'.repeat(2001)), 'too_long'],
  ['a forbidden link', () => send(amara, 'public:theories', 'see example.com'), 'no_links'],
  ['slow mode', () => [1, 2].map(() => send(jonas, 'public:theories', 'Hi'))[1], 'slow_mode'],
  ['a command', () => send(amara, 'public:general', '/mute @Kofi'), 'command_mute_success'],
])('%s', (_, act, expected) => expect(outcome(act)).toBe(expected));

test('the token is the caller’s, and a badge counts what is new to them', async () => {
  const player = await wirePlayer(services, 'chatter');
  const { token, user } = (await player.ask('/group-chat/api/getToken', { id: moderator.accountId })).body;
  expect(user.id).toBe(player.accountId);
  const ask = (key: string, body = {}, bearer = token) =>
    player.ask(key, body, { authorization: `Bearer ${bearer}` });
  const badges = 'GET /group-chat/api/user/getUnreadBadges';
  // The token carries the user's id, but swapping in the moderator's doesn't turn it into theirs.
  expect((await ask(badges, {}, token.replace(user.id, moderator.accountId))).status).toBe(401);

  // Moves the read mark to now, so that older messages in the channel stay out of the count.
  await ask('/group-chat/api/user/setChannelLastReadMessageTime', {
    channelId: 'writers',
    timestamp: new Date().toISOString(),
  });
  await ask(badges);
  // Of the five sends that follow, one counts: the repeat has the same id, the reply belongs to a
  // thread, one message is deleted and the last is from somebody muted.
  const { id } = send(amara, 'public:writers', 'Counts');
  // An author may send their own id again, whereas another's id gives the 409 above.
  send(amara, 'public:writers', 'Counts', { id });
  send(amara, 'public:writers', 'A reply', { parent_id: id });
  chat.act(amara.accountId, 'deleteMessage', { id: send(amara, 'public:writers', 'Gone').id });
  chat.act(user.id, 'setMuted', { cid: 'public:writers', userId: jonas.accountId, isMuted: true });
  send(jonas, 'public:writers', 'Muted');
  const { data } = (await ask(badges)).body;
  expect(data.writers).toBe(1);
  // The player is no member of the staff's channel, so it is left out rather than shown as 0.
  expect(data).not.toHaveProperty('moderators');
});

test('a guest who signs in to their account mutes, and is muted by, the same people there', async () => {
  const [home, guest] = [await wirePlayer(services, 'home'), await wirePlayer(services, 'guest')];
  // The home account must hold the address first, so that the guest proving it later joins that
  // account.
  await home.proveAddress(services, 'home@example.com');
  await guest.ask('/group-chat/api/getToken');
  const cid = 'public:writers';
  chat.act(guest.accountId, 'setMuted', { cid, userId: jonas.accountId, isMuted: true });
  chat.act(jonas.accountId, 'setMuted', { cid, userId: guest.accountId, isMuted: true });
  await guest.proveAddress(services, 'home@example.com');
  // The mute that the guest set now belongs to the home account.
  expect(mutesOf(services.state, home.accountId)).toEqual([jonas.accountId]);
  // The guest's id is replaced in the other person's list, not kept beside the new one.
  expect(mutesOf(services.state, jonas.accountId)).toEqual([home.accountId]);
});
