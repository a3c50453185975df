/*
 * Drives the context menu and the flyout through real layout, as the checks ask whether a menu is
 * visible and what lies at a point of the screen. The menu test runs straight through. The flyout
 * tests wait on isDisplayed, which changes at the end of a slide, so the calls made between two
 * waits fall in the middle of a motion.
 */
import { expect, it, vi } from 'vitest';
import '../../theme.css';
import { El } from '../../elements';
import { closeAllModals } from '../dialogs/close-all-modals';
import { viewManager } from '../pages/view-manager';
import { ContextMenu } from './context-menu';
import { Flyout } from './flyout';

it('opens a context menu in line with its control and closes it with any tap', () => {
  const control = El('button');
  control.style.cssText = 'position: fixed; top: 100px; right: 20px';
  document.body.append(control);
  const action = vi.fn();
  ContextMenu.open(control, [{ name: 'Mute', action }]);
  const menu = document.querySelector<HTMLElement>('.context-menu')!;
  expect([menu.style.top, menu.style.right]).toEqual(['100px', '20px']);
  document.querySelector<HTMLElement>('.context-menu-root')?.click();
  expect([menu.checkVisibility(), action.mock.calls.length]).toEqual([false, 0]);
  ContextMenu.open(control, [{ name: 'Mute', action }]);
  // The element was found at the first opening, so this passes only if the second opening fills
  // and shows that same element again.
  menu.querySelector('button')?.click();
  expect([menu.checkVisibility(), action.mock.calls.length]).toEqual([false, 1]);
  control.remove();
});

it('shows one component at a time in the flyout, each a fresh one', async () => {
  const built: unknown[] = [];
  const destroy = vi.fn();
  class Details {
    readonly el = El('p');
    destroy = destroy;
    build(options: unknown) {
      built.push(options);
    }
  }
  const container = El('div');
  document.body.append(container);
  const flyout = new Flyout(container);
  flyout.displayFlyout(Details, 1);
  flyout.displayFlyout(Details, 2);
  // Does nothing yet: isDisplayed stays false until the slide in has ended, so the wait below can
  // still succeed.
  flyout.hideFlyout();
  await vi.waitFor(() => expect(flyout.isDisplayed).toBe(true));
  closeAllModals();
  // Dropped like the second call: the component is kept until the slide out ends. Options 1 and 4
  // are therefore the ones that get built.
  flyout.displayFlyout(Details, 3);
  await vi.waitFor(() => expect(flyout.isDisplayed).toBe(false));
  expect([destroy.mock.calls.length, container.childElementCount]).toEqual([1, 0]);
  flyout.displayFlyout(Details, 4);
  expect(built).toEqual([1, 4]);
  container.remove();
});

it('keeps the flyout above the page that it was opened from, and below one that is opened from it', async () => {
  const container = El('div');
  document.body.append(container);
  const flyout = new Flyout(container);
  const isInFront = () => {
    const { left, right, top, bottom } = container.getBoundingClientRect();
    return container.contains(document.elementFromPoint((left + right) / 2, (top + bottom) / 2));
  };
  void viewManager.push(El('div'));
  class Details {
    readonly el = El('p');
    build() {}
  }
  flyout.displayFlyout(Details, {});
  await vi.waitFor(() => expect(flyout.isDisplayed && isInFront()).toBe(true));
  // This page was not in the stack when the flyout opened, so the flyout goes under it; the page
  // pushed before the flyout does not count.
  void viewManager.push(El('div'));
  await vi.waitFor(() => expect(isInFront()).toBe(false));
  viewManager.pop();
  await vi.waitFor(() => expect(isInFront()).toBe(true));
  viewManager._popAll();
  container.remove();
});
