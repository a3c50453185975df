import type { BookEpisodeEntry, BookLabel, BookRecord } from '../../../contracts/story-content';
import { STORY_LABEL_TIME } from '../../config/limits';

type Labelled = Pick<BookRecord, 'data' | 'episodes'>;

const HOUR = 3600 * 1000;

/** When each episode was first published, in whatever revision. */
function firstAppearances(entries: readonly BookEpisodeEntry[]): number[] {
  const first = new Map<string, number>();
  for (const { uuid, createdAt } of entries) {
    const time = Date.parse(createdAt);
    first.set(uuid, Math.min(time, first.get(uuid) ?? time));
  }
  return [...first.values()];
}

/** "NEW" while all episodes are, "UPDATED" while some are. */
function labelOf({ episodes }: Labelled): BookLabel | undefined {
  const start = Date.now() - STORY_LABEL_TIME * HOUR;
  const isRecent = (time: number) => time >= start;
  const times = firstAppearances(episodes ?? []);
  if (!times.some(isRecent)) return undefined;
  return times.every(isRecent) ? 'NEW' : 'UPDATED';
}

/** Labels the book by its age for the lists; an older label stays when there is no new one. */
export function setStoryTimeLabel(book: Labelled) {
  const timeLabel = labelOf(book);
  if (!timeLabel) return;
  book.data ??= {};
  book.data.timeLabel = timeLabel;
}

/** An empty label removes the one there is. */
export function setStoryLabel(book: Labelled, label: BookLabel | null) {
  book.data ??= {};
  if (label) book.data.label = label;
  else delete book.data.label;
}

export function updateStoryLabelIfNone(book: Labelled) {
  const label = book.data?.label ? undefined : labelOf(book);
  if (label) setStoryLabel(book, label);
}
