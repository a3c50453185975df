import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

const SAVE_DELAY = 200;

/** What the stand-in remembers: named collections in memory, kept in one file that is replaced atomically. */
export class State {
  private collections = new Map<string, Map<string, unknown>>();
  private timer: NodeJS.Timeout | undefined;

  /** Without a file everything is forgotten at the end. */
  constructor(private readonly file?: string) {
    if (!file) return;
    let text: string;
    try {
      text = readFileSync(file, 'utf8');
    } catch {
      return;
    }
    try {
      const stored = JSON.parse(text) as Record<string, [string, unknown][]>;
      for (const [name, entries] of Object.entries(stored)) this.collections.set(name, new Map(entries));
    } catch (cause) {
      throw new Error(`${file} can't be read: delete it to start afresh.`, { cause });
    }
  }

  /** Records may be changed in place: every request that isn't a mere question is followed by a save. */
  collection<Item>(name: string): Map<string, Item> {
    let collection = this.collections.get(name);
    if (!collection) {
      collection = new Map();
      this.collections.set(name, collection);
    }
    return collection as Map<string, Item>;
  }

  changed() {
    if (!this.file || this.timer) return;
    this.timer = setTimeout(() => this.save(), SAVE_DELAY);
  }

  save() {
    clearTimeout(this.timer);
    this.timer = undefined;
    if (!this.file) return;
    const stored = Object.fromEntries([...this.collections].map(([name, items]) => [name, [...items]]));
    mkdirSync(dirname(this.file), { recursive: true });
    writeFileSync(`${this.file}.new`, JSON.stringify(stored));
    renameSync(`${this.file}.new`, this.file);
  }
}
