import type { CharacterProperties } from '../../contracts/story-content';
import { app } from '../app/registry';
import { norvanStorage } from '../storage/norvan-storage';
import { PlayerAvatarManager, type PlayerAvatarPartners } from './player/player-avatar-manager';
import { StoryAvatarTypeManager } from './player/story-avatar-type-manager';

/** Puts what the reader's own character needs into the registry. */
export function createPlayerAvatars(notify: PlayerAvatarPartners['notify']) {
  app.playerAvatarManager = new PlayerAvatarManager({
    store: norvanStorage,
    server: app.Managers.serverGateway,
    player: () =>
      app.user && {
        name: app.user.userData.name,
        properties: app.user.avatarModel.toJSON() as CharacterProperties,
      },
    guestId: () => (app.user.email ? undefined : app.user.id),
    notify,
  });
  app.storyAvatarManager = new StoryAvatarTypeManager(norvanStorage);
}

/** After each login: the own avatar is compared with the server's, the styles of books are read once. */
export async function initializePlayerAvatars(isSamePlayer: boolean): Promise<void> {
  app.storyAvatarManager.initialize();
  await app.playerAvatarManager.initialize(isSamePlayer);
}
