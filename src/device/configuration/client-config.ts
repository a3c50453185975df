import type { BookTagGroup } from '../../../contracts/engine/catalogue';
import type {
  ClientConfiguration,
  ConfigurationEntry,
  HashtagGroup,
} from '../../../contracts/game-server/configuration';
import type { BookId } from '../../../contracts/story-content';
import { CLIENT_CONFIG } from '../../config/client-config';
import { CACHED_CONFIG_TIME } from '../../config/timers';
import { waitAtMost } from '../../core/timing/waits';
import type { LocalStore } from '../../storage/local-store';
import { fillHashtagTables } from './hashtag-tables';

declare module '../../app/registry' {
  interface App {
    clientConfig: ClientConfig;
  }
}

/** What is known of a section. Any of its items may be missing. */
type Section<Key extends string> = Key extends keyof ClientConfiguration
  ? Partial<ClientConfiguration[Key]>
  : unknown;
type Item<Key extends string, Name extends PropertyKey> =
  Section<Key> extends infer Known ? (Name extends keyof Known ? Known[Name] : unknown) : never;

interface Partners {
  server(): {
    getClientConfigData(): Promise<ConfigurationEntry[]>;
    getHashtags(): Promise<{ groups: HashtagGroup[] }>;
  };
  store: Pick<LocalStore, 'setJSON' | 'delete'>;
  user(): { norvanId?: string | null };
  /** The story engine's tags by group; nothing when they can't be had. */
  getGroupedBookTags(): Promise<Record<string, BookTagGroup> | null | undefined>;
}

const BANDWIDTH_ERROR = 'bandwidthError';
/** The start doesn't wait longer for the configuration. */
const PATIENCE = 5000;

/**
 * Texts, links, limits and switches from the game server. Readers bring the value that counts while the server
 * has given none.
 */
export class ClientConfig {
  private remoteData: Map<string, unknown> | null = null;
  private fetchTime: number | null = null;
  private loading: Promise<void> | undefined;
  private readonly callbacks = new Map<string, () => void>();

  constructor(private readonly partners: Partners) {}

  /**
   * Asks the server when the last answer is older than 30 s. A failure leaves what is known; an answer that
   * takes too long is waited for no more, and counts from its arrival.
   */
  async load(): Promise<void> {
    const isFresh = this.fetchTime !== null && Date.now() - this.fetchTime < CACHED_CONFIG_TIME;
    if (isFresh && !this.loading) return;
    this.loading ??= this.start();
    await this.loading;
  }

  /** One item of a section: null without the section, undefined when only the item is missing. */
  getValue<Key extends string, Name extends PropertyKey>(key: Key, item: Name) {
    const section = this.getObjectForKey(key) as Record<PropertyKey, unknown> | null;
    if (section === null) return null;
    return (Object.hasOwn(section, item) ? section[item] : undefined) as Item<Key, Name> | undefined;
  }

  /** A whole section; null when it is missing or empty. */
  getObjectForKey<Key extends string>(key: Key) {
    return (this.remoteData?.get(key) || null) as Section<Key> | null;
  }

  getPromotedStoryData(bookId: BookId) {
    return this.getValue(CLIENT_CONFIG.PromotedStories, bookId);
  }

  /** Whether each of this player's feeds is reported to the game server. */
  logRecommenderForUser(): boolean {
    const { norvanId } = this.partners.user();
    if (this.getValue(CLIENT_CONFIG.RecommenderLogging, 'all')) return true;
    const users = this.getValue(CLIENT_CONFIG.RecommenderLogging, 'users') ?? {};
    return Boolean(norvanId && Object.hasOwn(users, norvanId) && users[norvanId]);
  }

  /** Called after each load; a later callback of the same name takes the place of the first. */
  setListener(name: string, callback: () => void) {
    this.callbacks.set(name, callback);
  }

  executeCallbacks() {
    for (const [name, callback] of this.callbacks) {
      try {
        callback();
      } catch (error) {
        console.error(`[CONFIGURATION] The listener "${name}" failed.`, error);
      }
    }
  }

  /** Fails when the tags can't be had; those that are known then stay. */
  async loadHashtagConfig(asked = this.askForHashtags()) {
    const [data, offered] = await asked;
    if (!data) throw new Error('The story engine gave no tags.');
    if (offered) fillHashtagTables(data, offered.groups);
  }

  /** Keeps what the next start says about a slow network. */
  saveBandwidthErrorConfig() {
    const settings = this.getObjectForKey(CLIENT_CONFIG.BandwidthError);
    if (settings) this.partners.store.setJSON(BANDWIDTH_ERROR, settings);
    else this.partners.store.delete(BANDWIDTH_ERROR);
  }

  private start(): Promise<void> {
    const running = this.fetch().finally(() => {
      this.loading = undefined;
    });
    return waitAtMost(running, PATIENCE);
  }

  private async fetch() {
    // The first screen waits for all of it, so both are asked at once.
    const hashtags = this.askForHashtags();
    hashtags.catch(() => undefined);
    try {
      const entries = await this.ask();
      this.remoteData = new Map(entries.map(({ k, v }) => [k, v]));
      this.executeCallbacks();
      await this.loadHashtagConfig(hashtags);
      this.saveBandwidthErrorConfig();
    } catch (error) {
      console.warn('[CONFIGURATION] What could not be loaded stays as it was.', error);
    }
  }

  /** A refused request is due again at once; after an answer the server has its rest, whatever comes of it. */
  private async ask() {
    this.fetchTime = null;
    const entries = await this.partners.server().getClientConfigData();
    this.fetchTime = Date.now();
    return entries;
  }

  private async askForHashtags() {
    const { getGroupedBookTags, server } = this.partners;
    // A refusal leaves the tables as they are, and the load goes on.
    const offered = server()
      .getHashtags()
      .catch((error: { status?: number }) => (error.status ? undefined : Promise.reject(error)));
    return Promise.all([getGroupedBookTags(), offered]);
  }
}
