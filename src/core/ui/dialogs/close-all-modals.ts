import { _activeModal, type Modal, openModals } from './modal';
import { modalManager } from './modal-manager';

/** What lies over the screen besides the dialogs, in the order in which it is closed. */
const SLOTS = ['commentPanel', 'leaderboard', 'commentBoard', 'flyout'] as const;
type Slot = (typeof SLOTS)[number];

const closers = new Map<Slot, () => unknown>();

/** The owner of an overlay says how it is closed; it does nothing when the overlay isn't open. */
export function closeWithAllModals(slot: Slot, close: () => unknown) {
  closers.set(slot, close);
}

/** Clears the screen before a navigation. Sheets, pages and dialogs below the last one stay. Never fails. */
export function closeAllModals() {
  closeOverlays(false);
}

/** For a page's own "Close", which is no navigation: the dialog that holds a room stays, and shows again. */
export function closeAllWithPages() {
  closeOverlays(true);
}

function closeOverlays(keepsRoom: boolean) {
  const steps = [
    () => {
      if (!_activeModal?.isOpen() || (keepsRoom && _activeModal.holdsRoom)) return;
      if (_activeModal._canClose) _activeModal.close(undefined, true);
      else console.log('[UI] The open dialog stays: only its owner closes it.');
    },
    () => modalManager.close(),
    ...SLOTS.filter(slot => !keepsRoom || slot !== 'leaderboard').map(slot => () => closers.get(slot)?.()),
  ];
  for (const step of steps) void attempt(step);
}

/**
 * Closes every centred dialog with no value, also those below the last one and those that forbid it: for what
 * ends the use of the app.
 */
export function closeEveryDialog() {
  for (const dialog of [...openModals].reverse()) void attempt(() => closeByForce(dialog));
  for (const id of [...modalManager.modals.keys()].reverse()) void attempt(() => modalManager.close(id));
}

function closeByForce(dialog: Modal) {
  const { _canClose } = dialog;
  dialog.allowClose(true);
  dialog.close(undefined, true);
  dialog.allowClose(_canClose);
}

async function attempt(step: () => unknown) {
  try {
    await step();
  } catch (error) {
    console.error('[UI] An overlay could not be closed.', error);
  }
}
