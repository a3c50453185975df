import { feature } from '../app/feature';
import { app } from '../app/registry';
import { tellNetworkFailure } from '../app/tell-network-failure';
import { NETWORK_FAILURE } from '../config/texts';
import { platform } from '../platform/platform';
import type { EntryPoint, EntryResult, EntryTarget } from './entry/entry-points';
import { StreamsFeedManager } from './feed/streams-feed-manager';
import { VideoBroadcastManager } from './video/video-broadcast-manager';

declare module '../app/registry' {
  interface App {
    /** The player is on the way into a live room. */
    isJoiningMultiplayer?: boolean;
    /** The way into a room for every screen that offers one. It never rejects. */
    enterRoom(point: EntryPoint, target: EntryTarget): Promise<EntryResult>;
  }
}

const loadEntry = () => import('./entry/enter-room');
let entry: ReturnType<typeof loadEntry> | undefined;

export const live = feature({
  install() {
    app.enterRoom = async (point, target) => {
      // Taps wait for the code together: loading it for each could turn their order round.
      entry ??= loadEntry();
      const code = await entry.catch(() => {
        entry = undefined;
        void tellNetworkFailure();
      });
      // A room doesn't begin below the phone's question, and may have one about the microphone.
      await app.getInstance().whenAnswered();
      return code?.enterRoom(point, target) ?? { status: 'error', message: NETWORK_FAILURE };
    };
  },
  managers: {
    streamsFeedManager: () => new StreamsFeedManager(),
    videoBroadcaster: () =>
      new VideoBroadcastManager({
        port: platform.video,
        room: () => app.multiplayerManager,
        playerId: () => app.user.userData.id,
        renderer: () => app.Views.story?.renderer,
        logEvent: (name, parameters) => app.Managers.analytics.logEvent(name, parameters),
      }),
  },
  screens: {
    Lobby: async () => (await import('./lobby/lobby')).Lobby.create(),
  },
});
