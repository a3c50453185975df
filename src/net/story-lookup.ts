import type { StoryLookupEntry } from '../../contracts/game-server/content';
import type { BookId, EpisodeId, EpisodeNumber } from '../../contracts/story-content';
import { waitAtMost } from '../core/timing/waits';
import { diagnosejqXHR } from './diagnose';
import { ServerError } from './server-error';

const REFRESH_INTERVAL = 1000;
const PATIENCE = 1500;

/** Ties the numbers by which older records know episodes to the episodes and their books. */
export class StoryLookup {
  /** Undefined until the first refresh. Keys are the numbers as text. */
  private entries: Map<string, StoryLookupEntry> | undefined;
  /** From a number, written as text, to the episode. Others may add to it; it is never cleared. */
  readonly storyIdToEpisodeId = new Map<string, EpisodeId>();
  /** From an episode to its book. Others may add to it; it is never cleared. */
  readonly episodeStoryMapping = new Map<EpisodeId, BookId>();
  private lastRefresh = Number.NEGATIVE_INFINITY;
  private running: Promise<void> | undefined;

  constructor(private readonly load: () => Promise<StoryLookupEntry[]>) {}

  get(episodeNumber: EpisodeNumber | string): StoryLookupEntry | undefined {
    return this.entries?.get(String(episodeNumber));
  }

  /** An episode of the book with that title; older books without new ids are passed over. */
  findBook(title: string): StoryLookupEntry | undefined {
    for (const entry of this.entries?.values() ?? []) {
      if (entry.uid && entry.fullName === title) return entry;
    }
    return undefined;
  }

  /** The entry, asked for when it is unknown. */
  async find(episodeNumber: EpisodeNumber | string): Promise<StoryLookupEntry | undefined> {
    if (!this.get(episodeNumber)) await this.refresh();
    return this.get(episodeNumber);
  }

  /** Reads the table anew, at most once a second; a failure leaves an empty table. */
  async refresh() {
    if (!this.running && Date.now() - this.lastRefresh < REFRESH_INTERVAL) return;
    this.running ??= this.read().finally(() => {
      this.running = undefined;
      this.lastRefresh = Date.now();
    });
    await this.running;
  }

  /** Resolves when no reading is under way, or when it takes too long. */
  async whenRead() {
    if (this.running) await waitAtMost(this.running, PATIENCE);
  }

  private async read() {
    const answer = await this.load().catch(error => {
      console.error('[SERVER] The story table could not be read.', error);
      if (error instanceof ServerError) diagnosejqXHR(error);
    });
    this.entries = new Map();
    if (!Array.isArray(answer)) return;
    for (const entry of answer) {
      this.entries.set(String(entry.id), entry);
      if (!entry.uid?.includes('-')) continue;
      const episodeId = entry.uid.toLowerCase();
      this.storyIdToEpisodeId.set(String(entry.id).toLowerCase(), episodeId);
      this.episodeStoryMapping.set(episodeId, entry.bookUid.toLowerCase());
    }
  }
}
