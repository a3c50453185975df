/*
 * Brings one step of an episode onto the stage and can also foretell the bubble of a coming step.
 * `show` picks a handler from a table by kind; the handlers here write the current state and the
 * bubble into `play.state`, tell the live screen that the story has advanced, and switch avatars
 * or hide the bubble through the renderer. A handler that has to wait for character pictures gives
 * up with false before it touches that shared state. `foresee` builds its answer with the same
 * bubble builder as the handlers, so a change there reaches both.
 */
import { STORY_STATE } from '../../config/enumerations';
import { log } from '../../core/log';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import type { UpcomingTextBubble } from '../../renderer/records';
import type { ChoiceStep } from '../choices/choice-step';
import type { EpisodePlay, PlayedStep } from '../episode-play';
import { type StageCharacters, type StagedCharacter, sideOf } from '../stage/stage-characters';
import type { StoryTexts } from '../text/story-texts';

type Show = (step: PlayedStep, character: StagedCharacter | undefined) => Promise<boolean> | boolean;

const { Text, Narrator, Dialogue, Thinking, Texting, Reaction, Choice, Ending } = STORY_STATE;

/** How each kind of step comes on stage. False: a newer step has taken over. */
export class VisibleSteps {
  /**
   * A kind without an entry falls to the warning branch of `show` and is never foretold. The
   * entries are functions so that `this.choice` is read when a step is shown, not while the fields
   * are being initialised, when constructor parameters may not be assigned yet.
   */
  private readonly kinds: Partial<Record<STORY_STATE, Show>> = {
    [Text]: () => this.showNarration(),
    [Narrator]: () => this.showNarration(),
    [Dialogue]: (_step, character) => this.showSpeech(Dialogue, character),
    [Thinking]: (_step, character) => this.showSpeech(Thinking, character),
    [Texting]: (_step, character) => this.showMessage(character),
    [Reaction]: (_step, character) => this.showReaction(character),
    [Choice]: (step, character) => this.choice.show(step, character),
    [Ending]: () => this.showEnding(),
  };

  constructor(
    private readonly play: EpisodePlay,
    private readonly renderer: GameplayRenderer,
    private readonly characters: StageCharacters,
    private readonly choice: ChoiceStep,
    private readonly texts: StoryTexts,
  ) {}

  /**
   * Await the result: some kinds answer at once, others with a promise, and a pending promise
   * would pass for true.
   */
  show(kind: STORY_STATE, step: PlayedStep, character: StagedCharacter | undefined) {
    const show = this.kinds[kind];
    if (show) return show(step, character);
    // The stage stays as it was, and the next tap moves on. A choice goes: it has been answered.
    log.warn(`[JS] Story: Unknown game state (type = ${kind})`);
    this.renderer.hideChoice();
    this.play.state.currentState = kind;
    this.play.live.screen.multiplayerAdvance();
    return true;
  }

  /** The text that a step of a branch brings, as far as it is known by now. */
  async foresee(step: PlayedStep, branch: string): Promise<UpcomingTextBubble | undefined> {
    const kind = STORY_STATE[step.type];
    const character = this.characters.find(step.character);
    // The player's name may still be unknown, and a bubble foretold now could show the wrong one.
    if (this.texts.needsNaming(step.text) || this.texts.needsNaming(character?.name)) return undefined;
    const record = {
      text: step.text && this.texts.format(step.text),
      dialogueStyleFilter: step.data ? step.data.filter || undefined : this.play.state.dialogueStyleFilter,
    };
    // A choice takes its remaining fields from `ChoiceStep`, which override `record` where both
    // have the same key.
    if (kind === Choice) return { ...record, type: kind, ...(await this.choice.foresee(step, branch)) };
    if (kind === Reaction || !this.kinds[kind]) return undefined;
    const isSpoken = kind === Dialogue || kind === Thinking || kind === Texting;
    // Mirrors the handlers: narration goes out as `Text`, and only spoken kinds carry a character.
    // A `Narrator` step thus yields type `Text` with no character name.
    const { facing: side, ...bubble } = this.bubbleOf(
      kind === Narrator ? Text : kind,
      isSpoken ? character : undefined,
    );
    return { ...record, ...bubble, side };
  }

  private showNarration() {
    const { state, live } = this.play;
    state.currentState = Text;
    this.emptyStage();
    live.screen.multiplayerAdvance(state.stepText);
    this.setStep(Text);
    return true;
  }

  private async showSpeech(kind: STORY_STATE, character: StagedCharacter | undefined) {
    // Nothing is written before this wait is over, so a step that was overtaken can't overwrite
    // the state of the newer one.
    if (!(await this.characters.updateCharacterImages(character))) return false;
    this.play.state.currentState = kind;
    this.play.live.screen.multiplayerAdvance(this.play.state.stepText);
    this.setStep(kind, character);
    return true;
  }

  private showMessage(character: StagedCharacter | undefined) {
    const { state, live } = this.play;
    state.currentState = Texting;
    live.screen.multiplayerAdvance(state.stepText);
    this.emptyStage();
    this.setStep(Texting, character);
    return true;
  }

  /** The character's face says it all. */
  private async showReaction(character: StagedCharacter | undefined) {
    if (!(await this.characters.updateCharacterImages(character))) return false;
    this.play.state.currentState = Reaction;
    this.play.live.screen.multiplayerAdvance(this.play.state.stepText);
    // Unlike the other handlers, this one clears the step without setting a new one, because a
    // reaction has no bubble.
    this.play.state.clearStep();
    void this.renderer.hideTextBubble();
    return true;
  }

  private showEnding() {
    this.play.state.currentState = Ending;
    this.emptyStage();
    this.setStep(Ending);
    this.play.live.screen.multiplayerAdvance();
    return true;
  }

  private emptyStage() {
    this.renderer.leftAvatarEnabled = false;
    this.renderer.rightAvatarEnabled = false;
  }

  /** Cleared first, so that two steps of one kind in a row are two bubbles. */
  private setStep(type: STORY_STATE, character?: StagedCharacter) {
    const { state } = this.play;
    state.clearStep();
    state.setStep(this.bubbleOf(type, character));
  }

  private bubbleOf(type: STORY_STATE, character?: StagedCharacter) {
    return {
      type,
      facing: sideOf(character),
      characterName: character && this.characters.nameOf(character),
    };
  }
}
