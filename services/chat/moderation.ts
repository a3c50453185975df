/*
 * Lets a room's host, or an account with a chat role, silence a player in the room's chat and take
 * down what they wrote. The silenced set outlasts the call: send and setTyping look it up, so
 * later lines and typing signals of that player stay unheard.
 */
import { z } from 'zod';
import type { LiveApi } from '../../contracts/live/live-api';
import { callerOf } from '../game-server/players';
import { chatRoleOf } from '../game-server/rights';
import { checked, id } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import type { ServiceTools } from '../tools';

export const roomMutes = ({ chat, rooms }: ServiceTools) =>
  ({
    '/muteInChatAndDeleteMessages': checked({ multiplayerId: z.int(), reportedNorvanId: id }, call => {
      const { multiplayerId, reportedNorvanId } = call.body;
      const { ownId, account } = callerOf(call);
      const room = rooms.get(multiplayerId);
      // An unknown room gets the same refusal as a missing right.
      if (!room || (room.hostId !== ownId && !chatRoleOf(account)))
        throw new Refusal(403, { message: 'Only the host and moderators may do that' });
      const channel = chat.channelOfRoom(room);
      // Collected before the list is replaced, because each removed line still has to be
      // announced. The announcement is a copy with its text emptied, so clients don't receive the
      // words again.
      const removed = channel.lines.filter(line => line.user?.id === reportedNorvanId);
      channel.silenced.add(reportedNorvanId);
      channel.lines = channel.lines.filter(line => !removed.includes(line));
      for (const line of removed) {
        const message = { ...line, type: 'deleted' as const, text: '', deleted_at: call.state.timestamp() };
        chat.tellChannel(line.cid, { type: 'message.deleted', message });
      }
      return {};
    }),
  }) satisfies Handlers<LiveApi>;
