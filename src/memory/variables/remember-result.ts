import type { MemoryValue } from '../../../contracts/story-content';
import { diffObjects } from '../../core/data/compare';
import type { Memory } from './memory';

/** A memory as it was after a change. After a change of where it shows, its kind reads "view". */
export interface ChangedMemory
  extends Pick<Memory, 'key' | 'displayName' | 'icon' | 'defaultChangeDescription' | 'showIn'> {
  type: Memory['type'] | 'view';
  value: MemoryValue | string[];
}

/** What one Remember step did to a memory. */
export class MemoryChangeReport {
  /** Numbers only. */
  readonly delta: number | undefined;
  readonly actuallyChanged: boolean;

  constructor(
    readonly success: boolean,
    readonly memory: ChangedMemory | undefined,
    /** Absent when the step was refused. */
    readonly valueBefore: MemoryValue | string[] | undefined,
    /** For people. */
    readonly message: string,
  ) {
    const isCounted = memory?.type === 'number' && valueBefore !== undefined;
    this.delta = isCounted ? Number(memory.value) - Number(valueBefore) : undefined;
    this.actuallyChanged = memory !== undefined && diffObjects(valueBefore, memory.value) !== null;
  }
}

export interface RememberResult {
  success: boolean;
  /** One for each Remember step; none for other steps. */
  changes: MemoryChangeReport[];
}
