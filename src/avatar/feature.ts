/*
 * Ties the avatars into the app's start: developer tools, the loaded avatar system, the pool
 * manager, the players' models and, in a quiet moment, the worker that paints looks.
 */
import { feature } from '../app/feature';
import { DEVELOPER_MODE } from '../config/flags';
import { showNotice } from '../core/ui/dialogs/notification-modal';
import { AvatarPoolManager } from './avatar-pool-manager';
import { createPlayerAvatars } from './create-player-avatars';
import { installAvatarTools } from './install-avatar-tools';
import { lookStudio } from './looks/look-studio';
import { AvatarModel } from './model/avatar-model';
import { getAvatarSystem, loadAvatarSystem } from './system/load-avatar-system';

export const avatar = feature({
  install() {
    if (DEVELOPER_MODE) installAvatarTools();
  },
  async prepare() {
    await loadAvatarSystem();
    // Needs the loaded system; models made before this would get empty defaults.
    await AvatarModel.build(getAvatarSystem());
  },
  managers: { avatarPool: () => new AvatarPoolManager() },
  createModels: () => createPlayerAvatars(showNotice),
  whenQuiet: () => lookStudio.prepare(),
});
