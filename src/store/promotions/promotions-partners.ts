import type { User } from '../../account/player/user';
import type { ClientConfig } from '../../device/configuration/client-config';
import type { StatsigManager } from '../../device/flags/statsig-manager';
import type { ServerGateway } from '../../net/server-gateway';
import type { NorvanStorage } from '../../storage/norvan-storage';

/** What the promotions need of the rest of the app. */
export interface PromotionsPartners {
  server: Pick<ServerGateway, 'getEventScreens'>;
  store: Pick<NorvanStorage, 'delete' | 'get' | 'readJSON' | 'set' | 'setJSON'>;
  user: Pick<User, 'email' | 'isFirstAppSession'>;
  configuration: Pick<ClientConfig, 'getValue'>;
  flags: Pick<StatsigManager, 'get'>;
  rootView: { readonly initialized: boolean };
  /** Presents the daily goal, if that is due. */
  showGoal(): Promise<unknown>;
}
