import { app } from '../../app/registry';
import type { NorvanStorage } from '../../storage/norvan-storage';
import type { PlayerDataModels } from '../../storage/player-data';
import { Coins, Hearts } from './balances';
import type { DateManager } from './date-manager';
import { Keys } from './keys';
import { PlayerLevel } from './player-level';
import type { AvatarModel, UserPartners } from './player-partners';
import { Purchases } from './purchases';
import { Traits } from './traits';
import { User } from './user';

type Models = Pick<typeof app, 'user' | 'playerLevel' | 'hearts' | 'coins' | 'purchases'> & {
  date: DateManager;
};

/** How pulled and merged data from the server reaches the player's models. */
export function playerDataModels(
  { user, playerLevel, hearts, coins, purchases, date }: Models,
  restoreAvatar: () => Promise<void>,
): PlayerDataModels {
  const sync = (balance: Hearts | Coins) =>
    balance.syncWithServer().catch(error => console.warn('[User] The balance is not known.', error));
  return {
    adopt: record => user.adopt(record),
    merge({ purchases: owned, player_level, last_seen, times, user: record, play_throughs }) {
      purchases.patch(owned);
      playerLevel.patch(player_level);
      date.patchLastSeen(last_seen);
      date.patchTimes(times);
      user.patchHistory(record);
      user.patchPlaythroughs(play_throughs);
    },
    rebuild() {
      user.build();
      void sync(coins);
      void sync(hearts);
      playerLevel.build();
      void user.loadUserHastags();
      void user.loadFavorites();
      void user.loadCreatorSubscriptions();
      void user.loadDailyGoals();
      date.build();
    },
    restoreAvatar,
  };
}

export interface PlayerPartners<Avatar extends AvatarModel>
  extends Omit<UserPartners<Avatar>, 'playerXp' | 'server'> {
  store: NorvanStorage;
  server: typeof app.Managers.serverGateway;
  date: DateManager;
  /** Forgets the keys that were asked of other players. */
  clearReceiveKeyTimers(): void;
  /** Compares the player's avatar with the server's after a pull. */
  restoreAvatar(): Promise<void>;
}

/** Creates the player's models in the order in which they read each other, and connects the store to them. */
export function createPlayer<Avatar extends AvatarModel>(partners: PlayerPartners<Avatar>) {
  const { store, server, analytics, date } = partners;
  app.user = new User({ ...partners, playerXp: () => app.playerLevel.data.playerXp });
  app.traits = new Traits(store);
  app.playerLevel = new PlayerLevel(store, analytics);
  app.keys = new Keys(store, app.traits, app.playerLevel, partners.clearReceiveKeyTimers);
  app.hearts = new Hearts(server, analytics);
  app.coins = new Coins(server, analytics, () => app.user.userData.coins);
  app.purchases = new Purchases(store);
  store.connect(server, playerDataModels({ ...app, date }, partners.restoreAvatar));
}
