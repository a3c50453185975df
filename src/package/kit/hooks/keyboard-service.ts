/*
 * Listens to the shell's keyboard events on a given target and passes their state on to listeners.
 * Nothing arrives before attach, and detach stops it while the listeners stay registered.
 */
import {
  KEYBOARD_EVENTS,
  type KeyboardEventDetails,
  readKeyboardEvent,
} from '../../../core/ui/keyboard-style-updater';

export interface KeyboardVisibility {
  visible: boolean;
  /** In pixels. */
  height: number;
  platform: 'android' | 'ios' | 'unknown';
}

type Listener = (visibility: KeyboardVisibility) => void;

/**
 * Also the state before the first event, hence the unknown platform.
 */
export const KEYBOARD_HIDDEN: KeyboardVisibility = { visible: false, height: 0, platform: 'unknown' };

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
    // The service itself is the listener, so detach removes the very same object and attaching
    // twice adds nothing.
    for (const name of KEYBOARD_EVENTS) this.window.addEventListener(name, this);
  }

  detach() {
    for (const name of KEYBOARD_EVENTS) this.window.removeEventListener(name, this);
  }

  handleEvent(event: KeyboardEventDetails) {
    const platform = event.type.includes('native') ? 'android' : 'ios';
    this.currentVisibility = { ...readKeyboardEvent(event), platform };
    // Loops over a copy, so a listener added during the round waits for the next event.
    for (const listener of [...this.listeners]) listener(this.currentVisibility);
  }
}
