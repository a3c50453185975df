/*
 * Drives the showcase through its buttons, with a made-up library of one book and three episodes.
 * Each case places the reader somewhere, opens the screen, presses the button by its label and
 * checks which episode is asked for and how. The shelf's partners are replaced by fakes, so the
 * shelf's own reckoning of the place is tested along with the card.
 */
import { expect, it, vi } from 'vitest';
import type { BookRecord, EpisodeListEntry } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import type { ShelfPartners } from './shelf';
import { Showcase } from './showcase';

const episodes = ['one', 'two', 'three'].map(
  (title, index) =>
    ({ id: `ep-${index + 1}`, title, version: index + 1, chapter: index + 1 }) as EpisodeListEntry,
);
/**
 * The same episode ids as in the list above, in the shape that a book record has.
 */
const book = {
  id: 'book-1',
  title: 'The Fare',
  description: 'Somebody pays.',
  author: { id: 1, fullname: 'Ines Roe' },
  episodes: episodes.map(({ id, chapter }) => ({ uuid: id, chapter, createdAt: '' })),
} as unknown as BookRecord;

/**
 * Shared by all cases, which is why they look at the last call.
 */
const showStoryScreen = vi.fn(async () => {});

/** A shelf for somebody who stands at that episode. */
function open(current?: { episode: number; isComplete?: boolean }) {
  const partners = {
    stories: {
      getStoriesIdsBySearchAndTags: vi.fn(async () => ({ success: true, results: [book.id], totalCount: 1 })),
      getStoryById: async () => book,
      getEpisodeList: async () => ({ episodes, episodesControl: episodes }),
    },
    // The player names the first episode for any reader who has begun. This makes the book count
    // as begun, while the exact place must come from the progress below: a reader at 2 would
    // otherwise be offered episode 1.
    player: () => ({
      hasStoryProgress: () => false,
      getStoryCurrentEpisodeId: () => (current ? episodes[0]?.id : undefined),
    }),
    // Asked only for a begun book, so the current place is defined here.
    progress: () => ({
      getAvailableEpisodes: async () =>
        ({
          currentEpisodeId: episodes[current!.episode - 1]?.id,
          isCurrentEpisodeComplete: current!.isComplete ?? false,
        }) as never,
    }),
  } satisfies ShelfPartners;
  app.storyManager = { imageHost: '' } as never;
  app.getInstance = () => ({ showStoryScreen }) as never;
  const screen = Showcase.create(partners);
  document.body.replaceChildren(screen.el);
  return { screen, partners };
}

/**
 * Waits for the button, since the label changes once the place is found. The whole trimmed text
 * must match.
 */
const button = (name: string) =>
  vi.waitUntil(() =>
    [...document.querySelectorAll('button')].find(({ textContent }) => textContent?.trim() === name),
  );

// New, in the middle, done with one that has a successor, and done with the last. Episode 2
// complete leads to 3 without resuming; episode 3 complete leads back to 1, outside the main
// thread.
it.each([
  [undefined, 'Start reading', 'ep-1', { resume: false, isMain: true }],
  [{ episode: 2 }, 'Continue episode 2', 'ep-2', { resume: true, isMain: true }],
  [{ episode: 2, isComplete: true }, 'Read episode 3', 'ep-3', { resume: false, isMain: true }],
  [{ episode: 3, isComplete: true }, 'Read again', 'ep-1', { resume: false, isMain: false }],
])('a reader at %j finds "%s"', async (place, label, episode, { resume, isMain }) => {
  open(place).screen.didOpen();
  (await button(label)).click();
  await vi.waitFor(() =>
    expect(showStoryScreen).toHaveBeenLastCalledWith(
      episode,
      expect.objectContaining({ resume, thread: expect.objectContaining({ isMain }) }),
    ),
  );
});

it('says that the library can’t be reached, and tries again', async () => {
  const { screen, partners } = open();
  vi.spyOn(console, 'warn').mockReturnValue();
  // Rejects a single time, so the retry meets the working library and the card appears.
  partners.stories.getStoriesIdsBySearchAndTags.mockRejectedValueOnce(new Error('offline'));
  screen.didOpen();
  (await button('RETRY')).click();
  await button('Start reading');
});
