/*
 * Answers questions about story content for competitions: whether an episode counts as a
 * tournament, whether an answer is the correct one of an elimination, and which branches contain a
 * step of type 'Ending'.
 */
import type { EpisodeContent, StoryAnswer } from '../../../contracts/story-content';
import { runtime } from '../../config/runtime';

export const ELIMINATION_TYPE = { NONE: 'none', CORRECT: 'correct', INCORRECT: 'incorrect' } as const;

/**
 * The test switch makes even an undefined episode count.
 */
export const isTournamentStory = (episode: EpisodeContent | undefined) =>
  runtime.IS_COMPETITIVE_MODE_TEST || Boolean(episode?.setting?.tournament?.isTournament);

export const isCorrectEliminationAnswer = (answer: StoryAnswer | undefined) =>
  answer?.tournamentElimination?.type === ELIMINATION_TYPE.CORRECT;

/** In the order of the episode's table. */
export const getBranchesWithEndingSteps = ({ branches }: EpisodeContent) =>
  Object.entries(branches ?? {})
    .filter(([, { steps }]) => steps?.some(({ type }) => type === 'Ending'))
    .map(([branchKey, branch]) => ({ ...branch, branchKey }));
