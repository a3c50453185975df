import type { Phone } from './phone';
import { until } from './until';

/** The message center of a phone. */
export function messagesOn(phone: Phone) {
  const screen = phone.page.locator('.message-center');
  const tab = (name: string) => screen.getByRole('tab', { name });
  return {
    screen,
    tab,
    panel: screen.locator('.message-panel'),
    bell: phone.page.locator('.mail-badge'),
    row: (text: string) => screen.locator('.activity', { hasText: text }),
    mail: (title: string) => screen.locator('.mail', { hasText: title }),

    async open() {
      await phone.tap('Messages');
      await screen.locator('.activity, .load-notice:not(.removed)').first().waitFor();
    },

    /** The tabs ignore a second tap for a moment, so this taps until one counts. */
    choose: (name: string) =>
      until(`the tab "${name}"`, async () => {
        await phone.tap(tab(name));
        return (await tab(name).getAttribute('aria-selected')) === 'true';
      }),
  };
}
