import { log } from '../core/log';
import type { LocalStore } from './local-store';

/** An entry of the local store that belongs to whoever is signed in; another player has another. */
export class OwnedEntry<Value> {
  constructor(
    private readonly store: LocalStore,
    private readonly name: string,
    private readonly owner: () => string | undefined,
  ) {}

  get key() {
    return `${this.name}:${this.owner()}`;
  }

  read(): Value | null {
    return this.store.readJSON<Value>(this.key);
  }

  /** Null removes the entry. A full store is only logged: what is kept here is a second line of defence. */
  write(value: Value | null) {
    try {
      if (value === null) this.store.delete(this.key);
      else this.store.setJSON(this.key, value);
    } catch (error) {
      log.warn(`[norvanStorage] "${this.name}" was not stored.`, error);
    }
  }
}
