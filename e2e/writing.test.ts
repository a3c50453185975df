import { expect, test } from 'vitest';
import { publishedBooksOf } from '../services/catalogue';
import { draftsOf } from '../services/engine/authoring/drafts';
import { wirePlayer } from '../services/testing/wire-player';
import { chooseCover, copyTemplate, editorOf, registerAsAuthor } from './driver/editor';
import { openPhone } from './journey';

test('a template is rewritten, published and read by somebody else', async () => {
  // As the app names a newcomer.
  const phone = await openPhone({ name: 'Norvan542666cdf0' });
  const { page, standIn } = phone;
  const { text, press, next, confirm } = editorOf(phone);
  const working = page.getByRole('status', { name: 'Loading' });
  const stepBack = () => page.evaluate(() => history.back());
  /** For a step that the app undoes: resolves when it has. */
  const stepBackAndReturn = () =>
    page.evaluate(async () => {
      const step = () =>
        new Promise(done => navigation.addEventListener('currententrychange', done, { once: true }));
      // The call only queues the move, so the listener of the first step is in place before the
      // entry changes. The first change is the step back, the second the app's return.
      history.back();
      await step();
      await step();
    });
  await copyTemplate(phone);
  await text.fill('Tonight the dish points at Mars.');
  await confirm();
  await next('I was only passing');

  await press('Character');
  // The press lasts until it shows its effect: on a busy machine a timed one ends before the page's timer.
  await page.getByRole('button', { name: 'Doctor Finch' }).hover();
  await page.mouse.down();
  await phone.button('Happy').last().waitFor();
  await page.mouse.up();
  await press('Happy');
  await press('Location');
  await press('Marrow ferry');
  // The text must stay in sight above the search field. Here y grows downwards, so the lower edge
  // of the bubble is its y plus its height.
  const bubble = (await text.boundingBox())!;
  expect(bubble.y + bubble.height).toBeLessThan((await page.getByPlaceholder('Search').boundingBox())!.y);
  standIn.answerNext('/branches/', { status: 500 });
  await press('Confirm');
  await press('Try again');
  await confirm();

  await press('Step type');
  await press('Insert New Step');
  await text.fill('A line of my own.');
  await working.waitFor({ state: 'detached' });
  await confirm();
  await stepBack();
  await next('Mine is the last cabin');
  await press('Delete step');
  await press('Yes');
  // Deleting the step leads back to the inserted line before it; this is polled, since the text
  // changes some time after the press.
  await expect.poll(() => text.inputValue()).toBe('A line of my own.');
  await next('Five minutes. One number.');
  await page.getByLabel('Answer 2').fill('Call him with me.');
  await press('Publish');

  await page.getByLabel('Story Title').fill('Robin’s Call');
  await page.getByLabel('Comedy').check();
  await chooseCover(phone);
  await standIn.waitForRequest('/images/cover');
  await press('Back');
  await press('Publish later');
  await page.getByText(/^games$/i).click();
  // The draft opens with the branch that was asked for first, so the failure is planted on that
  // path, taken from the recorded requests.
  const firstBranch = standIn.services.rehearsal.requests.find(({ path }) => /branches\/\d+$/.test(path))!;
  standIn.answerNext(firstBranch.path, { status: 500 });
  await page.getByText('DRAFT').click({ force: true });
  await press('Try again');
  expect(await text.inputValue()).toBe('Tonight the dish points at Mars.');

  await text.press('Home');
  await text.press('Enter');
  await text.pressSequentially('Hm.');
  // Enter gives a space and no line break: the space, then the new word, then the old text.
  expect(await text.inputValue()).toBe(' Hm.Tonight the dish points at Mars.');
  await phone.setOffline(true);
  await press('Back');
  await press('Save draft & publish later');
  await page.getByText('find your text here next time').waitFor();
  await press('No');
  await phone.setOffline(false);
  await press('Cancel');
  await press('Publish');

  expect(await page.getByLabel('Story Title').inputValue()).toBe('Robin’s Call');
  expect(await page.getByLabel('Comedy').isChecked()).toBe(true);
  // The answer is held back so that the loading sign stays up long enough to be seen; calling
  // answer() lets it go.
  const answer = standIn.holdNext('/maintenance');
  await press('Release your game!');
  await working.waitFor();
  answer();
  await press('Confirm');
  standIn.answerNext('/v1/stories/500001', { status: 500 });
  await press('Release your game!');
  await page.getByText('An unknown error has occurred.').waitFor();
  await press('Release your game!');
  await page.getByLabel('First Name').waitFor();
  await stepBack();
  await press('Release your game!');
  await registerAsAuthor(phone, 'Robin', 'Marsh');
  await page.getByLabel('Verification Code').fill('1');
  await press('Submit');
  await page.getByText('Incorrect Token').waitFor();
  await page.getByLabel('Verification Code').fill(String(standIn.services.rehearsal.outbox.at(-1)?.code));
  standIn.answerNext('/validate', { status: 500 });
  await press('Submit');
  await page.getByRole('heading', { name: 'Publish your story!' }).waitFor();
  // Keeps publishing unfinished while the page is stepped back, which the app undoes; the answer
  // comes only after that.
  const publish = standIn.holdNext('/golive');
  await press('Release your game!');
  await page.getByText('Publishing...').waitFor();
  await stepBackAndReturn();
  publish();
  // The title was typed with a curly apostrophe and is shown with a straight one.
  await page.getByRole('article', { name: "Robin's Call" }).last().waitFor();
  // Of all the attempts above, failed and repeated, one alone may have made a book.
  expect(standIn.requests('/v1/books').filter(({ status }) => status === 200)).toHaveLength(1);

  const [book] = publishedBooksOf(standIn.services.state).find();
  expect(book?.record.image).toMatch(/^\/uploads\//);
  expect(book?.record.author.name).toBe('Robin Marsh');
  const search = { searchText: 'robin marsh', page: 0, pageSize: 5 };
  const { results } = (await (await wirePlayer(standIn, 'fan')).ask('/game/v2/searchCreatorName', search))
    .body;
  // An array must match in length too, so the search has to find this one author and nobody else,
  // in spite of the small letters.
  expect(results).toMatchObject([{ creatorId: book?.record.author.id }]);
  // The inserted line comes directly after the changed expression, and the deleted step no longer
  // stands between it and the next text.
  expect(
    Object.values(book!.episodes[0]!.content.branches)
      .find(({ scene }) => scene?.startsWith('place'))
      ?.steps.slice(0, 3),
  ).toMatchObject([
    { character: { expression: 'happy' } },
    { text: 'A line of my own.' },
    { text: 'Then I’m here about your blood pressure.' },
  ]);
  await phone.fire('backbutton');
  // Past the form and the editor, which would release the book once more.
  await stepBack();
  await phone.tap(page.locator('.screen.profile .profile-name-button'));
  await page.getByPlaceholder('Name').fill('Wren Hollow');
  await page.locator('.field[data-status=available]').waitFor();
  await phone.closeDialog('Confirm');
  await phone.tap(page.getByText('PUBLISHED'));
  await page.locator('.cover__author', { hasText: 'Wren Hollow' }).last().waitFor();
  await phone.close();

  const { reader } = await standIn.phone({
    path: `/#showcase/${book?.record.id}`,
  });
  await reader.open("Robin's Call");
  await reader.readToText('A line of my own.');
  await reader.readToChoice();
  await reader.answer('Call him with me.');
  await reader.readToText('The dish turns away.');
});

test('an unconfirmed text outlives a failed load, and is given back when its step is gone', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  const { text, press, next } = editorOf(phone);
  const words = 'The dome is cold.';
  await copyTemplate(phone);
  await next(words);
  await text.fill('Mine');
  const { requests } = standIn.services.rehearsal;
  // The branch loaded last is the one that the reload asks for again.
  const branch = requests.findLast(({ path }) => /preview\/.*branches\/\d+$/.test(path))!;
  standIn.answerNext(branch.path, { status: 500 });
  // Waits only until the navigation is committed, not for the page to finish loading.
  await page.reload({ waitUntil: 'commit' });
  await press('Try again');
  await expect.poll(() => text.inputValue()).toBe('Mine');

  // The step is taken out of the stored draft without the app's knowledge, so the confirmation
  // below has no step to write to. Steps that have no text are kept.
  const { state } = standIn.services;
  state.transaction(() => {
    for (const branch of draftsOf(state).find()[0]!.script.branches)
      branch.steps = branch.steps.filter(step => !step.text?.startsWith(words));
  });
  await press('Confirm');
  await page.getByText('Your text was “Mine”').waitFor();
});
