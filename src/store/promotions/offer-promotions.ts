import { SHOW_EVENTS_PROMO } from '../../config/flags';
import { StatsigVariables } from '../../config/statsig-variables';
import { waitAtMost, waitUntil } from '../../core/timing/waits';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { PromotionList } from './promotion-list';
import type { Promotions, PromotionsOptions } from './promotions';

const START_CHECK_MS = 100;
const RETRY_MS = 1000;
/** For the start's list; one that comes later waits for the next visit. */
const LIST_PATIENCE = 3000;

let isFtueEventPromoModalFirstEpDelayed: boolean | undefined;

function promotionList(promotions: Promotions) {
  if (!promotions.list) {
    promotions.list = new PromotionList(promotions.partners);
    if (promotions.events) promotions.list.setEvents(promotions.events);
  }
  return promotions.list;
}

/** The opener of the feed and of the discovery screen. */
export async function offerPromotions(
  promotions: Promotions,
  canShowError: boolean,
  dailyCheck: boolean,
  options: PromotionsOptions,
) {
  if (!SHOW_EVENTS_PROMO) return;
  const { flags, rootView, server, showGoal, store, user } = promotions.partners;
  const isUnwanted = () => Boolean(options.scope?.isEnded) || !promotions.isClosed();
  isFtueEventPromoModalFirstEpDelayed ??= Boolean(
    await flags.get(StatsigVariables.FtueEventPromoModalFirstEpDelayed),
  );
  // The screen can be ready before the start has asked for the list.
  await waitUntil(() => rootView.initialized, START_CHECK_MS, isUnwanted);
  if (promotions.loading) await waitAtMost(promotions.loading, LIST_PATIENCE);
  if (isUnwanted()) return;
  if (options.loadsList && !promotions.events) {
    await promotions.load();
    const again = () => void promotions.openEventPromosModal(canShowError, dailyCheck, options);
    options.scope?.after(RETRY_MS, again);
    return;
  }

  const list = promotionList(promotions);
  if (list.creatives.length === 0) {
    if (canShowError) showNotice('No events at this time. Check back later.');
    else list.cleanup();
    return;
  }
  if (user.isFirstAppSession) {
    if (isFtueEventPromoModalFirstEpDelayed && store.get('playerHistory') === null) return;
    // The start's list was made before this reader had read anything.
    const events = await server.getEventScreens().catch(() => undefined);
    if (events) promotions.setEvents(events);
    user.isFirstAppSession = false;
    // Where nothing is meant for the first run, the regular promotions show.
    if (!list.isFtue) list.ftueEventList = null;
    list.shownToday();
  } else if (dailyCheck && list.shownToday()) {
    return;
  }

  const { EventPromosModal } = await import('../dialogs/event-promos-modal');
  if (isUnwanted()) return;
  promotions.modal ??= new EventPromosModal(list);
  const isLedAway = await promotions.modal.show();
  if (!isLedAway) await showGoal();
}
