/*
 * Turns an editable script into the episode file that readers get, and holds the rules of the
 * story's shape that the checks and the editor's views use too. Branches that go on behind a Check
 * are split first, then the branches reachable from "intro" are collected, and each is converted
 * with its steps and answers. Numeric ids become branch titles, aliases and type names on the way.
 * Scenes and characters are picked last, since they depend on what the converted steps use.
 */
import type {
  AnswerType,
  EpisodeContent,
  StoryAnswer,
  StoryBranch,
  StoryGoto,
  StoryStep,
} from '../../../contracts/story-content';
import { type DraftAnswer, type DraftBranch, type DraftStep, type Script, takeId } from './drafts';
import { ANSWER_TYPES, EXPRESSIONS, kindOf, MODIFIER_TYPES, nameOf, SPOKEN_KINDS } from './vocabulary';

/** A "<" that begins neither formatting nor the reader's name is a character of the text, as in the editor. */
const toStoryText = (text: string) =>
  text.replace(/<(?!\/?(?:[ibuc]|strong|br)>|c=[^;>]*>|player_?name(?:_?(?:fe)?male)?>)/gi, '&lt;');

/** False for a hidden step without its data, such as the copy of one. */
export function isPlayed(step: DraftStep) {
  // A copied Check or Remember has no data to act on, so it is left out of the file and of the
  // checks for playable steps.
  const kind = kindOf(step);
  if (kind === 'Remember') return Boolean(step.data?.action);
  return kind !== 'Check' || Boolean(step.data?.check);
}

/** The answers and cases of a step, which lead to branches of their own. */
export const forksOf = (step: DraftStep) =>
  kindOf(step) === 'Check' ? (step.data?.cases ?? []) : kindOf(step) === 'Choice' ? step.answers : [];

/**
 * Only the first step counts, so a Choice further down doesn't make its branch a choice.
 */
export const isChoice = ({ steps: [first] }: DraftBranch) =>
  first !== undefined && kindOf(first) === 'Choice';
/**
 * A Choice branch without a `gotoBranchId` is no ending, because its answers lead on.
 */
export const isEnding = (branch: DraftBranch) => branch.gotoBranchId === null && !isChoice(branch);

/** The branches to which some way leads from "intro", in the script's order. */
export function reachedBranches({ branches }: Script): DraftBranch[] {
  const reached = new Set(branches.filter(({ title }) => title === 'intro'));
  // A Set's loop also visits what is added while it runs, so this one loop walks the whole story.
  // Adding a known branch changes nothing, so circles in the story come to an end.
  for (const branch of reached) {
    const ways = [...branch.steps.flatMap(step => [...forksOf(step)]), branch];
    for (const next of branches) if (ways.some(way => way.gotoBranchId === next.id)) reached.add(next);
  }
  return branches.filter(branch => reached.has(branch));
}

/** A Check leads only to beginnings of branches: what follows one in its own, if only "The End", becomes a branch. */
function splitBehindChecks(script: Script): Script {
  // The new list of branches is set on a copy, so the draft keeps its branches unsplit.
  const copy = { ...script };
  copy.branches = script.branches.flatMap(branch => {
    const [check, ...lines] = branch.steps;
    // If the branch leads on and nothing playable follows the Check, no split is needed: the
    // branch's own target serves as the way past the Check.
    const isFollowed = isEnding(branch) || lines.some(isPlayed);
    if (!check || kindOf(check) !== 'Check' || !isPlayed(check) || !isFollowed) return branch;
    // A Check has no place of its own, but readers come back to a line in its place.
    const former = script.branches.find(({ gotoBranchId }) => gotoBranchId === branch.id);
    const locationId = branch.locationId ?? former?.locationId ?? null;
    // The rest keeps the former target through the spread, while the Check's branch now leads to
    // the rest. A branch "x" with a Check, a line and no target becomes "x" with the Check alone
    // and "x-else" with the line, which is now the ending.
    const rest = { ...branch, id: takeId(copy), title: `${branch.title}-else`, locationId, steps: lines };
    return [{ ...branch, gotoBranchId: rest.id, steps: [check] }, rest];
  });
  return copy;
}

/**
 * Readers find branches by title, not by id. A null or unknown id gives an undefined branch.
 */
function gotoOf({ branches }: Script, { gotoBranchId }: { gotoBranchId: number | null }): StoryGoto {
  return { branch: branches.find(({ id }) => id === gotoBranchId)?.title };
}

/**
 * `kept` holds the fields that the editor has no place for. It is spread first, so the edited
 * values win over it.
 */
function toAnswer(script: Script, answer: DraftAnswer): StoryAnswer {
  const level = answer.data.find(({ key }) => key === 'level');
  return {
    ...answer.kept,
    text: toStoryText(answer.text),
    type: nameOf(ANSWER_TYPES, answer.answerTypeId) as AnswerType,
    modifiers: answer.modifiers.map(one => ({ id: nameOf(MODIFIER_TYPES, one.answerModifierTypeId) ?? '' })),
    ...(level && { data: { level: Number(level.value) } }),
    ...(answer.gotoBranchId !== null && { goto: gotoOf(script, answer) }),
  };
}

