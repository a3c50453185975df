import { log } from '../../core/log';
import type { LocalStore } from '../../storage/local-store';

/** One value under one key of the local store, read once and then kept in memory. */
export class LocalStorageDataManager<Value> {
  protected inMemoryCopy: Value | undefined;

  constructor(
    private readonly STORAGE_KEY: string,
    private readonly storage: LocalStore,
  ) {}

  initialize(fallback: Value) {
    if (this.inMemoryCopy !== undefined) return;
    const stored = this.storage.readJSON<Value>(this.STORAGE_KEY);
    if (stored === null) this.set(fallback);
    else this.inMemoryCopy = stored;
  }

  get() {
    return this.inMemoryCopy;
  }

  /** On a device without room the value holds until the app ends. */
  set(value: Value) {
    this.inMemoryCopy = value;
    try {
      this.storage.setJSON(this.STORAGE_KEY, value);
    } catch (error) {
      log.error(`[Avatar] "${this.STORAGE_KEY}" was not stored.`, error);
    }
  }
}
