import type { RoomId } from '../../../contracts/live/records';
import { MULTIPLAYER_HEARTBEAT } from '../../config/timers';
import type { Room } from './room';
import { logHeartbeatEvent } from './room-analytics';

/** Tells the server that the player is still there, at each whole minute from now on, and at last that they go. */
export function startHeartbeat(room: Room, multiplayer_id: RoomId) {
  const since = Date.now();
  let heartbeats = 0;
  const report = (event: string, command: 'heartbeat' | 'heartbeatStop') => {
    const videos = room.video.getNumberOfUsers();
    const total_time = Date.now() - since;
    logHeartbeatEvent(room, event, { heartbeats, multiplayer_id, total_time, videos });
    room.server[command](multiplayer_id, heartbeats, videos);
  };
  /** A phone that slept through some minutes sends one beat, and none to catch up. */
  const arm = () => {
    const delay = MULTIPLAYER_HEARTBEAT - ((Date.now() - since) % MULTIPLAYER_HEARTBEAT);
    room.visit.after(delay, () => {
      heartbeats++;
      report('multiplayer_heartbeat', 'heartbeat');
      arm();
    });
  };
  arm();
  room.visit.add(() => report('multiplayer_heartbeat_stop', 'heartbeatStop'));
  logHeartbeatEvent(room, 'multiplayer_heartbeat_start', { heartbeats, multiplayer_id });
}
