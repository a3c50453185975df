/*
 * Lets an author read and change the branches and steps of a draft. Each request finds the script
 * through own-draft, looks up the branch or step in it, changes it in place and answers with a
 * view. Ids that a client sends are looked up in the script before they are stored, and new ids
 * come from the script's own counter. Deleting a branch also redirects whatever led to it.
 */
import { isDeepStrictEqual } from 'node:util';
import { z } from 'zod';
import { type CreationApi, StepTypes } from '../../../contracts/engine/creation';
import { checked, text } from '../../plumbing/checks';
import type { Call, Handlers } from '../../plumbing/framework';
import { type DraftAnswer, type DraftBranch, type DraftStep, type Script, takeId } from './drafts';
import { draftOfEpisode, draftOfPreview, refusal } from './own-draft';
import { toDetails, toStep, toSummary } from './views';
import { EXPRESSIONS, kindOf } from './vocabulary';

/**
 * Checked before a branch is added, so the 500th is accepted and the 501st refused. An ending made
 * on deletion needs no check, because it replaces a branch that has just gone.
 */
const MOST_BRANCHES = 500;
const MOST_STEPS = 300;

/**
 * May be left out or null. For a branch the two differ: left out keeps the old value, null clears
 * it.
 */
const reference = z.int().nullish();
/**
 * Each field may be missing. What that means is up to the handlers: a missing text or character
 * becomes null, a missing step type becomes 0.
 */
const stepRule = z
  .object({
    id: z.int(),
    stepTypeId: z.int(),
    text: text(500).nullable(),
    characterId: reference,
    characterExpressionId: reference,
    characterPlacementSide: z.enum(['default', 'left', 'right']),
    answers: z.array(z.object({ id: z.int(), text: text() }).partial()).max(10),
    data: z.unknown(),
  })
  .partial();
// A branch's title is its name in the episode file, which the engine gives.
const branchRule = z.object({
  gotoBranchId: reference,
  locationId: reference,
  steps: z.array(stepRule).max(MOST_STEPS).optional(),
});
type SentStep = z.output<typeof stepRule>;
type SentBranch = z.output<typeof branchRule>;

/**
 * Finds a part by its id, which may be a number from a body or text from an address. A missing id
 * becomes NaN and matches nothing. The status is 400 for a wrong reference in a body, and callers
 * pass 404 for a part that the address names.
 */
function among<Part extends { id: number }>(parts: Part[], id: unknown, name: string, status = 400): Part {
  const part = parts.find(one => one.id === Number(id));
  if (!part) throw refusal(status, `There is no such ${name}.`);
  return part;
}

const idAmong = (parts: { id: number }[], id: number | null | undefined, name: string) =>
  id === null || id === undefined ? null : among(parts, id, name).id;

const branchOf = (script: Script, { params }: Call) => among(script.branches, params.branch, 'branch', 404);

/**
 * Checks the fields that both ways of saving a step share, and returns all four. One that wasn't
 * sent comes back as null and so clears the old value. Nothing is changed here, so a refusal
 * leaves the step as it was.
 */
function editableFields(script: Script, sent: SentStep) {
  const stepTypeId = sent.stepTypeId ?? 0;
  if (!kindOf({ stepTypeId })) throw refusal(400, 'There is no such step type.');
  return {
    stepTypeId,
    text: sent.text ?? null,
    characterId: idAmong(script.characters, sent.characterId, 'character'),
    characterExpressionId: idAmong(EXPRESSIONS, sent.characterExpressionId, 'expression'),
  };
}

/** Answers and `data` can be moved but not made up: only what the script already holds is taken. */
function replaceSteps(script: Script, branch: DraftBranch, steps: SentStep[]) {
  // Gathered from the whole script before the branch changes, so that a step can take its answers
  // and data along from another branch.
  const known = script.branches.flatMap(one => one.steps);
  const answers = known.flatMap(step => step.answers);
  // Each id of the branch can be used once, since delete gives true just the first time. If 7 is
  // sent twice, the first step keeps 7 and the second gets a new id, as does a step with an id
  // from another branch.
  const freeIds = new Set(branch.steps.map(({ id }) => id));
  // The new list is assigned after all steps have passed. If one is refused, the branch keeps its
  // old steps, and only the id counter may have moved on.
  branch.steps = steps.map((sent): DraftStep => {
    // Compared by content, because the data has been to the client and back and is no longer the
    // same object.
    const data = sent.data ? known.find(step => isDeepStrictEqual(step.data, sent.data))?.data : undefined;
    if (sent.data && !data) throw refusal(400, 'A step carries data that the episode does not have.');
    const toAnswer = ({ id, text }: Partial<DraftAnswer>) => {
      const answer = among(answers, id, 'answer');
      // Where the answer leads and what is kept with it come from the script, and only the text
      // from the client. The copy keeps two steps with the same answer from sharing one object.
      return { ...structuredClone(answer), text: text ?? answer.text };
    };
    return {
      id: sent.id && freeIds.delete(sent.id) ? sent.id : takeId(script),
      ...editableFields(script, sent),
      characterPlacementSide: sent.characterPlacementSide ?? 'default',
      answers: sent.answers?.map(toAnswer) ?? [],
      data: structuredClone(data),
    };
  });
}

