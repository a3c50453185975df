import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { startServices } from '../../plumbing/start';
import { wirePlayer } from '../../testing/wire-player';

const services = await startServices({ port: 0, state: 'memory' });
afterAll(() => services.stop());
afterEach(() => vi.useRealTimers());

let players = 0;
async function newPlayer() {
  const { playerId, ask } = await wirePlayer(services, `player-${++players}`);
  const game = (path: string, body?: object) => ask(`/game/v2${path}`, body);
  const hearts = async () => (await game('/getBalanceV2', { type: 'hearts' })).body.balance;
  return { playerId, ask, game, hearts };
}

test('a receipt is granted once, for the pack that was ordered, and only to one player', async () => {
  const [buyer, thief] = [await newPlayer(), await newPlayer()];
  const order = (await buyer.ask('/phone-store/orders', { productId: 'app.norvan.hearts1' })).body;
  const purchaseData = { ...order, productId: 'app.norvan.hearts8' };
  expect((await buyer.game('/verifyIAPV2', { purchaseData })).body).toEqual({
    hearts: 170,
    heartsGained: 50,
  });
  expect((await buyer.game('/verifyIAPV2', { purchaseData })).body).toEqual({ hearts: 170, heartsGained: 0 });
  for (const [data, status] of [
    [purchaseData, 400],
    [{ ...order, purchaseToken: 'forged' }, 400],
    [{ ...order, purchaseToken: 'test', type: 'browser-store' }, 403],
  ]) {
    expect((await thief.game('/verifyIAPV2', { purchaseData: data })).status).toBe(status);
  }
  expect(await thief.hearts()).toBe(120);
});

test('a player’s own code lasts, and is for others only', async () => {
  const [owner, friend] = [await newPlayer(), await newPlayer()];
  const code = (await owner.game('/createPromoCode')).body.rewardCode;
  expect((await owner.game('/createPromoCode')).body.rewardCode).toBe(code);
  expect((await owner.game('/redeemPromoCode', { code })).body.errorCode).toBe('invalid_code');
  expect((await friend.game('/redeemPromoCode', { code: code.toLowerCase() })).status).toBe(200);
  expect((await friend.game('/redeemPromoCode', { code })).body.errorCode).toBe('code_already_claimed');
});

test('an invitation pays both sides once, and never for oneself or a known device', async () => {
  const [inviter, guest, other] = [await newPlayer(), await newPlayer(), await newPlayer()];
  const invitation = { inviter: inviter.playerId, userDeviceTag: 'phone' };
  expect((await inviter.game('/processInvitationV2', invitation)).status).toBe(409);
  await guest.game('/updatePendingInvite', invitation);
  expect((await guest.game('/checkPendingInvite')).body).toEqual({ invitedPlayerId: inviter.playerId });
  const first = await guest.game('/processInvitationV2', invitation);
  expect((await guest.game('/processInvitationV2', invitation)).body).toEqual(first.body);
  expect((await other.game('/processInvitationV2', invitation)).status).toBe(409);
  expect(
    (await guest.game('/processInvitationV2', { inviter: other.playerId, userDeviceTag: 'new' })).status,
  ).toBe(409);
  expect([await inviter.hearts(), await guest.hearts(), await other.hearts()]).toEqual([121, 121, 120]);
});

test('the server counts the tasks, keeps the waits and pays from its own record', async () => {
  const [{ game, hearts }, stranger] = [await newPlayer(), await newPlayer()];
  let userDailyGoalsId = (await game('/getDailyGoals')).body.userProgress.id;
  const report = async (userProgress: number) =>
    (await game('/updateDailyGoalsProgress', { userDailyGoalsId, userProgress, hoursUntilNextDay: 0 })).body
      .progress;
  const claim = () =>
    game('/claimDailyGoalsRewardV2', { userDailyGoalsId, goalData: { reward_amount: 9999 } });
  expect((await claim()).status).toBe(409);
  await report(1);
  expect((await stranger.game('/claimDailyGoalsRewardV2', { userDailyGoalsId })).status).toBe(404);
  const { body } = await claim();
  expect((await claim()).body).toEqual(body);
  expect(await hearts()).toBe(140);

  userDailyGoalsId = body.userProgress.id;
  expect([await report(9), await report(1), await report(2)]).toEqual([1, 1, 2]);
  expect((await claim()).body.isNewGoal).toBe(false);
  expect((await game('/getNextDailyGoal')).body.goalData.id).toBe(2);

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 25 * 3_600_000 });
  userDailyGoalsId = (await game('/getNextDailyGoal')).body.userProgress.id;
  expect([await report(1), await report(2)]).toEqual([1, 1]);
});
