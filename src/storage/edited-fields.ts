import type { BackingStorage } from './backing-storage';

type Fields = Record<string, unknown>;

const KEY = '__DATA_EDITED__';
/** Counters and tutorials can be joined with the server's copy; of these only one side can be right. */
const CHOSEN = ['name', 'color', 'pronouns', 'dailyGoals'];

function parse<Value>(text: string | null): Value | null {
  try {
    return JSON.parse(text ?? 'null');
  } catch {
    return null;
  }
}

/** Which fields of the player's record were changed on this device since the record's last upload. */
export class EditedFields {
  constructor(private readonly backing: BackingStorage) {}

  get names(): string[] {
    const kept = parse<unknown>(this.backing.getItem(KEY));
    return CHOSEN.filter(name => Array.isArray(kept) && kept.includes(name));
  }

  /** Takes the record's text before and after a change. The defaults of a new record are no edits. */
  note(beforeText: string | null, afterText: string | null) {
    const before = parse<Fields>(beforeText);
    const after = parse<Fields>(afterText);
    if (!before || !after) return;
    const changed = CHOSEN.filter(name => JSON.stringify(before[name]) !== JSON.stringify(after[name]));
    if (changed.length > 0) this.backing.setItem(KEY, JSON.stringify([...this.names, ...changed]));
  }

  valuesOf(record: Fields): Fields {
    return Object.fromEntries(this.names.map(name => [name, record[name]]));
  }

  clear() {
    this.backing.removeItem(KEY);
  }
}
