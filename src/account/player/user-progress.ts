/*
 * Keeps in the device's store where the player stands in each started episode, the current episode
 * of each book, the play-through counts and the play history. An episode with a known book sits
 * under that book's id, another one at the top level under its own id. Changes to progress reload
 * everything from the store, alter one entry and write the whole back, while reads use the copy in
 * memory. Play-through counts and history have no such copy and are read from the store on every
 * call.
 */
import type { PlayHistory, PlayThroughs } from '../../../contracts/game-server/player-data';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { isUUID } from '../../core/data/is-uuid';
import { log } from '../../core/log';
import { dictionary, withMissing } from './dictionary';
import { UserRecord } from './user-record';

const PROGRESS = 'storyProgress';
const CURRENT_EPISODE = 'storyCurrentEpisode';
const PLAYTHROUGHS = 'playThroughs';
const HISTORY = 'playerHistory';

/** Where the player stands in an episode. */
export interface EpisodeProgress {
  storyId?: BookId;
  episodeId?: EpisodeId;
  /** The step reached; absent once the episode is complete. */
  currentPath?: { branch?: string; index?: number; branchId?: string | number };
  previousBranch?: string;
  /**
   * Read only where the record has no revision.
   */
  story_revision?: number;
  /** Written by earlier versions. */
  revision?: number;
}

type BookProgress = Record<EpisodeId, EpisodeProgress>;
/** Books hold their episodes; an episode whose book is unknown stands by itself. */
type StoryProgress = Record<BookId | EpisodeId, BookProgress | EpisodeProgress>;

/** Which episodes the player has started on this device, and where each one stands. */
export abstract class UserProgress extends UserRecord {
  storyProgress: StoryProgress = dictionary();
  private storyCurrentEpisode: Record<BookId, EpisodeId> = dictionary();

  saveStoryProgress(record: EpisodeProgress) {
    // A record without an episode id is kept under its story id; one with neither is dropped.
    const id: string | undefined = record.episodeId ?? record.storyId;
    if (id === undefined || this.partners.isPlayingLive()) return;
    // Another window may have read on.
    this.loadProgress();
    const bookId = this.findBook(id);
    // With ep-1 in book-1 the record lands at book-1, ep-1; without a book it lands at the top
    // level. The spread keeps the book's other episodes, and an episode saved again keeps its
    // place in the key order.
    if (bookId === undefined) this.storyProgress[id] = record;
    else this.storyProgress[bookId] = { ...this.bookEntry(bookId), [id]: record };
    this.saveProgress();
  }

  /** Null also while a live session plays. */
  getStoryProgress(episodeId: EpisodeId): EpisodeProgress | null {
    if (this.partners.isPlayingLive()) return null;
    const bookId = this.findBook(episodeId);
    // No fallback here: where the book is known, an entry at the top level under the episode's own
    // id is ignored.
    return (bookId === undefined ? this.looseEntry(episodeId) : this.bookEntry(bookId)?.[episodeId]) ?? null;
  }

  isInProgress(episodeId: EpisodeId) {
    return Boolean(this.getStoryProgress(episodeId)?.currentPath);
  }

  /** Also answers while a live session plays. */
  isEpisodeInProgress(episodeId: EpisodeId, bookId = this.findBook(episodeId)) {
    // The top level is consulted also where the book is known but has no entry yet. Once the book
    // has one, even an empty one, that entry alone decides.
    const book = bookId === undefined ? undefined : this.bookEntry(bookId);
    return Boolean((book ? book[episodeId] : this.looseEntry(episodeId))?.currentPath);
  }

  /** The revision that the player is in the middle of. */
  getInProgressRevision(episodeId: EpisodeId): number | null {
    const record = this.getStoryProgress(episodeId);
    return record?.revision ?? record?.story_revision ?? null;
  }

  hasStoryProgress(bookId: BookId) {
    const entry = this.storyProgress[bookId];
    // Clearing a book's last episode leaves an empty object, so a UUID needs at least one key.
    // Under another id the entry is itself an episode's record and counts even when empty.
    return entry !== undefined && (!isUUID(bookId) || Object.keys(entry).length > 0);
  }

