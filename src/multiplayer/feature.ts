/*
 * Hooks multiplayer into the app. Installing puts the function that opens the page of running
 * sessions on the shared `app` object, and the factories under `managers` supply the server
 * connection and the competition's manager. `ServerMultiplayer` gets everything it needs from the
 * app as options, so the gateway, the player and the store reach it from here.
 */
import { feature } from '../app/feature';
import { app } from '../app/registry';
import { tellNetworkFailure } from '../app/tell-network-failure';
import {
  multiplayerApiVersion,
  multiplayerPort,
  multiplayerSocketVersion,
  multiplayerUrl,
} from '../config/environments';
import { viewManager } from '../core/ui/pages/view-manager';
import { norvanStorage } from '../storage/norvan-storage';
import { competitiveModeManager } from './competition/competitive-mode-manager';
import { ServerMultiplayer } from './server-multiplayer';
import type { StorySessions } from './sessions/story-lobby-list';

declare module '../app/registry' {
  interface App {
    /** Pushes the page of an episode's running sessions. It never rejects. */
    showStoryLobbyList(episode: StorySessions): Promise<void>;
  }
}

export const multiplayer = feature({
  install() {
    // The page's code loads at the call, and a failed download ends in the network notice instead
    // of a rejection.
    app.showStoryLobbyList = episode =>
      import('./sessions/story-lobby-list')
        .then(({ StoryLobbyList }) => void viewManager.push(StoryLobbyList.sharedInstance, episode))
        .catch(() => void tellNetworkFailure());
  },
  managers: {
    serverMultiplayer: () =>
      new ServerMultiplayer({
        url: multiplayerUrl,
        port: multiplayerPort,
        apiVersion: multiplayerApiVersion,
        socketVersion: multiplayerSocketVersion,
        platform: app.Managers.serverGateway.platformName,
        // A function, so that each message carries the user of that moment.
        player: () => app.user,
        send: (url, body) => app.Managers.serverGateway.send(url, { body }),
        store: norvanStorage,
        showMaintenanceScreen: () => app.getInstance().showMaintenanceScreen(true),
      }),
    competitiveModeManager: () => competitiveModeManager,
  },
});
