import { app } from '../../app/registry';
import { raise } from '../../core/raise';
import type { Scope } from '../../core/scope';

declare global {
  interface WindowEventMap {
    player_block_changed: CustomEvent<BlockChange>;
  }
}

const CHANGED = 'player_block_changed';

export interface BlockChange {
  playerId: string;
  isBlocked: boolean;
}

/** What stands in for everything that a blocked player has written. */
export const BLOCKED_WRITER = {
  username: 'user blocked',
  message: 'blocked',
  avatar_url: 'assets/img/users/0_avatar.png',
} as const;

/** Blocked since the app started. The server masks the rows of players who were blocked before. */
export const isBlockedLocally = (playerId: string) => app.user.blockedUsers.get(playerId.toLowerCase()) === 1;

/** Hides a player's texts on this phone, or shows them again; open lists follow at once. */
export function localBlockUser(playerId: string, isBlocked = true) {
  app.user.blockedUsers.set(playerId.toLowerCase(), isBlocked ? 1 : 0);
  raise(CHANGED, { playerId, isBlocked });
}

export function watchBlocks(scope: Scope, listener: (change: BlockChange) => void) {
  scope.listen(window, CHANGED, ({ detail }) => listener(detail));
}
