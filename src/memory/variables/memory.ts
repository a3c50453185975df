import type { MemoryDisplay, MemoryDTO, MemoryValue } from '../../../contracts/story-content';
import { log } from '../../core/log';

/** Where the reader sees a memory. */
export const MemoryDisplayMode = {
  /** A dialog after a change. */
  ALERT: 'alert',
  /** The page "My Progress". */
  PANEL: 'panel',
  /** The list in the story's top panel. */
  HUD: 'hud',
  HIDE: 'hide',
  /** The summary at the end of an episode. */
  SUMMARY: 'summary',
} as const satisfies Record<string, MemoryDisplay>;

/** One story variable: a score, a flag, a text or the alias of a character. */
export class Memory {
  readonly displayName: string | undefined;
  /** A full address. */
  readonly icon: string | undefined;
  readonly defaultChangeDescription: string;
  private readonly modes: ReadonlySet<string>;
  private current: MemoryValue;

  static fromDTO(name: string, dto: MemoryDTO) {
    return new Memory(name, dto);
  }

  private constructor(
    readonly key: string,
    private readonly dto: MemoryDTO,
  ) {
    this.displayName = dto.displayName ?? undefined;
    this.icon = dto.icon ?? undefined;
    this.defaultChangeDescription =
      dto.defaultChangeDescription ??
      (dto.displayName ? `${dto.displayName} changed.` : 'Something changed.');
    this.modes = new Set((dto.showIn ?? []).map(mode => mode.toLowerCase()));
    this.current = dto.defaultValue;
  }

  get type() {
    return this.dto.type;
  }

  get showIn() {
    return [...this.modes];
  }

  get value(): MemoryValue {
    return this.current;
  }

  /** A value of another kind is refused; none at all brings the default value back. */
  set value(value: unknown) {
    if (value === undefined) log.error(`[Memory] "${this.key}" was set to nothing and takes its default.`);
    const next = value === undefined ? this.dto.defaultValue : value;
    const kind = this.type === 'character' ? 'string' : this.type;
    if (typeof next === kind) this.current = next as MemoryValue;
    else log.error(`[Memory] "${this.key}" is a ${this.type} and refuses a value of another kind.`);
  }

  /** Without an override only numbers are shown. */
  shouldShowIn(mode: string) {
    return this.type === 'number' && this.modes.has(mode);
  }

  /** Other players' devices read these names. */
  toJSON() {
    return {
      _key: this.key,
      _value: this.current,
      _defaultValue: this.dto.defaultValue,
      _type: this.type,
      _displayName: this.displayName,
      _icon: this.icon,
      _defaultChangeDescription: this.defaultChangeDescription,
      _showIn: {},
    };
  }
}
