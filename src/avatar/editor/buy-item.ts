import type { PaymentRefusal } from '../../../contracts/game-server/economy';
import { openPurchase } from '../../app/purchase/open-purchase';
import { app } from '../../app/registry';
import { ERROR_CODES, SCREEN_TYPE } from '../../config/enumerations';
import { DISABLE_IAP } from '../../config/flags';
import { NETWORK_FAILURE } from '../../config/texts';
import type { Scope } from '../../core/scope';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { ServerError } from '../../net/server-error';
import type { ItemEntry } from './closet-entries';

function offerCoins() {
  if (!DISABLE_IAP && app.Managers.store.getItemsForType('coins')?.length)
    openPurchase('coins', SCREEN_TYPE.Avatar);
  else showNotice('You do not have enough coins.\nInvite friends to earn coins!');
}

/**
 * Buys an item with coins. Item and balance are recorded also when the reader has left the closet meanwhile;
 * only a reader who is still there is offered coins.
 */
export async function buyItem({ element: _, ...item }: ItemEntry & { element?: HTMLElement }, closet: Scope) {
  const { purchaseId, price } = item;
  try {
    const { balance } = await app.Managers.serverGateway.purchaseAvatarItem('coins', item);
    app.coins.setCoins(balance);
    app.purchases.add(purchaseId);
    app.Managers.analytics.logEvent('Avatar_Item_Purchased', { purchaseId, price });
  } catch (error) {
    const { balance, errorCode } = ((error instanceof ServerError && error.answer) || {}) as PaymentRefusal;
    if (typeof balance === 'number') app.coins.setCoins(balance);
    if (errorCode === ERROR_CODES.WRONG_PRICE) {
      // A sale has begun or ended while the closet was open.
      await app.promotions.load().catch(() => undefined);
      showNotice('The price has changed.');
    } else if (errorCode !== ERROR_CODES.INSUFFICIENT_BALANCE) void new AlertModal().open(NETWORK_FAILURE);
    else if (!closet.isEnded) offerCoins();
  }
}
