import type { BookId, EpisodeId } from '../../contracts/story-content';
import { app } from '../app/registry';
import type { Revision } from './requests/catalogue-requests';

/** The few look-ups that choice memory makes, as one partner. */
export const catalogueForMemories = {
  getStoryInfo: (id: EpisodeId) => app.episodes.getStoryInfo(id),
  isEpisodeComplete: (id: EpisodeId) => app.episodes.isEpisodeComplete(id),
  getStoryData: (id: EpisodeId, revision?: Revision) => app.episodeFiles.getStoryData(id, revision),
  getStoryCharacters: (id: EpisodeId) => app.episodeFiles.getStoryCharacters(id),
  async getEpisodeList(bookId: BookId) {
    // The list needs the book's own record.
    await app.storyManager.getStoryById(bookId);
    return app.storyManager.getEpisodeList(bookId);
  },
};
