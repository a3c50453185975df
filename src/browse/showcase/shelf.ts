import type { BookRecord, EpisodeListEntry } from '../../../contracts/story-content';
import type { User } from '../../account/player/user';
import type { StoryManager } from '../../catalog/story-manager';
import type { ChoiceMemoryManager } from '../../memory/choice-memory-manager';

export interface ShelfPartners {
  stories: Pick<StoryManager, 'getEpisodeList' | 'getStoriesIdsBySearchAndTags' | 'getStoryById'>;
  player: () => Pick<User, 'getStoryCurrentEpisodeId' | 'hasStoryProgress'>;
  progress: () => Pick<ChoiceMemoryManager, 'getAvailableEpisodes'>;
}

/** Where the reader is in a book. */
export interface ReadingPlace {
  episodes: EpisodeListEntry[];
  /** The one to read now, from 0. */
  next: number;
  /** Whether that one is in progress, or why it isn't: a new book, a new episode, or all are read. */
  progress: 'unread' | 'reading' | 'new episode' | 'finished';
}

/** The library's books and the reader's places in them. */
export class Shelf {
  constructor(private readonly partners: ShelfPartners) {}

  /** Throws when the library can't be asked or none of its books be had. */
  async loadBooks(): Promise<BookRecord[]> {
    const { stories } = this.partners;
    const { results } = await stories.getStoriesIdsBySearchAndTags();
    const books = await Promise.all(results.map(id => stories.getStoryById(id)));
    const found = books.filter(book => book !== null);
    if (results.length && !found.length) throw new Error('No book could be loaded.');
    return found;
  }

  isBegun({ id }: BookRecord): boolean {
    const player = this.partners.player();
    // Right after an episode's end, the book has no place until that is saved.
    return player.hasStoryProgress(id) || player.getStoryCurrentEpisodeId(id) !== undefined;
  }

  async findPlace(book: BookRecord): Promise<ReadingPlace> {
    const { id } = book;
    const { stories, player, progress } = this.partners;
    const episodes = (await stories.getEpisodeList(id))?.episodes ?? [];
    if (!this.isBegun(book)) return { episodes, next: 0, progress: 'unread' };
    const known = await progress().getAvailableEpisodes(id, episodes);
    const current = known?.currentEpisodeId ?? player().getStoryCurrentEpisodeId(id);
    const index = Math.max(
      0,
      episodes.findIndex(episode => episode.id === current),
    );
    if (!known?.isCurrentEpisodeComplete) return { episodes, next: index, progress: 'reading' };
    return index < episodes.length - 1
      ? { episodes, next: index + 1, progress: 'new episode' }
      : { episodes, next: index, progress: 'finished' };
  }
}
