/*
 * Builds the markup for the info button and for the card it opens, from the details handed in and
 * without any state of its own.
 */
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { html } from '../../core/markup';
import { getStoryThumbnailPath } from '../../core/pictures/covers';
import { icon } from '../../core/ui/icons';

export interface StoryInfoDetails {
  episode: EpisodeMetadata;
  imageHost: string;
  authors: string[];
  /** What the host of a room keeps of its hearts. */
  revenue?: string;
}

/**
 * `aria-expanded` must start as "false": `StoryInfo` uses it as its record of whether the card is
 * wanted.
 */
export const storyInfoButton = () => html`
  <button type="button" class="icon-button story-info-tooltip-button" aria-label="About this story" aria-expanded="false">
    ${icon('info')}
  </button>`;

/**
 * The whole card is a button, so it holds only spans and other inline elements, as HTML allows no
 * blocks in there. An empty list of authors simply adds no lines.
 */
export const storyInfo = ({ episode, imageHost, authors, revenue }: StoryInfoDetails) => html`
  <button type="button" class="story-tooltip-container" title="Close">
    <img class="story-tooltip-image" src="${imageHost}${getStoryThumbnailPath(episode.book)}" alt="">
    <span class="story-tooltip-text">
      <strong class="line-clamp-2" dir="auto">${episode.book.bookTitle}</strong>
      <span class="line-clamp-2" dir="auto">${episode.title}</span>
      <span class="story-tooltip-number">(Episode ${episode.chapter})</span>
      ${authors.map(name => html`<span class="story-tooltip-author line-clamp-2" dir="auto">${name}</span>`)}
      ${revenue && html`<span class="story-tooltip-revenue">${revenue}</span>`}
    </span>
  </button>`;
