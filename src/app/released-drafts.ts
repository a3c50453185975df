import type { DraftId } from '../../contracts/story-content';
import { visitStorage } from '../platform/device-storage';

const nameOf = (address: string) => `released/${address.split('/').at(-1)}`;

/**
 * The history keeps the addresses of a draft's editor and form, and a step back to them would release the book once
 * more. They lead nowhere until the writer opens the draft again.
 */
export const releasedDrafts = {
  add: (draft: DraftId) => visitStorage.setItem(nameOf(draft), ''),
  delete: (draft: DraftId) => visitStorage.removeItem(nameOf(draft)),
  /** Of a draft, or of an address that ends with it. */
  has: (address: string) => visitStorage.getItem(nameOf(address)) !== null,
};
