/*
 * Runs the shortcuts for finding books and opening comments against a stubbed `app`. Both tests
 * use the same book and episode, and the second one writes a number into that episode, so a test
 * added after it finds the number already set.
 */
import { expect, it, vi } from 'vitest';
import { app } from '../app/registry';
import { StoryLookup } from '../net/story-lookup';
import type { BookMetadata, EpisodeMetadata } from './episode-metadata';
import { getBookByServerStoryId, getBookByTitle, showStoryComments } from './story-shortcuts';

const book = { bookTitle: 'The Fare', author: { id: 7, name: 'Ines' } } as BookMetadata;
const episode = { id: 'ep-2', bookId: 'book-1', book, chapter: 2, version: 3 } as EpisodeMetadata;
// Book and episode point at each other, so the chapters can be set only once both exist.
book.chapters = [{ id: 'ep-1' } as EpisodeMetadata, episode];

it('finds a book by its title or an old number, also one that was published since', async () => {
  const entry = { id: 12, uid: 'ep-2', bookUid: 'book-1', fullName: 'The Fare', chapter: 2 };
  const table = vi.fn(async () => [entry]);
  // Stays empty, so each title has to be found through the lookup table instead of among the
  // loaded books.
  const known: BookMetadata[] = [];
  app.Managers.serverGateway = { storyLookup: new StoryLookup(table) } as never;
  app.episodes = { story_info: known, getStoryInfo: async () => episode } as never;
  expect(await getBookByServerStoryId(12)).toBe(book);
  // Places count from 1: place 2 is `chapters[1]`, the shared episode.
  expect(await getBookByTitle('The Fare', 2)).toBe(episode);
  expect(await getBookByTitle('No such book')).toBeUndefined();
  // The unknown title makes `getBookByTitle` call `refresh`, and still the table may have been
  // read just once in all.
  expect(table).toHaveBeenCalledTimes(1);
});

it('learns the number of an episode once, before its comments open', async () => {
  const getStoryShowcaseMessagesCount = vi.fn(async () => ({ storyId: 7102 }));
  // The check sits inside the stub to prove the order: the number must be stored in the episode
  // before the board opens.
  const showCommentBoard = vi.fn(async () => expect(episode.storyId).toBe(7102));
  Object.assign(app.Managers, {
    serverChat: { getStoryShowcaseMessagesCount },
    storyChat: { showCommentBoard },
  });
  // The screen's name stays the same during the wait; had it changed, the board would not open.
  app.getInstance = () => ({ screenClassName: 'showcase' }) as never;
  app.episodes = {
    getFromStoriesById: () => episode,
    updateStoriesByIdParameter: (_id: string, field: string, value: unknown) =>
      Object.assign(episode, { [field]: value }),
  } as never;

  await showStoryComments('book-1', 'ep-2');
  // The episode has its number by now, so this call opens the board without asking for the counts
  // again.
  await showStoryComments('book-1', 'ep-2');
  expect(getStoryShowcaseMessagesCount).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ chapter: 2, revision: 3, title: 'The Fare', branch: 'intro', option: 2 }),
  );
  expect(showCommentBoard).toHaveBeenLastCalledWith('ep-2', { fromFeed: true });
});
