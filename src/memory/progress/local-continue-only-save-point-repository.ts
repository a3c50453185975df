/*
 * Hands out a place and then drops what is kept, so a second pull finds nothing unless new save
 * points were pushed in between.
 */
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { InMemorySavePointRepository } from './in-memory-save-point-repository';
import type { Thread } from './threads';

/** Progress that is continued from once and then forgotten. */
export class LocalContinueOnlySavePointRepository extends InMemorySavePointRepository {
  override async pullCurrentSavePointForEpisode(thread: Thread, bookId: BookId, episodeId: EpisodeId) {
    const savePoint = await super.pullCurrentSavePointForEpisode(thread, bookId, episodeId);
    // Clears all books and threads, but only after a successful pull: if that throws, the progress
    // stays.
    this.clear();
    return savePoint;
  }
}
