/*
 * Tests AnalyticsManager with a fake phone, a fake store and two spies that stand in for the bug
 * tracker and the in-house service. Those two spies are shared by all tests, so their calls are
 * cleared after each one, while each test asks for a phone and a store of its own. The clock
 * stands still unless a test advances it, which makes timestamps and sessions exact.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { app } from '../../app/registry';
import { runtime } from '../../config/runtime';
import { fakePhone, fakeStore } from '../testing/fake-phone';
import { AnalyticsManager } from './analytics-manager';

const addBreadcrumb = vi.fn();
const logInhouse = vi.fn();
/**
 * Works only after a call: for an unused sink it returns undefined, and reading an element of that
 * fails the test.
 */
const lastOf = (sink: { mock: { lastCall?: unknown[] } }) =>
  sink.mock.lastCall as [string, Record<string, unknown>];

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 });
  runtime.BUILD_VERSION = 7;
  app.Managers = { bugTracking: { addBreadcrumb }, inhouseAnalytics: { logEvent: logInhouse } } as never;
});
afterEach(() => {
  vi.useRealTimers();
  vi.clearAllMocks();
  app.Managers = {} as never;
});

test('sends each event to every service, and leaves the caller’s records alone', () => {
  const { platform, social, productAnalytics } = fakePhone('ios');
  const analytics = new AnalyticsManager(platform, fakeStore());
  // Frozen, so a write to the caller's record would throw. "Screen" and "screen" become the same
  // key in lower case, and the later one wins with "new".
  const params = Object.freeze({ Screen: 'old', screen: 'new', link: 'https://x.example/?deviceId=abc&a=1' });
  const data = Object.freeze({ from: 'device-secret' });
  analytics.logEvent('Story_Started', params, data);

  expect(addBreadcrumb).toHaveBeenCalledWith('Story_Started');
  // The version is added before the keys are lowered, hence "jsversion". Masking reaches into the
  // link's query and into the JSON text of "data" as well.
  const sent = {
    screen: 'new',
    link: 'https://x.example/?deviceId=•••&a=1',
    jsversion: '7',
    data: '{"from":"•••","player_id":"ab12"}',
  };
  expect(productAnalytics.logEvent).toHaveBeenCalledWith('story_started', sent);
  expect(social.logEvent).toHaveBeenCalledWith('story_started', sent);
  expect(logInhouse).toHaveBeenCalledWith(
    'story_started',
    expect.objectContaining({ ...sent, _event_id: 1 }),
  );

  // The fourth argument holds back the social network, and the list of ignored events holds back
  // product analytics; the in-house service still gets its second event, even with null
  // parameters.
  analytics.logEvent('Story_Step', null, undefined, true);
  expect(productAnalytics.logEvent).toHaveBeenCalledTimes(1);
  expect(social.logEvent).toHaveBeenCalledTimes(1);
  expect(logInhouse).toHaveBeenCalledTimes(2);
});

test('adds the version to fewer than ten parameters', () => {
  const { platform, social } = fakePhone('ios');
  const analytics = new AnalyticsManager(platform, fakeStore());
  const parameters = (count: number) =>
    Object.fromEntries(Array.from({ length: count }, (_, i) => [`p${i}`, i]));
  // Only the caller's own parameters count towards the limit of ten, not the added "data": nine
  // still get the version, ten don't.
  analytics.logEvent('nine', parameters(9));
  expect(lastOf(social.logEvent)[1]).toHaveProperty('jsversion');
  analytics.logEvent('ten', parameters(10));
  expect(lastOf(social.logEvent)[1]).not.toHaveProperty('jsversion');
});

