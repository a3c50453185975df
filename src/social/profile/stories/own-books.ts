/*
 * Turns the viewer's books into list entries, each standing for a book's first active episode.
 * Books without an active episode are left out, and `canEditDrafts` lets unpublished ones in.
 */
import type { AuthoredBook } from '../../../../contracts/engine/engine-api';
import type { BookId, DraftId, EpisodeId } from '../../../../contracts/story-content';

/** One of the viewer's own books, by its first active episode. */
export interface OwnBook {
  id: EpisodeId;
  internal_uuid?: DraftId;
  bookUuid: BookId;
  bookTitle: string;
  thumbnail: string | undefined;
  isDraft: boolean;
}

/**
 * Portrait pictures come before the others. Within each kind an alternative picture shuts out the
 * cover's, even when both its sizes are empty.
 */
function thumbnailOf({ portraitAlt, imageAlt, cover }: AuthoredBook) {
  const portrait = portraitAlt
    ? portraitAlt.thumbnail || portraitAlt.small
    : cover?.portraitImageUrl || cover?.fullPortraitImageUrl;
  return (
    portrait || (imageAlt ? imageAlt.thumbnail || imageAlt.small : cover?.imageUrl || cover?.fullImageUrl)
  );
}

/** Where drafts can't be edited, a book shows once its first episode is published. */
export function ownBooks(books: readonly AuthoredBook[], canEditDrafts: boolean): OwnBook[] {
  // Two books that share an episode id leave one entry: the later book's data in the earlier one's
  // place.
  const byEpisode = new Map<string, OwnBook>();
  for (const book of books) {
    const episode = book.episodes.find(({ group }) => group === 'active');
    if (!episode || !(canEditDrafts || book.episodes[0]?.published)) continue;
    byEpisode.set(episode.uuid, {
      id: episode.uuid,
      internal_uuid: episode.internal_uuid,
      bookUuid: book.uuid,
      bookTitle: book.title || episode.title,
      thumbnail: thumbnailOf(book),
      isDraft: !episode.published,
    });
  }
  return [...byEpisode.values()];
}
