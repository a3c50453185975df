/*
 * Starts the application against the real page markup with fake managers, and checks the order of
 * creation, the wait for the build file and the handling of a failure. `start` runs `init` to its
 * end and returns the root view mock with the parameters of the `Managers_Loaded` event, which the
 * tests compare.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import page from '../../index.html?raw';
import { runtime } from '../config/runtime';
import type { Platform } from '../platform/platform';
import { Application, type ManagerFactories } from './application';
import { MANAGER_ORDER } from './manager-order';

/**
 * Gives every manager a factory that makes nothing, so a test names only the ones it cares about.
 */
const ALL: object = Object.fromEntries(MANAGER_ORDER.map(name => [name, () => undefined]));
const platform = { device: { sharedId: 'A1', platform: 'browser' }, build: {} } as Platform;

beforeEach(() => {
  // The error screen's elements, which the last test reads, come from this markup.
  const { body } = new DOMParser().parseFromString(page, 'text/html');
  document.body.replaceChildren(...body.children);
  // A new `Response` for each call, since a body can be read only once.
  vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('{"build":"7"}'));
});

async function start(managers: object) {
  const logEvent = vi.fn();
  const createRootView = vi.fn();
  const application = new Application({
    platform,
    createAnalytics: () => ({ logEvent }),
    managers: { ...ALL, ...managers } as ManagerFactories,
    createRootView,
  });
  await application.init();
  const report = logEvent.mock.calls.find(([name]) => name === 'Managers_Loaded')?.[1];
  return { createRootView, report };
}

test('creates the managers in their order, then the root view', async () => {
  const order: string[] = [];
  const create = (name: string) => () => order.push(name);
  const { createRootView, report } = await start({
    compat: create('compat'),
    serverGateway: create('serverGateway'),
  });
  // `compat` was passed first, yet comes second: `MANAGER_ORDER` decides, not the order of the
  // object's keys.
  expect(order).toEqual(['serverGateway', 'compat']);
  // The step starts at 1 and rises after each manager, so a full run of three would report 4.
  expect(report).toEqual({ step: MANAGER_ORDER.length + 1, supportsES6: true });
  expect(createRootView).toHaveBeenCalledOnce();
});

test('a start doesn’t wait for the build file, whose number is taken when it comes', async () => {
  let answer = (_: Response) => {};
  // This request stays pending until the test calls `answer`, so `init` can finish only by giving
  // up its wait.
  vi.mocked(fetch).mockReturnValue(new Promise(resolve => (answer = resolve)));
  const { createRootView } = await start({});
  expect([runtime.BUILD_VERSION, createRootView.mock.calls.length]).toEqual([0, 1]);
  answer(new Response('{"build":"9"}'));
  await expect.poll(() => runtime.BUILD_VERSION).toBe('9');
});

test('a failing manager ends the start with a way to try again, and is named in the report', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { createRootView, report } = await start({
    serverGateway() {
      throw new TypeError('no address');
    },
  });
  // Here the step is the failing manager's place counted from 1, because it doesn't rise for a
  // factory that throws.
  expect(report).toMatchObject({
    step: MANAGER_ORDER.indexOf('serverGateway') + 1,
    error: 'TypeError',
    errorMessage: 'no address',
  });
  expect(createRootView).not.toHaveBeenCalled();
  expect(document.getElementById('error-manager__error-message')?.textContent).toBe(
    'Failed to initialise managers',
  );
  expect(document.getElementById('error-manager__error-cta')?.textContent).toBe('Reload');
});
