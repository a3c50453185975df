import type { EngineThread } from '../../../contracts/engine/threads';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { FUN_MODE_SAVE_POINTS } from '../../config/flags';
import { StatsigVariables } from '../../config/statsig-variables';
import { log } from '../../core/log';
import type { MemoryPartners } from '../memory-partners';
import { convertMemoriesToServerResponseFormat, toValueMap } from '../variables/memory-values';
import type { EpisodeStarts } from './episode-starts';
import {
  episodeStart,
  type LoadableSavePoint,
  type ReplayPoint,
  type SavePoint,
  toEngineForm,
} from './save-point';
import { Thread, type ThreadDefinition } from './threads';

interface KeptSavePoint extends SavePoint {
  /** The reader went back to it: the episode goes on from there. */
  isChosen?: true;
}

/** Save points by episode, in the order in which the episodes were first stored. */
type KeptEpisodes = Map<EpisodeId, KeptSavePoint[]>;

const memoriesOf = (savePoint: SavePoint) =>
  convertMemoriesToServerResponseFormat(toValueMap(savePoint.memorySnapshot));

/** What passing threads have kept in this play session. */
export class PassingProgress {
  private readonly threads = new Map<string, KeptEpisodes>();
  private bookId: BookId | undefined;

  /** Another book begins another session. */
  openBook(bookId: BookId) {
    if (bookId !== this.bookId) this.clear();
    this.bookId = bookId;
  }

  of({ bookId, threadDefinition }: Thread): KeptEpisodes {
    const key = `${threadDefinition.name} ${bookId}`;
    const kept = this.threads.get(key) ?? new Map();
    this.threads.set(key, kept);
    return kept;
  }

  clear() {
    this.threads.clear();
  }
}

export interface PassingThreadHome
  extends Pick<MemoryPartners, 'analytics' | 'catalogue' | 'engine' | 'flags'> {
  starts: EpisodeStarts;
  passing: PassingProgress;
}

/**
 * A replay for fun or a live session. It stands on a thread of the engine, from which it only reads: what it keeps
 * itself is in memory, and is continued from once.
 */
export class PassingThread extends Thread {
  readonly #home: PassingThreadHome;

  constructor(record: EngineThread, definition: ThreadDefinition, home: PassingThreadHome, isNew?: true) {
    super(record, definition, isNew);
    this.#home = home;
  }

  async findPlace(episodeId: EpisodeId): Promise<LoadableSavePoint> {
    const { passing, starts } = this.#home;
    try {
      const place = await this.goOnIn(episodeId);
      passing.clear();
      return place;
    } catch (error) {
      log.warn('Failed to pull local save point for episode. Using remote instead.', error);
    }
    return starts.carryInto(episodeId, this, id =>
      this.askEngine(id).catch(error => {
        log.error(`[SAVE] The save points of ${id} are not known.`, error);
        return [];
      }),
    );
  }

  /** At once: the next replay clears what is kept, and a later write would outlive that. */
  async save(place: SavePoint) {
    this.report(place);
    const { kept } = this;
    kept.set(place.episodeId, [...(kept.get(place.episodeId) ?? []), place]);
  }

  async getSavePoints(episodeId: EpisodeId): Promise<ReplayPoint[]> {
    const setting = await this.#home.flags.get(StatsigVariables.FunModeSavePoints).catch(() => undefined);
    if ((setting ?? FUN_MODE_SAVE_POINTS) !== 'local') return this.askEngine(episodeId);
    return (this.kept.get(episodeId) ?? []).map(toEngineForm);
  }

  async resetToEpisode(episodeId: EpisodeId) {
    const order = (await this.episodes()).map(({ id }) => id);
    const position = order.indexOf(episodeId);
    for (const id of position < 0 ? [episodeId] : order.slice(position)) this.kept.delete(id);
  }

  async resetTo(point: ReplayPoint) {
    const { bookId, kept } = this;
    const chosen: KeptSavePoint = {
      bookId,
      episodeId: point.episodeId,
      episodeRevision: point.revision,
      previousBranch: point.prevBranchName,
      branch: point.branchName,
      step: point.stepIndex,
      memorySnapshot: point.state,
      isEpisodeComplete: point.isFinal,
      isChosen: true,
    };
    kept.set(point.episodeId, [chosen]);
  }

  private get kept() {
    return this.#home.passing.of(this);
  }

  private async episodes() {
    return (await this.#home.catalogue.getEpisodeList(this.bookId))?.episodes ?? [];
  }

  private async askEngine(episodeId: EpisodeId): Promise<ReplayPoint[]> {
    return (await this.#home.engine.getSavePointsForEpisode(this.id, episodeId)).savePoints;
  }

  /** Throws when nothing is kept that leads into the episode. */
  private async goOnIn(episodeId: EpisodeId): Promise<LoadableSavePoint> {
    const { bookId, kept } = this;
    const [first] = kept.get(episodeId) ?? [];
    if (first) {
      const { isChosen, ...savePoint } = { ...first, memorySnapshot: memoriesOf(first) };
      return isChosen ? savePoint : episodeStart(savePoint);
    }
    // The next episode starts with what the one before it has left.
    const [previousId, stored] = [...kept].at(-1) ?? [];
    const last = stored?.at(-1);
    const episodes = last?.isEpisodeComplete ? await this.episodes() : [];
    const position = episodes.findIndex(({ id }) => id === episodeId);
    const isNext = position >= 0 && position === episodes.findIndex(({ id }) => id === previousId) + 1;
    if (!last || !isNext) throw new Error('Cannot start an episode without completing previous episode');
    const episodeRevision = episodes[position]?.version ?? null;
    return episodeStart({ bookId, episodeId, episodeRevision, memorySnapshot: memoriesOf(last) });
  }

  private report({ bookId, episodeId, episodeRevision, branch, step }: SavePoint) {
    try {
      this.#home.analytics.logEvent(
        'local_playthrough',
        { story_key: episodeId, branch, step },
        { story_uuid: bookId, story_revision: episodeRevision },
      );
    } catch {
      // A lost event must not cost the place.
    }
  }
}
