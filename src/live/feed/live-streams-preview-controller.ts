import type { Lobby } from '../../../contracts/live/records';
import { app } from '../../app/registry';
import { createElement, html } from '../../core/markup';
import { setShown } from '../../core/ui/parts';
import type { LiveFeedPlace } from '../../events/schedule/schedule-tabs';
import { STREAM_FINISHED } from '../../multiplayer/room/room-notices';
import { norvanStorage } from '../../storage/norvan-storage';
import { compareStreams } from './feed-rules';
import { LiveStreamsPreviewItem } from './live-streams-preview-item';
import { LiveStreamsScrollManager } from './live-streams-scroll-manager';
import { createMissingItemsView } from './no-streams-view';
import './live-feed.css';

const SUBSCRIBER = 'LiveStreamsPreviewController';
const HINT_SEEN = 'isStreamsFeedScrollIndicatorShownAlready';

/** The feed of running sessions: a card for each, or the invitation to stream. */
export class LiveStreamsPreviewController {
  private cards: LiveStreamsPreviewItem[] = [];
  private readonly track = createElement(html`<div class="stream-cards"></div>`);
  private scroller: LiveStreamsScrollManager | undefined;
  private missingView: HTMLElement | undefined;
  private inView: LiveStreamsPreviewItem | undefined;
  private isEnded = false;

  constructor(private readonly place: LiveFeedPlace) {}

  init() {
    const poller = app.Managers.streamsFeedManager;
    this.place.toggleScheduledTransparency(true);
    poller.subscribe(SUBSCRIBER, ({ lobbies }) => this.update(lobbies));
    this.update(poller.getStreamsResult().lobbies);
    setShown(this.place.scrollHint, this.cards.length > 1 && !norvanStorage.get(HINT_SEEN));
  }

  uninit() {
    this.isEnded = true;
    app.Managers.streamsFeedManager.unsubscribe(SUBSCRIBER);
    this.removeList();
    this.place.feedLayer.replaceChildren();
    this.place.toggleScheduledTransparency(false);
  }

  private get streams() {
    return this.cards.map(card => card.stream);
  }

  private update(lobbies: readonly Lobby[]) {
    if (!lobbies.length) return this.showMissing();
    const { added, removed } = compareStreams(this.streams, lobbies);
    const settled = this.scroller && this.cards[this.scroller.index];
    for (const card of this.cards) if (removed.includes(card.stream)) card.el.remove();
    this.cards = this.cards.filter(card => !removed.includes(card.stream));
    for (const stream of added) {
      const card = new LiveStreamsPreviewItem(stream, () => this.joinStream(stream));
      this.cards.push(card);
      this.track.append(card.el);
    }
    if (!this.scroller) return this.showList();
    if (!removed.length) return;
    if (settled && this.cards.includes(settled)) this.scroller.realign(this.cards.indexOf(settled));
    else this.scroller.settle(this.scroller.index);
  }

  private showList() {
    this.missingView = undefined;
    this.place.feedLayer.replaceChildren(this.track);
    this.scroller = new LiveStreamsScrollManager(this.track, {
      onSwipeStop: index => this.onSwipeStop(index),
      onSwipeAnimationStop: index => this.onSwipeAnimationStop(index),
    });
    this.scroller.realign(0);
    this.onSwipeAnimationStop(0);
  }

  private removeList() {
    setShown(this.place.scrollHint, false);
    this.scroller?.dispose();
    this.scroller = this.inView = undefined;
    this.cards = [];
    this.track.replaceChildren();
  }

  private showMissing() {
    if (this.missingView) return;
    this.removeList();
    this.missingView = createMissingItemsView(this.place.createStream);
    this.place.feedLayer.replaceChildren(this.missingView);
  }

  private onSwipeStop(index: number) {
    if (this.cards[index] === this.inView) return;
    if (!norvanStorage.get(HINT_SEEN)) norvanStorage.set(HINT_SEEN, true);
    setShown(this.place.scrollHint, false);
  }

  private onSwipeAnimationStop(index: number) {
    const card = this.cards[index];
    if (!card || card === this.inView) return;
    this.inView = card;
    app.Managers.analytics.logEvent('live_feed_start_preview', { multiplayer_id: card.stream.sessionId });
  }

  /** The feed stays until the room's screen replaces it, so a refused join leaves it usable. */
  private async joinStream(stream: Lobby) {
    const entry = await app.enterRoom('liveFeed', {
      storyId: stream.story_id,
      multiplayerId: stream.sessionId,
    });
    if (this.isEnded || entry.status !== 'error' || entry.message !== STREAM_FINISHED) return;
    this.update(this.streams.filter(other => other !== stream));
  }
}
