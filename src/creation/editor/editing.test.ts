/*
 * Runs the editor's store, saving, loading and step operations against services started in memory,
 * without rendering anything. open clones the template for a player and hands out a store with
 * helpers, while reopen puts a second store on the same episode, to act as another window or as
 * the app started again. Tests change a store, or write through the engine behind its back, then
 * save and compare storedSteps with the texts noted before. The servers and the popup mock are
 * shared by the whole file, so each test that needs an episode opens its own copy.
 */
import { when } from 'mobx';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { StepTypes } from '../../../contracts/engine/creation';
import { TEMPLATE_TERMS } from '../../../services/engine/authoring/documents';
import { CHOICE_COSTS } from '../../../services/game-server/answer-prices';
import { type RunningServices, startServices } from '../../../services/plumbing/start';
import { sampleLibrary } from '../../../services/sample-library';
import { wirePlayer } from '../../../services/testing/wire-player';
import { ServerError } from '../../net/server-error';
import { CreationToolsEngineService } from '../../package/engine/creation-tools-engine-service';
import { UnsentText } from '../../storage/unsent-text';
import { catchUp, followHistory } from './load-branch';
import { loadEpisode } from './load-episode';
import { getStepsDataToCreateNewSteps, saveChanges } from './save-changes';
import { sideOf, toPreviewAnswers } from './stage/preview-records';
import { deleteStep, insertStep } from './step-operations';
import { EditorStore } from './store/editor-store';
import { keepUnsentTexts, resumeUnsentTexts } from './unsent-texts';

