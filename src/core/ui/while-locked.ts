import { DOUBLE_TAP_MS } from '../../config/timers';

/** When each button got the tap that it last answered. */
const answered = new WeakMap<HTMLElement, number>();

/**
 * Locks a button until its action has ended, and for a double tap's length at least: its second half would undo
 * what a quick server has already confirmed. A tap on the locked button does nothing and resolves undefined.
 */
export async function whileLocked<Result>(
  button: HTMLElement,
  action: () => Promise<Result>,
): Promise<Result | undefined> {
  // A busy page hears a tap late: what counts is when the finger came.
  const now = globalThis.event?.timeStamp ?? performance.now();
  // Not `disabled`, which would take the focus away and overrule what the action does with the button.
  if (button.getAttribute('aria-busy') === 'true') return undefined;
  if (now - (answered.get(button) ?? Number.NEGATIVE_INFINITY) < DOUBLE_TAP_MS) return undefined;
  answered.set(button, now);
  button.setAttribute('aria-busy', 'true');
  try {
    return await action();
  } finally {
    button.removeAttribute('aria-busy');
  }
}
