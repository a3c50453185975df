/*
 * Keeps a track of cards in step with the polled sessions and plays a preview behind the one at
 * rest. A non-empty list from the poller adds, removes and updates cards; an empty one swaps them
 * for the invitation. The scroller reports swipes, and a new card at rest schedules a preview,
 * which waits, loads, starts hidden and is revealed once ready. Whatever interrupts it goes
 * through the same stop, which ends its scope so that late steps give up. Call init first and
 * uninit last.
 */
import type { Lobby, RoomId } from '../../../contracts/live/records';
import { app, registered } from '../../app/registry';
import { El } from '../../core/elements';
import { log } from '../../core/log';
import { Scope } from '../../core/scope';
import { setShown } from '../../core/ui/parts';
import { STREAM_FINISHED } from '../../multiplayer/room/room-notices';
import { norvanStorage } from '../../storage/norvan-storage';
import type { LiveStreamsPreviewStory } from '../preview/live-streams-preview-story';
import { type PreviewFeed, SCREEN_TYPE, type StreamUpdate } from '../preview/preview-feed';
import { compareStreams, participantsOf } from './feed-rules';
import type { LiveFeedPlace } from './live-feed-place';
import { LiveStreamsPreviewItem } from './live-streams-preview-item';
import { LiveStreamsScrollManager } from './live-streams-scroll-manager';
import { createMissingItemsView } from './no-streams-view';
import './live-feed.css';

const SUBSCRIBER = 'LiveStreamsPreviewController';
const HINT_SEEN = 'isStreamsFeedScrollIndicatorShownAlready';
/** Cards that the reader only passes open no connection. */
const PREVIEW_DELAY = 200;

/** The feed of running sessions: a card for each with a preview of the one in view, or the invitation to stream. */
export class LiveStreamsPreviewController implements PreviewFeed {
  /**
   * Its end marks the feed as closed, which a join still awaited checks before it touches the
   * list.
   */
  private readonly scope = new Scope();
  private cards: LiveStreamsPreviewItem[] = [];
  private readonly track = El('div', 'stream-cards');
  /**
   * Set exactly while the cards are shown, so its absence tells a non-empty poll to build the
   * list.
   */
  private scroller: LiveStreamsScrollManager | undefined;
  private missingView: HTMLElement | undefined;
  /** The card whose preview was scheduled last, until the feed heads for another. */
  private inView: LiveStreamsPreviewItem | undefined;
  /** From the wait before a preview until its stop. */
  private previewing = new Scope();
  /**
   * Missing during the delay and the import, and again after a stop.
   */
  private preview: LiveStreamsPreviewStory | undefined;
  /**
   * True once the preview has started well. A swipe hides the preview without resetting this, so
   * it can reappear when the swipe ends.
   */
  private isRevealed = false;
  private isSwiping = false;

  constructor(private readonly place: LiveFeedPlace) {}

  get streamPreviewWrapper() {
    return this.place.previewLayer;
  }

  init() {
    const poller = app.Managers.streamsFeedManager;
    this.place.toggleScheduledTransparency(true);
    poller.subscribe(SUBSCRIBER, ({ lobbies }) => this.liveStreamsLoaded(lobbies));
    // Not only a card's button: a link or a notification leads into a room too.
    this.scope.listen(window, 'room_entry', () => this.schedulePreview());
    // A broken line may have kept the preview from starting.
    this.scope.listen(window, 'online', () => {
      // A preview that is there already isn't restarted.
      if (!this.preview) this.schedulePreview();
    });
    // Has to come before the hint, which depends on the number of cards.
    this.liveStreamsLoaded(poller.getStreamsResult().lobbies);
    setShown(this.place.scrollHint, this.cards.length > 1 && !norvanStorage.get(HINT_SEEN));
  }

  uninit() {
    app.Managers.streamsFeedManager.unsubscribe(SUBSCRIBER);
    this.removeList();
    this.scope.end();
    this.place.feedLayer.replaceChildren();
    this.place.toggleScheduledTransparency(false);
  }

