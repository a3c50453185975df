import type { BookId, EpisodeId, EpisodeNumber } from '../../contracts/story-content';
import { app } from '../app/registry';
import { FILTER_TYPE } from '../config/enumerations';
import { isUUID } from '../core/data/is-uuid';
import type { BookMetadata, EpisodeMetadata } from './episode-metadata';

/** A book by its title, or with a number above 0 its episode at that place. Nothing when no book is called so. */
export async function getBookByTitle(title: string): Promise<BookMetadata | undefined>;
export async function getBookByTitle(
  title: string,
  chapter: number,
): Promise<BookMetadata | EpisodeMetadata | undefined>;
export async function getBookByTitle(title: string, chapter = 0) {
  const book =
    app.episodes.story_info.find(({ bookTitle }) => bookTitle === title) ?? (await loadBook(title));
  return chapter > 0 ? book?.chapters[chapter - 1] : book;
}

async function loadBook(title: string): Promise<BookMetadata | undefined> {
  const { storyLookup } = app.Managers.serverGateway;
  // It may have been published since the table was read.
  if (!storyLookup.findBook(title)) await storyLookup.refresh();
  const entry = storyLookup.findBook(title);
  return entry?.uid ? (await app.episodes.getStoryInfo(entry.uid))?.book : undefined;
}

/** The book of an episode that only the game server's number names. */
export async function getBookByServerStoryId(
  episodeNumber: EpisodeNumber,
): Promise<BookMetadata | undefined> {
  const title = (await app.Managers.serverGateway.storyLookup.find(episodeNumber))?.fullName;
  return title ? getBookByTitle(title) : undefined;
}

export const showFilteredStoriesScreenForTag = (book: BookId, tag: string) =>
  app.getInstance().showFilteredStoriesScreen({
    filter: FILTER_TYPE.Tag,
    book,
    episode: null,
    authorName: null,
    tag,
  });

export const showFilteredStoriesScreenForSimilar = (book: BookId, episode: EpisodeId) =>
  app.getInstance().showFilteredStoriesScreen({
    filter: FILTER_TYPE.Similar,
    book,
    episode,
    authorName: null,
    tag: null,
  });

/** Opens the comment board of an episode, or of an older story as a whole. Throws when the counts can't be had. */
export async function showStoryComments(id: BookId | EpisodeNumber, episodeId: EpisodeId) {
  const { storyChat } = app.Managers;
  if (!isUUID(id)) return storyChat.showCommentBoard(id);
  const screen = app.getInstance().screenClassName;
  const isKnown = await learnEpisodeNumber(id, episodeId);
  if (isKnown && screen === app.getInstance().screenClassName) {
    await storyChat.showCommentBoard(episodeId, { fromFeed: true });
  }
}

/** Comments know episodes by a number of their own. False when the catalogue lacks the episode. */
async function learnEpisodeNumber(bookId: BookId, episodeId: EpisodeId): Promise<boolean> {
  if (!app.episodes.getFromStoriesById(episodeId)) {
    await app.storyManager.getStoryById(bookId);
    await app.storyManager.getEpisodeList(bookId);
  }
  const episode = app.episodes.getFromStoriesById(episodeId);
  if (!episode || episode.storyId) return Boolean(episode);
  const { id, fullname, username } = episode.book.author ?? {};
  const { storyId } = await app.Managers.serverChat.getStoryShowcaseMessagesCount({
    bookId: episode.bookId,
    episodeId,
    chapter: episode.chapter,
    revision: episode.version,
    title: episode.book.bookTitle,
    authorData: { id, fullname, username },
    branch: 'intro',
    replies: true,
    option: 2,
  });
  app.episodes.updateStoriesByIdParameter(episodeId, 'storyId', storyId);
  return true;
}
