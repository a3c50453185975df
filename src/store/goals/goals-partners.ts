import type { Hearts } from '../../account/player/balances';
import type { User } from '../../account/player/user';
import type { AnalyticsManager } from '../../device/analytics/analytics-manager';
import type { NativeUtilsManager } from '../../device/native-utils-manager';
import type { ServerGateway } from '../../net/server-gateway';
import type { NorvanStorage } from '../../storage/norvan-storage';

/** What the daily goal needs of the rest of the app. */
export interface GoalsPartners {
  server: Pick<
    ServerGateway,
    'claimDailyGoalsReward' | 'getNextDailyGoal' | 'updateDailyGoalsProgress' | 'updateUserStats'
  >;
  analytics: Pick<AnalyticsManager, 'logEvent'>;
  store: Pick<NorvanStorage, 'delete' | 'get' | 'readJSON' | 'set' | 'setJSON'>;
  user: Pick<User, 'awaitsDailyGoals' | 'getDailyGoalsProgress' | 'isFirstAppSession' | 'setDailyGoals'>;
  hearts: Pick<Hearts, 'credit' | 'syncWithServer'>;
  nativeUtils: Pick<NativeUtilsManager, 'requestAppReview'>;
  /** Draws attention to the rewards while something there waits for the player. */
  checkForWiggle(): Promise<unknown>;
  rootView: { readonly screenClassName: string };
}
