import { feature } from '../app/feature';
import { app } from '../app/registry';
import { tellNetworkFailure } from '../app/tell-network-failure';
import {
  multiplayerApiVersion,
  multiplayerPort,
  multiplayerSocketVersion,
  multiplayerUrl,
} from '../config/environments';
import { NETWORK_FAILURE } from '../config/texts';
import { viewManager } from '../core/ui/pages/view-manager';
import { norvanStorage } from '../storage/norvan-storage';
import type { EntryPoint, EntryResult, EntryTarget } from './entry/entry-points';
import { ServerMultiplayer } from './server-multiplayer';
import type { StorySessions } from './sessions/story-lobby-list';

declare module '../app/registry' {
  interface App {
    /** The player is on the way into a live room. */
    isJoiningMultiplayer?: boolean;
    /** The way into a room for every screen that offers one. It never rejects. */
    enterRoom(point: EntryPoint, target: EntryTarget): Promise<EntryResult>;
    /** Pushes the page of an episode's running sessions. It never rejects. */
    showStoryLobbyList(episode: StorySessions): Promise<void>;
  }
}

export const multiplayer = feature({
  install() {
    app.enterRoom = async (point, target) => {
      const code = await import('./entry/enter-room').catch(() => void tellNetworkFailure());
      return code?.enterRoom(point, target) ?? { status: 'error', message: NETWORK_FAILURE };
    };
    app.showStoryLobbyList = episode =>
      import('./sessions/story-lobby-list')
        .then(({ StoryLobbyList }) => void viewManager.push(StoryLobbyList.sharedInstance, episode))
        .catch(() => void tellNetworkFailure());
  },
  screens: { Lobby: async () => (await import('./lobby/lobby')).Lobby.create() },
  managers: {
    serverMultiplayer: () =>
      new ServerMultiplayer({
        url: multiplayerUrl,
        port: multiplayerPort,
        apiVersion: multiplayerApiVersion,
        socketVersion: multiplayerSocketVersion,
        platform: app.Managers.serverGateway.platformName,
        player: () => app.user,
        send: (url, body) => app.Managers.serverGateway.send(url, { body }),
        store: norvanStorage,
        showMaintenanceScreen: () => app.getInstance().showMaintenanceScreen(true),
      }),
  },
});
