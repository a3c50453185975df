import type { Locator } from 'playwright-core';
import type { Phone } from './phone';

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

    /** The cover ignores a second tap for a moment. */
    async openBoard(from: Locator = cover) {
      const board = page.locator('.modal-container:not([inert]) .comment-board');
      await phone.tapUntil('the comment board', from.locator('.showcase-story-comments'), () =>
        board.count(),
      );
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
