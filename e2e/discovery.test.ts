import { expect, onTestFinished, test } from 'vitest';
import { guestCreator } from '../services/community/people';
import { sampleLibrary } from '../services/sample-library';
import { repeatBook } from '../services/testing/repeat-book';
import { openDiscovery, RESULTS, resultTitles, SHELVES, searchField, shelf } from './driver/discovery';
import type { Phone } from './driver/phone';
import { until, within } from './driver/until';
import { openPhone } from './journey';

const SAFFRON = 'Saffron After Midnight';
const FAILURE = 'Data load failed. Please try again.';

/**
 * The matcher is left to the caller, and the titles are read again until it holds.
 */
const results = (phone: Phone) => expect.poll(() => resultTitles(phone));
const tab = (phone: Phone, name: string) => phone.tap(phone.page.getByRole('tab', { name }));
/**
 * A page on its way out can still be in the document, marked `removed`, and must not count as the
 * open cover.
 */
const coverPage = ({ page }: Phone) =>
  page.locator('nrv-viewmanagerpage:not([removed])').getByRole('article');

/** The values of one parameter in the page's requests to a path, from now on. */
function watchQueries({ page }: Phone, path: string, parameter: string) {
  // The caller gets this very array, and it goes on filling. A request without the parameter adds
  // null, as the first page of a list by tag does.
  const values: (string | null)[] = [];
  page.on('request', request => {
    const { pathname, searchParams } = new URL(request.url());
    if (pathname.endsWith(path)) values.push(searchParams.get(parameter));
  });
  return values;
}

test('a begun book waits under "Continue Playing", and the shelves keep their places under its cover', async () => {
  const phone = await openPhone();
  const { page, reader } = phone;
  await reader.open(SAFFRON);
  await reader.readToChoice();
  // The reading data comes three seconds late, so the shelves are already open when the book has
  // to appear among them.
  phone.standIn.answerNext('/getUserReadDataV2', { stall: 3000 });
  await reader.leave();
  await coverPage(phone).waitFor();
  await page.keyboard.press('Escape');
  await coverPage(phone).waitFor({ state: 'detached' });

  const card = shelf(phone, 'Continue Playing').getByRole('button', { name: SAFFRON });
  await card.getByText('Resume').waitFor();
  expect((await phone.button('Search by tag').boundingBox())!.height).toBeLessThan(60);
  const featured = shelf(phone, 'featured').locator('div').first();
  await featured.evaluate(row => row.scrollTo(200, 0));
  // The list scrolls only once enough shelves have loaded.
  const scrollDown = (list: Element) => {
    // The browser limits `scrollTop` to what the list allows. A list that is still short returns
    // less than 40, and the poll tries again.
    list.scrollTo(0, 40);
    return list.scrollTop;
  };
  await expect.poll(() => page.locator(SHELVES).evaluate(scrollDown)).toBe(40);
  // A locator's tap scrolls the list itself while something covers the card, so this taps its place until one counts.
  await until('the cover', async () => {
    // The card is measured before each tap, since shelves that are still loading may move it.
    const { x, y, width, height } = (await card.boundingBox())!;
    await phone.tap([x + width / 2, y + height / 2]);
    return within(3000, () => coverPage(phone).isVisible());
  });
  await coverPage(phone).getByText(SAFFRON).waitFor();
  await page.keyboard.press('Escape');
  await coverPage(phone).waitFor({ state: 'detached' });
  // Both places are checked: 200 sideways in the shelf and 40 down in the list.
  expect(await featured.evaluate(row => row.scrollLeft)).toBe(200);
  expect(await page.locator(SHELVES).evaluate(list => list.scrollTop)).toBe(40);
  expect(phone.errors).toEqual([]);
});

test('the episodes of a book that the reader has left don’t open over the next one', async () => {
  const phone = await openPhone({ path: '/#discovery' });
  const { page, standIn } = phone;
  const book = (title: string) => page.getByRole('button', { name: title }).first();
  const play = coverPage(phone).locator('.cover__play');
  await phone.tap(book(SAFFRON));
  const { record } = sampleLibrary().find(({ record }) => record.title === SAFFRON)!;
  const answer = standIn.holdNext(`/getEpisodeList/${record.id}`);
  // The wait for the request starts along with the tap, so that a quick request isn't missed.
  await Promise.all([page.waitForRequest('**/getEpisodeList/**'), phone.tap(play)]);
  await phone.fire('backbutton');
  await coverPage(phone).waitFor({ state: 'detached' });
  await phone.tap(book('The Last Ferry to Marrow'));
  // The held answer is released once the second book's button is busy. When the button is no
  // longer busy, the answer has had its chance to open the episodes of the wrong book.
  await play.and(page.locator('[aria-busy]')).waitFor();
  answer();
  await play.and(page.locator(':not([aria-busy])')).waitFor();
  expect(await page.locator('.episode-page').count()).toBe(0);
});

