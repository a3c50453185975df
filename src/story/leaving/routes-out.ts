import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { LoadingScreenManager } from '../../app/loaders/loading-screen-manager';
import { setDefaultAvatarForStory } from '../../avatar/player/default-avatar';
import { isWrittenBy } from '../../catalog/books/author-line';
import { filterCompleteEpisodeList } from '../../catalog/books/book-episodes';
import { isRestrictedForReader } from '../../catalog/books/restricted-games';
import { ACTIONS, SCREEN_TYPE } from '../../config/enumerations';
import { runtime } from '../../config/runtime';
import { StatsigVariables } from '../../config/statsig-variables';
import { isUUID } from '../../core/data/is-uuid';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import { sleep, waitAtMost } from '../../core/timing/waits';
import { AvailableThreads } from '../../memory/progress/threads';
import type { EpisodePlay } from '../episode-play';
import type { StoryPartners } from '../story-partners';

/** Where the end of an episode leads. With nothing in it: to the feed, at the book that was read. */
export interface Destination {
  /** The cover page of the book that was read. */
  toBookPage?: boolean;
  bookId?: BookId;
  /** Opens at once; without it the feed leads with the book. */
  episodeId?: EpisodeId;
}

/** Leaving doesn't wait for a server longer than this. */
const RECORD_PATIENCE = 1500;
/** The book's page is on its way in by then. */
const BENEATH_DELAY = 100;

export const nextChapterOf = ({ metadata: { book, id } }: Pick<EpisodePlay, 'metadata'>) => {
  const place = book.chapters.findIndex(chapter => chapter.id === id);
  return place < 0 ? undefined : book.chapters[place + 1];
};

export async function exitsToDiscovery({ statsigManager }: StoryPartners) {
  const place = await statsigManager.get(StatsigVariables.MoreStoryChoicesExitTo).catch(() => 'story');
  return place === 'discover';
}

async function showBookPage(play: EpisodePlay, bookId = play.state.bookId) {
  const { getInstance, storyCover, storyManager } = play.partners;
  const book = await waitAtMost(storyManager.getStoryById(bookId), RECORD_PATIENCE);
  if (play.isOver) return;
  if (!book) return getInstance().showMainScreen();
  void storyCover.show(book);
  await sleep(BENEATH_DELAY);
  await getInstance().showDiscoveryNewScreen();
}

/**
 * A replay for fun keeps nothing: an episode that is new to the reader continues their own story, if that has come so
 * far. It would open at its own place otherwise.
 */
async function threadFor({ metadata, threadDefinition, partners }: EpisodePlay, episodeId: EpisodeId) {
  const { choiceMemoryManager, user } = partners;
  if (threadDefinition !== AvailableThreads.FunMode || user.getStoryProgress(episodeId))
    return threadDefinition;
  const { bookId: id, book } = metadata;
  const own = await choiceMemoryManager.getEpisodeIdForWherePlayerShouldResumeReadingBook({
    id,
    episodes: book.chapters,
  });
  return own && sameId(own, episodeId) ? AvailableThreads.Main : threadDefinition;
}

/**
 * Whether the reader may go on in the book: at this episode, or at the next one when this one is complete. Not when the
 * book's record is needed and can't be had.
 */
async function mayGoOn(
  { storyManager, user }: StoryPartners,
  bookId: BookId,
  at: EpisodeId,
  isComplete: boolean,
) {
  const isRestricted = (id: EpisodeId) => isRestrictedForReader(bookId) || isRestrictedForReader(id);
  if (!isComplete && !isRestricted(at)) return true;
  const book = await waitAtMost(storyManager.getStoryById(bookId), RECORD_PATIENCE);
  const episodes = filterCompleteEpisodeList(book?.episodes ?? []);
  const place = episodes.findIndex(({ uuid }) => sameId(uuid, at));
  const next = place < 0 ? undefined : episodes[isComplete ? place + 1 : place];
  if (!book || !next) return false;
  return !isRestricted(next.uuid) || isWrittenBy(book, user.userData.authorId);
}

/** The next episode of the book, or the reader's place in another book: its page once they have read it to its end. */
export async function openStory(play: EpisodePlay, bookId: BookId, episodeId: EpisodeId) {
  const { state, threadOptions, openedWith, partners } = play;
  const { choiceMemoryManager, storyAvatarManager, user } = partners;
  const view = partners.getInstance();
  user.pushPlayerUpdate();
  LoadingScreenManager.getInstance().showLoadingScreen();
  if (sameId(bookId, state.bookId)) {
    const thread = await threadFor(play, episodeId);
    return view.showStoryScreen(episodeId, { ...openedWith, resume: false, thread, threadOptions });
  }
  const current = await choiceMemoryManager.getCurrentEpisodeForBook(bookId).catch(() => null);
  if (!current?.currentEpisodeId && !storyAvatarManager.getAvatarStyleForStoryUuid(bookId)) {
    await setDefaultAvatarForStory(bookId).catch(error =>
      log.warn('[Story] No avatar style was set.', error),
    );
  }
  // A reader who has only joined a friend's room has a thread without a current episode: the book begins.
  const place = current?.currentEpisodeId;
  const isComplete = Boolean(place && current.isCurrentEpisodeComplete);
  // A book that was read to its end starts over only when the reader says so, on its page.
  const staysClosed = !(await mayGoOn(partners, bookId, place ?? episodeId, isComplete));
  if (staysClosed) await showBookPage(play, bookId);
  if (play.isOver || staysClosed) return LoadingScreenManager.getInstance().hideLoadingScreen();
  // The root view goes on from a complete episode to the next one.
  return view.showStoryScreen(place ?? episodeId, { resume: Boolean(place) && !isComplete });
}

export function routeAfterEpisode(play: EpisodePlay, { toBookPage, bookId, episodeId }: Destination) {
  const view = play.partners.getInstance();
  const { state } = play;
  if (toBookPage) return showBookPage(play);
  if (bookId && episodeId) return openStory(play, bookId, episodeId);
  if (bookId) return view.showShowcaseScreen({ storyId: bookId });
  if (!isUUID(state.episodeId)) return view.showMainScreen();
  const next = nextChapterOf(play)?.key ?? (runtime.SHOW_LAST_CHAPTER ? state.storyKey : undefined);
  const place = next ? { episodeId: next } : { action: ACTIONS.SkipCarousel };
  return view.showShowcaseScreen({ storyId: state.bookId, ...place });
}

export async function routeFromMiddle(play: EpisodePlay) {
  const view = play.partners.getInstance();
  const { backToScreenType } = play.openedWith;
  if (backToScreenType === SCREEN_TYPE.EventSchedule) {
    return view.exitIntoPointedScreenType(backToScreenType);
  }
  if (backToScreenType || !isUUID(play.state.episodeId)) return view.showMainScreen();
  return (await exitsToDiscovery(play.partners)) ? view.showDiscoveryNewScreen() : showBookPage(play);
}
