import type { BookId, EpisodeListEntry } from '../../../contracts/story-content';
import { app } from '../../app/registry';

/** A book's episodes as a live room plays them. Throws when they can't be had. */
export async function loadEpisodes(bookId: BookId): Promise<EpisodeListEntry[]> {
  const { storyManager } = app;
  const chosen = (await storyManager.getStoryById(bookId)) && (await storyManager.getEpisodeList(bookId));
  if (!chosen) throw new Error(`The book ${bookId} can't be had.`);
  return chosen.episodesControl;
}