test('words find games, episodes, creators and users, and the results outlast a leave', async () => {
  const phone = await openPhone({ open: false, services: { community: true } });
  const { page, standIn } = phone;
  // Set before the page opens, so that the first search is recorded as well.
  const searches = watchQueries(phone, '/searchByStoryTitle', 'search');
  // The counts come three seconds late, so the shelf has to add its numbers after it was drawn.
  for (const path of ['/getShowcaseCounts', '/getFavoriteCounts']) standIn.answerNext(path, { stall: 3000 });
  await phone.goto('/#discovery');
  await shelf(phone, 'featured')
    .getByText(/^[1-9]\d+$/)
    .first()
    .waitFor();
  // In the page, since a busy driver pauses between two keys for longer than the search waits.
  await searchField(phone).evaluate(async field => {
    field.focus();
    for (const letter of 'Marrow') {
      // The timer starts before the letter goes in, which keeps the letters about 20 ms apart
      // however long the page takes over each.
      const next = new Promise(resolve => setTimeout(resolve, 20));
      document.execCommand('insertText', false, letter);
      await next;
    }
  });
  await results(phone).toEqual(['The Last Ferry to Marrow']);
  // Six letters cause one request, in lower case, because the search waits for a pause in the
  // typing.
  expect(searches).toEqual(['marrow']);

  // The answer for "saffron" comes after the field has moved on, and must not replace the result
  // of the newer words.
  standIn.answerNext('/searchByStoryTitle', { stall: 2500 });
  const lateAnswer = page.waitForResponse(/searchByStoryTitle\?search=saffron/);
  await searchField(phone).fill('saffron');
  await expect.poll(() => searches).toContain('saffron');
  await searchField(phone).fill('a&"#%');
  await lateAnswer;
  await page.getByText('No results for "a&"#%"').waitFor();
  // These characters have a meaning in an address, so they arrive whole only if the page escapes
  // them.
  expect(searches.at(-1)).toBe('a&"#%');

  await searchField(phone).fill('ar');
  await results(phone).toContain('Nine Minutes of Dark');
  await tab(phone, 'Episodes');
  await page
    .getByText(/From the story '.+'/)
    .first()
    .waitFor();
  await tab(phone, 'Creators');
  await results(phone).toContain('Teo Marchetti-Lune');

  await searchField(phone).fill('an');
  await tab(phone, 'Users');
  await page.locator(`${RESULTS} li b`).first().waitFor();
  await page.locator(RESULTS).evaluate(list => list.scrollTo(0, list.scrollHeight));
  // Reaching the end of the list asks for more, and this request no longer wants the count.
  await expect.poll(() => standIn.lastBody('/searchUsernameV2')).toMatchObject({ page: 10, count: false });

  await searchField(phone).fill(guestCreator.name);
  await tab(phone, 'Users');
  await phone.tap(page.locator(RESULTS).getByRole('button', { name: guestCreator.name }));
  const { body } = await standIn.waitForRequest('/getPlayerProfile');
  expect(body).toMatchObject({ profilePlayerId: guestCreator.playerId });
  await page.locator('nrv-viewmanagerpage').getByText(guestCreator.name).first().waitFor();
  await page.keyboard.press('Escape');
  await phone.tap('Rewards');
  // Discovery has to be gone first, or the results could be those of the screen just left.
  await searchField(phone).waitFor({ state: 'detached' });
  await openDiscovery(phone);
  await results(phone).toEqual([guestCreator.name]);

  await phone.tap('Cancel');
  await phone.tap(searchField(phone));
  // An earlier search is offered again as a button, and tapping it fills the field.
  await phone.tap('an');
  await tab(phone, 'Users');
  expect(await searchField(phone).inputValue()).toBe('an');
});

