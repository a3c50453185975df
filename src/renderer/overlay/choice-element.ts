/*
 * Builds the button of one answer and changes it while it is on screen. The constructor sets all
 * that depends on the answer, the settings and the overlay's modes; later calls only swap the
 * text, toggle state classes or append pictures, counters and analytics. A tap reaches `onTap`
 * only if the button is enabled and the answer is neither disabled nor hidden. Analytics keep
 * their figures and view type on the element, so either can change without the other being passed
 * again.
 */
import { html } from '../../core/markup';
import { AnalyticsViewType, COST_TYPE } from '../enumerations';
import type {
  AnswerAnalytics,
  AnswerSettings,
  ElementBounds,
  TextBubbleAnswer,
  TextBubbleDisplay,
  TournamentAnswerResult,
} from '../records';
import { answerClasses } from './answer-classes';
import { measureElement } from './element-bounds';
import { contentOf, MetaElement } from './meta-element';
import type { Overlay } from './overlay';
import { overlaySheets } from './sheets';
import { setStoryText } from './story-text';

/**
 * The class names double as keys: `find` looks the parts up by them, and `answerClasses` returns
 * its result under them.
 */
const template = html`<div class="choice-container"><button type="button" class="choice-border"><span class="choice-btn"><span class="choice-icon"></span><span class="choice-text" dir="auto"><span class="choice-text-inside"></span></span><span class="choice-cost"><span class="choice-cost-inside"></span></span></span><span class="choice-multiplayer-ui"></span><span class="choice-winning-checkmark" role="img" aria-label="Most votes"></span></button><div class="choice-debug"></div></div>`;

const price = html`<span class="choice-cost-icon icon-heart" role="img" aria-label="Hearts"></span><span class="choice-cost-inside-value"></span>`;

const analyticsBoxes = html`<div class="choice-analytics"><div class="analytics-box-wrapper"><div class="analytics-box analytics-box-top"><span>0</span><i class="analytics-icon"></i></div><div class="analytics-box analytics-box-bottom"><span>0</span><i class="analytics-icon"></i></div></div></div>`;

/**
 * The locale is fixed, so 1234 reads `1,234` whatever the language of the browser.
 */
const votes = new Intl.NumberFormat('en-US');

export interface ChoiceButtonOptions {
  /** The place among the visible answers, from 0. */
  index: number;
  settings: AnswerSettings;
  look: Pick<TextBubbleDisplay, 'isRawText' | 'isVisibleText'>;
  onTap: (answer: TextBubbleAnswer) => void;
}

/** The button of one answer. */
export class ChoiceElement extends MetaElement {
  /**
   * Kept because `mainText` can be set again long after the constructor ran.
   */
  private readonly isRawText: boolean;
  /**
   * Separate from the answer's own `isDisabled`: this one is switched by `setIsEnabled` and leaves
   * the native `disabled` attribute alone.
   */
  private isEnabled = true;
  private analytics: AnswerAnalytics | undefined;
  /**
   * `HIDE` stands for "none chosen yet"; the first `displayAnalytics` turns it into `COUNTS`.
   */
  private viewType: AnalyticsViewType = AnalyticsViewType.HIDE;

  constructor(
    overlay: Overlay,
    public answer: TextBubbleAnswer,
    { index, settings, look, onTap }: ChoiceButtonOptions,
  ) {
    super(template, overlaySheets('choiceAnswer', overlay.stylesAlias));
    const { isRawText = false, isVisibleText = true } = look;
    // Has to be set before `fill`, which writes the text through `mainText`.
    this.isRawText = isRawText;
    // The sheets count from 1: the answer at index 0 gets `--button-num: 1`.
    this.style.setProperty('--button-num', String(index + 1));
    if (answer.trait_color) this.style.setProperty('--trait-color', answer.trait_color);
    this.classList.add(`type-${answer.type}`, `cost-${answer.costType ?? COST_TYPE.FREE}`);
    // An answer that is both hidden and disabled gets only `is-hidden` of the two.
    const states = {
      'is-multiplayer': overlay.isMultiplayer,
      'is-tournament': overlay.isTournament,
      'is-hidden': answer.isHidden,
      'is-disabled': answer.isDisabled && !answer.isHidden,
      'is-choice-memory-debug': answer.isChoiceMemoryDebug,
      'invisible-text': !isVisibleText,
    };
    // `Boolean` matters: `toggle` with undefined as its second argument would add the class
    // instead of leaving it off.
    for (const [name, isOn] of Object.entries(states)) this.classList.toggle(name, Boolean(isOn));
    // The names are appended, so the class by which `find` knows the part stays.
    for (const [part, names] of Object.entries(answerClasses(answer, settings, overlay.isMultiplayer)))
      if (names) this.find(part).className += ` ${names}`;
    this.fill();
    const button = this.find<HTMLButtonElement>('choice-border');
    button.disabled = Boolean(answer.isDisabled);
    button.addEventListener('click', () => {
      if (this.isEnabled && !answer.isDisabled && !answer.isHidden) onTap(this.answer);
    });
  }

