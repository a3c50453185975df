/*
 * Shows a panel of rows over the page, with fresh markup on each opening. One listener on the root
 * handles the taps and passes a row's data-action to the callback. Opening enters an overlay, and
 * closing hides the panel and leaves that overlay.
 */
import { createElement, html, setMarkup, type TrustedMarkup } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import { enterOverlay, OVERLAY_LEVEL } from '../../core/ui/overlay';
import { isShown, partsOf, setShown } from '../../core/ui/parts';
import './menu-rows.css';
import './page-menu.css';

/** A panel at the top right of a dimmed page. Every tap closes it, except one within `data-stays`. */
export class PageMenu {
  readonly el = createElement(html`
    <div class="page-menu removed">
      <div class="page-menu__panel" role="dialog" aria-label="Menu">
        <button type="button" class="icon-button page-menu__close" aria-label="Close menu">${icon('close')}</button>
        <div class="page-menu__rows"></div>
      </div>
    </div>`);
  /**
   * Does nothing before the first opening, so close may be called at any time.
   */
  private leave = () => {};

  constructor(choose: (action: string, row: HTMLElement) => unknown) {
    this.el.onclick = event => {
      const target = event.target as Element;
      const row = target.closest<HTMLElement>('[data-action]');
      // A tap on the panel's bare surface keeps the menu open too. Closing comes before choose,
      // which then runs with the menu already hidden.
      if (!target.closest('[data-stays]') && !target.matches('.page-menu__panel')) this.close();
      if (row) choose(row.dataset.action!, row);
    };
  }

  open(rows: TrustedMarkup) {
    // Entering twice would overwrite leave and lose the way out of the first overlay.
    if (isShown(this.el)) return;
    const part = partsOf(this.el);
    setMarkup(part('page-menu__rows'), rows);
    setShown(this.el, true);
    this.leave = enterOverlay({
      element: part('page-menu__panel'),
      level: OVERLAY_LEVEL.page,
      dismiss: () => {
        this.close();
        return true;
      },
    });
  }

  close() {
    setShown(this.el, false);
    this.leave();
  }
}
