/*
 * Drives the one shared page stack with views that log their calls. Timers are fake, so a slide
 * can be ended by moving the clock past its 300 ms time-out, and whatever happens before that is
 * seen with the old page still sliding out. As the stack outlives each test, the clean-up pops all
 * pages and runs their time-outs before real timers return.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import '../../theme.css';
import { El } from '../../elements';
import { askBackButtonHook, pushBackButtonHook } from '../back-button';
import { ConfirmModal } from '../dialogs/confirm-modal';
import { Modal } from '../dialogs/modal';
import { StyleUpdater } from '../keyboard-style-updater';
import { ModalSliding } from '../sheets/modal-sliding';
import type { PageView } from './page-view';
import { viewManager } from './view-manager';

/** A view that writes down what happens to it. */
function view(name: string, log: string[]): PageView<{ at: number }> {
  const element = El('div', name);
  let at = 0;
  return {
    getElement: () => element,
    setState: state => {
      at = state.at;
      log.push(`${name} shows ${at}`);
    },
    // Adds one, so that a saved state can be told from the pushed one: a page pushed with 1 comes
    // back with 2.
    getState: () => ({ at: at + 1 }),
    connected: () => log.push(`${name} connected`),
    disconnected: () => log.push(`${name} disconnected`),
  };
}

const press = (selector: string) => {
  // Pages that slide out stay in the document for a while and must be passed over; the last of the
  // others is the top one.
  const pages = viewManager.querySelectorAll(`nrv-viewmanagerpage:not([removed]) ${selector}`);
  (pages[pages.length - 1] as HTMLElement).click();
};

beforeEach(() => void vi.useFakeTimers());
afterEach(async () => {
  viewManager._popAll();
  await vi.runAllTimersAsync();
  vi.useRealTimers();
  Modal.$root.replaceChildren();
});

describe('the page stack', () => {
  it('comes back to a page in the state that it was left in', async () => {
    const log: string[] = [];
    void viewManager.push(view('a', log), { at: 1 });
    const popped = viewManager.push(view('b', log), { at: 7 }).then(() => log.push('b popped'));
    viewManager.pop();
    await popped;
    // No "b disconnected" yet: the promise resolves at the pop, while the page has still to slide
    // out.
    expect(log).toEqual([
      'a shows 1',
      'a connected',
      'b shows 7',
      'b connected',
      'a shows 2',
      'a connected',
      'b popped',
    ]);
    await vi.advanceTimersByTimeAsync(400);
    expect(log.at(-1)).toBe('b disconnected');
    expect(viewManager.children.length).toBe(1);
  });

  it('pops all pages from the top without showing any again', async () => {
    const log: string[] = [];
    // Each view logs into an array of its own that is thrown away; the shared log takes just the
    // order in which the pages are popped.
    for (const name of ['a', 'b', 'c']) {
      void viewManager.push(view(name, []), { at: 0 }).then(() => log.push(name));
    }
    const dialog = new ConfirmModal();
    void dialog.open('Stay?');
    press('.page-close');
    await vi.advanceTimersByTimeAsync(0);
    expect([log, dialog.isOpen(), viewManager._getChildren()]).toEqual([['c', 'b', 'a'], false, []]);
    // On an empty stack this must return quietly.
    viewManager.pop();
  });

  it('leaves a view alone that opens again while its last page slides out', async () => {
    const log: string[] = [];
    const page = view('a', log);
    void viewManager.push(page, { at: 1 });
    viewManager.pop();
    // The new page takes the view's element out of the one that slides out. That page finds its
    // content empty at the end and so doesn't report the view as disconnected, which would hit the
    // view now on show.
    void viewManager.push(page, { at: 2 });
    await vi.advanceTimersByTimeAsync(400);
    expect(log).toEqual(['a shows 1', 'a connected', 'a shows 2', 'a connected']);
  });

  it('hands a page back as it was when nothing is to be reloaded', async () => {
    const log: string[] = [];
    void viewManager.push(view('a', log), { at: 1 });
    const above = El('div');
    void viewManager.push(above);
    viewManager.pop(true);
    await vi.advanceTimersByTimeAsync(400);
    // The two entries are from the first push; a reload would have added "a shows 2" and "a
    // connected".
    expect(log).toHaveLength(2);
    const below = viewManager.querySelector('.a')!;
    expect(below.closest('[inert]')).toBe(null);
    // A plain event has no detail, which has to count as closing just this page.
    below.dispatchEvent(new Event('close', { bubbles: true }));
    expect(viewManager._getChildren()).toEqual([]);
  });

  it('lets only the top page close itself, but any page free the keyboard', () => {
    const keyboard = vi.spyOn(StyleUpdater, 'enableKeyboardHeight');
    const below = El('div');
    void viewManager.push(below);
    void viewManager.push(El('div'));
    const detail = { keyboardHeight: true };
    // The sender is not in the top page, so nothing is popped, yet the keyboard part of the detail
    // is still carried out.
    below.dispatchEvent(new CustomEvent('close', { bubbles: true, detail }));
    expect(viewManager._getChildren().length).toBe(2);
    expect(keyboard).toHaveBeenCalledWith(true);
    // The lower page has no header element in its slot, so the view's own element is returned.
    expect(viewManager._getPreviousView()).toBe(below);
  });
});

it('gives the back button to what is in front: dialog, page, sheet, screen, nobody', async () => {
  const screen = vi.fn(() => true);
  // Pushed first, this hook lies below those of the sheet, the page and the dialog, and gets its
  // turn when they have gone.
  const removeHook = pushBackButtonHook(screen);
  const sheet = new ModalSliding();
  await sheet.open();
  void viewManager.push(El('div'));
  const question = new ConfirmModal();
  void question.open('Stay?');
  await vi.advanceTimersByTimeAsync(500);
  const showing = () => [question.isOpen(), viewManager._getChildren().length === 1, sheet.isOpen];

  expect(await askBackButtonHook()).toBe(true);
  expect(showing()).toEqual([false, true, true]);
  // Escape must take the same way as the back button; here it closes the page and leaves the sheet
  // open.
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', cancelable: true }));
  expect(showing()).toEqual([false, false, true]);
  await askBackButtonHook();
  expect(showing()).toEqual([false, false, false]);
  expect(screen).not.toHaveBeenCalled();
  await askBackButtonHook();
  expect(screen).toHaveBeenCalledOnce();
  removeHook();
  // With no hook left the answer is undefined, which tells the caller that nobody handled it.
  expect(await askBackButtonHook()).toBe(undefined);
});
