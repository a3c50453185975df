/*
 * Tests the sale of answers from the factory down to the dialogs, with only its partners replaced:
 * a server of mocks, a plain hearts object and a store in memory. Each test opens a sale, pays
 * through it and then checks the receipt, the balance and what was sent to the server. The
 * variable trueBalance plays the server's view of the hearts, apart from the balance that the app
 * believes in. A restart is played by building a new factory on the same store. Decisions are sent
 * later, so tests call catchUp before they look at them.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Decision } from '../../../contracts/game-server/decisions';
import { catchUp } from '../../core/timing/afterwards';
import { Modal } from '../../core/ui/dialogs/modal';
import { ServerError } from '../../net/server-error';
import { memoryStorage } from '../../storage/backing-storage';
import { LocalStore } from '../../storage/local-store';
import { AnswerPurchasingViewServiceFactory } from './answer-purchasing-view-service-factory';
import type { ChoicePaymentRequest } from './choice-purchase';

/**
 * A payable request for 12 hearts at branch hill. The second argument overrides fields of the
 * answer only, not of the request around it.
 */
const request = (num: number, more: object = {}) =>
  ({
    answer: { num, costType: 'heart', cost: 12, text: '', type: 'paid', ...more },
    ...{
      branchName: 'hill',
      isAuthor: false,
      bookId: 'b',
      requestedId: 'e',
      episodeId: 'e',
      episodeVersion: 2,
    },
  }) as ChoicePaymentRequest;

/** What the server would say; undefined while it can't be asked. */
let trueBalance: number | undefined;
const hearts = {
  balance: 12,
  isKnown: true,
  // Status 0 is below 400, so the service can't take this failure as proof that nothing was paid.
  async syncWithServer() {
    if (trueBalance === undefined) throw new ServerError(0);
    this.balance = trueBalance;
    return trueBalance;
  },
  setHearts(balance: number) {
    this.balance = balance;
  },
};
/**
 * By default a payment succeeds and leaves 0 hearts, and answer 7 at hill counts as bought before.
 */
const server = {
  payChoiceCost: vi.fn(async (_payment: object) => ({ balance: 0 })),
  getEpisodeDecisionHistory: vi.fn(async () => [
    { node_name: 'hill', answer_index: 7, has_paid: 1 as const },
  ]),
  rememberDecisions: vi.fn(async (_decisions: Decision[]): Promise<unknown> => ({})),
};
const openStore = vi.fn();
const logBranchEvent = vi.fn();
const keys = { getKeysByTrait: (traitId: string) => ({ traitId, count: 3 }) };
/**
 * Revision 5 differs from the requested episodeVersion 2, so a payment shows which of the two was
 * used.
 */
const catalogue = { getStoryData: () => ({ setting: { scene: 's', revision: 5 } }) };

let sales: AnswerPurchasingViewServiceFactory;
let isPlayingLive = false;
/**
 * The callback reads the variable at each call, so a test can begin a live session after the sale
 * was opened.
 */
const open = () => sales.create('e', () => isPlayingLive);
let store: LocalStore;
/**
 * Called again within a test, this is a restart: running payments and other state in memory are
 * gone, while the store keeps open payments and unsent decisions.
 */
function startApp() {
  const analytics = { logBranchEvent };
  const playerId = () => 'mina';
  sales = new AnswerPurchasingViewServiceFactory({
    analytics,
    catalogue,
    hearts,
    keys,
    openStore,
    server,
    store,
    playerId,
  });
}
beforeEach(() => {
  // Runs what the test before has left waiting, ahead of mockClear, so that those calls aren't
  // counted in the next test.
  catchUp();
  for (const mock of Object.values(server)) mock.mockClear();
  hearts.balance = 12;
  isPlayingLive = false;
  trueBalance = 12;
  store = new LocalStore(memoryStorage());
  startApp();
});
// Dialogs that stay open would be found by the document queries of later tests.
afterEach(() => Modal.$root.replaceChildren());

