import type { BookEpisodeEntry, EpisodeId } from '../../../contracts/story-content';

/** What the device knows of the reader's way through a book. */
export interface ReaderRecords {
  /** The episodes that they have begun, in that order. */
  begun: readonly EpisodeId[] | undefined;
  currentId: EpisodeId | undefined;
  /** Read to its end, and not begun again. */
  isFinished(episodeId: EpisodeId): boolean;
}

/** The number in "Episode 3 of 7", and the episode whose comments the cover opens. */
export function episodePosition(episodes: readonly BookEpisodeEntry[], records: ReaderRecords) {
  const first = episodes[0];
  const begun = records.begun?.filter(id => episodes.some(({ uuid }) => uuid === id)) ?? [];
  const furthest = begun.at(-1);
  if (!furthest) return { count: 1, current: first };
  if (begun.length === episodes.length) return { count: episodes.length, current: first };
  const currentId = records.currentId ?? furthest;
  const isStartingNext =
    currentId !== episodes.at(-1)?.uuid && currentId === furthest && records.isFinished(furthest);
  const current = episodes.find(({ uuid }) => uuid === currentId) ?? first;
  return { count: begun.length + (isStartingNext ? 1 : 0), current };
}

export interface ButtonFacts {
  hasEpisodes: boolean;
  canStream: boolean;
  isRestricted: boolean;
  /** The main author; co-authors count as readers here. */
  isAuthor: boolean;
  isTournament: boolean;
  isTournamentAllowedByNoneCreators: boolean;
}

/** Whether Play shows, and how Stream does. */
export function coverButtons(facts: ButtonFacts): { play: boolean; stream: 'primary' | 'secondary' | false } {
  const { hasEpisodes, isAuthor } = facts;
  if (hasEpisodes && facts.isTournament) {
    return { play: false, stream: (facts.isTournamentAllowedByNoneCreators || isAuthor) && 'primary' };
  }
  const isOpen = hasEpisodes && (isAuthor || !facts.isRestricted);
  return { play: isOpen, stream: isOpen && facts.canStream && 'secondary' };
}
