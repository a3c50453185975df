/*
 * Gathers what is known about the reader's place and state and passes it to analytics and to the
 * error reports. Events go through logReading, which puts the details together at once but sends
 * them after the first words; the variant with common details adds branch and step first.
 * Breadcrumbs and contexts go straight to bugTracking, and are skipped where there is none.
 */
import { app } from '../app/registry';
import type { EpisodePlay } from './episode-play';
import { afterFirstWords } from './opening/after-first-words';

type Details = Record<string, unknown>;

export const addBreadcrumb = (text: string) => app.Managers.bugTracking?.addBreadcrumb(`[Story] ${text}`);

/** An event of the episode being read. */
export function logReading(play: EpisodePlay, name: string, parameters: Details = {}, data: Details = {}) {
  const { state, thread, threadDefinition, partners } = play;
  // The caller's values are spread last, so they win over the common ones of the same name; the
  // same holds for the details below.
  const known = {
    story_key: state.storyKey,
    play_through: state.playthroughCount,
    multiplayer: state.multiplayerSession,
    ...play.abTestAnalyticsProps,
    ...parameters,
  };
  const details = {
    story_uuid: state.storyUUID,
    story_revision: state.storyRevision,
    instant: state.showcase,
    thread: threadDefinition.id,
    thread_id: thread?.id,
    ...data,
  };
  afterFirstWords(play, () => partners.analytics.logEvent(name, known, details));
}

/** The same with the place where the reader is. */
export function logAnalyticWithCommonReadingDetails(
  play: EpisodePlay,
  name: string,
  parameters: Details = {},
  data: Details = {},
) {
  // Before there is a path, branch and step are undefined and the event is still logged.
  const { branch, index: step } = play.state.currentPath ?? {};
  logReading(play, name, { branch, step, ...parameters }, data);
}

/**
 * These must match the keys that describe() returns, since each one is looked up there by name.
 */
const CONTEXTS = ['book', 'reading', 'gameplay', 'multiplayer'] as const;

/**
 * Takes a snapshot of the play; later changes show up after the next call of
 * setBugTrackingContexts. Outside a running room the multiplayer part is undefined.
 */
function describe({ state, thread, threadDefinition, isTournament, live: { room } }: EpisodePlay) {
  const { branch, branchId, index: step } = state.currentPath ?? {};
  const { requestedId: storyId, storyKey, bookId, version: revision, episodeId, isPrompt, isAuthor } = state;
  return {
    book: { episodeRevision: revision, storyId, bookId, revision, storyKey, episodeId, isPrompt, isAuthor },
    reading: {
      branch,
      previousBranch: state.previousBranch,
      step,
      branchId,
      threadType: threadDefinition.name,
      threadId: thread?.id,
      resumed: state.resumed,
      currentState: state.currentState,
      scene: state.currentScene,
      playthroughNumber: state.playthroughCount,
    },
    gameplay: {
      isOffline: state.isOffline,
      isExclusiveAccess: state.isExclusiveAccess,
      isAssetsLoading: state.isAssetsLoading,
      isActionCoverEnabled: state.actionCoverEnabled,
    },
    multiplayer: room.playing
      ? {
          multiplayer: true,
          isTournament,
          isHost: room.host,
          host: room.hostId,
          showingTimer: state.showTimer,
          decisionCount: state.decisionCount,
          multiplayerContinueButtonVisible: state.multiplayerContinueButtonVisible,
          mostRecentWinningAnswer: state.mostRecentWinningAnswer,
        }
      : undefined,
  };
}

/** Tells the error reports where in the story the reader is; nowhere, once they have left. */
export function setBugTrackingContexts(play?: EpisodePlay) {
  const { bugTracking } = app.Managers;
  if (!bugTracking) return;
  const contexts = play && describe(play);
  // Every context is set on each call. Without a play all four become undefined, and after a room
  // has ended its multiplayer context does too, so no old values stay behind.
  for (const name of CONTEXTS) bugTracking.setContext(`story.${name}`, contexts?.[name]);
}
