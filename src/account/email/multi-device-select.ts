import type { LinkedPlayer } from '../../../contracts/game-server/account';
import { tellNetworkFailure } from '../../app/tell-network-failure';

declare module '../../app/registry' {
  interface App {
    multiDeviceSelect: MultiDeviceSelect;
  }
}

/** Lets a reader whose address has several players choose the main one. The dialog's code loads when it opens. */
export class MultiDeviceSelect {
  private players: LinkedPlayer[] = [];
  private currentId: string | undefined;
  private _multiDeviceSelectClosed = true;

  /** The current player is the one whose data this device has; its own one unless given. */
  setPlayerData(players: LinkedPlayer[], currentId?: string) {
    this.players = players;
    this.currentId = currentId;
  }

  shouldSelectPlayer() {
    return this.players.length > 1;
  }

  isClosed() {
    return this._multiDeviceSelectClosed;
  }

  /** Resolves when a player has been chosen and the dialog has left the page. */
  async open(): Promise<void> {
    this._multiDeviceSelectClosed = false;
    const code = await import('./select-user-modal').catch(() => undefined);
    if (!code) return tellNetworkFailure().then(() => this.open());
    const dialog = new code.SelectUserModal(this.players, this.currentId);
    await dialog.open();
    await dialog.whenClosed();
    this._multiDeviceSelectClosed = true;
  }
}
