/*
 * Puts a room's session controls on the story screen and keeps the join button in step with the
 * video channel. Room changes redraw the buttons from `room.video.joined`, while a tap on the
 * button runs through permission, join and unmute and then switches the buttons at once. All
 * listeners hang on the scope that is passed in.
 */
import type { Scope } from '../../core/scope';
import { setShown } from '../../core/ui/parts';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { onRoomChange } from '../../multiplayer/widgets/room-changes';
import type { StoryOnScreen } from '../../story/live/live-session';
import { addBreadcrumb } from '../../story/reading-reports';
import { SessionChrome } from '../session-chrome';

/** How the video channel arranges itself for a player who joins it late. */
const JOINING_VIDEO_MODE = 1;

/** Tells whether the player allowed camera and microphone. */
async function joinVideo() {
  const { partners, video, visit } = room;
  addBreadcrumb('MP Join button clicked');
  const tap = { player_id: partners.user.id, multiplayer_room_id: room.getRoomId(), source: 'story' };
  partners.Managers.analytics.logEvent('video_chat_start_pressed', tap);
  if (!(await video.requestPermissions())) return false;
  // The visit can end while the permission prompt is open; joining then would open a channel for a
  // room already left.
  if (visit.isEnded) return true;
  video.joinChannel(`room${room.multiplayerId}`, partners.user.id, room.canBroadcast, JOINING_VIDEO_MODE);
  video.muteAudio(false);
  // `muteVideo` is a toggle, so without this check a camera that is already on would be turned
  // off.
  if (video.isVideoMuted()) video.muteVideo();
  return true;
}

/** The room's controls and panels on the story screen, until the scope ends. */
export function createStoryChrome(
  scope: Scope,
  { play, el, topPanel }: StoryOnScreen,
  onNewHost: () => void,
) {
  const chrome = new SessionChrome(scope, {
    screen: 'story',
    el,
    topPanel,
    episode: play.metadata,
    // A function, so that host, branch and revision are read at the moment of a cheer and not when
    // the chrome is built.
    getCheerContext: () => ({
      cheeredPlayerId: room.hostId ?? '',
      episodeUid: play.metadata.id,
      nodeId: play.state.currentPath?.branch ?? null,
      branchId: play.state.currentPath?.branchId ?? null,
      revision: play.state.storyRevision,
      gameState: 'story',
    }),
    onNewHost,
  });
  const { controls } = chrome;
  const showVideoButtons = (isInVideo: boolean) => {
    setShown(controls.button('join'), !isInVideo);
    controls.el.classList.toggle('is-outside-video', !isInVideo);
  };
  const update = () => {
    showVideoButtons(room.video.joined);
    topPanel.setMyProgressVisibility();
  };
  onRoomChange(scope, update);
  update();
  scope.listen(controls.button('join'), 'click', async () => {
    if (await joinVideo()) showVideoButtons(true);
  });
  return chrome;
}
