import type { EpisodeId, EpisodeListEntry } from '../../../contracts/story-content';

export const EpisodeState = { Locked: 0, Start: 1, Resume: 2, Replay: 3, Restricted: 4 } as const;
export type EpisodeState = (typeof EpisodeState)[keyof typeof EpisodeState];

const { Locked, Start, Resume, Replay, Restricted } = EpisodeState;

/** An episode with what this reader may do with it. */
export interface EpisodeRow extends EpisodeListEntry {
  state: EpisodeState;
  unlocked: boolean;
  /** The reader's own game goes on here: the row shows "My Game". */
  isSavePoint: boolean;
}

/** Where the reader's main thread stands. */
export interface ThreadPlace {
  currentEpisodeId: EpisodeId | null;
  currentEpisodeIndex: number;
  isCurrentEpisodeComplete: boolean;
  availableEpisodes: string[];
}

export interface ReaderFacts {
  /** Null for a book without a thread, whose progress the device keeps by episode. */
  thread: ThreadPlace | null;
  hasLocks: boolean;
  isStream: boolean;
  /** Co-authors count. */
  isAuthor: boolean;
  /** Kept for chosen writers, or not to be streamed by this reader. */
  isBookRestricted: boolean;
  isRestricted(episodeId: EpisodeId): boolean;
  isComplete(episodeId: EpisodeId): boolean;
  isInProgress(episodeId: EpisodeId): boolean;
}

/** The rows of a book's episodes, on copies of the entries, and the one that comes next for the reader. */
export function setEpisodeStates(episodes: readonly EpisodeListEntry[], facts: ReaderFacts) {
  const { thread, hasLocks, isAuthor, isBookRestricted, isStream } = facts;
  const isBarred = hasLocks && !isAuthor;
  const rows: EpisodeRow[] = [];
  let hasProgress = false;
  let current: EpisodeRow | undefined;

  episodes.forEach((episode, index) => {
    const { id } = episode;
    const before = rows.at(-1);
    const isBookBarred = isBarred && isBookRestricted;
    let state: EpisodeState = Restricted;
    if (!isBookBarred && !(isBarred && facts.isRestricted(id))) {
      state = thread ? stateOnThread(id, index, thread, facts) : stateByEpisode(id, before?.id, facts);
    }
    const row = { ...episode, state, unlocked: state !== Locked && state !== Restricted, isSavePoint: false };
    hasProgress ||= thread ? !isBookBarred : state === Resume || state === Replay;

    if (thread) {
      row.isSavePoint = !isStream && row.unlocked && (state === Resume || isNextStart(index, thread));
    } else if (hasProgress && !isStream) {
      if (!row.unlocked && before?.unlocked) before.isSavePoint = true;
      else row.isSavePoint = index === episodes.length - 1 && (state === Start || state === Resume);
    }
    // All episodes are open to an author, whose own story begins at the first one all the same.
    const isAhead = isAuthor && state === Start && before?.state !== Replay;
    const isCurrent = thread ? id === thread.currentEpisodeId || row.isSavePoint : row.unlocked && !isAhead;
    if (index === 0 || isCurrent) current = row;
    rows.push(row);
  });
  return { rows, current, hasProgress };
}

const isNextStart = (index: number, thread: ThreadPlace) =>
  thread.isCurrentEpisodeComplete && index === thread.currentEpisodeIndex + 1;

function stateOnThread(id: EpisodeId, index: number, thread: ThreadPlace, facts: ReaderFacts): EpisodeState {
  if (id === thread.currentEpisodeId) return thread.isCurrentEpisodeComplete ? Replay : Resume;
  if (index <= thread.currentEpisodeIndex) return Replay;
  if (facts.isAuthor || isNextStart(index, thread)) return Start;
  const isAvailable = thread.availableEpisodes.includes(id) || facts.isComplete(id) || facts.isInProgress(id);
  return isAvailable ? Replay : Locked;
}

function stateByEpisode(id: EpisodeId, previousId: EpisodeId | undefined, facts: ReaderFacts): EpisodeState {
  const isComplete = facts.isComplete(id);
  const isReached = isComplete || previousId === undefined || facts.isComplete(previousId);
  if (facts.hasLocks && !facts.isAuthor && !isReached) return Locked;
  if (facts.isInProgress(id)) return Resume;
  return isComplete ? Replay : Start;
}

/** What a tap on a playable episode leads to. */
export function actionFor({ state, chapter }: EpisodeRow, currentChapter: number, isStream: boolean) {
  if (isStream) return 'stream warning';
  // The reader's own story would open where they are in it, also for an author who may start any episode.
  if (chapter > currentChapter) return 'fun warning';
  return state === Replay ? 'mode choice' : 'play';
}
