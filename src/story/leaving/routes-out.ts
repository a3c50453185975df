import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { LoadingScreenManager } from '../../app/loaders/loading-screen-manager';
import { setDefaultAvatarForStory } from '../../avatar/player/default-avatar';
import { filterCompleteEpisodeList } from '../../catalog/books/book-episodes';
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

/** Whether the book goes on after the episode; not when its record can't be had. */
async function hasNextEpisode({ storyManager }: StoryPartners, bookId: BookId, episodeId: EpisodeId | null) {
  const book = await waitAtMost(storyManager.getStoryById(bookId), RECORD_PATIENCE);
  const episodes = filterCompleteEpisodeList(book?.episodes ?? []);
  return episodes.slice(0, -1).some(({ uuid }) => sameId(uuid, episodeId));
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
  // A book that was read to its end starts over only when the reader says so, on its page.
  const isAtEnd =
    current?.isCurrentEpisodeComplete && !(await hasNextEpisode(partners, bookId, current.currentEpisodeId));
  if (isAtEnd) await showBookPage(play, bookId);
  if (play.isOver || isAtEnd) return LoadingScreenManager.getInstance().hideLoadingScreen();
  // The root view goes on from a complete episode to the next one.
  return view.showStoryScreen(current?.currentEpisodeId ?? episodeId, {
    resume: current?.isCurrentEpisodeComplete === false,
  });
}

export function routeAfterEpisode(play: EpisodePlay, { toBookPage, bookId, episodeId }: Destination) {
  const view = play.partners.getInstance();
  const { state } = play;
  if (toBookPage) return showBookPage(play);
  if (bookId && episodeId) return openStory(play, bookId, episodeId);
  if (bookId) return view.showShowcaseScreen(true, { storyId: bookId });
  if (!isUUID(state.episodeId)) return view.showMainScreen();
  const next = nextChapterOf(play)?.key ?? (runtime.SHOW_LAST_CHAPTER ? state.storyKey : undefined);
  const place = next ? { episodeId: next } : { action: ACTIONS.SkipCarousel };
  return view.showShowcaseScreen(true, { storyId: state.bookId, ...place });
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
