import { expect, it, vi } from 'vitest';
import { app } from '../app/registry';
import { StoryLookup } from '../net/story-lookup';
import type { BookMetadata, EpisodeMetadata } from './episode-metadata';
import {
  type CommentBoards,
  getBookByServerStoryId,
  getBookByTitle,
  showStoryComments,
} from './story-shortcuts';

const book = { bookTitle: 'The Fare', author: { id: 7, name: 'Ines' } } as BookMetadata;
const episode = { id: 'ep-2', bookId: 'book-1', book, chapter: 2, version: 3 } as EpisodeMetadata;
book.chapters = [{ id: 'ep-1' } as EpisodeMetadata, episode];

it('finds a book by its title or an old number, also one that was published since', async () => {
  const entry = { id: 12, uid: 'ep-2', bookUid: 'book-1', fullName: 'The Fare', chapter: 2 };
  const table = vi.fn(async () => [entry]);
  const known: BookMetadata[] = [];
  app.Managers.serverGateway = { storyLookup: new StoryLookup(table) } as never;
  app.episodes = { story_info: known, getStoryInfo: async () => episode } as never;
  expect(await getBookByServerStoryId(12)).toBe(book);
  expect(await getBookByTitle('The Fare', 2)).toBe(episode);
  expect(await getBookByTitle('No such book')).toBeUndefined();
  expect(table).toHaveBeenCalledTimes(1);
});

it('learns the number of an episode before its comments open, and opens them once', async () => {
  let close = () => {};
  const list = { unbind: vi.fn(), dispose: vi.fn() };
  const board = {
    $container: document.createElement('div'),
    isOpen: vi.fn(() => false),
    open: vi.fn(() => new Promise<undefined>(resolve => (close = () => resolve(undefined)))),
  };
  const boards = {
    getStoryShowcaseMessagesCountPromise: vi.fn(async () => ({ storyId: 7102 })),
    commentBoardModalInstance: vi.fn(() => board),
    panel: { parentMessage: {}, returnToComments: vi.fn(), scrollers: { comments: list } },
  } satisfies CommentBoards;
  const updateStoriesByIdParameter = vi.fn();
  app.commentBoards = boards;
  app.Managers.keyboard = { unregisterForKeyboardNotifications: vi.fn() } as never;
  app.storyManager = { getStoryById: vi.fn(), getEpisodeList: vi.fn() } as never;
  app.episodes = { getFromStoriesById: () => episode, updateStoriesByIdParameter } as never;

  await showStoryComments('book-1', 'ep-2');
  expect(boards.getStoryShowcaseMessagesCountPromise).toHaveBeenCalledWith(
    expect.objectContaining({ chapter: 2, revision: 3, title: 'The Fare', branch: 'intro', option: 2 }),
  );
  expect(updateStoriesByIdParameter).toHaveBeenCalledWith('ep-2', 'storyId', 7102);
  board.isOpen.mockReturnValue(true);
  await showStoryComments('book-1', 'ep-2');
  expect(board.open).toHaveBeenCalledTimes(1);
  close();
  await vi.waitFor(() => expect(list.dispose).toHaveBeenCalled());
  expect(boards.panel.returnToComments).toHaveBeenCalledWith(null, true);
});
