/*
 * Exercises StoreManager and the product readers against a scripted phone store and a mocked
 * server. openStore builds the manager on top of fakePort, and its buy helper places an order,
 * lets the test fire store events, then drains the fake timers until the purchase settles. An
 * approval goes from the port's 'approved' event through verify to 'verified'. The tests then
 * compare the answer, the logged failure codes, the hearts that were set and the receipts still
 * open, which show whether a payment was finished or can be tried again.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ProductItem } from '../../../contracts/game-server/economy';
import { showHeartsBought } from '../../app/purchase/purchase-dialogs';
import { ServerError } from '../../net/server-error';
import type { DeviceInformation } from '../../platform/platform';
import {
  type PhoneReceipt,
  PURCHASE_ERROR,
  type PurchaseError,
  type PurchasesPort,
} from '../../platform/ports/purchases-port';
import { readProducts, toStoreItem } from './products';
import { testReceipt } from './receipts';
import { StoreManager } from './store-manager';
import type { StorePartners } from './store-partners';

// Vitest hoists this call above the imports, so modules that import the dialogs receive the mock.
vi.mock('../../app/purchase/purchase-dialogs', () => ({ showHeartsBought: vi.fn() }));

const entry = (name: string, more: Partial<ProductItem> = {}) =>
  ({
    name,
    storeId: name,
    sortOrder: 5,
    activeView: 'hearts',
    isPremium: 1,
    amount: 10,
    productType: 'hearts',
    ...more,
  }) as ProductItem;

/** A phone's store that does only what the test tells it to. */
function fakePort() {
  const handlers: [string, (detail: never) => void][] = [];
  // Handlers run synchronously in the order of registration, so whatever they do before their
  // first await is done when emit returns.
  const emit = (event: string, detail: unknown) => {
    for (const [name, handler] of handlers) if (name === event) handler(detail as never);
  };
  const product = (id: string) => ({
    id,
    offers: [{ productId: id, pricingPhases: [{ price: '4,99 €', currency: 'EUR' }] }],
  });
  const open = new Map<string, PhoneReceipt>();
  const port = {
    register() {},
    on: (event: string, handler: () => void) => handlers.push([event, handler]),
    // Looks the handler up by identity and ignores the event name, so one function registered for
    // two events would lose its first registration.
    off: (_: string, handler: () => void) => {
      const index = handlers.findIndex(([, known]) => known === handler);
      if (index >= 0) handlers.splice(index, 1);
    },
    // Only 'pack' is announced as updated, which is why 'other' keeps its '$0.00' price in the
    // catalogue test.
    initialize: async () => emit('updated', product('pack')),
    async update() {},
    get: vi.fn((id: string): unknown => product(id)),
    order: vi.fn(async (): Promise<PurchaseError | undefined> => undefined),
    // Computed on each read, so a receipt disappears from here as soon as its finish has run.
    get verifiedReceipts() {
      return [...open.values()];
    },
  };
  // Opens the receipt before telling the manager, because finish deletes it by id and may run
  // during the events. Approving the same id twice replaces the entry, so the map still holds one
  // receipt.
  function approve(id: string, { state = 'approved', type = 'android-playstore', productId = 'pack' } = {}) {
    const source = { products: [{ id: productId }], state: state as 'approved' };
    const finish = () => open.delete(id);
    const receipt = {
      nativeTransactions: [{ id, type, receipt: '{}' }],
      sourceReceipt: { transactions: [source] },
      finish,
    };
    open.set(id, receipt);
    // The 'verified' event fires only if the listener calls verify; an approval that is turned
    // down earlier never gets that far.
    emit('approved', { ...source, transactionId: id, finish, verify: () => emit('verified', receipt) });
  }
  return { port, open, approve, fail: (code: number) => emit('error', { code }) };
}

async function openStore({ platform = 'Android', hasPort = true } = {}) {
  const phone = fakePort();
  const server = {
    getIAPItems: vi.fn(async () => ({
      productItems: [entry('pack', { strikeoutPriceMultiplier: 2 }), entry('other')],
    })),
    checkPurchaseState: vi.fn(async (): Promise<object> => ({})),
    verifyIAP: vi.fn(async () => ({ hearts: 110, heartsGained: 10 })),
  };
  const failures: unknown[] = [];
  // Keeps the error codes of IAP_FAILED in order and drops other events, so an empty list means
  // that no failure was logged.
  const logEvent = (name: string, { errorcode }: { errorcode?: number }) =>
    name === 'IAP_FAILED' && failures.push(errorcode);
  const setHearts = vi.fn();
  const purchases = hasPort ? (phone.port as object as PurchasesPort) : undefined;
  const store = new StoreManager({ device: { platform } as DeviceInformation, purchases }, {
    server,
    analytics: { logEvent, logBranchCommerceEvent() {} },
    flags: { get: async () => undefined },
    configuration: { getValue: () => null },
    user: { id: 'me' },
    hearts: { setHearts },
    rootView: { screenClassName: 'iap', resetViewport() {} },
  } as object as StorePartners);
  await store.build();
  await store.build();
  // Timers become fake after both builds, so the builds run in real time and just the purchases
  // depend on runAllTimersAsync.
  vi.useFakeTimers();
  /** Starts a purchase; `afterOrder` is what happens once the order is placed. */
  async function buy(afterOrder?: () => void) {
    // Not awaited yet: the purchase can't settle before the timers have run and the test has sent
    // its store events.
    const answer = store.purchaseItem('pack');
    // Lets the order be placed first, so that afterOrder meets a purchase that is already waiting
    // for the store.
    await vi.runAllTimersAsync();
    afterOrder?.();
    await vi.runAllTimersAsync();
    // However a purchase ends, it must release the manager, or the next one would be refused.
    expect(store.purchaseInProgress).toBe(false);
    return answer;
  }
  return { ...phone, store, server, failures, setHearts, buy };
}
type Store = Awaited<ReturnType<typeof openStore>>;

