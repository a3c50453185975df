import { log } from '../../core/log';

const waiting: (() => void)[] = [];

/** Does what can wait once the frame in work has been painted: it holds up no text. */
export function afterPaint(work: () => void) {
  if (waiting.push(work) > 1) return;
  requestAnimationFrame(() =>
    setTimeout(() => {
      for (const next of waiting.splice(0)) {
        try {
          next();
        } catch (error) {
          // The story may wait for one of the others.
          log.error('[Stage] Something after a frame has failed.', error);
        }
      }
    }),
  );
}

/**
 * Parts that come and go together, on a layer of their own. While they wait they are laid out and painted already,
 * so that showing them only changes the layer's opacity.
 */
export class OverlayGroup {
  readonly element = document.createElement('div');

  constructor(parent: HTMLElement, isWaiting: boolean) {
    this.element.style.cssText = 'position: absolute; inset: 0; pointer-events: none; will-change: opacity;';
    if (isWaiting) {
      this.element.style.opacity = '0';
      this.element.inert = true;
    }
    parent.append(this.element);
  }

  show() {
    this.element.style.opacity = '1';
    // `inert` makes the browser style every part anew, which can wait.
    afterPaint(() => {
      this.element.inert = false;
    });
  }

  /** Out of sight at once; `remove` can follow later. */
  conceal() {
    this.element.style.opacity = '0';
  }

  remove() {
    this.element.remove();
  }
}
