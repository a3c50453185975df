import { log } from '../core/log';
import { replaceTimer } from '../core/timing/replace-timer';
import { app } from './registry';

declare module './registry' {
  interface App {
    /** Where the link that opened the app leads; followed at the end of the start. */
    branchRedirectData?: Record<string, unknown>;
    /** Asks the link service which link has opened the app. */
    readOpeningLink?(): void;
  }
}

const PLAYER_POLL = 200;

export const hasPendingLink = () => Object.keys(app.branchRedirectData ?? {}).length > 0;

/** Asks for the opening link as soon as there is a player to whom it can belong. */
export function checkBranch() {
  if (app.user?.userData.id) app.readOpeningLink?.();
  else replaceTimer(checkBranch, 'player', PLAYER_POLL, checkBranch);
}

/** A new player came by somebody's link: the game server rewards the two of them later. */
export function wasInvited(inviterId: string) {
  if (!app.user || app.user.isTutorialComplete('avatar')) return;
  app.Managers.serverGateway
    .updatePendingInvite(inviterId)
    .catch(error => log.warn('updatePendingInvite error =', JSON.stringify(error)));
}
