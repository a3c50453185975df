/*
 * Checks the polling cycle with fake timers and a stubbed server. The tests settle each request by
 * hand, so they choose the order in which answers arrive.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { app } from '../../app/registry';
import { StreamsFeedManager } from './streams-feed-manager';

afterEach(() => void vi.useRealTimers());

function setUp() {
  vi.useFakeTimers();
  const requests: { resolve(answer: object): void; reject(): void }[] = [];
  const getMultiplayerLobbiesForStrip = () =>
    new Promise((resolve, reject) => requests.push({ resolve, reject }));
  Object.assign(app.Managers, { serverMultiplayer: { getMultiplayerLobbiesForStrip } });
  Object.assign(app, { footer: { startScheduleAnimation() {}, stopScheduleAnimation() {} } });
  return { poller: new StreamsFeedManager(), requests };
}

test('an older answer never replaces a newer one, and one cycle remains', async () => {
  const { poller, requests } = setUp();
  // The second start returns at once, as the first is still loading. The forced third goes
  // through, so requests[1] belongs to it.
  const polls = [poller.start(), poller.start(), poller.start(true)];
  requests[1]!.resolve({ lobbies: [{ sessionId: 2 }] });
  requests[0]!.resolve({ lobbies: [{ sessionId: 1 }] });
  await Promise.all(polls);
  expect(poller.getStreamsResult().lobbies).toEqual([{ sessionId: 2 }]);
  await vi.advanceTimersByTimeAsync(15_000);
  // Two requests from the starts and one from the single timer that is left. A second surviving
  // timer would make four.
  expect(requests).toHaveLength(3);
});

test('neither a failing subscriber nor a failed request ends the cycle', async () => {
  const { poller, requests } = setUp();
  const heard = vi.fn();
  const answer = { lobbies: [{ sessionId: 1 }] };
  poller.subscribe('broken', () => {
    throw new Error('broken');
  });
  poller.subscribe('sound', heard);
  void poller.start();
  requests[0]!.resolve(answer);
  await vi.advanceTimersByTimeAsync(15_000);
  requests[1]!.reject();
  await vi.advanceTimersByTimeAsync(15_000);
  // The second call repeats the old answer: a failed request keeps the list and still notifies.
  expect(heard.mock.calls).toEqual([[answer], [answer]]);
  expect(requests).toHaveLength(3);
});
