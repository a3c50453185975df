import { expect, test } from 'vitest';
import { eventScreensOf } from '../services/game-server/promotions';
import { sampleLibrary } from '../services/sample-library';
import { loggedEvents } from './driver/account';
import { UNASKED_FOR_NOTIFICATIONS } from './driver/first-run';
import { titleInView } from './driver/landing';
import type { Phone } from './driver/phone';
import { until } from './driver/until';
import { openPhone } from './journey';

/**
 * These are the library's third and fourth books, since the first two are skipped.
 */
const [first, second] = sampleLibrary()
  .slice(2)
  .map(({ record }) => record);

/** Resolves with the number of phones that it went to. */
async function push({ standIn }: Phone, kind: string, book: { id: string; title: string }) {
  const message = {
    title: `New: ${book.title}`,
    body: 'Just out.',
    cta: 'Read',
    action: `gotohash:showcase/${book.id}`,
  };
  const response = await fetch(`${standIn.address}/dev/push`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ kind, message }),
  });
  return ((await response.json()) as { sent: number }).sent;
}

const carousel = ({ page }: Phone) => page.getByRole('dialog', { name: 'What’s new' });
/**
 * Relies on the slides out of view being inert. Reading an attribute through a locator fails when
 * several elements match.
 */
const slideInView = (phone: Phone) => carousel(phone).locator('[data-event-key]:not([inert])');

async function turnTo(phone: Phone, identifier: string) {
  // Reads the slide's key again after each tap. The identifier has to belong to a slide that
  // "Next" can reach, as nothing else ends the loop.
  while ((await slideInView(phone).getAttribute('data-event-key')) !== identifier) await phone.tap('Next');
}

test('pushes lead on from a banner and from the tray, each once, and only of the kinds that are on', async () => {
  // The later key overrides the spread one: without a record of having been asked, the app asks
  // about notifications.
  const stored = { ...UNASKED_FOR_NOTIFICATIONS, push_notifications_ftue_shown: undefined };
  const phone = await openPhone({ stored, open: false });
  const { standIn, page } = phone;
  await phone.goto();
  await phone.button('Allow').waitFor();
  await phone.waitForLanding();
  await phone.screenshot('question');
  await phone.tap('Allow');
  await page.getByText('Notifications are enabled!').waitFor();
  // The phone has to be registered before a push can find it.
  await standIn.waitForRequest('/updateUserFirebaseToken');
  // The start made the first of these requests, and each resume adds one. If a resume also
  // attached its listeners again, the pushes below would be logged more than once each.
  for (const count of [2, 3, 4]) {
    await phone.fire('resume');
    await standIn.waitForRequest('/updateUserUtcDiff', count);
  }

  await push(phone, 'likes', first!);
  await page.getByText(`New: ${first!.title}`).waitFor();
  await phone.tap('Read');
  await expect.poll(() => titleInView(page)).toBe(first!.title);

  // From here on the app is in the background, so the next push goes to the tray and shows no
  // banner.
  await phone.fire('pause');
  await push(phone, 'likes', second!);
  const tray = page.getByRole('dialog', { name: 'Notification tray' });
  await tray.waitFor();
  await phone.screenshot('tray');
  await phone.fire('resume');
  await phone.tap(tray.getByText(second!.title));
  await expect.poll(() => titleInView(page)).toBe(second!.title);
  // One event for each of the two pushes. They are logged a little after the tap, hence the poll.
  await expect.poll(() => loggedEvents(standIn, 'notification_clicked')).toHaveLength(2);
  await expect.poll(() => loggedEvents(standIn, 'notification_opened')).toHaveLength(2);
  expect(await tray.count()).toBe(0);
  expect(phone.errors).toEqual([]);
});

test('the carousel shows once a day and for a new slide; its closet special and its settings work', async () => {
  // Without a stored date, the carousel hasn't been shown today.
  const phone = await openPhone({ stored: { eventsdate: undefined }, services: { community: true } });
  const { standIn, page } = phone;
  await carousel(phone).waitFor();
  expect(await carousel(phone).locator('img[src]').count()).toBe(3);
  // A dialog takes no touch while it comes in.
  await phone.button('Next').tap({ trial: true });
  // A stroke of 270 px to the left turns to the next slide, as "Next" would.
  await phone.swipe([330, 300], [60, 300]);
  await expect.poll(() => slideInView(phone).getAttribute('data-event-key')).toBe('hair-sale');
  // The trial tap waits until the slide has come to rest, for the sake of the screenshot.
  await phone.button('Open my closet').tap({ trial: true });
  await phone.screenshot('carousel');
  await phone.closeDialog('Open my closet');
  await phone.tap(page.getByRole('button', { name: 'Hair sale' }));
  await phone.tap(page.locator('.closet_item[data-item-id="curls_pink"]'));
  await phone.screenshot('closet');
  await phone.tap('PURCHASE');
  expect(await standIn.waitForRequest('/purchaseAvatarItem')).toMatchObject({
    status: 200,
    body: { cost: 10 },
  });

  // A start registers once its first screen is at rest, well after the carousel's moment.
  await standIn.waitForRequest('/updateUserFirebaseToken');
  await phone.kill();
  await phone.goto();
  await standIn.waitForRequest('/updateUserFirebaseToken', 2);
  expect(await carousel(phone).count()).toBe(0);

  // A slide's template comes from the server as HTML. This one carries a script, an error handler
  // and a link, and the slide must show without them.
  const template = `<div class="swiper-slide"><script>document.title = 'ran'</script>
    <img src="/missing.png" onerror="document.title = 'ran'"><a href="/">Away</a></div>`;
  const { state } = standIn.services;
  // An identifier that the phone hasn't seen brings the carousel back on the same day, opened at
  // that slide.
  state.transaction(() =>
    eventScreensOf(state).set('new', { identifier: 'new', type: '', sort_order: 9, data: {}, template }),
  );
  await phone.restart();
  expect(await slideInView(phone).getAttribute('data-event-key')).toBe('new');
  expect(await slideInView(phone).locator('script, a, [onerror]').count()).toBe(0);

  await turnTo(phone, 'choose-notifications');
  await phone.closeDialog('Choose notifications');
  await phone.tap(phone.page.getByRole('switch', { name: 'Likes' }));
  await phone.screenshot('settings');
  const system = phone.page.getByRole('button', { name: 'Push notifications' });
  await phone.tap(system);
  await phone.tap(phone.page.getByRole('checkbox', { name: 'Allow notifications' }));
  await phone.screenshot('system-settings');
  await phone.tap('Back to Norvan');
  // The button leaves once the app has noticed, on its return, that the system's permission has
  // changed.
  await system.waitFor({ state: 'hidden' });
  // The first save fails, and the second must still carry the change: the switch for likes stays
  // off, which is sent as 0.
  standIn.answerNext('/updateNotificationSettings', { status: 500 });
  await phone.tap('SAVE');
  await phone.page.getByText('Something went wrong. Please try again!').waitFor();
  await phone.tap('SAVE');
  expect((await standIn.waitForRequest('/updateNotificationSettings', 2)).body).toMatchObject({
    changes: { likes: 0 },
  });
  // The phone may take a moment to register, so this repeats until a push reaches it, with 0
  // meaning not yet. Only then does the 0 for likes below show that the setting holds, and not
  // that the phone is unknown.
  await until('a push to be sent', () => push(phone, 'replies', first!));
  expect(await push(phone, 'likes', second!)).toBe(0);
});
