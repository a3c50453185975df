import type { BookId, BookRecord, BookStats } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { GENERIC_FAILURE } from '../../config/texts';
import { isUUID } from '../../core/data/is-uuid';
import { log } from '../../core/log';
import { showNotice } from '../../core/ui/dialogs/notification-modal';

export const isFavorite = (bookId: BookId) => app.user.favorites?.includes(bookId) ?? false;

/** A card of the feed may hold a copy of the record, so the catalogue's own gets the counts too. */
async function storeCounts(book: BookRecord, stats: BookStats) {
  book.stats = stats;
  const shared = isUUID(book.id) ? await app.storyManager.getStoryById(book.id) : null;
  if (shared) shared.stats = stats;
}

/** Asks for the book's counts of now and writes them into its record. */
export async function refreshStatistics(book: BookRecord) {
  const wasFavorite = isFavorite(book.id);
  const [entry] = await app.Managers.serverGateway.getFeedData([book.id]);
  // An answer from before the reader's own favourite would take it back.
  if (entry && isFavorite(book.id) === wasFavorite) {
    await storeCounts(book, {
      shareCount: book.stats?.shareCount ?? Number(entry.shares),
      commentCount: Number(entry.comments),
      likeCount: Number(entry.likes),
      favoriteCount: Number(entry.favorites),
    });
  }
  return entry;
}

/** Whether the server took the change; only then do the reader's favourites and the count follow. */
export async function changeFavorite(book: BookRecord, isAdded: boolean): Promise<boolean> {
  const { user, Managers } = app;
  const { addFavoriteStory, removeFavoriteStory } = Managers.serverGateway;
  try {
    await (isAdded ? addFavoriteStory : removeFavoriteStory)(book.id);
  } catch (error) {
    log.warn('[COVER] The favorite was not changed.', error);
    showNotice(GENERIC_FAILURE);
    return false;
  }
  const others = user.favorites?.filter(id => id !== book.id) ?? [];
  user.favorites = isAdded ? [...others, book.id] : others;
  if (book.stats?.favoriteCount === undefined) return true;
  const favoriteCount = Math.max(0, book.stats.favoriteCount + (isAdded ? 1 : -1));
  await storeCounts(book, { ...book.stats, favoriteCount });
  return true;
}
