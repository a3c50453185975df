import type { BookId, EpisodeId } from '../../../contracts/story-content';

export interface FilteredListParameters {
  filter: string | null;
  episode: EpisodeId | null;
  book: BookId;
  authorName?: string | null;
  tag?: string | null;
}

export interface InstantStoryPlace extends Partial<FilteredListParameters> {
  /** In lower case. */
  screen: string;
}

interface Entry {
  screen: 'FilteredStories';
  params: FilteredListParameters;
}

const differs = (one?: string | null, other?: string | null) => Boolean(one || other) && one !== other;

/** The filtered lists that the reader went through, so that a story or a lobby leads back to the right one. */
export class InstantStoryHistory {
  private entries: Entry[] = [];

  push(params: FilteredListParameters) {
    this.entries.push({ screen: 'FilteredStories', params });
  }

  clear() {
    this.entries = [];
  }

  /** The last place that isn't where the reader is now; what lies above it is dropped. */
  pop(
    screen: string,
    filter: string | null,
    data: { author?: string; tag?: string } = {},
  ): InstantStoryPlace {
    while (this.entries.length) {
      const { screen: name, params } = this.entries.pop() as Entry;
      const isElsewhere =
        name.toLowerCase() !== screen.toLowerCase() ||
        params.filter !== filter ||
        (filter === 'author' && differs(params.authorName, data.author)) ||
        (filter === 'tag' && differs(params.tag, data.tag));
      if (isElsewhere) return { ...params, screen: name.toLowerCase() };
    }
    return { screen: 'showcase', filter, authorName: data.author ?? null, tag: data.tag ?? null };
  }
}
