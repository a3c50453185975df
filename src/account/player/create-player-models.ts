import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { GENERIC_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { platform } from '../../platform/platform';
import { norvanStorage } from '../../storage/norvan-storage';
import type { PlayerDataModels } from '../../storage/player-data';
import { FollowService } from '../follow-service';
import { generateDefaultProfilePic } from '../pictures/initials-picture';
import { Coins, Hearts } from './balances';
import type { DateManager } from './date-manager';
import { Keys } from './keys';
import { PlayerLevel } from './player-level';
import type { AvatarModel } from './player-partners';
import { Purchases } from './purchases';
import { Traits } from './traits';
import { User } from './user';

type Models = Pick<typeof app, 'user' | 'playerLevel' | 'hearts' | 'coins' | 'purchases'> & {
  date: DateManager;
};

/** How pulled and merged data from the server reaches the player's models. */
export function playerDataModels(
  { user, playerLevel, hearts, coins, purchases, date }: Models,
  restoreAvatar: PlayerDataModels['restoreAvatar'],
): PlayerDataModels {
  const sync = (balance: Hearts | Coins) =>
    balance.syncWithServer().catch(error => log.warn('[User] The balance is not known.', error));
  return {
    playerId: () => user.norvanId ?? user.id,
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
      const { name } = user;
      user.build();
      // The login may have uploaded the older name's initials meanwhile. Another player comes with a picture of their own.
      if (user.name !== name && !norvanStorage.isSwitchingPlayer()) void user.loadUserProfilePic();
      app.sidemenu.updateUsername();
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

/** What the player's models need of features that are no part of the registry. */
export interface PlayerModelsPartners {
  /** An avatar with the default properties. */
  createAvatar(): AvatarModel;
  playerAvatar: {
    /** Compares the player's avatar with the server's. */
    initialize(isSamePlayer: boolean): Promise<unknown>;
    setAvatarName(name: string): unknown;
  };
  /** The book of an episode, as far as the catalogue knows it. */
  findBookId(episodeId: EpisodeId): BookId | undefined;
  /** When the app last came to the front, in milliseconds. */
  activeSince(): number;
}

/**
 * Creates the player's models in the order in which they read each other, and connects the store to them.
 * The managers exist already.
 */
export function createPlayerModels(partners: PlayerModelsPartners) {
  const { createAvatar, playerAvatar, findBookId, activeSince } = partners;
  const { analytics, date, engineService, pfpManager, serverGateway, statsigManager } = app.Managers;
  app.user = new User({
    store: norvanStorage,
    device: platform.device,
    server: serverGateway,
    analytics,
    flags: statsigManager,
    pictures: pfpManager,
    drawInitials: generateDefaultProfilePic,
    createAvatar,
    findBookId,
    activeSince,
    async findAuthorId() {
      await engineService.ensureAuthorized();
      return engineService.authorData?.id;
    },
    isPlayingLive: () => app.multiplayerManager?.playing ?? false,
    debugLog: line => app.debug?.log(line),
    login: () => void app.getInstance().authenticate(false),
    isInStep: () => app.getInstance().isInStep,
    showName: () => app.sidemenu.updateUsername(),
    nameAvatar: name => playerAvatar.setAvatarName(name),
    notify: showNotice,
    takeDailyGoals: answer => app.dailyGoalsManager.load(answer),
    playerXp: () => app.playerLevel.data.playerXp,
  });
  app.traits = new Traits(norvanStorage);
  app.playerLevel = new PlayerLevel(norvanStorage, analytics);
  app.keys = new Keys(norvanStorage, app.traits, app.playerLevel, () =>
    app.Managers.keyRequests.clearReceiveKeyTimers(),
  );
  app.hearts = new Hearts(serverGateway, analytics);
  app.coins = new Coins(serverGateway, analytics, () => app.user.userData.coins);
  app.purchases = new Purchases(norvanStorage);
  app.follows = new FollowService({
    server: serverGateway,
    list: app.user,
    ownIds: () => [engineService.authorData?.id, app.user.userData.authorId],
    showRefusal: () => void new AlertModal().open(GENERIC_FAILURE),
    analytics,
  });
  norvanStorage.connect(
    serverGateway,
    playerDataModels({ ...app, date }, isSamePlayer => playerAvatar.initialize(isSamePlayer)),
  );
}
