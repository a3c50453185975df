import type { BookRecord, EpisodeListEntry } from '../../../contracts/story-content';

/** A form for which the story search finds a book. */
export interface StoryForm {
  /** It is filled in during a live session, whose videos lie over the top of the page. */
  readonly showsVideos: boolean;
  /** The book that was picked with its episodes, and the first one when the player may stream it. */
  setStory(book: BookRecord, episodes: EpisodeListEntry[], preselected: EpisodeListEntry | undefined): void;
}
