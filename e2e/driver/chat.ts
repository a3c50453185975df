/*
 * Drives a chat through its page: opening a channel, sending a text, and choosing from a message's
 * menu. The locators are looked up afresh at each use, so one object serves across channels, and
 * the last match wins where several are in the page.
 */
import type { Locator } from 'playwright-core';
import { accountOfPlayer } from '../../services/game-server/players';
import type { Phone } from './phone';
import { playerIdOf } from './room-phones';

/** The group chat, or a room's, on one phone. */
export function chatOn(phone: Phone) {
  const { page } = phone;
  const field = page.locator('.chat-composer textarea').last();
  const message = (text: string) =>
    page.locator('.chat-message', { has: page.locator('.chat-message__text', { hasText: text }) }).last();
  const row = (channel: string) => page.getByRole('button', { name: `Select Channel: ${channel}` });

  async function hold(target: Locator) {
    // No pointerup follows, so the press lasts until the menu shows.
    await target.dispatchEvent('pointerdown');
    await page.locator('.chat-menu.visible').waitFor();
  }

  return {
    field,
    message,
    row,
    /** What a screen reader was told last. */
    announced: () => page.locator('.chat-list > .unseen').last().textContent(),
    hold,
    userId: async () => accountOfPlayer(phone.services.state, await playerIdOf(phone))!.uuid,
    async open(channel: string) {
      await phone.tap(row(channel));
      // A channel without messages would time out here.
      await page.locator('.group-chat__channel-wrapper.visible .chat-message').first().waitFor();
    },
    async send(text: string) {
      await field.fill(text);
      await phone.tap(page.locator('.chat-composer__send').last());
    },
    async choose(text: string, option: string) {
      await hold(message(text));
      await phone.tap(page.locator('.chat-menu').getByRole('button', { name: option, exact: true }));
      // Waiting until the menu is gone keeps the next hold from finding this one.
      await page.locator('.chat-menu').waitFor({ state: 'detached' });
    },
  };
}
