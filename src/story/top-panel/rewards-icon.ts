/*
 * Keeps a button in step with the daily goal and opens the rewards page from it. One caption
 * drives the text, the claimable look, the visibility and the state that is logged.
 */
import { app } from '../../app/registry';
import { noticeNetworkFailure } from '../../app/tell-network-failure';
import { log } from '../../core/log';
import type { Scope } from '../../core/scope';
import { sleep } from '../../core/timing/waits';
import { viewManager } from '../../core/ui/pages/view-manager';
import { partsOf, setShown } from '../../core/ui/parts';
import { whileLocked } from '../../core/ui/while-locked';

const IN_PROGRESS = 1;
const LOCK_MS = 500;
const CLAIM = 'CLAIM';

/**
 * Two of three steps done gives "2 / 3"; a goal that is no longer in progress and not yet claimed
 * gives the claim caption; an empty caption hides the button.
 */
function caption() {
  const { goalData, userProgress } = app.dailyGoalsManager;
  if (!goalData || !userProgress) return '';
  if (userProgress.state === IN_PROGRESS)
    return `${userProgress.progress ?? 0} / ${goalData.required_amount}`;
  return userProgress.claimed === 0 ? CLAIM : '';
}

async function openRewardsPage(scope: Scope) {
  const buttonState = caption() === CLAIM ? 'Completed' : 'Active';
  app.Managers.analytics.logEvent('story_goals_button', { buttonState });
  try {
    const page = await app.createRewardsPage();
    // The story may end while the page is being made; it is then not pushed.
    if (!scope.isEnded) void viewManager.push(page);
    // The push is not awaited, so this keeps the button locked for another half second.
    await sleep(LOCK_MS);
  } catch (error) {
    log.warn('[Story] The rewards page could not be opened.', error);
    void noticeNetworkFailure();
  }
}

/** Shows how far the daily goal has come, and leads to the rewards page. */
export function startRewardsIcon(button: HTMLElement, scope: Scope) {
  const goals = app.dailyGoalsManager;
  // Without a current goal nothing is attached, and the button stays as it was.
  if (!goals.isActive || goals.isWaitingForNextTask) return;
  const part = partsOf(button);
  const updateRewardsIcon = () => {
    const text = caption();
    part('rewards-icon-subtitle').textContent = text;
    button.classList.toggle('reward-icon-claimable', text === CLAIM);
    setShown(button, text !== '');
  };
  const picture = goals.uiConfig.reward_image;
  if (picture) part<HTMLImageElement>('rewards-icon-image').src = picture;
  scope.listen(button, 'click', () => whileLocked(button, () => openRewardsPage(scope)));
  scope.listen(goals, 'update_goal_progress', updateRewardsIcon);
  updateRewardsIcon();
}