test('never fails, and no failing service keeps an event from the others', () => {
  const { platform, social, productAnalytics } = fakePhone('android');
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Each of the three throws once, on the single event below, so the in-house service is reached
  // only if every failure is caught separately.
  for (const sink of [addBreadcrumb, productAnalytics.logEvent, social.logEvent]) {
    sink.mockImplementationOnce(() => {
      throw new Error('away');
    });
  }
  new AnalyticsManager(platform, fakeStore()).logEvent('opened');
  expect(logInhouse).toHaveBeenCalledTimes(1);
});

test('tells a desktop browser’s events to the bug tracker and the in-house server only', () => {
  const { platform, social, productAnalytics } = fakePhone('browser');
  new AnalyticsManager(platform, fakeStore()).logEvent('opened');
  expect(addBreadcrumb).toHaveBeenCalled();
  expect(logInhouse).toHaveBeenCalled();
  expect([...social.logEvent.mock.calls, ...productAnalytics.logEvent.mock.calls]).toEqual([]);
});

test('counts events over restarts, and starts a session after five minutes of silence', () => {
  const { platform } = fakePhone('browser');
  const store = fakeStore();
  const analytics = new AnalyticsManager(platform, store);
  // Moves the clock, logs an event and returns the session which that event was given.
  const sessionAfter = (ms: number) => {
    vi.advanceTimersByTime(ms);
    analytics.logEvent('tick');
    return lastOf(logInhouse)[1]._client_session;
  };
  // The events fall at 1,000,000, 1,300,000 and 1,600,001. A gap of exactly 300,000 keeps the
  // session; the next, one millisecond longer, starts one named after its own timestamp.
  expect([0, 300_000, 300_001].map(sessionAfter)).toEqual([1_000_000, 1_000_000, 1_600_001]);
  // A new manager on the same store stands for a restart: three events were counted before, so
  // this one is the fourth.
  new AnalyticsManager(platform, store).logEvent('tick');
  expect(lastOf(logInhouse)[1]).toMatchObject({ _event_id: 4, _timestamp: 1_600_001 });
});

// A numeric amount takes precedence; without it the price text is parsed, so "4,99 €" becomes
// 4.99.
test.each([
  ['the price text', { price: '4,99 €', currency: 'EUR', sale: '' }, 4.99],
  ['the store’s own number', { price: '4,99 €', amount: 4.5, currency: 'EUR', sale: '' }, 4.5],
])('reports a purchase with %s', (_, productData, value) => {
  const { platform, social } = fakePhone('android');
  const analytics = new AnalyticsManager(platform, fakeStore());
  const purchase = { productId: 'p1', player_id: 'me' };
  // The product travels as JSON text, so only the outer keys are lowered and the ones inside keep
  // their spelling. The purchase report is sent on Android alone.
  analytics.logEvent('IAP_Purchase', { ...purchase, productData: JSON.stringify(productData) });
  expect(social.logPurchase).toHaveBeenCalledWith(value, 'EUR', {
    sale: '',
    productid: 'p1',
    player_id: 'me',
  });
});

test('tells the deep-link service of a product without gaps', () => {
  const { platform, attribution } = fakePhone('ios');
  const analytics = new AnalyticsManager(platform, fakeStore());
  // The missing prices and store type get fallback values, while a missing transaction id leaves
  // its property out altogether.
  analytics.logBranchCommerceEvent('PURCHASE', { id: 'p1', key: 'hearts4' });
  const [name, properties] = lastOf(attribution.logCommerceEvent);
  expect(name).toBe('PURCHASE');
  expect(properties).toMatchObject({
    revenue: '0.00',
    searchQuery: 'hearts4',
    customData: { id: 'p1', price: '0.00', storeType: 'unknown' },
  });
  expect(properties).not.toHaveProperty('transactionID');
  // An event without a name is dropped, which is why just one call is expected below.
  analytics.logBranchEvent('');
  analytics.logBranchEvent('ACHIEVE_LEVEL', null, { level: 2 });
  expect(attribution.logEvent.mock.calls).toEqual([['ACHIEVE_LEVEL', { customData: { level: 2 } }]]);
});
