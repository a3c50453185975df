/*
 * Checks where the focus goes when overlays open, take the Tab key and leave, and which hook
 * answers Escape. The tests call enterOverlay on bare elements and use the function it returns to
 * leave again. They ask an element whether it matches ":focus", because document.activeElement
 * names the host when the control is inside a shadow root.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { El } from '../elements';
import { pushBackButtonHook } from './back-button';
import { enterOverlay, OVERLAY_LEVEL } from './overlay';

it('lets Tab go round a dialog’s controls, also those of custom elements, and names it by its heading', async () => {
  const [back, pack, card] = [El('button', '', 'Back'), El('button', '', 'Buy'), El('div')];
  card.attachShadow({ mode: 'open' }).append(pack);
  const element = El('div', { role: 'dialog' }, [back, El('h2', '', 'Hearts'), card]);
  document.body.append(element);
  onTestFinished(() => element.remove());
  onTestFinished(enterOverlay({ element, level: OVERLAY_LEVEL.page, dismiss: () => true }));
  // The dialog itself has the focus at first, so Tab goes to its first control. From the last one,
  // in the shadow root, it wraps round to the first.
  for (const next of [back, pack, back]) {
    await userEvent.tab();
    expect(next.matches(':focus')).toBe(true);
  }
  await expect.element(element).toHaveAccessibleName('Hearts');
});

// The overlay's own key handler deals with Tab alone, so Escape has to work with no overlay open.
it('gives Escape to the top back-button hook, also without an overlay', async () => {
  const [below, top] = [vi.fn(), vi.fn()];
  onTestFinished(pushBackButtonHook(below));
  onTestFinished(pushBackButtonHook(top));
  await userEvent.keyboard('{Escape}');
  expect([below.mock.calls.length, top.mock.calls.length]).toEqual([0, 1]);
});

it('gives the focus back to a control inside a custom element', () => {
  const [stage, goOn, element] = [El('div'), El('button'), El('div')];
  stage.attachShadow({ mode: 'open' }).append(goOn);
  document.body.append(stage, element);
  onTestFinished(() => document.body.replaceChildren());
  goOn.focus();
  const leave = enterOverlay({ element, level: OVERLAY_LEVEL.dialog, dismiss: () => true });
  expect(goOn.matches(':focus')).toBe(false);
  leave();
  expect(goOn.matches(':focus')).toBe(true);
});

it('gives the focus back past a sheet that has gone while its successor was open', async () => {
  const [opener, menu, reply, thread] = [El('button'), El('div'), El('button'), El('div')];
  menu.append(reply);
  document.body.append(opener, menu, thread);
  onTestFinished(() => document.body.replaceChildren());
  const enter = (element: HTMLElement) =>
    enterOverlay({ element, level: OVERLAY_LEVEL.sheet, dismiss: () => true });
  opener.focus();
  const leaveMenu = enter(menu);
  reply.focus();
  // Opened from the reply button inside the menu, the thread remembers that button and then the
  // menu's own origin, the opener.
  const leaveThread = enter(thread);
  leaveMenu();
  menu.remove();
  // The opener can't take the focus while it is inert, so the first try in leaveThread fails and a
  // second one is queued as a microtask. The await below lets that run.
  opener.inert = true;
  leaveThread();
  opener.inert = false;
  await Promise.resolve();
  expect(opener.matches(':focus')).toBe(true);
});

it('gives the focus to the page below when that was drawn anew, not to what lies below the page', () => {
  const [name, profile, book, cover] = [El('button'), El('div'), El('button'), El('div')];
  profile.append(book);
  document.body.append(name, profile, cover);
  onTestFinished(() => document.body.replaceChildren());
  const enter = (element: HTMLElement) =>
    enterOverlay({ element, level: OVERLAY_LEVEL.page, dismiss: () => true });
  name.focus();
  onTestFinished(enter(profile));
  book.focus();
  const leaveCover = enter(cover);
  // The profile is still open but its button has gone. The focus must stop at the profile's
  // element, although the name button further down is still connected.
  book.remove();
  leaveCover();
  expect(profile.matches(':focus')).toBe(true);
});
