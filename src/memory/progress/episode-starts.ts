/*
 * Builds the place from which an episode begins: its ids, its revision and the memories it starts
 * with. `carryInto` searches the thread's save points first and older playthroughs after them,
 * while `fromOlderProgress` looks only at an older playthrough of the same episode. Both fall back
 * to the defaults of a newly created memory bank. Save points come through a lookup that the
 * caller passes in, so the caller decides whether a failed lookup stops the start or counts as an
 * empty list.
 */
import type { EngineSavePoint } from '../../../contracts/engine/threads';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { INTRO_SAVE_POINT_DEFAULTS } from '../../config/tables';
import { log } from '../../core/log';
import type { EpisodeMetadata, MemoryPartners } from '../memory-partners';
import type { MemoryBankFactory } from '../variables/memory-bank-factory';
import { convertMemoriesToServerResponseFormat, type LoadableMemoryRecord } from '../variables/memory-values';
import { PlaythroughRepository } from './playthrough-repository';
import { episodeStart, type LoadableSavePoint } from './save-point';
import type { Thread } from './threads';

/** Lists the thread's save points in one episode. */
export type SavePointLookup = (episodeId: EpisodeId) => Promise<EngineSavePoint[]>;

/** The episode before this one, as far as the metadata names it. */
export function previousEpisodeId(episode: EpisodeMetadata): EpisodeId | undefined {
  // `chapter` counts from 1 and the array from 0, so the episode before sits at `chapter - 2`: for
  // chapter 3 that is index 1, the second entry.
  const previous = episode.chapter > 1 ? episode.book?.chapters?.[episode.chapter - 2]?.id : undefined;
  if (!previous) log.info(`[SAVE] No episode is known before ${episode.id}.`);
  return previous;
}

/**
 * Takes the latest revision from the metadata. Whoever goes on from an older place must overwrite
 * it, as `fromOlderProgress` does.
 */
export const startOf = (
  { id: episodeId, bookId, version }: EpisodeMetadata,
  memorySnapshot: LoadableMemoryRecord[],
) => episodeStart({ bookId, episodeId, episodeRevision: version, memorySnapshot });

const isFinal = (savePoint: EngineSavePoint) => savePoint.isFinal === 1;

/** Finds out with which memories an episode starts. */
export class EpisodeStarts {
  private readonly playthroughs: PlaythroughRepository;

  constructor(
    private readonly partners: Pick<MemoryPartners, 'catalogue' | 'player' | 'server'>,
    private readonly banks: MemoryBankFactory,
  ) {
    this.playthroughs = new PlaythroughRepository(partners.server);
  }

  async metadataOf(episodeId: EpisodeId) {
    const episode = await this.partners.catalogue.getStoryInfo(episodeId);
    if (!episode) throw new Error(`[SAVE] The episode ${episodeId} is not known.`);
    return episode;
  }

  /** With what the reader has brought along from the episodes before, else the defaults. */
  async carryInto(episodeId: EpisodeId, thread: Thread, lookUp: SavePointLookup): Promise<LoadableSavePoint> {
    const episode = await this.metadataOf(episodeId);
    return startOf(episode, await this.memoriesFor(episode, thread, lookUp));
  }

  /** Where a playthrough from the time before threads has stopped, else the beginning. */
  async fromOlderProgress(episode: EpisodeMetadata, thread: Thread): Promise<LoadableSavePoint> {
    const defaults = (await this.banks.createForEpisodeByStoryInfo(episode)).getValueRecords();
    const old = await this.playthroughs.getExistingPlaythrough(thread.id, episode, defaults);
    // An answer without a `serverId` counts as no playthrough, so its memories are not used.
    if (old.serverId === undefined) return startOf(episode, convertMemoriesToServerResponseFormat(defaults));
    const start = startOf(episode, old.memories);
    const progress = this.partners.player().getStoryProgress(episode.id);
    // Without the player's own record of the episode, the old memories still count but the reading
    // begins at the start.
    if (!progress) return start;
    log.info(`[SAVE] Going on from an older playthrough at ${old.branch}, step ${old.step}.`);
    // Revision, branch and step are taken together from the old playthrough, so that the step is
    // not paired with the latest revision. Only the previous branch comes from the player's
    // record.
    return {
      ...start,
      episodeRevision: old.revision,
      previousBranch: progress.previousBranch ?? null,
      branch: old.branch,
      step: old.step,
      isEpisodeComplete: old.isComplete,
    };
  }

  private async memoriesFor(episode: EpisodeMetadata, thread: Thread, lookUp: SavePointLookup) {
    const { bookId, chapter } = episode;
    if (chapter !== 1) {
      const state = await this.keptState(episode, thread, lookUp);
      if (state) return convertMemoriesToServerResponseFormat(state);
      const old = await this.playthroughs.getLastCompletedPlaythroughOfPreviousEpisode(bookId, chapter);
      if (old.serverId !== undefined) return old.memories;
    }
    const defaults = await this.banks.createForEpisodeByStoryInfo(episode);
    return convertMemoriesToServerResponseFormat(defaults.getValueRecords());
  }

  private async keptState(episode: EpisodeMetadata, { threadDefinition }: Thread, lookUp: SavePointLookup) {
    const savePoints = await lookUp(episode.id);
    const previous = previousEpisodeId(episode);
    const last = previous && (await lookUp(previous)).at(-1);
    // The previous episode's last save point counts only if it is an ending. It goes before this
    // episode's own intro save point, so a newer ending wins over the memories of an earlier
    // start.
    if (last && isFinal(last) && last.state) return last.state;
    const { Branch, Step } = INTRO_SAVE_POINT_DEFAULTS;
    const intro = savePoints.find(({ branchName, stepIndex }) => branchName === Branch && stepIndex === Step);
    if (intro) return intro.state;
    if (!threadDefinition.isMultiplayer) return undefined;
    // A live session may show an episode that the reader has unlocked but not started alone.
    const before = await this.episodeBefore(episode.bookId, episode.chapter);
    // Here the first ending in the list is enough, even when other save points follow it.
    return before && (await lookUp(before)).find(isFinal)?.state;
  }

  private async episodeBefore(bookId: BookId, chapter: number) {
    // A list that fails to load counts as no list, and the search goes on to older playthroughs
    // and then the defaults.
    const list = await this.partners.catalogue.getEpisodeList(bookId).catch(() => undefined);
    return list?.episodes.find(episode => episode.chapter === chapter - 1)?.id;
  }
}
