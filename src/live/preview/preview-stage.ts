/*
 * Draws the steps of a live story on the app's shared `GameplayRenderer`, for someone who looks on
 * and can't tap. The constructor claims the renderer with an element of its own, `draw` puts one
 * step on it, and `showVotes` marks the outcome on the answers that `draw` laid out. Within a step
 * the character and the background come first, then the text bubble, then the answers inside it.
 * The calls go through the `renderer` field, which `destroy` empties, so a `draw` that is still
 * waiting then runs on without reaching the stage.
 */
import { getBackground } from '../../catalog/episode-files';
import { DISABLE_HEARTS, HIDE_TRAITS } from '../../config/flags';
import { El } from '../../core/elements';
import { GameplayRenderer, SIDE, STORY_STATE, UPDATE_TYPE, type VotesData } from '../../renderer';
import { isHidden } from '../../story/episode-play';
import { loadTypefaces } from '../../story/opening/open-stage';
import { stageOptions } from '../../story/stage/stage-options';
import type { LiveStreamsPreviewStoryController, StepDetails } from './live-streams-preview-story-controller';

const { Choice, Reaction, Narrator, Text } = STORY_STATE;

/** One use of the app's stage by a preview. After `destroy` nothing that it began touches the stage again. */
export class PreviewStage {
  private readonly el = El('div', { className: 'live-streams-preview-stage', inert: true });
  private renderer: GameplayRenderer | undefined = GameplayRenderer.getInstance();
  /**
   * The address, not the key, of the last background that was set in full. It spares a repeat and,
   * once present, rules out the opening background.
   */
  private lastBackgroundImage: string | undefined;

  constructor(
    container: HTMLElement,
    private readonly story: LiveStreamsPreviewStoryController,
  ) {
    container.prepend(this.el);
    loadTypefaces();
    const options = stageOptions(this.el, story.episodeInfo, true);
    // Above the footer a short phone is too low for a scene's 9:16: the canvas is cropped in place of framed.
    const height = Math.max(options.height, Math.ceil((options.width * 16) / 9));
    // With a width of 375 the least height is 667 (666.67 rounded up): an offered height of 600
    // becomes 667, one of 700 stays. `this` names the holder, and `destroy` releases the renderer
    // under the same object.
    this.renderer?.init({ ...options, height }, this);
    this.renderer?.disableClickArea();
  }

  /**
   * Wakes the renderer first, so that a preview that was asleep doesn't hand on a sleeping stage.
   * The field is emptied only after the two calls that need it.
   */
  destroy() {
    this.renderer?.wake();
    this.renderer?.release(this);
    this.renderer = undefined;
    this.el.remove();
  }

  setAsleep(isAsleep: boolean) {
    if (isAsleep) this.renderer?.sleep();
    else this.renderer?.wake();
  }

  async draw(details: StepDetails) {
    const { story } = this;
    const { step, stepType, side, character } = details;
    // The host's phone works through a hidden step; the others keep what they see.
    if (isHidden(step)) return this.drawBackground(details);
    const bubble = {
      type: stepType === Narrator ? Text : stepType,
      text: story.formatText(step.text),
      side,
      characterName: story.nameOf(character),
      dialogueStyleFilter: story.episodeInfo.displaySettings?.filter,
    };
    const answers = details.answers?.map(answer => ({ ...answer, text: story.formatText(answer.text) }));
    for (const answer of answers ?? []) story.choiceMemoryManager.updateChoiceButtonState(answer);

    // Both are awaited before the old bubble goes, or the new text could stand beside the previous
    // character or scene.
    await Promise.all([this.drawCharacter(details), this.drawBackground(details)]);
    this.el.classList.add('is-drawn');
    void this.renderer?.hideTextBubble();
    if (stepType !== Reaction) await this.renderer?.displayTextBubble(bubble);
    if (!answers?.length) return;
    // The answers are an update to the bubble displayed above, which is why that call is awaited
    // first.
    await this.renderer?.updateTextBubble({
      type: Choice,
      updateType: UPDATE_TYPE.ANSWER_DATA,
      answers,
      settings: { isHeartsDisabled: DISABLE_HEARTS, isTraitsHidden: HIDE_TRAITS },
    });
  }

  showVotes(votesData: VotesData) {
    const { renderer } = this;
    const answerNum = votesData.winningAnswer;
    void renderer?.updateTextBubble({ type: Choice, updateType: UPDATE_TYPE.ANSWER_SELECT, answerNum });
    void renderer?.updateTextBubble({ type: Choice, updateType: UPDATE_TYPE.VOTES_EXTRAS, votesData });
  }

  preloadNextCharacter() {
    const { story } = this;
    const current = story.getCurrentCharacter();
    const next = story.getNextStepData();
    if (!current || !next?.character || !story.isDifferentCharacterImage(current, next.character)) return;
    const character = story.getCharacter(next);
    const properties = character && story.getCharacterRenderingProps(character, next.character);
    if (properties) void this.renderer?.preloadAvatarResources(properties);
  }

  private async drawCharacter({ characterRenderingProps: properties, stepType, side }: StepDetails) {
    const isShown = properties && this.story.isSteptypeWithCharacter(stepType);
    // A falsy result, which an emptied `renderer` gives too, leaves the avatar flags as they were.
    if (isShown && !(await this.renderer?.updateAvatar(properties, side, true))) return;
    // Read again after the wait, during which `destroy` may have emptied the field.
    const { renderer } = this;
    if (!renderer) return;
    renderer.leftAvatarEnabled = Boolean(isShown) && side === SIDE.LEFT;
    renderer.rightAvatarEnabled = Boolean(isShown) && side === SIDE.RIGHT;
    if (!isShown) await Promise.all([SIDE.LEFT, SIDE.RIGHT].map(one => renderer.hideAvatar(one, true)));
  }

  private async drawBackground({ background, openingBackground }: StepDetails) {
    // A spectator who arrives in a branch without a scene of its own can't know which one came before.
    const key = background ?? (this.lastBackgroundImage ? undefined : openingBackground);
    const url = key && getBackground(key);
    if (!url || url === this.lastBackgroundImage) return;
    await this.renderer?.setBackgroundImage(url);
    // Noted only after the wait: if setting the image fails, the next step with this background
    // tries again.
    this.lastBackgroundImage = url;
  }
}
