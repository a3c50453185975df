/*
 * Finds the parts of the discovery screen by role, name or list marker, and opens it from a screen
 * that shows "Discover".
 */
import type { Phone } from './phone';

export const RESULTS = '[data-list="results"]';
export const SHELVES = '[data-list="shelves"]';

export const searchField = ({ page }: Phone) =>
  page.getByRole('searchbox', { name: 'Search by author, title' });

export const shelf = ({ page }: Phone, name: string) => page.getByRole('region', { name, exact: true });

/** The first lines of the rows in view. */
export const resultTitles = ({ page }: Phone) => page.locator(`${RESULTS} li b`).allInnerTexts();

export async function openDiscovery(phone: Phone) {
  await phone.tap('Discover');
  // Returns only once the search field is visible.
  await searchField(phone).waitFor();
}
