/*
 * Checks where `openStory` leads for a reader who has already begun the book, using fakes that
 * write down which screen was opened.
 */
import { expect, it } from 'vitest';
import { app } from '../../app/registry';
import { EventFlyout } from './event-flyout';

// Both rows report a completed episode. Only `two` is the last in the list, so only that row
// counts as a finished book.
it.each([
  ['read to its end', 'its page', 'two'],
  ['read in part', 'the story', 'one'],
])('"Read now" on a book that was %s opens %s and keeps the chosen avatar', async (_, place, lastRead) => {
  const done: string[] = [];
  const does = (name: string) => async () => done.push(name);
  Object.assign(app, {
    storyManager: {
      getStoryById: async () => ({}),
      getEpisodeList: async () => ({ episodes: [{ id: 'one' }, { id: 'two' }] }),
    },
    storyAvatarManager: {
      getAvatarStyleForStoryUuid: () => 'mine',
      setAvatarStyleForStoryUuid: does('another avatar'),
    },
    storyCover: { show: does('its page') },
    getInstance: () => ({ showStoryScreen: does('the story') }),
  });
  const getCurrentEpisodeForBook = async () => ({
    currentEpisodeId: lastRead,
    isCurrentEpisodeComplete: true,
  });
  Object.assign(app.Managers, { choiceMemoryManager: { getCurrentEpisodeForBook } });
  // The id has to be a real UUID, or `openStory` stops before it asks for the book.
  await new EventFlyout().openStory(crypto.randomUUID());
  // The exact list also proves that the avatar setter wasn't called, as it would have added its
  // own entry.
  expect(done).toEqual([place]);
});
