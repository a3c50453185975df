/*
 * Holds how many keys the player has for each trait and the most allowed, saved together as one
 * inventory. The traits and the level must be loaded first, since the constructor reads both. The
 * maximum follows the level: it is worked out on loading a stored inventory and again at each
 * level-up.
 */
import { LEVEL_DATA, STARTING_TRAIT_KEY_MAX, STARTING_TRAIT_KEYS, TRAIT } from '../../config/tables';
import type { LocalStore } from '../../storage/local-store';
import type { PlayerLevel } from './player-level';
import type { Traits } from './traits';

declare module '../../app/registry' {
  interface App {
    keys: Keys;
  }
}

export interface TraitKeys {
  traitId: string;
  count: number;
}

export interface KeyInventory {
  keys: TraitKeys[];
  maxKeys: number;
}

const KEY = 'inventory';

/** The player's trait keys. */
export class Keys {
  data!: KeyInventory;

  /** `onFirstInventory` runs when the device had none. */
  constructor(
    private readonly store: LocalStore,
    private readonly traits: Traits,
    private readonly level: PlayerLevel,
    private readonly onFirstInventory: () => void,
  ) {
    this.loadData();
    // The level has room for one listener, so another assignment would cut this one off. It runs
    // after the new level is set, which the maximum depends on.
    level.onLevelUp = () => this.setMaxKeysToPlayerLevel();
  }

  loadData() {
    const stored = this.store.readJSON<KeyInventory>(KEY);
    if (!stored?.keys) {
      this.onFirstInventory();
      const keys = Object.keys(this.traits.data.traits).map(traitId => ({
        traitId,
        count: STARTING_TRAIT_KEYS[traitId as keyof typeof STARTING_TRAIT_KEYS] ?? 0,
      }));
      this.data = { keys, maxKeys: STARTING_TRAIT_KEY_MAX };
      this.saveData();
      return;
    }
    const keys = stored.keys.filter(({ traitId }) => Object.hasOwn(TRAIT, traitId));
    // The stored maximum is ignored in favour of the one for the current level.
    this.data = { keys, maxKeys: this.maxKeys };
    if (keys.length < stored.keys.length) this.saveData();
  }

  resume() {
    if (!this.data.keys) this.loadData();
  }

  getKeysByTrait(traitId: string): TraitKeys {
    // The fallback isn't part of the inventory, so changes to it are not saved.
    return this.data.keys.find(keys => keys.traitId === traitId) ?? { count: 0, traitId };
  }

  setMaxKeysToPlayerLevel() {
    this.data.maxKeys = this.maxKeys;
    this.saveData();
  }

  saveData() {
    this.store.setJSON(KEY, this.data);
  }

  private get maxKeys() {
    return STARTING_TRAIT_KEY_MAX + (LEVEL_DATA[this.level.data.playerLevel]?.keyMaxAdjustment ?? 0);
  }
}
