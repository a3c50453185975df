import { catalogue } from '../catalogue';
import { hasBlocked } from '../game-server/blocks';
import type { Caller } from '../game-server/players';
import { chatRoleOf, streamBansOf } from '../game-server/rights';
import type { State } from '../plumbing/state';
import type { Identity, Room, RoomStory } from './room';

export const identify = ({ ownId, player, account }: Caller): Identity => ({
  playerId: ownId,
  mainPlayerId: player.playerId,
  norvanId: account.uuid,
  authorId: account.authorId,
  username: player.name || 'Reader',
  avatarUrl: player.avatarUrl,
  isCreator: account.isCreator ?? false,
  isChatModerator: chatRoleOf(account) !== undefined,
  isTrusted: account.adminKey !== undefined,
});

/** The episode with that number, if the player may host it: some competitions are their author's alone. */
export function storyToStream(
  state: State,
  storyId: number,
  { authorId }: Pick<Identity, 'authorId'>,
): RoomStory | undefined {
  for (const book of catalogue(state)) {
    const episode = book.episodes.find(one => Number(one.storyId) === storyId);
    if (!episode) continue;
    const { liveSessionStreaming, tournament, author } = book.record;
    const isReserved = tournament?.isTournament && !tournament.isAllowedToStreamByNonCreators;
    if (liveSessionStreaming !== false && (!isReserved || author.id === authorId)) return { book, episode };
  }
  return undefined;
}

/** Those who were removed from a room stay out of it, whoever hosts it by now. */
const removed = new WeakMap<Room, Set<string>>();

export function keepOut(room: Room, { mainPlayerId }: Pick<Identity, 'mainPlayerId'>) {
  removed.set(room, (removed.get(room) ?? new Set<string>()).add(mainPlayerId));
}

export function isKeptOut(state: State, room: Room, { mainPlayerId }: Identity) {
  if (removed.get(room)?.has(mainPlayerId) || streamBansOf(state).has(mainPlayerId)) return true;
  return room.host !== undefined && hasBlocked(state, room.host.mainPlayerId, mainPlayerId);
}

/** The rooms that lists show this player: with a host, and with a place for them. */
export const isOpenTo = (state: State, room: Room, player: Identity) =>
  room.host !== undefined && !room.isFull && !isKeptOut(state, room, player);
