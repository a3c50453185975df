import { feature } from '../app/feature';
import { app } from '../app/registry';
import { platform } from '../platform/platform';
import { norvanStorage } from '../storage/norvan-storage';
import type { PromoMultiplayerModal } from './dialogs/promo-multiplayer-modal';
import { DailyGoalsManager } from './goals/daily-goals-manager';
import { KeyRequestsManager } from './key-requests-manager';
import { StoreManager } from './packs/store-manager';
import type { StorePartners } from './packs/store-partners';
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
    /** Opens the promotion of cheers; resolves when it is closed. */
    openHeartsForCheers(): Promise<unknown>;
  }
}

/** What is made after the store is looked up when it is needed. */
const storePartners = (): StorePartners => ({
  server: app.Managers.serverGateway,
  analytics: app.Managers.analytics,
  configuration: app.clientConfig,
  get flags() {
    return app.Managers.statsigManager;
  },
  get player() {
    return app.user;
  },
  get hearts() {
    return app.hearts;
  },
  get rootView() {
    return app.getInstance();
  },
  get room() {
    return app.multiplayerManager;
  },
});

export const store = feature({
  install() {
    app.rewardsCarousel = new RewardsCarousel();
    app.loadInvitePromotion = async () =>
      (await import('./dialogs/promo-multiplayer-modal')).promoMultiplayerModalInstance();
    app.createRewardsPage = async () => {
      const page = new (await import('./screen/rewards-content')).RewardsContent();
      await page.update();
      return page;
    };
    app.openHeartsForCheers = async () => new (await import('./dialogs/promo-modal')).PromoModal().open();
  },
  createModels() {
    const { analytics, serverGateway: server, statsigManager: flags } = app.Managers;
    const { clientConfig: configuration, coins, hearts, nativeUtils, purchases, user } = app;
    const partners = {
      server,
      analytics,
      flags,
      configuration,
      store: norvanStorage,
      user,
      hearts,
      coins,
      purchases,
      nativeUtils,
      hasStarted: () => app.getInstance().initialized,
      screenName: () => app.getInstance().screenClassName,
      isChoosingPlayer: () => !app.multiDeviceSelect.isClosed(),
      checkForWiggle: () => app.footer.checkForWiggle(),
      showGoal: () => app.dailyGoalsManager.dailyGoalsModal.open(),
    };
    app.dailyGoalsManager = new DailyGoalsManager(partners);
    app.rewardCodes = new RewardCodeManager(partners);
    app.promotions = new Promotions(partners);
  },
  managers: {
    store: () => new StoreManager(platform, storePartners()),
    keyRequests: () => new KeyRequestsManager(norvanStorage),
  },
  screens: { Rewards: async () => (await import('./screen/rewards')).Rewards.withDefaultTab() },
});
