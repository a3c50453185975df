/*
 * Gives the opening screen a reduced view of an episode: `describe` loads it and passes on the
 * title, cover and chapter ids of its book, and `resumeAt` takes such a book and asks the choice
 * memory where reading goes on.
 */
import { app } from '../app/registry';
import type { StoryDirectory, StoryThread } from '../app/root-view/story-opening';
import { getStoryImagePath } from '../core/pictures/covers';
import { coverAddress } from './books/cover-address';

/** What the root view asks about an episode that is about to open. */
export const storyDirectory = (mainThread: StoryThread): StoryDirectory => ({
  mainThread,

  async describe(id) {
    const episode = await app.episodes.getStoryInfo(id);
    if (!episode) return undefined;
    const { book, bookId } = episode;
    return {
      episodeId: episode.id,
      title: book.bookTitle,
      cover: coverAddress(getStoryImagePath(book)),
      book: { id: bookId, episodes: book.chapters.map(chapter => chapter.id) },
    };
  },

  // The ids keep the chapter order that `describe` gave them, each wrapped in an object for the
  // manager.
  resumeAt: ({ id, episodes }) =>
    app.Managers.choiceMemoryManager.getEpisodeIdForWherePlayerShouldResumeReadingBook({
      id,
      episodes: episodes.map(episodeId => ({ id: episodeId })),
    }),
});
