import { Scope } from '../../scope';
import { Waiters } from '../../timing/waiters';
import type { BackButtonAnswer } from '../back-button';
import { type ClassNames, type Content, classList, setContent } from '../content';
import { enterOverlay, OVERLAY_LEVEL } from '../overlay';
import '../controls.css';
import './modal.css';

/** Taps in this first moment don't count: the dialog may have opened by itself, just under a finger. */
const ENTRANCE_MS = 500;
const EXIT_MS = 250;

/** The dialog opened last; every close empties the slot. A notice that is read in passing isn't counted. */
export let _activeModal: Modal | undefined;

/** All that are open, notices too, the newest last. */
export const openModals = new Set<Modal>();

let root: HTMLElement | undefined;
let lastId = 0;

/** The base of every centred dialog: a subclass supplies the content and reacts to the taps. */
export class Modal<Value = unknown> {
  _isOpen = false;
  /** True until the entrance has ended. */
  _isAnimating = false;
  _canClose = true;
  _useClosingAnimation = true;
  /** Closing it leaves a room: a page over it that is closed lets it be. */
  readonly holdsRoom: boolean = false;
  /** The dialog of the current opening. */
  $modal!: HTMLElement;
  /** The dimmed backdrop around it, which receives every tap. */
  $container!: HTMLElement;

  /** What lives for one opening: listeners, timers, the focus. */
  protected opening = new Scope();
  protected level: number = OVERLAY_LEVEL.dialog;
  protected leavesFocus = false;
  /** It is read in passing: taps, the focus and the back button belong to what lies below. */
  protected isPassing = false;
  private answer: (value: Value | undefined) => void = () => {};
  private closed = new Waiters();

  static get $root(): HTMLElement {
    if (!root) {
      root = document.createElement('div');
      root.className = 'modal-root';
    }
    if (!root.isConnected) document.body.append(root);
    return root;
  }

  constructor(
    public classModifiers?: ClassNames,
    public properties?: Record<string, unknown> | string,
  ) {
    this.closed.open();
  }

  /** Receives the taps inside the container. A tap beside the dialog closes it. */
  handleEvent(event: Event) {
    if (event.type === 'click' && event.target === this.$container) this.closeIfPossible();
  }

  finishedAnimating() {
    this._isAnimating = false;
  }

  isOpen() {
    return this._isOpen;
  }

  /** False until the dialog has left the page, which is 250 ms after the close. */
  isClosed() {
    return this.closed.isOpen;
  }

  /** Resolves when the dialog of this opening has left the page. */
  whenClosed(): Promise<void> {
    return this.closed.when();
  }

  /** Shows the dialog. Resolves with the value that it is closed with, nothing when it was dismissed. */
  open(..._content: unknown[]): Promise<Value | undefined> {
    if (this._isOpen) throw new Error('Modal is already open');
    if (!this.isPassing) _activeModal = this as Modal;
    this._isAnimating = true;

    this.$modal = document.createElement('div');
    this.$modal.className = 'modal';
    this.$modal.role = 'dialog';
    this.$modal.ariaModal = 'true';
    setContent(this.$modal, this.createModalView());
    this.$modal.classList.add(...classList(this.classModifiers));
    if (typeof this.properties === 'object') Object.assign(this.$modal, this.properties);
    this.describe();

    this.$container = document.createElement('div');
    this.$container.className = 'modal-container is-coming';
    this.$container.append(this.$modal);
    this.$container.classList.toggle('is-passing', this.isPassing);
    this.$container.addEventListener('click', this);
    Modal.$root.append(this.$container);
    this._isOpen = true;
    openModals.add(this as Modal);
    this.closed = new Waiters();

    this.opening = new Scope();
    const { $container: container } = this;
    this.opening.after(ENTRANCE_MS, () => {
      container.classList.remove('is-coming');
      this.finishedAnimating();
    });
    if (!this.isPassing) this.opening.add(this.coverScreen());
    return new Promise(resolve => {
      this.answer = resolve;
    });
  }

  /** The promise of `open` resolves at once; the dialog leaves the page 250 ms later. */
  close(value?: Value, force = false) {
    if (!this._isOpen) throw new Error('Modal is not open');
    if (this._isAnimating && !force) throw new Error('Modal is animating');
    if (!this._canClose) throw new Error('Modal close disabled');

    if (!this.isPassing) _activeModal = undefined;
    this._isAnimating = false;
    this._isOpen = false;
    openModals.delete(this as Modal);
    const { $container: container, closed } = this;
    if (this._useClosingAnimation) {
      container.classList.add('anim-out');
      this.$modal.classList.add('anim-out');
    }
    container.inert = true;
    this.opening.end();
    this.answer(value);

    setTimeout(() => {
      container.dispatchEvent(new CustomEvent('modal_close', { bubbles: true }));
      container.remove();
      closed.open();
    }, EXIT_MS);
  }

  allowClose(canClose: boolean) {
    this._canClose = canClose;
  }

  allowCloseAnimation(canAnimate: boolean) {
    this._useClosingAnimation = canAnimate;
  }

  /** The content, built anew at each opening. The element marked `data-focus` gets the focus. */
  createModalView(): Content {
    return '';
  }

  /** An element of the content that is there by its design. */
  protected part<Type extends HTMLElement>(selector: string) {
    return this.$modal.querySelector<Type>(selector)!;
  }

  /** Closes with the value unless the entrance still runs or closing is forbidden. Tells whether it did. */
  protected closeIfPossible(value?: Value): boolean {
    if (!this._isOpen || this._isAnimating || !this._canClose) return false;
    this.close(value);
    return true;
  }

  /** The back button and Escape act as a tap beside the dialog. */
  protected dismiss(_isKey?: boolean): BackButtonAnswer {
    if (this._isAnimating) return true;
    this.$container.click();
    return this._isOpen ? undefined : true;
  }

  private coverScreen() {
    return enterOverlay({
      element: this.$modal,
      level: this.level,
      dismiss: isKey => this.dismiss(isKey),
      focus: this.$modal.querySelector<HTMLElement>('[data-focus]'),
      leavesFocus: this.leavesFocus,
    });
  }

  private describe() {
    const name = (selector: string) => {
      const element = this.$modal.querySelector(selector);
      if (!element) return '';
      element.id ||= `modal-part-${++lastId}`;
      return element.id;
    };
    const title = name('h1, h2, .modal-title');
    const message = name('.modal-message');
    if (title) this.$modal.setAttribute('aria-labelledby', title);
    if (message) this.$modal.setAttribute('aria-describedby', message);
  }
}
