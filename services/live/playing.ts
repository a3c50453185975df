/*
 * Starts a room's story and relays the messages that move it on. A start fills in the room's
 * story, flags and first position before anybody is told; later each relayed `advance` replaces
 * `lastAdvance`, which `room.progress` hands to those who arrive late. The relay checks
 * membership, host rights, size and form, in that order, before the room hears anything.
 */
import { z } from 'zod';
import type { Advance } from '../../contracts/live/records';
import type { RelayedEvents } from '../../contracts/live/room-events';
import { callerOf } from '../game-server/players';
import { anyRecord, checked, count, id, parse, text } from '../plumbing/checks';
import { fromHost, fromMember, type LivePart, playerId, refuse, requireHost } from './commands';

/**
 * Limits both the variables of a start and the JSON text of a relayed record.
 */
const MOST_RELAYED_BYTES = 64 * 1024;

const values = z.record(z.string(), z.unknown());
const place = z.object({ branch: id, branchId: count, index: count, variables: values.optional() });

/** What may be relayed, in which form, and whether it must come from the host. */
const RELAYED: Record<keyof RelayedEvents, { form: z.ZodType; isHosts?: true }> = {
  advance: { form: place, isHosts: true },
  emoji_v2: { form: z.object({ key: text(100) }) },
  voteTimerInProgress: {
    form: z.object({ currentPath: place.partial().optional(), voteTimer: z.number(), playerId }),
  },
  update_audience_list: { form: z.object({ isFollowing: z.boolean() }) },
  showChoiceMemoryAlertModal: { form: values, isHosts: true },
  dismissChoiceMemoryAlertModal: { form: z.object({}), isHosts: true },
  showChoiceMemoryMyProgressPanel: { form: values, isHosts: true },
  dismissChoiceMemoryMyProgressPanel: { form: z.object({}), isHosts: true },
};
/**
 * Built from the table's own keys, so a name without an entry fails before any lookup.
 */
const relayedName = z.enum(Object.keys(RELAYED) as (keyof RelayedEvents)[]);

/** The room's story: its start, its end, and the relay through which it moves on. */
export const playing = (({ rooms }) => ({
  commands: {
    startMultiplayer: fromHost(
      { branch: id, step: count, variables: anyRecord(MOST_RELAYED_BYTES), clearInactiveUser: z.boolean() },
      ({ room, member: host, body: { branch, step, variables, clearInactiveUser } }) => {
        // A running story can be started again only from the leaderboard.
        if (room.started && !room.leaderboardActive) throw refuse('The story runs already', 409);
        // Members whose connection is broken. The host is left out, so clearing never removes
        // them.
        const inactive = [...room.members.values()].filter(member => !member.socket && member !== host);
        if (clearInactiveUser) for (const member of inactive) rooms.remove(room, member);
        // Comes before the branch lookup, which must search the new episode. Without an announced
        // one, the same episode runs again.
        room.story = room.nextStory ?? room.story;
        room.nextStory = undefined;
        // A branch name that the episode lacks gives 0.
        const branchId = room.story.episode.content.branches[branch]?.id ?? 0;
        room.lastAdvance = { branch, branchId, index: step, variables };
        // Reset before the emits below, because `progress` reads `decisionCount`. Mutes of single
        // players stay.
        Object.assign(room, {
          started: true,
          leaderboardActive: false,
          allAreMuted: false,
          decisionCount: 0,
        });
        rooms.emit('start', room);
        room.emit('multiplayerStarted', { ...room.progress, ...room.shares });
        rooms.emit('change', room);
      },
    ),

    enterLeaderboard: fromHost({}, ({ room }) => {
      // Before a start this stays false.
      room.leaderboardActive = room.started;
    }),

    // These show in /dev/requests, and that is all they do.
    heartbeat: fromMember({}, () => {}),
    heartbeatStop: () => {},
  },

  paths: {
    '/broadcastToRoomFromClient': checked({ room: count, event: relayedName, data: z.unknown() }, call => {
      const { ownId } = callerOf(call);
      const { event, data } = call.body;
      const room = rooms.get(call.body.room);
      if (!room?.members.has(ownId)) throw refuse('The player is not in that room');
      if (RELAYED[event].isHosts) requireHost(room, ownId);
      // Measured before parsing, and in bytes, not characters. Missing data makes stringify return
      // undefined, hence the empty text.
      if (Buffer.byteLength(JSON.stringify(data) ?? '') > MOST_RELAYED_BYTES) throw refuse('Too large', 413);
      const record = parse(RELAYED[event].form, data) as RelayedEvents[typeof event];
      // The server itself tells a returning player of the vote. A guest's word could lead phones astray.
      if (event === 'voteTimerInProgress' && room.hostId !== ownId) return {};
      // The sender's id is set here from the checked caller, not taken from the data.
      if (event === 'update_audience_list') Object.assign(record, { playerId: ownId });
      if (event === 'advance') {
        if (!room.started) throw refuse('The story has not started', 409);
        // Listeners run while `lastAdvance` still holds the previous position; it is replaced only
        // afterwards.
        rooms.emit('advance', room, record as Advance);
        room.lastAdvance = record as Advance;
      }
      room.emit(event, record);
      return {};
    }),

    '/streamLog': call => {
      callerOf(call);
      return {};
    },
  },
})) satisfies LivePart;
