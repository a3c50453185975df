/*
 * Keeps the scheduled events, who attends them and the periods in which none may start, and works
 * out what a reader sees of an event. Little of an event's progress is stored: its status follows
 * from the clock, from a flag that its story was begun, and from whether a live room is tied to it
 * at the moment. That tie lives in memory beside the state, so the functions need both the state
 * and the rooms.
 */
import { SCHEDULED_EVENT_TIME_BEFORE, type ScheduledEvent } from '../../contracts/game-server/events';
import { playersOf } from '../game-server/players';
import type { Room } from '../live/room';
import type { Rooms } from '../live/rooms';
import { type State, table } from '../plumbing/state';

const BEFORE_START = SCHEDULED_EVENT_TIME_BEFORE * 60_000;
const AFTER_START = 60 * 60_000;

/**
 * These fields are worked out anew for each description, so storing them would only let them go
 * stale.
 */
type Derived =
  | 'status'
  | 'startTime'
  | 'timeBefore'
  | 'timeAfter'
  | 'hostUsername'
  | 'avatarUrl'
  | 'multiplayerId'
  | 'attendees';

export interface StoredEvent extends Omit<ScheduledEvent, Derived> {
  /**
   * In milliseconds, unlike the ISO text that a reader gets.
   */
  start: number;
  /** Its room has begun the story. */
  hasStarted?: boolean;
}

export const eventsOf = table<StoredEvent>('scheduled-events', { indexes: [['start'], ['creatorId']] });
export const attendanceOf = table<{ eventId: number; playerId: string }>('event-attendance', {
  indexes: [['eventId'], ['playerId']],
});
/** Both ends belong to the period. */
export const blockedTimesOf = table<{ from: number; to: number }>('blocked-times');

/** The event that a room belongs to. Like the rooms, it is forgotten with a restart. */
export const eventIds = new WeakMap<Room, number>();

export const roomOfEvent = (rooms: Rooms, { eventId }: StoredEvent) =>
  rooms.all.find(room => eventIds.get(room) === eventId);

/**
 * A room without an event is looked up under id 0. A room whose event has been deleted keeps its
 * id here but finds no event.
 */
export const eventOfRoom = (state: State, room: Room | undefined) =>
  room && eventsOf(state).get(eventIds.get(room) ?? 0);

/**
 * An open room comes first: the event is live (1) even beyond its hour. Without one it is over (2)
 * once begun or an hour past its start, else waiting (0). With a start at 12:00 and no room, 12:59
 * gives 0 and 13:00 gives 2.
 */
export function statusOf(state: State, rooms: Rooms, event: StoredEvent) {
  if (roomOfEvent(rooms, event)) return 1;
  return event.hasStarted || state.now() >= event.start + AFTER_START ? 2 : 0;
}

/**
 * The first moment belongs to the window and the last doesn't, which agrees with the status
 * turning to 2 exactly an hour after the start.
 */
export const isInWindow = (state: State, { start }: StoredEvent) =>
  state.now() >= start - BEFORE_START && state.now() < start + AFTER_START;

export function describeEvent(state: State, rooms: Rooms, event: StoredEvent): ScheduledEvent {
  // The two stored fields that the contract doesn't know are taken out here, so they don't reach
  // the reader.
  const { start, hasStarted: _, ...fields } = event;
  const host = playersOf(state).get(event.playerId);
  const at = (time: number) => new Date(time).toISOString();
  return {
    ...fields,
    status: statusOf(state, rooms, event),
    startTime: at(start),
    timeBefore: at(start - BEFORE_START),
    timeAfter: at(start + AFTER_START),
    hostUsername: host?.name ?? '',
    avatarUrl: host?.avatarUrl ?? '',
    multiplayerId: roomOfEvent(rooms, event)?.id ?? 0,
    attendees: attendanceOf(state).count({ eventId: event.eventId }),
  };
}

export function addEvent(state: State, fields: Omit<StoredEvent, 'eventId'>) {
  const eventId = state.nextId('scheduled-event');
  return eventsOf(state).set(eventId, { ...fields, eventId });
}

/**
 * The attendance goes with the event, since nothing else would remove those rows.
 */
export function deleteEvent(state: State, eventId: number) {
  eventsOf(state).delete(eventId);
  attendanceOf(state).deleteAll({ eventId });
}

/**
 * The key joins event and player, so attending again overwrites the same row and the count stays
 * right.
 */
export const attend = (state: State, eventId: number, playerId: string) =>
  void attendanceOf(state).set(`${eventId} ${playerId}`, { eventId, playerId });
