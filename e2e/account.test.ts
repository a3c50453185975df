/*
 * Runs the account flows end to end on browser phones against local servers: registering, signing
 * in, an interrupted sign-in, a password reset, a provider's link, a deletion and the choice
 * between two players. Several tests read a story as a guest first, to check that its place
 * survives the change of player. Answers are prepared with answerNext or holdNext before the step
 * that asks for them, and server state is changed directly where no screen does it. The last test
 * needs a finished build in dist/code.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { accountWithEmail, devicesOf } from '../services/accounts';
import { playersOf } from '../services/game-server/players';
import { linkDevice } from '../services/link-device';
import { wirePlayer } from '../services/testing/wire-player';
import {
  accountForm,
  answerDialog,
  lastMail,
  loggedEvents,
  openSideMenu,
  PASSWORD,
  signInWithProvider,
  submitForm,
} from './driver/account';
import type { Phone } from './driver/phone';
import type { StandIn } from './driver/stand-in';
import { until, within } from './driver/until';
import { openPhone } from './journey';

const EMAIL = 'mina@example.com';
const BOOK = 'Saffron After Midnight';

/**
 * waitFor throws when the text doesn't show in time, so this also serves as an assertion.
 */
const see = (phone: Phone, text: string) => phone.page.getByText(text).first().waitFor();
const accountCard = (phone: Phone) => phone.page.locator('.sidemenu-account').innerText();

/**
 * The menu's 'Sign In' opens the form for a new account; 'Sign in', with a small i, leads on to
 * the one for an existing account.
 */
async function openForms(phone: Phone, kind: 'create' | 'signIn') {
  await openSideMenu(phone);
  await phone.tap('Sign In');
  await accountForm(phone).waitFor();
  if (kind === 'signIn') await phone.tap('Sign in');
}

/**
 * The new page belongs to the phone's context and so shares its storage with the first tab. With
 * commit, goto returns once the navigation is committed, without waiting for the page to load.
 */
async function openInTab(phone: Phone, address: string) {
  await (await phone.context.newPage()).goto(address, { waitUntil: 'commit' });
}

/** An account with a password and a player, made without a browser. */
async function createAccount(standIn: StandIn) {
  const player = await wirePlayer(standIn.services, 'mina');
  await player.ask('PUT /game/v2/updateUserV3', { username: 'Mina' });
  // The order is fixed from here: registering sends the mail whose code is verified next, before
  // the sign-in with the password.
  await player.ask('/identity/api/register', { username: 'Mina', email: EMAIL, password: PASSWORD });
  await player.ask('/identity/api/verify', { username: EMAIL, code: lastMail(standIn).code });
  await player.ask('/identity/api/authenticate', { username: EMAIL, password: PASSWORD });
  const history = { decisions: 9, stories: 2, tutorialStep: 2, profileStep: 0, timeSpent: 60 };
  const user = { version: '3', color: '#2c8088', history, tutorials: { avatar: true } };
  expect((await player.ask('/game/v2/userGameDataDump', { user })).status).toBe(200);
}

