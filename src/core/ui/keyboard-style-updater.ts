import type { Scope } from '../scope';

export interface KeyboardEventDetails extends Event {
  keyboardHeight?: number;
  pixelHeightDiff?: number;
  navBarHeight?: number;
}

export const KEYBOARD_EVENTS = [
  'native.keyboardshow',
  'native.keyboardhide',
  'keyboardDidShow',
  'keyboardDidHide',
] as const;

declare global {
  interface WindowEventMap extends Record<(typeof KEYBOARD_EVENTS)[number], KeyboardEventDetails> {}
}

/** What one of the shell's keyboard events says; the height is in pixels. */
export const readKeyboardEvent = ({
  type,
  keyboardHeight,
  pixelHeightDiff = 0,
  navBarHeight = 0,
}: KeyboardEventDetails) => ({
  visible: /show/i.test(type),
  height: keyboardHeight || Math.max(0, pixelHeightDiff - navBarHeight),
});

/** Tells the styles of the page whether the phone's keyboard is up, and how high it is. */
class KeyboardStyleUpdater {
  private isAdjusting = true;
  private height = 0;

  start(scope: Scope) {
    this._setKeyboardHeight();
    for (const name of KEYBOARD_EVENTS) {
      scope.listen(window, name, event => this.update(event));
    }
  }

  /** Off while a screen makes room for the keyboard by itself. */
  enableKeyboardHeight(enable: boolean) {
    this.isAdjusting = enable;
    // The keyboard may have come or gone meanwhile.
    this._setKeyboardHeight(this.height);
  }

  _setKeyboardHeight(height = 0) {
    if (this.isAdjusting) document.body.style.setProperty('--keyboard-height', `${height}px`);
  }

  private update(event: KeyboardEventDetails) {
    const { visible, height } = readKeyboardEvent(event);
    this.height = height;
    this._setKeyboardHeight(height);
    document.body.classList.toggle('keyboard-visible', visible);
  }
}

export const StyleUpdater = new KeyboardStyleUpdater();
