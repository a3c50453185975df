/*
 * Finds the reader's place in an episode and makes the loaded content fit it. checkOutThread()
 * opens the save point once the last episode is stored; takeSavedPlace() then needs both that and
 * the loaded content, may load another revision, and resets the episode if the place exists in
 * neither. takeRoomPlace() is the other way in, with the place and memories taken from the room.
 * The play can end during any wait, so the code looks at isOver before it goes on.
 */
import { INTRO_SAVE_POINT_DEFAULTS } from '../../config/tables';
import { log } from '../../core/log';
import { sleep } from '../../core/timing/waits';
import { episodeSavingLock } from '../ending/episode-completion';
import type { EpisodePlay } from '../episode-play';
import { addBreadcrumb, logAnalyticWithCommonReadingDetails } from '../reading-reports';
import { loadContent } from './load-content';

const LOCK_CHECK = 30;
const LOCK_PATIENCE = 10_000;

/** The end of the episode before must be saved, or this one would begin without its memories. */
async function waitForLastEpisode() {
  if (!episodeSavingLock.isLocked()) return;
  log.info('[SAVE] - Still uploading episode completion data. Waiting...');
  const end = Date.now() + LOCK_PATIENCE;
  // Looks every 30 ms for at most 10 seconds. After that the episode opens even if the lock is
  // still held.
  while (episodeSavingLock.isLocked() && Date.now() < end) await sleep(LOCK_CHECK);
  const outcome = episodeSavingLock.isLocked() ? 'upload timed out' : 'uploaded';
  log.info(`[SAVE] - Episode completion data ${outcome}. Continuing...`);
}

/** Opens the reader's way through the book, at their place in this episode. */
export async function checkOutThread(play: EpisodePlay) {
  const { state, threadDefinition, threadOptions, abTestAnalyticsProps, partners } = play;
  const { bookId, episodeId, version } = state;
  addBreadcrumb('Load or create save point');
  await waitForLastEpisode();
  // The reader may have left during the wait; play.thread then stays as it was.
  if (play.isOver) return;
  partners.analytics.logEvent('story_checkout_thread', {
    multiplayer: state.multiplayerSession,
    story_uuid: episodeId,
    thread: threadDefinition.id,
    ...abTestAnalyticsProps,
    ...(version !== undefined && { story_revision: version }),
  });
  play.thread = await partners.choiceMemoryManager.checkoutThread(
    threadDefinition,
    bookId,
    episodeId!,
    version,
    threadOptions.furthestThreadId,
  );
}

function takePlace({ state, live, partners }: EpisodePlay) {
  const { choiceMemoryManager } = partners;
  const { branch, branchId = 0, index } = choiceMemoryManager.getCurrentStoryGraphLocation();
  // The state and the room are given the same place, here and in takeRoomPlace(), and must not
  // drift apart.
  state.currentPath = { branch, branchId, index };
  live.room.currentPath = state.currentPath;
  state.previousBranch = choiceMemoryManager.getPreviousBranch();
}

/** Takes the reader's place, and the revision of the episode in which it lies; an author's is the current one. */
export async function takeSavedPlace(play: EpisodePlay) {
  const { state } = play;
  const { choiceMemoryManager, follows } = play.partners;
  takePlace(play);
  // A function, since the content and the path both change below. A branch with one step has index
  // 0 but not 1, and hasOwn keeps names such as "constructor" from being found on the prototype.
  const hasPlace = () => {
    const { branches } = play.content;
    const { branch, index } = play.path;
    return Object.hasOwn(branches, branch) && index < branches[branch]!.steps.length;
  };
  const isAuthor = state.isAuthor || follows.isOwn(play.content.setting.author?.id);
  const saved = choiceMemoryManager.getCurrentEpisodeRevision();
  // A resumed reader goes back to the saved revision, and others do so only if the loaded one
  // lacks their place. With 2 loaded and 1 saved, a place that both have stays in 2 unless it is
  // resumed. An author in a room is treated like any other reader.
  const wanted =
    isAuthor && !state.multiplayerSession ? play.metadata.version : (state.resumed || !hasPlace()) && saved;
  if (wanted && wanted !== Number(state.storyRevision)) {
    // loadContent() reads the version from the state, so it is set first.
    state.version = wanted;
    await loadContent(play);
    if (play.isOver) return;
  }
  if (!hasPlace()) {
    const { branch, index } = play.path;
    log.error(`[SAVE] Step ${index} of "${branch}" is gone: the episode starts from the beginning.`);
    // The order matters: the reset changes the saved place, the checkout opens the thread anew,
    // and takePlace() replaces the path that pointed to the missing step.
    await play.thread!.resetToEpisode(state.episodeId!);
    if (play.isOver) return;
    await checkOutThread(play);
    if (play.isOver) return;
    takePlace(play);
  }
  // Last, when storyRevision names the content that is finally in play.
  choiceMemoryManager.setEpisodeRevision(Number(state.storyRevision));
  log.info(`[SAVE] - Revision ${state.storyRevision} of the episode ${state.episodeId} is played.`);
}

/** A player who joins a running room begins where its host is, with what the host remembers. */
export function takeRoomPlace(play: EpisodePlay) {
  const { state, live } = play;
  const { startingStoryPath, startingDecisionCount = 0 } = live.room;
  // Whatever the host's path leaves out falls back to the start of the episode. The path itself
  // must exist, which beginEpisode() checks before it calls this.
  const {
    branch = INTRO_SAVE_POINT_DEFAULTS.Branch,
    branchId = 0,
    index = 0,
    variables,
  } = startingStoryPath!;
  addBreadcrumb('Sync to multiplayer room save point');
  state.currentPath = { branch, branchId, index };
  live.room.currentPath = state.currentPath;
  state.branch = branch;
  state.decisionCount = startingDecisionCount;
  play.partners.choiceMemoryManager.setBulk(variables ?? {});
  logAnalyticWithCommonReadingDetails(play, 'story_pull_mp_save', { decisionCount: startingDecisionCount });
}
