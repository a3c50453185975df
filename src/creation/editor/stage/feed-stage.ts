/*
 * Joins the editor's store to the renderer through MobX reactions that live as long as the scope.
 * Data runs from the store through `recordOf` and `toDraw` into bubble records, and the measured
 * bounds run back into `store.layout`, where the text fields find their places. The reactions fire
 * at once in the order they are set up, so the bubble is already drawn when the narrower ones for
 * its text and answers first run. Call it only when the renderer is ready.
 */
import { compareShallow, reaction } from 'mobx';
import type { EngineStep } from '../../../../contracts/engine/creation';
import type { CharacterProperties } from '../../../../contracts/story-content';
import { STORY_STATE } from '../../../config/enumerations';
import type { Scope } from '../../../core/scope';
import type { ExternalCallbacks } from '../../../package/contexts';
import { AnalyticsViewType, SIDE, UPDATE_TYPE } from '../../../renderer/enumerations';
import type { GameplayRenderer } from '../../../renderer/gameplay-renderer';
import type { TextBubbleDisplay } from '../../../renderer/records';
import type { EditorStore } from '../store/editor-store';
import { BranchDetailTypes, deepCopy } from '../store/model';
import {
  analyticsOf,
  avatarOf,
  type PreviewAnswer,
  RENDERER_STATES,
  sideOf,
  toPreviewAnswers,
  viewTypeOf,
} from './preview-records';

interface FeedOptions {
  isReadOnly: boolean;
  currentUserCharacterProps: CharacterProperties;
  callbacks?: ExternalCallbacks;
  /** The branch's place shows, or can't be had. */
  onPlaceShown(): void;
}

/** Gives an emptied bubble a line and a width, so that its text field stays. */
const ROOM_TO_TYPE = '\u00a0'.repeat(4);
const ANSWER_SETTINGS = { isHeartsDisabled: false, isTraitsHidden: true, isVisibleComments: false };

