/*
 * Holds the markup for the end of an episode: the card that offers the next one, and the screen
 * for when none can be played. The end screen is a frame with empty places, into which the results
 * of bookStatus and authorSection are put once the book and the author are known. Class names are
 * also the handles by which the callers find buttons and places, so renaming one means changing
 * its users too.
 */
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { html } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import type { AuthorRecord } from '../state/screen-state';
import { STORY_ICONS } from '../story-icons';
import { creatorPicture } from './creator-picture';

export function nextEpisodeCard({ title, chapter, description }: EpisodeMetadata) {
  // For chapter 3, the title "Episode 3" in any letter case only repeats the number, so the header
  // leaves the number out. "Episode 3: The Door" is not equal and keeps it.
  const isNumberAlone = title.toUpperCase() === `EPISODE ${chapter}`;
  return html`
    <section class="next-episode-direction">
      <p class="next-episode-header">${STORY_ICONS.unlocked}Next Episode: ${!isNumberAlone && html`<span class="next-episode-number">Episode ${chapter}</span>`}</p>
      <h2 class="next-episode-title line-clamp-2 ${isNumberAlone && 'episode-number-removed'}" dir="auto">${title}</h2>
      <p class="next-episode-description" dir="auto">${description}</p>
      <button type="button" class="button button--primary next-ep-play-button">Play</button>
      <button type="button" class="button button--quiet next-ep-home-button">Exit</button>
    </section>`;
}

export const endScreen = html`
  <section class="story-end">
    <div class="story-end__cover-buttons">
      <button type="button" class="icon-button absolute-share-button" data-needs="links" aria-label="Share">${STORY_ICONS.share}</button>
      <button type="button" class="absolute-comments-button" title="Comments">${icon('chat')}<span class="story-end__comment-count"></span></button>
    </div>
    <div class="story-end__main">
      <header class="story-end__status"></header>
      <div class="story-end__author"></div>
      <h3 class="story-end__more">More for you...</h3>
    </div>
    <button type="button" class="button button--secondary story-end-home-button">Exit</button>
  </section>`;

export const bookStatus = (isComplete: boolean) =>
  isComplete
    ? html`<h2>Season Complete!</h2>`
    : html`<h2>Next episode coming soon</h2><p>Follow the creator<br>for updates</p>`;

/**
 * The Follow button, the hint and the "Following" mark are all in the markup together. The caller
 * must hide those that don't apply and fill in the followers, and do so again after each change.
 */
export const authorSection = ({ name, profileImage }: AuthorRecord, isComplete: boolean) => html`
  <button type="button" class="story-end__profile">
    <span class="episode-end-creator-image">${creatorPicture(name, profileImage)}</span>
    <span><strong class="episode-end-author-name line-clamp-2" dir="auto">${name}</strong><span class="story-end__followers"></span></span>
  </button>
  <button type="button" class="button button--primary button--small story-end-follow-button">Follow</button>
  <span class="story-end__following">${icon('check')}Following</span>
  <p class="story-end__hint">Follow to get notified of ${isComplete ? 'new series' : 'the next episode'}!</p>`;
