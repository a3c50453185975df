import type { AccountLinkData } from '../../../contracts/game-server/account';
import { app } from '../../app/registry';
import { tellNetworkFailure } from '../../app/tell-network-failure';
import type { SideMenuPanel } from './side-menu-panel';

declare module '../../app/registry' {
  interface App {
    sidemenu: SideMenu;
  }
}

/** The account and information panel. Until it first opens it only knows the player's address. */
export class SideMenu {
  private panel: SideMenuPanel | undefined;

  async toggleView() {
    const code = await import('./side-menu-panel').catch(() => void tellNetworkFailure());
    if (!code) return;
    this.panel ??= new code.SideMenuPanel(document.getElementById('sidemenu-container')!);
    this.panel.toggle();
  }

  close() {
    this.panel?.close();
  }

  /** An address in native storage is what marks the player as signed in. */
  async updateEmail() {
    const email = await app.nativeUtils
      .getNativeStorageItem('email', app.user.serverId)
      .catch(() => undefined);
    app.user.email = email || null;
    this.panel?.drawAccount();
  }

  updateUsername() {
    this.panel?.drawAccount();
  }

  /** Takes over an address that a mailed code has proved. */
  async emailRegistered(validationData: AccountLinkData | undefined) {
    if (validationData) await (await import('../email/link-account')).emailRegistered(validationData);
  }

  /** Rebuilds the links that the client configuration adds. */
  refresh() {
    this.panel?.drawLinks();
  }

  toggleDebugConsole(setting: string) {
    app.debug?.setDebugActive(setting === 'enabled');
  }
}
