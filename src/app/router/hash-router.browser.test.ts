/*
 * Checks HashRouter against the real address and history of a browser: which addresses a pattern
 * takes, and what opening, writing and stepping back do to handlers and entries. The table tests
 * share `router` and `handler`, so they clear the mock before they act. The later tests build a
 * router and mock of their own.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AppView } from '../root-view/app-view';
import { HashRouter } from './hash-router';
import { routeTable } from './route-table';

// `replaceState` drops the hash without a hashchange event.
beforeEach(() => history.replaceState(null, '', location.pathname));
afterEach(() => history.replaceState(null, '', location.pathname));

const handler = vi.fn();
const router = new HashRouter([
  ['', () => handler('main')],
  ['story(/:index/:resume/:source)', (...parts) => handler('story', ...parts)],
  ['lobby/', () => handler('lobby')],
]);
/**
 * Hashchange events arrive later than the call that causes them, so a check that nothing ran has
 * to wait first.
 */
const settled = () => new Promise(resolve => setTimeout(resolve, 20));

// The group in parentheses counts as a whole: `story` gives three nulls, while `story/a` and
// `story/a/b` match nothing. A written `null` stays text, `?x=1` is cut off, and `50%`, which
// can't be decoded, is passed on as it stands.
test.each([
  ['', ['main']],
  ['story', ['story', null, null, null]],
  ['story/a%20b/null/home?x=1', ['story', 'a b', 'null', 'home']],
  ['story/50%/1/2', ['story', '50%', '1', '2']],
  ['story/a', undefined],
  ['story/a/b', undefined],
  ['lobby', undefined],
  ['lobby/', ['lobby']],
])('"%s" opens %j', (route, expected) => {
  handler.mockClear();
  history.replaceState(null, '', `#${route}`);
  expect(router.start()).toBe(Boolean(expected));
  if (expected) expect(handler).toHaveBeenCalledWith(...expected);
  else expect(handler).not.toHaveBeenCalled();
});

test.each([
  ['/pictures/me.png', '/pictures/me.png'],
  [' DATA:image/png;base64,AAAA', ''],
])('a link to the cropper of "%s" shows it with "%s"', (address, shown) => {
  const showProfileImageCropper = vi.fn();
  // Encoding turns the slashes of the address into `%2F`, so it remains one segment of the route.
  history.replaceState(null, '', `#profile_image_cropper/${encodeURIComponent(address)}`);
  new HashRouter(routeTable({ showProfileImageCropper } as unknown as AppView)).start();
  expect(showProfileImageCropper).toHaveBeenCalledExactlyOnceWith(shown);
});

// With `lobby/` the address is there already and no hashchange would follow, yet the handler has
// to run.
test.each(['lobby/', 'nowhere'])(
  'a route that is opened runs its handler, and leaves no step back to "%s"',
  address => {
    history.replaceState(null, '', `#${address}`);
    const { length } = history;
    handler.mockClear();
    router.open('lobby/');
    expect(handler).toHaveBeenCalledExactlyOnceWith('lobby');
    expect(history.length).toBe(length);
  },
);

test('an address whose place is on screen gives way to the present route', async () => {
  const own = vi.fn();
  const fresh = new HashRouter([['room/:id', own, { isShown: id => id === '5' }]]);
  fresh.start();
  fresh.write('story');
  location.hash = 'room/5';
  await vi.waitFor(() => expect(fresh.current).toBe('story'));
  location.hash = 'room/6';
  // The single call with `6` also proves that `room/5` ran no handler.
  await vi.waitFor(() => expect(own).toHaveBeenCalledExactlyOnceWith('6'));
});

test.each(['write', 'replace'] as const)(
  'an address outlives the %s of a screen that comes up',
  async way => {
    const own = vi.fn();
    const fresh = new HashRouter([['slow'], ['wanted']].map(([name]) => [name!, () => own(name)]));
    fresh.start();
    // The address changes at once but its event comes later, so the next line writes `slow` in
    // between.
    location.hash = 'wanted';
    fresh[way]('slow');
    await vi.waitFor(() => expect(own).toHaveBeenCalledWith('wanted'));
  },
);

test('a written route runs no handler; a step back runs that of the route before', async () => {
  const own = vi.fn();
  const fresh = new HashRouter([
    ['one', () => own('one')],
    ['two/:options', options => own('two', options)],
  ]);
  history.replaceState(null, '', '#one');
  fresh.start();
  own.mockClear();
  const { length } = history;
  fresh.write('nowhere');
  fresh.write('two/{"a b":"<c>"}');
  fresh.write('two/{"a b":"<c>"}');
  await settled();
  expect(own).not.toHaveBeenCalled();
  // Three writes, one of an unknown route and one a repeat, add a single entry between them.
  expect(history.length).toBe(length + 1);
  history.back();
  await vi.waitFor(() => expect(own).toHaveBeenCalledWith('one'));
  history.forward();
  // The browser escapes the quotes, the space and the angle brackets in the address; the handler
  // gets the text as it was written.
  await vi.waitFor(() => expect(own).toHaveBeenCalledWith('two', '{"a b":"<c>"}'));
  // As after a story that was begun and left there.
  own.mockClear();
  // Makes two neighbouring entries with the same address. A step between them fires no hashchange,
  // yet one step back has to arrive at `one`.
  history.pushState(null, '', location.href);
  history.back();
  await vi.waitFor(() => expect(own).toHaveBeenCalledWith('one'));
});
