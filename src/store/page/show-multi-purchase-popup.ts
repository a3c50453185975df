import { buyProduct } from '../../app/purchase/purchase-dialogs';
import { SCREEN_TYPE } from '../../config/enumerations';
import { RewardInviteModal } from '../dialogs/reward-invite-modal';
import type { StoreManager } from '../packs/store-manager';
import { IAPView } from './iap-view';
import type { StoreSection } from './store-section';

const GRID = 'heartsIAP';

/** Assembles the store page and opens it. Fails when the catalogue holds a pack that the page can't show. */
export function showMultiPurchasePopup(store: StoreManager) {
  const items = store.getItems();
  const { iapSectionOrder, iapModulesConfig } = store;
  // An order without the packs is a slip, and would leave a store that sells nothing.
  const order = iapSectionOrder?.includes(GRID) && iapModulesConfig ? iapSectionOrder : [GRID];
  const sections = order.flatMap((name): StoreSection[] => {
    if (name !== GRID) return [iapModulesConfig?.[name] ?? {}];
    return items.length ? [{ type: 'iapItems', name, items }] : [];
  });
  IAPView.open(sections).onSelect = id => {
    if (id === 'invite') void new RewardInviteModal().open(SCREEN_TYPE.IAP);
    else void buyProduct(id, { amount: items.find(item => item.id === id)?.hearts ?? 0 });
  };
}
