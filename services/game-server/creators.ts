import type { ProfilesApi } from '../../contracts/game-server/profiles';
import { accountWithAuthorId } from '../accounts';
import { catalogue } from '../catalogue';
import { checked, count, id } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import { hasBlocked } from './blocks';
import { accountOfPlayer, mainPlayerIdOf, playerIdOfAuthor, playerOf, playersOf } from './players';
import { followsOf } from './preferences';

const followersOf = (state: State, creatorId: number) => followsOf(state).count({ creatorId });

/** Without the sample community the library's authors have books, but no players. */
function creatorOf(state: State, creatorId: number) {
  const books = catalogue(state).filter(({ record }) => record.author.id === creatorId);
  const author = books[0]?.record.author;
  const account = accountWithAuthorId(state, creatorId);
  if (!account && !author) throw new Refusal(404, 'There is no such creator.');
  const player = playersOf(state).get(playerIdOfAuthor(state, creatorId) ?? '');
  return { account, player, name: author?.name ?? account?.username ?? '', publishedCount: books.length };
}

/** What everybody may know of a creator or a player. */
export const creators: Handlers<ProfilesApi> = {
  '/getCreatorInfo': checked({ creatorId: count }, ({ state, body: { creatorId } }) => {
    const { account, player, name, publishedCount } = creatorOf(state, creatorId);
    return {
      authorFullName: name,
      authorAvatarUrl: account?.imageUrl,
      avatarUrl: player?.avatarUrl,
      subscriptionCount: followersOf(state, creatorId),
      publishedCount,
    };
  }),

  '/getAuthorUserData': checked({ authorId: count }, ({ state, body }) => {
    const { player } = creatorOf(state, body.authorId);
    return { playerId: player?.playerId ?? '', avatarUrl: player?.avatarUrl ?? '' };
  }),

  '/getPlayerProfile': checked({ profilePlayerId: id.nullable(), creatorId: count.nullable() }, call => {
    const { state, body } = call;
    const creator = body.creatorId && !body.profilePlayerId ? creatorOf(state, body.creatorId) : undefined;
    const player =
      creator?.player ?? playersOf(state).get(mainPlayerIdOf(state, body.profilePlayerId ?? '') ?? '');
    if (!player && !creator) throw new Refusal(404, 'There is no such player.');
    const account = player && accountOfPlayer(state, player.playerId);
    const creatorId = creator ? body.creatorId : account?.isCreator ? account.authorId : null;
    return {
      playerId: player?.playerId,
      creatorId,
      username: player?.name ?? creator?.name ?? '',
      pronouns: player?.pronouns,
      experience: player?.gameData.playerLevel?.playerXp ?? 0,
      avatarUrl: player?.avatarUrl ?? '',
      subscriptioncount: creatorId ? followersOf(state, creatorId) : 0,
      patronCount: 0,
      blocked: Boolean(player && hasBlocked(state, playerOf(call).playerId, player.playerId)),
      friendshipStatus: 'notFriends' as const,
    };
  }),
};
