/*
 * Builds the card of one session and later writes changes straight into its parts. The story's
 * cover is looked up once, and that lookup serves both the card and the layer behind a preview. A
 * failed lookup is forgotten, so the next request or the network's return tries again. Preview and
 * share read the story from the stream when they begin, so a changed episode reaches them without
 * a rebuild.
 */
import type { Lobby } from '../../../contracts/live/records';
import type { EpisodeNumber } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { El } from '../../core/elements';
import { createElement, html } from '../../core/markup';
import { getStoryImagePath } from '../../core/pictures/covers';
import { portrait, setPicture } from '../../core/ui/framed-picture';
import { icon } from '../../core/ui/icons';
import { partsOf, setShown } from '../../core/ui/parts';
import { whileLocked } from '../../core/ui/while-locked';
import { GUEST_PICTURE } from '../../multiplayer/room/guest-picture';
import { participantsOf } from './feed-rules';

/** The card of one running session. */
export class LiveStreamsPreviewItem {
  readonly el: HTMLElement;
  private readonly part: ReturnType<typeof partsOf>;
  /**
   * Holds the promise rather than its result, so that callers who come during the lookup share it.
   */
  private cover: Promise<string | undefined> | undefined;

  constructor(
    readonly stream: Lobby,
    join: () => Promise<unknown>,
  ) {
    this.el = createElement(html`
      <article class="stream-card">
        <div class="stream-cover"></div>
        <header>
          ${portrait(stream.avatar_url || GUEST_PICTURE)}
          <b class="stream-host" dir="auto">${stream.username}</b>
          <span class="stream-tag">Live</span>
          <span class="stream-count"><span class="unseen">Audience </span>${icon('person')}<span class="stream-number">${participantsOf(stream)}</span></span>
          <button class="stream-share" data-needs="links" aria-label="Share">
            <svg width="24" height="24" fill="currentColor" viewBox="0 0 24 24"><path d="M14 5l7 7-7 7v-4c-5 0-8 1-11 4 1-6 4-9 11-10z"/></svg>
          </button>
        </header>
        <span class="spinner"></span>
        <p class="stream-status" role="status"></p>
        <button class="stream-join">Tap to Join &amp; Chat</button>
      </article>`);
    this.part = partsOf(this.el);
    this.part('stream-join').onclick = () => void whileLocked(this.part('stream-join'), join);
    // A share that fails leaves the card as it was and shows nothing here.
    this.part('stream-share').onclick = () => void this.shareEpisode().catch(() => undefined);
    void this.showCover(this.part('stream-cover'));
  }

  /** Puts the story's cover into that element too. A story that couldn't be had before is asked for again. */
  async showCover(frame: HTMLElement) {
    this.cover ??= this.findCover();
    const src = await this.cover;
    if (!src) return;
    // A frame that has its picture is skipped, so repeated calls add no second one. The card's own
    // frame is included because its first try may have failed.
    for (const place of [frame, this.part('stream-cover')])
      if (!place.firstChild) place.append(El('img', { src, alt: '', draggable: false }));
  }

  toggleLoading(isVisible: boolean) {
    setShown(this.part('spinner'), isVisible);
  }

  updateParticipantCount(count: number) {
    this.part('stream-number').textContent = String(count);
  }

  /** Somebody else may have taken the room over. */
  updateHost({ username, avatar_url }: Lobby) {
    this.part('stream-host').textContent = username;
    setPicture(this.el, avatar_url || GUEST_PICTURE);
  }

  /** The cover stays; the new story counts for the next preview, join and share. */
  updateStoryAndEpisode(episodeNumber: EpisodeNumber) {
    // The feed holds this same object and reads the story from it when a preview starts.
    this.stream.story_id = episodeNumber;
  }

  private storyInfo() {
    // A failed request is turned into a missing story, so callers handle one case.
    return app.episodes.getStoryInfo(this.stream.story_id, true).catch(() => undefined);
  }

  private async findCover() {
    const story = await this.storyInfo();
    this.el.classList.toggle('is-missing', !story);
    this.part('stream-status').textContent = story ? '' : 'missing data';
    if (!story) {
      // Runs after the await above, when showCover has already stored this promise; cleared any
      // earlier, the failed lookup would be kept.
      this.cover = undefined;
      // Listens for one event; if that try fails too, it registers the next.
      window.addEventListener('online', () => this.showCover(this.part('stream-cover')), { once: true });
    }
    // A story without a picture isn't missing: the empty result stays stored and the card goes
    // without a cover.
    const path = story && getStoryImagePath(story.book);
    return path ? app.storyManager.imageHost + path : undefined;
  }

  private async shareEpisode() {
    const story = await this.storyInfo();
    // The share names the story's first chapter, so a story without chapters isn't shared.
    const first = story?.book.chapters?.[0];
    if (!story || !first) return;
    const room = String(this.stream.sessionId);
    await app.storyManager.shareEpisode(story.bookId, first.id, story.version, 'streams_feed', false, room);
  }
}
