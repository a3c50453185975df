import type { AppView } from '../../app/root-view/app-view';
import type { AnalyticsManager } from '../../device/analytics/analytics-manager';
import type { ClientConfig } from '../../device/configuration/client-config';
import type { StatsigManager } from '../../device/flags/statsig-manager';
import type { ServerGateway } from '../../net/server-gateway';

/** What the store of heart packs needs of the rest of the app. */
export interface StorePartners {
  server: Pick<ServerGateway, 'checkPurchaseState' | 'getIAPItems' | 'verifyIAP'>;
  analytics: Pick<AnalyticsManager, 'logBranchCommerceEvent' | 'logEvent'>;
  flags: Pick<StatsigManager, 'get'>;
  configuration: Pick<ClientConfig, 'getValue'>;
  user: { readonly id: string };
  hearts: { setHearts(balance: number): void };
  rootView: Pick<AppView, 'resetViewport' | 'screenClassName'>;
  /** Missing until the code of live rooms has loaded. */
  room: { playing: boolean; waiting: boolean; leaderboardOpen: boolean } | undefined;
}
