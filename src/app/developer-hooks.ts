import { DISABLE_CONTEXT_MENU } from '../config/flags';
import { findElementInPath } from '../core/elements';
import { app } from './registry';

declare global {
  interface Window {
    /** What a developer can call in the console of the web view. */
    _DEBUG?: {
      /** Push notifications show while the app is in front, too. */
      showAllNotificationsInForeground: boolean;
      sendRewardMail(): Promise<unknown>;
      showOwnPlayerProfile(): unknown;
    };
  }
}

const KEEPS_MENU = '.developer-menu, input, textarea';

/** For developer builds only. */
export function installDeveloperHooks() {
  window._DEBUG = {
    showAllNotificationsInForeground: false,
    sendRewardMail: () => app.Managers.serverGateway.post('/sendTestRewardMail', undefined),
    showOwnPlayerProfile: () => app.viewPlayerProfile(app.user.userData.id),
  };
  if (!DISABLE_CONTEXT_MENU) return;
  document.addEventListener('contextmenu', event => {
    if (!findElementInPath(event, element => element.matches(KEEPS_MENU))) event.preventDefault();
  });
}

/** Tells testers which phone they hold, for as long as it has no player. */
export function showDeviceId(sharedId: string) {
  if (document.getElementById('dev-player-id')) return;
  const label = document.createElement('output');
  label.id = 'dev-player-id';
  label.textContent = sharedId;
  document.body.append(label);
}
