import type { Coins, Hearts } from '../../account/player/balances';
import type { Purchases } from '../../account/player/purchases';
import type { AnalyticsManager } from '../../device/analytics/analytics-manager';
import type { ServerGateway } from '../../net/server-gateway';
import type { LocalStore } from '../../storage/local-store';

/** What rewards need of the rest of the app. */
export interface RewardsPartners {
  server: Pick<
    ServerGateway,
    'getInviterReward' | 'getRewardCode' | 'processInvitation' | 'redeemRewardCode'
  >;
  analytics: Pick<AnalyticsManager, 'logEvent'>;
  store: Pick<LocalStore, 'readJSON' | 'setJSON'>;
  hearts: Pick<Hearts, 'credit' | 'syncWithServer'>;
  coins: Pick<Coins, 'credit' | 'syncWithServer'>;
  purchases: Pick<Purchases, 'addList'>;
  /** The reader of several players is being asked which one to be. */
  isChoosingPlayer(): boolean;
}