  getStoryProgressEpisodeCount() {
    return Object.values(this.storyProgress).reduce((sum, entry) => sum + Object.keys(entry).length, 0);
  }

  /** In the order in which they were begun. */
  getEpisodeIdsForStory(bookId: BookId): EpisodeId[] | undefined {
    const book = this.bookEntry(bookId);
    // Undefined for a book without an entry, but an empty list once its last episode has been
    // cleared.
    return book && Object.keys(book);
  }

  clearStoryProgress(episodeId: EpisodeId) {
    if (this.partners.isPlayingLive()) return;
    this.loadProgress();
    const bookId = this.findBook(episodeId);
    // Must be looked up after the reload, which replaces the whole object: a deletion from the
    // earlier one would never reach the store.
    const entries = bookId === undefined ? this.storyProgress : this.bookEntry(bookId);
    if (!entries || !Object.hasOwn(entries, episodeId)) return;
    this.partners.debugLog?.(`Clearing the progress of ${episodeId}`);
    delete entries[episodeId];
    this.saveProgress();
  }

  setStoryCurrentEpisodeId(bookId: BookId, episodeId: EpisodeId) {
    // Without the reload, a choice that another window stored for a different book would be
    // overwritten, since the whole map is written back.
    this.loadProgress();
    this.storyCurrentEpisode[bookId] = episodeId;
    this.partners.store.setJSON(CURRENT_EPISODE, this.storyCurrentEpisode);
  }

  /** The episode that the player last started in the book. */
  getStoryCurrentEpisodeId(bookId: BookId): EpisodeId | undefined {
    return this.storyCurrentEpisode[bookId];
  }

  saveStoryPlaythroughs(episodeId: EpisodeId, count: number) {
    const playThroughs = this.playThroughs();
    playThroughs[episodeId] = count;
    this.partners.store.setJSON(PLAYTHROUGHS, playThroughs);
  }

  /** The number of the play-through that the player is on. */
  loadStoryPlaythroughs(episodeId: EpisodeId): number {
    // An episode without a stored count is on play-through 1.
    return this.playThroughs()[episodeId] ?? 1;
  }

  patchPlaythroughs(server: PlayThroughs | null) {
    if (!server) return;
    const merged = withMissing(this.playThroughs(), server);
    this.partners.store.setJSON(PLAYTHROUGHS, merged);
    log.info(`[User] patchPlaythroughs = ${Object.keys(merged).length}`);
  }

  savePlayHistory(history: PlayHistory) {
    this.partners.store.setJSON(HISTORY, history);
  }

  loadPlayHistory(): PlayHistory {
    return this.partners.store.readJSON(HISTORY) ?? { last_story: '', last_story_finished: '' };
  }

  /**
   * Replaces both objects in memory, so entries fetched before the call no longer belong to what
   * is saved afterwards.
   */
  protected loadProgress() {
    const { store } = this.partners;
    this.storyProgress = dictionary(store.readJSON<StoryProgress>(PROGRESS));
    this.storyCurrentEpisode = dictionary(store.readJSON<Record<BookId, EpisodeId>>(CURRENT_EPISODE));
  }

  private playThroughs(): PlayThroughs {
    return dictionary(this.partners.store.readJSON<PlayThroughs>(PLAYTHROUGHS));
  }

  private findBook(episodeId: EpisodeId) {
    // Ids that are no UUIDs never reach the lookup and are treated as episodes without a book.
    return isUUID(episodeId) ? this.partners.findBookId(episodeId) : undefined;
  }

  private bookEntry(bookId: BookId) {
    // The cast checks nothing: the caller must pass a book's id, as an episode's record at the top
    // level has the same union type.
    return this.storyProgress[bookId] as BookProgress | undefined;
  }

  private looseEntry(episodeId: EpisodeId) {
    return this.storyProgress[episodeId] as EpisodeProgress | undefined;
  }

  private saveProgress() {
    this.partners.store.setJSON(PROGRESS, this.storyProgress);
  }
}
