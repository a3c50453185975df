import type { BookId, EpisodeId, LegacyStoryId } from '../../contracts/story-content';
import { app } from '../app/registry';
import { FILTER_TYPE } from '../config/enumerations';
import { isUUID } from '../core/data/is-uuid';
import type { Modal } from '../core/ui/dialogs/modal';
import { viewManager } from '../core/ui/pages/view-manager';
import type { BookMetadata, EpisodeMetadata } from './episode-metadata';

interface EndlessList {
  unbind(): void;
  dispose(): void;
}

/** What the shortcut to an episode's comments needs of the comments. */
export interface CommentBoards {
  /** Counts an episode's comments; the answer holds the number by which comments know it. */
  getStoryShowcaseMessagesCountPromise(fields: Record<string, unknown>): Promise<{ storyId?: LegacyStoryId }>;
  /** The one board, bound to the episode. */
  commentBoardModalInstance(
    chapterId: EpisodeId | LegacyStoryId,
    target?: Element,
    fromFeed?: boolean,
  ): Pick<Modal, '$container' | 'isOpen' | 'open'>;
  /** The lists inside the board. */
  panel: {
    /** Set while the replies of a comment show. */
    parentMessage: unknown;
    returnToComments(event: null, fromReplyChain: true): unknown;
    scrollers: { comments?: EndlessList; replies?: EndlessList };
  };
}

declare module '../app/registry' {
  interface App {
    commentBoards?: CommentBoards;
  }
}

/** A book by its title, or with a number above 0 its episode at that place. Nothing when no book is called so. */
export async function getBookByTitle(title: string): Promise<BookMetadata | undefined>;
export async function getBookByTitle(
  title: string,
  episodeNumber: number,
): Promise<BookMetadata | EpisodeMetadata | undefined>;
export async function getBookByTitle(title: string, episodeNumber = 0) {
  const book =
    app.episodes.story_info.find(({ bookTitle }) => bookTitle === title) ?? (await loadBook(title));
  return episodeNumber > 0 ? book?.chapters[episodeNumber - 1] : book;
}

async function loadBook(title: string): Promise<BookMetadata | undefined> {
  const { storyLookup } = app.Managers.serverGateway;
  // It may have been published since the table was read.
  if (!storyLookup.findBook(title)) await storyLookup.refresh();
  const entry = storyLookup.findBook(title);
  return entry?.uid ? (await app.episodes.getStoryInfo(entry.uid))?.book : undefined;
}

/** The book of an episode that only the game server's number names. */
export async function getBookByServerStoryId(storyId: LegacyStoryId): Promise<BookMetadata | undefined> {
  const title = (await app.Managers.serverGateway.storyLookup.find(storyId))?.fullName;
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
export async function showStoryComments(storyId: BookId | LegacyStoryId, episodeId: EpisodeId) {
  const boards = app.commentBoards;
  if (!boards) return;
  if (isUUID(storyId) && !(await learnStoryId(boards, storyId, episodeId))) return;
  const board = isUUID(storyId)
    ? boards.commentBoardModalInstance(episodeId, undefined, true)
    : boards.commentBoardModalInstance(storyId);
  if (board.isOpen()) return;
  void board.open().then(() => leaveComments(boards));
  if (viewManager._getChildren().length) board.$container.style.zIndex = 'var(--level-comments)';
}

/** Comments know episodes by a number of their own. False when the catalogue lacks the episode. */
async function learnStoryId(boards: CommentBoards, bookId: BookId, episodeId: EpisodeId): Promise<boolean> {
  await app.storyManager.getStoryById(bookId);
  await app.storyManager.getEpisodeList(bookId);
  const episode = app.episodes.getFromStoriesById(episodeId);
  if (!episode) return false;
  const { id, fullname, username } = episode.book.author ?? {};
  const { storyId } = await boards.getStoryShowcaseMessagesCountPromise({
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

function leaveComments({ panel }: CommentBoards) {
  app.Managers.keyboard.unregisterForKeyboardNotifications('commentBoardModal');
  if (panel.parentMessage) panel.returnToComments(null, true);
  for (const list of [panel.scrollers.comments, panel.scrollers.replies]) {
    list?.unbind();
    list?.dispose();
  }
}
