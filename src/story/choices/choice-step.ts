/*
 * Brings a question to the screen with its answers, prices and comment count. For the current
 * step, show waits for the character and the count, puts the prepared answers into the play's
 * state, draws the bubble, then its buttons, and finally follows later counts. For a step still to
 * come, foresee gathers the same data without storing it in that state. Both rely on prepare,
 * where completeAnswers changes the answer records it is given.
 */
import { STORY_STATE } from '../../config/enumerations';
import { decorateWithViewSettings } from '../../memory/answers/answer-look';
import { prepareAnswers } from '../../memory/answers/choice-utils';
import type { RestrictedAnswer } from '../../memory/choice-memory-manager';
import { COST_TYPE, UPDATE_TYPE } from '../../renderer/enumerations';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import type { UpcomingTextBubble } from '../../renderer/records';
import type { EpisodePlay, PlayedStep } from '../episode-play';
import { addBreadcrumb } from '../reading-reports';
import type { StageCharacters, StagedCharacter } from '../stage/stage-characters';
import type { StoryTexts } from '../text/story-texts';
import type { TopPanel } from '../top-panel/top-panel';
import type { CommentCounts } from './comment-counts';
import { answerSettings, showAnswers } from './show-answers';
import { completeAnswers } from './story-answers';
import type { ShownAnswer, StoryChoices } from './story-choices';

/** Puts a question on stage with its answers and their prices. */
export class ChoiceStep {
  constructor(
    private readonly play: EpisodePlay,
    private readonly renderer: GameplayRenderer,
    private readonly characters: StageCharacters,
    private readonly texts: StoryTexts,
    private readonly choices: StoryChoices,
    private readonly comments: CommentCounts,
    private readonly topPanel: TopPanel,
  ) {}

  /** False: a newer step has taken over. */
  async show(step: PlayedStep, character: StagedCharacter | undefined): Promise<boolean> {
    const { play, renderer } = this;
    const { state, live } = play;
    // Read once before the waiting, so that count, prices and later updates all mean the same
    // branch.
    const { branch } = play.path;
    state.currentState = STORY_STATE.Choice;
    state.decisionCount++;
    // choiceSelected turns answers away while this is set, so a new question starts with it
    // cleared.
    state.paying = false;
    if (live.room.playing) live.room.addDecisionPoint(branch);
    // Both run side by side. The count can't hold up the question for long: CommentCounts gives
    // '0' when it is late or fails.
    const [isOnStage, commentsNum] = await Promise.all([
      this.characters.updateCharacterImages(character),
      this.comments.getChoiceCommentCount(branch),
    ]);
    // The story may have moved on during the wait. Leaving here keeps the answers of a newer step
    // in the state from being overwritten.
    if (!isOnStage || play.isOver) return false;
    state.actionCoverEnabled = false;
    state.preparedAnswers = this.prepare(step, branch);
    // Only a heart price above 0 brings up the balances; a missing cost counts as 0.
    const hasPrice = state.preparedAnswers.some(
      ({ costType, cost }) => costType === COST_TYPE.HEART && (cost ?? 0) > 0,
    );
    if (hasPrice && !state.isMultiplayer) this.topPanel.toggleSinglePlayerHudItemBalancesVisibility(true);
    const { stepText: text, dialogueStyleFilter } = state;
    await renderer.displayTextBubble<ShownAnswer>({
      type: STORY_STATE.Choice,
      text,
      dialogueStyleFilter,
      answers: state.preparedAnswers,
      answerCallback: answer => this.choices.clickChoiceButton(answer),
      commentsNum,
      commentsClickCallback: () => this.openComments(),
    });
    // The bubble was given its answers without settings; this call supplies them and reads the
    // answers from the state, which is why they are stored first.
    await showAnswers(play, renderer, !state.isMultiplayer);
    // Comes after the bubble, since a late count is written into it. Passing the count already
    // shown lets follow skip an equal one.
    this.comments.follow(branch, commentsNum, count => this.showCommentCount(count));
    live.screen.showChoice(play.getBranchData());
    return true;
  }

  /** What the question's text will bring along, as far as it is known before the reader gets there. */
  async foresee(step: PlayedStep, branch: string): Promise<Partial<UpcomingTextBubble>> {
    return {
      commentsNum: await this.comments.getChoiceCommentCount(branch),
      answers: this.prepare(step, branch),
      settings: answerSettings(this.play.getBranchData(branch), !this.play.state.isMultiplayer),
    };
  }

  private prepare({ answers = [] }: PlayedStep, branch: string): ShownAnswer[] {
    const { choices, play } = this;
    const { isAuthor, isMultiplayer } = play.state;
    const { COSTS, choiceMemoryManager, keys } = play.partners;
    // Records that come through twice keep their types: two passive answers with bonus content
    // turn into one that costs and one passive, and the last passive one is never converted.
    const prepared = prepareAnswers(completeAnswers(answers), {
      costs: COSTS,
      countKeys: id => keys.getKeysByTrait(id).count,
      isPlayingLive: isMultiplayer,
    });
    return prepared.map((answer, num) => {
      // This is the place among the prepared answers, which the renderer gets back when a bought
      // answer is marked. realIndex is the place in the step's own list and ends up in
      // state.currentChoice.
      answer.num = num;
      answer.text = this.texts.format(answer.text ?? '');
      // The branch must be passed along: without it the check would use the current path, which is
      // wrong for a step that is only foreseen.
      const isOwned = !choices.requiresPayment(answer, branch);
      const shown: ShownAnswer & RestrictedAnswer = decorateWithViewSettings(answer, { isOwned, isAuthor });
      choiceMemoryManager.updateChoiceButtonState(shown);
      // An answer that costs 10 and leads to a branch without steps is disabled; a free one to the
      // same branch is left as it was, and so is one without a goto.
      const next = answer.goto?.branch;
      // A way that leads nowhere must not take any hearts.
      if (shown.cost && next && !play.content.branches[next]?.steps?.length) shown.isDisabled = true;
      return shown;
    });
  }

  private showCommentCount(commentsNum: string) {
    const updateType = UPDATE_TYPE.COMMENTS_COUNT;
    void this.renderer.updateTextBubble({ type: STORY_STATE.Choice, updateType, commentsNum });
  }

  private openComments() {
    const { state, path, partners } = this.play;
    const { storyChat } = partners;
    // With the comments already open, another tap must not initialize the chat again.
    if (storyChat.isCommentsOpen()) return;
    addBreadcrumb('Comment button clicked');
    const { requestedId, stepText, storyKey, storyUUID, storyRevision, playthroughCount } = state;
    storyChat.initialize({
      chapterId: requestedId,
      branchId: path.branch,
      location: 'story',
      prompt: stepText,
    });
    storyChat.showComments(false, {
      story_key: storyKey,
      story_uuid: storyUUID,
      story_revision: storyRevision,
      play_through: playthroughCount,
    });
  }
}
