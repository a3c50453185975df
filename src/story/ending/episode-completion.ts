import { isUUID } from '../../core/data/is-uuid';
import { log } from '../../core/log';
import { SimpleLock } from '../../core/timing/simple-lock';
import type { EpisodePlay } from '../episode-play';
import { addBreadcrumb } from '../reading-reports';

/** Taken while the end of an episode is being saved; the next one waits for it. */
export const episodeSavingLock = new SimpleLock();

/** Resolves when everybody who must know of the finished episode has been told; fails when somebody wasn't. */
export async function saveEpisodeCompleted(play: EpisodePlay): Promise<void> {
  addBreadcrumb('Save episode completed');
  log.info('[SAVE] - Episode Save/Load locked.');
  episodeSavingLock.lock();
  try {
    await save(play);
  } finally {
    episodeSavingLock.unlock();
    log.info('[SAVE] - Episode Save/Load Unlocked...');
  }
}

async function save({ state, metadata, threadDefinition, playHistory, partners }: EpisodePlay) {
  const { activityLog, choiceMemoryManager, date, recommender, startRoute, user } = partners;
  const { bookId, storyKey, playthroughCount, multiplayerSession } = state;
  const { id: episodeId, book } = metadata;
  const chapter = book.chapters.findIndex(({ id }) => id === episodeId) + 1;
  // Read before the first wait: the reader may open the next episode at once.
  const { branch, branchId, index } = choiceMemoryManager.getCurrentStoryGraphLocation();
  const previousBranch = choiceMemoryManager.getPreviousBranch();
  const reports: Promise<unknown>[] = [];

  if (isUUID(episodeId) && chapter === book.chapters.length) {
    reports.push(recommender.setBookCompleted(bookId, chapter));
  }
  if (!multiplayerSession) {
    const activity = { storyId: episodeId, book: book.bookTitle, chapter };
    // What friends see of it doesn't count.
    activityLog.add('story', 'finish', activity).catch(() => undefined);
    if (threadDefinition.isMain) {
      date.setTime(episodeId, Date.now());
      playHistory.last_story_finished = storyKey;
      user.savePlayHistory(playHistory);
      user.clearStoryProgress(episodeId);
    }
    user.saveStoryPlaythroughs(episodeId, playthroughCount + 1);
    const goals = partners.dailyGoalsManager;
    // It is sent again by itself until it counts.
    if (!goals.shouldSkipSavingEpisodeProgress)
      goals.updateProgress().catch(error => log.warn('[Goals] The progress was not reported yet.', error));
  }
  user.incrementStoriesCompleted();

  const reported = Promise.allSettled(reports);
  log.info('[SAVE] - Awaiting _choiceMemory.recordEpisodeCompletion...');
  await choiceMemoryManager.recordEpisodeCompletion(branch, branchId ?? 0, index, previousBranch);
  log.info('[SAVE] - Finished _choiceMemory.recordEpisodeCompletion!');
  startRoute.removeState();
  // What goes out now counts this episode already.
  await user.pushPlayerUpdateAsync();
  const failure = (await reported).find(report => report.status === 'rejected');
  if (failure) throw failure.reason;
}
