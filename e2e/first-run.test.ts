/*
 * Takes phones through their first start, from the suggestions or a required account form to the
 * feed or a story. Flags and planned answers decide how the run goes; they must be set before
 * `phone` opens the app, which learns of flags at its login. `expectCompletion` then reads in the
 * servers' log by which way the run has ended.
 */
import { expect, test } from 'vitest';
import { sampleLibrary } from '../services/sample-library';
import { accountForm, lastMail, loggedEvents, PASSWORD, submitForm } from './driver/account';
import { suggestions, titleInView } from './driver/landing';
import type { Phone } from './driver/phone';
import { openPhone, openStandIn } from './journey';

const BOOK = sampleLibrary()[0]!.record;

/**
 * Expects exactly one entry, with the way in it: after a restart the same check shows that the run
 * has not been logged a second time.
 */
async function expectCompletion({ standIn }: Phone, path: string) {
  await expect.poll(() => loggedEvents(standIn, 'ftue_completed')).toEqual([expect.stringContaining(path)]);
}

test('a first run survives back and a reload, leads into the picked story, and is not repeated', async () => {
  const phone = await openPhone({ firstRun: true, services: { community: true } });
  await suggestions(phone).first().waitFor();
  await phone.page.reload();
  await expect.poll(() => suggestions(phone).count()).toBe(5);
  await phone.page.keyboard.press('Escape');
  // The feed's address leads to the first run, which is there already.
  await phone.goto('/#showcase');
  await suggestions(phone).first().waitFor();
  await phone.screenshot('first-run');
  const { reader } = phone;
  await phone.tap(suggestions(phone).filter({ hasText: 'Nine Minutes of Dark' }));
  await phone.closeDialog('Let’s read');
  await expect.poll(() => reader.look()).toMatchObject({ text: expect.stringContaining('04:11') });
  await phone.screenshot('after-first-run');
  await reader.giveName('Nia');
  await expect.poll(() => reader.look()).toMatchObject({ speaker: 'Nia' });
  await expectCompletion(phone, 'suggest_story');
  await phone.restart();
  // The name "Nia" belongs to the story; the account keeps one that begins with "Norvan".
  expect(await phone.stored('user')).toMatchObject({ name: expect.stringMatching(/^Norvan/) });
  await expectCompletion(phone, 'suggest_story');
});

test.each([
  ['refused suggestions', { status: 500, times: 2 }],
  ['an empty list', { status: 200, body: [] }],
])('%s lead to the landing screen', async (_, answer) => {
  const standIn = await openStandIn();
  standIn.answerNext('/getSuggestedContent', answer);
  const phone = await standIn.phone({ firstRun: true });
  // With `firstRun` set, `StandIn.phone` doesn't wait for the landing screen, so the test has to
  // do it.
  await phone.waitForLanding();
  await expectCompletion(phone, 'normal');
});

test('a book for everybody is opened without a pick', async () => {
  const standIn = await openStandIn();
  await standIn.configure('flags', 'ftue_launch_story_immediately', BOOK.id);
  const phone = await standIn.phone({ firstRun: true });
  // The day's goal comes before the first words.
  await phone.button('Let’s read').waitFor();
  expect((await phone.reader.look()).text).toBe('');
  await phone.reader.waitForStory();
  await expectCompletion(phone, 'skip_suggest_story');
  const { body } = await standIn.waitForRequest('/updateUserFtueChapters');
  expect(body).toMatchObject({ ftueChapters: null });
});

test('with "fyp" the pick leads the feed', async () => {
  const standIn = await openStandIn();
  await standIn.configure('flags', 'suggested_content_story_path', 'fyp');
  const phone = await standIn.phone({ firstRun: true });
  const picked = suggestions(phone).nth(2);
  const title = await picked.locator('b').innerText();
  // The second click must neither select text, which the next line checks, nor complete the run
  // twice.
  await picked.dblclick();
  expect(await phone.page.evaluate(() => String(getSelection()).trim())).toBe('');
  await expect.poll(() => titleInView(phone.page)).toBe(title);
  await expectCompletion(phone, 'suggest_story');
});

test('with "account_setup" a new account comes before the pick', async () => {
  const standIn = await openStandIn();
  await standIn.configure('flags', 'landing_page_suggested_content_vs_account_setup', 'account_setup');
  const phone = await standIn.phone({ firstRun: true });
  await accountForm(phone).waitFor();
  await phone.page.keyboard.press('Escape');
  // Neither Escape nor a button may lead past the form, which is filled in right after.
  expect(await phone.button('Close').isVisible()).toBe(false);
  await submitForm(phone, 'Welcome to Norvan', {
    email: 'nia@example.com',
    password: PASSWORD,
    repeated: PASSWORD,
  });
  await phone.page.getByText('Almost Done!').waitFor();
  // `lastMail` is evaluated before `submitForm` starts, so the mail with the code must be there by
  // then; the wait for the second form sees to that.
  await submitForm(phone, 'Almost Done!', { code: lastMail(standIn).code });
  await phone.tap('Continue');
  await suggestions(phone).first().waitFor();

  // An address leads away from the first run before that could show itself.
  const answer = standIn.holdNext('/validateExistingEmail');
  // The start asks this at its end.
  await Promise.all([phone.page.waitForRequest('**/checkBuildVersion'), phone.page.reload()]);
  await phone.goto('/#profile');
  await phone.waitForLoadingScreen();
  // Let go only now, so that the address has changed while the start was still waiting for its
  // answer.
  answer();
  await phone.goto('/#showcase');
  await phone.tap(suggestions(phone).first());
  await phone.reader.waitForStory();
  await expectCompletion(phone, 'suggest_story');
  expect(await phone.stored('guest')).toBeNull();
});
