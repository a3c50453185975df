/*
 * Runs both balances against a stubbed server, and checks what a change sets off and which of two
 * competing values wins.
 */
import { expect, test, vi } from 'vitest';
import { Coins, Hearts } from './balances';

/**
 * Both tests share these mocks and nothing resets them, so the check that nothing was logged
 * relies on running first.
 */
const analytics = { logEvent: vi.fn(), logBranchEvent: vi.fn(), logFacebookAppEvent: vi.fn() };

test('a new balance reaches the screen, its listeners and, when it differs, the analytics', () => {
  document.body.innerHTML = '<b class="user-heart-amount"></b><b class="user-coin-amount"></b>';
  const events: unknown[] = [];
  window.addEventListener('heartsbalanceupdated', () => events.push('hearts'));
  window.addEventListener('item_balance_updated', event => events.push((event as CustomEvent).detail));
  const server = { getBalance: vi.fn(), setBalance: vi.fn() };
  const hearts = new Hearts(server, analytics);
  // The negative balance is raised to 0, which equals the starting value: the events go out, but
  // nothing is reported.
  hearts.setHearts(-5);
  expect(analytics.logEvent).not.toHaveBeenCalled();
  hearts.setHearts(12_345);
  new Coins(server, analytics, () => undefined).setCoins(12_345);
  // Hearts are shortened and coins are written in full, so the two elements read `12.3k` and
  // `12345`.
  expect(document.body.textContent).toBe('12.3k12345');
  expect(events).toEqual([
    'hearts',
    { item: 'hearts', value: 0 },
    'hearts',
    { item: 'hearts', value: 12_345 },
    { item: 'coins', value: 12_345 },
  ]);
  expect(analytics.logEvent).toHaveBeenCalledWith('User_Hearts_Updated', {
    hearts: 12_345,
    previousHearts: 0,
  });
});

test('a balance that was asked for before a payment does not undo it', async () => {
  // Collecting the resolvers lets the test hold the server's answer back until the payment is in.
  const answers: ((answer: { balance: number }) => void)[] = [];
  const getBalance = vi.fn(() => new Promise<{ balance: number }>(resolve => answers.push(resolve)));
  const coins = new Coins({ getBalance, setBalance: vi.fn() }, analytics, () => 30);
  const sync = coins.syncWithServer();
  expect(getBalance).toHaveBeenCalledWith('coins', 30);
  coins.setCoins(7);
  // `setCoins` has made the running request stale, so its 10 must not replace the 7.
  answers[0]!({ balance: 10 });
  await sync;
  expect(coins.balance).toBe(7);
});
