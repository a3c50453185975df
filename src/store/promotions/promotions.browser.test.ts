/*
 * Checks two sides of the promotions in a browser: which events PromotionList offers and in what
 * order, and what the main button of a promotion does. Each table row first overwrites the shared
 * `app` and `platform` with its own values, because the classes under test read these globals. The
 * first test then feeds one list several times, so its steps depend on each other. The second
 * records the effects in the order they happen and compares them as one string.
 */
import { expect, it, vi } from 'vitest';
import type { EventScreen } from '../../../contracts/game-server/content';
import { app } from '../../app/registry';
import { fakeStore } from '../../device/testing/fake-phone';
import { platform } from '../../platform/platform';
import { PromotionActions } from './promotion-actions';
import { PromotionList } from './promotion-list';

const DAY = 86_400_000;

const event = (identifier: string, sort_order: number, more: Partial<EventScreen> = {}): EventScreen => ({
  ...{ identifier, sort_order, type: 'episode', data: {}, template: '' },
  ...more,
});

// The four events have the sort orders mail 2, known 2, old 1 and new 3, and only `new` is marked
// `ftue`. Preferring new ones moves it to the front; otherwise the sort order decides. A user with
// an email gets `known` in place of `mail`, and a first session gets `new` alone.
it.each([
  [{ prefersNew: 1 }, 'new old mail'],
  [{ prefersNew: 0 }, 'old mail new'],
  [{ prefersNew: 0, email: 'a@b' }, 'old known new'],
  [{ prefersNew: 0, isFirstAppSession: true }, 'new'],
])('orders the promotions for %j as "%s"', ({ prefersNew, ...user }, order) => {
  Object.assign(app, { user, clientConfig: { getValue: () => prefersNew } });
  const store = fakeStore();
  const list = new PromotionList(store);
  // Neither name is among the events set below, so age alone decides: the entry of 16 days must go
  // and the one of a day must stay.
  store.setJSON('eventsHistory', {
    gone: { loaded: Date.now() - 16 * DAY },
    away: { loaded: Date.now() - DAY },
  });
  const seen = [
    event('mail', 2, { type: 'email' }),
    event('known', 2, { type: 'email-exists' }),
    event('old', 1),
  ];
  list.setEvents(seen);
  // The order of the calls matters: the first one also notes that today's showing has happened, so
  // the second answers true.
  expect([list.shownToday(), list.shownToday()]).toEqual([false, true]);
  list.setEvents(seen);
  expect(list.shownToday()).toBe(true);
  // The same events again kept the mark above; an unseen event must clear it.
  list.setEvents([...seen, event('new', 3, { ftue: 1 })]);
  expect([list.creatives.map(own => own.identifier).join(' '), list.shownToday()]).toEqual([order, false]);
  expect(
    Object.keys(store.getJSON('eventsHistory')!).filter(name => ['gone', 'away'].includes(name)),
  ).toEqual(['away']);
});

// The columns are the event's type, its data, the permission status that the device reports, and
// the expected effects in order. With `prompt`, status 1 leads to the question and then the
// settings, 2 straight to the settings, and 3 to the question only.
it.each<[string, EventScreen['data'], number, string]>([
  ['episode', { redirect: 'showcase', story: 'b', episode: 'e' }, 2, 'close #showcase/b/e'],
  ['episode', { redirect: 'avatar', keep_open: 1 }, 2, ''],
  ['multiplayer', { redirect: 'lobby', episode: 'e' }, 2, 'close room'],
  ['engine', { redirect: 'engine', url: 'https://other.example/w' }, 2, 'close https://other.example/w'],
  ['engine', { redirect: 'engine', url: 'javascript:alert(1)' }, 2, 'close'],
  ['notification', { redirect: 'opt-in', keep_open: 1 }, 3, 'ask close settings'],
  ['notification', { redirect: 'prompt', keep_open: 1 }, 3, 'ask'],
  ['notification', { redirect: 'prompt', keep_open: 1 }, 1, 'ask close settings'],
  ['notification', { redirect: 'prompt', keep_open: 1 }, 2, 'close settings'],
  ['notification', { redirect: 'prompt-only', keep_open: 1 }, 1, 'ask system'],
])('the main button of %s with %j, at permission %i, does "%s"', async (type, data, status, expected) => {
  const done: string[] = [];
  // Each fake resolves with the new length of `done`, a truthy number, so code that tests the
  // result of `tryOpen` sees a success.
  const does = (name: string) => async () => done.push(name);
  Object.assign(platform, {
    device: { platform: 'android' },
    push: { hasPermission: async () => ({ status }), openSettings: does('system') },
    openInApp: (address: string) => done.push(address),
  });
  Object.assign(app, {
    user: { userData: { id: 'me', serverId: 'secret' } },
    clientConfig: { getObjectForKey: () => undefined },
    notificationPrompt: { tryOpen: does('ask') },
    openNotificationSettings: does('settings'),
    enterRoom: does('room'),
  });
  Object.assign(app.Managers, { analytics: { logEvent: vi.fn() } });
  // The hash outlives a row: without this, `#showcase/b/e` of the first one would show up in the
  // next result.
  location.hash = '';
  const list = { find: () => event('one', 1, { type, data }), isFtue: false };
  await new PromotionActions(list, does('close')).eventSelected('one');
  // An empty hash leaves a space at the end, as in "close ", which the trim removes.
  expect([...done, location.hash].join(' ').trim()).toBe(expected);
});