test('a guest registers, and a second phone goes on with the same place and hearts', async () => {
  const phone = await openPhone({ name: 'Mina' });
  const { standIn } = phone;
  const written: string[] = [];
  phone.page.on('console', message => written.push(message.text()));
  await phone.reader.open(BOOK);
  await phone.reader.answer('Take the chalk');
  await phone.goto('/#showcase');
  await phone.restart();
  const { id } = (await phone.stored<{ id: string }>('user'))!;
  const { state } = standIn.services;
  state.transaction(() => Object.assign(playersOf(state).get(id)!, { hearts: 77 }));

  await openForms(phone, 'create');
  await phone.screenshot('create-account');
  await submitForm(phone, 'Sign In', { email: EMAIL, password: PASSWORD, repeated: PASSWORD });
  await submitForm(phone, 'Almost Done!', { code: '1' });
  await see(phone, 'Invalid code. Please try again.');
  await phone.screenshot('code');
  const { code } = lastMail(standIn);
  // Taken before the right code is submitted, so a copy kept for the form would show up in the
  // storage.
  written.push(await phone.page.evaluate(() => JSON.stringify(localStorage)));
  await submitForm(phone, 'Almost Done!', { code });
  await phone.tap('Continue');
  await expect.poll(() => accountCard(phone)).toContain(EMAIL);
  written.push(JSON.stringify(standIn.services.rehearsal.requests));
  // Neither the console, the storage nor the recorded requests may hold the password or the code.
  // The \b marks let the code count only as a whole word, not as digits inside a longer number.
  expect(written.join()).not.toMatch(new RegExp(`${PASSWORD}|\\b${code}\\b`));
  await phone.close();

  const second = await standIn.phone();
  await openForms(second, 'signIn');
  standIn.answerNext('/setPrimaryUser', { status: 500 });
  await submitForm(second, 'Sign In', { email: EMAIL, password: PASSWORD });
  await see(second, 'There was a problem retrieving your account.');
  await second.closeDialog('OK');
  // Only the password is given again, so the form must have kept the email through the failure.
  await submitForm(second, 'Sign In', { password: PASSWORD });
  await expect.poll(() => accountCard(second)).toMatch(/mina@example.com\s+Username:\s+Mina/);
  await accountForm(second).waitFor({ state: 'detached' });
  await expect.poll(() => second.page.locator('.modal-container').count()).toBe(0);
  await second.page.keyboard.press('Escape');
  await second.page.locator('.sidemenu').waitFor({ state: 'hidden' });
  await second.goto('/#showcase');
  await expect.poll(() => second.page.locator('.hearts_button').innerText()).toContain('77');
  await second.reader.open(BOOK);
  // Repeated resumes of one path are fine, hence the Set. A single request for a thread from both
  // phones shows that the second went on in the first one's and began none.
  const resumed = standIn.requests('/resume').map(({ path }) => path);
  expect([new Set(resumed).size, standIn.requests('/v2/threads').length]).toEqual([1, 1]);

  await second.goto('/#showcase');
  await second.restart();
  // Without this wait the count below could be 0 just because the check hadn't been made yet.
  await standIn.waitForRequest('/validateExistingEmail');
  await openSideMenu(second);
  expect(await second.page.getByText('Select a User').count()).toBe(0);
});

// Each row gives how the sign-in ends, the request that goes wrong, the player to select and the
// number of stories in the history expected then. Reader1 is the guest with 0 stories, Mina the
// account's player with the 2 that createAccount wrote.
test.each([
  ['killing the app', '/api/authenticate', 'Reader1', 0],
  ['killing the app', '/getUserByPlayerServer', 'Mina', 2],
  ['closing the form', '/getUserByPlayerServer', 'Mina', 2],
] as const)(
  'a sign-in cut off by %s without the answer of %s goes on with the next start as %s, and keeps the guest’s place',
  async (end, path, name, stories) => {
    const phone = await openPhone();
    await createAccount(phone.standIn);
    await phone.reader.open(BOOK);
    await phone.reader.answer('Take the chalk');
    const place = await phone.reader.readToChoice();
    await phone.goto('/#showcase');
    await phone.waitForLanding();
    await openForms(phone, 'signIn');
    if (end === 'closing the form') {
      phone.standIn.answerNext(path, { status: 500 });
      await submitForm(phone, 'Sign In', { email: EMAIL, password: PASSWORD });
      await see(phone, 'There was a problem retrieving your account.');
      await phone.closeDialog('OK');
      await phone.tap(phone.page.locator('.account-close'));
    } else {
      // route.fetch lets the server handle the request, but the route is never fulfilled, so the
      // page gets no answer. accepted resolves once the server has replied, and only then does the
      // reload cut the page off.
      const accepted = new Promise(resolve =>
        phone.page.route(`**${path}`, async route => resolve(await route.fetch()), { times: 1 }),
      );
      await submitForm(phone, 'Sign In', { email: EMAIL, password: PASSWORD });
      await accepted;
      await phone.page.reload({ waitUntil: 'commit' });
    }
    await see(phone, 'Select a User');
    await phone.tap(phone.page.locator('.select-user li', { hasText: name }).getByText('SELECT'));
    await phone.page.locator('.select-user').waitFor({ state: 'detached' });
    expect(await phone.stored('user')).toMatchObject({ name, history: { stories } });
    await phone.waitForLanding();
    await phone.reader.open(BOOK);
    expect(await phone.reader.look()).toEqual(place);
    await phone.goto('/#showcase');
    await phone.waitForLanding();
    // Only the own profile leads to the account.
    await openSideMenu(phone);
    expect(await accountCard(phone)).toContain(EMAIL);
  },
);

