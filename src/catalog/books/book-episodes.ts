import type {
  BookEpisodeEntry,
  BookRecord,
  EpisodeId,
  EpisodeListEntry,
} from '../../../contracts/story-content';
import { isUUID } from '../../core/data/is-uuid';

/** The latest entry of each episode, in the order of chapters. */
export function filterCompleteEpisodeList(entries: readonly BookEpisodeEntry[]): BookEpisodeEntry[] {
  const latest = new Map(entries.map(entry => [entry.uuid, entry]));
  return [...latest.values()].sort((one, other) => one.chapter - other.chapter);
}

export const sortEpisodesByChapters = (one: EpisodeListEntry, other: EpisodeListEntry) =>
  one.chapter - other.chapter || one.title.localeCompare(other.title);

export const getEpisodeChaptersObj = (
  episodes: readonly { id: EpisodeId; chapter: number }[],
): Record<EpisodeId, number> => Object.fromEntries(episodes.map(({ id, chapter }) => [id, chapter]));

const revisionOf = (entry: BookEpisodeEntry) => {
  entry.revision ??= entry.version;
  return entry.revision ?? 0;
};

/** The episode with which the book begins: the first listed, in older books the newest of the lowest chapter. */
export function getFirstEpisode({
  id,
  episodes,
}: Pick<BookRecord, 'id' | 'episodes'>): BookEpisodeEntry | undefined {
  if (isUUID(id)) return episodes[0];
  const order = (one: BookEpisodeEntry, other: BookEpisodeEntry) =>
    one.chapter - other.chapter || revisionOf(other) - revisionOf(one);
  return [...episodes].sort(order)[0];
}
