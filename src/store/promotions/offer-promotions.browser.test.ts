/*
 * Checks in a browser that a newcomer whose first visit has no first-run promotions gets the
 * regular carousel on the second.
 */
import { expect, it, vi } from 'vitest';
import { app } from '../../app/registry';
import { fakeStore } from '../../device/testing/fake-phone';
import { Promotions } from './promotions';
import type { PromotionsPartners } from './promotions-partners';

it('without promotions for the first run, a newcomer’s second visit shows the regular ones', async () => {
  Object.assign(app.Managers, { analytics: { logEvent: vi.fn() } });
  // Without an ftue mark this event is left out of the first-run selection, which is therefore
  // empty.
  const events = [{ identifier: 'news', sort_order: 1, type: 'episode', data: {}, template: '<p>News</p>' }];
  const promotions = new Promotions({
    server: { getEventScreens: async () => events },
    store: fakeStore(),
    user: { email: '', isFirstAppSession: true },
    configuration: { getValue: () => undefined },
    flags: { get: async () => undefined },
    rootView: { initialized: true },
    showGoal: async () => undefined,
  } as object as PromotionsPartners);
  const visit = () => promotions.openEventPromosModal(false, true);
  await promotions.load();
  await visit();
  expect(promotions.isClosed()).toBe(true);
  // Not awaited here, because the visit lasts until the carousel is closed; the poll allows for
  // the modal's lazy import.
  const second = visit();
  await expect.poll(() => document.querySelector('[data-event-key="news"]')?.textContent).toBe('News');
  promotions.closeCarousel(true);
  await second;
});
