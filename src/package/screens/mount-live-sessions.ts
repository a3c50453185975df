import { app } from '../../app/registry';
import { MULTIPLAYER_LIVES_LIST_POLL_INTERVALS } from '../../config/timers';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { stripAnswer } from '../../live/entry/strip-answer';
import { renderLiveSessionStrip } from '../live-strip/render-live-session-strip';

/** Mounts the main feed's strip of running sessions into its section. */
export function mountLiveSessions(container: HTMLElement) {
  const { analytics, streamsFeedManager } = app.Managers;
  return renderLiveSessionStrip({
    container,
    getMultiplayerLobbies: async () => streamsFeedManager.getStreamsResult(),
    liveSessionsPollIntervals: MULTIPLAYER_LIVES_LIST_POLL_INTERVALS,
    onClickStory: async multiplayerId => stripAnswer(await app.enterRoom('feedStrip', { multiplayerId })),
    displayNotificationModal: showNotice,
    analyticsOpenLiveSession: () => analytics.logEvent('open_live_session_strip'),
    analyticsCloseLiveSession: () => analytics.logEvent('close_live_session_strip'),
    isVisiblePermanently: false,
    // The open strip would lie over the faces on the covers.
    startsClosed: matchMedia('(height < 700px)').matches,
  });
}
