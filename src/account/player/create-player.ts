import { app } from '../../app/registry';
import { log } from '../../core/log';
import { notificationModalInstance } from '../../core/ui/dialogs/notification-modal';
import { platform } from '../../platform/platform';
import { norvanStorage } from '../../storage/norvan-storage';
import type { PlayerDataModels } from '../../storage/player-data';
import { generateDefaultProfilePic } from '../pictures/initials-picture';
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
    balance.syncWithServer().catch(error => log.warn('[User] The balance is not known.', error));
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

/** What the player's models need of features that the registry doesn't hold yet when they are created. */
export interface PlayerPartners<Avatar extends AvatarModel>
  extends Omit<
    UserPartners<Avatar>,
    'device' | 'drawInitials' | 'findAuthorId' | 'notify' | 'pictures' | 'playerXp' | 'server' | 'store'
  > {
  /** Forgets the keys that were asked of other players. */
  clearReceiveKeyTimers(): void;
  /** Compares the player's avatar with the server's after a pull. */
  restoreAvatar(): Promise<void>;
}

/**
 * Creates the player's models in the order in which they read each other, and connects the store to them.
 * The managers exist already.
 */
export function createPlayer<Avatar extends AvatarModel>(partners: PlayerPartners<Avatar>) {
  const { analytics } = partners;
  const { date, engineService, pfpManager, serverGateway } = app.Managers;
  app.user = new User({
    ...partners,
    store: norvanStorage,
    device: platform.device,
    server: serverGateway,
    pictures: pfpManager,
    drawInitials: generateDefaultProfilePic,
    notify: text => void notificationModalInstance(text).open(),
    playerXp: () => app.playerLevel.data.playerXp,
    async findAuthorId() {
      await engineService.ensureAuthorized();
      return engineService.authorData?.id;
    },
  });
  app.traits = new Traits(norvanStorage);
  app.playerLevel = new PlayerLevel(norvanStorage, analytics);
  app.keys = new Keys(norvanStorage, app.traits, app.playerLevel, partners.clearReceiveKeyTimers);
  app.hearts = new Hearts(serverGateway, analytics);
  app.coins = new Coins(serverGateway, analytics, () => app.user.userData.coins);
  app.purchases = new Purchases(norvanStorage);
  norvanStorage.connect(serverGateway, playerDataModels({ ...app, date }, partners.restoreAvatar));
}