/** Keeps the stage in step with the store, and the store's bounds with the stage, until the scope ends. */
export function feedStage(
  scope: Scope,
  renderer: GameplayRenderer,
  store: EditorStore,
  options: FeedOptions,
) {
  const { isReadOnly, currentUserCharacterProps, callbacks, onPlaceShown } = options;
  // Measuring yields a result to compare by value: writing equal numbers as a new object would
  // wake whatever observes the layout, so the write is skipped when the serialised bounds match.
  function readBounds() {
    const bounds = renderer.getTextBubbleBounds();
    if (JSON.stringify(bounds) !== JSON.stringify(store.layout.bounds)) store.layout.set({ bounds });
  }
  // The inputs come as a new array on each run, so they are compared element by element; by
  // identity they would always count as changed. What `draw` itself reads isn't tracked: a value
  // that must cause a redraw has to be listed in `inputs`.
  const whenChanged = (inputs: () => unknown[], draw: () => void) =>
    scope.add(reaction(inputs, draw, { equals: compareShallow, fireImmediately: true }));

  // The app's callback gets a copy of the step, so it can't change the store through it. If it
  // returns null or undefined, the plain text is drawn; an empty string from it is kept.
  function toDraw(text: string | null) {
    const { currentStep: step, toRenderData } = store;
    if (!text) return isReadOnly ? '' : ROOM_TO_TYPE;
    return (
      (step &&
        callbacks?.onBeforeTextRender?.({ text, step: deepCopy(step), stepNum: toRenderData.stepNum })) ??
      text
    );
  }

  /** Who stands where; empty when nobody does. */
  let cast = '';
  // Clears both sides, so that a caller needn't know where the former character stood.
  function hideAvatars() {
    renderer.stopAvatarLoading();
    for (const side of [SIDE.LEFT, SIDE.RIGHT]) void renderer.hideAvatar(side, true);
  }

  // Returns undefined when there is nothing to draw in a bubble: no step, a step type that
  // `RENDERER_STATES` doesn't list, or another kind of branch. The callers then hide the bubble or
  // prepare none.
  function recordOf(step?: EngineStep): TextBubbleDisplay<PreviewAnswer> | undefined {
    const { branchType } = store.toRenderData;
    if (!step) return undefined;
    // While editing, the text is still handed over but marked as not visible, because the fields
    // over the stage show the letters.
    const look = {
      text: toDraw(step.text),
      isRawText: !isReadOnly,
      isAnimated: false,
      isVisibleText: isReadOnly,
    };
    if (branchType === BranchDetailTypes.CHOICE) {
      return {
        ...look,
        type: STORY_STATE.Choice,
        answers:
          step.answers &&
          toPreviewAnswers(store, step.answers).map(answer => ({ ...answer, text: toDraw(answer.text) })),
        // The branch number travels as a string inside `goto` and becomes a number again here.
        // Taps do nothing while editing or while the store is loading, so a second tap can't start
        // another move.
        answerCallback: ({ goto }) =>
          isReadOnly && !store.isLoading && store.goAheadWithStory(Number(goto.branch)),
        commentsNum: 0,
        commentsClickCallback() {},
      };
    }
    const type = RENDERER_STATES[step.stepTypeId];
    const hasText = branchType === BranchDetailTypes.STORY || branchType === BranchDetailTypes.ENDING;
    return hasText && type
      ? { ...look, type, side: sideOf(step), characterName: step.character?.name }
      : undefined;
  }

  /** Has the branch's next bubble laid out ahead, unless the app wants to see each text first. */
  function prepareNextStep() {
    if (callbacks?.onBeforeTextRender) return;
    // `stepNum` counts from 1 and the index from 0, so the index equal to `stepNum` is the
    // following step: on step 1 it finds index 1, the second step. On the last step nothing is
    // found and an empty list is prepared.
    const next = store.branchDetailsData?.steps.find((_, index) => index === store.toRenderData.stepNum);
    const record = recordOf(next);
    renderer.prepareTextBubbles(record ? [{ ...record, answerCallback: undefined }] : []);
  }

  function showAnswers(answers?: PreviewAnswer[]) {
    const updateType = UPDATE_TYPE.ANSWER_DATA;
    void renderer.updateTextBubble({
      type: STORY_STATE.Choice,
      updateType,
      answers,
      settings: ANSWER_SETTINGS,
    });
    // Hidden before the checks below, so that an early return leaves no numbers of a former step
    // on the buttons.
    renderer.hideChoiceButtonsAnalytics();
    const analytics = analyticsOf(store);
    if (viewTypeOf(store) === AnalyticsViewType.HIDE || !analytics?.answers?.length) return;
    renderer.updateChoiceButtonsAnalyticsViewType(viewTypeOf(store));
    renderer.updateChoiceButtonsAnalytics(analytics);
  }

  // The third input makes this run again when the branch arrives. Without it, a branch that has no
  // background would never report its place as shown, since neither id would change.
  whenChanged(
    () => [store.toRenderData.backgroundId, store.toRenderData.locationId, !store.branchDetailsData],
    () => {
      const address = store.getBackgroundById(store.toRenderData.backgroundId)?.imageUrl;
      // With an image, the place counts as shown only once the renderer has set it. Without one,
      // it counts at once, but not before the branch is loaded.
      if (address) void renderer.setBackgroundImage(address).then(onPlaceShown);
      else if (store.branchDetailsData) onPlaceShown();
    },
  );

  whenChanged(
    () => {
      const step = store.currentStep;
      // A step edited in place stays the same object, so the fields that decide the avatar are
      // listed beside it.
      return [store.toRenderData, step, step?.stepTypeId, step?.characterId, step?.expression?.value];
    },
    () => {
      const step = store.currentStep;
      const avatar = step && avatarOf(step, currentUserCharacterProps);
      const former = cast;
      // Character and side together make the key: a character that changes sides counts as a new
      // cast, and its old side is emptied.
      cast = avatar ? `${step.characterId} ${sideOf(step)}` : '';
      // The same character keeps its former expression until the new one is drawn.
      if (!avatar || cast !== former) hideAvatars();
      if (!avatar) return;
      void renderer.updateAvatar(avatar, sideOf(step), true);
      void renderer.showAvatar(sideOf(step), true);
    },
  );

  // The full redraw. The keyboard's offset is listed although the drawing doesn't use it, because
  // a shifted stage needs its bounds measured again.
  whenChanged(
    () => [
      store.layout.keyboardOffset,
      store.toRenderData,
      store.branchDetailsData,
      store.currentStep,
      store.currentStepTypeId,
      store.currentCharacter,
      store.displayAnalytics,
      store.choiceCosts,
    ],
    () => {
      if (!store.branchDetailsData) return;
      const record = recordOf(store.currentStep);
      // Old bounds would leave a text field standing over a bubble that is gone, so they are
      // cleared along with it.
      if (!record) {
        void renderer.hideTextBubble();
        return store.layout.clearBounds();
      }
      void renderer.displayTextBubble(record);
      if (record.type === STORY_STATE.Choice) showAnswers(record.answers);
      // Measured after the bubble and its answers are handed to the renderer, and before the next
      // step is laid out.
      readBounds();
      prepareNextStep();
    },
  );

  // Swaps the text within the standing bubble instead of drawing it anew. The bounds follow, since
  // a longer text may need a larger bubble.
  whenChanged(
    () => [store.toRenderData.bubbleText],
    () => {
      void renderer.updateTextBubbleTextOnly(toDraw(store.toRenderData.bubbleText));
      readBounds();
    },
  );

  whenChanged(
    () => [store.toRenderData.answers, store.updatesCount],
    () => {
      const { currentStep: step, toRenderData, branchDetailsData } = store;
      if (toRenderData.branchType !== BranchDetailTypes.CHOICE || !step) return;
      if (!step.answers)
        return console.error(
          '[CT] A choice has no answers.',
          deepCopy(branchDetailsData),
          toRenderData.stepNum,
        );
      // The texts come from the step; the answers in `toRenderData` and the update count only tell
      // when to draw.
      void renderer.updateChoiceButtonsTextOnly(step.answers.map(({ text }) => toDraw(text)));
      readBounds();
    },
  );

  whenChanged(
    () => [store.episodeData, store.currentStep, store.branchDetailsData, store.displayAnalytics],
    () => {
      // Hidden first, because a step without analytics draws nothing that would replace the former
      // figures.
      renderer.hideDropoffAnalytics();
      const analytics = analyticsOf(store);
      if (analytics) renderer.displayDropoffAnalytics(analytics, viewTypeOf(store));
    },
  );

  // A bubble measured in the fallback typeface has another size.
  scope.listen(document.fonts, 'loadingdone', readBounds);
  // A keyboard that makes the page lower moves the bubble.
  const resizes = new ResizeObserver(readBounds);
  scope.add(() => resizes.disconnect());
  // An observer also reports once when it begins to observe, so the bounds are read again shortly
  // after the setup.
  if (renderer.domLayer) resizes.observe(renderer.domLayer);
}
