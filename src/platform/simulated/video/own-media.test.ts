/*
 * Checks how OwnMedia reacts when the system ends the microphone, with the browser's devices and
 * permissions stubbed. Each test asks for audio, waits for it to open, ends the track after a
 * chosen time and counts how often a device was opened.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { OwnMedia } from './own-media';

/** A phone whose microphone the system can end. */
function setUp() {
  const opened: EventTarget[] = [];
  const permission = Object.assign(new EventTarget(), { state: 'granted' });
  const getUserMedia = vi.fn(async () => {
    if (permission.state !== 'granted') throw new DOMException('Refused', 'NotAllowedError');
    opened.push(Object.assign(new EventTarget(), { stop() {} }));
    return { getTracks: () => opened.slice(-1) };
  });
  const enumerateDevices = async () => [{ kind: 'audioinput' }];
  vi.stubGlobal('navigator', {
    mediaDevices: { enumerateDevices, getUserMedia },
    permissions: { query: async () => permission },
  });
  // Only the clock that OwnMedia measures with is faked; the setTimeout in end must stay real, or
  // its promise would hang.
  vi.useFakeTimers({ toFake: ['performance'] });
  onTestFinished(() => void vi.useRealTimers().unstubAllGlobals());

  const player = { isWanted: true };
  // Asks again on every change, as BrowserVideo does through publish.
  const media: OwnMedia = new OwnMedia(kind => media.want(kind, player.isWanted));
  const opens = (count: number) =>
    vi.waitFor(() => expect([opened.length, media.tracks.audio]).toEqual([count, opened.at(-1)]));
  return {
    ...{ player, media, opened, opens, permission },
    async end(afterMs: number) {
      vi.advanceTimersByTime(afterMs);
      opened.at(-1)!.dispatchEvent(new Event('ended'));
      // Lets a reopening run its course, so an unchanged count means that none took place.
      await new Promise(resolve => setTimeout(resolve));
    },
  };
}

test('a microphone that the system has ended is opened again, but not over and over', async () => {
  const { media, opened, opens, end } = setUp();
  media.want('audio', true);
  await opens(1);
  await end(60_000);
  await opens(2);
  // 10 ms is under the 2000 of SHORTEST_USE, so the old request stays and blocks another opening.
  await end(10);
  expect([opened.length, media.tracks.audio]).toEqual([2, undefined]);
  // Giving the device up clears that request, and the next wish opens a third track.
  media.want('audio', false);
  media.want('audio', true);
  await opens(3);
});

test('one whose permission was withdrawn comes back with it', async () => {
  const { media, opens, end, permission } = setUp();
  media.want('audio', true);
  await opens(1);
  // The reopening after the end is now refused, which leaves OwnMedia waiting for the permission's
  // change event.
  permission.state = 'denied';
  await end(60_000);
  permission.state = 'granted';
  permission.dispatchEvent(new Event('change'));
  await opens(2);
});

test('one that nobody wants any more stays closed', async () => {
  const { player, media, opened, opens, end } = setUp();
  media.want('audio', true);
  await opens(1);
  player.isWanted = false;
  await end(60_000);
  expect([opened.length, media.tracks.audio]).toEqual([1, undefined]);
});
