import { app } from '../../app/registry';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { LiveStoryScreen } from '../story/live-story-screen';

/** Gives the story screen its side of a room. Every way into a room calls it first. */
export function prepareLiveSession() {
  app.liveSession ??= {
    room,
    get server() {
      return room.server;
    },
    video: {
      get isShowingLargeVideo() {
        return room.video.isShowingLargeVideo();
      },
    },
    screen: new LiveStoryScreen(),
  };
}
