/*
 * Moves an open story to the reader's newest place in the book, or to the book's showcase when no
 * episode is left to open. It asks for that place and the episode list together, and acts only if
 * the same play is still on screen afterwards.
 */
import type { BookId } from '../../../contracts/story-content';
import type { AppView } from '../../app/root-view/app-view';
import { catalogueForMemories } from '../../catalog/catalogue-for-memories';
import { GENERIC_FAILURE } from '../../config/texts';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import type { ChoiceMemoryManager } from '../choice-memory-manager';

const READ_ELSEWHERE = 'You have read on elsewhere. The story goes on from there.';

/** Opens the book again, where its reader has got to on another phone. */
export async function followReader(bookId: BookId, memory: ChoiceMemoryManager, view: AppView) {
  // Held before the wait, to tell afterwards whether the reader has started another play or left
  // the story.
  const { currentPlay } = memory;
  const found = await Promise.all([
    memory.getCurrentEpisodeForBook(bookId),
    catalogueForMemories.getEpisodeList(bookId),
  ]).catch(error => log.warn('[SAVE] The newer place is not known.', error));
  if (view.screenClassName !== 'story' || memory.currentPlay !== currentPlay) return;
  if (!found) {
    // Nothing that is read from the old place would be kept.
    await view.showMainScreen();
    return showNotice(GENERIC_FAILURE);
  }
  const [current, list] = found;
  const episodes = list?.episodes ?? [];
  const place = episodes.findIndex(({ id }) => sameId(id, current?.currentEpisodeId));
  const isComplete = current?.isCurrentEpisodeComplete ?? false;
  // A finished episode leads to the next one: finished at index 2, index 3 opens, and past the end
  // there is none. An unknown place (-1) must be caught first, or `place + 1` would open the first
  // episode.
  const episode = place < 0 ? undefined : episodes[isComplete ? place + 1 : place];
  await (episode
    ? view.showStoryScreen(episode.id, { resume: !isComplete })
    : view.showShowcaseScreen({ storyId: bookId }));
  showNotice(READ_ELSEWHERE);
}
