import { DOUBLE_TAP_MS } from '../../config/timers';
import { tapDelay } from '../touch/second-taps';

/** When each button last answered a tap. */
const answered = new WeakMap<HTMLElement, number>();

/**
 * Locks a button until its action has ended, and for a double tap's length at least: its second half would undo
 * what a quick server has already confirmed. A tap on the locked button does nothing and resolves undefined.
 */
export async function whileLocked<Result>(
  button: HTMLElement,
  action: () => Promise<Result>,
): Promise<Result | undefined> {
  const now = performance.now();
  const last = answered.get(button) ?? Number.NEGATIVE_INFINITY;
  // Not `disabled`, which would take the focus away and overrule what the action does with the button.
  if (button.getAttribute('aria-busy') === 'true') return undefined;
  if (now - tapDelay() - last < DOUBLE_TAP_MS) return undefined;
  answered.set(button, now);
  button.setAttribute('aria-busy', 'true');
  try {
    return await action();
  } finally {
    button.removeAttribute('aria-busy');
  }
}
