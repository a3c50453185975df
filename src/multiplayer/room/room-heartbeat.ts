import type { RoomId } from '../../../contracts/live/records';
import { MULTIPLAYER_HEARTBEAT } from '../../config/timers';
import { cancelTimer, replaceTimer } from '../../core/timing/replace-timer';
import type { ServerMultiplayer } from '../server-multiplayer';

export interface HeartbeatPartners {
  server(): Pick<ServerMultiplayer, 'heartbeat' | 'heartbeatStop'>;
  /** The videos that the player sees. */
  videoCount(): number;
  logEvent(name: string, data: Record<string, unknown>): void;
}

interface Beating {
  room: RoomId;
  beats: number;
  since: number;
}

/** Tells the server that the player is still there: at each whole minute after the room was confirmed. */
export class RoomHeartbeat {
  private running: Beating | undefined;

  constructor(private readonly partners: HeartbeatPartners) {}

  heartbeatStart(room: RoomId | null) {
    if (!room || room === this.running?.room) return;
    this.heartbeatStop();
    this.running = { room, beats: 0, since: Date.now() };
    this.arm(this.running);
    this.partners.logEvent('multiplayer_heartbeat_start', { heartbeats: 0, multiplayer_id: room });
  }

  heartbeatStop() {
    if (!this.running) return;
    this.report(this.running, 'multiplayer_heartbeat_stop', 'heartbeatStop');
    this.running = undefined;
    cancelTimer(this, 'beat');
  }

  private heartbeat(running: Beating) {
    running.beats++;
    this.report(running, 'multiplayer_heartbeat', 'heartbeat');
    this.arm(running);
  }

  /** A phone that slept through some minutes sends one beat, and none to catch up. */
  private arm(running: Beating) {
    const delay = MULTIPLAYER_HEARTBEAT - ((Date.now() - running.since) % MULTIPLAYER_HEARTBEAT);
    replaceTimer(this, 'beat', delay, () => this.heartbeat(running));
  }

  private report({ room, beats, since }: Beating, event: string, command: 'heartbeat' | 'heartbeatStop') {
    const videos = this.partners.videoCount();
    const total_time = Date.now() - since;
    this.partners.logEvent(event, { heartbeats: beats, multiplayer_id: room, total_time, videos });
    this.partners.server()[command](room, beats, videos);
  }
}
