/*
 * Checks the bar at the bottom of the app: which button is marked or disabled, which taps it
 * passes on, and when the rewards icon wiggles. Each test gets a new footer in an empty page with
 * cleared storage, and the helpers read its state back from the DOM. Events and daily goals come
 * from fakes in the shared `app`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { app } from '../registry';
import { Footer } from './footer';

let footer: Footer;
let events: object[] = [];
const button = (name: string) => document.getElementById(name) as HTMLButtonElement;
const active = () => [...document.querySelectorAll('.footer__button.is-active')].map(({ id }) => id);
const isWiggling = () => document.querySelector('.footer__icon_wiggle') !== null;

beforeEach(() => {
  localStorage.clear();
  document.body.innerHTML = '<div id="footer-container"></div>';
  app.Managers.analytics = { logEvent: vi.fn() } as never;
  // `events` is read when `loadEvents` is called, so a test can still assign its own list after
  // the footer has been made.
  app.Managers.engineService = { loadEvents: async () => ({ events }) } as never;
  // With the goals inactive, only the events can cause a wiggle, unless a test replaces this.
  app.dailyGoalsManager = { isActive: false } as never;
  footer = new Footer();
});

test('the bar is locked at first; then the place that is shown takes no taps', () => {
  expect(button('search').disabled).toBe(true);
  footer.activateButton('rewards');
  footer.unlockButtons(true);
  expect(active()).toEqual(['rewards']);
  expect(button('rewards').disabled).toBe(true);
  expect(button('search').disabled).toBe(false);
  footer.activateButton('profile');
  // No button is marked for the profile, and the mark on the rewards has to go all the same.
  expect(active()).toEqual([]);
});

test('a place is marked while it is on its way, and the old one again when it fails', () => {
  footer.unlockButtons(true);
  footer.expect('rewards');
  // The expected place is marked and takes no second tap, while home stays free so that the player
  // can turn back.
  expect([active(), button('rewards').disabled, button('home').disabled]).toEqual([['rewards'], true, false]);
  footer.keepPlace();
  expect(active()).toEqual(['home']);
});

test('a double tap asks once, but of two taps that a busy page hears together both count', () => {
  const asked = vi.fn();
  footer.addEventListener('footer-button-clicked', event => asked((event as CustomEvent).detail));
  footer.unlockButtons(true);
  const tap = (name: string, timeStamp: number) =>
    button(name).dispatchEvent(
      Object.defineProperty(new MouseEvent('click', { bubbles: true }), 'timeStamp', { value: timeStamp }),
    );
  tap('search', 1000);
  tap('search', 1050);
  tap('rewards', 1250);
  // The second search tap, 50 ms after the first, is dropped. The tap on the rewards 200 ms later
  // counts.
  expect(asked.mock.calls).toEqual([['search'], ['rewards']]);
});

/**
 * Began a second ago and ends in 100 seconds. Each case below changes one thing that should stop
 * the wiggle.
 */
const running = { active: true, startTime: Date.now() - 1000, endTime: Date.now() + 100_000 };

test.each([
  ['a running event', { ...running, id: 1 }, true],
  ['one that was seen', { ...running, id: 7 }, false],
  ['one that is over', { ...running, id: 1, endTime: Date.now() - 10 }, false],
  ['one that is switched off', { ...running, id: 1, active: false }, false],
])('%s draws attention to the rewards: %j', async (_, event, isNew) => {
  // Event 7 counts as seen before the check, so only the case with that id is affected.
  localStorage.setItem('eventIdsSeen', '[7]');
  events = [event];
  await footer.checkForWiggle();
  expect(isWiggling()).toBe(isNew);
});

test('a goal that is met on the rewards screen counts as seen, also while its reward waits', async () => {
  app.dailyGoalsManager = { isActive: true, isWaitingToClaimReward: true, userProgress: { id: 5 } } as never;
  // Puts an active rewards screen in the page, so the goal with id 5 is in view and has to be
  // stored as seen.
  document.body.append(
    Object.assign(document.createElement('div'), { className: 'rewards-screen is-active' }),
  );
  await footer.checkForWiggle();
  expect(localStorage.getItem('dailyGoalsSeen')).toBe('[5]');
});
