import type { StoredSavePoint } from '../../../contracts/engine/threads';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { INTRO_SAVE_POINT_DEFAULTS } from '../../config/tables';
import { log } from '../../core/log';
import type { EpisodeMetadata, MemoryPartners } from '../memory-partners';
import type { MemoryBankFactory } from '../variables/memory-bank-factory';
import { convertMemoriesToServerResponseFormat, type LoadableMemoryRecord } from '../variables/memory-values';
import type { PlaythroughRepository } from './playthrough-repository';
import type { Thread } from './threads';

/** Lists a thread's save points in one episode. */
export type SavePointLookup = (thread: Thread, episodeId: EpisodeId) => Promise<StoredSavePoint[]>;

/** The episode before this one, as far as the metadata names it. */
export function previousEpisodeId(episode: EpisodeMetadata): EpisodeId | undefined {
  const previous = episode.chapter > 1 ? episode.book?.chapters?.[episode.chapter - 2]?.id : undefined;
  if (!previous) log.info(`[SAVE] No episode is known before ${episode.id}.`);
  return previous;
}

const isFinal = (savePoint: StoredSavePoint) => savePoint.isFinal === 1;

/** Finds the memories with which an episode starts. */
export class EpisodeMemories {
  constructor(
    private readonly catalogue: MemoryPartners['catalogue'],
    private readonly banks: MemoryBankFactory,
    private readonly playthroughs: PlaythroughRepository,
  ) {}

  /** What the book and the episode declare. */
  async defaultsOf(episode: EpisodeMetadata): Promise<LoadableMemoryRecord[]> {
    const bank = await this.banks.createForEpisodeByStoryInfo(episode);
    return convertMemoriesToServerResponseFormat(bank.getValueRecords());
  }

  /** What the reader has brought along from the episodes before, else the defaults. */
  async atStartOf(
    thread: Thread,
    episode: EpisodeMetadata,
    lookUp: SavePointLookup,
  ): Promise<LoadableMemoryRecord[]> {
    if (episode.chapter === 1) return this.defaultsOf(episode);
    const state = await this.keptState(thread, episode, lookUp);
    if (state) return convertMemoriesToServerResponseFormat(state);
    const { bookId, chapter } = episode;
    const playthrough = await this.playthroughs.getLastCompletedPlaythroughOfPreviousEpisode(bookId, chapter);
    return playthrough.serverId === undefined ? this.defaultsOf(episode) : playthrough.memories;
  }

  private async keptState(thread: Thread, episode: EpisodeMetadata, lookUp: SavePointLookup) {
    const savePoints = await lookUp(thread, episode.id);
    const previous = previousEpisodeId(episode);
    const last = previous && (await lookUp(thread, previous)).at(-1);
    if (last && isFinal(last) && last.state) return last.state;
    const { Branch, Step } = INTRO_SAVE_POINT_DEFAULTS;
    const intro = savePoints.find(({ branchName, stepIndex }) => branchName === Branch && stepIndex === Step);
    if (intro) return intro.state;
    if (!thread.threadDefinition.isMultiplayer) return undefined;
    // A live session may show an episode that the reader has unlocked but not started alone.
    const before = await this.episodeBefore(episode.bookId, episode.chapter);
    return before && (await lookUp(thread, before)).find(isFinal)?.state;
  }

  private async episodeBefore(bookId: BookId, chapter: number) {
    const list = await this.catalogue.getEpisodeList(bookId).catch(() => undefined);
    return list?.episodes.find(episode => episode.chapter === chapter - 1)?.id;
  }
}
