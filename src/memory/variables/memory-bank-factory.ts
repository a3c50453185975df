import type { BookId, MemoryBankBlueprint } from '../../../contracts/story-content';
import { REQUEST_PATIENCE } from '../../config/timers';
import { isRecord } from '../../core/data/is-record';
import { withoutNulls } from '../../core/data/without-nulls';
import { log } from '../../core/log';
import type { Scope } from '../../core/scope';
import { askAhead } from '../../core/timing/ask-ahead';
import { FetchFailure, fetchJson } from '../../core/web/fetch-json';
import type { EpisodeMetadata, StoryCatalogue } from '../memory-partners';
import { Memory } from './memory';
import { MemoryBank, type MemoryBankOptions } from './memory-bank';
import { MEMORY_ICONS, MemoryContext } from './memory-context';

/** An episode's start needs the blueprint that its checkout has just fetched. */
const BLUEPRINT_FRESH_MS = 10_000;

/** Two tries share the time that a story has for opening. */
const BLUEPRINT_PATIENCE = REQUEST_PATIENCE / 2 - 500;

const isMissing = (error: unknown) => error instanceof FetchFailure && error.status === 404;

/** Builds memory banks from what a book declares. */
export class MemoryBankFactory {
  private fetched: { bookId: BookId; blueprint: MemoryBankBlueprint; time: number } | undefined;
  private readonly fetchBlueprint = askAhead((bookId: BookId) =>
    fetchJson<MemoryBankBlueprint>(`${this.engineImage}/v1/getStoryVariables/${bookId}`, {
      headers: { 'Cache-Control': 'no-cache' },
      stamp: true,
      timeout: BLUEPRINT_PATIENCE,
    }),
  );

  constructor(
    /** The engine's host for pictures and static data. */
    private readonly engineImage: string,
    private readonly catalogue: Pick<StoryCatalogue, 'getStoryData'>,
    private readonly context = new MemoryContext(),
  ) {}

  /**
   * The book's memories at their default values. Fails when they can't be had: a play without them would forget
   * every choice.
   */
  async createForBook(bookId: BookId | undefined): Promise<MemoryBank> {
    if (!bookId) {
      log.error(`[ChoiceMemoryManager] missing bookId.  Got: ${bookId}`);
      return new MemoryBank();
    }
    const blueprint = await this.fetchBlueprint(bookId).catch(error => {
      if (isMissing(error)) return undefined;
      log.warn(`[ChoiceMemoryManager] The memories of ${bookId} are asked for again.`, error);
      return this.fetchBlueprint(bookId);
    });
    if (!isRecord(blueprint)) return this.createForUnknownBook();
    this.fetched = { bookId, blueprint: withoutNulls(blueprint), time: Date.now() };
    return this.createFromBlueprint(structuredClone(this.fetched.blueprint));
  }

  /** Declares nothing, and keeps what it loads. */
  createForUnknownBook() {
    return this.createFromBlueprint({}, { keepsUnknown: true });
  }

  /** Asks for the book's memories before `createForBook` needs them. */
  askAhead(scope: Scope, bookId: BookId) {
    this.fetchBlueprint.ahead(scope, bookId);
  }

  /** The book's memories as the episode starts with them. */
  async createForEpisodeByStoryInfo({
    bookId,
    id,
    version,
  }: Pick<EpisodeMetadata, 'bookId' | 'id' | 'version'>): Promise<MemoryBank> {
    const { fetched } = this;
    const isFresh = fetched?.bookId === bookId && Date.now() - fetched.time < BLUEPRINT_FRESH_MS;
    const bank = isFresh
      ? this.createFromBlueprint(structuredClone(fetched.blueprint))
      : await this.createForBook(bookId);
    const episode = await this.catalogue.getStoryData(id, version);
    if (episode?.defaultVariables) bank.setBulk(episode.defaultVariables);
    return bank;
  }

  createFromBlueprint(blueprint: MemoryBankBlueprint | undefined, options?: MemoryBankOptions): MemoryBank {
    if (!blueprint) log.warn('MemoryBankFactory.create: blueprint is undefined. MemoryBank will be empty.');
    const memories = new Map<string, Memory>();
    for (const [name, entry] of Object.entries(blueprint ?? {})) {
      if (!isRecord(entry)) {
        log.warn(`[ChoiceMemoryManager] The memory "${name}" is declared without a record.`);
        continue;
      }
      const icon = this.context.getAssetAddress(MEMORY_ICONS, entry.icon || undefined);
      memories.set(name, Memory.fromDTO(name, { ...entry, icon }));
    }
    return new MemoryBank(memories, options);
  }
}
