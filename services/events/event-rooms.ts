import { hasBlocked } from '../game-server/blocks';
import { mainPlayerIdOf, playersOf } from '../game-server/players';
import { registeredFor } from '../game-server/promotions';
import type { LivePart } from '../live/commands';
import type { Identity, Room } from '../live/room';
import type { Rooms } from '../live/rooms';
import type { State } from '../plumbing/state';
import { sendPush } from '../push/send-push';
import { attendanceOf, eventIds, eventOfRoom, eventsOf, isInWindow, roomOfEvent, statusOf } from './events';

/** The host's events with that episode. The one that is due comes first: they may have missed another. */
const eventsWith = (state: State, creatorId: number, episodeId?: string) =>
  eventsOf(state)
    .find({ creatorId })
    .filter(one => one.episodeId === episodeId)
    .sort((one, other) => Math.abs(one.start - state.now()) - Math.abs(other.start - state.now()));

/**
 * The room of this host's event that plays the episode, or has begun with it and gone on to another one: the one that
 * they lead, else that of the event that is due, else one that has lost its host.
 */
export function runningEventRoom(
  state: State,
  rooms: Rooms,
  { authorId, playerId }: Identity,
  storyId: number,
  episodeId?: string,
) {
  const isPlaying = (room: Room) =>
    room.storyId === storyId && eventOfRoom(state, room)?.creatorId === authorId;
  const due = eventsWith(state, authorId, episodeId).find(one => {
    const status = statusOf(state, rooms, one);
    return status === 1 || (status === 0 && isInWindow(state, one));
  });
  return (
    rooms.all.find(room => isPlaying(room) && room.hostId === playerId) ??
    (due && roomOfEvent(rooms, due)) ??
    rooms.all.find(room => isPlaying(room) && (!room.host || !due))
  );
}

/** No join names its event: a new room belongs to the one whose host, episode and time it matches. */
export const eventRooms = (({ state, rooms }) => {
  rooms.on('open', (room, { authorId: creatorId, mainPlayerId }) => {
    const event = eventsWith(state, creatorId, room.story.episode.entry.id).find(
      one => isInWindow(state, one) && statusOf(state, rooms, one) === 0,
    );
    if (!event) return;
    eventIds.set(room, event.eventId);
    const host = playersOf(state).get(event.playerId);
    const push = {
      title: `${host?.name} is live`,
      body: `“${event.eventTitle}” is about to begin.`,
      image: host?.avatarUrl,
      type: 'multiplayer',
      cta: 'Join',
      action: `gotohash:lobby/${room.id}/${event.playerId}`,
    };
    const attendees = attendanceOf(state)
      .find({ eventId: event.eventId })
      .map(({ playerId }) => playerId);
    // Guests who have signed in since may have asked twice.
    const called = [...attendees, ...registeredFor(state, event)].map(id => mainPlayerIdOf(state, id) ?? id);
    // Whom the host has blocked couldn't enter.
    for (const playerId of new Set(called))
      if (!hasBlocked(state, mainPlayerId, playerId)) sendPush(state, playerId, 'live_events', push);
  });

  rooms.on('start', room => {
    const event = eventOfRoom(state, room);
    if (event) event.hasStarted = true;
  });

  rooms.on('lobby', (room, lobby) => {
    const event = eventOfRoom(state, room);
    if (event) Object.assign(lobby, { eventId: event.eventId, event_title: event.eventTitle });
  });

  rooms.on('winners', (room, winners, game) => {
    const event = eventOfRoom(state, room);
    if (!event || game > 0) return;
    const ids = new Set(winners.map(({ mainPlayerId }) => mainPlayerId));
    event.winningPlayers = Object.fromEntries([...ids].map(id => [id, true]));
    const { type, amount = 0 } = event.rewardData ?? {};
    if (type !== 'hearts' && type !== 'coins') return;
    for (const id of ids) playersOf(state).get(id)![type] += amount;
  });

  return {};
}) satisfies LivePart;
