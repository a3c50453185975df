/*
 * Checks in a real page how dialogs open, refuse to close, answer and leave, alone and on top of
 * each other. Fake timers step through the entrance of 500 ms and the exit of 250 ms to the
 * millisecond. The dialogs share module state, such as the active dialog, the registered closers
 * and the one notice, so what a test leaves behind can reach the next one.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import '../../theme.css';
import { askBackButtonHook } from '../back-button';
import { AlertModal } from './alert-modal';
import { AlertModalForceClick } from './alert-modal-force-click';
import { closeAllModals, closeAllWithPages, closeEveryDialog, closeWithAllModals } from './close-all-modals';
import { ConfirmModal } from './confirm-modal';
import { _activeModal, Modal } from './modal';
import { modalManager } from './modal-manager';
import { notificationModalInstance } from './notification-modal';

const tap = (selector: string) => document.querySelector<HTMLElement>(selector)!.click();
/**
 * Leaves out containers that are already fading, because they stay in the page until their exit
 * has ended.
 */
const shown = () => document.querySelectorAll('.modal-container:not(.anim-out)').length;

beforeEach(() => void vi.useFakeTimers());
// Pending exits and notice timers have to run while the clock is still the fake one; only then is
// the root emptied.
afterEach(() => {
  vi.runAllTimers();
  vi.useRealTimers();
  Modal.$root.replaceChildren();
});

describe('a dialog', () => {
  it('refuses to close during its entrance unless forced, answers at once and leaves 250 ms later', async () => {
    const dialog = new Modal<string>();
    const answer = dialog.open();
    expect(() => dialog.open()).toThrow('Modal is already open');
    // One millisecond short of the entrance of 500 ms, a close that isn't forced still throws.
    vi.advanceTimersByTime(499);
    expect(() => dialog.close('early')).toThrow('Modal is animating');
    vi.advanceTimersByTime(1);

    const left = vi.fn();
    window.addEventListener('modal_close', left, { once: true });
    dialog.close('value');
    expect(await answer).toBe('value');
    vi.advanceTimersByTime(249);
    // The three values show the time between: no longer open, not yet closed, and the event not
    // yet sent. One millisecond later the last two change.
    expect([dialog.isOpen(), dialog.isClosed(), left.mock.calls.length]).toEqual([false, false, 0]);
    vi.advanceTimersByTime(1);
    expect([dialog.isClosed(), left.mock.calls.length, dialog.$container.isConnected]).toEqual([
      true,
      1,
      false,
    ]);
  });

  it('can open again while its last container still fades', () => {
    const dialog = new Modal();
    dialog.open();
    dialog.close(undefined, true);
    // The second opening comes 100 ms into the exit of the first. After 1000 ms more the old exit
    // has removed its own container, and the new one must still stand, with `isClosed` false.
    vi.advanceTimersByTime(100);
    dialog.open();
    vi.advanceTimersByTime(1000);
    expect([shown(), dialog.isClosed()]).toEqual([1, false]);
    dialog.allowClose(false);
    // Force skips the check of the entrance but not the ban set by `allowClose`.
    expect(() => dialog.close(undefined, true)).toThrow('Modal close disabled');
    dialog.allowClose(true);
    dialog.close();
  });

  it('takes the focus and gives it back', () => {
    const opener = document.createElement('button');
    document.body.append(opener);
    opener.focus();
    const dialog = new ConfirmModal();
    dialog.open('Leave?');
    expect(document.activeElement?.textContent).toBe('OK');
    // Forced, as the entrance hasn't ended; the focus goes back at once, without waiting for the
    // exit.
    dialog.close(true, true);
    expect(document.activeElement).toBe(opener);
    opener.remove();
  });
});

describe('a question', () => {
  it.each([
    [undefined, false],
    [ConfirmModal.backButtonActions.OK, true],
  ])(
    'with the back-button action %s answers %s, but not during its entrance',
    async (backButtonAction, value) => {
      const question = new ConfirmModal();
      const answer = question.open('Leave?', { backButtonAction });
      // During the entrance the press is answered with true although the question stays. After 500
      // ms the same press closes it, and with nothing left open the answer is undefined.
      expect(await askBackButtonHook()).toBe(true);
      expect(question.isOpen()).toBe(true);
      vi.advanceTimersByTime(500);
      expect(await askBackButtonHook()).toBe(true);
      expect(await answer).toBe(value);
      expect(await askBackButtonHook()).toBe(undefined);
    },
  );

  it('keeps open on an early tap and on a tap beside it', async () => {
    const question = new ConfirmModal();
    const answer = question.open('One\nTwo', { okLabel: 'Leave' });
    // This tap comes during the entrance and must have no effect; the later tap on the same button
    // gives the answer.
    tap('.modal-ok');
    vi.advanceTimersByTime(500);
    question.$container.click();
    expect(question.isOpen()).toBe(true);
    tap('.modal-ok');
    expect(await answer).toBe(true);
  });
});

