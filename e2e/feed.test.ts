/*
 * Follows readers through the feed and the lists behind it, and compares two views: the titles on
 * the phone's screen and the requests that the local servers have logged. `swipeThrough` gathers
 * titles page by page, and `idOf` turns a title into the id that paths and request bodies carry.
 * Troubles are queued with `answerNext` or `holdNext`, which must come before the step that sends
 * the request.
 */
import { expect, onTestFinished, test } from 'vitest';
import { sampleLibrary } from '../services/sample-library';
import { repeatBook } from '../services/testing/repeat-book';
import { findCover, findPlayButton, titleInView, turnPage } from './driver/landing';
import type { Phone } from './driver/phone';
import { openPhone, openStandIn } from './journey';

const SAFFRON = 'Saffron After Midnight';
const DARK = 'Nine Minutes of Dark';
const FAILURE = 'Something went wrong. Please try again!';

/**
 * Reads the library at each call, so it also finds the copies that `repeatBook` has added. A title
 * that isn't there throws a TypeError.
 */
const idOf = (title: string) => sampleLibrary().find(({ record }) => record.title === title)!.record.id;
/**
 * Gives a polling expectation and no title: the caller adds `toBe` and awaits the whole, and the
 * title is read again until it fits.
 */
const inView = ({ page }: Phone) => expect.poll(() => titleInView(page));
const tab = (phone: Phone, name: string) => phone.tap(phone.page.getByRole('tab', { name }));
const titlesOfGrid = ({ page }: Phone) =>
  expect.poll(() => page.locator('.filtered-story-item strong').allInnerTexts());

/** The titles from the book in view to the last of `count`. */
async function swipeThrough(phone: Phone, count: number) {
  // The title is empty while no book is in view; without this wait the empty text could become the
  // first entry.
  await inView(phone).not.toBe('');
  const titles = [await titleInView(phone.page)];
  const loading = phone.page.locator('.showcase-screen .cover.tombstone:visible');
  // The book in view is counted already: a count of 7 turns six pages, and a count of 1 turns
  // none.
  while (titles.length < count) {
    // The recommender doesn't hear of a card that still loads when the reader comes to it.
    await expect.poll(() => loading.count()).toBe(0);
    titles.push(await turnPage(phone));
  }
  return titles;
}

test('a new reader picks tags, swipes to the last book, favours, follows and shares', async () => {
  const phone = await openPhone({ stored: { userHashtags: { hashtags: [] } } });
  const { page, standIn, errors } = phone;
  await expect.poll(() => phone.button('Next').isDisabled()).toBe(true);
  for (const name of ['Romance', 'Next', 'Steamy']) await phone.tap(name);
  await page.getByText('Steamy stories can be explicit').waitFor();
  for (const name of ['Next', 'Show my stories']) await phone.tap(name);
  expect((await standIn.waitForRequest('/updateUserHashtags')).body).toMatchObject({
    hashtags: ['romance', 'steamy'],
  });

  await tab(phone, 'For you');
  await inView(phone).toBe('A Little Steam');
  const titles = await swipeThrough(phone, sampleLibrary().length);
  const seen = () =>
    standIn.requests('/setBookSeen').map(({ body }) => (body as { bookUuid: string }).bookUuid);
  // A book is reported once the reader goes on to the next, so the last one, still in view, is
  // missing here. `toEqual` also holds the order and lets no book be reported twice.
  await expect.poll(seen).toEqual(titles.slice(0, -1).map(idOf));

  const card = await findCover(page, SAFFRON);
  await phone.tap(card.getByRole('button', { name: 'Favorite' }));
  await card.getByRole('button', { name: 'Favorite', pressed: true }).getByText('1').waitFor();
  await phone.tap(card.getByRole('button', { name: 'Follow' }));
  await standIn.waitForRequest('/subscribeToCreator');
  await tab(phone, 'Following');
  expect(await swipeThrough(phone, 1)).toEqual([SAFFRON]);
  expect(await page.locator('.cover__follow:visible').count()).toBe(0);

  await phone.tap(card.getByRole('button', { name: 'Share' }));
  const link = await page.getByRole('textbox', { name: 'Link' }).inputValue();
  // `StandIn.phone` waits for the landing screen only at the path "/", so the poll below has to
  // wait for the shared book.
  const friend = await standIn.phone({ path: new URL(link).pathname });
  await inView(friend).toBe(SAFFRON);
  await friend.page.getByRole('button', { name: 'Share' }).first().getByText('1').waitFor();
  expect(errors).toEqual([]);
});

