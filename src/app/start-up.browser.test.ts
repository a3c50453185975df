/*
 * Runs StartUp against the real page markup, with a stubbed fetch and a store kept in a Map.
 * startWith takes the callbacks and stored entries through a start and hands back the init mock
 * and the error screen's texts. The tests then check either that init ran or that the error screen
 * appeared and a report was sent.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import page from '../../index.html?raw';
import type { Platform } from '../platform/platform';
import { app } from './registry';
import { StartUp } from './start-up';

const platform = {
  device: { sharedId: 'A1', deviceTag: 't', platform: 'browser', version: '1' },
  build: { version: '1.0.0' },
} as Platform;

/**
 * Addresses passed to fetch in the present test; emptied before each one.
 */
const requests: string[] = [];

beforeEach(() => {
  const { body } = new DOMParser().parseFromString(page, 'text/html');
  // Fresh elements for each test, since an error screen changes the page and a later test would
  // read the old texts.
  document.body.replaceChildren(...body.children);
  requests.length = 0;
  app.checkAccountLink = vi.fn();
  vi.stubGlobal('fetch', async (address: string) => {
    requests.push(address);
    return new Response('{}');
  });
});

const startWith = async (callbacks: (() => unknown)[], stored: Record<string, string> = {}) => {
  // Stays uncalled when a callback fails, which tells a stopped start from a finished one.
  const init = vi.fn();
  const entries = new Map(Object.entries(stored));
  const store = {
    get: (key: string) => entries.get(key) ?? null,
    set: (key: string, value: string | number) => void entries.set(key, String(value)),
  };
  const startUp = new StartUp({ platform, store, callbacks, init, reload: vi.fn() });
  // Called twice on purpose: the second call must return at once, or the callbacks and init would
  // run again.
  await startUp.deviceReady();
  await startUp.deviceReady();
  return {
    init,
    title: document.getElementById('error-manager__error-title')?.textContent,
    message: document.getElementById('error-manager__error-message')?.textContent,
  };
};

test('starts once when every callback has ended', async () => {
  // The first callback is async and the second is not; both have to be finished, in this order,
  // before init.
  const order: number[] = [];
  const { init } = await startWith([async () => order.push(1), () => order.push(2)]);
  expect(order).toEqual([1, 2]);
  expect(init).toHaveBeenCalledOnce();
});

/**
 * Takes 40 ms against the stored threshold of 10, so the timer has fired by the time the callback
 * ends.
 */
const slow = () => new Promise(resolve => setTimeout(resolve, 40));
/**
 * Holds a title but no message, so the slow case shows this title with the built-in message.
 */
const stored = JSON.stringify({ threshold: 10, title: { slowNetwork: 'Too slow' } });

// The rejection "x" is not the slow-network reason, so it selects the noNetwork texts. The lone
// "{" cannot be parsed and must leave the built-in texts in use.
test.each([
  [
    'a failed download',
    [() => Promise.reject(new Error('x'))],
    {},
    'No internet connection',
    'Please check your',
  ],
  ['a slow start', [slow], { bandwidthError: stored }, 'Too slow', 'Please switch to a faster'],
  [
    'unreadable settings',
    [() => Promise.reject(new Error('x'))],
    { bandwidthError: '{' },
    'No internet connection',
    'Please check',
  ],
])('%s ends on the error screen and is reported', async (_, callbacks, entries, title, message) => {
  const shown = await startWith(callbacks, entries as Record<string, string>);
  expect(shown.init).not.toHaveBeenCalled();
  expect(shown.title).toBe(title);
  expect(shown.message).toContain(message);
  // The query must name the event and carry a signature.
  expect(
    requests.some(address => address.includes('event=bandwidth_slow_network') && address.includes('sig=')),
  ).toBe(true);
});

test('the error screen keeps no picture that the lost line has broken', async () => {
  const [backdrop, marker] = document.querySelectorAll<HTMLImageElement>('#error-manager__container img');
  const broken = new Promise(resolve => marker!.addEventListener('error', resolve));
  // An address with no picture data fails to decode without any network. The error must have
  // happened before the start fails, because the error screen looks at the pictures' state then.
  marker!.src = 'data:,';
  await broken;
  await startWith([() => Promise.reject(new Error('x'))]);
  // The intact backdrop stays in the page and the broken marker is gone.
  expect([backdrop!.isConnected, marker!.isConnected]).toEqual([true, false]);
});
