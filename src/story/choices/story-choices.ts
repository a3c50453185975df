import {
  DEFAULT_CHOICE_PLAYER_XP,
  MULTIPLAYER_CHOICE_ACTIVE_XP,
  MULTIPLAYER_CHOICE_PASSIVE_XP,
} from '../../config/tables';
import { afterwards, catchUp } from '../../core/timing/afterwards';
import { tapDelay } from '../../core/touch/second-taps';
import type { DecoratedAnswer } from '../../memory/answers/answer-look';
import type { ChoicePurchaseListing, PaymentReceipt } from '../../memory/answers/choice-purchase';
import type { PreparedAnswer } from '../../memory/answers/choice-utils';
import { COST_TYPE, STORY_STATE, UPDATE_TYPE } from '../../renderer';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import type { EpisodePlay } from '../episode-play';
import { addBreadcrumb, logReading } from '../reading-reports';
import type { StoryPath } from '../state/screen-state';
import type { StoryAdvance } from '../steps/story-advance';
import type { TopPanel } from '../top-panel/top-panel';
import { showAnswers } from './show-answers';

/** An answer of the choice on screen. */
export type ShownAnswer = DecoratedAnswer & { realIndex?: number };

/** How many of the usual pauses lie between a tap on the story and an answer. */
const PAUSES = 2;
/** How far a thumb strays that taps on without looking. */
const THUMB_STRAYS = 80;

/** What happens when the reader takes an answer. */
export class StoryChoices {
  /** The last tap, and since when a thumb has been tapping on in its place. */
  private thumb = { since: 0, last: 0, x: 0, y: 0 };

  constructor(
    private readonly play: EpisodePlay,
    private readonly renderer: GameplayRenderer,
    private readonly advance: StoryAdvance,
    private readonly topPanel: TopPanel,
  ) {}

  /** Hears every tap on the screen before it counts, also one that counts for nothing. */
  noticeTap({ clientX: x, clientY: y, detail }: MouseEvent) {
    const { thumb } = this;
    const now = Date.now() - tapDelay();
    // A key has no place.
    const isTappingOn =
      detail > 0 &&
      now - thumb.last <= this.play.state.clickDelay * PAUSES &&
      Math.hypot(x - thumb.x, y - thumb.y) < THUMB_STRAYS;
    this.thumb = { since: isTappingOn ? thumb.since : now, last: now, x, y };
  }

  clickChoiceButton(answer: ShownAnswer) {
    const { state, live } = this.play;
    // Old answers stay on screen while the next step loads. New ones come up under a thumb that may still be tapping on,
    // hence the longer pause; a vote can be changed.
    const pauses = live.room.playing ? 1 : PAUSES;
    if (state.isAssetsLoading || !this.advance.isClickingSlowEnough(pauses)) return;
    // Some cost hearts: those wait until the thumb has paused.
    const { since, last } = this.thumb;
    const isTappingOn = since < last && since <= state.clickTime;
    if (isTappingOn && !live.room.playing && this.requiresPayment(answer)) return;
    state.clickTime = Date.now();
    if (live.room.playing) {
      live.screen.choiceSelectedMultiplayer(answer);
      return;
    }
    void this.choiceSelected(answer);
    this.topPanel.startFadeInTimer();
  }

  /** Takes the answer: the reader's own, or the room's with the place where it leads. */
  async choiceSelected(answer: ShownAnswer, fromMulti = false, destination?: StoryPath) {
    const { state, partners } = this.play;
    addBreadcrumb(`Choice selected: ${JSON.stringify(answer)}`);
    // While an answer is being paid, another one must not change where the story goes.
    if (partners.storyChat.isCommentsOpen() || state.paying) return;
    catchUp();
    state.currentChoice = answer.realIndex ?? -1;
    if (!this.canAffordAnswer(answer)) {
      if (answer.costType === COST_TYPE.HEART) this.showPurchasePopup();
      return;
    }
    state.paying = true;
    try {
      const hasVoted = state.playerChoice !== undefined;
      const receipt = await this.acquireAnswer(answer);
      if (receipt.success && (fromMulti || !state.isMultiplayer)) this.follow(answer, receipt, destination);
      else if (!this.play.isOver) void showAnswers(this.play, this.renderer);
      afterwards(() => this.countDecision(hasVoted));
    } finally {
      state.paying = false;
      partners.storyChat.empty();
    }
  }

  canAffordAnswer(answer: PreparedAnswer) {
    return this.play.purchasing.canAffordAnswer(this.getPurchaseListing(answer));
  }

  requiresPayment(answer: PreparedAnswer, branchName?: string) {
    return this.play.purchasing.requirePaymentForAnswer(this.getPurchaseListing(answer, branchName));
  }

  showPurchasePopup() {
    this.play.purchasing.showStore();
  }

  private getPurchaseListing(
    answer: PreparedAnswer,
    branchName = this.play.path.branch,
  ): ChoicePurchaseListing {
    return { answer, branchName, isAuthor: this.play.state.isAuthor };
  }

  private acquireAnswer(answer: PreparedAnswer): Promise<PaymentReceipt> {
    const { bookId, requestedId, episodeId, version } = this.play.state;
    if (this.requiresPayment(answer)) this.mark(answer);
    return this.play.purchasing.payForChoiceIfNecessary({
      ...this.getPurchaseListing(answer),
      bookId,
      requestedId,
      episodeId: episodeId!,
      episodeVersion: version,
    });
  }

  /** Counts also when the payment was refused. */
  private countDecision(hasVoted: boolean) {
    const { state, live, partners } = this.play;
    if (live.room.playing) {
      live.room.addMultiplayerExperience(
        hasVoted ? MULTIPLAYER_CHOICE_ACTIVE_XP : MULTIPLAYER_CHOICE_PASSIVE_XP,
      );
    } else {
      partners.playerLevel.addExperience(DEFAULT_CHOICE_PLAYER_XP, state.episodeId!);
    }
    partners.user.incrementDecisionsMade();
  }

  private follow(answer: ShownAnswer, { actualTransaction }: PaymentReceipt, destination?: StoryPath) {
    const { play, advance } = this;
    const { state } = play;
    if (play.isOver) return;
    state.playerChoice = undefined;
    const { num, bonusContent = false, type, traits } = answer;
    logReading(
      play,
      'Story_Choice',
      {
        branch: play.path.branch,
        previous_branch: state.previousBranch,
        answer: num,
        currency: JSON.stringify(actualTransaction),
      },
      {
        bonus_content: bonusContent,
        answerType: type,
        trait: traits?.[0]?.id ?? '',
        player_id: play.partners.user.userData.id,
      },
    );
    advance.nextPath(destination ?? advance.getNextPath());
  }

  /** The server may take its time: the reader sees at once which answer they bought. */
  private mark({ num }: PreparedAnswer) {
    void this.renderer.updateTextBubble({
      type: STORY_STATE.Choice,
      updateType: UPDATE_TYPE.ANSWER_SELECT,
      answerNum: num,
    });
  }
}