test('a reader browses by tag, author and disc, plays, leaves and finds their game', async () => {
  const phone = await openPhone();
  const { page, reader, errors } = phone;
  // The function that would let the answer go is dropped, so it stays held back. The list has to
  // come without it, with three empty counts.
  phone.standIn.holdNext('/getShowcaseCounts');
  await phone.tap((await findCover(page, DARK)).getByRole('button', { name: '#Science fiction' }));
  await titlesOfGrid(phone).toEqual([DARK, 'What the Beans Saw', 'One Call Home']);
  expect(await page.locator('.filtered-counts').allInnerTexts()).toEqual(['', '', '']);
  await phone.tap(page.getByText('What the Beans Saw'));
  await phone.tap(page.getByRole('button', { name: 'More stories like this' }));
  await phone.button('USE THIS TEMPLATE').waitFor();
  await titlesOfGrid(phone).toEqual(['What the Beans Saw']);

  await phone.tap(page.locator('.prompt-story'));
  await phone.tap(page.getByRole('button', { name: 'Royalty 15%' }));
  await phone.tap('Got it');
  await findPlayButton(page, DARK);
  await phone.tap('More from R. Okonjo Vale');
  await titlesOfGrid(phone).toEqual([DARK]);
  await phone.tap(page.locator('.prompt-author-subscribe-button'));
  await phone.button('Following').waitFor();
  await page.getByText('You are now following!').waitFor({ state: 'detached' });

  await phone.tap(page.locator('.filtered-story-item'));
  await findCover(page, DARK);
  await reader.open(DARK);
  await reader.answer('Bad dream');
  await phone.restart();
  expect(await (await findPlayButton(page, DARK)).innerText()).toBe('Resume');
  const rows = await page.locator('.episode-item').allInnerTexts();
  expect(rows[0]).toMatch(/My Game\s+Resume/);
  expect(rows[1]).toContain('Play previous episodes to unlock');
  expect(errors).toEqual([]);
});

test('wheel, keys and clicks turn whole pages in a wide window', async () => {
  const phone = await openPhone({ wide: true });
  const { mouse, keyboard } = phone.page;
  const [first, second, third] = await phone.page.locator('.cover__title').allInnerTexts();
  const list = phone.page.locator('[role="feed"]:visible');
  const restsOn = async (page: number, title: string | undefined) => {
    // Runs in the browser, so the page number comes in as an argument. With a list 600 pixels
    // high, page 2 rests at a `scrollTop` of 1200, give or take less than one pixel. An inline
    // `overflowY` means that the snap still goes on, even if the position fits already.
    const hasSnapped = ({ scrollTop, clientHeight, style }: HTMLElement, index: number) =>
      Math.abs(scrollTop - index * clientHeight) < 1 && !style.overflowY;
    await expect.poll(() => list.evaluate(hasSnapped, page)).toBe(true);
    await inView(phone).toBe(title);
  };
  await mouse.move(600, 300);
  await mouse.wheel(0, 100);
  await restsOn(1, second);
  // The height of the click decides: at 300 it turns to the next page, and the later one at 150
  // turns back.
  await mouse.click(600, 300);
  await restsOn(2, third);
  await keyboard.press('ArrowUp');
  await restsOn(1, second);
  await mouse.click(600, 150);
  await restsOn(0, first);

  // The list can't scroll while it snaps, yet a notch in that time counts.
  await list.evaluate(element => {
    // The first change of the inline style marks the start of the snap, and the notch is sent
    // right then. Disconnecting first keeps it to a single notch, as the turn that it causes may
    // change the style again.
    const snap = new MutationObserver(() => {
      snap.disconnect();
      element.dispatchEvent(new WheelEvent('wheel', { deltaY: 100 }));
    });
    snap.observe(element, { attributeFilter: ['style'] });
  });
  await keyboard.press('ArrowDown');
  // One key and one notch make two pages, from the first to the third.
  await restsOn(2, third);

  // The Tab key stays on the page that the arrow keys have turned to, and leaves the list after it.
  await keyboard.press('Tab');
  const inFocus = phone.page.locator(':focus');
  await expect.poll(() => inFocus.evaluate(control => control.closest('article')?.ariaLabel)).toBe(third);
  await inView(phone).toBe(third);
  await phone.page.getByRole('article', { name: third, exact: true }).getByRole('button').last().focus();
  await keyboard.press('Tab');
  expect(await inFocus.textContent()).toBe('Following');
});