function change(script: Script, branch: DraftBranch, call: Call<SentBranch>) {
  const { gotoBranchId, locationId, steps } = call.body;
  // Undefined means that the field wasn't sent and stays, while null takes the goto away. A new
  // branch is already in the list here, so it may lead to itself.
  if (gotoBranchId !== undefined) branch.gotoBranchId = idAmong(script.branches, gotoBranchId, 'branch');
  if (locationId !== undefined) branch.locationId = idAmong(script.locations, locationId, 'location');
  if (steps) replaceSteps(script, branch, steps);
  return { branch: toDetails(script, branch, call.address) };
}

/** A branch of one Ending in the place of another; gives its id. */
function addEnding(script: Script, { title, locationId }: DraftBranch) {
  // Takes over the title of the deleted branch, which has left the list by then, so the name is
  // not in use twice.
  const branch: DraftBranch = { id: takeId(script), title, locationId, gotoBranchId: null, steps: [] };
  script.branches.push(branch);
  replaceSteps(script, branch, [{ stepTypeId: StepTypes.Ending, text: 'The End' }]);
  return branch.id;
}

/**
 * Serves both PATCH and PUT, so a PUT also leaves alone the fields that it doesn't send.
 */
const update = checked(branchRule, call => {
  const { script } = draftOfEpisode(call);
  return change(script, branchOf(script, call), call);
});

const list = ({ branches }: Script) => ({ branches: branches.map(toSummary) });
const read = (script: Script, call: Call) => ({
  branch: toDetails(script, branchOf(script, call), call.address),
});

/** The branches and steps of a draft. */
export const branches = {
  'GET /v1/preview/:episode/branches': call => list(draftOfPreview(call).script),
  'GET /v1/stories/:episode/branches': call => list(draftOfEpisode(call).script),
  'GET /v1/preview/:episode/branches/:branch': call => read(draftOfPreview(call).script, call),
  'GET /v1/stories/:episode/branches/:branch': call => read(draftOfEpisode(call).script, call),

  '/v1/stories/:episode/branches/': checked(branchRule, call => {
    const { script } = draftOfEpisode(call);
    if (script.branches.length >= MOST_BRANCHES) throw refusal(400, 'The episode has too many branches.');
    // Taken first because the title is made from it: id 57 gives "branch 57".
    const id = takeId(script);
    const branch = { id, title: `branch ${id}`, locationId: null, gotoBranchId: null, steps: [] };
    script.branches.push(branch);
    return change(script, branch, call);
  }),

  'PATCH /v1/stories/:episode/branches/:branch': update,
  'PUT /v1/stories/:episode/branches/:branch': update,

  'DELETE /v1/stories/:episode/branches/:branch': call => {
    const { script } = draftOfEpisode(call);
    const deleted = branchOf(script, call);
    // Told by its title and not by its position in the list.
    if (deleted.title === 'intro') throw refusal(400, 'The episode starts with this branch.');
    // Done before the forks are gathered, so that answers inside the deleted branch play no part
    // in what follows.
    script.branches = script.branches.filter(branch => branch !== deleted);
    const steps = script.branches.flatMap(branch => branch.steps);
    // Answers and the cases of a check both hold a gotoBranchId and are redirected alike.
    const forks = steps.flatMap(({ answers, data }) => [...answers, ...(data?.cases ?? [])]);
    // What led to the deleted branch now leads where that one went: with A to B to C, deleting B
    // gives A to C. If B led to itself, there is nowhere to go on, hence null.
    const next = deleted.gotoBranchId === deleted.id ? null : deleted.gotoBranchId;
    const leadsThere = (way: { gotoBranchId: number | null }) => way.gotoBranchId === deleted.id;
    // The editor can't point an answer anywhere, so one that led nowhere would keep the book from going live for good.
    const afterFork = next ?? (forks.some(leadsThere) ? addEnding(script, deleted) : null);
    // All forks that led there share the one goal, so at most one ending is added per deletion.
    for (const fork of forks.filter(leadsThere)) fork.gotoBranchId = afterFork;
    // A plain goto may become null, so it gets no ending.
    for (const branch of script.branches.filter(leadsThere)) branch.gotoBranchId = next;
    return { success: true };
  },

  'PUT /v1/stories/:episode/branches/:branch/steps/:step': checked(stepRule, call => {
    const { script } = draftOfEpisode(call);
    const step = among(branchOf(script, call).steps, call.params.step, 'step', 404);
    const fields = editableFields(script, call.body);
    // Refused if just one of the two is a choice, because this route can neither add nor remove
    // answers.
    if ((fields.stepTypeId === StepTypes.Choice) !== (step.stepTypeId === StepTypes.Choice))
      throw refusal(400, 'A choice stays a choice, and nothing else becomes one.');
    // Overwrites the checked fields only. The step keeps its id, its answers and its data.
    Object.assign(step, fields);
    // Changes the text of answers that this step already has. Unlike in replaceSteps, one that
    // isn't sent stays in place.
    for (const { id, text } of call.body.answers ?? []) {
      const answer = among(step.answers, id, 'answer');
      answer.text = text ?? answer.text;
    }
    return { step: toStep(script, step, call.address) };
  }),
} satisfies Handlers<CreationApi>;