  private fill() {
    const { answer } = this;
    this.mainText = answer.text;
    if (answer.special_icon) this.find('choice-icon').append(this.createPart('choice-btn-icon'));
    if (answer.costType === COST_TYPE.HEART) {
      // The price goes in first, since the lines below look up parts that it brings. An answer
      // without a `cost` shows 0.
      this.find('choice-cost-inside').append(contentOf(price));
      this.find('choice-cost-icon').classList.add('heart-type');
      this.find('choice-cost-icon').classList.toggle('is-author', Boolean(answer.is_author));
      this.find('choice-cost-inside-value').textContent = String(answer.cost ?? 0);
    }
    // Only for debugging answers that the story's memory rules out; `HIDDEN` wins when both flags
    // are set.
    if (answer.isChoiceMemoryDebug && (answer.isHidden || answer.isDisabled))
      this.find('choice-debug').textContent = `BUTTON IS ${answer.isHidden ? 'HIDDEN' : 'DISABLED'}`;
  }

  set mainText(text: string) {
    setStoryText(this.find('choice-text-inside'), text, this.isRawText);
  }

  /** A button that isn't enabled lets taps through. */
  setIsEnabled(enabled = true) {
    // The flag stops `onTap` in the click listener; the class carries the look.
    this.isEnabled = enabled;
    this.classList.toggle('inactive', !enabled);
  }

  setIsSelected(selected: boolean) {
    // Until the first call a button has neither the class nor a pressed state, so nothing looks
    // unselected before a choice is made.
    this.classList.toggle('unselected', !selected);
    this.find('choice-border').ariaPressed = String(selected);
  }

  toggleTransparent(on = false) {
    this.classList.toggle('is-semi-transparent', on);
  }

  createSelectedCheckmark() {
    this.classList.add('winning-check-mark-visible');
  }

  /** A voter's picture. */
  createAvatar(address: string) {
    const picture = document.createElement('img');
    picture.className = 'choice-avatar';
    // The empty text makes screen readers skip the picture.
    picture.alt = '';
    picture.src = address;
    this.find('choice-multiplayer-ui').append(picture);
  }

  /** The votes of those who aren't shown by picture. */
  createVotesCounter(count = 0, broadcasterPlayersCount = 0) {
    // Zero leaves no counter at all.
    if (!count) return;
    const counter = this.createPart('choice-votes-counter');
    counter.classList.toggle('one-digit', count < 10);
    // With a count of 1234 this gives `+1,234` if there are broadcaster players, and `1,234` if
    // there are none.
    counter.textContent = `${broadcasterPlayersCount > 0 ? '+' : ''}${votes.format(count)}`;
    this.find('choice-multiplayer-ui').append(counter);
  }

  updateTournamentChoiceResult({ isGood }: TournamentAnswerResult) {
    this.find('choice-btn').classList.add(isGood ? 'good-choice' : 'bad-choice');
  }

  displayAnalytics(analytics: AnswerAnalytics) {
    this.analytics = analytics;
    // The boxes are added once; later calls only rewrite their numbers.
    if (!this.find('choice-analytics')) this.find('choice-container').append(contentOf(analyticsBoxes));
    // A type picked earlier through `changeViewType` is kept, so percentages chosen before the
    // figures arrive are shown as percentages.
    if (this.viewType === AnalyticsViewType.HIDE) this.viewType = AnalyticsViewType.COUNTS;
    this.writeAnalytics();
    this.classList.add('is-analytics');
  }

  changeViewType(type: AnalyticsViewType) {
    // `HIDE` isn't stored, so the next `displayAnalytics` returns to the type used last. Other
    // types only rewrite the numbers; the `is-analytics` class comes from `displayAnalytics`
    // alone.
    if (type === AnalyticsViewType.HIDE) return this.hideAnalytics();
    this.viewType = type;
    this.writeAnalytics();
  }

  hideAnalytics() {
    this.classList.remove('is-analytics');
  }

  calculateBounds(): ElementBounds {
    return measureElement(this, this.find('choice-container'), this.find('choice-text-inside'));
  }

  private writeAnalytics() {
    // The view type may be set before there are any figures.
    if (!this.analytics) return;
    const { users, percent_users, hearts } = this.analytics;
    const isPercentage = this.viewType === AnalyticsViewType.PERCENTAGE;
    const write = (box: string, text: string) => {
      // The first child is the number; the icon after it stays untouched.
      (this.find(box).firstElementChild as Element).textContent = text;
    };
    // Only the top box depends on the view type: 12 users who are 40 percent read `12` or `40%`.
    // Hearts are a plain count in both.
    write('analytics-box-top', isPercentage ? `${percent_users}%` : String(users));
    write('analytics-box-bottom', String(hearts));
  }

  private createPart(name: string) {
    const part = document.createElement('span');
    part.className = name;
    return part;
  }
}
