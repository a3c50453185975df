/*
 * Runs the daily goal in a browser, from the manager through its card, dialog and reward dialog,
 * against a stubbed server. One manager and one set of partners serve the tests in turn, so the
 * goal, the mocked answers and the call counts carry over unless a test loads or clears them. Time
 * is faked and stands still until a test advances it, which also lets pending promises settle.
 * Unsent progress and the date of the last daily check live in the store and are wiped after each
 * test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { DailyGoalData } from '../../../contracts/game-server/rewards';
import { app } from '../../app/registry';
import { Scope } from '../../core/scope';
import { viewManager } from '../../core/ui/pages/view-manager';
import { ServerError } from '../../net/server-error';
import { norvanStorage } from '../../storage/norvan-storage';
import { universalRewardModal } from '../../story/reward-dialog/universal-reward-modal';
import { RewardsContent } from '../screen/rewards-content';
import { DailyGoalsManager } from './daily-goals-manager';
import { DailyGoalsModal } from './daily-goals-modal';
import type { GoalsPartners } from './goals-partners';

/**
 * One episode completes this goal. Without an end_time it can lead on to goal 2 once its reward is
 * claimed.
 */
const goalData = {
  type: 'complete_episodes',
  required_amount: 1,
  next_goal_id: 2,
  reward_type: 'hearts',
  reward_amount: 5,
  ui_data: {},
} as DailyGoalData;
const server = {
  claimDailyGoalsReward: vi.fn(),
  getNextDailyGoal: vi.fn(),
  updateDailyGoalsProgress: vi.fn(),
  // An answer without a request flag ends the stats report before it asks for an app review.
  updateUserStats: async () => ({}),
};
const credit = vi.fn();
const syncWithServer = vi.fn(async () => 0);

/**
 * The manager writes progress here and reads it back when it reports or claims. The stub drops the
 * write and returns the shared manager's own copy. That manager is declared further down, which
 * works because it is only looked up when the method is called.
 */
const user = {
  awaitsDailyGoals: false,
  isFirstAppSession: false,
  setDailyGoals() {},
  getDailyGoalsProgress: () => goals.userProgress,
};
/**
 * The dialog reads the screen name at each unforced opening, so a test can change it in place.
 */
const rootView = { screenClassName: 'showcase' };
const partners = {
  server,
  analytics: { logEvent() {} },
  store: norvanStorage,
  user,
  hearts: { credit, syncWithServer },
  checkForWiggle: async () => undefined,
  rootView,
} as object as GoalsPartners;
const goals = new DailyGoalsManager(partners);

// The date is local noon, as the daily check compares local days.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 5, 10, 12) }));
afterEach(() => {
  universalRewardModal.makeWay();
  // Fires the timers that are waiting but not the ones they start, so a repeating countdown can't
  // keep this going forever. It has to come before the real clock returns.
  vi.runOnlyPendingTimers();
  vi.useRealTimers();
  localStorage.clear();
});

// Each row gives a place, its screen name, whether this is the first session, the last check and
// whether the dialog opens. The last row stays shut because only day and month are compared: 10
// June 2025 counts as today on 10 June 2026.
test.each([
  ['the feed', 'showcase', false, undefined, true],
  ['a story', 'story', false, undefined, false],
  ['a story in the first session', 'story', true, new Date(2026, 5, 9), true],
  ['the feed, a year after the last check', 'showcase', false, new Date(2025, 5, 10), false],
])('the goal dialog on %s', (_, name, isFirstSession, lastCheck, opens) => {
  rootView.screenClassName = name;
  user.isFirstAppSession = isFirstSession;
  goals.load({ goalData });
  // Written under the key that the dialog itself uses. Without an entry no check has been made
  // yet.
  if (lastCheck) norvanStorage.set('dailygoalsdate', lastCheck.toISOString());
  const dialog = new DailyGoalsModal(goals, partners);
  void dialog.open();
  // The second value is true even where the dialog stayed shut, since the attempt to open it
  // recorded the check before it looked at the screen.
  expect([dialog.isOpen(), dialog.shownToday()]).toEqual([opens, true]);
  // Forcing skips both the daily check and the screen, so there is an open dialog to close in each
  // row.
  void dialog.open(true);
  dialog.close(undefined, true);
});