test('long lists come in pages, also when one fails', async () => {
  const standIn = await openStandIn();
  // Vitest calls the function that `repeatBook` gives back when the test is over, even after a
  // failure.
  onTestFinished(repeatBook(DARK, 22));
  const phone = await standIn.phone({ open: false, stored: { userHashtags: { hashtags: ['space'] } } });
  // Both ends count: `copies(3, 8)` gives six titles.
  const copies = (from: number, to: number) =>
    Array.from({ length: to - from + 1 }, (_, n) => `${DARK} ${from + n}`);
  // Copy 2 is gone and has to be left out, while copy 5 fails just once and must still come in its
  // place.
  standIn.answerNext(`/single/${idOf(`${DARK} 2`)}`, { status: 404, times: 9 });
  standIn.answerNext(`/single/${idOf(`${DARK} 5`)}`, { status: 500 });
  const lost = [8, 9, 10].map(n => `/single/${idOf(`${DARK} ${n}`)}`);
  // Four refusals outlast the two requests for each book that are awaited below, so a first "Try
  // again" may fail as well; `tapUntil` therefore repeats the tap.
  for (const path of lost) standIn.answerNext(path, { status: 500, times: 4 });
  await phone.goto();
  await phone.waitForLanding();
  // The nine are the first four of the list expected below and copies 3 to 7, which leaves copy 8
  // for "Try again".
  const titles = await swipeThrough(phone, 9);
  for (const path of lost) await standIn.waitForRequest(path, 2);
  await phone.page.locator('[role="feed"]:visible').press('ArrowDown');
  // The list may still move, and a tap would miss the button.
  const isNext = async () => !['', titles.at(-1)].includes(await titleInView(phone.page));
  await phone.tapUntil('the next books', phone.button('Try again'), isNext);
  expect([...titles, await titleInView(phone.page)]).toEqual([
    DARK,
    'What the Beans Saw',
    'One Call Home',
    `${DARK} 1`,
    ...copies(3, 8),
  ]);
  // Ten books have passed by now, so the list must have taken some out of the page again.
  expect(await phone.page.locator('.showcase-story-item').count()).toBeLessThan(9);

  await phone.tap(
    phone.page.getByRole('article', { name: `${DARK} 8` }).getByRole('button', { name: 'Follow' }),
  );
  await standIn.waitForRequest('/subscribeToCreator');
  standIn.answerNext('/getFollowingFeed', { stall: 1 });
  standIn.answerNext('/getFollowingFeed', { status: 500 });
  await tab(phone, 'Following');
  await inView(phone).toBe(DARK);
  expect(await swipeThrough(phone, 7)).toEqual([DARK, `${DARK} 1`, ...copies(3, 7)]);

  const unseen = copies(16, 22);
  for (const title of unseen) standIn.answerNext(`/single/${idOf(title)}`, { status: 500, times: 2 });
  await phone.tap((await findCover(phone.page, DARK)).getByRole('button', { name: '#Science fiction' }));
  // A locator searches anew at each use, so after "Try again" this is whatever item is the last
  // one then.
  const last = phone.page.locator('.filtered-story-item').last();
  await last.scrollIntoViewIfNeeded();
  await phone.tap('Try again');
  await last.scrollIntoViewIfNeeded();
  await titlesOfGrid(phone).toContain(unseen.at(-1));

  standIn.answerNext('/getPromptsForUser', { status: 500 });
  await phone.goto('/#prompt_search');
  await phone.tap('Try again');
  await phone.page.getByText('23 STORY results').waitFor();
  // Each poll also scrolls 700 pixels on, until the last copy has come into the page.
  await expect
    .poll(async () => {
      await phone.page.locator('.prompt-search__list').evaluate(list => list.scrollBy(0, 700));
      return phone.page.getByText(`${DARK} 22`).count();
    })
    .toBe(1);
  // The refused request is logged too, which leaves three for the whole list of 23.
  expect(standIn.requests('/getPromptsForUser')).toHaveLength(4);
  await phone.page.getByRole('searchbox').fill('<nothing>');
  await phone.tap('Search');
  await phone.page.getByText('No results for "<nothing>"').waitFor();
});

test('a refusing server loses nothing and says so', async () => {
  const standIn = await openStandIn();
  standIn.answerNext('/getFeed', { status: 500, times: 99 });
  const phone = await standIn.phone({ stored: { showNsfwContent: false } });
  const { page } = phone;
  // One less than the library holds, because the steamy book has to stay out.
  const shown = await swipeThrough(phone, sampleLibrary().length - 1);
  expect(shown).not.toContain('A Little Steam');
  expect(await page.getByText('A Little Steam').count()).toBe(0);

  standIn.answerNext('/single/all', { status: 500 });
  await tab(phone, 'For you');
  await phone.tap('RETRY');
  const card = await findCover(page, shown[0]!);

  standIn.answerNext('/addFavoriteStory', { status: 500 });
  await phone.tap(card.getByRole('button', { name: 'Favorite' }));
  await page.getByText(FAILURE).waitFor();
  await page.getByText(FAILURE).waitFor({ state: 'detached' });
  // The refusal has to undo both the pressed look and the count.
  await card.getByRole('button', { name: 'Favorite', pressed: false }).getByText('0').waitFor();

  standIn.answerNext('/subscribeToCreator', { status: 500 });
  await phone.tap(card.getByRole('button', { name: 'Follow' }));
  await phone.closeDialog('OK');
  await card.locator('.cover__follow[data-look="offered"]').waitFor();

  standIn.answerNext(`/threads/book/${idOf(shown[0]!)}`, { status: 500 });
  await phone.tap(card.locator('.cover__play'));
  await phone.tap('Try again');
  await page.getByText('Next:').waitFor();

  const beans = sampleLibrary().find(({ record }) => record.title === 'What the Beans Saw')!;
  const { id } = beans.record;
  standIn.answerNext(`/single/${id}`, { status: 500, times: 2 });
  const other = await standIn.phone({
    path: `/#filtered_stories/similar/${id}/${beans.episodes[0]!.entry.id}`,
  });
  await other.tap('Try again');
  await titlesOfGrid(other).toEqual(['What the Beans Saw']);
});
