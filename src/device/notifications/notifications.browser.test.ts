/*
 * Runs the prompt, the routing and the manager against a faked phone and server, with analytics as
 * a spy. setUp overwrites fields of the shared `platform` and `app` objects, so each case calls it
 * before anything else. Two tables cover when a trigger fires and where a notification leads, and
 * a last test covers tags and permission reports. Navigation is observed through the real address
 * hash.
 */
import { expect, it, vi } from 'vitest';
import { app } from '../../app/registry';
import { HashRouter } from '../../app/router/hash-router';
import { Toast } from '../../core/ui/toast';
import { type Platform, platform } from '../../platform/platform';
import { NotificationManager } from './notification-manager';
import { NotificationPrompt, type PromptTrigger } from './notification-prompt';

/**
 * The two options stand for the moment at which a notification arrives: whether the app has
 * started, and which screen is open.
 */
function setUp({ hasStarted = true, screenClassName = 'showcase' } = {}) {
  const logEvent = vi.fn();
  const tags: Record<string, string> = {};
  const phone = {
    device: { platform: 'iOS' },
    pushService: {
      initialize() {},
      requestPermission() {},
      // This status differs from the 3 of hasPermission below, so the expectations show which of
      // the two a report has used.
      getNativeStatus: async () => 2,
      getTags: async () => tags,
      // Values are stored as text, which is why the tags are compared with '8' and '0' rather than
      // numbers.
      addTag: async (name: string, value: unknown) => Object.assign(tags, { [name]: String(value) }),
    },
    push: { hasPermission: async () => ({ isEnabled: false, status: 3 }) },
  } as unknown as Platform;
  const serverGateway = {
    checkBuildVersion: async () => undefined,
    updateNotificationPermissionStatus: vi.fn(),
  };
  Object.assign(platform, phone);
  Object.assign(app.Managers, { analytics: { logEvent }, serverGateway });
  Object.assign(app, {
    branchRedirectData: undefined,
    promotions: { closeCarousel() {} },
    sidemenu: { close() {} },
    getInstance: () => ({ hasStarted, screenClassName, router: new HashRouter([]) }),
  });
  // The address outlives a case, so a hash left by the previous one would pass for a navigation.
  location.hash = '';
  return { manager: new NotificationManager(phone), logEvent, tags, serverGateway };
}

// In a pattern, x is a call that fires. ep_complete counts 1, 2, 3 and fires on the fourth call,
// then starts again and fires on the eighth. follow_creator uses up its limit of one on the first
// call, and the refresh before the sixth lets it fire again. friend_accepted isn't refreshed, so
// it fires once.
it.each<[PromptTrigger, boolean, string]>([
  ['ep_complete', true, '...x...x'],
  ['friend_accepted', true, 'x.......'],
  ['follow_creator', true, 'x....x..'],
  ['schedule_attending', true, 'x....x..'],
  ['follow_creator', false, '........'],
  ['force', false, 'xxxxxxxx'],
])(
  '%s, when the phone can ask: %s, fires as %s with a resume after five calls',
  async (type, canAsk, pattern) => {
    // The prompt returns early without a push service and logs each answer, so it needs the faked
    // platform and analytics too.
    setUp();
    const requestPermissions = vi.fn(async () => 1);
    const prompt = new NotificationPrompt({ canRequestPermission: async () => canAsk, requestPermissions });
    let fired = '';
    for (let call = 0; call < 8; call++) {
      if (call === 5) prompt.refresh();
      // This look doesn't count the call, but tryOpen does. Swapping the two would record the
      // state after the call.
      fired += (await prompt.isClosedAndCanOpen(type)) ? 'x' : '.';
      await prompt.tryOpen(type, {});
    }
    // Splitting at x gives one piece more than there are x: '...x...x' has three pieces, so two
    // requests are expected.
    expect([fired, requestPermissions.mock.calls.length]).toEqual([pattern, pattern.split('x').length - 1]);
  },
);