describe('closeAllModals', () => {
  it('closes the dialog opened last and every overlay, whatever fails, but no forced alert', async () => {
    const question = new ConfirmModal();
    const answer = question.open('Leave?');
    const close = vi.fn();
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    // The first overlay in the closing order fails, to show that the ones after it are still
    // closed and that the failure is logged once.
    closeWithAllModals('commentPanel', () => Promise.reject(new Error('no panel')));
    closeWithAllModals('leaderboard', close);
    closeAllModals();
    // The question is closed by force during its entrance, so whoever waits gets undefined instead
    // of false.
    expect(await answer).toBe(undefined);
    expect([_activeModal, close.mock.calls.length, log.mock.calls.length]).toEqual([undefined, 1, 1]);

    const alert = new AlertModalForceClick();
    const forced = alert.open('Update now');
    // Neither this call nor the tap on the backdrop after the entrance may close the alert; its
    // own button does.
    closeAllModals();
    vi.advanceTimersByTime(500);
    alert.$container.click();
    expect(alert.isOpen()).toBe(true);
    tap('.modal-ok');
    expect(await forced).toBe(true);
    // Closers outlive the test in their module, so the failing one is replaced by one that does
    // nothing.
    closeWithAllModals('commentPanel', () => {});
    log.mockRestore();
  });
});

it('lets a dialog that holds a room be when a page over it is closed, and nothing else', () => {
  // `holdsRoom` is readonly for the compiler only; `Object.assign` sets it on this one instance.
  const leaderboard = Object.assign(new Modal(), { holdsRoom: true });
  closeWithAllModals('leaderboard', () => leaderboard.isOpen() && leaderboard.close(undefined, true));
  void leaderboard.open();
  // The leaderboard is the active dialog here: it is spared because it holds a room, and its
  // closer is left out of the steps.
  closeAllWithPages();
  const comments = new Modal();
  void comments.open();
  closeAllWithPages();
  expect([leaderboard.isOpen(), comments.isOpen()]).toEqual([true, false]);
  // Closing the comments has emptied the active slot, so the leaderboard can now be reached only
  // through its registered closer.
  closeAllModals();
  expect(leaderboard.isOpen()).toBe(false);
});

it('closeEveryDialog answers whoever waits, also for a dialog that must not be closed', async () => {
  const question = new ConfirmModal().open('Leave?');
  const forced = new AlertModalForceClick().open('Update now');
  // `resolve` serves as the callback, so the promise yields the value that the manager closes the
  // dialog with.
  const hosted = new Promise(resolve => modalManager.open({ title: 'Purchasing…' }, resolve));
  closeEveryDialog();
  expect(await Promise.all([question, forced, hosted])).toEqual([undefined, undefined, undefined]);
  expect(shown()).toBe(0);
});

it('keeps the label that an alert was made with', () => {
  const update = new AlertModal(undefined, 'Update');
  // A second alert with another label is made before the first one opens; the first must not pick
  // that label up.
  new AlertModal(undefined, 'Later');
  update.open('New version');
  expect(update.$modal.querySelector('button')?.textContent).toBe('Update');
  update.close(true, true);
});

it('lets taps, the back button and the next dialog’s end pass a notice, also while it fades', async () => {
  const question = new ConfirmModal();
  const answer = question.open('Leave?');
  vi.advanceTimersByTime(500);
  const notice = notificationModalInstance('Saved');
  notice.open();
  // Looks at the topmost element in the centre of the notice. If it lies outside the notice, a tap
  // there would reach what is below.
  const isTapped = () => {
    const { left, width, top, height } = notice.$modal.getBoundingClientRect();
    return notice.$container.contains(document.elementFromPoint(left + width / 2, top + height / 2));
  };
  expect([notice.$modal.role, isTapped()]).toEqual(['alert', false]);
  notice.close(undefined, true);
  expect(isTapped()).toBe(false);
  notice.open();
  // A notice with a time-out doesn't take the active slot, so this closes the question below and
  // leaves the notice open.
  closeAllModals();
  expect([await answer, notice.isOpen()]).toEqual([undefined, true]);
  expect(await askBackButtonHook()).toBe(undefined);
});

it('closes a notice after its own time, and takes a new message while it shows', async () => {
  const first = notificationModalInstance('Saved', 2500, 'text-center').open();
  vi.advanceTimersByTime(2000);
  const notice = notificationModalInstance('<b>Copied</b>');
  // The notice still shows, so this changes the text and starts the time anew. It ends 2500 ms
  // from here, at 4500 ms in all, and not at 2500 ms.
  notice.open();
  expect(notice.$modal.textContent).toContain('<b>Copied</b>');
  vi.advanceTimersByTime(2499);
  expect(notice.isOpen()).toBe(true);
  vi.advanceTimersByTime(1);
  // Both calls of `open` belong to one opening, so the first promise resolves with this end too.
  expect(await first).toBe(undefined);
  // Classes are applied when the dialog is built, so a change of them shows only from this new
  // opening on.
  notice.open();
  expect(notice.$modal.className).not.toContain('text-center');
});
