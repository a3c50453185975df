import type { EngineThread, ResumePoint } from '../../../contracts/engine/threads';
import type { EpisodeId } from '../../../contracts/story-content';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import type { EpisodeMetadata, MemoryPartners } from '../memory-partners';
import { convertMemoriesToServerResponseFormat } from '../variables/memory-values';
import { type EpisodeStarts, previousEpisodeId, startOf } from './episode-starts';
import { isEpisodeStart, type LoadableSavePoint, type ReplayPoint, type SavePoint } from './save-point';
import { AvailableThreads, ProgressUnavailable, Thread } from './threads';
import type { UnsentPlaces } from './unsent-places';
import type { WriteQueue } from './write-queue';

export interface MainThreadHome {
  engine: MemoryPartners['engine'];
  starts: EpisodeStarts;
  unsent: UnsentPlaces;
  queue: WriteQueue;
}

/** The latest place, when it lies in the episode or ends the one before. */
function fittingPoint(
  { currentEpisodeId, latestResumePoint: latest }: ResumePoint,
  episode: EpisodeMetadata,
) {
  if (!latest || latest.isFake === 1) return undefined;
  const isHere = sameId(currentEpisodeId, episode.id);
  const endsPrevious = latest.isFinal === 1 && sameId(currentEpisodeId, previousEpisodeId(episode));
  return isHere || endsPrevious ? latest : undefined;
}

/** The reader's official way through a book. The engine keeps it; what it hasn't got yet stays on the device. */
export class MainThread extends Thread {
  readonly #home: MainThreadHome;

  constructor(record: EngineThread, home: MainThreadHome, isNew?: true) {
    super(record, AvailableThreads.Main, isNew);
    this.#home = home;
  }

  /** The reader's own place, or the episode's beginning with the memories that they bring along. */
  async findPlace(episodeId: EpisodeId) {
    const { queue, starts } = this.#home;
    await queue.beforeReading();
    const episode = await starts.metadataOf(episodeId);
    // Nobody has been anywhere on a thread that was made a moment ago.
    const own = this.isNew ? undefined : await this.resume(episode);
    const place = own ?? (await starts.fromOlderProgress(episode, this));
    queue.open(this.id, this.isNew);
    return place;
  }

  save(savePoint: SavePoint, isSavePoint = false) {
    return this.#home.queue.push(this.id, { savePoint, isSavePoint });
  }

  async getSavePoints(episodeId: EpisodeId) {
    await this.#home.queue.beforeReading();
    return this.listSavePoints(episodeId);
  }

  resetToEpisode(episodeId: EpisodeId) {
    const { engine, queue, starts, unsent } = this.#home;
    return queue.reset(this.id, async wanted => {
      // The episode starts with the memories of the ending before it, which the engine must have.
      const lacksEnding = unsent
        .of(this.id)
        .some(({ savePoint }) => savePoint.isEpisodeComplete && !sameId(savePoint.episodeId, episodeId));
      if (lacksEnding) throw new Error('[SAVE] An ending is still unsent.');
      // The thread still holds the places that the memories come from. Not knowing them would erase the reader's.
      const start = await starts.carryInto(episodeId, this, id => this.listSavePoints(id));
      wanted.throwIfAborted();
      await engine.resetThreadToEpisode(this.id, episodeId);
      await unsent.write(this.id, { savePoint: start, isSavePoint: false });
    });
  }

  async resetTo(point: ReplayPoint) {
    const { id } = point;
    if (isEpisodeStart(point) || !id) return this.resetToEpisode(point.episodeId);
    const { engine, queue } = this.#home;
    await queue.reset(this.id, () => engine.resetThreadToSavePoint(this.id, id));
  }

  override async confirmPlace() {
    await this.#home.queue
      .confirmPlace(this.id)
      .catch(error => log.warn('[SAVE] The place is confirmed with the next write.', error));
  }

  private async resume(episode: EpisodeMetadata): Promise<LoadableSavePoint | undefined> {
    const resumePoint = await this.#home.unsent.readResumePoint(this.id).catch(cause => {
      throw new ProgressUnavailable('[SAVE] Failed to load resume point. Redirecting to main screen', {
        cause,
      });
    });
    const latest = fittingPoint(resumePoint, episode);
    if (!latest) return undefined;
    const start = startOf(episode, convertMemoriesToServerResponseFormat(latest.state));
    if (latest.isFinal) return start;
    log.info(`[SAVE] Going on at ${latest.branchName}, step ${latest.stepIndex}.`);
    return {
      ...start,
      episodeRevision: latest.revision,
      previousBranch: latest.prevBranchName,
      branch: latest.branchName,
      step: latest.stepIndex,
      isEpisodeComplete: latest.isFinal,
    };
  }

  private async listSavePoints(episodeId: EpisodeId) {
    return (await this.#home.engine.getSavePointsForEpisode(this.id, episodeId)).savePoints;
  }
}
