import type { MemoryValue } from '../../../contracts/story-content';
import { reportError } from '../../app/report-error';
import { log } from '../../core/log';
import { Memory, MemoryDisplayMode } from './memory';
import type { LoadableMemoryRecord, MemoryValueMap } from './memory-values';

/** Answers for names in conditions and texts. */
export interface IMemoryValueResolver {
  getCurrentValue(name: string): MemoryValue | undefined;
}

export interface MemoryBankOptions {
  /** The book's memories aren't known: what is loaded goes back into the next save as it came. */
  keepsUnknown?: boolean;
}

const PROPERTY = '.prop';
const viewKey = (name: string) => `${name}.propView`;
const hudTimeKey = (name: string) => `${name}.propHudViewTime`;

/** The memories of one play, and the properties that a story gave them. */
export class MemoryBank implements IMemoryValueResolver {
  /** Memories and raw property values by name. */
  private readonly entries: Map<string, unknown>;
  private readonly unknown = new Map<string, unknown>();

  constructor(
    memories: ReadonlyMap<string, Memory> = new Map(),
    private readonly options: MemoryBankOptions = {},
  ) {
    this.entries = new Map(memories);
  }

  /** False when the book's memories could not be had. */
  get isKnown() {
    return !this.options.keepsUnknown;
  }

  get memories(): ReadonlyMap<string, unknown> {
    return this.entries;
  }

  get(name: string): unknown {
    return this.entries.get(name);
  }

  /** The memory of that name; none for a property. */
  getMemory(name: string): Memory | undefined {
    const entry = this.entries.get(name);
    return entry instanceof Memory ? entry : undefined;
  }

  getCurrentValue(name: string): MemoryValue | undefined {
    if (!this.entries.has(name)) log.warn(`Cannot get value of undefined variable: "${name}"`);
    return this.getMemory(name)?.value;
  }

  set(name: string, value: unknown) {
    try {
      this.silentSet(name, value);
    } catch (error) {
      reportError(`Cannot set variable "${name}"`, error);
    }
  }

  setBulk(values: MemoryValueMap) {
    for (const [name, value] of Object.entries(values)) this.set(name, value);
  }

  loadFromSaveState(records: readonly LoadableMemoryRecord[] | undefined) {
    for (const { variable, value } of records ?? []) {
      try {
        this.silentSet(variable, value);
      } catch (error) {
        reportError(`Cannot set variable "${variable}" from server dump`, error);
      }
    }
  }

  getValueRecords(): MemoryValueMap {
    const known = [...this.entries].map(([name, entry]) => [
      name,
      entry instanceof Memory ? entry.value : entry,
    ]);
    return Object.fromEntries([...this.unknown, ...known]);
  }

  isMemoryProperty(name: string) {
    return name.includes(PROPERTY);
  }

  /** The display modes that count now: the story's choice, else the memory's own. */
  getVisibility(name: string): string[] | undefined {
    return this.override(name) ?? this.getMemory(name)?.showIn;
  }

  getVisibilityForView(name: string, mode: string): boolean {
    const memory = this.getMemory(name);
    return memory !== undefined && (this.override(name)?.includes(mode) ?? memory.shouldShowIn(mode));
  }

  /** Being pinned to the HUD counts from now, also for a memory that was there already. */
  setVisibility(name: string, modes: readonly string[]) {
    this.entries.set(viewKey(name), modes);
    if (modes.includes(MemoryDisplayMode.HUD)) this.entries.set(hudTimeKey(name), Date.now());
    else this.entries.delete(hudTimeKey(name));
  }

  /** When the memory was last pinned to the HUD, in milliseconds; 0 for never. */
  getHudMemoryTime(name: string): number {
    return (this.entries.get(hudTimeKey(name)) as number | undefined) ?? 0;
  }

  allMemories(): Memory[] {
    return [...this.entries.values()].filter(entry => entry instanceof Memory);
  }

  getMemoriesToShowIn(mode: string): Memory[] {
    return this.allMemories().filter(({ key }) => this.getVisibilityForView(key, mode));
  }

  /** Whether the story means to show its reader some progress. */
  checkIfProgressionStory() {
    const { HUD, PANEL } = MemoryDisplayMode;
    return this.allMemories().some(({ key }) =>
      this.getVisibility(key)?.some(mode => mode === HUD || mode === PANEL),
    );
  }

  private override(name: string): string[] | undefined {
    const modes = this.entries.get(viewKey(name));
    return Array.isArray(modes) ? modes : undefined;
  }

  private silentSet(name: string, value: unknown) {
    const entry = this.entries.get(name);
    if (this.isMemoryProperty(name)) this.entries.set(name, value);
    else if (entry instanceof Memory) entry.value = value;
    else if (this.options.keepsUnknown) this.unknown.set(name, value);
    else throw new Error(`Cannot set undefined variable: "${name}"`);
  }
}
