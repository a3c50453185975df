/*
 * Runs the real page and launch in a browser against a fake app. The first test lets two loads
 * overlap and checks that the newer book stays; the second lets a reset fail and then succeed, and
 * checks what is logged and opened. The page is a shared instance, so pages and dialogs are closed
 * after each test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { app } from '../../app/registry';
import { GENERIC_FAILURE } from '../../config/texts';
import { closeEveryDialog } from '../../core/ui/dialogs/close-all-modals';
import { viewManager } from '../../core/ui/pages/view-manager';
import { AvailableThreads } from '../../memory/progress/threads';
import { EpisodeLaunch, type LaunchPlace } from './episode-launch';
import type { EpisodeSelectionState } from './episode-selection-state';
import { EpisodeSelectionView } from './episode-selection-view';

/**
 * Builds one book with a single episode, whose title carries the id so that the heading shows
 * which book was drawn.
 */
const stateOf = (id: string) =>
  ({
    gameplayType: 1,
    bookId: id,
    bookData: { id, title: id, author: { id: 1 } },
    episodes: [{ id: `${id}-1`, story: id, chapter: 1, version: 1, title: `First of ${id}` }],
  }) as EpisodeSelectionState;

const memory = { getAvailableEpisodes: vi.fn(), clearLocalSavePointRepository: vi.fn() };
const resetTo = vi.fn();
const logEvent = vi.fn();
const showStoryScreen = vi.fn();

beforeEach(() => {
  // Also drops one-time answers that an earlier test left unused, which would otherwise be given
  // to the next.
  vi.resetAllMocks();
  // The stored style lets launches go straight to the story, and the comment counts never arrive,
  // so they cannot disturb the page.
  Object.assign(app, {
    user: { userData: {}, isInProgress: () => false, loadStoryPlaythroughs: () => 1 },
    clientConfig: { getValue: () => null },
    storyManager: { imageHost: 'data:,' },
    episodes: { isEpisodeComplete: () => false },
    storyAvatarManager: { getAvatarStyleForStoryUuid: () => 'authors' },
    getInstance: () => ({ showStoryScreen }),
    Managers: {
      choiceMemoryManager: memory,
      analytics: { logEvent },
      serverChat: { getAllCommentCountsForStory: () => new Promise(() => {}) },
    },
  });
});

afterEach(() => {
  viewManager._popAll();
  closeEveryDialog();
});

it('can be left while it loads, and shows the newest book whichever answer comes last', async () => {
  const page = EpisodeSelectionView.sharedInstance;
  // Replaced by the promise's own resolve, so that the test decides when the first load gets its
  // answer.
  let answerLate = (_: null) => {};
  const slow = new Promise<null>(resolve => {
    answerLate = resolve;
  });
  // The first load waits on slow, while the second is answered at once.
  memory.getAvailableEpisodes.mockReturnValueOnce(slow).mockResolvedValueOnce(null);
  const popped = viewManager.push(page, stateOf('old'));
  page.getElement().querySelector<HTMLElement>('[aria-label="Back"]')!.click();
  await popped;
  await page.setState(stateOf('new'));
  // The old book's answer comes after the new one is drawn, and the run check has to discard it.
  answerLate(null);
  await slow;
  expect(page.getElement().querySelector('h2')?.textContent).toBe('First of new');
});

it.each([
  ['intro', 'story_reset_to_beginning'],
  ['cellar', 'story_reset_to_save_point'],
])('a restart from "%s" opens the story only once the thread is reset', async (branchName, event) => {
  const info = stateOf('book');
  const restart = () =>
    new EpisodeLaunch({ info, serverThreadData: {} } as LaunchPlace).launchSinglePlayer({
      episode: info.episodes[0],
      thread: AvailableThreads.Main,
      reset: {
        thread: { id: 4, threadDefinition: AvailableThreads.Main, resetTo },
        savePoint: { id: 9, branchName },
      },
    } as never);

  // Refuses the first reset only; the second restart gets the mock's plain answer and goes
  // through.
  resetTo.mockRejectedValueOnce(new Error('Refused'));
  restart();
  await expect
    .poll(() => document.querySelector('.modal-container:not(.anim-out)')?.textContent)
    .toBe(GENERIC_FAILURE);
  // Checked once the notice is visible, when the failed launch has already returned.
  expect(logEvent).not.toHaveBeenCalled();
  expect(showStoryScreen).not.toHaveBeenCalled();

  restart();
  await expect.poll(() => showStoryScreen.mock.lastCall?.[1].threadOptions.isEpisodeMenuReset).toBe(true);
  // Exactly one event for both attempts, named after the kind of save point: the intro branch
  // counts as the beginning.
  expect(logEvent.mock.calls.map(([name]) => name)).toEqual([event]);
  expect(memory.clearLocalSavePointRepository).toHaveBeenCalledBefore(showStoryScreen);
});
