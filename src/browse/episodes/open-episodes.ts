import { app } from '../../app/registry';
import { noticeNetworkFailure } from '../../app/tell-network-failure';
import { log } from '../../core/log';
import { viewManager } from '../../core/ui/pages/view-manager';
import type { LaunchOptions } from './episode-selection-state';

interface Rules {
  /** Lists the variants that everybody in a live room plays, not the reader's own. */
  isControlGroup?: boolean;
  /** False when the reader has gone elsewhere during the wait. */
  isWanted(): boolean;
}

export const loadEpisodePage = () => import('./episode-selection-view');

/** Loads a book's episodes and pushes their page. Tells whether it did; of a failure it tells the reader too. */
export async function openEpisodes(
  options: LaunchOptions,
  { isControlGroup, isWanted }: Rules,
): Promise<boolean> {
  const { storyManager, Managers } = app;
  try {
    const ready = Promise.all([
      storyManager.getStoryById(options.bookId),
      isControlGroup || Managers.abTestService.getTestValues(),
    ]);
    const [[bookData], lists, { EpisodeSelectionView }] = await Promise.all([
      ready,
      storyManager.getEpisodeList(options.bookId, ready),
      loadEpisodePage(),
    ]);
    if (!bookData || !lists) throw new Error('The book is not known.');
    if (!isWanted()) return false;
    const episodes = isControlGroup ? lists.episodesControl : lists.episodes;
    void viewManager.push(EpisodeSelectionView.sharedInstance, { ...options, bookData, episodes });
    return true;
  } catch (error) {
    log.warn('[EPISODES] The list could not be opened.', error);
    if (isWanted()) void noticeNetworkFailure(`showcase/${options.bookId}`);
    return false;
  }
}
