/*
 * Listens for universal links once the player's model exists, unless the reader is registered and
 * not signing out.
 */
import { app } from '../../app/registry';
import { tellNetworkFailure } from '../../app/tell-network-failure';
import { log } from '../../core/log';
import { cancelTimer, replaceTimer } from '../../core/timing/replace-timer';
import { platform } from '../../platform/platform';
import { norvanStorage } from '../../storage/norvan-storage';

declare module '../../app/registry' {
  interface App {
    /** Listens for the links that end a sign-in, confirm an address or reset a password. */
    checkAccountLink(): void;
  }
}

const PLAYER_POLL = 500;

export function authLink() {
  // A direct call replaces a poll that is still waiting, so two never run side by side.
  cancelTimer(authLink, 'player');
  if (!app.user) return replaceTimer(authLink, 'player', PLAYER_POLL, authLink);
  if (app.user.isUserRegistered() && norvanStorage.get('isLogout') !== 'true') return;
  platform.universalLinks?.listen(async address => {
    try {
      // The import stands inside the `try` so that a failed download of the module is told as
      // well.
      await (await import('./open-account-link')).openAccountLink(address);
    } catch (error) {
      // Only the error's name is logged, since its message could repeat the link.
      log.warn('[ACCOUNT] The link was not opened.', (error as Error).name);
      void tellNetworkFailure();
    }
  });
}