test('tags are counted and their books paged; steamy ones need the setting', async () => {
  // The copies are made at once, before the phone opens, and what `repeatBook` returns runs when
  // the test ends.
  onTestFinished(repeatBook(SAFFRON, 44));
  const phone = await openPhone({ stored: { showNsfwContent: false } });
  const { page } = phone;
  await openDiscovery(phone);
  await shelf(phone, 'Romance').waitFor();
  // "Romance" is there by now, so the shelves have loaded and "Steamy" is left out on purpose.
  expect(await shelf(phone, 'Steamy').count()).toBe(0);

  await phone.tap('Search by tag');
  await page.getByRole('button', { name: 'See Results', disabled: true }).waitFor();
  for (const name of ['Romance', 'Cook']) await phone.tap(name);
  // The book itself and its 44 copies make 45.
  await page.getByText('45 games according to your request').waitFor();
  const offsets = watchQueries(phone, '/getStoriesByTags', 'offset');
  await phone.tap('See Results');
  await page.getByText('Results for #Romance,Cook').waitFor();
  const scrollToEnd = () => page.locator(RESULTS).evaluate(list => list.scrollTo(0, list.scrollHeight));
  // Each try scrolls to the end again, since every page that loads makes the list longer.
  await expect.poll(() => scrollToEnd().then(() => resultTitles(phone))).toContain(`${SAFFRON} 44`);
  // Pages of 20 take three requests for 45 books, the first of them without an offset.
  expect(offsets).toEqual([null, '20', '40']);

  await page.evaluate(() => localStorage.setItem('showNsfwContent', 'true'));
  await phone.tap('Back');
  // With the setting on, one more book counts, so 45 becomes 46. The chosen tags are still
  // pressed.
  await page.getByText('46 games according to your request').waitFor();
  expect(await page.getByRole('button', { pressed: true }).allInnerTexts()).toEqual(['Romance', 'Cook']);
  await phone.tap('Cancel');
  await phone.tap(shelf(phone, 'Steamy').getByRole('heading').getByRole('button'));
  await results(phone).toEqual(['A Little Steam']);
  await page.getByText('1 game', { exact: true }).waitFor();
  await phone.tap('Back');
  await shelf(phone, 'featured').getByText('Featured Games').waitFor();
});

test('Back leads from lists by tag, the messages and the templates to where their reader came from', async () => {
  // Whoever has been at the messages before comes back to "Discover" all the same.
  const phone = await openPhone({ path: '/#message_center' });
  const { page } = phone;
  await openDiscovery(phone);
  const list = (tag: string) => page.locator('.filtered-header', { hasText: tag });
  // The second round starts from the list of the first, so two lists lie on top of each other.
  for (const tag of ['Mystery', 'Uncanny']) {
    await phone.tap(page.getByRole('button', { name: 'The Last Ferry to Marrow' }).first());
    await phone.tap(coverPage(phone).getByRole('button', { name: `#${tag}` }));
    await list(tag).waitFor();
  }
  await phone.tap('Messages');
  await page.locator('.message-center').getByRole('tab').first().waitFor();
  // Back undoes the steps in reverse: from the messages to "Uncanny", then "Mystery", then the
  // search.
  for (const place of [list('Uncanny'), list('Mystery'), searchField(phone)]) {
    await phone.fire('backbutton');
    await place.waitFor();
  }
  await phone.tap('Create');
  await page.locator('.prompt-search-screen').waitFor();
  await phone.fire('backbutton');
  await searchField(phone).waitFor();
});

test('refused shelves and a refused search say so, and the next try works', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  standIn.answerNext('/getCategoryShelvesV2', { status: 400 });
  await openDiscovery(phone);
  await page.getByText(FAILURE).waitFor();

  // The shelves have failed, but the search on the same screen works without them.
  await searchField(phone).fill('saffron');
  await results(phone).toEqual([SAFFRON]);
  // One of the searches for "dark" is refused, and "Try again" repeats it with the word still in
  // the field.
  standIn.answerNext('/searchCreatorName', { status: 400 });
  await searchField(phone).fill('dark');
  await page.getByText(FAILURE).waitFor();
  await phone.tap('Try again');
  await results(phone).toEqual(['Nine Minutes of Dark']);

  await page.evaluate(() => history.back());
  await phone.button('Search by tag').waitFor();
  await openDiscovery(phone);
  // The refusal was used up by the first visit, so this one loads the shelves.
  await shelf(phone, 'featured').locator('b').first().waitFor();
});
