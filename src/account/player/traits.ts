/*
 * Holds the level, points and experience of each trait. Loading completes a stored record with
 * starting values and writes it back only when something was filled in or cleared.
 */
import { TRAIT } from '../../config/tables';
import { log } from '../../core/log';
import type { LocalStore } from '../../storage/local-store';
import { loadRecord } from './saved-record';

declare module '../../app/registry' {
  interface App {
    traits: Traits;
  }
}

export interface TraitsRecord {
  traits: Record<string, { level: number; points: number; xp: number }>;
  /** Used by earlier versions; always empty. */
  tokens: Record<string, unknown>;
}

const KEY = 'traits';

const initial = (): TraitsRecord => ({
  traits: Object.fromEntries(Object.values(TRAIT).map(id => [id, { level: 1, points: 0, xp: 0 }])),
  tokens: {},
});

/** What the player's answers have shown of the player. */
export class Traits {
  data!: TraitsRecord;

  constructor(private readonly store: LocalStore) {
    this.loadData();
  }

  loadData() {
    // Filling goes one level down: a missing trait is added whole, as "traits.humor" for example,
    // but a stored trait that lacks a single field stays as it is.
    const { data, filled } = loadRecord(this.store, KEY, initial());
    this.data = data;
    const hasTokens = Object.keys(data.tokens).length > 0;
    if (hasTokens) {
      log.error('Traits loadData has keys');
      data.tokens = {};
    }
    if (hasTokens || filled.length) this.saveData();
  }

  resume() {
    if (!this.data.traits) this.loadData();
  }

  saveData() {
    this.store.setJSON(KEY, this.data);
  }
}
