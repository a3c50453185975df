/*
 * Records owned items as a map from item id to true. There is no copy in memory: each question
 * reads the store, so purchases from another window count at once.
 */
import type { OwnedItems } from '../../../contracts/game-server/player-data';
import { log } from '../../core/log';
import type { LocalStore } from '../../storage/local-store';
import { dictionary, withMissing } from './dictionary';

declare module '../../app/registry' {
  interface App {
    purchases: Purchases;
  }
}

const KEY = 'purchases';

/** The avatar items that the player owns. */
export class Purchases {
  constructor(private readonly store: LocalStore) {}

  getAll(): OwnedItems {
    return dictionary(this.store.readJSON<OwnedItems>(KEY));
  }

  has(itemId: string): boolean {
    // Only a stored true counts as owned.
    return this.getAll()[itemId] === true;
  }

  /** Tells whether the item is new. */
  add(itemId: string): boolean {
    return this.addList([itemId]);
  }

  /** Tells whether any of the items is new. */
  addList(itemIds: readonly string[] = []): boolean {
    const owned = this.getAll();
    // This has to be settled before the loop, which marks every item as owned.
    const isNew = itemIds.some(itemId => !owned[itemId]);
    for (const itemId of itemIds) owned[itemId] = true;
    if (isNew) this.store.setJSON(KEY, owned);
    return isNew;
  }

  patch(server: OwnedItems | null) {
    if (!server) return;
    // The union of both sides: a pull can add items but never removes one.
    const merged = withMissing(this.getAll(), server);
    this.store.setJSON(KEY, merged);
    log.info(`[Purchases] patch = ${Object.keys(merged).length}`);
  }
}
