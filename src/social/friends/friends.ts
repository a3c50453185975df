import { app } from '../../app/registry';
import { raise } from '../../core/raise';
import { lazyService } from '../../platform/lazy-service';
import { REQUEST_COUNT_EVENT } from './friend-events';

declare module '../../app/registry' {
  interface App {
    friends: ReturnType<typeof createFriends>;
  }
}

/** What the start needs of the friends service: the inviter of an invite link becomes a friend. */
class Friends {
  /** As of the last `listIncomingRequests`. */
  friendRequestCount = 0;
  /** The inviter of a link that came before the login. */
  pendingFriendId: string | null = null;
  lastUpdated: string | undefined;

  async queueAddFriend(id: string | null | undefined) {
    if (!id) return;
    if (app.Managers.serverGateway.authorized) await add(id);
    else this.pendingFriendId = id;
  }

  async processAddFriend() {
    if (!this.pendingFriendId) return;
    await add(this.pendingFriendId);
    this.pendingFriendId = null;
  }
}

async function add(id: string): Promise<void> {
  await app.friends.addFriend(id);
  raise(REQUEST_COUNT_EVENT);
}

export const createFriends = () =>
  lazyService(() => import('./friend-operations').then(code => code.friendOperations), new Friends());
