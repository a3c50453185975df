/*
 * Tests purchases, account joining, codes, invitations and daily goals over the wire, against one
 * server that keeps its state in memory. All tests share that server, so each uses player names
 * and addresses of its own. The expected balances build on the 120 hearts with which a new player
 * starts. Most tests repeat a request on purpose, to show that the second one pays nothing.
 */
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { startServices } from '../../plumbing/start';
import { wirePlayer } from '../../testing/wire-player';
import { answerKey, paidAnswersOf } from '../decisions';

const EPISODE = 'an-episode';

/**
 * Port 0 lets the system pick a free port.
 */
const services = await startServices({ port: 0, state: 'memory' });
afterAll(() => services.stop());
// The last test moves the clock; this puts it back even if that test fails.
afterEach(() => vi.useRealTimers());

/**
 * Counts up across the tests, so that no two calls of newPlayer share a player.
 */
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
  // The device claims a bigger pack than it ordered. The grant below is still 50 hearts, from 120
  // to 170, because the server takes the product from its own order.
  const purchaseData = { ...order, productId: 'app.norvan.hearts8' };
  expect((await buyer.game('/verifyIAPV2', { purchaseData })).body).toEqual({
    hearts: 170,
    heartsGained: 50,
  });
  expect((await buyer.game('/verifyIAPV2', { purchaseData })).body).toEqual({ hearts: 170, heartsGained: 0 });
  // In turn: a token already granted to the buyer, a token without an order, and a test purchase
  // without the override.
  for (const [data, status] of [
    [purchaseData, 400],
    [{ ...order, purchaseToken: 'forged' }, 400],
    [{ ...order, purchaseToken: 'test', type: 'browser-store' }, 403],
  ]) {
    expect((await thief.game('/verifyIAPV2', { purchaseData: data })).status).toBe(status);
  }
  expect(await thief.hearts()).toBe(120);
});

test('a guest who signs in keeps the hearts, places and answers that they bought, not the gift', async () => {
  const owner = await wirePlayer(services, 'owner');
  const guest = await wirePlayer(services, 'guest');
  // The owner proves the address first, so the guest who proves it later joins the owner's
  // account, not the other way round.
  await owner.proveAddress(services, 'owner@example.org');
  // Opens a thread on the book, saves a place if a branch is named, and returns the branch at
  // which reading would resume. With an empty branch it changes no place, so it also serves to
  // look one up.
  const read = async ({ ask }: typeof guest, bookId: string, branchName: string) => {
    const { thread } = (await ask('PUT /engine/v2/threads', { bookId, mode: 0 })).body.data;
    const place = {
      episodeId: EPISODE,
      state: {},
      branchName,
      stepIndex: 1,
      isFinal: false,
      isSavePoint: false,
    };
    if (branchName) await ask(`PUT /engine/v2/threads/${thread.id}/save`, place);
    return (await ask(`GET /engine/v2/threads/${thread.id}/resume`)).body.data.latestResumePoint?.branchName;
  };
  // The three books cover the cases of joining: the owner has a place in 'begun', has 'opened'
  // without a place, and has not touched 'new'. The guest has a place in each.
  await read(owner, 'begun', 'mine');
  await read(owner, 'opened', '');
  for (const book of ['begun', 'opened', 'new']) await read(guest, book, 'guest');
  const order = (await guest.ask('/phone-store/orders', { productId: 'app.norvan.hearts1' })).body;
  await guest.ask('/game/v2/verifyIAPV2', { purchaseData: order });
  // Marks the answer as paid directly in the state, so no hearts are spent and the balance below
  // stays simple.
  services.state.transaction(() => {
    paidAnswersOf(services.state).set(`guest ${answerKey(EPISODE, 'intro', 0)}`, true);
  });
  const decisions = [{ episode_uuid: EPISODE, node_name: 'intro', answer_index: 0 }];
  await guest.ask('/game/v2/rememberDecisions', { decisions });

  await guest.proveAddress(services, 'owner@example.org');
  const places = ['begun', 'opened', 'new'].map(book => read(guest, book, ''));
  // The owner's place wins where there is one; the guest's fills the other two.
  expect(await Promise.all(places)).toEqual(['mine', 'guest', 'guest']);
  const history = await guest.ask('/game/v2/getDecisionHistoryForPlaythrough', { episode_id: EPISODE });
  expect(history.body).toMatchObject([{ answer_index: 0, has_paid: true }]);
  const hearts = async () => (await guest.ask('/game/v2/getBalanceV2', { type: 'hearts' })).body.balance;
  // The owner's 120 and the 50 that the guest bought; the guest's own starting 120 are not added.
  expect(await hearts()).toBe(170);
  await guest.ask('/game/v2/setPrimaryUser', { primaryId: 'guest' });
  expect(await hearts()).toBe(170);
});

