import type { AccountLinkData } from '../../contracts/game-server/account';
import { app } from '../app/registry';
import { MultiDeviceSelect } from './email/multi-device-select';
import { SideMenu } from './side-menu/side-menu';

declare module '../app/registry' {
  interface App {
    /** Signs in by a mailed code. False when the reader cancels; throws when no code can be sent. */
    presentLogin(): Promise<AccountLinkData | false>;
  }
}

/** Puts the side menu and the account's dialogs into the registry; the player exists already. */
export function createAccountWidgets() {
  app.sidemenu = new SideMenu();
  app.multiDeviceSelect = new MultiDeviceSelect();
  app.presentLogin = async () => (await import('./email/present-login')).presentLogin();
  app.clientConfig.setListener('sidemenu', () => app.sidemenu.refresh());
  void app.sidemenu.updateEmail();
}
