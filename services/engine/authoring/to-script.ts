/*
 * Turns an episode file into the script that the editor works on, the opposite way to
 * `toEpisodeFile`. Characters, locations and branch ids are set up first, because the steps and
 * answers converted afterwards refer to them by id. The ids are drawn from the one script by
 * `takeId`. A Check at the end of a longer branch is finally moved to a branch of its own.
 */
import { StepTypes } from '../../../contracts/engine/creation';
import type {
  EpisodeContent,
  StoryAnswer,
  StoryCharacters,
  StoryGoto,
  StoryStep,
} from '../../../contracts/story-content';
import {
  type DraftAnswer,
  type DraftBranch,
  type DraftStep,
  type HiddenData,
  type Script,
  takeId,
} from './drafts';
import { ANSWER_TYPES, EXPRESSIONS, idOf, MODIFIER_TYPES } from './vocabulary';

/** A compiled episode in the form in which it is edited. */
export function toScript(episode: EpisodeContent, cast: StoryCharacters): Script {
  // Cloned, so that later edits of the script can't reach the episode it came from.
  const { scenes, branches, defaultVariables } = structuredClone(episode);
  const script: Script = { lastId: 0, branches: [], locations: [], characters: [], defaultVariables };
  for (const [alias, record] of Object.entries(structuredClone(cast)))
    script.characters.push({ id: takeId(script), alias, record });
  for (const [scene, place] of Object.entries(scenes))
    script.locations.push({ id: takeId(script), title: scene, scene, ...place });
  // Each branch gets its id before any step is converted, since a goto may point to a branch
  // further down.
  const branchIds = new Map(Object.keys(branches).map(title => [title, takeId(script)]));
  // A missing goto and an unknown title both give null, which means that the way has no target
  // yet.
  const targetOf = (goto?: StoryGoto) => branchIds.get(goto?.branch ?? '') ?? null;

  // Whatever fields aren't named here gather in `kept`, from which `toAnswer` in the other
  // direction restores them.
  const toAnswer = ({ text, type, modifiers = [], data, goto, ...kept }: StoryAnswer): DraftAnswer => ({
    id: takeId(script),
    text,
    answerTypeId: idOf(ANSWER_TYPES, type) ?? 0,
    modifiers: modifiers.map(({ id }) => ({ answerModifierTypeId: idOf(MODIFIER_TYPES, id) ?? 0 })),
    data: data?.level === undefined ? [] : [{ key: 'level', value: data.level }],
    gotoBranchId: targetOf(goto),
    eliminationResultType:
      kept.tournamentElimination?.type === 'none' ? null : kept.tournamentElimination?.type,
    kept,
  });

  // Holds what a step needs in the file but has no field of its own in the draft. `isText` is one
  // such thing: Text steps are edited as Narrator steps and would otherwise come back as those.
  function hiddenDataOf({ type, data, action, check, switch: cases }: StoryStep): HiddenData | undefined {
    if (type === 'Remember') return { action };
    if (type === 'Check') {
      // The case without a value isn't kept here, since it becomes the `gotoBranchId` of the
      // branch.
      const named = cases?.flatMap(({ value, goto }) =>
        value === undefined ? [] : { value, gotoBranchId: targetOf(goto) },
      );
      return { check, cases: named };
    }
    if (type === 'Text') return { isText: true, ...(data && { aside: data }) };
    return data && { aside: data };
  }

  const toStep = (step: StoryStep): DraftStep => ({
    id: takeId(script),
    stepTypeId: StepTypes[step.type === 'Text' ? 'Narrator' : step.type],
    text: step.text ?? null,
    characterId: script.characters.find(({ alias }) => alias === step.character?.alias)?.id ?? null,
    characterExpressionId: idOf(EXPRESSIONS, step.character?.expression),
    characterPlacementSide: step.character?.characterPlacementSide ?? 'default',
    answers: step.answers?.map(toAnswer) ?? [],
    data: hiddenDataOf(step),
  });

  for (const [title, { scene, steps, stepTypeMode }] of Object.entries(branches)) {
    // Only the last step tells where the branch leads: a Check by its case without a value,
    // another step by its goto.
    const last = steps.at(-1);
    const branch: DraftBranch = {
      id: branchIds.get(title) as number,
      title,
      locationId: script.locations.find(location => location.scene === scene)?.id ?? null,
      gotoBranchId: targetOf(last?.switch?.find(({ value }) => value === undefined)?.goto ?? last?.goto),
      stepTypeMode,
      steps: steps.map(toStep),
    };
    script.branches.push(branch);
    if (last?.type !== 'Check' || steps.length === 1) continue;
    // The editor draws no text in a branch of the type "check", so a Check stands alone.
    const id = takeId(script);
    // The spread copies the old target, so the new branch leads where the old one did.
    // `splice(-1)` takes the Check out of the old branch and returns it in an array: "a" with a
    // line and a Check becomes "a" with the line and "a-check" with the Check.
    script.branches.push({
      ...branch,
      id,
      title: `${title}-check`,
      locationId: null,
      steps: branch.steps.splice(-1),
    });
    // This must follow the spread above, or the new branch would lead to itself.
    branch.gotoBranchId = id;
  }
  return script;
}
