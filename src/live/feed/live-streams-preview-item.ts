import type { Lobby } from '../../../contracts/live/records';
import { app } from '../../app/registry';
import { createElement, html } from '../../core/markup';
import { getStoryImagePath } from '../../core/pictures/covers';
import { portrait } from '../../core/ui/framed-picture';
import { icon } from '../../core/ui/icons';
import { partsOf, setShown } from '../../core/ui/parts';
import { participantsOf } from './feed-rules';

/** The card of one running session. */
export class LiveStreamsPreviewItem {
  readonly el: HTMLElement;
  private readonly part: ReturnType<typeof partsOf>;

  constructor(
    readonly stream: Lobby,
    join: () => unknown,
  ) {
    this.el = createElement(html`
      <article class="stream-card">
        <img class="stream-cover removed" alt="" draggable="false" />
        <header>
          ${portrait(stream.avatar_url)}
          <b class="stream-host">${stream.username}</b>
          <span class="stream-tag">Live</span>
          <span class="stream-count">${icon('person')}<span class="stream-number">${participantsOf(stream)}</span></span>
          <button class="stream-share" aria-label="Share">
            <svg width="24" height="24" fill="currentColor" viewBox="0 0 24 24"><path d="M14 5l7 7-7 7v-4c-5 0-8 1-11 4 1-6 4-9 11-10z"/></svg>
          </button>
        </header>
        <p class="stream-status" role="status"><span class="spinner"></span></p>
        <button class="stream-join">Tap to Join &amp; Chat</button>
      </article>`);
    this.part = partsOf(this.el);
    this.part('stream-join').onclick = join;
    this.part('stream-share').onclick = () => void this.shareEpisode().catch(() => undefined);
    void this.showStory();
  }

  private storyInfo() {
    return app.episodes.getStoryInfo(this.stream.story_id, true).catch(() => undefined);
  }

  private async showStory() {
    const story = await this.storyInfo();
    this.part('stream-status').textContent = story ? '' : 'missing data';
    const path = story && getStoryImagePath(story.book);
    if (!path) return;
    const cover = this.part<HTMLImageElement>('stream-cover');
    cover.onload = () => setShown(cover, true);
    cover.src = app.storyManager.imageHost + path;
  }

  private async shareEpisode() {
    const story = await this.storyInfo();
    const first = story?.book.chapters?.[0];
    if (!story || !first) return;
    const room = String(this.stream.sessionId);
    await app.storyManager.shareEpisode(story.bookId, first.id, story.version, 'streams_feed', false, room);
  }
}
