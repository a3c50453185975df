import type { DraftAnswer, DraftBranch, DraftStep, Script } from './drafts';
import { forksOf, isEnding, isPlayed, reachedBranches } from './to-episode-file';
import { ANSWER_TYPES, kindOf, nameOf, SPOKEN_KINDS } from './vocabulary';

const WORDLESS = ['Reaction', 'Check', 'Remember'];

const isFree = ({ answerTypeId, kept }: DraftAnswer) =>
  ['free', 'passive'].includes(nameOf(ANSWER_TYPES, answerTypeId) ?? '') && !kept.requirement;

function* problemsOfStep(step: DraftStep, index: number, branch: DraftBranch) {
  const kind = kindOf(step);
  if (!WORDLESS.includes(kind) && !step.text?.trim()) yield 'the bubble is empty';
  if (SPOKEN_KINDS.includes(kind) && step.characterId === null) yield 'the character is missing';
  // The answers of an elimination round go on with their branch.
  const hasWayOn = kind === 'Choice' && branch.gotoBranchId !== null;
  if (!hasWayOn && forksOf(step).some(({ gotoBranchId }) => gotoBranchId === null))
    yield 'a way leads nowhere';
  if (kind !== 'Choice') return;
  if (index > 0) yield 'a choice must begin its branch';
  if (step.answers.some(({ text }) => !text.trim())) yield 'an answer is empty';
  if (!step.answers.some(isFree)) yield 'there is no free answer';
}

/** What keeps a script from going live. Branches that nothing reaches don't count. */
export function problemsOf(script: Script): string[] {
  const reached = reachedBranches(script);
  const problems = reached.flatMap(branch =>
    branch.steps.some(isPlayed)
      ? branch.steps.flatMap((step, index) =>
          [...problemsOfStep(step, index, branch)].map(
            problem => `Branch "${branch.title}", step ${index + 1}: ${problem}.`,
          ),
        )
      : `Branch "${branch.title}" has no step to play.`,
  );
  return reached.some(isEnding)
    ? problems
    : [...problems, 'Branch "intro": no ending can be reached from it.'];
}
