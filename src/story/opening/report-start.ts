/*
 * Reports that an episode begins or goes on, to breadcrumbs, analytics, notification tags and the
 * activity log. One of two paths is taken, resumed or started, and the memory bank is logged after
 * either. On a start, the breadcrumb and the reward mark are made at once, whereas the tag, the
 * statsig event and the activity entry wait in afterFirstWords.
 */
import { norvanStorage } from '../../storage/norvan-storage';
import type { EpisodePlay } from '../episode-play';
import { addBreadcrumb, logAnalyticWithCommonReadingDetails, logReading } from '../reading-reports';
import { afterFirstWords } from './after-first-words';

/** Episodes that were begun and bring a reward at their end, by id; uploaded with the player's data. */
const REWARDABLE = 'storyRewardable';

/** Tells who must know that an episode begins or goes on. */
export function reportStart(play: EpisodePlay) {
  const { state, threadOptions, partners } = play;
  // A reset within the episode counts as going on, so it neither logs story_started nor marks a
  // reward.
  if (state.resumed || threadOptions.isInEpisodeReset) reportResumed(play);
  else reportStarted(play);
  logAnalyticWithCommonReadingDetails(
    play,
    'story_save_data_loaded',
    {},
    { memoryBank: partners.choiceMemoryManager.getMemoryValueDTO(), resumed: state.resumed },
  );
}

/** From the beginning, or where a running room is. */
export function reportStarted(play: EpisodePlay) {
  const { state, metadata, live, partners } = play;
  const { activityLog, notificationManager, statsigManager, storyAvatarManager } = partners;
  addBreadcrumb('Story started from beginning or multiplayer sync');
  markRewardable(play);
  logAnalyticWithCommonReadingDetails(
    play,
    'story_started',
    { avatar: storyAvatarManager.getAvatarStyleForStoryUuid(state.bookId) },
    { play_history: play.playHistory },
  );
  const data = { storyId: metadata.id, book: state.bookTitle, chapter: metadata.chapter };
  afterFirstWords(play, () => {
    void notificationManager.sendTag('story_started', 'increment');
    void statsigManager.logEvent('story_started');
    // The room is looked at when this callback runs, not when the episode opens, whereas the data
    // was put together before.
    const activity = live.room.playing
      ? activityLog.add('multiplayer', 'stream_start', { ...data, hostName: live.room.hostName })
      : activityLog.add('story', 'start', data);
    // A failed entry is dropped, so that it doesn't surface as an unhandled rejection.
    activity.catch(() => undefined);
  });
}

function reportResumed(play: EpisodePlay) {
  addBreadcrumb('Story resumed from save point');
  logReading(play, 'Story_Resumed', {}, { play_history: play.playHistory });
}

function markRewardable({ metadata }: EpisodePlay) {
  const { reward = 0 } = metadata as { reward?: number };
  if (reward <= 0) return;
  // With nothing stored yet, the spread below adds nothing. An episode that is begun twice still
  // has one entry, since its id is the key.
  const started = norvanStorage.readJSON<Record<string, 1>>(REWARDABLE);
  norvanStorage.setJSON(REWARDABLE, { ...started, [metadata.id]: 1 });
}
