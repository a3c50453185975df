import type { BookId } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { catalogueForMemories } from '../../catalog/catalogue-for-memories';
import { sameId } from '../../core/data/same-id';
import { showNotice } from '../../core/ui/dialogs/notification-modal';

const READ_ELSEWHERE = 'You have read on elsewhere. The story goes on from there.';

/** Opens the book again, where its reader has got to on another phone. */
export async function followReader(bookId: BookId) {
  const view = app.getInstance();
  const [current, list] = await Promise.all([
    app.Managers.choiceMemoryManager.getCurrentEpisodeForBook(bookId),
    catalogueForMemories.getEpisodeList(bookId),
  ]);
  if (view.screenClassName !== 'story') return;
  const episodes = list?.episodes ?? [];
  const place = episodes.findIndex(({ id }) => sameId(id, current?.currentEpisodeId));
  const isComplete = current?.isCurrentEpisodeComplete ?? false;
  const episode = place < 0 ? undefined : episodes[isComplete ? place + 1 : place];
  await (episode
    ? view.showStoryScreen(episode.id, { resume: !isComplete })
    : view.showShowcaseScreen(true, { storyId: bookId }));
  showNotice(READ_ELSEWHERE);
}