// The dialog mock is shared by the whole module, so its calls are cleared for each test. The fixed
// language makes the computed price come out as '€9.98' on any machine.
beforeEach(() => {
  vi.clearAllMocks();
  vi.stubGlobal('navigator', { language: 'en-US' });
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
});
afterEach(() => vi.useRealTimers());

// The two entries named 'a' add up to 10 + 5 = 15 hearts. Being first in the configuration moves
// 'b' from sort order 9 to 1, ahead of 'a' with 5. 'coffee4' is left out, and 'gone', which has no
// entry, adds nothing.
test('the configuration overrides the server’s entries, and entries of one name make one pack', () => {
  const entries = [entry('a'), entry('a', { amount: 5 }), entry('b', { sortOrder: 9 }), entry('coffee4')];
  const products = readProducts(entries, [
    { name: 'b', premium: false, label: 'Best', activeView: 'all' },
    { name: 'gone' },
  ]);
  expect(products).toMatchObject([
    { key: 'b', order: 1, isPremium: false, discountLabel: 'Best', activeView: 'all' },
    { key: 'a', order: 5, isPremium: true, discountLabel: null, activeView: 'hearts' },
  ]);
  expect(toStoreItem(products[1]!).hearts).toBe(15);
  expect(() => readProducts([entry('a', { amount: 0 })], []).map(toStoreItem)).toThrow('Bad product amount');
  expect(() => readProducts([entry('a', { productType: 'coins' })], []).map(toStoreItem)).toThrow(
    'Bad product type',
  );
});

test('only priced packs are offered, and a failed request keeps the catalogue', async () => {
  const { store, server } = await openStore();
  // Fails just the third build; the first two in openStore have already filled the catalogue.
  server.getIAPItems.mockRejectedValueOnce(new ServerError(0));
  await store.build();
  // The struck-out price is 4.99 times the multiplier 2, formatted for the language, while the
  // price itself stays as the phone's store wrote it.
  expect(store.getItemsForType('hearts')).toMatchObject([{ price: '4,99 €', strikeoutprice: '€9.98' }]);
  // A type without packs gives null, not an empty list.
  expect(store.getItemsForType('coins')).toBeNull();
  expect(store.getItems()[1]?.price).toBe('$0.00');
});

interface Case {
  /**
   * Runs before the purchase starts, to prepare the server or the port.
   */
  before?(store: Store): unknown;
  /**
   * Runs once the order is placed, to send what the phone's store reports.
   */
  after?(store: Store): unknown;
  phone?: Parameters<typeof openStore>[0];
  isGranted?: boolean;
  failures?: number[];
  /**
   * How many times verifyIAP is expected to be called; none if left out.
   */
  checks?: number;
  /**
   * Whether the receipt remains unfinished, so that the payment can still be granted later.
   */
  staysOpen?: boolean;
}
const approved = ({ approve }: Store) => approve('t');
/**
 * Rejects one verification only, so a later attempt with the same receipt succeeds.
 */
const refusing = (status: number) => (store: Store) =>
  store.server.verifyIAP.mockRejectedValueOnce(new ServerError(status));

