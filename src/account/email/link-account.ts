import type { AccountLinkData } from '../../../contracts/game-server/account';
import { app } from '../../app/registry';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import { raise } from '../../core/raise';
import { norvanStorage } from '../../storage/norvan-storage';
import { ftueGetPrimaryUser } from './primary-user';

declare global {
  interface WindowEventMap {
    main_player_account_id_changed: Event;
  }
}

/** Takes over an address that a mailed code has proved; the reader chooses between its players. */
export async function emailRegistered(link: AccountLinkData) {
  const { user, multiDeviceSelect, Managers } = app;
  const creatorId = (link.creator && link.creatorId) || user.userData.authorId;
  user.setUserIds(Managers.engineService.authorData?.uuid, creatorId, user.adminKey ?? null);
  if (link.users) multiDeviceSelect.setPlayerData(link.users);
  const mustChoose = multiDeviceSelect.shouldSelectPlayer() && multiDeviceSelect.isClosed();
  if (mustChoose) norvanStorage.holdUploads();
  await keepAddress(link, '');
  if (mustChoose) void multiDeviceSelect.open();
}

/** Takes over the account of a sign-in, with its main player by rule. Throws when a server fails. */
export async function ftueEmailRegistered(link: AccountLinkData) {
  await keepAddress(link, 'Tutorial_');
  const primary = ftueGetPrimaryUser(link.users ?? []);
  // Uploads are held until a pull.
  if (!primary) return norvanStorage.fetchUserGameData({ isSamePlayer: true });
  await playAs(primary.player_id);
  const { playerAvatarManager } = app;
  if (!playerAvatarManager.getAvatarName('').trim()) playerAvatarManager.setAvatarName(app.user.name);
  announceMainPlayer('Tutorial_multidevice_player_selected');
}

/**
 * Makes the player the account's main one, and brings their data and places in books to this device. `currentId` is
 * the player whose data it has now.
 */
export async function playAs(playerId: string, currentId = app.user.id) {
  const { serverGateway, engineService, choiceMemoryManager } = app.Managers;
  await Promise.all([serverGateway.setPrimaryUser(playerId), engineService.signInAnew()]);
  app.dailyGoalsManager.refresh();
  await norvanStorage.fetchUserGameData({ isSamePlayer: sameId(playerId, currentId) });
  app.playerAvatarManager.choosePlayer(playerId);
  choiceMemoryManager.clearLocalSavePointRepository();
  app.sidemenu.updateUsername();
}

export function announceMainPlayer(event: string) {
  app.Managers.analytics.logEvent(event);
  raise('main_player_account_id_changed');
}

/** Stores the address, by which a later start knows that the device is signed in. */
export async function storeAddress(email: string) {
  app.user.email = email;
  await app.nativeUtils
    .setNativeStorageItem('email', email, app.user.serverId)
    .catch(error => log.warn('[ACCOUNT] The address was not stored.', error));
  await app.sidemenu.updateEmail();
}

async function keepAddress(
  { creator, creatorId, creatorEmail, email = '' }: AccountLinkData,
  prefix: string,
) {
  // A feed that isn't in front loads anew when it opens.
  if (creator && creatorId && app.getInstance().screenClassName === 'showcase') {
    void app.Views.showcase.loadStories();
  }
  await storeAddress(email);
  const who = creator ? { email } : { fan_email: email, creator_email: creatorEmail ?? 'unknown' };
  const event = `${prefix}${creator ? 'creator' : 'fan'}_account_linked`;
  app.Managers.analytics.logEvent(event, { player_id: app.user.id, ...who }, {}, true);
}