test('a sign-in that counts only after its answer was given up keeps the place when the app comes back', async () => {
  const phone = await openPhone();
  const { state } = phone.services;
  await createAccount(phone.standIn);
  await phone.reader.open(BOOK);
  await phone.reader.answer('Take the chalk');
  const place = await phone.reader.readToChoice();
  // The phone leaves the feed first, so that the landing awaited below is the work of the switch.
  await phone.goto('/#profile');
  await phone.page.locator('.screen.profile').waitFor();
  const { id } = (await phone.stored<{ id: string }>('user'))!;
  // Links the device on the server alone; the phone can learn of it only afterwards, when pause
  // and resume bring it back.
  state.transaction(() =>
    linkDevice(state, devicesOf(state).first({ playerId: id })!, accountWithEmail(state, EMAIL)!),
  );
  await phone.fire('pause');
  await phone.fire('resume');
  // The switch to the other player ends by leading to the feed.
  await phone.waitForLanding();
  expect(await phone.stored('user')).toMatchObject({ name: 'Mina' });
  await phone.reader.open(BOOK);
  expect(await phone.reader.look()).toEqual(place);
});

test('the forms follow the server’s answers, and a mailed link resets the password', async () => {
  const phone = await openPhone();
  const { standIn } = phone;
  await createAccount(standIn);
  await openForms(phone, 'create');
  const registration = { email: EMAIL, password: PASSWORD, repeated: PASSWORD };
  const refusal = (body: object, times = 1) => ({ status: 409, body: { ok: false, ...body }, times });
  for (const [answer, text, hasAlert] of [
    [refusal({ errorCode: 'IS_EXTERNAL', data: { identityProvider: 'New' } }), 'your other login', false],
    [refusal({ error: 'User already exists' }, 3), 'There was a problem registering', true],
    [{ status: 502 }, 'check your network connection', true],
  ] as const) {
    standIn.answerNext('/api/register', answer);
    await submitForm(phone, 'Sign In', registration);
    await see(phone, text);
    if (hasAlert) await phone.closeDialog('OK');
  }
  // The prepared answers are used up, so the server itself now finds the existing account, and the
  // form turns to asking for its password.
  await submitForm(phone, 'Sign In', registration);
  await submitForm(phone, 'Account Found', { password: 'forgotten' });
  await see(phone, 'Sign-in failed.');
  await phone.screenshot('sign-in');
  await phone.tap('Click here');
  await submitForm(phone, 'Reset Password', { email: EMAIL });
  await see(phone, 'Create New Password');

  const { link, code } = lastMail(standIn);
  await openInTab(phone, link);
  // The link was opened in another tab, yet its code has to arrive in the form of the first. The
  // new password is therefore submitted without naming a code.
  await expect.poll(() => accountForm(phone).locator('[name="code"]').inputValue()).toBe(code);
  await see(phone, `a new password for ${EMAIL}.`);
  await submitForm(phone, 'Create New Password', { password: 'Another-7', repeated: 'Another-7' });
  await submitForm(phone, 'Sign In', { password: 'Another-7' });
  await expect.poll(() => accountCard(phone)).toMatch(/Username:\s+Mina/);
});

test('a provider’s link counts only after a tap on this phone, and a deletion tells its outcome', async () => {
  const phone = await openPhone();
  const { standIn } = phone;
  await phone.goto('/u/authenticate/from-a-stranger');
  await see(phone, 'There was a problem signing in');
  await phone.closeDialog('OK');
  expect(standIn.requests('/api/authenticate/code')).toEqual([]);

  await openSideMenu(phone);
  await phone.screenshot('menu');
  await phone.tap('Sign In');
  await signInWithProvider(phone, EMAIL);
  await expect.poll(() => accountCard(phone)).toContain(EMAIL);

  standIn.answerNext('/deleteAccountRequest', { status: 500 });
  // The prepared 500 meets the first request only, so the second reaches the server and is
  // accepted.
  for (const outcome of ['Oops! Something went wrong.', 'Your request is being processed.']) {
    await phone.tap('Delete Account');
    await answerDialog(phone, 'DELETE account');
    await see(phone, outcome);
  }
  await expect.poll(() => loggedEvents(standIn, 'delete_account_request').length).toBe(1);
});

