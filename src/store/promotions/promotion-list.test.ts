/*
 * Checks how PromotionList filters and orders promotions, remembers them and decides whether
 * today's showing has taken place. Each case passes the same events through setEvents three times,
 * the last time with a new one added.
 */
import { expect, it } from 'vitest';
import type { EventScreen } from '../../../contracts/game-server/content';
import { fakeStore } from '../../device/testing/fake-phone';
import { STORAGE_SETTINGS } from '../../story/follow-prompt/saved-prompt';
import { PromotionList } from './promotion-list';
import type { PromotionsPartners } from './promotions-partners';

const DAY = 86_400_000;

const event = (identifier: string, sort_order: number, more: Partial<EventScreen> = {}): EventScreen => ({
  ...{ identifier, sort_order, type: 'episode', data: {}, template: '' },
  ...more,
});

// By sort order the result is old 1, mail 2, new 3. Preferring new events ranks the two known ones
// behind 'new'; an email address swaps 'mail' for 'known'; a first session keeps just the ftue
// event; and a declined creator 7 moves 'old' to the end.
it.each<[{ prefersNew: number; declined?: number } & Partial<PromotionsPartners['user']>, string]>([
  [{ prefersNew: 1 }, 'new old mail'],
  [{ prefersNew: 0 }, 'old mail new'],
  [{ prefersNew: 0, email: 'a@b' }, 'old known new'],
  [{ prefersNew: 0, isFirstAppSession: true }, 'new'],
  [{ prefersNew: 0, declined: 7 }, 'mail new old'],
])('orders the promotions for %j as "%s"', ({ prefersNew, declined = 0, ...user }, order) => {
  const store = fakeStore();
  const configuration = { getValue: () => prefersNew };
  const list = new PromotionList({ user, configuration, store } as object as PromotionsPartners);
  // History is kept for 15 days, so the entry of 16 days ago is dropped and yesterday's stays.
  store.setJSON('eventsHistory', {
    gone: { loaded: Date.now() - 16 * DAY },
    away: { loaded: Date.now() - DAY },
  });
  store.setJSON(STORAGE_SETTINGS.DISMISSED_CREATORS, { [declined]: 1 });
  const seen = [
    event('mail', 2, { type: 'email' }),
    event('known', 2, { type: 'email-exists' }),
    event('old', 1, { data: { follow_creator: 7 } }),
  ];
  list.setEvents(seen);
  // The first check records today, which makes the second one true.
  expect([list.shownToday(), list.shownToday()]).toEqual([false, true]);
  // The same events again bring nothing unseen, so today's mark survives; the new event below
  // clears it.
  list.setEvents(seen);
  expect(list.shownToday()).toBe(true);
  list.setEvents([...seen, event('new', 3, { ftue: 1 })]);
  expect([list.creatives.map(own => own.identifier).join(' '), list.shownToday()]).toEqual([order, false]);
  expect(
    Object.keys(store.getJSON('eventsHistory')!).filter(name => ['gone', 'away'].includes(name)),
  ).toEqual(['away']);
});