// A refusal with 400 finishes the receipt, while 0, 500 and 455 leave it open for another attempt.
// Code 6777010 doesn't end a purchase on Android, where the approval that follows still grants it;
// on iOS it ends the purchase ungranted, with no failure logged.
test.each<[string, Case]>([
  ['approved', { after: approved, isGranted: true, checks: 1 }],
  ['approved twice', { after: store => [approved(store), approved(store)], isGranted: true, checks: 2 }],
  ['refused', { before: refusing(400), after: approved, failures: [6007], checks: 1 }],
  ...[0, 500, 455].map((status): [string, Case] => [
    `answered with ${status}`,
    { before: refusing(status), after: approved, failures: [6007], checks: 1, staysOpen: true },
  ]),
  [
    'not approved',
    { after: ({ approve }) => approve('t', { state: 'pending' }), failures: [6006], staysOpen: true },
  ],
  [
    'with an odd receipt',
    { after: ({ approve }) => approve('t', { type: 'odd' }), failures: [6007], staysOpen: true },
  ],
  [
    'of an unknown product',
    { after: ({ approve }) => approve('t', { productId: 'x' }), failures: [6007], checks: 1 },
  ],
  ['without an offer', { before: ({ port }) => port.get.mockReturnValue(undefined), failures: [6003] }],
  [
    'whose state check fails',
    { before: ({ server }) => server.checkPurchaseState.mockRejectedValue(new Error()), failures: [6007] },
  ],
  [
    'that the server supplies',
    {
      // There is no approval from the phone in this case: the receipt in the server's answer is
      // verified and granted by itself.
      before: ({ server }) => server.checkPurchaseState.mockResolvedValue(testReceipt('pack', 'me')),
      isGranted: true,
      checks: 1,
    },
  ],
  [
    'with an empty receipt of the server',
    { before: ({ server }) => server.checkPurchaseState.mockResolvedValue({ a: 1 }), failures: [6007] },
  ],
  [
    'that is cancelled',
    { before: ({ port }) => port.order.mockResolvedValue({ code: PURCHASE_ERROR.PAYMENT_CANCELLED }) },
  ],
  [
    'while Android consumes',
    { after: store => [store.fail(6777010), approved(store)], isGranted: true, checks: 1 },
  ],
  ['with that error on iOS', { phone: { platform: 'iOS' }, after: ({ fail }) => fail(6777010) }],
  ['on a phone without a store', { phone: { hasPort: false } }],
  ['in the test store', { phone: { platform: 'browser', hasPort: false }, isGranted: true, checks: 1 }],
])(
  'a purchase %s ends',
  async (_, { phone, before, after, isGranted = false, failures = [], checks = 0, staysOpen }) => {
    const store = await openStore(phone);
    before?.(store);
    expect(await store.buy(() => after?.(store))).toBe(isGranted);
    expect(store.failures).toEqual(failures);
    expect(store.server.verifyIAP).toHaveBeenCalledTimes(checks);
    expect(store.open.size).toBe(staysOpen ? 1 : 0);
    // The balance is set to the server's total of 110, not raised by the 10 hearts gained.
    expect(store.setHearts.mock.lastCall).toEqual(isGranted ? [110] : undefined);
    // The buyer learns the result from the answer of purchaseItem, so the dialog is kept for
    // grants outside a running purchase.
    expect(showHeartsBought).not.toHaveBeenCalled();
  },
);

// The first purchase is paid, but its verification fails with 500 and leaves the receipt open. The
// second attempt sends that receipt again: error 7 then counts as a successful purchase, whereas a
// cancelled one answers false although the old payment is granted.
test.each([
  ['"already owned"', true],
  ['a cancelled payment', false],
])('after %s a payment that was never granted goes to the server', async (_, isOwned) => {
  const store = await openStore();
  refusing(500)(store);
  await store.buy(() => approved(store));
  if (!isOwned) store.port.order.mockResolvedValue({ code: PURCHASE_ERROR.PAYMENT_CANCELLED });
  expect(await store.buy(() => isOwned && store.fail(7))).toBe(isOwned);
  expect(store.setHearts).toHaveBeenCalledWith(110);
  expect(store.open.size).toBe(0);
});

// Error 1 ends the purchase with 6005, so the approval arrives with nobody waiting and the dialog
// reports the 10 hearts. The same transaction approved again during a new purchase must neither
// grant nor announce anything.
test('an approval after an error is granted and told once; its repeat buys nothing', async () => {
  const store = await openStore();
  expect(await store.buy(() => store.fail(1))).toBe(false);
  approved(store);
  await vi.runAllTimersAsync();
  expect(await store.buy(() => approved(store))).toBe(false);
  expect(showHeartsBought).toHaveBeenCalledExactlyOnceWith(10);
  expect([store.failures, store.open.size]).toEqual([[6005], 0]);
});

test('a second purchase, a build and another pack’s receipt leave the running purchase alone', async () => {
  const { store, approve, server } = await openStore();
  const first = store.purchaseItem('pack');
  expect(await store.purchaseItem('other')).toBe(false);
  await vi.runAllTimersAsync();
  await store.build();
  await store.build();
  // A receipt for another product must not be taken as the answer to the running purchase.
  approve('old', { productId: 'other' });
  await vi.runAllTimersAsync();
  expect(store.purchaseInProgress).toBe(true);
  approve('t');
  expect(await first).toBe(true);
  // The two requests match the two builds in openStore, so those made during the purchase add
  // none.
  expect(server.getIAPItems).toHaveBeenCalledTimes(2);
});
