import type { CatalogueQueriesApi, StaticCatalogueApi } from '../../../contracts/engine/catalogue';
import type {
  BookId,
  EpisodeContent,
  EpisodeId,
  IPerformanceRankDTO,
  StoryCharacters,
} from '../../../contracts/story-content';
import { baseAddress } from '../../config/environments';
import { REQUEST_PATIENCE } from '../../config/timers';
import { log } from '../../core/log';
import { addTimeout } from '../../core/timing/waits';
import { FetchFailure, type FetchJsonOptions, fetchJson } from '../../core/web/fetch-json';
import { tidyBook, tidyCharacters, tidyEpisode } from './tidy-files';

export interface CatalogueAddresses {
  engineApiUrl: string;
  engineImagesUrl: string;
  enginePort: string;
  /** Ends with "/episodes/". */
  episodeDataUrl: string;
}

/** Nothing means the current one. */
export type Revision = number | string | null | undefined;

type Pairs = readonly (readonly [name: string, value: string | number | boolean])[];

/** Past every cache: authors publish at any time. */
const FRESH: FetchJsonOptions = { stamp: true, headers: { 'Cache-Control': 'no-cache' } };

/** After this the engine is asked too, which leaves it time to answer before the reader's wait ends. */
const STATIC_HOST_PATIENCE = 5000;

const pathOf = (key: string, id = '') =>
  key.slice('GET '.length).replace(/:\w+/, () => encodeURIComponent(id));

/** A place in a file that names no revision is saved under -1: the current file is meant. */
const isRevision = (revision: Revision) =>
  revision !== undefined && revision !== null && String(revision) !== '-1';

const withRevision = (episodeId: EpisodeId, revision: Revision) =>
  episodeId.toLowerCase() + (isRevision(revision) ? `-${revision}` : '');

/** The requests for what the story engine publishes. They throw on failure, unless it says otherwise. */
export class CatalogueRequests {
  private readonly engine: string;
  /** Covers and published records; every cover's path is relative to it. */
  readonly imageHost: string;
  readonly episodeHost: string;

  constructor({ engineApiUrl, enginePort, engineImagesUrl, episodeDataUrl }: CatalogueAddresses) {
    this.engine = baseAddress(engineApiUrl, enginePort);
    this.imageHost = baseAddress(engineImagesUrl, enginePort);
    this.episodeHost = episodeDataUrl;
  }

  getSingleStory(bookId: BookId) {
    return this.published('GET /v1/single/:book', bookId.toLowerCase()).then(tidyBook);
  }

  /** What an episode's screens need of its book. */
  getStoryInfo(bookId: BookId) {
    return this.published('GET /v1/getStoryInfo/:book', bookId.toLowerCase()).then(tidyBook);
  }

  getEpisodeInfo(episodeId: EpisodeId, revision?: Revision) {
    return this.published('GET /v1/getEpisodeInfo/:episode', withRevision(episodeId, revision));
  }

  /** Every variant of every episode of the book. */
  getPublishedEpisodes(bookId: BookId) {
    return this.published('GET /v1/getEpisodeList/:book', bookId);
  }

  /** The latest version of each of the book's characters. */
  async getCharacters(bookId: BookId): Promise<StoryCharacters> {
    return tidyCharacters(await this.published('GET /v1/getCharacters/:book', bookId));
  }

  /** The characters as the revision was published with them; when those are lost, the episode's current ones. */
  async getCharactersForVersion(episodeId: EpisodeId, revision?: Revision): Promise<StoryCharacters> {
    const load = (version: Revision) =>
      fetchJson<StoryCharacters>(this.episodeFile(episodeId, version, '-characters'), FRESH);
    return tidyCharacters(
      await load(revision).catch(error => (isRevision(revision) ? load(undefined) : Promise.reject(error))),
    );
  }

  /** The episode file as published; the engine itself answers where the static host can't. */
  loadEpisodeFile(episodeId: EpisodeId, revision?: Revision): Promise<EpisodeContent> {
    const tidy = (file: EpisodeContent) => tidyEpisode(file, revision);
    const signal = AbortSignal.timeout(REQUEST_PATIENCE);
    const file = fetchJson<EpisodeContent>(this.episodeFile(episodeId, revision), FRESH).then(tidy);
    return addTimeout(file, STATIC_HOST_PATIENCE).catch(() => {
      const copy = this.published(
        'GET /v1/getEpisodeContent/:episode',
        withRevision(episodeId, revision),
        signal,
      ).then(tidy);
      // When both fail, the engine's failure is the one to tell.
      return Promise.any([file, copy]).catch(() => copy);
    });
  }

  /** The engine's copy of an episode file, past the one in memory; nothing on failure. */
  getEpisodeContent(
    episodeId: EpisodeId,
    revision?: Revision,
    abort?: AbortController,
  ): Promise<EpisodeContent | undefined> {
    const id = withRevision(episodeId, revision);
    return this.published('GET /v1/getEpisodeContent/:episode', id, abort?.signal)
      .then(file => tidyEpisode(file, revision))
      .catch(() => undefined);
  }

  /** Nothing on failure; not every episode has ranks. */
  async getPerformanceRanksByEpisodeUuid(
    episodeId: EpisodeId,
    revision?: Revision,
  ): Promise<IPerformanceRankDTO | undefined> {
    try {
      return await fetchJson(this.episodeFile(episodeId, revision, '-performance-ranks'), { stamp: true });
    } catch (error) {
      const isMissing = error instanceof FetchFailure && error.status === 404;
      if (!isMissing) log.error('[getPerformanceRanksByEpisodeId error]:', error);
      return undefined;
    }
  }

  protected published<Key extends keyof StaticCatalogueApi>(
    key: Key,
    id?: string,
    signal?: AbortSignal,
  ): Promise<StaticCatalogueApi[Key]['answer']> {
    return fetchJson(this.imageHost + pathOf(key, id), { ...FRESH, signal });
  }

  protected search<Key extends keyof CatalogueQueriesApi>(
    key: Key,
    pairs: Pairs,
    id?: string,
  ): Promise<CatalogueQueriesApi[Key]['answer']> {
    const query = pairs.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&');
    return fetchJson(`${this.engine}${pathOf(key, id)}${query && `?${query}`}`);
  }

  private episodeFile(episodeId: EpisodeId, revision: Revision, kind = '') {
    return `${this.episodeHost}uuid-${withRevision(episodeId, revision)}${kind}.json`;
  }
}
