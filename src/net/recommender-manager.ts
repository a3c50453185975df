import type {
  FeedOptions,
  RecommenderApi,
  RecommenderFeedEntry,
  RecommenderIdentity,
} from '../../contracts/recommender';
import type { BookId } from '../../contracts/story-content';
import type { HttpClient } from './http-client';

declare global {
  interface WindowEventMap {
    main_player_account_id_synced: Event;
  }
}

declare module '../app/registry' {
  interface Managers {
    recommender: RecommenderManager;
  }
}

export interface RecommenderOptions {
  http: Pick<HttpClient, 'ask'>;
  addresses: { recommender: string; recommenderServer: string };
  playerId(): string;
  /** As the catalogue holds it; the client never asks for it. */
  mainAccountPlayerId(): string | null | undefined;
  /** Raises an event for the whole app. */
  announce(event: typeof MAIN_PLAYER_SYNCED): void;
}

type Fields<Path extends keyof RecommenderApi> = Omit<
  RecommenderApi[Path]['request'],
  keyof RecommenderIdentity
>;

export const MAIN_PLAYER_SYNCED = 'main_player_account_id_synced';

const ignore = () => undefined;

/** The client of the service that orders the main feed and learns what the reader saw, started and completed. */
export class RecommenderManager {
  /** Of the last feed that named one. */
  apiVersion: string | undefined;

  constructor(private readonly options: RecommenderOptions) {}

  async getFeed(options: FeedOptions) {
    const answer = await this.request('/getFeed', options);
    this.apiVersion = answer.apiVersion ?? this.apiVersion;
    return answer;
  }

  /** Every book, in one order for all readers. */
  getMasterList() {
    const { http, addresses } = this.options;
    return http.ask<RecommenderFeedEntry[]>(`${addresses.recommender}/v1/single/all?t=${Date.now()}`, {
      headers: { 'Cache-Control': 'no-cache' },
    });
  }

  async setBookStarted(bookUuid: BookId) {
    await this.request('/setBookStarted', { bookUuid }).catch(ignore);
  }

  async setBookSeen(bookUuid: BookId) {
    await this.request('/setBookSeen', { bookUuid }).catch(ignore);
  }

  async setBookCompleted(bookUuid: BookId, chapter: number) {
    await this.request('/setBookCompleted', { bookUuid, chapter }).catch(ignore);
  }

  /** Hides the book from this reader. Rejects on failure, so that nobody is thanked for a lost report. */
  async reportBook(bookUuid: BookId) {
    await this.request('/contentFlagging/reportBook', { bookUuid });
  }

  /** Rejects on failure. */
  async reportBookWithReason(bookUuid: BookId, reason: string) {
    await this.request('/contentFlagging/reportBookWithReason', { bookUuid, reason });
  }

  /** Has the service merge this player's history with the main account's. */
  async associateMainPlayerId() {
    await this.request('/associateMainPlayerId', {}).catch(ignore);
    this.options.announce(MAIN_PLAYER_SYNCED);
  }

  getMainAccountPlayerId() {
    return this.options.mainAccountPlayerId();
  }

  private request<Path extends keyof RecommenderApi>(path: Path, fields: Fields<Path>) {
    const { http, addresses, playerId } = this.options;
    const body = { mainPlayerId: this.getMainAccountPlayerId(), playerId: playerId(), ...fields };
    return http.ask<RecommenderApi[Path]['answer']>(addresses.recommenderServer + path, { body });
  }
}
