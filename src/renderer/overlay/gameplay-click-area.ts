import { html } from '../../core/markup';
import { SIDE } from '../enumerations';
import { MetaElement } from './meta-element';
import type { Overlay } from './overlay';
import { overlaySheets } from './sheets';

const template = html`<button type="button" class="click-area-wrapper" aria-label="Continue"></button>`;

export class ClickAreaElement extends MetaElement {
  constructor(overlay: Overlay) {
    super(template, overlaySheets('clickArea', overlay.stylesAlias));
  }

  /** A disabled area lets taps through. */
  setIsEnabled(enabled = true) {
    this.classList.toggle('inactive', !enabled);
    this.find<HTMLButtonElement>('click-area-wrapper').disabled = !enabled;
  }
}

/** The stage as one large button: a tap anywhere goes on with the story. */
export class GameplayClickArea {
  private isEnabled = false;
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

  setEnabled(enabled: boolean) {
    this.isEnabled = enabled;
    this.element.setIsEnabled(enabled);
  }

  private tap({ clientX }: MouseEvent) {
    if (!this.isEnabled) return;
    const { left, width } = this.element.getBoundingClientRect();
    this.callback?.(clientX - left < width / 2 ? SIDE.LEFT : SIDE.RIGHT);
  }
}
