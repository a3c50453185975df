import { createElement, html, type TrustedMarkup } from '../../core/markup';
import type { Scope } from '../../core/scope';
import { icon } from '../../core/ui/icons';
import { enterOverlay, OVERLAY_LEVEL } from '../../core/ui/overlay';
import { setShown } from '../../core/ui/parts';
import '../../core/ui/controls.css';
import './sliding-panel.css';

const CLOSING_MS = 500;

export const panelCloseButton = (className: string) => html`
  <button type="button" class="icon-button sliding-panel-close ${className}" aria-label="Close">
    ${icon('close')}
  </button>`;

/** A panel that slides up from the bottom of a room's screen. */
export class SlidingPanel {
  readonly el: HTMLElement;
  isOpen = false;
  isClosing = false;
  private endClosing = () => {};
  private leaveOverlay = () => {};

  /** The open panel holds the focus; the back button and Escape call `onDismiss`. */
  constructor(
    protected readonly scope: Scope,
    markup: TrustedMarkup,
    private readonly onDismiss: () => unknown,
  ) {
    this.el = createElement(markup);
    this.el.classList.add('sliding-panel', 'removed');
    scope.add(() => this.leaveOverlay());
  }

  open() {
    if (this.isOpen || this.scope.isEnded) return;
    this.endClosing();
    this.setOpen(true);
    setShown(this.el, true);
    const dismiss = () => {
      this.onDismiss();
      return true;
    };
    this.leaveOverlay = enterOverlay({ element: this.el, level: OVERLAY_LEVEL.sheet, dismiss });
  }

  /** `whenHidden` runs once the panel is gone, unless it was opened again before that. */
  close(whenHidden?: () => unknown) {
    if (!this.isOpen) return;
    this.setOpen(false);
    this.leaveOverlay();
    this.endClosing = this.scope.after(CLOSING_MS, () => {
      this.isClosing = false;
      setShown(this.el, false);
      whenHidden?.();
    });
  }

  private setOpen(isOpen: boolean) {
    this.isOpen = isOpen;
    this.isClosing = !isOpen;
    this.el.inert = !isOpen;
    this.el.classList.toggle('open-panel', isOpen);
    this.el.classList.toggle('close-panel', !isOpen);
  }
}
