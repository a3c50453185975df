import type { Locator, Page } from 'playwright-core';
import { sampleLibrary } from '../../services/sample-library';
import { SHELVES } from './discovery';
import type { Phone } from './phone';
import { until, within } from './until';

const CARDS = '.showcase-screen .cover:not(.tombstone)';

/** Something that shows once the feed has its books, or the discovery screen, to which a story's exits lead. */
export const landingContent = (page: Page): Locator =>
  page.locator(`${CARDS} .cover__title, ${SHELVES}`).first();

/** The books that the first run offers. */
export const suggestions = ({ page }: Pick<Phone, 'page'>) => page.locator('.suggested-item');

/** The title of the feed's card that fills the screen; empty while the list is between two. */
export const titleInView = (page: Page): Promise<string> =>
  page.evaluate(cards => {
    const isInView = (card: Element) =>
      Math.abs(card.getBoundingClientRect().top - card.parentElement!.getBoundingClientRect().top) < 1;
    return [...document.querySelectorAll(cards)].find(isInView)?.ariaLabel ?? '';
  }, CARDS);

/** The book's cover page where that is open, else its card, which the feed is asked to lead with. */
export async function findCover(page: Page, title: string): Promise<Locator> {
  const name = { name: title, exact: true };
  const coverPage = page.locator('nrv-viewmanagerpage[active]:not([removed])').getByRole('article', name);
  await coverPage.or(landingContent(page)).first().waitFor();
  if (await coverPage.count()) return coverPage;
  // A story that was left has put its own book's page in front.
  if (await page.locator('nrv-viewmanagerpage[active]:not([removed]) article').count())
    await page.keyboard.press('Escape');
  if ((await titleInView(page)) !== title) {
    const id = sampleLibrary().find(({ record }) => record.title === title)?.record.id;
    await page.evaluate(`location.hash = 'showcase/${id}'`);
    await until(`"${title}" to lead the feed`, async () => (await titleInView(page)) === title);
  }
  return page.locator('.showcase-screen').getByRole('article', name);
}

/** A story that is left ends on its book's page; this goes on from there to the landing screen. */
export async function leaveCoverPage(phone: Phone) {
  const coverPage = phone.page.locator('nrv-viewmanagerpage[active]:not([removed]) article');
  await coverPage.waitFor();
  await until('the cover page to close', async () => {
    await phone.fire('backbutton');
    return within(2000, async () => (await coverPage.count()) === 0);
  });
  await phone.waitForLanding();
}

/** Leads from the landing screen to the book's episode page, and gives its button that starts or continues it. */
export async function findPlayButton(page: Page, title: string): Promise<Locator> {
  const episodePage = page.locator('nrv-viewmanagerpage:not([removed]) .episode-page');
  // A tap soon after the last one on a Play button is taken for a double tap.
  await until(`the episodes of "${title}"`, async () => {
    // The last tap has landed, and its page is on the way.
    if (await page.locator('.cover__play[aria-busy]').count()) return false;
    if (await episodePage.count()) return true;
    const play = (await findCover(page, title)).locator('.cover__play');
    await play.click({ timeout: 3000 }).catch(() => undefined);
    return within(800, async () => (await episodePage.count()) > 0);
  });
  const button = episodePage.locator('.episode-next__action');
  await button.waitFor();
  return button;
}

/** Swipes the feed on, and gives the title of the next book. */
export async function turnPage(phone: Pick<Phone, 'page' | 'swipe'>): Promise<string> {
  const { page } = phone;
  const before = await titleInView(page);
  const position = () => page.locator('[role="feed"]:visible').evaluate(list => list.scrollTop);
  const start = await position();
  // Further than half a page, since a busy machine makes every flick slow; one within the last snap is lost.
  await until('the feed to turn', async () => {
    await phone.swipe([120, 560], [120, 130], 3);
    return within(1000, async () => (await position()) > start + 100);
  });
  return until(`the book after "${before}"`, async () => {
    const title = await titleInView(page);
    return title === before ? '' : title;
  });
}
