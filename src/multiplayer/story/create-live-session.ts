import { app } from '../../app/registry';
import type { Scope } from '../../core/scope';
import { type LiveSession, type RoomScreen, readingAlone } from '../../story/live/live-session';
import type { MultiplayerManager } from '../multiplayer-manager';
import { REMOVED_BY_HOST, SHUT_DOWN_NOTICE_MS, showNotice } from '../room/room-notices';

/** The story screen closes when the session ends, and leaves the room when it closes. */
function roomScreen(room: MultiplayerManager): RoomScreen {
  /** Ends with the visit that the screen shows: its closing then concerns no room. */
  let shown: Scope | undefined;
  const close = (notice?: string, timeout?: number) => {
    room.closeRoomScreen();
    if (notice) showNotice(notice, timeout);
  };
  return {
    ...readingAlone.screen,
    open() {
      shown?.end();
      shown = room.visit.inner();
      shown.listen(window, 'multiplayermanager_kicked', () => close(REMOVED_BY_HOST));
      shown.listen(window, 'multiplayer_shut_down', event =>
        close(event.detail.message, SHUT_DOWN_NOTICE_MS),
      );
      shown.listen(window, 'multiplayer_disconnected', () => close());
    },
    start() {
      room.enableLargeVideoSwitch(room.canBroadcast);
      room.displayVideoTooltip(room.video.isShowingLargeVideo());
    },
    cleanup() {
      if (!shown || shown.isEnded) return;
      shown.end();
      const wasPlaying = room.playing;
      room.playing = false;
      room.leaveRoom(wasPlaying);
    },
  };
}

/** What the story screen gets while it plays a room's story. */
export const createLiveSession = (room: MultiplayerManager): LiveSession => ({
  room,
  get server() {
    return room.server;
  },
  video: {
    get joined() {
      return app.Managers.videoBroadcaster.joined;
    },
    get isShowingLargeVideo() {
      return app.Managers.videoBroadcaster.isShowingLargeVideo();
    },
  },
  screen: roomScreen(room),
});