let servers: RunningServices;
beforeAll(async () => {
  servers = await startServices({ state: 'memory' });
  // Several tests provoke failures on purpose, so error logging is silenced for the whole file.
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterAll(() => servers.stop());

/**
 * Its recorded calls can carry over from one test to the next. A test that expects no call has to
 * clear it first, and one that expects a call looks at the last one.
 */
const popup = vi.fn();

/** The editor's store on an episode, without a page. */
async function openEpisode(engine: CreationToolsEngineService, episodeUuid: string) {
  const store = new EditorStore();
  followHistory(store, popup, engine);
  const options = {
    episodeUuid,
    assetsUrl: '',
    assetsEnvironment: '',
    loadChoiceCosts: async () => CHOICE_COSTS,
    logAnalyticsEvent() {},
  };
  // The order matters: the episode must be there before a kept text can be put back into it, and
  // the old text is read before keepUnsentTexts starts to record for this store.
  await loadEpisode(store, engine, options, { isStale: false });
  const conflict = await resumeUnsentTexts(store);
  const close = keepUnsentTexts(store);
  await when(() => !store.isLoading);
  return { store, engine, conflict, close };
}

/** A new copy of the template. */
async function open() {
  const player = await wirePlayer(servers, 'writer');
  async function ask(key: string, body: object, { params = {} as Record<string, string> }) {
    // Only the first slash of the key gets the engine prefix, and each :name is filled from
    // params. A key like 'GET /books/:id' with id 5 would become 'GET /engine/books/5'.
    const answer = await player.ask(
      key.replace('/', '/engine/').replace(/:(\w+)/g, (_, name) => params[name]!),
      body,
    );
    // Refusals have to arrive as exceptions, since the tests below expect a ServerError with
    // status 404 to reach the popup.
    if (answer.status >= 300) throw ServerError.of(answer);
    return answer.body;
  }
  const newEngine = () => new CreationToolsEngineService({ ask, ensureAuthorized() {} } as never);
  const engine = newEngine();
  // The template chosen below is one with promptRequireLegal set, so its terms are accepted before
  // it is cloned.
  await engine.acceptDocuments([TEMPLATE_TERMS.uuid]);
  const book = await engine.cloneBook(
    sampleLibrary().find(({ record }) => record.promptRequireLegal)!.record.id,
  );
  const episodeUuid = (await engine.loadBookEpisodes(book.id))[0]!.internal_uuid;
  const { store, close } = await openEpisode(engine, episodeUuid);
  const settled = () => when(() => !store.isLoading);
  return {
    store,
    engine,
    settled,
    close,
    // Uses the same player and episode but a fresh engine object, so spies put on the first engine
    // do not touch the second store.
    reopen: () => openEpisode(newEngine(), episodeUuid),
    save: () => saveChanges(store, engine, popup),
    // Waits after each move, because a move past the last step of a branch has to load the next
    // one. The story starts at its first step, so goAhead(2) stands on the third, which is index 2
    // in storedSteps.
    async goAhead(steps: number) {
      for (let step = 0; step < steps; step++) {
        store.goAheadWithStory();
        await settled();
      }
    },
    /** What the engine has, from the start up to the choice. */
    async storedSteps() {
      const steps = [];
      // Follows gotoBranchId from the intro until a branch has none. It asks the engine and not
      // the store, so edits that are still pending do not show up here.
      for (let id: number | null = store.getIntroBranchId(); id; ) {
        const branch = await engine.loadBranchData(store.episodeId, id);
        steps.push(...branch.steps);
        id = branch.gotoBranchId;
      }
      return steps;
    },
  };
}

const SPLIT = [
  'createBookLocation',
  'createBranch',
  'updateBranchFully',
  'updateBranch',
  'loadBranchesData',
] as const;

// Five requests with two fates each give ten cases. In the first fate the request never reaches
// the server; in the second the server carries it out, but the editor sees an error all the same.
it.each(SPLIT.flatMap(request => [[request, 'fails'] as const, [request, 'loses its answer'] as const]))(
  'a split whose %s %s once loses and doubles no step',
  async (request, fate) => {
    const { store, engine, save, goAhead, storedSteps } = await open();
    const texts = (await storedSteps()).map(({ text }) => text);
    const [first] = await storedSteps();
    await goAhead(2);
    // Goes past the store, which still holds the old text of this step. The split must not write
    // that old text back.
    await engine.saveStep(store.episodeId, store.currentBranchId, first!.id, {
      ...first!,
      text: 'Elsewhere',
    });
    store.updateTextBubbleText('Moved');
    store.updateBackground(1);
    // Bound before the spy takes the method's place, so send still reaches the real request.
    const send = engine[request].bind(engine) as (...sent: unknown[]) => Promise<never>;
    vi.spyOn(engine, request).mockImplementationOnce(async (...sent: unknown[]) => {
      if (fate !== 'fails') await send(...sent);
      throw new ServerError(500);
    });
    // The first save may get over the failure by itself. If it reports false, repeating it has to
    // finish the split without making the moved steps twice.
    if (!(await save())) expect(await save()).toBe(true);
    expect((await storedSteps()).map(({ text }) => text)).toEqual(
      texts.with(0, 'Elsewhere').with(2, 'Moved'),
    );
    // The third step of the old branch has become the first of a new one, because a branch has one
    // place for all its steps.
    expect(store.toRenderData).toMatchObject({ stepNum: 1, bubbleText: 'Moved', backgroundId: 1 });
    expect(store.isCurrentBranchChanged).toBe(false);
  },
);

it.each(['rewritten', 'deleted'])(
  'a split whose last answer was lost goes on with what another window has %s in the new branch',
  async change => {
    const { store, engine, save, goAhead, storedSteps } = await open();
    await goAhead(2);
    store.updateBackground(1);
    const send = engine.updateBranch.bind(engine);
    vi.spyOn(engine, 'updateBranch').mockImplementationOnce(async (...sent) => {
      await send(...sent);
      throw new ServerError(500);
    });
    expect(await save()).toBe(false);
    // The store still stands in the old branch, but on the server that branch already leads to the
    // new one, since only the answer was lost.
    const { gotoBranchId } = await engine.loadBranchData(store.episodeId, store.currentBranchId);
    const { steps } = await engine.loadBranchData(store.episodeId, gotoBranchId!);
    const isDeleted = change === 'deleted';
    // Deleting removes the first step of the new branch, the very one that the store is moving, so
    // the second save must give false. Rewriting touches the step after it, which leaves the move
    // possible.
    const changed = isDeleted ? steps.slice(1) : steps.with(1, { ...steps[1]!, text: 'Written on' });
    await engine.updateBranch(store.episodeId, gotoBranchId!, { steps: changed });
    expect(await save()).toBe(!isDeleted);
    const known = (all: typeof steps) => all.map(({ id, text, stepTypeId }) => [id, text, stepTypeId]);
    // The old branch keeps its first two steps, so the new branch starts at index 2. Equal ids
    // show that the repeated save went on with the existing steps and did not create others.
    expect(known((await storedSteps()).slice(2, 2 + changed.length))).toEqual(known(changed));
  },
);

it('writes an answer together with a new place, and keeps what is typed meanwhile pending', async () => {
  const { store, engine, save, goAhead, storedSteps } = await open();
  await goAhead(12);
  store.updateChoiceText('Mine', 1);
  store.updateBackground(1);
  const saveStep = engine.saveStep.bind(engine);
  // The request has its contents by now, so this text is not part of it. A save that marked
  // everything as stored when the answer came would lose it.
  vi.spyOn(engine, 'saveStep').mockImplementationOnce((...request) => {
    store.updateTextBubbleText('Typed meanwhile');
    return saveStep(...request);
  });
  expect(await save()).toBe(true);
  expect((await storedSteps()).at(-1)?.answers[1]?.text).toBe('Mine');
  expect(store.isCurrentBranchChanged).toBe(true);
});

it('saves no emptied text, and holds nothing back for an answer that came empty', async () => {
  const { store, engine, save, goAhead, storedSteps, settled } = await open();
  await goAhead(12);
  // A lone space counts as empty, so the save is refused until the answer has a text again.
  store.updateChoiceText(' ', 1);
  expect(await save()).toBe(false);
  store.updateChoiceText('Mine', 1);
  expect(await save()).toBe(true);

  const [step, branch] = [(await storedSteps()).at(-1)!, store.currentBranchId];
  const answers = step.answers.map(answer => ({ ...answer, text: '' }));
  await engine.saveStep(store.episodeId, branch, step.id, { ...step, answers });
  // The empty answers were written past the store, so the cached preview has to go before the
  // reload can show them.
  engine.removePreviewCachedData(branch);
  store.reloadCurrentPlace();
  await settled();
  expect(store.toRenderData.answers[1]?.text).toBe('');
  // Some other change is needed to have something to save. It goes through although the answers
  // are empty, because they came that way; the text emptied by hand below is refused.
  store.updateCharacter(store.loadedCharacters.find(({ id }) => id !== step.characterId)!);
  expect(await save()).toBe(true);
  store.updateTextBubbleText('');
  expect(await save()).toBe(false);
});

it('stays where somebody types while the next branch is loading', async () => {
  const { store, goAhead } = await open();
  while (store.toRenderData.stepNum < store.branchDetailsData!.steps.length) await goAhead(1);
  const place = store.getCurrentHistoryObject();
  // Not awaited yet: goAhead calls the store at once and then waits, so the typing below falls
  // into the loading of the next branch. The same history object afterwards proves that the store
  // did not move.
  const ahead = goAhead(1);
  store.updateTextBubbleText('Typed meanwhile');
  await ahead;
  expect(store.getCurrentHistoryObject()).toBe(place);
  expect(store.toRenderData.bubbleText).toBe('Typed meanwhile');
  store.restoreDefaultBranchData();
  await goAhead(1);
  expect(store.toRenderData.stepNum).toBe(1);
});

it('inserts a step into what another window has written, and keeps what is typed meanwhile', async () => {
  const { store, engine, goAhead, storedSteps } = await open();
  await goAhead(1);
  const [first, second, ...others] = await storedSteps();
  await engine.saveStep(store.episodeId, store.currentBranchId, first!.id, { ...first!, text: 'Elsewhere' });
  // The insertion is still under way when the next line types. The server therefore gets the
  // second step twice with its old text, while the typed text stays pending on the copy, which is
  // step 3.
  const inserted = insertStep(store, engine, popup);
  store.updateTextBubbleText('Typed meanwhile');
  await inserted;
  const texts = ['Elsewhere', second!.text, second!.text, ...others.map(({ text }) => text)];
  expect((await storedSteps()).map(({ text }) => text)).toEqual(texts);
  expect(store.toRenderData).toMatchObject({ stepNum: 3, bubbleText: 'Typed meanwhile' });
  expect(store.isCurrentBranchChanged).toBe(true);
});

it('keeps what another window has moved when a step changes its place', async () => {
  const { store, engine, save, goAhead, reopen, storedSteps } = await open();
  const texts = (await storedSteps()).map(({ text }) => text);
  const { store: other } = await reopen();
  await goAhead(2);
  // Both stores have loaded the same branch. This one splits it at its sixth step, and then the
  // first store splits it at the third from what it knew before; no text may vanish, double or
  // change its order.
  for (let step = 0; step < 5; step++) {
    other.goAheadWithStory();
    await when(() => !other.isLoading);
  }
  other.updateBackground(2);
  expect(await saveChanges(other, engine, popup)).toBe(true);
  store.updateBackground(1);
  expect(await save()).toBe(true);
  expect((await storedSteps()).map(({ text }) => text)).toEqual(texts);
});

it.each<[string, (store: EditorStore) => void]>([
  ['place', store => store.updateBackground(1)],
  [
    'character',
    store => {
      // Choosing the character that is already there would leave nothing to save, so another one
      // is looked up.
      const present = store.currentStep?.characterId;
      store.updateStepType(StepTypes.Dialogue);
      store.updateCharacter(store.loadedCharacters.find(({ id }) => id !== present)!);
    },
  ],
])('keeps the text that another window has written when its step gets another %s', async (_, change) => {
  const { store, engine, save, goAhead, storedSteps } = await open();
  await goAhead(2);
  const { id } = store.currentStep!;
  const step = (await storedSteps()).find(one => one.id === id)!;
  // Neither change touches the text, so the save has to keep what the server holds, and the store
  // has to show it afterwards without counting it as a change.
  await engine.saveStep(store.episodeId, store.currentBranchId, id, { ...step, text: 'Elsewhere' });
  change(store);
  expect(await save()).toBe(true);
  expect((await storedSteps())[2]?.text).toBe('Elsewhere');
  expect(store.toRenderData.bubbleText).toBe('Elsewhere');
  expect(store.isCurrentBranchChanged).toBe(false);
});

it('keeps an answer that another window has written when its question gets another place', async () => {
  const { store, engine, goAhead, reopen, storedSteps } = await open();
  await goAhead(12);
  const { currentBranchId: branch, currentStep: choice } = store;
  const line = { stepTypeId: StepTypes.Narrator, text: 'Before it', characterId: null };
  const { title, gotoBranchId, locationId } = store.branchDetailsData!;
  // With a line before it the question no longer opens its branch, so a new place has to split it
  // off into another branch.
  const steps = [line, ...getStepsDataToCreateNewSteps([choice!])];
  await engine.updateBranchFully(store.episodeId, branch, {
    title,
    gotoBranchId,
    locationId,
    steps,
  } as never);
  const { store: other } = await reopen();
  for (let step = 0; step < 13; step++) {
    other.goAheadWithStory();
    await when(() => !other.isLoading);
  }
  const { id, answers, ...question } = other.currentStep!;
  // The first answer is written from elsewhere and the second one is typed in the store. The moved
  // question must carry both, though the store knows only the old first answer.
  const newer = [{ id: answers[0]!.id, text: 'Elsewhere' }];
  await engine.saveStep(store.episodeId, branch, id, { ...question, answers: newer as never });
  other.updateChoiceText('Mine', 1);
  other.updateBackground(1);
  expect(await saveChanges(other, engine, popup)).toBe(true);
  const texts = (await storedSteps()).at(-1)!.answers.map(({ text }) => text);
  expect(texts.slice(0, 2)).toEqual(['Elsewhere', 'Mine']);
});

it.each([
  ['copies', insertStep],
  ['deletes', deleteStep],
])('%s no step that another window has deleted, and says so', async (_, act) => {
  const { store, engine, goAhead, storedSteps } = await open();
  await goAhead(2);
  const steps = store.branchDetailsData!.steps.filter(({ id }) => id !== store.currentStep!.id);
  await engine.updateBranch(store.episodeId, store.currentBranchId, { steps });
  const texts = (await storedSteps()).map(({ text }) => text);
  await act(store, engine, popup);
  expect((await storedSteps()).map(({ text }) => text)).toEqual(texts);
  expect(popup).toHaveBeenLastCalledWith(true, new ServerError(404));
});

it('deletes no other step, and goes on, when the answer to a deletion was lost', async () => {
  const { store, engine, goAhead, storedSteps } = await open();
  await goAhead(2);
  const texts = (await storedSteps()).map(({ text }) => text);
  const send = engine.updateBranch.bind(engine);
  vi.spyOn(engine, 'updateBranch').mockImplementationOnce(async (...sent) => {
    await send(...sent);
    throw new ServerError(500);
  });
  // The first call deletes the third step but sees an error; the second finds it gone already.
  // Just one text may be missing, and the store ends on the step before it, at index 1.
  for (const _ of ['lost', 'repeated']) await deleteStep(store, engine, popup);
  expect((await storedSteps()).map(({ text }) => text)).toEqual(texts.toSpliced(2, 1));
  expect(store.toRenderData.bubbleText).toBe(texts[1]);
});

it('catches up with another window, and leaves a step that is gone until it is changed', async () => {
  const { store, engine, settled, goAhead, reopen } = await open();
  const { store: other } = await reopen();
  await goAhead(9);
  other.goAheadWithStory();
  await when(() => !other.isLoading);
  other.updateBackground(2);
  expect(await saveChanges(other, engine, popup)).toBe(true);
  await catchUp(store, engine);
  await settled();
  const [shown, branch] = [store.currentStep!, store.currentBranchId];
  // The other window has split the intro after its first step, so the history entry for the intro
  // must stand at step 1, the only one left there.
  const places = store.navHistoryStack.map(({ branchId, stepNum }) => [branchId, stepNum]);
  expect(places).toEqual([
    [store.getIntroBranchId(), 1],
    [branch, 1],
  ]);
  // Takes away the step on show. Catching up must leave that same object in place, so that the
  // screen does not jump while nobody has changed anything.
  const steps = store.branchDetailsData!.steps.slice(1);
  await engine.updateBranch(store.episodeId, branch, { steps });
  await catchUp(store, engine);
  expect(store.currentStep).toBe(shown);
});

it('goes on from a deleted step through what another window has deleted and moved', async () => {
  const { store, engine, settled, goAhead, reopen, storedSteps } = await open();
  const { store: other, engine: otherEngine } = await reopen();
  const texts = (await storedSteps()).map(({ text }) => text);
  await goAhead(4);
  // After each deletion of the first step the store shows the following one, so indexes 0 to 2 go.
  // Two moves lead from index 3 to 5, where the new place splits the branch: 3 and 4 stay, 5 opens
  // the new one.
  for (let step = 0; step < 3; step++) await deleteStep(other, otherEngine, popup);
  for (let step = 0; step < 2; step++) {
    other.goAheadWithStory();
    await when(() => !other.isLoading);
  }
  other.updateBackground(2);
  expect(await saveChanges(other, otherEngine, popup)).toBe(true);
  // The first store stands on index 4. With that step deleted, the one before it is index 3, and
  // the next move has to cross into the branch that starts with index 5.
  await deleteStep(store, engine, popup);
  await settled();
  expect(store.toRenderData.bubbleText).toBe(texts[3]);
  await goAhead(1);
  expect(store.toRenderData.bubbleText).toBe(texts[5]);
});

it('goes back to the branch before when the last step that another window has left is deleted', async () => {
  const { store, engine, settled, goAhead, storedSteps } = await open();
  const texts = (await storedSteps()).map(({ text }) => text);
  await goAhead(10);
  // The intro has nine steps, so index 10 is the second step of the next branch. Once it is the
  // only one left, deleting it empties the branch, and the way back ends on index 8, the last of
  // the intro.
  await engine.updateBranch(store.episodeId, store.currentBranchId, { steps: [store.currentStep!] });
  popup.mockClear();
  await deleteStep(store, engine, popup);
  await settled();
  expect(store.toRenderData.bubbleText).toBe(texts[8]);
  expect(popup).not.toHaveBeenCalled();
});

it('leads into a branch that another window has made, and past one that it has deleted', async () => {
  const { store, engine, save, goAhead, reopen, storedSteps } = await open();
  const texts = (await storedSteps()).map(({ text }) => text);
  const { store: other } = await reopen();
  const made: number[] = [];
  // The first round splits at index 10 and the second at index 11, so the branch in made[0] holds
  // just one step and leads to made[1].
  for (const [steps, background] of [
    [10, 2],
    [1, 1],
  ] as const) {
    await goAhead(steps);
    store.updateBackground(background);
    expect(await save()).toBe(true);
    made.push(store.currentBranchId);
  }
  for (let step = 0; step < 9; step++) {
    other.goAheadWithStory();
    await when(() => !other.isLoading);
  }
  // The other store stands on index 9, whose branch led on to index 11 before the splits. With
  // made[0] deleted, it has to find made[1] as its next branch.
  await engine.deleteBranch(store.episodeId, made[0]!);
  other.goAheadWithStory();
  await vi.waitFor(() => expect(other.branchDetailsData?.gotoBranchId).toBe(made[1]));
  other.goAheadWithStory();
  await vi.waitFor(() => expect(other.toRenderData.bubbleText).toBe(texts[11]));
  // The way back leads past it as well.
  await engine.updateBranch(store.episodeId, made[1]!, { steps: [store.currentStep!] });
  await deleteStep(store, engine, popup);
  await vi.waitFor(() => expect(store.toRenderData.bubbleText).toBe(texts[9]));
});

it('offers an unconfirmed text again at its step, until it is cancelled', async () => {
  const { store, close, reopen, goAhead } = await open();
  await goAhead(12);
  store.updateChoiceText('Unconfirmed', 1);
  close();
  // As earlier versions of the app have left it on devices.
  const kept = new UnsentText(`episode/${store.episodeUuid}`);
  // JSON.stringify drops a key whose value is undefined, so the record is written back without
  // chosen.
  kept.keep(JSON.stringify({ ...JSON.parse(kept.read()), chosen: undefined }));
  const again = await reopen();
  expect(again.conflict).toBeUndefined();
  expect(again.store.isCurrentBranchChanged).toBe(true);
  expect(again.store.toRenderData.answers[1]?.text).toBe('Unconfirmed');
  again.store.restoreDefaultBranchData();
  again.close();
  expect((await reopen()).store.branchData?.title).toBe('intro');
});

it('keeps an unconfirmed text whose branch fails to load', async () => {
  const { store, engine, close, reopen, goAhead } = await open();
  while (store.currentBranchId === store.getIntroBranchId()) await goAhead(1);
  store.updateTextBubbleText('Unconfirmed');
  close();
  // reopen builds its own engine, so the spy has to sit on the prototype. Only the branch with the
  // text fails; the others go to the real method, with this passed on.
  const { loadPreviewBranchData: load } = CreationToolsEngineService.prototype;
  const loading = vi.spyOn(CreationToolsEngineService.prototype, 'loadPreviewBranchData');
  loading.mockImplementation(function (this: typeof engine, episode, branch) {
    return branch === store.currentBranchId
      ? Promise.reject(new ServerError(500))
      : load.call(this, episode, branch);
  });
  // A start that fails must not use up the kept text, as the next one still has to offer it.
  await expect(reopen()).rejects.toThrow();
  loading.mockRestore();
  expect((await reopen()).store.toRenderData.bubbleText).toBe('Unconfirmed');
});

it('offers what was chosen along with an unconfirmed text again', async () => {
  const { store, close, reopen, goAhead } = await open();
  await goAhead(1);
  const step = store.currentStep!;
  // Picks a type that differs from the present one, as otherwise this line would change nothing.
  store.updateStepType(step.stepTypeId === StepTypes.Thinking ? StepTypes.Dialogue : StepTypes.Thinking);
  store.updateCharacter(store.loadedCharacters.find(({ id }) => id !== step.characterId)!);
  store.updateExpression({ id: 2, value: 'happy', title: 'Happy' });
  store.updateBackground(1);
  store.updateTextBubbleText('Unconfirmed');
  close();
  const again = (await reopen()).store;
  expect(again.currentStep).toEqual(store.currentStep);
  expect(again.toRenderData.backgroundId).toBe(1);
});

it.each(['changed', 'deleted', 'confirmed'])(
  'an unconfirmed text whose step was %s on another phone',
  async fate => {
    const { store, engine, close, reopen, goAhead } = await open();
    await goAhead(1);
    const [shown, branch] = [store.currentStep!, store.currentBranchId];
    store.updateTextBubbleText('Mine');
    close();
    // In the confirmed case the server already has the very text that was kept, so nothing is left
    // to offer and no conflict is reported.
    const text = fate === 'changed' ? 'Theirs' : 'Mine';
    if (fate === 'deleted') {
      const steps = store.branchDetailsData!.steps.filter(({ id }) => id !== shown.id);
      await engine.updateBranch(store.episodeId, branch, { steps });
    } else await engine.saveStep(store.episodeId, branch, shown.id, { ...shown, text });
    const { conflict, store: again } = await reopen();
    // A deleted step has no other text to show, so its conflict has no theirs, and nothing stays
    // pending because there is no step to write to.
    expect([conflict, again.isCurrentBranchChanged]).toEqual(
      {
        changed: [{ mine: 'Mine', theirs: 'Theirs' }, true],
        deleted: [{ mine: 'Mine' }, false],
        confirmed: [undefined, false],
      }[fate],
    );
  },
);

it('shows the following step after the first one is deleted', async () => {
  const { store, engine, settled } = await open();
  await deleteStep(store, engine, popup);
  await settled();
  expect(store.toRenderData.bubbleText).toMatch(/^I was only passing/);
  // The count is one less than the nine steps that the intro starts with.
  expect(store.branchData?.steps_count).toBe(8);
});

it.each<[string, (store: EditorStore) => void]>([
  ['a text', store => store.updateTextBubbleText('')],
  ['a type', store => store.updateStepType(2)],
  ['a character', store => store.updateCharacter(store.loadedCharacters[0]!)],
  ['an expression', store => store.updateExpression({ id: 1, value: 'neutral', title: '' })],
  ['a place', store => store.updateBackground(1)],
])('%s counts as a change until it is reset', async (_, change) => {
  const { store, goAhead } = await open();
  await goAhead(1);
  change(store);
  expect(store.isCurrentBranchChanged).toBe(true);
  store.restoreDefaultBranchData();
  expect(store.isCurrentBranchChanged).toBe(false);
});

// The border is gold for a paid answer or one with the bonus, whatever its level. A romantic
// answer costs 8 at level 1 but 18 with the bonus, while an active one stays at 12 either way.
it.each([
  ['paid', false, undefined, 12, true],
  ['active', false, undefined, 12, false],
  ['romantic', false, 1, 8, false],
  ['romantic', true, undefined, 18, true],
  ['active', true, 1, 12, true],
  ['passive', false, 1, 0, false],
])(
  'the preview prices a %s answer (bonus %s, level %s) at %i, as readers pay it',
  (value, hasBonus, level, cost, gold_border) => {
    const store = new EditorStore();
    store.set({
      answerTypes: [{ id: 7, value }],
      answerModifiersTypes: [{ id: 1, value: 'bonus_content' }],
      choiceCosts: CHOICE_COSTS,
    });
    // The answer names its type and modifier by id, and the preview has to look up their values in
    // the store: 7 is the type under test, 1 the bonus.
    const modifiers = hasBonus ? [{ answerModifierTypeId: 1 }] : [];
    const answer = {
      id: 1,
      text: '',
      answerTypeId: 7,
      modifiers,
      data: level ? [{ key: 'level', value: level }] : [],
      gotoBranchId: 3,
    };
    expect(toPreviewAnswers(store, [answer])).toMatchObject([{ cost, gold_border, goto: { branch: '3' } }]);
  },
);

// A placement of the step wins over the character's own side, and a default placement falls back
// to it. If both are default, the player stands on the right.
it.each([
  [true, 'default', 'default', 'right'],
  [true, 'left', 'default', 'left'],
  [false, 'left', 'right', 'right'],
])(
  'a character (player %s, side %s, placed %s) stands %s',
  (isPlayer, side, characterPlacementSide, expected) => {
    expect(sideOf({ character: { isPlayer, side }, characterPlacementSide } as never)).toBe(expected);
  },
);
