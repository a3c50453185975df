/*
 * Answers the discovery page with rows of book ids, worked out anew from the catalogue at each
 * call. Two orders of the whole catalogue come first, by favorites and by last release, and the
 * tag rows are then filtered from the first, so they too run from most to least loved.
 */
import type { ContentApi } from '../../contracts/game-server/content';
import type { BookRecord } from '../../contracts/story-content';
import { catalogue } from '../catalogue';
import type { Handlers } from '../plumbing/framework';
import { lastRelease } from './feeds';
import { playerOf } from './players';
import { favoritesOf, preferencesOf } from './preferences';

const SHELF_LENGTH = 50;

/** The shelves of the discovery page: the most loved books, the newest, the reader's tags, then all others. */
export const shelves = {
  '/getCategoryShelvesV2': call => {
    const { state } = call;
    const { hashtags } = preferencesOf(state, playerOf(call).playerId);
    const books = catalogue(state).map(({ record }) => record);
    // Counting once per book spares the sort below a query at each comparison.
    const favorites = new Map(books.map(({ id }) => [id, favoritesOf(state).count({ bookId: id })]));
    const featured = books.toSorted((one, other) => favorites.get(other.id)! - favorites.get(one.id)!);
    const newest = catalogue(state).sort((one, other) => lastRelease(other) - lastRelease(one));
    // A Set keeps the first place of a repeated tag, so the reader's own tags stay in front.
    const tags = new Set([...hashtags, ...books.flatMap(({ tags }) => tags)]);
    const rows: [hashtag: string, books: BookRecord[]][] = [
      ['featured', featured],
      ['new', newest.map(({ record }) => record)],
      ...[...tags].map((tag): [string, BookRecord[]] => [
        tag,
        featured.filter(({ tags }) => tags.includes(tag)),
      ]),
    ];
    // Empty rows go before the places are given, so sort_order runs 1, 2, 3 without gaps.
    const shelfStories = rows
      .filter(([, row]) => row.length > 0)
      .map(([hashtag, row], place) => ({
        hashtag,
        sort_order: place + 1,
        book_ids: row.slice(0, SHELF_LENGTH).map(({ id }) => id),
      }));
    return { shelfStories };
  },
} satisfies Handlers<ContentApi>;
