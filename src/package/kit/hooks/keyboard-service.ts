export interface KeyboardVisibility {
  visible: boolean;
  /** In pixels. */
  height: number;
  platform: 'android' | 'ios' | 'unknown';
}

interface KeyboardEventDetails extends Event {
  keyboardHeight?: number;
  pixelHeightDiff?: number;
  navBarHeight?: number;
}

type Listener = (visibility: KeyboardVisibility) => void;

export const KEYBOARD_HIDDEN: KeyboardVisibility = { visible: false, height: 0, platform: 'unknown' };

const EVENTS = ['native.keyboardshow', 'native.keyboardhide', 'keyboardDidShow', 'keyboardDidHide'];

/** Turns the shell's four keyboard events into one visibility record. */
export class KeyboardService {
  currentVisibility = KEYBOARD_HIDDEN;
  private readonly listeners = new Set<Listener>();

  constructor(private readonly window: EventTarget) {}

  /** Returns the remover. */
  on(_event: 'visibility', listener: Listener): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }

  attach() {
    for (const name of EVENTS) this.window.addEventListener(name, this);
  }

  detach() {
    for (const name of EVENTS) this.window.removeEventListener(name, this);
  }

  handleEvent({ type, keyboardHeight, pixelHeightDiff = 0, navBarHeight = 0 }: KeyboardEventDetails) {
    this.currentVisibility = {
      visible: /show/i.test(type),
      height: keyboardHeight || Math.max(0, pixelHeightDiff - navBarHeight),
      platform: type.includes('native') ? 'android' : 'ios',
    };
    for (const listener of [...this.listeners]) listener(this.currentVisibility);
  }
}
