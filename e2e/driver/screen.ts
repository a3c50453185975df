import type { Phone } from './phone';

/** The foremost visible element that fits: pages of the stack stay in the document. */
export const shown = (phone: Phone, selector: string) =>
  phone.page.locator(`${selector} >> visible=true`).last();

/** Waits until the text is visible somewhere. */
export const see = (phone: Phone, text: string) =>
  phone.page.getByText(text).filter({ visible: true }).first().waitFor();

export const tapTab = (phone: Phone, name: string | RegExp) =>
  phone.tap(phone.page.getByRole('tab', { name }));
