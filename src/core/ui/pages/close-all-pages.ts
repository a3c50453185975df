import type { PageClose } from './page-view';

/** Pops every page if the element lies in the top one, and lets the app make room for the keyboard again. */
export function closeAllPages(element: Element) {
  const detail: PageClose = { all: true, keyboardHeight: true };
  element.dispatchEvent(new CustomEvent('close', { bubbles: true, detail }));
}
