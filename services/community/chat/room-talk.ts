/*
 * Keeps a sample player chatting through a chain of timers: each turn may send one line to the
 * room's livestream channel, then books the next turn.
 */
import { randomUUID } from 'node:crypto';
import { groupChatBansOf } from '../../game-server/rights';
import { chance } from '../chance';
import type { Habit } from '../rooms/sample-player';

const IN_THE_LOBBY = [
  'hi everyone 👋',
  'made it!',
  'first time with this one',
  'tea is ready',
  'hello from the night shift',
  'no spoilers please',
];
const IN_THE_STORY = [
  'oh no',
  'I did NOT see that coming',
  'choose chaos',
  'this music though',
  'I trust nobody here',
  'haha 😂',
  'my heart',
  'wait what',
];

/** Says a line in the room's chat now and then. */
export const chats: Habit = player => {
  const { between, pick } = chance(`chat ${player.person.playerId}`);
  const say = () => {
    const { room, person, community } = player;
    if (!room?.members.has(person.playerId)) return;
    const message = { id: randomUUID(), text: pick(room.started ? IN_THE_STORY : IN_THE_LOBBY) };
    // Looked up at every turn, so a ban or its lifting counts from the next line on.
    const isBanned = groupChatBansOf(community.state).has(person.playerId);
    if (!isBanned)
      community.tools.chat.act(person.accountId, 'sendMessage', {
        cid: `livestream:${room.channel}`,
        message,
      });
  };
  const saySoon = (least: number) =>
    player.after(between(least, 70_000), () => {
      say();
      // Booked even when nothing was said, so a player outside a room tries again later. Later
      // gaps start at 20,000, while the first may be as short as 3,000.
      saySoon(20_000);
    });
  saySoon(3000);
};