  isScreenWithBg() {
    const screen = this.preview?.screenType;
    // Without a preview the answer is yes.
    return !screen || screen === SCREEN_TYPE.LOBBY || screen === SCREEN_TYPE.CHOOSING_EPISODE;
  }

  /** The covers stay while the preview is hidden, whatever it shows. */
  toggleCoverBackground(isVisible: boolean) {
    this.track.classList.toggle('is-see-through', !isVisible && this.isPreviewVisible);
  }

  updateCurrentStreamData(
    sessionId: RoomId,
    { totalAppCount = 0, totalWebCount = 0, episodeNumber }: StreamUpdate,
  ) {
    const card = this.cards.find(({ stream }) => stream.sessionId === sessionId);
    // Two zeros count as no news, so an update with just an episode leaves the shown number alone.
    // With 3 in the app and no web count, the card shows 3.
    if (totalAppCount || totalWebCount) card?.updateParticipantCount(totalAppCount + totalWebCount);
    if (episodeNumber) card?.updateStoryAndEpisode(episodeNumber);
  }

  private get isPreviewVisible() {
    return this.isRevealed && !this.isSwiping;
  }

  private get streams() {
    return this.cards.map(card => card.stream);
  }

  private liveStreamsLoaded(lobbies: readonly Lobby[]) {
    if (!lobbies.length) return this.showMissing();
    const { added, removed } = compareStreams(this.streams, lobbies);
    // The card itself is remembered, since its index may shift below.
    const settled = this.scroller && this.cards[this.scroller.index];
    for (const card of this.cards) if (removed.includes(card.stream)) card.el.remove();
    // Comparing by identity works because compareStreams returns the removed streams as the very
    // objects that the cards hold.
    this.cards = this.cards.filter(card => !removed.includes(card.stream));
    for (const stream of added) {
      const card = new LiveStreamsPreviewItem(stream, () => this.joinStream(stream));
      this.cards.push(card);
      this.track.append(card.el);
    }
    for (const stream of lobbies) {
      const card = this.cards.find(one => one.stream.sessionId === stream.sessionId);
      // A list made of the cards' own streams has no news of them.
      if (card?.stream === stream) continue;
      card?.updateParticipantCount(participantsOf(stream));
      card?.updateHost(stream);
    }
    if (!this.scroller) return this.showList();
    // New cards go to the end and shift nobody; a removal can. With the third card settled and the
    // first one gone, the track realigns from index 2 to 1. If the settled card itself went, its
    // old index is settled anew: of A, B, C without B, index 1 is now C.
    if (!removed.length) return;
    if (settled && this.cards.includes(settled)) this.scroller.realign(this.cards.indexOf(settled));
    else this.scroller.settle(this.scroller.index);
  }

  private showList() {
    // Lets a later empty list build the invitation again.
    this.missingView = undefined;
    this.place.feedLayer.replaceChildren(this.track);
    this.scroller = new LiveStreamsScrollManager(this.track, {
      onSwipeStart: () => this.setSwiping(true),
      onSwipeStop: index => this.onSwipeStop(index),
      onSwipeAnimationStop: index => this.onSwipeAnimationStop(index),
    });
    this.scroller.realign(0);
    // The first card comes to rest without a swipe, so its preview is started by hand.
    this.onSwipeAnimationStop(0);
  }

  private removeList() {
    setShown(this.place.scrollHint, false);
    this.stopStoryPreview();
    this.scroller?.dispose();
    // With no card in view, a later room entry or return of the network schedules nothing.
    this.scroller = this.inView = undefined;
    this.cards = [];
    this.track.replaceChildren();
  }

  private showMissing() {
    // Further empty polls keep the invitation that is there.
    if (this.missingView) return;
    this.removeList();
    this.missingView = createMissingItemsView(this.place.createStream);
    this.place.feedLayer.replaceChildren(this.missingView);
  }

  private setSwiping(isSwiping: boolean) {
    this.isSwiping = isSwiping;
    this.preview?.toggleVisibility(this.isPreviewVisible);
  }

