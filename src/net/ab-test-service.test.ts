/*
 * Checks how long test values are reused, what a failed request leaves behind, and which tests a
 * lookup by name accepts, with a fake clock and a fake wire.
 */
import { expect, it, vi } from 'vitest';
import { ABTestService } from './ab-test-service';
import { fakeWire } from './testing/fake-wire';

const test = { name: 'rain', namespace: 'episodes', mainKey: 'b1', secondaryKey: '2' };
const VALUE = { test, cohort: { name: 'control', payload: { revision: 1 } } };

it('asks again once its answer is old, and keeps it through a failure', async () => {
  // The service's last update time starts at 0, so the clock must start more than 600,000 ms later
  // or the first call would count as cached.
  vi.useFakeTimers({ now: 10_000_000 });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { client, requests, answer } = fakeWire({ body: { ok: true, tests: [VALUE] } });
  const service = new ABTestService({
    http: client(),
    abTestUrl: 'http://ab',
    authHeaders: () => ({}),
    cacheTime: async () => 600,
    logEvent: vi.fn(),
  });
  await service.getTestValues();
  // 600 seconds are 600,000 ms: exactly at the limit the answer still counts as fresh, hence one
  // request.
  vi.advanceTimersByTime(600_000);
  expect(await service.getTestValues()).toEqual([VALUE]);
  expect(requests).toHaveLength(1);
  answer({ status: 500 });
  expect(await service.getTestValues(true)).toBeNull();
  expect(service.getTestValuesCached()).toEqual([VALUE]);

  // This end time lies before the fake clock's present, so the lookup passes over the first entry.
  const ended = { ...VALUE, test: { ...test, endTime: '1970-01-01T00:00:01Z' } };
  expect(ABTestService.getTestByName([ended, VALUE], 'rain', 'b1', '2')).toBe(VALUE);
  expect(ABTestService.getTestByName([VALUE], 'rain', 'b1')).toBeNull();
  vi.useRealTimers();
});
