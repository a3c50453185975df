/*
 * Checks where a reader lands when the episode has changed since their place was saved. open()
 * builds a play on the latest revision around a fake save point, loads its content, takes the
 * saved place and reports the outcome. The fakes keep one variable for the place, which a reset
 * moves to the beginning, so the second look at it in takeSavedPlace() finds the new one.
 */
import { expect, it, vi } from 'vitest';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { AvailableThreads, type Thread } from '../../memory/progress/threads';
import { EpisodePlay } from '../episode-play';
import { readingAlone } from '../live/live-session';
import { createScreenState } from '../state/screen-state';
import type { StoryPartners } from '../story-partners';
import { takeSavedPlace } from './check-out-thread';
import { loadContent } from './load-content';

const LATEST = 2;
/** What each revision of the episode calls its second branch. */
const BRANCHES: Record<number, string> = { 1: 'old', 2: 'new' };
/** Its first branch has lost a step with each revision. */
const STEPS = [{}, {}, {}];

/** Opens the place, and tells where the story begins. */
async function open(
  branch: string,
  revision: number | undefined,
  resumed: boolean,
  isAuthor = false,
  index = 0,
) {
  // Shared by the two fakes below: getCurrentStoryGraphLocation() reads it and resetToEpisode()
  // replaces it.
  let place = { branch, index };
  const resetToEpisode = vi.fn(async () => {
    place = { branch: 'intro', index: 0 };
  });
  const setEpisodeRevision = vi.fn();
  const partners = {
    analytics: { logEvent() {} },
    choiceMemoryManager: {
      getCurrentStoryGraphLocation: () => place,
      getPreviousBranch: () => '',
      getCurrentEpisodeRevision: () => revision,
      checkoutThread: async () => ({}),
      setEpisodeRevision,
    },
    follows: { isOwn: () => isAuthor },
    user: { loadPlayHistory: () => ({}), userData: {} },
    episodeFiles: {
      // Revision 1 gives "intro" two steps and revision 2 gives it one, so index 1 exists in
      // revision 1 alone. The second branch has all three steps in both, but under another name.
      getStoryData: async (_id: string, version: number) => ({
        setting: { revision: version },
        branches: { intro: { steps: STEPS.slice(version) }, [BRANCHES[version]!]: { steps: STEPS } },
      }),
    },
  } as object as StoryPartners;
  const state = createScreenState('1-2', LATEST, resumed, false, 500);
  const play = new EpisodePlay(
    state,
    { version: LATEST } as EpisodeMetadata,
    AvailableThreads.Main,
    {},
    readingAlone,
    partners,
  );
  // Set by hand because checkOutThread() runs here only after a reset, and the reset itself needs
  // a thread.
  play.thread = { resetToEpisode: resetToEpisode as Thread['resetToEpisode'] } as Thread;
  // Has to come first: whether the place exists is looked up in the loaded content.
  await loadContent(play);
  await takeSavedPlace(play);
  // The save point must learn the revision that is really played, once, whichever way was taken.
  expect(setEpisodeRevision).toHaveBeenCalledExactlyOnceWith(Number(state.storyRevision));
  return [play.path.branch, state.storyRevision, resetToEpisode.mock.calls.length];
}

// Each row has the arguments of open(), then the branch where the story begins, the revision
// played and the number of resets.
it.each<[string, Parameters<typeof open>, unknown[]]>([
  ['a place that both revisions have', ['intro', 1, false], ['intro', '2', 0]],
  ['the same place when it is resumed', ['intro', 1, true], ['intro', '1', 0]],
  ['a place that only its own revision has', ['old', 1, false], ['old', '1', 0]],
  ['a place whose step only its own revision has', ['intro', 1, false, false, 1], ['intro', '1', 0]],
  ['a place that is gone', ['old', undefined, false], ['intro', '2', 1]],
  [
    'an author’s place in the revision that they have published since',
    ['intro', 1, true, true],
    ['intro', '2', 0],
  ],
  ['an author’s place that they have deleted', ['intro', 1, true, true, 1], ['intro', '2', 1]],
])('opens %s', async (_, saved, opened) => {
  for (const level of ['log', 'info', 'error'] as const)
    vi.spyOn(console, level).mockImplementation(() => {});
  expect(await open(...saved)).toEqual(opened);
});
