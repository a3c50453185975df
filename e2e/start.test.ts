import { afterEach, beforeEach, expect, test } from 'vitest';
import { openPhone, type Phone } from './phone';

let phone: Phone;
const fire = (name: string) => phone.page.evaluate(name => document.dispatchEvent(new Event(name)), name);
const shelf = () => phone.page.getByRole('button', { name: 'Start reading' }).first();
const balance = '/game/v2/getBalanceV2';

/** A dialog that has just appeared answers no tap. */
async function answer(name: string) {
  const button = phone.page.getByRole('button', { name });
  await button.waitFor();
  await phone.page.waitForTimeout(600);
  await button.click();
}

beforeEach(async () => {
  phone = await openPhone();
  await shelf().waitFor();
});

afterEach(() => phone.stop());

test('a reader arrives, reloads, and another one on the same machine has an account of his own', async () => {
  const { page, context, services, errors } = phone;
  expect(await page.locator('.user-heart-amount').textContent()).toBe('120');
  const player = () => page.evaluate(() => JSON.parse(localStorage.getItem('user') ?? '{}').id);
  const id = await player();
  await page.reload();
  await shelf().waitFor();
  expect(await player()).toBe(id);

  const other = await context.newPage();
  await other.goto(services.address.replace('localhost', 'player2.localhost'));
  await other.getByRole('button', { name: 'Start reading' }).first().waitFor();
  const logins = services.rehearsal.requests.filter(({ path }) => path.endsWith('/authenticate'));
  expect(new Set(logins.map(({ body }) => (body as { playerId: string }).playerId)).size).toBe(2);
  expect(errors).toEqual([]);
});

test('every address leads somewhere, and a step back leaves the app', async () => {
  const { page, services } = phone;
  for (const route of ['discovery', 'story/nowhere/true/home', 'maintenance', 'nonsense/%E0%A4%A']) {
    await page.goto('about:blank');
    await page.goto(`${services.address}/#${route}`);
    await shelf().waitFor();
    await page.locator('#loading-manager__container').waitFor({ state: 'hidden' });
    expect(new URL(page.url()).hash).toBe('#showcase');
  }
  await page.goBack();
  expect(page.url()).toBe('about:blank');
});

test('a story can be left while it opens', async () => {
  const { page, services } = phone;
  const loading = page.locator('#loading-manager__container');
  await loading.waitFor({ state: 'hidden' });
  services.rehearsal.expect({ path: '/getChoiceCosts', stall: 1000 });
  await shelf().tap();
  await page.waitForURL(/#story/);
  await page.goBack();
  await loading.waitFor({ state: 'hidden' });
  await shelf().waitFor();
});

test('a story can be left while the next login takes its time', async () => {
  const { page, services } = phone;
  await page.locator('#loading-manager__container').waitFor({ state: 'hidden' });
  await shelf().tap();
  await page.locator('.story nrv-dialogue').first().waitFor();
  const login = services.rehearsal.requests.length;
  services.rehearsal.expect({ path: '/authenticate', stall: 60_000 });
  await fire('resume');
  await page.waitForTimeout(500);
  await fire('backbutton');
  await page.locator('.book-card__read').first().waitFor({ timeout: 5000 });
  const answered = services.rehearsal.requests.slice(login).map(({ path }) => path);
  expect(answered).not.toContain('/game/v2/authenticate');
});

test('a maintenance break comes and goes', async () => {
  const { page, services } = phone;
  services.rehearsal.expect({ path: balance, status: 503 });
  await fire('resume');
  const notice = page.getByRole('heading', { name: 'Maintenance Break' });
  await notice.waitFor();
  await fire('resume');
  await notice.waitFor({ state: 'detached' });
  await shelf().waitFor();
});

test('an account that was used elsewhere is taken over again', async () => {
  const { page, services } = phone;
  services.rehearsal.expect({ path: balance, status: 455 });
  await fire('resume');
  const reloaded = page.waitForEvent('load');
  await answer('Sync Account');
  await reloaded;
  await shelf().waitFor();
});

test('newer data on the server is pulled on the landing screen', async () => {
  const { page, services } = phone;
  await page.locator('#loading-manager__container').waitFor({ state: 'hidden' });
  services.rehearsal.expect({ path: balance, status: 460 });
  const reloaded = page.waitForEvent('load');
  await fire('resume');
  await reloaded;
  await shelf().waitFor();
});

test('the back button closes what is open and then asks before it leaves', async () => {
  const { page } = phone;
  const question = page.getByText('Are you sure you want to EXIT the app?');
  await fire('backbutton');
  await question.waitFor();
  await answer('Cancel');
  await question.waitFor({ state: 'detached' });
  await shelf().waitFor();
});
