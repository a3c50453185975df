declare module '../app/registry' {
  interface Managers {
    keyboard: KeyboardManager;
  }
}

/** The shell's event; `keyboardHeight` is in pixels. */
export type KeyboardEventRecord = Event & {
  keyboardHeight?: number;
  keyboardHeightPercent?: number;
  statusBarHeightPercent?: number;
};
type KeyboardCallback = (event: KeyboardEventRecord) => void;

const SHOW_EVENTS = ['native.keyboardshow', 'keyboardDidShow'];
const HIDE_EVENTS = ['native.keyboardhide', 'keyboardWillHide'];

/** Tells whoever shows a text field when the phone's keyboard comes and goes, the newest first. */
export class KeyboardManager {
  private readonly showCallbacks = new Map<string, KeyboardCallback>();
  private readonly hideCallbacks = new Map<string, KeyboardCallback>();
  private readonly callbackTypes = new Set<string>();

  constructor(events: EventTarget = window) {
    for (const name of SHOW_EVENTS) events.addEventListener(name, this.keyboardShowHandler);
    for (const name of HIDE_EVENTS) events.addEventListener(name, this.keyboardHideHandler);
  }

  /** A type that registers again keeps its place, and the callback that it doesn't bring anew. */
  registerForKeyboardNotifications(type: string, show?: KeyboardCallback, hide?: KeyboardCallback) {
    if (show) this.showCallbacks.set(type, show);
    if (hide) this.hideCallbacks.set(type, hide);
    this.callbackTypes.add(type);
  }

  unregisterForKeyboardNotifications(type: string) {
    this.showCallbacks.delete(type);
    this.hideCallbacks.delete(type);
    this.callbackTypes.delete(type);
  }

  keyboardShowHandler = (event: KeyboardEventRecord) => this.tell(this.showCallbacks, event);
  keyboardHideHandler = (event: KeyboardEventRecord) => this.tell(this.hideCallbacks, event);

  private tell(callbacks: Map<string, KeyboardCallback>, event: KeyboardEventRecord) {
    for (const type of [...this.callbackTypes].reverse()) callbacks.get(type)?.(event);
  }
}
