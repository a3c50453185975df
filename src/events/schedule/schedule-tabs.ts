/*
 * Switches one screen between a live feed and a list of scheduled events, and shows how many
 * sessions are running. The shared state is tabType, which select writes together with the look of
 * the tabs, while the preview controller is kept only as long as the feed is shown. The count
 * comes from a poller to which the class subscribes under one fixed name. Pausing drops the
 * subscription and the feed but keeps tabType, which resume needs to restore the right tab.
 */
import { app } from '../../app/registry';
import { partsOf, setShown } from '../../core/ui/parts';
import type { LiveFeedPlace } from '../../live/feed/live-feed-place';
import { LiveStreamsPreviewController } from '../../live/feed/live-streams-preview-controller';

export const TAB_TYPE = {
  NONE: 'none',
  LIVE_STREAMS: 'live_streams',
  SCHEDULED_STREAMS: 'scheduled_streams',
} as const;
export type TabType = (typeof TAB_TYPE)[keyof typeof TAB_TYPE];

const SUBSCRIBER = 'EventSchedule';

/** The schedule screen's two tabs, with the live feed and the count of running sessions. */
export class ScheduleTabs {
  tabType: TabType = TAB_TYPE.NONE;
  private liveStreamPreviewController: LiveStreamsPreviewController | undefined;
  private readonly part: ReturnType<typeof partsOf>;

  constructor(
    private readonly el: HTMLElement,
    private readonly createStream: LiveFeedPlace['createStream'],
  ) {
    this.part = partsOf(el);
  }

  get isLive() {
    return this.tabType === TAB_TYPE.LIVE_STREAMS;
  }

  /** Polls at once and follows the poller from then on. Resolves with the number of running sessions. */
  async countSessions() {
    this.subscribe();
    await app.Managers.streamsFeedManager.start(true);
    return this.showLiveCount();
  }

  showLiveStreams() {
    if (this.isLive) return;
    this.select(TAB_TYPE.LIVE_STREAMS);
    this.showLayers(true);
    this.liveStreamPreviewController = new LiveStreamsPreviewController({
      feedLayer: this.part('schedule-feed-layer'),
      previewLayer: this.part('schedule-preview-layer'),
      scrollHint: this.part('schedule-swipe-hint'),
      toggleScheduledTransparency: (isTransparent: boolean) =>
        this.toggleScheduledTransparency(isTransparent),
      createStream: this.createStream,
    });
    this.liveStreamPreviewController.init();
  }

  showScheduled() {
    if (this.tabType === TAB_TYPE.SCHEDULED_STREAMS) return;
    // Also runs when the tab was NONE and no controller exists; hideFeed copes with that and
    // brings the list's body into view.
    this.hideFeed();
    this.select(TAB_TYPE.SCHEDULED_STREAMS);
  }

  pause() {
    app.Managers.streamsFeedManager.unsubscribe(SUBSCRIBER);
    this.hideFeed();
  }

  resume() {
    this.subscribe();
    if (!this.isLive) return;
    this.hideFeed();
    // showLiveStreams returns at once while the live tab is selected, so the type is reset to make
    // it build a new controller.
    this.tabType = TAB_TYPE.NONE;
    this.showLiveStreams();
  }

  close() {
    this.pause();
    // With NONE, isLive is false, so the schedule's tab counts as selected and the create button
    // is shown.
    this.select(TAB_TYPE.NONE);
  }

  toggleScheduledTransparency(isTransparent: boolean) {
    this.el.classList.toggle('is-transparent', isTransparent);
  }

  private subscribe() {
    const poller = app.Managers.streamsFeedManager;
    // countSessions and resume can both come here with no pause between them; removing the name
    // first keeps callbacks from piling up.
    poller.unsubscribe(SUBSCRIBER);
    poller.subscribe(SUBSCRIBER, () => this.showLiveCount());
  }

  private showLiveCount() {
    const count = app.Managers.streamsFeedManager.getStreamsResult().lobbies.length;
    const badge = this.part('schedule-live-count');
    badge.textContent = String(count);
    setShown(badge, count > 0);
    return count;
  }

  private select(tabType: TabType) {
    // Must be set before the lines below, because isLive reads it.
    this.tabType = tabType;
    this.el.dataset.tab = tabType;
    this.part('schedule-live-tab').ariaSelected = String(this.isLive);
    this.part('schedule-title-tab').ariaSelected = String(!this.isLive);
    setShown(this.part('schedule-create'), !this.isLive);
  }

  private hideFeed() {
    this.showLayers(false);
    this.liveStreamPreviewController?.uninit();
    this.liveStreamPreviewController = undefined;
  }

  private showLayers(isFeedShown: boolean) {
    setShown(this.part('schedule-body'), !isFeedShown);
    setShown(this.part('schedule-feed-layer'), isFeedShown);
    setShown(this.part('schedule-preview-layer'), isFeedShown);
  }
}
