/*
 * Joins four groups of server event handlers into one table for a room and registers them on the
 * socket, then ties the host's video switch to the large video toggle.
 */
import type { RoomListeners } from '../../../contracts/live/room-events';
import type { LiveSocket } from '../live-socket';
import type { Room } from '../room/room';
import { connectionEvents } from './connection-events';
import { peopleEvents } from './people-events';
import { requestEvents } from './request-events';
import { storyEvents } from './story-events';

/** Makes the room follow the server, until the socket's listeners are cleared. */
export function listenToRoom(room: Room, socket: LiveSocket) {
  // A name present in two groups would keep only the later handler.
  const listeners: Partial<RoomListeners> = {
    ...connectionEvents(room),
    ...peopleEvents(room),
    ...requestEvents(room),
    ...storyEvents(room),
  };
  for (const [name, listener] of Object.entries(listeners)) socket.on(name as keyof RoomListeners, listener);
  room.video.hostSwitch.onTap = room.largeVideo.onToggleClick;
}