// Covers the card through a whole cycle: claim, wait, next goal, and a goal that arrives after its
// page.
test('"Collect" on a story’s page pops it, claims once, and leaves no countdown running', async () => {
  Object.assign(app, { dailyGoalsManager: goals, engineEvents: [] });
  app.Managers.analytics = { logEvent() {} } as never;
  goals.load({ goalData, userProgress: { id: 1, progress: 1, state: 2, claimed: 0 } });
  // The claimed goal leads on in ten seconds. A card still on show would count down to that moment
  // and then fetch the next goal.
  const userProgress = { id: 1, progress: 1, state: 2, claimed: 1, nextGoalTime: Date.now() + 10_000 };
  server.claimDailyGoalsReward.mockResolvedValue({ userProgress });
  const page = new RewardsContent();
  await page.update();
  void viewManager.push(page);
  page.el.querySelector<HTMLElement>('.goal__collect')!.click();
  await vi.advanceTimersByTimeAsync(750);
  document.querySelector<HTMLElement>('.universal-reward__button')!.click();
  // A second claim beside the button's own. Whichever starts later returns early, because a claim
  // is running or the reward no longer waits.
  void goals.claimReward();
  // Twenty seconds go well past the ten-second wait, so a countdown left behind would show up as a
  // timer or as a request for the next goal.
  await vi.advanceTimersByTimeAsync(20_000);
  expect([page.el.isConnected, vi.getTimerCount()]).toEqual([false, 0]);
  expect(credit).toHaveBeenCalledExactlyOnceWith(5);
  expect(server.getNextDailyGoal).not.toHaveBeenCalled();

  server.getNextDailyGoal.mockResolvedValue({ goalData: { ...goalData, required_amount: 2 } });
  // The wait ended while no page showed the card, so filling it starts the fetch at once. The
  // answer carries no progress, hence 0 of 2.
  const later = new RewardsContent();
  await later.update();
  await vi.advanceTimersByTimeAsync(0);
  expect(later.el.textContent).toContain('0/2');

  // With the goal forgotten, the page opens with nothing to show. Loading a goal afterwards has to
  // fill the card without another update of the page.
  goals.refresh();
  const early = new RewardsContent();
  void viewManager.push(early);
  await early.update();
  goals.load({ goalData: { ...goalData, required_amount: 3 } });
  expect(early.el.textContent).toContain('0/3');
  void viewManager.pop();
});

test('the goal dialog closes with its owner, also while it comes in, and comes no more after that', async () => {
  goals.load({ goalData });
  const owner = new Scope();
  // Not awaited, because the promise resolves only when the dialog has closed. The later call with
  // the ended owner can be awaited, as it opens nothing.
  void goals.dailyGoalsModal.open(true, owner);
  await vi.waitUntil(() => goals.dailyGoalsModal.isOpen());
  owner.end();
  expect(goals.dailyGoalsModal.isOpen()).toBe(false);
  await goals.dailyGoalsModal.open(true, owner);
  expect(goals.dailyGoalsModal.isOpen()).toBe(false);
});

