/*
 * Runs the reward manager with real dialogs and real local storage, while the server and the
 * balances are fakes. One test follows invitations through the queue, the other drives the redeem
 * dialog by keyboard. Since each reward waits for its dialog to close, the tests start the work
 * without awaiting it, close the dialogs through `nextReward`, and only then await the end.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { RewardItem } from '../../../contracts/game-server/rewards';
import { openModals } from '../../core/ui/dialogs/modal';
import { ServerError } from '../../net/server-error';
import { platform } from '../../platform/platform';
import { norvanStorage } from '../../storage/norvan-storage';
import { RewardCodeManager } from './reward-code-manager';
import type { RewardsPartners } from './rewards-partners';

/**
 * The clothing can't be found, so it opens no dialog: these three items give two dialogs, first
 * the hearts and then the coins.
 */
const GIFTS: RewardItem[] = [
  { type: 'clothing', amount: 1, category: 'hats', itemId: 'missing' },
  { type: 'hearts', amount: 1 },
  { type: 'coins', amount: 50 },
];
const server = { processInvitation: vi.fn(), redeemRewardCode: vi.fn() };
const syncWithServer = vi.fn();
const addList = vi.fn();
const balanceOf = (balance: number) => ({
  balance,
  syncWithServer,
  // Uses `this`, so it works only when called on the balance object itself, as `rewardItem` does.
  credit(amount: number) {
    this.balance += amount;
  },
});
const partners = {
  server,
  analytics: { logEvent() {} },
  store: norvanStorage,
  hearts: balanceOf(10),
  coins: balanceOf(0),
  purchases: { addList },
  isChoosingPlayer: () => false,
};
const manager = new RewardCodeManager(partners as object as RewardsPartners);

/** The text of the next reward dialog, which is closed. */
async function nextReward() {
  // The dialog's code is loaded on demand, so the dialog appears some time after the call and has
  // to be waited for.
  const dialog = await vi.waitUntil(() =>
    [...openModals].find(({ $modal }) => $modal.matches('.reward-modal')),
  );
  dialog.close(undefined, true);
  return dialog.$modal.textContent;
}

beforeEach(() => {
  Object.assign(platform, { device: { deviceTag: 'tag' } });
  partners.hearts.balance = 10;
  partners.coins.balance = 0;
});
afterEach(() => {
  // The spies are shared by both tests, and their calls and prepared answers would leak into the
  // next one.
  vi.resetAllMocks();
  localStorage.clear();
});

test('an invitation outlives a bad network and a broken record, and is granted once', async () => {
  // This text fails to parse and never reaches the server, so the two rejections below belong to
  // `refused` and `friend`, in this order.
  norvanStorage.setJSON('pending_rewards', ['{broken']);
  manager.queueItem({ type: 'invite', playerId: 'refused' });
  manager.queueItem({ type: 'invite', playerId: 'friend' });
  server.processInvitation
    .mockRejectedValueOnce(new ServerError(409))
    .mockRejectedValueOnce(new ServerError(0));
  // The 409 drops `refused` for good, while status 0 puts `friend` back in the queue for the
  // second round.
  await manager.grantQueuedItems();

  server.processInvitation.mockReset().mockResolvedValue({ rewards: GIFTS, inviterName: '<b>Mo</b>' });
  // Both calls see a filled queue before their import resolves. The first to go on takes the
  // record and empties the store, so the other finds nothing.
  const granting = Promise.all([manager.grantQueuedItems(), manager.grantQueuedItems()]);
  // `textContent` holds the tags as plain characters, which shows that the name was escaped and
  // not rendered as bold.
  expect(await nextReward()).toContain('invite from <b>Mo</b>!\n\nHere is your 1 heart reward.');
  expect(await nextReward()).not.toContain('Welcome');
  await granting;
  expect(server.processInvitation).toHaveBeenCalledExactlyOnceWith('friend', 'tag');
  expect(addList).toHaveBeenCalledWith(['hats:missing']);
  // Hearts and coins share one spy, so two calls mean one sync each. The failed first round
  // returned before its sync.
  expect(syncWithServer).toHaveBeenCalledTimes(2);
  expect(norvanStorage.readJSON('pending_rewards')).toEqual([]);
});

test('the redeem dialog says why a code failed, and shows what the right one gave', async () => {
  const redeemed = manager.openRedeemModal();
  // Typing starts only once the dialog has finished its opening animation.
  const { $modal } = await vi.waitUntil(() => [...openModals].find(dialog => !dialog._isAnimating));
  const submit = async (code: string) => {
    await userEvent.fill($modal.querySelector('input')!, code);
    await userEvent.keyboard('{Enter}');
  };
  for (const [status, errorCode, text] of [
    [404, 'invalid_code', 'Invalid code.'],
    [409, 'code_already_claimed', "You've already claimed this code."],
    [0, 'no_answer', 'Something went wrong. Please try again later.'],
  ] as const) {
    // The dialog stays open after each failure, so every row types into the same input.
    server.redeemRewardCode.mockRejectedValueOnce(new ServerError(status, { errorCode }));
    await submit(errorCode);
    await expect.poll(() => $modal.textContent).toContain(text);
  }
  server.redeemRewardCode.mockResolvedValue({ rewards: GIFTS });
  await submit('right');
  expect(await nextReward()).toContain('1 Heart');
  expect(addList).toHaveBeenCalledWith(['hats:missing']);
  expect(await nextReward()).toContain("You've been awarded 50 coins!");
  await redeemed;
  // Hearts go from 10 to 11 and coins from 0 to 50; the faked sync changes neither.
  expect([partners.hearts.balance, partners.coins.balance]).toEqual([11, 50]);
});
