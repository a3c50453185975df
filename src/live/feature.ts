import { feature } from '../app/feature';
import { app } from '../app/registry';
import { platform } from '../platform/platform';
import { StreamsFeedManager } from './feed/streams-feed-manager';
import { VideoBroadcastManager } from './video/video-broadcast-manager';

export const live = feature({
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
});
