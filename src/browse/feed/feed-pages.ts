import type { BookId } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { FOLLOWING_STORIES_TO_FETCH } from '../../config/limits';
import { ShowcaseStoryItem } from '../cover/showcase-story-item';
import type { FeedPages } from './feed-list';

const listLength = () => app.storyManager._bookUuidList?.length ?? 0;

/** "For you": the recommender's list, whose cursor follows the reader's swipes. */
export const forYouPages: FeedPages = {
  getMessageCount: listLength,
  fetch: (_type, _run, loaded) => app.storyManager.getShowcaseStoriesList(loaded),
  getFeedPosition() {
    const { index } = app.storyManager._nextStory;
    return index && index < listLength() - 1 ? index : undefined;
  },
  setNextStory(item, isSwipedOn) {
    if (isSwipedOn) ShowcaseStoryItem.endSpotlights();
    app.storyManager.setNextStory(item);
  },
};

/** "Following", from its second page on. Books that were left out of a page no longer count. */
export function followingPages(firstPageLength: number): FeedPages {
  const { storyManager } = app;
  let nextOffset = FOLLOWING_STORIES_TO_FETCH;
  let served = firstPageLength;
  return {
    getMessageCount: () => served + Math.max(0, storyManager._followingCount - nextOffset),
    async fetch() {
      while (nextOffset < storyManager._followingCount) {
        const books = await storyManager.getFollowingFeedBooksList(nextOffset);
        // Only now: a page that failed is asked for again.
        nextOffset += FOLLOWING_STORIES_TO_FETCH;
        served += books.length;
        if (books.length) return books;
      }
      return null;
    },
  };
}

/** Puts a book at the front of the catalogue's list. False for one that doesn't exist. */
export async function leadWith(bookId: BookId): Promise<boolean> {
  const { storyManager } = app;
  const book_uuid = bookId.toLowerCase();
  const list = storyManager._bookUuidList ?? [];
  const others = list.filter(entry => entry.book_uuid !== book_uuid);
  const exists =
    others.length < list.length || (await storyManager.getStoryInfo(book_uuid).catch(() => null));
  if (!exists || storyManager._bookUuidList !== list) return false;
  storyManager._bookUuidList = [{ book_uuid }, ...others];
  return true;
}