it('charges a double tap once, and never again for the same answer', async () => {
  const sale = await open();
  const paid = request(1, { data: { level: 2 }, traits: [{ id: 'humor' }], bonusContent: true });
  // The balance is 12, so a price of 12 is just affordable and 13 is not.
  expect([sale.canAffordAnswer(paid), sale.canAffordAnswer(request(1, { cost: 13 }))]).toEqual([true, false]);
  // Both calls start before either ends. They share the key of episode, branch and answer number,
  // so the second gets the promise of the first.
  const [receipt, second] = await Promise.all([
    sale.payForChoiceIfNecessary(paid),
    sale.payForChoiceIfNecessary(paid),
  ]);
  expect(second).toBe(receipt);
  expect(receipt).toMatchObject({
    success: true,
    paidActualCurrency: true,
    actualTransaction: { hearts: 12 },
  });
  expect(server.payChoiceCost.mock.calls).toEqual([
    [
      {
        ...{ type: 'hearts', level: 2, bonus: true, storyId: 'b', storyUid: 'e', episodeUid: 'e' },
        ...{ nodeId: 'hill', answerId: 1, revision: 5, trait: 'humor', traitKeyCount: 3 },
      },
    ],
  ]);
  expect(hearts.balance).toBe(0);
  // The logged cost is the answer's level, 2, and not the 12 hearts paid.
  expect(logBranchEvent.mock.calls[0]?.[2]).toMatchObject({ currency: 'hearts', cost: 2, branch: 'hill' });
  // The first payment was recorded in the history, so this one succeeds with an empty transaction.
  expect((await sale.payForChoiceIfNecessary(paid)).paidActualCurrency).toBe(false);
  expect(server.payChoiceCost).toHaveBeenCalledOnce();
});

it('takes nothing from authors, in live sessions, for other currencies and for what was bought before', async () => {
  const sale = await open();
  const isFree = (one: ChoicePaymentRequest) => !sale.requirePaymentForAnswer(one);
  const free = [{ ...request(1), isAuthor: true }, request(1, { costType: 'key' }), request(7)];
  // The last request is the counter-check: an ordinary answer for hearts does need payment.
  expect([...free, request(1)].map(isFree)).toEqual([true, true, true, false]);
  isPlayingLive = true;
  expect(isFree(request(1))).toBe(true);
  const live = await open();
  expect(await live.payForChoiceIfNecessary(request(1))).toMatchObject({
    success: true,
    actualTransaction: {},
  });
  expect(server.payChoiceCost).not.toHaveBeenCalled();
  // Without this, a decision still waiting to be sent would escape the check below.
  catchUp();
  expect(server.rememberDecisions).not.toHaveBeenCalled();
});

// Each row holds the status, the body, the balance afterwards and the dialog's text. A balance of
// 0 in the body is not taken over, so 12 stays. An empty message gives way to the general one. A
// 400 without an error code and any 403 show no dialog, and the 403 also leaves its balance of 1
// unused.
it.each([
  [
    402,
    { errorCode: 'insufficient_balance', message: 'Too few', balance: 7 },
    7,
    'Too fewGet More Hearts!OK',
  ],
  [
    500,
    { errorCode: 'closed', message: '', balance: 0 },
    12,
    expect.stringMatching(/^Something.*persists\.\s*OK$/),
  ],
  [500, { message: 'Sorry' }, 12, expect.stringMatching(/^Something/)],
  [400, { message: 'Sorry' }, 12, undefined],
  [403, { errorCode: 'invalid_user', balance: 1 }, 12, undefined],
])('answers a refusal with %i and %j', async (status, body, balance, dialog) => {
  server.payChoiceCost.mockRejectedValueOnce(ServerError.of({ status, body }));
  const sale = await open();
  const receipt = await sale.payForChoiceIfNecessary(request(1));
  expect(receipt).toMatchObject({ success: false, paidActualCurrency: false, actualTransaction: {} });
  expect(hearts.balance).toBe(balance);
  // Line breaks and the space around them are dropped, so the texts of message and buttons join
  // up. Without a dialog the result is undefined, as the last two rows expect.
  const text = document.querySelector('.modal-container')?.textContent?.replace(/\s*\n\s*/g, '');
  expect(text).toEqual(dialog);
  catchUp();
  expect(server.rememberDecisions).not.toHaveBeenCalled();
});

