import { app } from '../../app/registry';

/** Keeps the reader's own picture. False when the device has no room for it; the reader has been told. */
export function storeCustomAvatar(picture: string): boolean {
  const { playerAvatarManager } = app;
  playerAvatarManager.setCustomAvatarImageURL(picture);
  if (playerAvatarManager.getCustomStyleAvatarProperties().image !== picture) return false;
  void app.activityLog.add('avatar', 'update', {});
  return true;
}
