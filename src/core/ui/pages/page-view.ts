import type { BackButtonAnswer } from '../back-button';

/** How a page comes and goes in place of the slide from the right. */
export interface PageAnimation {
  show: Keyframe[];
  hide: Keyframe[];
}

/** What a view may offer to the page that frames it. Everything but `getElement` is optional. */
export interface PageView<State = unknown> {
  getElement(): HTMLElement;
  /** Called each time the page comes to the top: with the pushed state, later with the saved one. */
  setState?(state: State): void;
  /** What to come back to, asked for when another page is pushed over this one. */
  getState?(): State;
  getHeaderElement?(): HTMLElement | undefined;
  /** The page has entered the document or came back to the top. */
  connected?(): void;
  disconnected?(): void;
  /** Before the back or the close button closes the page. */
  closeCallback?(): void;
  /** Answers the phone's back button and Escape in place of closing the page. */
  onDeviceBack?(): BackButtonAnswer;
  usesCustomHeader?: boolean;
  hideCloseButton?: boolean;
  hideHeaderSpacer?: boolean;
  headerClassName?: string;
  /** A tap on the page outside the view closes it. */
  shouldHideOnEmptySpaceClick?: boolean;
  animateDirection?: PageAnimation;
  customClassList?: readonly string[];
}

/** Detail of the event "close" that any element inside a page may raise. */
export interface PageClose {
  all?: boolean;
  /** Lets the page make room for the keyboard again. */
  keyboardHeight?: boolean;
}