test('a player’s own code lasts, and is for others only', async () => {
  const [owner, friend] = [await newPlayer(), await newPlayer()];
  const code = (await owner.game('/createPromoCode')).body.rewardCode;
  expect((await owner.game('/createPromoCode')).body.rewardCode).toBe(code);
  // The owner is told that the code is invalid, not that it was claimed.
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
  // Equal bodies include equal balances, so the repeat paid nothing.
  expect((await guest.game('/processInvitationV2', invitation)).body).toEqual(first.body);
  // Another new player with the same device tag is refused.
  expect((await other.game('/processInvitationV2', invitation)).status).toBe(409);
  // The device tag is new here, so the refusal comes from the change of inviter.
  expect(
    (await guest.game('/processInvitationV2', { inviter: other.playerId, userDeviceTag: 'new' })).status,
  ).toBe(409);
  expect([await inviter.hearts(), await guest.hearts(), await other.hearts()]).toEqual([121, 121, 120]);
});

test('an invitation from a phone that has joined an account pays the account', async () => {
  const [first, second, guest] = await Promise.all(
    ['first-phone', 'second-phone', 'invited'].map(id => wirePlayer(services, id)),
  );
  await first!.proveAddress(services, 'inviter@example.org');
  await second!.proveAddress(services, 'inviter@example.org');
  // This is the second phone's own id; the server has to trace it to the first phone's player, who
  // proved the address before.
  const inviter = second!.playerId;
  await guest!.ask('/game/v2/updatePendingInvite', { inviter });
  expect((await guest!.ask('/game/v2/checkPendingInvite')).body.invitedPlayerId).toBe('first-phone');
  await guest!.ask('/game/v2/processInvitationV2', { inviter, userDeviceTag: 'third phone' });
  expect((await second!.ask('/game/v2/getBalanceV2', { type: 'hearts' })).body.balance).toBe(121);
});

test('the server counts the tasks, keeps the waits and pays from its own record', async () => {
  const [{ game, hearts }, stranger] = [await newPlayer(), await newPlayer()];
  let userDailyGoalsId = (await game('/getDailyGoals')).body.userProgress.id;
  // Zero hours is below the accepted minimum, so the server sets a wait of 24 hours instead.
  const report = async (userProgress: number) =>
    (await game('/updateDailyGoalsProgress', { userDailyGoalsId, userProgress, hoursUntilNextDay: 0 })).body
      .progress;
  // The reward sent by the device must have no effect: the claim pays 20, from 120 to 140.
  const claim = () =>
    game('/claimDailyGoalsRewardV2', { userDailyGoalsId, goalData: { reward_amount: 9999 } });
  expect((await claim()).status).toBe(409);
  await report(1);
  expect((await stranger.game('/claimDailyGoalsRewardV2', { userDailyGoalsId })).status).toBe(404);
  const { body } = await claim();
  expect((await claim()).body).toEqual(body);
  expect(await hearts()).toBe(140);

  userDailyGoalsId = body.userProgress.id;
  // The awaits in the array run one after another, which the expected counts depend on.
  expect([await report(9), await report(1), await report(2)]).toEqual([1, 1, 2]);
  // The claim succeeds, but goal 3 has to wait until the next day, so the answer still holds goal
  // 2.
  expect((await claim()).body.isNewGoal).toBe(false);
  expect((await game('/getNextDailyGoal')).body.goalData.id).toBe(2);

  // Only Date is faked, so real timers keep the requests running. 25 hours is past the 24-hour
  // wait.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 25 * 3_600_000 });
  userDailyGoalsId = (await game('/getNextDailyGoal')).body.userProgress.id;
  // The third goal counts one episode a day, so the second report changes nothing.
  expect([await report(1), await report(2)]).toEqual([1, 1]);
});
