/*
 * Answers what is public about a creator, who may be known from an account, from the books in the
 * catalogue or from both. One lookup joins the two sources, and the handlers fill in for whatever
 * part is missing.
 */
import type { ProfilesApi } from '../../contracts/game-server/profiles';
import { accountWithAuthorId } from '../accounts';
import { catalogue } from '../catalogue';
import { checked, count } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import { nameOf, playerIdOfAuthor, playersOf } from './players';
import { followsOf } from './preferences';

/**
 * Counted from the follows on each request, so there is no stored total to keep in step.
 */
const followersOf = (state: State, creatorId: number) => followsOf(state).count({ creatorId });

/** Without the sample community the library's authors have books, but no players. */
export function findCreator(state: State, creatorId: number) {
  // Somebody with an account but no books is still a creator, with a count of 0. Only if both are
  // missing is there none.
  const books = catalogue(state).filter(({ record }) => record.author.id === creatorId);
  const author = books[0]?.record.author;
  const account = accountWithAuthorId(state, creatorId);
  if (!account && !author) return undefined;
  const player = playersOf(state).get(playerIdOfAuthor(state, creatorId) ?? '');
  // The name printed on the first book found wins. The player's or account's name is used only for
  // somebody without books.
  return { account, player, name: author?.name ?? nameOf(player, account), publishedCount: books.length };
}

/**
 * For callers that can't go on without a creator: an unknown id becomes a 404 here, so they
 * needn't check for undefined.
 */
export function creatorOf(state: State, creatorId: number) {
  const creator = findCreator(state, creatorId);
  if (!creator) throw new Refusal(404, 'There is no such creator.');
  return creator;
}

/** What everybody may know of a creator. */
export const creators = {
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
    // A creator without a player is no error. The device gets empty strings for the id and the
    // picture.
    const { player } = creatorOf(state, body.authorId);
    return { playerId: player?.playerId ?? '', avatarUrl: player?.avatarUrl ?? '' };
  }),
} satisfies Handlers<ProfilesApi>;
