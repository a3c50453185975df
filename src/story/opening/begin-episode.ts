import { bindUserProfilePicUrl } from '../../account/bind-user-profile-pic-url';
import { isUUID } from '../../core/data/is-uuid';
import { log } from '../../core/log';
import type { Scope } from '../../core/scope';
import { waitAtMost } from '../../core/timing/waits';
import type { AnswerPurchasingViewServiceFactory } from '../../memory/answers/answer-purchasing-view-service-factory';
import type { EpisodePlay } from '../episode-play';
import { addBreadcrumb } from '../reading-reports';
import type { StoryPartners } from '../story-partners';
import { afterFirstWords } from './after-first-words';
import { checkOutThread, takeRoomPlace, takeSavedPlace } from './check-out-thread';
import { loadContent } from './load-content';
import { reportStart, reportStarted } from './report-start';

const GOAL_PATIENCE = 1000;

/** Asks for all that the first step needs, at once. */
export async function loadEpisode(play: EpisodePlay, purchases: AnswerPurchasingViewServiceFactory) {
  const { state, live, partners } = play;
  // The end of the episode needs the book's own record.
  void partners.storyManager.getStoryById(state.bookId);
  [play.purchasing] = await Promise.all([
    purchases.create(state.episodeId!, () => live.room.playing),
    loadContent(play),
    checkOutThread(play),
  ]);
}

/** A first reading begins at the beginning, so its scene can load while the thread is checked out. */
export async function prepareFirstScene(play: EpisodePlay) {
  const { state, partners } = play;
  if (partners.date.lastseen[state.episodeId!] || state.isMultiplayer) return;
  const { setting } = await loadContent(play);
  state.currentScene ??= setting.scene;
}

/** Takes the reader to their place and reports that the reading has begun. */
export async function beginEpisode(play: EpisodePlay) {
  const { state, scope, live, partners } = play;
  addBreadcrumb('Start game');
  bindUserProfilePicUrl(scope, partners.user, address => {
    state.userProfilePic = address;
  });
  if (live.room.playing && live.room.startingStoryPath) {
    takeRoomPlace(play);
    reportStarted(play);
  } else {
    await takeSavedPlace(play);
    if (play.isOver) return;
    reportStart(play);
  }
  afterFirstWords(play, () => !play.isOver && rememberReading(play));
}

/**
 * In their first session readers meet the day's goal while the story opens. The operation that this returns is for when
 * the first words are ready: they come when the goal's card has gone, and wait a moment for one that hasn't come yet.
 */
export function introduceGoal({ state, scope, partners }: EpisodePlay) {
  if (!partners.user.isFirstAppSession || state.isMultiplayer) return async () => {};
  const coming = scope.inner();
  const gone = showDailyGoals(partners, coming);
  return async () => {
    await waitAtMost(gone, GOAL_PATIENCE);
    if (partners.dailyGoalsManager.dailyGoalsModal.isOpen()) await gone;
    coming.end();
  };
}

/** Where the story opens: a branch without a scene goes on in the one before. */
export function firstScene({ state, content, path }: EpisodePlay): string {
  const sceneOf = (branch: string) => content.branches[branch]?.scene;
  return sceneOf(path.branch) ?? sceneOf(state.previousBranch) ?? content.setting.scene;
}

function rememberReading({ state, playHistory, thread, threadDefinition, partners }: EpisodePlay) {
  const { storyKey, bookId, multiplayerSession } = state;
  const { date, recommender, user } = partners;
  const episodeId = state.episodeId!;
  if (!multiplayerSession) void thread?.confirmPlace();
  if (isUUID(episodeId)) void recommender.setBookStarted(bookId);
  playHistory.last_story = storyKey;
  user.savePlayHistory(playHistory);
  if (!multiplayerSession && threadDefinition.isMain) user.setStoryCurrentEpisodeId(bookId, episodeId);
  date.setLastSeenTime(episodeId, Date.now());
  // Later it belongs to the landing screen.
  if (!user.isFirstAppSession) void showDailyGoals(partners);
}

async function showDailyGoals({ dailyGoalsManager }: StoryPartners, owner?: Scope) {
  try {
    await dailyGoalsManager.dailyGoalsModal.open(false, owner);
  } catch (error) {
    log.error('Daily goals modal ERROR!', error);
  }
}
