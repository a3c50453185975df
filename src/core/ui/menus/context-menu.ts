/*
 * Shows one shared menu of actions beside a given element. Opening closes the previous menu, fills
 * in fresh rows, places them inside the window and enters an overlay; closing leaves that overlay,
 * empties the menu and hides its root. The elements are built at the first opening and reused
 * afterwards.
 */
import { El } from '../../elements';
import { setBackgroundImageURL } from '../../pictures/images';
import { type ClassNames, classList } from '../content';
import { enterOverlay, OVERLAY_LEVEL } from '../overlay';
import './context-menu.css';

export interface ContextMenuItem {
  name: string;
  action: () => void;
  /** Address of a picture. */
  icon?: string;
  classes?: ClassNames;
}

const MARGIN_PX = 8;

/** A small list of actions beside the control that was tapped; any tap closes it. */
class ContextMenuList {
  private menu: HTMLElement | undefined;
  private root: HTMLElement | undefined;
  private leave = () => {};

  open(target: Element, items: readonly ContextMenuItem[]) {
    this.close();
    const { root, menu } = this.elements();
    menu.replaceChildren(...items.map(createRow));
    root.classList.remove('removed');

    const { top, right } = target.getBoundingClientRect();
    const { clientWidth, clientHeight } = document.documentElement;
    // Keeps a margin on both sides: in a window 800 px high, a menu of 200 px gets a top of at
    // most 592. If the menu is taller than the window, the outer maximum wins and the top is 8.
    const within = (wanted: number, most: number) =>
      `${Math.max(MARGIN_PX, Math.min(wanted, most - MARGIN_PX))}px`;
    menu.style.top = within(top, clientHeight - menu.offsetHeight);
    menu.style.right = within(clientWidth - right, clientWidth - menu.offsetWidth);
    this.leave = enterOverlay({
      element: menu,
      level: OVERLAY_LEVEL.menu,
      dismiss: () => {
        this.close();
        return true;
      },
      focus: menu.querySelector('button'),
    });
  }

  close() {
    this.leave();
    // Reset so that closing twice, as at the start of the next opening, doesn't leave the same
    // overlay again.
    this.leave = () => {};
    this.menu?.replaceChildren();
    this.root?.classList.add('removed');
  }

  private elements() {
    if (!this.menu || !this.root) {
      this.menu = El('div', { className: 'context-menu', role: 'menu' });
      this.root = El('div', 'context-menu-root removed', [this.menu]);
      // The row's own action runs first, then the tap arrives here.
      this.root.addEventListener('click', () => this.close());
      this.root.addEventListener('keydown', event => this.step(event));
    }
    // Also puts the root back if something has taken it out of the document.
    if (!this.root.isConnected) document.body.append(this.root);
    return { root: this.root, menu: this.menu };
  }

  private step(event: KeyboardEvent) {
    const steps: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 };
    const step = steps[event.key];
    const rows = [...(this.menu?.querySelectorAll('button') ?? [])];
    if (!step || rows.length === 0) return;
    event.preventDefault();
    const from = rows.indexOf(event.target as HTMLButtonElement);
    // Adding the length wraps upwards: with three rows, up from the first gives (0 - 1 + 3) % 3 =
    // 2, the last.
    rows[(from + step + rows.length) % rows.length]?.focus();
  }
}

function createRow({ name, action, icon, classes }: ContextMenuItem) {
  const row = El('button', { type: 'button', className: 'context-menu-item', role: 'menuitem' }, name);
  row.classList.add(...classList(classes));
  if (icon) {
    const picture = El('span', 'context-menu-icon');
    setBackgroundImageURL(picture, icon);
    row.prepend(picture);
  }
  row.addEventListener('click', action);
  return row;
}

export const ContextMenu = new ContextMenuList();
