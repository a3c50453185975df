import { DOUBLE_TAP_MS } from '../../config/timers';

/** How far apart the two taps of one finger land at most. */
const SAME_PLACE = 24;

/** Marks an element whose parts are one control to a finger, such as a story's stage. */
const ONE_CONTROL = 'data-one-control';
const CONTROL =
  'a[href], button, input, select, summary, textarea, [role=button], [role=tab], [tabindex="0"]';

/** What a tap is meant for. A label's tap is its field's. */
function controlOf(event: MouseEvent): unknown {
  const path = event.composedPath().filter(target => target instanceof Element);
  const label = path.find(element => element instanceof HTMLLabelElement);
  // Whoever leaves several pages taps the arrow of one after the other.
  if (path.some(element => element.matches('button[aria-label="Back"]'))) return 'Back';
  return (
    path.find(element => element.hasAttribute(ONE_CONTROL)) ??
    label?.control ??
    path.find(element => element.matches(CONTROL)) ??
    path[0]
  );
}

let tap: MouseEvent | undefined;

/**
 * How long ago the finger came whose tap is being handled; 0 outside a tap. A busy page hears a tap late, so a guard
 * that drops second taps must count from its last answer to when the finger came.
 */
export const tapDelay = () => (tap?.eventPhase ? performance.now() - tap.timeStamp : 0);

/**
 * The second half of a double tap counts only for the control that took the first: whatever has appeared, moved or
 * come to light under the finger since then doesn't get it. Keys and scripts are never held back.
 */
export function dropSecondTaps() {
  let last = { control: undefined as unknown, heard: Number.NEGATIVE_INFINITY, x: 0, y: 0 };
  const onClick = (event: MouseEvent) => {
    tap = event;
    if (!event.isTrusted || event.detail === 0) return;
    const { timeStamp, clientX: x, clientY: y } = event;
    const control = controlOf(event);
    const isSecond =
      timeStamp - last.heard < DOUBLE_TAP_MS && Math.hypot(x - last.x, y - last.y) < SAME_PLACE;
    if (!isSecond || control === last.control) {
      last = { control, heard: performance.now(), x, y };
      return;
    }
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  addEventListener('click', onClick, { capture: true });
}

/** A held Enter presses a button once, and not also whatever has the focus next. */
export function dropHeldEnter() {
  const onKeyDown = (event: KeyboardEvent) => {
    const isWriting = (event.composedPath()[0] as Element).matches?.('textarea');
    if (event.repeat && event.key === 'Enter' && !isWriting) event.preventDefault();
  };
  addEventListener('keydown', onKeyDown, { capture: true });
}
