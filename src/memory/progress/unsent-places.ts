import type { EngineSavePoint, EngineThread, ResumePoint } from '../../../contracts/engine/threads';
import { log } from '../../core/log';
import { OwnedEntry } from '../../storage/owned-entry';
import type { MemoryPartners } from '../memory-partners';
import { COMPLETE } from './reader-progress';
import { type SavePoint, toEngineForm } from './save-point';

export interface UnsentPlace {
  savePoint: SavePoint;
  isSavePoint: boolean;
}

interface ThreadRecord {
  /** Oldest first. */
  places: UnsentPlace[];
  /** Where the engine's thread may stand if only this device has moved it. */
  expected: string[];
}

/** For each thread; a long journey without network loses its oldest choices first. */
const MOST_PLACES = 60;
const MOST_EXPECTED = 200;

const describe = ({ episodeId, branchName, stepIndex, isFinal }: EngineSavePoint) =>
  JSON.stringify([episodeId.toLowerCase(), branchName, stepIndex, Boolean(isFinal)]);

function whereIs({ currentEpisodeId, latestResumePoint: latest }: ResumePoint) {
  return `${currentEpisodeId?.toLowerCase()} ${latest && describe(latest)}`;
}

function asResumePoint({ savePoint }: UnsentPlace): ResumePoint {
  const place = toEngineForm(savePoint);
  return {
    currentEpisodeId: place.episodeId,
    latestResumePoint: { ...place, id: 0, isFinal: place.isFinal ? 1 : 0, isFake: 0 },
  };
}

const isListed = ({ isSavePoint, savePoint }: UnsentPlace) => isSavePoint || savePoint.isEpisodeComplete;

/** The places of main threads that the engine hasn't got yet. They stay on the device, apart for each account. */
export class UnsentPlaces {
  private readonly entry: OwnedEntry<Record<string, ThreadRecord>>;
  private loaded: { key: string; records: Map<number, ThreadRecord> } | undefined;

  constructor(private readonly partners: Pick<MemoryPartners, 'engine' | 'player' | 'store'>) {
    this.entry = new OwnedEntry(partners.store, 'unsentPlaces', () => partners.engine.authorData?.uuid);
  }

  /** Of the threads with something to send. */
  get threadIds(): number[] {
    return [...this.records].flatMap(([id, { places }]) => (places[0] ? [id] : []));
  }

  of(threadId: number): readonly UnsentPlace[] {
    return this.record(threadId).places;
  }

  /** Of places that the reader has only passed, the newest is enough. */
  add(threadId: number, place: UnsentPlace) {
    const record = this.record(threadId);
    record.places = [...record.places.filter(isListed), place].slice(-MOST_PLACES);
    this.save();
  }

  /** Moves the engine's thread there at once. */
  async write(threadId: number, { savePoint, isSavePoint }: UnsentPlace) {
    const { bookId, episodeId, branch, step, previousBranch, episodeRevision, isEpisodeComplete } = savePoint;
    this.partners.player().saveStoryProgress({
      storyId: bookId,
      episodeId,
      ...(isEpisodeComplete ? {} : { currentPath: { branch, index: step } }),
      ...(previousBranch === null ? {} : { previousBranch }),
      ...(episodeRevision === null ? {} : { story_revision: episodeRevision }),
    });
    await this.partners.engine.updateSavePoint(threadId, toEngineForm(savePoint), isSavePoint);
    log.info(`[SAVE] Saved ${branch}, step ${step} of ${episodeId}.`);
  }

  /** Writes one of the thread's places. It may arrive even when the answer doesn't. */
  async send(threadId: number, place: UnsentPlace) {
    const record = this.record(threadId);
    const there = whereIs(asResumePoint(place));
    this.expect(record, there);
    this.save();
    await this.write(threadId, place);
    record.expected = [there];
    this.drop(threadId, place);
  }

  /** Forgets one place, or all of the thread. */
  drop(threadId: number, place?: UnsentPlace) {
    const record = this.record(threadId);
    record.places = record.places.filter(other => place && other !== place);
    this.save();
  }

  /**
   * The engine's resume point, or the unsent place that is ahead of it. If another phone or a reset has moved the
   * thread meanwhile, that counts, and the unsent places are dropped.
   */
  async readResumePoint(threadId: number): Promise<ResumePoint> {
    const record = this.record(threadId);
    const expectedBefore = record.expected;
    const point = await this.partners.engine.getResumePoint(threadId);
    if (!point) throw new Error('The answer is empty.');
    const there = whereIs(point);
    const isUnmoved = !point.currentEpisodeId || [...expectedBefore, ...record.expected].includes(there);
    const newest = record.places.at(-1);
    if (newest && isUnmoved) return asResumePoint(newest);
    if (newest) {
      log.warn('[SAVE] The thread has moved elsewhere; the unsent places are dropped.');
      this.drop(threadId);
    }
    record.expected = [there];
    return point;
  }

  /** The thread as it will stand when its places have arrived. */
  completed<Known extends EngineThread>(thread: Known): Known {
    const newest = this.of(thread.id).at(-1)?.savePoint;
    if (!newest) return thread;
    return { ...thread, currentEpisodeId: newest.episodeId, status: newest.isEpisodeComplete ? COMPLETE : 0 };
  }

  /** Whether the thread stands where neither this device has left it nor its reader has found it. */
  async hasMoved(threadId: number): Promise<boolean> {
    const record = this.record(threadId);
    const expectedBefore = record.expected;
    const point = await this.partners.engine.getResumePoint(threadId);
    const expected = [...expectedBefore, ...record.expected];
    return Boolean(point?.currentEpisodeId) && !expected.includes(whereIs(point));
  }

  private expect(record: ThreadRecord, there: string) {
    // The first is the last one that the engine has confirmed.
    const [confirmed = there, ...tried] = new Set([...record.expected, there]);
    record.expected = [confirmed, ...tried.slice(-MOST_EXPECTED)];
  }

  private get records() {
    const { key } = this.entry;
    if (this.loaded?.key !== key) {
      const kept = Object.entries(this.entry.read() ?? {}).filter(([, record]) => record?.places?.length);
      this.loaded = { key, records: new Map(kept.map(([id, record]) => [Number(id), record])) };
    }
    return this.loaded.records;
  }

  private record(threadId: number) {
    const record = this.records.get(threadId) ?? { places: [], expected: [] };
    this.records.set(threadId, record);
    return record;
  }

  private save() {
    const waiting = [...this.records].filter(([, { places }]) => places.length > 0);
    this.entry.write(waiting.length > 0 ? Object.fromEntries(waiting) : null);
  }
}
