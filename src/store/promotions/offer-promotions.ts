import { app } from '../../app/registry';
import { SHOW_EVENTS_PROMO } from '../../config/flags';
import { StatsigVariables } from '../../config/statsig-variables';
import { waitAtMost, waitUntil } from '../../core/timing/waits';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { norvanStorage } from '../../storage/norvan-storage';
import { PromotionList } from './promotion-list';
import type { PromotionsHost } from './promotions';

const START_CHECK_MS = 100;
const RETRY_MS = 1000;
/** For the start's list; one that comes later waits for the next visit. */
const LIST_PATIENCE = 3000;

let isFtueEventPromoModalFirstEpDelayed: boolean | undefined;

function promotionList() {
  const { promotions } = app;
  if (!promotions.list) {
    promotions.list = new PromotionList(norvanStorage);
    if (promotions.events) promotions.list.setEvents(promotions.events);
  }
  return promotions.list;
}

/** The opener of the feed and of the discovery screen. */
export async function offerPromotions(canShowError: boolean, dailyCheck: boolean, host: PromotionsHost) {
  if (!SHOW_EVENTS_PROMO) return;
  const { promotions, user, Managers } = app;
  const isUnwanted = () => Boolean(host.scope?.isEnded) || !promotions.isClosed();
  isFtueEventPromoModalFirstEpDelayed ??= Boolean(
    await Managers.statsigManager.get(StatsigVariables.FtueEventPromoModalFirstEpDelayed),
  );
  // The screen can be ready before the start has asked for the list.
  await waitUntil(() => app.getInstance().initialized, START_CHECK_MS, isUnwanted);
  if (promotions.loading) await waitAtMost(promotions.loading, LIST_PATIENCE);
  if (isUnwanted()) return;
  if (host.loadsList && !promotions.events) {
    await promotions.load();
    host.scope?.after(RETRY_MS, () => void promotions.openEventPromosModal(canShowError, dailyCheck, host));
    return;
  }

  const list = promotionList();
  if (list.creatives.length === 0) {
    if (canShowError) showNotice('No events at this time. Check back later.');
    else list.cleanup();
    return;
  }
  if (user.isFirstAppSession) {
    if (isFtueEventPromoModalFirstEpDelayed && norvanStorage.get('playerHistory') === null) return;
    // The start's list was made before this reader had read anything.
    const events = await Managers.serverGateway.getEventScreens().catch(() => undefined);
    if (events) promotions.setEvents(events);
    user.isFirstAppSession = false;
    list.shownToday();
  } else if (dailyCheck && list.shownToday()) {
    return;
  }

  const { EventPromosModal } = await import('./event-promos-modal');
  if (isUnwanted()) return;
  promotions.modal ??= new EventPromosModal(list);
  const isLedAway = await promotions.modal.show();
  if (!isLedAway) await app.dailyGoalsManager.dailyGoalsModal.open();
}
