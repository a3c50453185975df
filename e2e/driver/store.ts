import type { Phone } from './phone';

/** On the store's page. The phone's payment sheet follows, with "Buy" and "Cancel". */
export const tapFirstPack = (phone: Phone) => phone.tap(phone.page.locator('norvan-iapitem').first());
