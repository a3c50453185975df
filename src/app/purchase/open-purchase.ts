import type { Currency } from '../../../contracts/game-server/economy';
import { log } from '../../core/log';
import { sleep } from '../../core/timing/waits';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { platform } from '../../platform/platform';
import { app } from '../registry';
import { tellNetworkFailure } from '../tell-network-failure';

/** How long a tap waits for a catalogue that is on its way. */
const CATALOGUE_WAIT_MS = 3000;

let isOpening = false;

/**
 * Offers what the store has of a type: nothing, its only pack, or the page with all of them. Never fails.
 * `onResult` hears how the purchase of an only pack has ended.
 */
export async function openPurchase(type: Currency, screen: string, onResult?: (isBought: boolean) => void) {
  if (isOpening) return;
  isOpening = true;
  const { store } = app.Managers;
  try {
    if (!store.getItemsForType(type)?.length) await Promise.race([store.built, sleep(CATALOGUE_WAIT_MS)]);
    // The start's request for it may have failed. A good answer may have packs alone, without sections.
    const isKnown = () => Boolean(store.iapModulesConfig ?? store.productDirectory[0]);
    if (!isKnown()) await Promise.race([store.build(), sleep(CATALOGUE_WAIT_MS)]);
    if (!isKnown() && platform.purchases) throw new Error('The catalogue is not known.');
    const [product, second] = store.getItemsForType(type) ?? [];
    if (second) await store.showMultiPurchasePopup();
    else if (product?.items[0]) {
      const { offerProduct } = await import('./purchase-dialogs');
      offerProduct(product.id, { ...product, type, ...product.items[0] }, onResult);
    } else if (!platform.purchases) showNotice('There is no store here.\nLook under “Rewards”!');
  } catch (error) {
    log.error(`[Store] The store could not be opened from "${screen}".`, error);
    void tellNetworkFailure();
  } finally {
    isOpening = false;
  }
}
