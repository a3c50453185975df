import type { Locator, Page } from 'playwright-core';

/** Something that shows once the landing screen has its books. */
export const landingContent = (page: Page): Locator => page.locator('.book-card__read').first();

/** Leads from the landing screen to the button whose tap starts or continues the book. */
export async function findPlayButton(page: Page, title: string): Promise<Locator> {
  return page.locator('.book-card', { hasText: title }).locator('.book-card__read');
}
