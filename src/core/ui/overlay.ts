import { type BackButtonHook, pushBackButtonHook } from './back-button';
import { nameDialog } from './name-dialog';

/** What covers the screen and takes the focus for as long as it shows. */
export interface Overlay {
  element: HTMLElement;
  /** The higher one is in front, whichever opened last. */
  level: number;
  /** Answers the back button and the Escape key while this overlay is in front. */
  dismiss: BackButtonHook;
  /** Gets the focus first; the element itself when there is none. */
  focus?: HTMLElement | null;
  /** Comes and goes by itself: the user goes on typing meanwhile. */
  leavesFocus?: boolean;
}

export const OVERLAY_LEVEL = {
  sheet: 10,
  page: 1000,
  dialog: 1001,
  notice: 1002,
  topSheet: 9999,
  menu: 10000,
  passingNotice: 10000,
} as const;

const FOCUSABLE =
  'a[href], button:not(:disabled), input:not(:disabled), textarea:not(:disabled), select:not(:disabled), [tabindex="0"]';

const open: Overlay[] = [];

/** Where the focus was before an overlay opened, and before the ones that led to it. */
const origins = new WeakMap<Overlay, HTMLElement[]>();

/** Whether something lies over the screen that waits for the user to leave it. */
export const isScreenCovered = () => open.some(({ leavesFocus }) => !leavesFocus);

function onKeyDown(event: KeyboardEvent) {
  const front = open.at(-1);
  if (!front || event.key !== 'Tab' || event.defaultPrevented) return;
  const { activeElement } = document;
  // What opens under a sheet of the phone can't take the focus, which then goes back to the screen.
  if (front.element.ariaModal && !front.leavesFocus && !activeElement?.closest('[role$="dialog"]'))
    (activeElement as HTMLElement | null)?.blur();
  keepFocus(front.element, event);
}

/** In the order of the Tab key, with those inside custom elements. */
const controlsOf = (root: Element | ShadowRoot): HTMLElement[] =>
  [...root.querySelectorAll<HTMLElement>('*')].flatMap(element => {
    if (!element.shadowRoot && !element.matches(FOCUSABLE)) return [];
    if (element.closest('[inert]')) return [];
    if (element.shadowRoot) return controlsOf(element.shadowRoot);
    return element.tabIndex >= 0 && element.checkVisibility({ visibilityProperty: true }) ? [element] : [];
  });

/** The control with the focus, also one inside custom elements. */
export function focusedElement() {
  let element = document.activeElement;
  while (element?.shadowRoot?.activeElement) element = element.shadowRoot.activeElement;
  return element;
}

const isControl = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLElement && element !== document.body;

/** Lets the Tab key go round the element's controls. */
export function keepFocus(element: HTMLElement, event: KeyboardEvent) {
  const active = document.activeElement;
  if (active && active !== document.body && !element.contains(active)) return;
  const targets = controlsOf(element);
  const from = event.shiftKey ? targets[0] : targets.at(-1);
  const to = event.shiftKey ? targets.at(-1) : targets[0];
  if (targets.length === 0) event.preventDefault();
  else if (!active || active === document.body || active === element || from?.matches(':focus')) {
    event.preventDefault();
    to?.focus();
  }
}

/**
 * Brings an overlay to the front: the focus moves into it and stays there, the back button and Escape ask it.
 * Returns the function that ends this and gives the focus back.
 */
export function enterOverlay(overlay: Overlay): () => void {
  const before = focusedElement();
  const opener = open.findLast(({ element }) => element.contains(document.activeElement));
  const origin = [before, ...((opener && origins.get(opener)) ?? [])].filter(isControl);
  origins.set(overlay, origin);
  const above = open.findIndex(other => other.level > overlay.level);
  open.splice(above < 0 ? open.length : above, 0, overlay);
  if (open.length === 1) document.addEventListener('keydown', onKeyDown);
  // Owners fill their overlay right after they have opened it.
  queueMicrotask(() => nameDialog(overlay.element));
  const askFront: BackButtonHook = isKey => open.at(-1)?.dismiss(isKey);
  let removeHook = pushBackButtonHook(askFront);
  // A screen that opens below the overlay puts its own hook on top.
  const stayOnTop = () => {
    removeHook();
    removeHook = pushBackButtonHook(askFront);
  };
  window.addEventListener('norvan_screenchange', stayOnTop);

  if (open.at(-1) === overlay && !overlay.leavesFocus) {
    if (!overlay.element.hasAttribute('tabindex')) overlay.element.tabIndex = -1;
    // It only holds the focus for its controls: a ring would frame the whole screen.
    overlay.element.style.outline = 'none';
    (overlay.focus ?? overlay.element).focus({ preventScroll: true });
  }

  return () => {
    const index = open.indexOf(overlay);
    if (index < 0) return;
    open.splice(index, 1);
    if (open.length === 0) document.removeEventListener('keydown', onKeyDown);
    window.removeEventListener('norvan_screenchange', stayOnTop);
    removeHook();
    const active = document.activeElement;
    const holdsFocus = !active || active === document.body || overlay.element.contains(active);
    if (!holdsFocus) return;
    // The overlay below may have been drawn anew meanwhile; one may also outlive that from which it was opened.
    const isRedrawn = opener && open.includes(opener) && !before?.checkVisibility();
    const target = isRedrawn ? opener.element : origin.find(element => element.isConnected);
    if (target) {
      const focus = () => target.focus({ preventScroll: true });
      focus();
      // What lay below may become active again only with this same update.
      if (target.closest('[inert]')) queueMicrotask(focus);
    } else if (active instanceof HTMLElement) {
      active.blur();
    }
  };
}