function toStep(script: Script, step: DraftStep): StoryStep {
  const type = kindOf(step);
  const { isText, aside, action, check, cases = [] } = step.data ?? {};
  if (type === 'Remember') return { type, action };
  if (type === 'Check')
    return { type, check, switch: cases.map(one => ({ value: one.value, goto: gotoOf(script, one) })) };
  // The alias is false for a kind without a speaker and undefined for a missing character. Either
  // way the step gets no `character`.
  const alias =
    SPOKEN_KINDS.includes(type) && script.characters.find(({ id }) => id === step.characterId)?.alias;
  // The side is written only when it differs from "default", so an unset side and a default one
  // give the same file.
  const { characterPlacementSide = 'default' } = step;
  return {
    type: type === 'Narrator' && isText ? 'Text' : type,
    text: type === 'Reaction' ? '' : toStoryText(step.text ?? ''),
    ...(alias && {
      character: {
        alias,
        expression: nameOf(EXPRESSIONS, step.characterExpressionId) ?? 'neutral',
        ...(characterPlacementSide !== 'default' && { characterPlacementSide }),
      },
    }),
    ...(aside && { data: aside }),
    ...(type === 'Choice' && { answers: step.answers.map(answer => toAnswer(script, answer)) }),
  };
}

function toBranch(script: Script, branch: DraftBranch): StoryBranch {
  // Filtering comes before numbering, because the indexes in the gotos below must count the played
  // steps only.
  const steps = branch.steps.filter(isPlayed).map(step => toStep(script, step));
  // The editor can't make an Ending, so the shape of the story decides where one stands.
  if (isEnding(branch) && steps.at(-1)?.type !== 'Ending') steps.push({ type: 'Ending', text: 'The End' });
  // An Ending stays one only as the last step of an ending branch. Elsewhere, for instance after
  // the writer has led the branch on, it becomes a Narrator step with the same text.
  steps.forEach((step, index) => {
    const isLast = index === steps.length - 1;
    if (step.type === 'Ending' && !(isLast && isEnding(branch))) step.type = 'Narrator';
    // Within a branch the way on is the next step: step 0 of "x" gets branch "x" and index 1. Only
    // the last step takes the branch's own target.
    const goto = isLast ? gotoOf(script, branch) : { branch: branch.title, index: index + 1 };
    // The case without a value is the way for readers whom no other case fits, and `toScript`
    // reads it back as the branch's target. The push is meant for the array that `toStep` has just
    // made, not for the draft's cases.
    if (step.switch) step.switch.push({ goto });
    else if (isLast && branch.gotoBranchId !== null) step.goto = goto;
  });
  const scene = script.locations.find(({ id }) => id === branch.locationId)?.scene;
  return { id: branch.id, ...(scene && { scene }), steps, stepTypeMode: branch.stepTypeMode ?? 'regular' };
}

type Origin = Pick<EpisodeContent, 'templateId' | 'author'> & { uuid: string; revision: number };

/** The file that readers get of a script. */
export function toEpisodeFile(draft: Script, { templateId, author, uuid, revision }: Origin): EpisodeContent {
  // The split must come before the search for reached branches, or the "-else" branches would be
  // missing from the file.
  const script = splitBehindChecks(draft);
  // The split script is passed on to `toBranch` as well, since only there do the new ids have
  // titles.
  const reached = reachedBranches(script);
  const branches = Object.fromEntries(reached.map(branch => [branch.title, toBranch(script, branch)]));
  const played = Object.values(branches);
  const steps = played.flatMap(branch => branch.steps);
  // A step can show a background of its own, so a scene is kept if a branch or a step names it.
  const places = new Set([...played.map(({ scene }) => scene), ...steps.map(({ data }) => data?.background)]);
  // The set may hold undefined from steps without a speaker, which matches no character. The
  // player's character is kept even if it never speaks.
  const speakers = new Set(steps.map(({ character }) => character?.alias));
  return {
    setting: { uuid, revision, scene: branches.intro?.scene ?? '', author, coAuthors: [] },
    scenes: Object.fromEntries(
      script.locations
        .filter(({ scene }) => places.has(scene))
        .map(({ scene, alias, audio }) => [scene, { alias, ...(audio && { audio }) }]),
    ),
    branches,
    characters: Object.fromEntries(
      script.characters
        .filter(({ alias, record }) => record.isPlayer || speakers.has(alias))
        .map(({ alias, record }) => [alias, record]),
    ),
    choice_indices: reached.filter(isChoice).map(({ title }) => title),
    templateId,
    disabledPrompt: false,
    author,
    ...(script.defaultVariables && { defaultVariables: script.defaultVariables }),
  };
}
