/*
 * Tests BugTrackingManager against a reporting client made of spies. The manager hands its options
 * to the client while it is constructed, and the tests run the beforeSend among them to see what
 * becomes of a report: it comes back, perhaps with parts masked, or null drops it. Whether it
 * passes depends on the configured users, the player last synced and the tracking state.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { App } from '../../app/registry';
import type {
  ErrorReport,
  ErrorReportsOptions,
  ErrorReportsPort,
} from '../../platform/ports/error-reports-port';
import { fakePhone } from '../testing/fake-phone';
import { BugTrackingManager } from './bug-tracking-manager';
import { AvailableBugTrackingStates } from './bug-tracking-service';

const { DEFAULT, FORCE_DISABLED_VERBOSE, FORCE_ENABLED } = AvailableBugTrackingStates;

/**
 * Builds a manager from the given configuration items. The options are read right after
 * construction, so the manager has to initialize the client within its constructor.
 */
function start(configuration: Record<string, unknown> = {}) {
  const operations = [
    'initialize',
    'setUser',
    'setTag',
    'setContext',
    'addBreadcrumb',
    'captureException',
  ] as const;
  const client = Object.fromEntries(operations.map(name => [name, vi.fn()])) as Record<
    (typeof operations)[number],
    ReturnType<typeof vi.fn>
  >;
  const { platform } = fakePhone('ios');
  platform.errorReports = client as unknown as ErrorReportsPort;
  // The first argument is ignored, and an item that the test doesn't set reads as null, which
  // leaves the manager with its usual settings.
  const clientConfig = { getValue: (_: string, item: string) => configuration[item] ?? null };
  const bugs = new BugTrackingManager(clientConfig as never, platform);
  const options = client.initialize.mock.lastCall?.[0] as ErrorReportsOptions;
  const send = (report: ErrorReport) => options.beforeSend(report);
  return { bugs, client, options, send };
}

/**
 * Only norvanId varies between tests, as it is what the configured list of users is compared with.
 */
const appOf = (norvanId: string) =>
  ({
    deviceDetails: { build: '7', date: '' },
    user: { norvanId, getUserData: () => ({ id: 'player', name: 'Mina' }) },
    Managers: { engineService: { authorData: { id: 5, email: 'mina@example.com', username: 'mina' } } },
  }) as unknown as App;

beforeEach(() => {
  for (const level of ['log', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
});
afterEach(() => {
  vi.useRealTimers();
});

test('takes its settings from the client configuration, over the usual ones', () => {
  // Only one rate is given, so the profiling rate of 1 expected below shows that the settings are
  // merged with the usual ones, not swapped for them.
  const settings = { tracesSampleRate: 0.2 };
  const inboundFilters = { ignoreErrors: ['loop'], ignoreTransactions: [] };
  const { options } = start({ sentryUrl: 'https://errors.example', settings, inboundFilters });
  expect(options).toMatchObject({
    dsn: 'https://errors.example',
    release: '3.1',
    tracesSampleRate: 0.2,
    profilesSampleRate: 1,
    ignoreErrors: ['loop'],
    ignoreTransactions: [],
  });
});

test('sends everything before the player is known, then only what listed players report', () => {
  const { bugs, client, send } = start({ users: ['listed'] });
  const report = { message: 'It broke' };
  // No player has been synced yet, so the list of users doesn't apply.
  expect(send(report)).toEqual(report);
  bugs.syncAppContextTags(appOf('stranger'));
  // This player isn't on the list: the report is dropped and its message goes to the console
  // instead.
  expect(send(report)).toBeNull();
  expect(console.log).toHaveBeenLastCalledWith('[BugTracking] Skipped: It broke.');
  bugs.syncAppContextTags(appOf('listed'));
  expect(send(report)).toEqual(report);

  // The user is put together from three places: norvanId from the app's user, playerId and
  // usernameClient from its user data, and the rest from the engine's author data.
  expect(client.setUser).toHaveBeenLastCalledWith({
    ip_address: '{{auto}}',
    engineId: 5,
    norvanId: 'listed',
    usernameClient: 'Mina',
    playerId: 'player',
    email: 'mina@example.com',
    usernameEngine: 'mina',
  });
  // Each sync sets the tags again, so the last three calls belong to the listed player. The empty
  // date is passed on as undefined.
  expect(client.setTag.mock.calls.slice(-3)).toEqual([
    ['device.build', '7'],
    ['device.date', undefined],
    ['build.version', '3.1'],
  ]);
});

test('is switched on and off by the developer, who then reads the whole report', () => {
  const { bugs, send } = start();
  bugs.syncAppContextTags(appOf('stranger'));
  // The player isn't listed, so the default state is inactive and only the forced one turns
  // tracking on. The loop ends in the verbose disabled state, which the next report depends on.
  expect(
    [DEFAULT, FORCE_ENABLED, FORCE_DISABLED_VERBOSE].map(state => {
      bugs.trackingState = state;
      return bugs.isActive;
    }),
  ).toEqual([false, true, false]);
  // This report has no message of its own, so the text comes from the exception's value. The
  // verbose state adds the report as indented JSON.
  expect(send({ exception: { values: [{ value: 'Lost' }] } })).toBeNull();
  expect(console.log).toHaveBeenLastCalledWith(
    expect.stringMatching(/^\[BugTracking\] Skipped: Lost\n\nDetails: \{\n {2}"exception"/),
  );
});

test('hides credentials from reports', () => {
  const { send } = start();
  // Builds both the report and its expected result, so that they differ in nothing but the masked
  // values.
  const report = (secret: string, own: string) => ({
    message: `GET /x?token=${secret} failed`,
    breadcrumbs: [{ message: `https://x.example/u/reset/${secret}` }],
    contexts: { story: { by: own } },
  });
  // The secret with a slash has to vanish whole, both from a query and from a path, and the
  // device's own even from a nested context.
  expect(send(report('mina/abc', 'device-secret'))).toEqual(report('•••', '•••'));
});

test('leaves breadcrumbs with the time in seconds, and never fails', () => {
  // 1500 milliseconds become the 1.5 seconds expected in the breadcrumb.
  vi.useFakeTimers({ now: 1500 });
  const { bugs, client } = start();
  bugs.addBreadcrumb('opened');
  expect(client.addBreadcrumb).toHaveBeenCalledWith({
    timestamp: 1.5,
    message: 'opened',
    category: 'custom',
    level: 'info',
    data: undefined,
  });
  const fail = () => {
    throw new Error('away');
  };
  // Both client calls now throw, so the test passes only if neither error gets out of the manager.
  client.captureException.mockImplementation(fail);
  client.addBreadcrumb.mockImplementation(fail);
  bugs.captureException(new Error('lost'));
  bugs.addBreadcrumb('lost');
  expect(console.warn).toHaveBeenCalledWith('[BugTracking] Error capturing exception: ', expect.any(Error));
});
