/*
 * Starts the loads that the first screen can do without. None of them is awaited, so a slow one
 * doesn't hold up the others, and most run inside `attempt` under a name of their own. Whether the
 * app was resumed and whether a link waits decide which prompts and promotions take part.
 */
import { SHOW_EVENTS_PROMO, SHOW_MULTIPLAYER_PROMO, SHOW_POST_FTUE_SCREEN } from '../../config/flags';
import { raise } from '../../core/raise';
import { waitAtMost } from '../../core/timing/waits';
import { attempt } from '../attempt';
import { app } from '../registry';

declare global {
  interface WindowEventMap {
    favorites_loaded: Event;
  }
}

/** For the daily goals; later the rewards' badge shows only the events. */
const BADGE_PATIENCE = 2000;

/** What a start loads behind its first screen. A link that waits leads past the promotions. */
export function loadBehindFirstScreen(resumed: boolean, isLinked: boolean) {
  const { messageCenterManager, notificationManager, serverGateway, store } = app.Managers;
  // Changes that still wait here are sent before the lists are asked for.
  if (app.user.hasUpdateWaiting()) app.user.pushPlayerUpdate();
  void notificationManager.register();
  loadPlayerLists();
  void attempt('the store', () => store.build());
  if (resumed) void app.notificationPrompt.refresh();
  if (!isLinked) loadPromotions(resumed);
  void attempt('the friend request', () => app.friends.processAddFriend());
  void attempt('the build check', () => serverGateway.checkBuildVersion());
  messageCenterManager.updateBadgeCounts();
}

function loadPlayerLists() {
  const { user } = app;
  // The event follows the load, so listeners find the favourites in place; a failed load raises
  // none.
  void attempt('the favourites', async () => {
    await user.loadFavorites();
    raise('favorites_loaded');
  });
  void attempt('the follows', async () => {
    await user.loadCreatorSubscriptions();
    app.follows.announceList();
  });
  // The badge is checked after 2000 ms at the latest, even if the daily goals are still on their
  // way.
  void attempt('the rewards check', async () => {
    await waitAtMost(user.loadDailyGoals(), BADGE_PATIENCE);
    await app.footer.checkForWiggle();
  });
}

function loadPromotions(resumed: boolean) {
  const { promotions } = app;
  // A resumed app never counts as a newcomer's, even with the profile tutorial unfinished.
  const isNewcomer = !resumed && !app.user.isTutorialComplete('profile');
  if (SHOW_POST_FTUE_SCREEN && SHOW_MULTIPLAYER_PROMO && isNewcomer) {
    void attempt('the invite promotion', async () => (await app.loadInvitePromotion()).loadCreative());
  }
  void attempt('the reward screens', async () =>
    app.rewardsCarousel.setRewardScreens(await app.Managers.serverGateway.getRewardScreens()),
  );
  if (SHOW_EVENTS_PROMO && promotions.isClosed()) void attempt('the promotions', () => promotions.load());
}
