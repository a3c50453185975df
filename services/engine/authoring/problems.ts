/*
 * Lists, in words for the writer, what keeps a script from being published. Each reached branch is
 * checked step by step, and each problem is put behind a place that the writer can recognise: the
 * step's own text, the text before it, or the answer that led there. To find such a place,
 * `placeOf` and `wayInto` call each other backwards through the story, with a list of passed
 * branches that keeps loops from running forever.
 */
import type { DraftAnswer, DraftBranch, DraftStep, Script } from './drafts';
import { forksOf, isEnding, isPlayed, reachedBranches } from './to-episode-file';
import { ANSWER_TYPES, kindOf, nameOf, SPOKEN_KINDS } from './vocabulary';

/**
 * Steps of these kinds may have an empty text.
 */
const WORDLESS = ['Reaction', 'Check', 'Remember'];

/**
 * An answer with a requirement doesn't count as free, whatever its type says.
 */
const isFree = ({ answerTypeId, kept }: DraftAnswer) =>
  ['free', 'passive'].includes(nameOf(ANSWER_TYPES, answerTypeId) ?? '') && !kept.requirement;

const hasText = ({ text }: { text: string | null }) => Boolean(text?.trim());

function* problemsOfStep(step: DraftStep, index: number, branch: DraftBranch) {
  const kind = kindOf(step);
  if (!WORDLESS.includes(kind) && !hasText(step)) yield 'the bubble is empty';
  if (SPOKEN_KINDS.includes(kind) && step.characterId === null) yield 'the character is missing';
  // The answers of an elimination round go on with their branch.
  const hasWayOn = kind === 'Choice' && branch.gotoBranchId !== null;
  // Only a Choice has this exemption. A case of a Check without a target is reported even if its
  // branch goes on.
  if (!hasWayOn && forksOf(step).some(({ gotoBranchId }) => gotoBranchId === null))
    yield 'a way leads nowhere';
  if (kind !== 'Choice') return;
  if (index > 0) yield 'a choice must begin its branch';
  if (!step.answers.every(hasText)) yield 'an answer is empty';
  // `every` passes on an empty list and `some` fails, so a Choice without answers is reported here
  // and not as having an empty answer.
  if (!step.answers.some(isFree)) yield 'there is no free answer';
}

/** What a writer has read just before the branch. The editor shows them neither its name nor its steps' numbers. */
function wayInto(script: Script, branch: DraftBranch, passed: DraftBranch[] = []): string {
  const formers = branch.title === 'intro' ? [] : reachedBranches(script);
  // Passed branches are left out, or two branches that lead to each other would recurse without
  // end. With A to B and B to A, the walk from A looks at B, then finds A already passed.
  for (const former of formers.filter(one => !passed.includes(one))) {
    const answer = former.steps
      .flatMap(({ answers }) => answers)
      .find(one => one.gotoBranchId === branch.id && hasText(one));
    if (answer) return `After the answer “${answer.text}”`;
    // The former branch itself is among its ways, since it has a `gotoBranchId` like its forks.
    const ways = [former, ...former.steps.flatMap(step => [...forksOf(step)])];
    if (ways.some(({ gotoBranchId }) => gotoBranchId === branch.id))
      return placeOf(script, former, former.steps.length, [...passed, branch]);
  }
  return 'At the start';
}

/** A step by its own words, else by what stands before it. */
function placeOf(script: Script, branch: DraftBranch, index: number, passed?: DraftBranch[]): string {
  // The index may equal the number of steps, as when `wayInto` asks for the end of a branch. There
  // is no own step then, and the last one with text is used.
  const own = branch.steps[index];
  if (own && hasText(own)) return `At “${own.text}”`;
  const before = branch.steps.slice(0, index).findLast(hasText);
  return before ? `After “${before.text}”` : wayInto(script, branch, passed);
}

/** What keeps a script from going live. Branches that nothing reaches don't count. */
export function problemsOf(script: Script): string[] {
  const reached = reachedBranches(script);
  const problems = reached.flatMap(branch =>
    branch.steps.some(isPlayed)
      ? branch.steps.flatMap((step, index) =>
          [...problemsOfStep(step, index, branch)].map(
            problem => `${placeOf(script, branch, index)}: ${problem}.`,
          ),
        )
      : `${wayInto(script, branch)}: there is no step to play.`,
  );
  return reached.some(isEnding) ? problems : [...problems, 'The story never comes to an ending.'];
}
