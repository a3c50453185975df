import { html } from '../../core/markup';
import { SIDE } from '../enumerations';
import { DialogueElement } from './dialogue-element';
import { MetaElement } from './meta-element';
import type { Overlay } from './overlay';
import { afterPaint } from './overlay-group';
import { overlaySheets } from './sheets';

const template = html`<div class="click-area-wrapper"><button type="button" aria-label="Continue"></button></div>`;

/** Nobody has asked for the focus, so no ring is drawn around the stage. */
const QUIET_FOCUS = { preventScroll: true, focusVisible: false };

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
  /** Until it is enabled, the area takes taps without telling anybody. */
  private isEnabled: boolean | undefined;
  private callback: ((side: SIDE) => void) | undefined;
  private readonly element: ClickAreaElement;

  constructor(overlay: Overlay) {
    this.element = new ClickAreaElement(overlay);
    const area = this.element.find('click-area-wrapper');
    // A press beside the button would take the focus from it. A field that has it gives it up as usual.
    const keepFocus = (event: Event) => document.activeElement === this.element && event.preventDefault();
    area.addEventListener('click', event => this.tap(event));
    area.addEventListener('mousedown', keepFocus);
    // A long text takes the finger in order to scroll; a tap on it is still the stage's.
    const isOnText = ({ target }: Event) => target instanceof DialogueElement;
    overlay.layer.addEventListener('click', event => isOnText(event) && this.tap(event));
    overlay.layer.addEventListener('mousedown', event => isOnText(event) && keepFocus(event));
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
    this.offerFocus();
  }

  /** Space and Enter go on with the story, unless a dialog, a field or another button has the focus. */
  offerFocus() {
    afterPaint(() => {
      if (!this.isEnabled || document.activeElement !== document.body) return;
      this.element.find('click-area-wrapper').querySelector('button')?.focus(QUIET_FOCUS);
    });
  }

  private tap({ clientX }: MouseEvent) {
    if (!this.isEnabled) return;
    const { left, width } = this.element.getBoundingClientRect();
    this.callback?.(clientX - left < width / 2 ? SIDE.LEFT : SIDE.RIGHT);
  }
}
