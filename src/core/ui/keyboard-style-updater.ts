import type { Scope } from '../scope';

interface KeyboardEventDetails extends Event {
  keyboardHeight?: number;
  pixelHeightDiff?: number;
  navBarHeight?: number;
}

/** Tells the styles of the page whether the phone's keyboard is up, and how high it is. */
class KeyboardStyleUpdater {
  private isAdjusting = true;
  private height = 0;

  start(scope: Scope) {
    this._setKeyboardHeight();
    for (const name of ['native.keyboardshow', 'native.keyboardhide', 'keyboardDidShow', 'keyboardDidHide']) {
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

  private update({ type, keyboardHeight, pixelHeightDiff = 0, navBarHeight = 0 }: KeyboardEventDetails) {
    this.height = keyboardHeight || Math.max(0, pixelHeightDiff - navBarHeight);
    this._setKeyboardHeight(this.height);
    document.body.classList.toggle('keyboard-visible', /show/i.test(type));
  }
}

export const StyleUpdater = new KeyboardStyleUpdater();
