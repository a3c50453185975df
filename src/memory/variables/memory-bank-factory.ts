import type { BookId, MemoryBankBlueprint } from '../../../contracts/story-content';
import { isRecord } from '../../core/data/is-record';
import { withoutNulls } from '../../core/data/without-nulls';
import { log } from '../../core/log';
import { fetchJson } from '../../core/web/fetch-json';
import type { EpisodeMetadata, StoryCatalogue } from '../memory-partners';
import { Memory } from './memory';
import { MemoryBank, type MemoryBankOptions } from './memory-bank';
import { MEMORY_ICONS, MemoryContext } from './memory-context';

/** An episode's start needs the blueprint that its checkout has just fetched. */
const BLUEPRINT_FRESH_MS = 10_000;

/** Builds memory banks from what a book declares. */
export class MemoryBankFactory {
  private fetched: { bookId: BookId; blueprint: MemoryBankBlueprint; time: number } | undefined;

  constructor(
    /** The engine's host for pictures and static data. */
    private readonly engineImage: string,
    private readonly catalogue: Pick<StoryCatalogue, 'getStoryData'>,
    private readonly context = new MemoryContext(),
  ) {}

  /** The book's memories at their default values. When they can't be had, the bank only keeps what it loads. */
  async createForBook(bookId: BookId | undefined): Promise<MemoryBank> {
    if (!bookId) {
      log.error(`[ChoiceMemoryManager] missing bookId.  Got: ${bookId}`);
      return new MemoryBank();
    }
    try {
      const blueprint = await fetchJson<MemoryBankBlueprint>(
        `${this.engineImage}/v1/getStoryVariables/${bookId}`,
        { headers: { 'Cache-Control': 'no-cache' }, stamp: true },
      );
      if (!isRecord(blueprint)) throw new Error('The blueprint is no record.');
      this.fetched = { bookId, blueprint: withoutNulls(blueprint), time: Date.now() };
      return this.createFromBlueprint(structuredClone(this.fetched.blueprint));
    } catch (error) {
      log.warn(`[ChoiceMemoryManager] The memories of ${bookId} are not known now.`, error);
      return this.createFromBlueprint({}, { keepsUnknown: true });
    }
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
