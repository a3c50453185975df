import { feature } from '../app/feature';
import { app } from '../app/registry';
import { platform } from '../platform/platform';
import { norvanStorage } from '../storage/norvan-storage';
import type { PromoModal } from './dialogs/promo-modal';
import type { PromoMultiplayerModal } from './dialogs/promo-multiplayer-modal';
import { DailyGoalsManager } from './goals/daily-goals-manager';
import { KeyRequestsManager } from './key-requests-manager';
import { StoreManager } from './packs/store-manager';
import { Promotions } from './promotions/promotions';
import { RewardCodeManager } from './rewards/reward-code-manager';
import { RewardsCarousel } from './rewards/rewards-carousel';
import type { RewardsContent } from './screen/rewards-content';

declare module '../app/registry' {
  interface App {
    /** The goal, the events and the invitation, built and ready to be pushed as a page. */
    createRewardsPage(): Promise<RewardsContent>;
    /** The dialog that asks a new player to bring friends. */
    loadInvitePromotion(): Promise<PromoMultiplayerModal>;
    /** The promotion of cheers. */
    loadHeartsForCheers(): Promise<PromoModal>;
  }
}

/** What the store's logic is handed. Most of it is made later, and looked up when it is needed. */
const partners = {
  store: norvanStorage,
  get server() {
    return app.Managers.serverGateway;
  },
  get analytics() {
    return app.Managers.analytics;
  },
  get flags() {
    return app.Managers.statsigManager;
  },
  get configuration() {
    return app.clientConfig;
  },
  get user() {
    return app.user;
  },
  get hearts() {
    return app.hearts;
  },
  get coins() {
    return app.coins;
  },
  get purchases() {
    return app.purchases;
  },
  get nativeUtils() {
    return app.nativeUtils;
  },
  get rootView() {
    return app.getInstance();
  },
  get room() {
    return app.multiplayerManager;
  },
  isChoosingPlayer: () => !app.multiDeviceSelect.isClosed(),
  checkForWiggle: () => app.footer.checkForWiggle(),
  showGoal: () => app.dailyGoalsManager.dailyGoalsModal.open(),
};

export const store = feature({
  install() {
    app.rewardCodes = new RewardCodeManager(partners);
    app.rewardsCarousel = new RewardsCarousel();
    app.promotions = new Promotions(partners);
    app.dailyGoalsManager = new DailyGoalsManager(partners);
    app.loadInvitePromotion = async () =>
      (await import('./dialogs/promo-multiplayer-modal')).promoMultiplayerModalInstance();
    app.createRewardsPage = async () => {
      const page = new (await import('./screen/rewards-content')).RewardsContent();
      await page.update();
      return page;
    };
    app.loadHeartsForCheers = async () => new (await import('./dialogs/promo-modal')).PromoModal();
  },
  managers: {
    store: () => new StoreManager(platform, partners),
    keyRequests: () => new KeyRequestsManager(norvanStorage),
  },
  // A newcomer's first story begins with the goal.
  whenQuiet: () => app.user.isFirstAppSession && import('./goals/daily-goals-modal'),
  screens: { Rewards: async () => (await import('./screen/rewards')).Rewards.withDefaultTab() },
});
