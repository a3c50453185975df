/*
 * Lets a player in a live room spend hearts on a host who is a creator. The handler checks room,
 * receiver, repeated attempt, price and balance before it changes anything, then stores the cheer,
 * and after the commit raises the room's totals and tells the room. Those totals live in memory,
 * and players who join or resync read them from there; the stored cheers serve to recognise
 * repeats and patrons.
 */
import { z } from 'zod';
import type { HeartsCollected } from '../../contracts/live/records';
import { CHEER_COSTS, cheersOf } from '../game-server/cheers';
import { callerOf } from '../game-server/players';
import { fileActivity } from '../messages/activity';
import { checked, count, id } from '../plumbing/checks';
import { Refusal } from '../plumbing/framework';
import { type LivePart, playerId, refuse } from './commands';
import { type Room, tell } from './room';

const wish = {
  multiplayerId: count,
  cheeredPlayerId: playerId,
  cheerId: z.union([count, id]),
  attempt: id.optional(),
};

/** Hearts for a host who is a creator. */
export const cheers = (({ rooms, state }) => {
  // Held weakly by room, so the totals go when the room does. The inner map is keyed by the host's
  // playerId.
  const collected = new WeakMap<Room, Map<string, number>>();
  const totalsOf = (room: Room): HeartsCollected[] =>
    [...(collected.get(room) ?? [])].map(([playerId, hearts]) => ({
      playerId,
      cheeringHeartsCollected: hearts,
    }));

  rooms.on('join', (room, member) => {
    if (collected.has(room)) tell(member, 'roomCheeringHeartsCollected', totalsOf(room));
  });
  rooms.on('resync', (room, _member, answer) => {
    answer.hearts = totalsOf(room);
  });
  rooms.on('participant', ({ host }, member, record) => {
    // Without a creator as host the field stays unset, which differs from false.
    if (!host?.isCreator) return;
    record.isPatron = Boolean(
      cheersOf(state).first({ giverId: member.mainPlayerId, receiverId: host.mainPlayerId }),
    );
  });

  return {
    paths: {
      '/multiplayerCheer': checked(wish, call => {
        const { ownId, player } = callerOf(call);
        const { multiplayerId, cheeredPlayerId, cheerId, attempt } = call.body;
        const room = rooms.get(multiplayerId);
        const giver = room?.members.get(ownId);
        if (!room || !giver) throw refuse('The player is not in that room');
        const receiver = [room.host, room.cheerHost].find(one => one?.playerId === cheeredPlayerId);
        if (!receiver?.isCreator) throw refuse('Only a host who is a creator can be cheered');
        if (receiver.mainPlayerId === giver.mainPlayerId) throw refuse('Nobody cheers themselves');
        // A repeated attempt costs nothing and gets the present balance. A request without one
        // counts as new.
        if (attempt && cheersOf(state).first({ giverId: giver.mainPlayerId, attempt }))
          return { balance: player.hearts };
        // The id may arrive as a number or as text, so both sides are compared as strings.
        const hearts = CHEER_COSTS.find(cost => String(cost.id) === String(cheerId))?.hearts;
        if (!hearts) throw refuse('There is no such cheer', 404);
        if (player.hearts < hearts)
          throw new Refusal(402, { errorCode: 'insufficient_balance', balance: player.hearts });

        player.hearts -= hearts;
        const gift = { giverId: giver.mainPlayerId, receiverId: receiver.mainPlayerId, hearts };
        const { giverId, receiverId } = gift;
        // Must run before the cheer is stored below, or a first cheer would find itself and no
        // patron activity would be filed.
        if (!cheersOf(state).first({ giverId, receiverId }))
          fileActivity(state, receiverId, { type: 'patron' }, giverId);
        cheersOf(state).set(state.nextId('cheer'), { ...gift, roomId: room.id, time: state.now(), attempt });
        // Waiting for the commit keeps the room from hearing of a cheer that was not kept.
        state.afterCommit(() => {
          const totals = collected.get(room) ?? new Map<string, number>();
          collected.set(room, totals.set(cheeredPlayerId, (totals.get(cheeredPlayerId) ?? 0) + hearts));
          const { avatarUrl, username: name } = giver;
          room.emit('cheer', { player: { playerId: ownId, avatarUrl, name }, cost: { hearts } });
          room.emit('roomCheeringHeartsCollected', totalsOf(room));
        });
        return { balance: player.hearts };
      }),
    },
  };
}) satisfies LivePart;
