import { html } from '../../core/markup';
import { SIDE } from '../enumerations';
import { MetaElement } from './meta-element';
import type { Overlay } from './overlay';
import { afterPaint } from './overlay-group';
import { overlaySheets } from './sheets';

const template = html`<div class="click-area-wrapper"><button type="button" aria-label="Continue"></button></div>`;

export class ClickAreaElement extends MetaElement {
  constructor(overlay: Overlay) {
    super(template, overlaySheets('clickArea', overlay.stylesAlias));
  }

  /** A disabled area lets taps through. */
  setIsEnabled(enabled = true) {
    this.classList.toggle('inactive', !enabled);
    this.inert = !enabled;
  }
}

/** The stage as one large button: a tap anywhere goes on with the story. */
export class GameplayClickArea {
  /** Until a host says so, the area takes taps without telling anybody. */
  private isEnabled: boolean | undefined;
  private callback: ((side: SIDE) => void) | undefined;
  private readonly element: ClickAreaElement;

  constructor(overlay: Overlay) {
    this.element = new ClickAreaElement(overlay);
    this.element.find('click-area-wrapper').addEventListener('click', event => this.tap(event));
    overlay.layer.append(this.element);
  }

  setClickCallback(callback: (side: SIDE) => void) {
    this.callback = callback;
  }

  /** What taps do changes at once, the element when the text that comes with it has been painted. */
  setEnabled(enabled: boolean) {
    if (enabled === this.isEnabled) return;
    this.isEnabled = enabled;
    afterPaint(() => this.element.setIsEnabled(this.isEnabled));
  }

  private tap({ clientX }: MouseEvent) {
    if (!this.isEnabled) return;
    const { left, width } = this.element.getBoundingClientRect();
    this.callback?.(clientX - left < width / 2 ? SIDE.LEFT : SIDE.RIGHT);
  }
}
