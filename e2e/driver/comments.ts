import type { Locator } from 'playwright-core';
import type { Phone } from './phone';
import { until } from './until';

/** The comments of the board or the panel, whichever shows. */
export function commentsOn(phone: Phone) {
  const { page } = phone;
  const pane = page.locator('.thread-pane:not([inert])').last();
  const cover = page.locator('.showcase-screen .cover:not(.tombstone)').first();
  const row = (text: string) => pane.locator('.comment', { hasText: text });
  return {
    pane,
    row,
    /** The first book of the feed. */
    cover,
    field: pane.locator('textarea'),
    notice: (text: string) => page.locator('.modal-container:not([inert]) .modal--notice', { hasText: text }),

    /** The cover ignores a second tap for a moment, so this taps until one counts. */
    async openBoard(from: Locator = cover) {
      const board = page.locator('.modal-container:not([inert]) .comment-board');
      await until('the comment board', async () => {
        if (!(await board.count()))
          await from
            .locator('.showcase-story-comments')
            .click({ timeout: 500 })
            .catch(() => {});
        return board.count();
      });
    },

    async post(text: string) {
      await pane.locator('textarea').fill(text);
      await phone.tap(pane.getByRole('button', { name: 'POST' }));
    },

    /** Picks a row of a comment's bottom menu. */
    async choose(text: string, action: string) {
      await phone.tap(row(text).locator('.comment__menu'));
      await phone.tap(action);
    },
  };
}
