import type { Scope } from '../scope';

interface KeyboardEventDetails extends Event {
  keyboardHeight?: number;
  pixelHeightDiff?: number;
  navBarHeight?: number;
}

/** Tells the styles of the page whether the phone's keyboard is up, and how high it is. */
class KeyboardStyleUpdater {
  private isAdjusting = true;

  start(scope: Scope) {
    this._setKeyboardHeight();
    for (const name of ['native.keyboardshow', 'native.keyboardhide', 'keyboardDidShow', 'keyboardDidHide']) {
      scope.listen(window, name, event => this.update(event));
    }
  }

  /** Off while a screen makes room for the keyboard by itself. */
  enableKeyboardHeight(enable: boolean) {
    this.isAdjusting = enable;
  }

  _setKeyboardHeight(height = 0) {
    if (this.isAdjusting) document.body.style.setProperty('--keyboard-height', `${height}px`);
  }

  private update({ type, keyboardHeight, pixelHeightDiff = 0, navBarHeight = 0 }: KeyboardEventDetails) {
    this._setKeyboardHeight(keyboardHeight || pixelHeightDiff - navBarHeight);
    document.body.classList.toggle('keyboard-visible', /show/i.test(type));
  }
}

export const StyleUpdater = new KeyboardStyleUpdater();