test('a sign-in by code to an address with another player asks which one goes on', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  await createAccount(standIn);
  // No button starts this flow for every reader.
  const built = readdirSync('dist/code');
  // The chunk's name has a varying part after present-login-, so it is looked up by pattern; the
  // stylesheet is found by a class inside it.
  const file = built.find(name => /^present-login-.*\.js$/.test(name));
  const styles = built.find(
    name =>
      name.endsWith('.css') && readFileSync(`dist/code/${name}`, 'utf8').includes('.email-registration'),
  );
  await page.addStyleTag({ url: `/code/${styles}` });
  // Passed as a string, the import is run by the page against the served build. void keeps
  // evaluate from waiting for presentLogin's promise while the steps below go through its dialogs.
  await page.evaluate(`void import('/code/${file}').then(code => code.presentLogin())`);
  for (const [label, value] of Object.entries({ 'First Name': 'Mina', 'Last Name': 'Roe', Email: EMAIL })) {
    await page.getByRole('textbox', { name: label }).fill(value);
  }
  await phone.screenshot('registration');
  await phone.tap(page.getByText('Independent Creator Agreement'));
  await phone.tap(page.getByRole('heading', { name: 'Independent Creator Agreement', level: 1 }));
  await phone.tap(page.locator('.creator-agreement').getByLabel('Back'));
  await phone.closeDialog('OK');
  await see(phone, 'Check your email!');
  await answerDialog(phone, '1');
  await see(phone, 'Invalid Code');
  await answerDialog(phone, lastMail(standIn).code);

  await see(phone, 'Select a User');
  // Cut off there, the question comes back with a start, but not over a story that has begun by then.
  const answer = standIn.holdNext('/validateExistingEmail');
  // Waiting for the request begins along with the restart, as it could otherwise go out unnoticed.
  // The answer is held until the story is open, and the response is awaited before the question's
  // absence is checked.
  const [check] = await Promise.all([page.waitForRequest('**/validateExistingEmail'), phone.restart()]);
  await phone.reader.open(BOOK);
  answer();
  await check.response();
  await phone.reader.answer('Take the chalk');
  expect(await page.getByText('Select a User').count()).toBe(0);
  await phone.goto('/#showcase');
  await phone.restart();
  await see(phone, 'Select a User');
  // Escape must leave the question open, as the steps below go on in the same dialog.
  await page.keyboard.press('Escape');
  // Each picture leads to its own player, also that of this phone's guest.
  const profile = page.locator('nrv-viewmanagerpage');
  // Each round counts first, so that a profile that opened late isn't opened again; a click then
  // has 500 ms to take effect.
  await until('the guest’s profile', async () => {
    if (await profile.count()) return true;
    await page.getByLabel('Profile of Reader1').dispatchEvent('click');
    return within(500, async () => (await profile.count()) > 0);
  });
  await profile.getByText('Reader1').first().waitFor();
  await phone.fire('backbutton');
  await profile.waitFor({ state: 'detached' });
  const select = page.locator('.select-user li', { hasText: 'Mina' }).getByText('SELECT');
  standIn.answerNext('/setPrimaryUser', { status: 500 });
  // The dialog ignores taps while it appears. Looking and tapping are one step, so that only one tap counts.
  const tapUntilRefused = (button: HTMLElement) => {
    // This runs in the page, so it can use nothing from the test around it. Once a failure text
    // shows it clicks no more, so the prepared 500 isn't followed by a second try.
    const failure = document.querySelector('.select-user__failure')!.textContent;
    if (!failure && button.checkVisibility()) button.click();
    return failure;
  };
  await expect.poll(() => select.evaluate(tapUntilRefused)).toContain('Something went wrong');
  await phone.screenshot('select-user');
  await phone.tap(select);
  await page.locator('.select-user').waitFor({ state: 'detached' });
  expect(await phone.stored('user')).toMatchObject({ name: 'Mina' });
});
