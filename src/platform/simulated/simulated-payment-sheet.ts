/*
 * Builds a bottom sheet from a store product and turns its answer into yes or no.
 */
import type { PhoneStoreProduct } from '../../../contracts/phone-store';
import { NativeDialog } from './native-dialog';

/** A phone's payment sheet. Resolves with whether the reader chose "Buy". */
export async function askForPayment({ title, price }: PhoneStoreProduct): Promise<boolean> {
  const sheet = new NativeDialog('Payment');
  // Added before the title, so that it floats beside it.
  sheet.add('strong', { textContent: price }).style.float = 'right';
  sheet.add('h2', { textContent: title });
  sheet.add('p', { textContent: 'This store is simulated: no money is paid.' });
  sheet.addAnswer('Buy', 'buy', 'main');
  sheet.addAnswer('Cancel');
  // Cancel and dismissal both give an empty answer.
  return (await sheet.show()) === 'buy';
}