// The goal ended on 9 June, a day before the faked now, but its reward is unclaimed.
test('the dialog of a finished goal offers its reward, also past the goal’s end', async () => {
  Object.assign(app, { dailyGoalsManager: goals });
  app.Managers.analytics = { logEvent() {} } as never;
  const userProgress = { id: 1, progress: 1, state: 2, claimed: 0 } as const;
  goals.load({ goalData: { ...goalData, end_time: new Date(2026, 5, 9).toISOString() }, userProgress });
  server.claimDailyGoalsReward.mockResolvedValue({ userProgress: { ...userProgress, claimed: 1 } });
  credit.mockClear();
  const dialog = new DailyGoalsModal(goals, partners);
  void dialog.open(true);
  // That is five countdown ticks of 150 ms, so a countdown to the past end would have closed the
  // dialog by now.
  await vi.advanceTimersByTimeAsync(750);
  const button = dialog.$modal.querySelector<HTMLElement>('.goal__button')!;
  expect([dialog.isOpen(), button.textContent]).toEqual([true, 'Collect']);
  button.click();
  await vi.advanceTimersByTimeAsync(750);
  document.querySelector<HTMLElement>('.universal-reward__button')!.click();
  await vi.advanceTimersByTimeAsync(0);
  expect(credit).toHaveBeenCalledExactlyOnceWith(5);
  // Even a forced opening is refused once the reward is claimed.
  void dialog.open(true);
  expect(dialog.isOpen()).toBe(false);
});

test('a finished episode is reported until the server has counted it', async () => {
  const counted = { id: 3, progress: 0, state: 1, claimed: 0 } as const;
  const report = server.updateDailyGoalsProgress;
  report.mockRejectedValue(new ServerError(503));
  goals.load({ goalData: { ...goalData, required_amount: 3 }, userProgress: counted });
  await expect(goals.updateProgress()).rejects.toThrow();
  // Each failure leaves the total in the store: 1 after the first episode, 2 after the second.
  await expect(goals.updateProgress()).rejects.toThrow();
  report.mockReset();
  // The server now accepts what it is told and echoes it as the new count. The reset above also
  // zeroes the call count, so the failed attempts don't add to the two expected below.
  report.mockImplementation(async ({ userProgress }) => ({ ...counted, progress: userProgress }));
  // The app starts again.
  const restarted = new DailyGoalsManager(partners);
  // Loading finds the stored total of 2 against a count of 0 and reports 1, then 2.
  restarted.load({ goalData: { ...goalData, required_amount: 3 }, userProgress: counted });
  await vi.advanceTimersByTimeAsync(0);
  expect(restarted.progress).toBe(2);
  // The first manager's planned retry falls due in this time. It finds nothing left in the store
  // and sends no third report.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(report).toHaveBeenCalledTimes(2);

  const uninformed = new DailyGoalsManager(partners);
  expect(uninformed.shouldSkipSavingEpisodeProgress).toBe(true);
  user.awaitsDailyGoals = true;
  expect(uninformed.shouldSkipSavingEpisodeProgress).toBe(false);
  // No goal is known, so the episode is stored without an id and nothing is sent.
  await uninformed.updateProgress();
  // Loading ties the stored episode to goal 3 and adds it to the server's count: 4 + 1 = 5.
  uninformed.load({
    goalData: { ...goalData, required_amount: 9 },
    userProgress: { ...counted, progress: 4 },
  });
  await vi.advanceTimersByTimeAsync(0);
  expect(uninformed.progress).toBe(5);
});

test('a repeated claim adds no reward that the balance holds already', async () => {
  credit.mockClear();
  syncWithServer.mockClear();
  goals.load({ goalData, userProgress: { id: 1, progress: 1, state: 2, claimed: 0 } });
  // The claim fails without an answer, so the server may have paid already. The goal still waits
  // for its claim, which lets the second attempt through.
  server.claimDailyGoalsReward.mockRejectedValueOnce(new ServerError(0));
  await goals.claimReward();
  server.claimDailyGoalsReward.mockResolvedValue({
    userProgress: { id: 1, progress: 1, state: 2, claimed: 1 },
  });
  await goals.claimReward();
  // The uncertain claim isn't credited locally. The one sync after the successful answer brings
  // the balance up to date instead.
  expect(credit).not.toHaveBeenCalled();
  expect(syncWithServer).toHaveBeenCalledOnce();
});
