/*
 * Joins the catalogue with counts kept elsewhere, such as comments, likes and favorites, to answer
 * how books are doing. feedDataOf builds the full row for one book, while the lighter routes pick
 * out single counts. Shares are the one number counted here: '/getBranchIOData' raises it and the
 * feed rows read it back.
 */
import { z } from 'zod';
import type { BookFeedData, ContentApi } from '../../contracts/game-server/content';
import type { LibraryBook } from '../../library/compiler/load-library';
import { allEpisodes, catalogue, episodeOf } from '../catalogue';
import { commentCountOfBook, likeCountOfBook } from '../comments/counts';
import { checked, count, id, text } from '../plumbing/checks';
import type { Handlers } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';
import { hasReported } from '../recommender/recommender';
import { playerIdOfAuthor, playerOf, playersOf } from './players';
import { favoritesOf, followsOf } from './preferences';
import { shareTemplate } from './share-templates';
import { revenueSharesOf } from './story-map';

/** How often each book was shared. */
const sharesOf = table<number>('shares');

const favoriteCount = (state: State, bookId: string) => favoritesOf(state).count({ bookId });

/**
 * In milliseconds. A book without episodes gives -Infinity, which sorts it behind the released
 * ones.
 */
export const lastRelease = ({ record }: LibraryBook) =>
  Math.max(...record.episodes.map(({ createdAt }) => Date.parse(createdAt)));

function feedDataOf(state: State, book: LibraryBook): BookFeedData {
  const { record } = book;
  // Without a player for the author, the avatar address is left empty too.
  const authorPlayerId = playerIdOfAuthor(state, record.author.id);
  return {
    storyUuid: record.id,
    comments: commentCountOfBook(state, record.id),
    likes: likeCountOfBook(state, record.id),
    shares: sharesOf(state).get(record.id) ?? 0,
    favorites: favoriteCount(state, record.id),
    authorPlayerId,
    authorAvatarUrl: authorPlayerId && playersOf(state).get(authorPlayerId)?.avatarUrl,
    ...revenueSharesOf(state, book),
  };
}

/**
 * The last two may be of any type: the episode is matched by strict equality and the flag is only
 * tested for truth.
 */
const share = {
  shareType: text(),
  source: text(),
  episodeId: z.unknown().optional(),
  incrementCount: z.unknown().optional(),
};

/** The numbers on the covers, the books of followed creators, and the texts of shared links. */
export const feeds = {
  '/getFeedData': checked({ storyList: z.array(id).max(1000) }, call => {
    playerOf(call);
    // Rows come in the catalogue's order, not in that of the request. Ids it does not hold are
    // passed over, and one named twice gives a single row.
    const books = catalogue(call.state).filter(({ record }) => call.body.storyList.includes(record.id));
    return books.map(book => feedDataOf(call.state, book));
  }),

  '/getShowcaseCounts': call => {
    playerOf(call);
    return catalogue(call.state).map(({ record: { id: bookId } }) => ({
      bookId,
      comments: commentCountOfBook(call.state, bookId),
      likes: likeCountOfBook(call.state, bookId),
    }));
  },

  '/getStoryCounts': call => {
    playerOf(call);
    return { stories: catalogue(call.state).map(book => feedDataOf(call.state, book)) };
  },

  '/getFavoriteCounts': checked({ asObject: z.boolean() }, call => {
    playerOf(call);
    // The const assertion keeps each entry a pair of id and count, which both shapes of the reply
    // below rely on.
    const counts = catalogue(call.state).map(
      ({ record }) => [record.id, favoriteCount(call.state, record.id)] as const,
    );
    return call.body.asObject
      ? Object.fromEntries(counts)
      : counts.map(([bookId, favorites]) => ({ bookId, favorites }));
  }),

  '/getFollowingFeed': checked({ offset: count, count }, call => {
    const { playerId } = playerOf(call);
    const follows = followsOf(call.state).find({ playerId });
    // Tested against the author and the co-authors alike, so following any one of them brings the
    // book in.
    const isFollowed = ({ id }: { id: number }) => follows.some(({ creatorId }) => creatorId === id);
    const books = catalogue(call.state)
      .filter(({ record }) => [record.author, ...record.coAuthors].some(isFollowed))
      .filter(({ record }) => !hasReported(call.state, playerId, record.id))
      .sort((one, other) => lastRelease(other) - lastRelease(one));
    const { offset, count } = call.body;
    // The offset counts books, not pages: offset 20 with count 10 gives the books at 20 to 29. The
    // total is taken before this cut, so it also covers books outside the page.
    const data = books.slice(offset, offset + count).map(({ record }) => ({ book_uuid: record.id }));
    return { total: books.length, data };
  }),

  '/getBranchIOData': checked(share, call => {
    playerOf(call);
    const { shareType, episodeId, incrementCount } = call.body;
    // Stays undefined if no episode has this id; then nothing is counted, and a request that named
    // an episode gets an empty list.
    const bookId = allEpisodes(call.state).find(({ entry }) => entry.id === episodeId)?.entry.story;
    if (bookId && incrementCount)
      sharesOf(call.state).set(bookId, (sharesOf(call.state).get(bookId) ?? 0) + 1);
    // The app fills no placeholders for an episode that it knows only by its number.
    return { branchIOData: episodeId && !bookId ? [] : [shareTemplate(shareType)] };
  }),

  '/checkEpisodeIntegrity': checked({ episodeUid: id, revision: count }, call => {
    playerOf(call);
    // The episode found is not used. The reply is the same empty object unless this lookup throws.
    episodeOf(call.state, `${call.body.episodeUid}-${call.body.revision}`);
    return {};
  }),

  '/logRecommenderFetch': call => {
    playerOf(call);
    return {};
  },
} satisfies Handlers<ContentApi>;