const tapped = (route: string) => ({ action: `gotohash:${route}`, foreground: false });
/**
 * JSON.parse makes "__proto__" an ordinary own key, whereas an object literal would set the
 * prototype. The action inside must not be found.
 */
const hostile = JSON.parse('{"a": {"__proto__": {"action": "gotohash:profile"}}}');

// Columns: the extra data, the view it meets, and the outcome. Two events mean opened and clicked,
// while one means that it was only opened. 'lobby/R1/F1' ends with an added '/false'.
it.each<[Record<string, unknown>, object, object]>([
  [tapped('lobby/R1/F1'), {}, { hash: '#lobby/R1/F1/false', events: 2 }],
  [tapped('lobby/R1/F1'), { hasStarted: false }, { hash: '', pending: { multiplayerId: 'R1' } }],
  [tapped('showcase/B/E/V'), { hasStarted: false }, { pending: { story: 'B', episode: 'E', version: 'V' } }],
  [tapped('profile'), { screenClassName: 'lobby' }, { hash: '#profile', events: 2 }],
  [
    { action: 'gotohash:profile', showForeground: 'true' },
    { screenClassName: 'lobby' },
    { events: 1, banner: undefined },
  ],
  [{ ...tapped('profile'), custom: { a: { action: 'gotohash:rewards' } } }, {}, { hash: '#rewards' }],
  [{ foreground: false, appData: { action: 'gotohash:rewards' } }, {}, { hash: '#rewards' }],
  [{ foreground: false, custom: hostile }, {}, { hash: '', events: 2 }],
  [{ action: 'GOTOHASH:profile', foreground: false }, {}, { hash: '', events: 2 }],
  [{ action: 'gotohash:profile', showForeground: 'false' }, {}, { hash: '', events: 1, banner: undefined }],
  [
    { action: 'gotohash:profile', showForeground: 'true' },
    {},
    { banner: { timeout: 5000, dismissible: false } },
  ],
  [{ action: 'gotohash:lobby/1/2', showForeground: 1, cta: 'Multiplayer' }, {}, { banner: { timeout: -1 } }],
])('a notification with %j in %j ends as %j', (additionalData, view, outcome) => {
  const { manager, logEvent } = setUp(view);
  // The spy stays in place between cases, so its earlier calls are cleared. Otherwise calls[0]
  // could be a previous case's banner.
  const show = vi.spyOn(Toast, 'show').mockClear().mockResolvedValue();
  manager.receiveNotification({ additionalData });
  // Read without waiting: the route has to be followed within receiveNotification itself.
  const [{ hash }, pending, events] = [location, app.branchRedirectData, logEvent.mock.calls.length];
  expect({ hash, pending, events, banner: show.mock.calls[0]?.[0] }).toMatchObject(outcome);
});

it('counts tags up, reports a permission once, and logs the first decision with its source', async () => {
  const { manager, tags, logEvent, serverGateway } = setUp();
  Object.assign(tags, { seven: '7', odd: 'x' });
  // '7' becomes '8', the unreadable 'x' and the absent tag both start at '1', and the empty name
  // leaves no tag.
  for (const name of ['seven', 'odd', 'new', '']) await manager.sendTag(name, 'increment');
  await manager.enableGeneralNotifications(0);
  expect(tags).toEqual({ seven: '8', odd: '1', new: '1', send_notifications: '0' });
  for (const _ of [1, 2]) await manager.refreshPermissionStatus();
  expect(serverGateway.updateNotificationPermissionStatus).toHaveBeenCalledExactlyOnceWith(0, 3);
  await manager.requestPermissions({ location: 'story_end' });
  const report = { status: 2, ftue: false, location: 'story_end', reliable: true, platform: 'ios' };
  // Exactly one call also proves that the tags and permission refreshes above logged nothing.
  expect(logEvent).toHaveBeenCalledExactlyOnceWith('notification_opt_in', report);
});
