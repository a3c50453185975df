import type { PlayHistory, PlayThroughs } from '../../../contracts/game-server/player-data';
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
  /** The book. */
  storyId?: string;
  episodeId?: string;
  /** The step reached; absent once the episode is complete. */
  currentPath?: { branch?: string; index?: number; branchId?: string | number };
  previousBranch?: string;
  story_revision?: number;
  /** Written by earlier versions. */
  revision?: number;
}

type BookProgress = Record<string, EpisodeProgress>;
/** Books hold their episodes; an episode whose book is unknown stands by itself. */
type StoryProgress = Record<string, BookProgress | EpisodeProgress>;

/** Which episodes the player has started on this device, and where each one stands. */
export abstract class UserProgress extends UserRecord {
  storyProgress: StoryProgress = dictionary();
  private storyCurrentEpisode: Record<string, string> = dictionary();

  saveStoryProgress(record: EpisodeProgress) {
    const id = record.episodeId ?? record.storyId;
    if (id === undefined || this.partners.isPlayingLive()) return;
    // Another window may have read on.
    this.loadProgress();
    const bookId = this.findBook(id);
    if (bookId === undefined) this.storyProgress[id] = record;
    else this.storyProgress[bookId] = { ...this.bookEntry(bookId), [id]: record };
    this.saveProgress();
  }

  /** Null also while a live session plays. */
  getStoryProgress(id: string): EpisodeProgress | null {
    if (this.partners.isPlayingLive()) return null;
    const bookId = this.findBook(id);
    return (bookId === undefined ? this.looseEntry(id) : this.bookEntry(bookId)?.[id]) ?? null;
  }

  isInProgress(episodeId: string) {
    return Boolean(this.getStoryProgress(episodeId)?.currentPath);
  }

  /** Also answers while a live session plays. */
  isEpisodeInProgress(episodeId: string, bookId = this.findBook(episodeId)) {
    const book = bookId === undefined ? undefined : this.bookEntry(bookId);
    return Boolean((book ? book[episodeId] : this.looseEntry(episodeId))?.currentPath);
  }

  /** The revision that the player is in the middle of. */
  getInProgressRevision(episodeId: string): number | null {
    const record = this.getStoryProgress(episodeId);
    return record?.revision ?? record?.story_revision ?? null;
  }

  hasStoryProgress(id: string) {
    const entry = this.storyProgress[id];
    return entry !== undefined && (!isUUID(id) || Object.keys(entry).length > 0);
  }

  getStoryProgressEpisodeCount() {
    return Object.values(this.storyProgress).reduce((sum, entry) => sum + Object.keys(entry).length, 0);
  }

  /** In the order in which they were begun. */
  getEpisodeIdsForStory(bookId: string): string[] | undefined {
    const book = this.bookEntry(bookId);
    return book && Object.keys(book);
  }

  clearStoryProgress(id: string) {
    if (this.partners.isPlayingLive()) return;
    this.loadProgress();
    const bookId = this.findBook(id);
    const entries = bookId === undefined ? this.storyProgress : this.bookEntry(bookId);
    if (!entries || !Object.hasOwn(entries, id)) return;
    this.partners.debugLog?.(`Clearing the progress of ${id}`);
    delete entries[id];
    this.saveProgress();
  }

  setStoryCurrentEpisodeId(bookId: string, episodeId: string) {
    this.loadProgress();
    this.storyCurrentEpisode[bookId] = episodeId;
    this.partners.store.setJSON(CURRENT_EPISODE, this.storyCurrentEpisode);
  }

  /** The episode that the player last started in the book. */
  getStoryCurrentEpisodeId(bookId: string): string | undefined {
    return this.storyCurrentEpisode[bookId];
  }

  saveStoryPlaythroughs(episodeId: string, count: number) {
    const playThroughs = this.playThroughs();
    playThroughs[episodeId] = count;
    this.partners.store.setJSON(PLAYTHROUGHS, playThroughs);
  }

  /** The number of the play-through that the player is on. */
  loadStoryPlaythroughs(episodeId: string): number {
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

  protected loadProgress() {
    const { store } = this.partners;
    this.storyProgress = dictionary(store.readJSON<StoryProgress>(PROGRESS));
    this.storyCurrentEpisode = dictionary(store.readJSON<Record<string, string>>(CURRENT_EPISODE));
  }

  private playThroughs(): PlayThroughs {
    return dictionary(this.partners.store.readJSON<PlayThroughs>(PLAYTHROUGHS));
  }

  private findBook(id: string) {
    return isUUID(id) ? this.partners.findBookId(id) : undefined;
  }

  private bookEntry(bookId: string) {
    return this.storyProgress[bookId] as BookProgress | undefined;
  }

  private looseEntry(id: string) {
    return this.storyProgress[id] as EpisodeProgress | undefined;
  }

  private saveProgress() {
    this.partners.store.setJSON(PROGRESS, this.storyProgress);
  }
}