  private onSwipeStop(index: number) {
    // A swipe that falls back to the same card keeps its preview running, and doesn't count as
    // having understood the hint.
    if (this.cards[index] === this.inView) return;
    this.inView = undefined;
    this.stopStoryPreview();
    if (!norvanStorage.get(HINT_SEEN)) norvanStorage.set(HINT_SEEN, true);
    setShown(this.place.scrollHint, false);
  }

  private onSwipeAnimationStop(index: number) {
    const card = this.cards[index];
    // Comes before the check below: after a swipe back to the same card, its preview must become
    // visible again.
    this.setSwiping(false);
    if (!card || card === this.inView) return;
    this.inView = card;
    app.Managers.analytics.logEvent('live_feed_start_preview', { multiplayer_id: card.stream.sessionId });
    this.schedulePreview();
  }

  /** Stops the preview and starts that of the card in view, as soon as no room needs what it borrows. */
  private schedulePreview() {
    this.stopStoryPreview();
    const card = this.inView;
    if (!card) return;
    const previewing = this.scope.inner();
    // Stored so that the next stop can end this run; the callback keeps its own reference, because
    // the field may belong to a later run by then.
    this.previewing = previewing;
    card.toggleLoading(true);
    previewing.after(PREVIEW_DELAY, () => {
      // While a room is being entered or needs the socket, this starts the wait afresh, so the
      // feed tries again every 200 ms.
      if (app.isJoiningMultiplayer || app.multiplayerManager?.needsSocket) this.schedulePreview();
      else void this.startStoryPreview(card, previewing);
    });
  }

  private async startStoryPreview(card: LiveStreamsPreviewItem, previewing: Scope) {
    const { sessionId, story_id } = card.stream;
    // It shows between the fading of the card's own cover and the room's first picture.
    const backgroundCover = El('div', 'stream-cover stream-cover--behind');
    const container = El('div', 'live-streams-preview');
    this.streamPreviewWrapper.append(backgroundCover, container);
    void card.showCover(backgroundCover);
    let success = true;
    try {
      const { LiveStreamsPreviewStory } = await import('../preview/live-streams-preview-story');
      // The reader may have moved on during the import. The stop has removed both layers already,
      // so there is nothing to undo.
      if (previewing.isEnded) return;
      this.preview = new LiveStreamsPreviewStory(this, container, registered);
      // Hidden until init is through, so the cover stays in sight meanwhile.
      this.preview.toggleVisibility(false);
      await this.preview.init(sessionId, story_id);
    } catch (error) {
      log.warn('[LiveStreams] The preview could not start.', error);
      success = false;
    }
    app.Managers.analytics.logEvent('live_feed_started_preview', { success, multiplayer_id: sessionId });
    // After a stop, the preview field may already hold another card's preview, which this run must
    // not reveal or end.
    if (previewing.isEnded) return;
    card.toggleLoading(false);
    // The card stays in view with no preview, so the return of the network schedules another try.
    if (!success) return this.stopStoryPreview();
    this.isRevealed = true;
    // If a swipe is under way, the preview stays hidden until that swipe's end shows it.
    this.preview?.toggleVisibility(this.isPreviewVisible);
  }

  private stopStoryPreview() {
    // Ended first, so that a start still awaiting something finds its scope closed when it goes
    // on.
    this.previewing.end();
    this.isRevealed = false;
    this.preview?.uninit();
    this.preview = undefined;
    this.streamPreviewWrapper.replaceChildren();
    this.toggleCoverBackground(true);
  }

  /** The cards stay until the room's screen replaces them, so after a refused join the feed simply goes on. */
  private async joinStream(stream: Lobby) {
    const entry = await app.enterRoom('liveFeed', { multiplayerId: stream.sessionId });
    // For other outcomes the list stays as it is.
    if (this.scope.isEnded || entry.status !== 'error' || entry.message !== STREAM_FINISHED) return;
    // Takes the finished session out without waiting for a poll. The remaining streams are the
    // cards' own objects, so nothing is added or updated; if none remain, the invitation appears.
    this.liveStreamsLoaded(this.streams.filter(other => other !== stream));
  }
}
