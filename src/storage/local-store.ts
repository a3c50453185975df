import { DEVELOPER_MODE } from '../config/flags';
import { log } from '../core/log';
import type { BackingStorage } from './backing-storage';

/** Entries of earlier versions, read and written under their current names. */
const CURRENT_NAMES = new Map([
  ['USER_AVATAR', 'avatar'],
  ['USER_PURCHASES', 'purchases'],
  ['playerlevel', 'playerLevel'],
  ['compat', 'compatible'],
  ['playHistory', 'playerHistory'],
  ['userLockoutTimers', 'lockoutTimers'],
  ['playthroughs', 'playThroughs'],
  ['lastseen', 'lastSeen'],
]);

const PERSISTENT_KEYS = new Set(['ENV_SERVER', 'debug']);

const currentName = (key: string) => CURRENT_NAMES.get(key) ?? key;

/** Text by key on the device, with JSON accessors. */
export class LocalStore {
  constructor(protected readonly backing: BackingStorage) {
    this.renameOldKeys();
  }

  /** Told the current name of every entry whose text changed, and its text before. */
  protected entryChanged(_key: string, _before: string | null) {}

  get(key: string): string | null {
    return this.backing.getItem(currentName(key));
  }

  /** Stores the value's text form; null removes the entry. */
  set(key: string, value: string | number | boolean | null) {
    const name = currentName(key);
    const before = this.backing.getItem(name);
    const after = value === null ? null : String(value);
    if (before === after) return;
    if (after === null) this.backing.removeItem(name);
    else this.backing.setItem(name, after);
    // The name alone: some of the texts are secrets.
    if (DEVELOPER_MODE) log.info(`[norvanStorage] "${name}" changed.`);
    this.entryChanged(name, before);
  }

  /** Removes the entry on this device only: a deletion is never uploaded. */
  delete(key: string) {
    this.backing.removeItem(currentName(key));
  }

  /** Whether the entry outlives the app: a full device keeps it no longer. */
  lasts(key: string): boolean {
    return this.backing.lasts?.(currentName(key)) ?? true;
  }

  getJSON<Value>(key: string): Value | null {
    const text = this.get(key);
    return text === null ? null : (JSON.parse(text) as Value);
  }

  /** As `getJSON`, but a text that can't be read counts as none: for data that a start must survive. */
  readJSON<Value>(key: string): Value | null {
    try {
      return this.getJSON<Value>(key);
    } catch {
      log.warn(`[norvanStorage] The entry "${key}" is not JSON and is ignored.`);
      return null;
    }
  }

  /** Null is stored as a value; it doesn't remove the entry. */
  setJSON(key: string, value: unknown) {
    this.set(key, JSON.stringify(value) ?? null);
  }

  /** Empties the store, except for what a developer has set for this device. */
  clear() {
    for (const key of this.keys()) if (!PERSISTENT_KEYS.has(key)) this.backing.removeItem(key);
  }

  /** All keys at once: removing an entry moves the others to new places. */
  private keys() {
    const keys: string[] = [];
    for (let index = 0; index < this.backing.length; index++) {
      const key = this.backing.key(index);
      if (key !== null) keys.push(key);
    }
    return keys;
  }

  private renameOldKeys() {
    for (const key of this.keys()) {
      const name = CURRENT_NAMES.get(key);
      const text = name && this.backing.getItem(key);
      if (!name || typeof text !== 'string') continue;
      this.backing.setItem(name, text);
      this.backing.removeItem(key);
      log.info(`[norvanStorage] Renamed "${key}" to "${name}".`);
    }
  }
}
