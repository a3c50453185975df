/*
 * Keeps friendships and open requests in two tables and tells how two players stand to each other.
 * A friendship is written as two mirrored records, a request as one, with the asker first in its
 * key. Becoming friends clears the old records in both directions before the new pair is written.
 */
import type { FriendshipStatus } from '../../contracts/game-server/friends';
import { type State, table } from '../plumbing/state';

interface Pair {
  playerId: string;
  otherId: string;
  time: number;
}

/** Both by "{player} {other}", main players. A friendship has a record for each side. */
export const friendshipsOf = table<Pair>('friendships', { indexes: [['playerId']] });
/**
 * Indexed from both ends, since a single record serves the sent and the received list.
 */
export const friendRequestsOf = table<Pair>('friend-requests', { indexes: [['playerId'], ['otherId']] });

export function friendshipStatus(state: State, playerId: string, otherId: string): FriendshipStatus {
  if (playerId === otherId) return 'self';
  if (friendshipsOf(state).has(`${playerId} ${otherId}`)) return 'friends';
  if (friendRequestsOf(state).has(`${playerId} ${otherId}`)) return 'waitingForThem';
  return friendRequestsOf(state).has(`${otherId} ${playerId}`) ? 'waitingOnYou' : 'notFriends';
}

/** Ends the friendship and the requests between two players. */
export function separate(state: State, playerId: string, otherId: string) {
  for (const key of [`${playerId} ${otherId}`, `${otherId} ${playerId}`]) {
    friendshipsOf(state).delete(key);
    friendRequestsOf(state).delete(key);
  }
}

export function befriend(state: State, playerId: string, otherId: string) {
  // Without this, an accepted request would stay in the lists.
  separate(state, playerId, otherId);
  const time = state.now();
  friendshipsOf(state).set(`${playerId} ${otherId}`, { playerId, otherId, time });
  friendshipsOf(state).set(`${otherId} ${playerId}`, { playerId: otherId, otherId: playerId, time });
}
