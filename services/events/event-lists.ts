/*
 * Answers readers' questions about scheduled events and keeps their attendance. The handlers share
 * the live rooms, because an event's status and description depend on them as well as on the
 * stored event. The two lists go through `eventsSince`, which lets the listeners of 'schedule'
 * finish before it reads the events. Throughout, status 2 is an event that is over.
 */
import { z } from 'zod';
import type { EventsApi } from '../../contracts/game-server/events';
import { callerOf, playerOf, playersOf } from '../game-server/players';
import { holdsAdminKey } from '../game-server/rights';
import type { Rooms } from '../live/rooms';
import { checked, count } from '../plumbing/checks';
import { DAY } from '../plumbing/durations';
import { type Handlers, Refusal } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import { adminKey } from './administrators';
import {
  attend,
  attendanceOf,
  blockedTimesOf,
  describeEvent,
  eventOfRoom,
  eventsOf,
  statusOf,
} from './events';

/** How long the Events tab remembers a competition, and how many. */
const PAST = { days: 60, most: 20 };
/**
 * Ids may come as text: "7" becomes 7, and what isn't a number is refused.
 */
const named = { eventId: z.coerce.number() };

/**
 * Texts by the name of the rules; "survival" is the `rulesName` that a competition gets when it is
 * saved.
 */
const rulesTypes = {
  survival: `<p>Be in the room <b>before the story starts</b> to compete.</p>
    <p>In an elimination round a wrong answer, or none, puts you out. You can keep watching.</p>
    <p>Everybody who is still in at the end wins the whole prize.</p>`,
};

/**
 * For handlers that can't go on without the event; the editing of events uses it too.
 */
export function existingEvent(state: State, eventId: number) {
  const event = eventsOf(state).get(eventId);
  if (!event) throw new Refusal(404, { message: 'No such event' });
  return event;
}

/** What readers ask about scheduled events, and their attendance. */
export function eventLists(rooms: Rooms) {
  async function eventsSince(state: State, ago: number) {
    // Listeners put their promises in this array. `allSettled` waits for them all, and one that
    // fails doesn't spoil the list.
    const waits: Promise<unknown>[] = [];
    rooms.emit('schedule', waits);
    await Promise.allSettled(waits);
    // Read after the wait, so that changes made by the listeners are included. The earliest start
    // comes first, and later steps rely on that order.
    return eventsOf(state)
      .find({ start: { above: state.now() - ago } }, { orderBy: 'start' })
      .map(event => describeEvent(state, rooms, event));
  }

  return {
    '/getEventScheduleV2': checked({ adminKey }, async call => {
      const { state, body } = call;
      const isAdmin = holdsAdminKey(callerOf(call).account, body.adminKey);
      // Looking a day back keeps events that have started and still run; those that are over drop
      // out.
      const events = (await eventsSince(state, DAY)).filter(({ status }) => status !== 2);
      const blockedTimes = blockedTimesOf(state)
        .find()
        .map(({ from, to }) => ({
          start_time: new Date(from).toISOString(),
          end_time: new Date(to).toISOString(),
        }));
      return { events, blockedTimes, isAdmin };
    }),

    '/getCompetitiveEvents': checked({ multiplayerId: count.optional() }, async call => {
      const { state, body } = call;
      playerOf(call);
      // With a room's id the question is only which event that room plays. The lists stay empty,
      // and so does `event` if the room has none.
      if (body.multiplayerId !== undefined) {
        const event = eventOfRoom(state, rooms.get(body.multiplayerId));
        return {
          events: [],
          rulesTypes,
          allWinners: [],
          event: event ? [describeEvent(state, rooms, event)] : [],
        };
      }
      const listed = (await eventsSince(state, PAST.days * DAY)).filter(
        ({ storyType, hidden }) => storyType === 'competitive' && !hidden,
      );
      // The list runs from early to late, so the slice keeps the latest: of 25 past competitions
      // the five oldest go.
      const past = listed.filter(({ status }) => status === 2).slice(-PAST.most);
      // `winningPlayers` has the players' ids as its keys; the set names somebody who won several
      // times once.
      const winnerIds = new Set(past.flatMap(({ winningPlayers }) => Object.keys(winningPlayers ?? {})));
      // Winners whose player no longer exists are left out, as an empty list adds nothing in
      // `flatMap`.
      const allWinners = [...winnerIds]
        .flatMap(id => playersOf(state).get(id) ?? [])
        .map(({ playerId, name, avatarUrl }) => ({
          originalPlayerId: playerId,
          playerId,
          username: name,
          avatarUrl,
        }));
      // The past ones come first, which keeps the whole list in order of start unless an earlier
      // event outlasts a later one.
      return { events: [...past, ...listed.filter(({ status }) => status !== 2)], rulesTypes, allWinners };
    }),

    '/getScheduledEventV2': checked(named, call => {
      playerOf(call);
      // An unknown event is null here, whereas `/getCompetitiveEvent` refuses it with a 404.
      const event = eventsOf(call.state).get(call.body.eventId);
      return event ? describeEvent(call.state, rooms, event) : null;
    }),

    '/getCompetitiveEvent': checked(named, call => {
      playerOf(call);
      return describeEvent(call.state, rooms, existingEvent(call.state, call.body.eventId));
    }),

    '/getAttendingScheduledEvents': call => {
      const own = attendanceOf(call.state).find({ playerId: playerOf(call).playerId });
      return { eventsAttending: own.map(({ eventId }) => eventId) };
    },

    '/addScheduledEventAttendee': checked(named, call => {
      const { playerId } = playerOf(call);
      const event = existingEvent(call.state, call.body.eventId);
      // The status also depends on the rooms, so the start time alone wouldn't tell whether the
      // event is over.
      if (statusOf(call.state, rooms, event) === 2) throw new Refusal(409, { message: 'The event is over' });
      // A host who follows the link to their own event is no guest of it.
      if (playerId !== event.playerId) attend(call.state, event.eventId, playerId);
      return {};
    }),

    '/removeScheduledEventAttendee': checked(named, call => {
      // The key is the event's id, a space and the player's id, and has to match the one under
      // which attendance is stored. The event itself isn't looked up, so leaving also works once
      // it is over.
      attendanceOf(call.state).delete(`${call.body.eventId} ${playerOf(call).playerId}`);
      return {};
    }),
  } satisfies Handlers<EventsApi>;
}
