/*
 * Builds the markup of the daily goal in two forms, a card and a dialog, from the same GoalState.
 * Both are put together from the small pieces above them, which read the state when called and
 * keep nothing, so a change of state shows only after a new call. The time elements are left empty
 * here.
 */
import { CLOUDFRONT_IMAGE_URL } from '../../config/environments';
import { html, sanitize, type TrustedMarkup } from '../../core/markup';
import type { GoalState } from './goal-state';
import './goal.css';

const title = (goals: GoalState) => html`<h2 class="goal__title">${goals.uiConfig.title}</h2>`;

const task = (goals: GoalState) => html`
  <p class="goal__description">${goals.updateNounIfSingular(goals.uiConfig.modal_description)}</p>
  <div class="goal__progress">
    <div class="goal__bar" aria-hidden="true"><span style="width: ${goals.progressInPercent}"></span></div>
    <strong class="goal__count">${goals.progress}/${goals.goalData?.required_amount}</strong>
  </div>`;

const reward = (goals: GoalState, button?: TrustedMarkup | false) => html`
  <div class="goal__reward">
    <img src="${goals.uiConfig.reward_image}" alt="">
    <div><h3>Reward</h3><strong>${goals.getRewardName()}</strong></div>
    ${button}
  </div>`;

/**
 * The order of the checks decides: a goal that is both complete and limited in time gets the
 * completion tag and no expiry.
 */
function tag(goals: GoalState) {
  const { modal_tag, modal_tag_complete, modal_tag_expiration } = goals.uiConfig;
  if (goals.isWaitingToClaimReward)
    return html`<p class="goal__tag goal__tag--complete">${modal_tag_complete}</p>`;
  if (goals.isGoalLimitedTime)
    return html`<p class="goal__tag">${modal_tag_expiration} <time class="goal__expiration"></time></p>`;
  return modal_tag && html`<p class="goal__tag">${modal_tag}</p>`;
}

const waiting = () => html`
  <div class="goal__waiting">
    <p>Next streak starts in <time class="goal__timer"></time></p>
    <img src="${CLOUDFRONT_IMAGE_URL}/icons/ui/goal_placeholder.svg" alt="">
  </div>`;

const collect = html`<button type="button" class="button button--small goal__collect">Collect</button>`;

/**
 * While the next goal is awaited, the countdown replaces both task and reward. The Collect button
 * is passed only when a reward can be claimed.
 */
export const goalCard = (goals: GoalState) => html`
  ${tag(goals)}
  ${title(goals)}
  ${goals.isWaitingForNextGoal ? waiting() : [task(goals), reward(goals, goals.isWaitingToClaimReward && collect)]}`;

const limit = (goals: GoalState) =>
  goals.isGoalLimitedTime &&
  html`<p class="goal__tag">Limited Time! <time class="goal__expiration"></time></p>`;

/**
 * The reward gets no button here because the dialog has its own at the bottom, whose label changes
 * to "Collect" once the reward can be claimed.
 */
export const goalDialog = (goals: GoalState) => html`
  ${goals.isWaitingToClaimReward ? tag(goals) : limit(goals)}
  ${title(goals)}
  ${task(goals)}
  ${reward(goals)}
  <div class="goal__message">${sanitize('formatted', goals.uiConfig.modal_message ?? '')}</div>
  <div class="modal-buttons">
    <button type="button" class="button button--primary goal__button" data-focus>${goals.isWaitingToClaimReward ? 'Collect' : goals.uiConfig.modal_button}</button>
  </div>`;
