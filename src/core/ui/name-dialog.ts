const NAMING_PARTS = ['.page-header-slot', 'h1, h2, h3', '.modal-message', 'p'];

let lastId = 0;

/** Gives a dialog that has no name for screen readers that of its heading, or else of its first text. */
export function nameDialog(dialog: HTMLElement) {
  if (dialog.role !== 'dialog' || dialog.ariaLabel) return;
  const hasText = (element: Element | null) => Boolean(element?.textContent?.trim());
  if (hasText(document.getElementById(dialog.getAttribute('aria-labelledby') ?? ''))) return;
  const part = NAMING_PARTS.flatMap(selector => [...dialog.querySelectorAll(selector)]).find(hasText);
  // Also stands in when the part is drawn anew.
  dialog.ariaLabel = 'Dialog';
  if (!part) return;
  part.id ||= `dialog-name-${++lastId}`;
  dialog.setAttribute('aria-labelledby', part.id);
}