// The second column is what the server says of the balance just after the loss: 0 shows that the
// 12 hearts are gone, undefined means that it can't be asked.
it.each([
  ['at once', 0, false],
  ['at the next tap', undefined, false],
  ['after a restart', undefined, true],
])('honours a payment whose answer is lost %s, and never sends it again', async (_, balance, restarts) => {
  let sale = await open();
  server.payChoiceCost.mockRejectedValueOnce(new ServerError(0, { errorCode: 'no_answer' }));
  trueBalance = balance;
  const { success } = await sale.payForChoiceIfNecessary(request(1));
  // Only a visible deduction turns the lost answer into a success without a dialog.
  expect([success, document.querySelector('.modal') === null]).toEqual([balance === 0, balance === 0]);
  trueBalance = 0;
  await hearts.syncWithServer();
  if (restarts) {
    startApp();
    sale = await open();
  }
  // The balance is 0 by now, yet the answer is affordable: it is either recorded as paid or
  // matches the payment still open.
  expect(sale.canAffordAnswer(request(1))).toBe(true);
  expect((await sale.payForChoiceIfNecessary(request(1))).success).toBe(true);
  expect(server.payChoiceCost).toHaveBeenCalledOnce();
});

it('doesn’t pay again when a reward hides whether the lost payment arrived', async () => {
  const sale = await open();
  server.payChoiceCost.mockRejectedValueOnce(new ServerError(0, { errorCode: 'no_answer' }));
  trueBalance = undefined;
  await sale.payForChoiceIfNecessary(request(1));
  // With 30 hearts, more than the 12 before, the balance no longer tells whether 12 were taken.
  // The player gets the benefit of the doubt.
  trueBalance = 30;
  expect((await sale.payForChoiceIfNecessary(request(1))).success).toBe(true);
  expect(server.payChoiceCost).toHaveBeenCalledOnce();
});

// The true balance stays at 12, as before the payment, so nothing was taken and the second tap
// sends a new payment.
it('pays again what the balance shows to be unpaid', async () => {
  const sale = await open();
  server.payChoiceCost.mockRejectedValueOnce(new ServerError(0, { errorCode: 'no_answer' }));
  expect((await sale.payForChoiceIfNecessary(request(1))).success).toBe(false);
  expect((await sale.payForChoiceIfNecessary(request(1))).paidActualCurrency).toBe(true);
});

it('sends a lost decision again with the next one, and knows of it meanwhile, also after a restart', async () => {
  server.rememberDecisions.mockRejectedValueOnce(new Error('offline'));
  const sale = await open();
  await sale.payForChoiceIfNecessary(request(1));
  catchUp();
  startApp();
  const later = await open();
  // The server's history names only answer 7, so the knowledge of answer 1 comes from the store.
  expect(later.requirePaymentForAnswer(request(1))).toBe(false);
  await later.payForChoiceIfNecessary(request(3, { costType: 'free' }));
  catchUp();
  // The first call, which failed, is skipped. The lost decision goes out ahead of the new one, and
  // the free answer carries no hearts_paid.
  expect(server.rememberDecisions.mock.calls.slice(1)).toEqual([
    [[{ episode_uuid: 'e', node_name: 'hill', answer_index: 1, hearts_paid: 12 }]],
    [[{ episode_uuid: 'e', node_name: 'hill', answer_index: 3 }]],
  ]);
});
