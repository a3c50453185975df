import { expect, test } from 'vitest';
import { openPhone } from './journey';

const TITLE = 'Saffron After Midnight';
const BALANCE = '/game/v2/getBalanceV2';

test('a reader arrives, reloads, and another one on the same machine has an account of their own', async () => {
  const phone = await openPhone();
  const { page, context, standIn, errors } = phone;
  await expect.poll(() => page.locator('.user-heart-amount').textContent()).toBe('120');
  const player = async () => (await phone.stored<{ id: string }>('user'))!.id;
  const id = await player();
  await phone.restart();
  expect(await player()).toBe(id);

  const other = await context.newPage();
  await other.goto(standIn.address.replace('localhost', 'player2.localhost'));
  const players = () =>
    new Set(standIn.requests('/authenticate').map(({ body }) => (body as { playerId: string }).playerId));
  await expect.poll(() => players().size).toBe(2);
  expect(errors).toEqual([]);
});

test('every address leads somewhere, and a step back leaves the app', async () => {
  const phone = await openPhone({ open: false });
  const { page } = phone;
  for (const route of ['discovery', 'story/nowhere/true/home', 'maintenance', 'nonsense/%E0%A4%A']) {
    await page.goto('about:blank');
    await phone.goto(`/#${route}`);
    await phone.waitForLanding();
    expect(new URL(page.url()).hash).toBe('#showcase');
  }
  await page.goBack();
  expect(page.url()).toBe('about:blank');
});

test('a story can be left while it opens', async () => {
  const phone = await openPhone();
  phone.standIn.answerNext('/getChoiceCosts', { stall: 1000 });
  await phone.reader.start(TITLE);
  await phone.page.waitForURL(/#story/);
  await phone.page.goBack();
  await phone.waitForLanding();
});

test('a story can be left while the next login takes its time', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  await phone.reader.open(TITLE);
  standIn.answerNext('/authenticate', { stall: 60_000 });
  await Promise.all([page.waitForRequest(/authenticate/), phone.fire('resume')]);
  await phone.fire('backbutton');
  await phone.waitForLanding();
  expect(standIn.requests('/authenticate')).toHaveLength(1);
});

test('a maintenance break comes and goes', async () => {
  const phone = await openPhone();
  phone.standIn.answerNext(BALANCE, { status: 503 });
  await phone.fire('resume');
  const notice = phone.page.getByRole('heading', { name: 'Maintenance Break' });
  await notice.waitFor();
  await phone.fire('resume');
  await notice.waitFor({ state: 'detached' });
  await phone.waitForLanding();
});

test('an account that was used elsewhere is taken over again', async () => {
  const phone = await openPhone();
  phone.standIn.answerNext(BALANCE, { status: 455 });
  await phone.fire('resume');
  await Promise.all([phone.page.waitForEvent('load'), phone.closeDialog('Sync Account')]);
  await phone.waitForLanding();
});

test('newer data on the server is pulled on the landing screen', async () => {
  const phone = await openPhone();
  phone.standIn.answerNext(BALANCE, { status: 460 });
  await Promise.all([phone.page.waitForEvent('load'), phone.fire('resume')]);
  await phone.waitForLanding();
});

test('the back button closes what is open and then asks before it leaves', async () => {
  const phone = await openPhone();
  const question = phone.page.getByText('Are you sure you want to EXIT the app?');
  await phone.fire('backbutton');
  await question.waitFor();
  await phone.closeDialog('Cancel');
  await question.waitFor({ state: 'detached' });
  await phone.waitForLanding();
});
