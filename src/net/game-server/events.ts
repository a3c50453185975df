/*
 * Turns calls about scheduled events, attendance and competitions into posts to the game server. A
 * method builds its body from its arguments, where it has any, and hands back the promise of
 * `server.post`, so a failure reaches the caller. The object keeps no state of its own; the admin
 * key comes from the player at the moment of the call.
 */
import type { AdminEventFields, EventFields } from '../../../contracts/game-server/events';
import type { GameServerConnection } from './connection';

/** The schedule of live and competitive events. */
export function events(server: GameServerConnection) {
  // Calls `player()` for each request, so a key set after this object was built still goes along.
  const adminKey = () => ({ adminKey: server.options.player().adminKey });

  return {
    getScheduledEvent: (eventId: number) => server.post('/getScheduledEventV2', { eventId }),
    getEventSchedule: () => server.post('/getEventScheduleV2', adminKey()),
    addScheduledEvent: (event: EventFields) => server.post('/addScheduledEvent', event),
    updateScheduledEvent: (eventId: number, event: EventFields) =>
      server.post('/updateScheduledEvent', { eventId, ...event }),
    // The key is spread last, so a field of that name in `event` can't replace it.
    addScheduledEventAsAdmin: (event: AdminEventFields) =>
      server.post('/addScheduledEventAsAdmin', { ...event, ...adminKey() }),
    updateScheduledEventAsAdmin: (eventId: number, event: AdminEventFields) =>
      server.post('/updateScheduledEventAsAdmin', { eventId, ...event, ...adminKey() }),
    deleteScheduledEvent: (eventId: number) => server.post('/deleteScheduledEvent', { eventId }),
    addScheduledEventAttendee: (eventId: number) => server.post('/addScheduledEventAttendee', { eventId }),
    removeScheduledEventAttendee: (eventId: number) =>
      server.post('/removeScheduledEventAttendee', { eventId }),
    getAttendingScheduledEvents: () => server.post('/getAttendingScheduledEvents'),
    // Shares its address with `getCompetitiveScheduledEvent`; here the body holds the admin key,
    // there a `multiplayerId`.
    getCompetitiveEvents: () => server.post('/getCompetitiveEvents', adminKey()),
    getCompetitiveEvent: (eventId: number) => server.post('/getCompetitiveEvent', { eventId }),
    /** The event that a room plays is the first of the answer's `event`. */
    getCompetitiveScheduledEvent: (multiplayerId: number) =>
      server.post('/getCompetitiveEvents', { multiplayerId }),
  };
}
