/*
 * Builds a bottom sheet, slides it in and out, and turns taps, the back button and Escape into
 * ways to close it. `open` creates the elements, waits for `getContent`, puts the sheet on the
 * page and starts `slide`; `close` starts the same slide the other way. When a slide has run its
 * course, `onAnimationEnd` reads `isOpen` to tell which one it was, and runs either the open
 * callback, or the close callback and then `destroy`.
 */
import { html } from '../../markup';
import { Scope } from '../../scope';
import { afterMotion } from '../../timing/after-motion';
import { sleep } from '../../timing/waits';
import type { BackButtonAnswer } from '../back-button';
import { type Content, setContent } from '../content';
import { icon } from '../icons';
import { enterOverlay, OVERLAY_LEVEL } from '../overlay';
import '../controls.css';
import './modal-sliding.css';

const SLIDE_MS = 400;
/** Also without motion: a finger that was meant for what the sheet covers needs this long to stop. */
const NO_TAPS_MS = 280;

export interface SheetOptions {
  closeOnOverlayClick?: boolean;
  /** Any tap closes, also one on the sheet. */
  closeOnPopupClick?: boolean;
  /** Shows the close icon. */
  closeOnXButtonClick?: boolean;
  xButtonPosition?: 'left' | 'right';
  isButtonsHidden?: boolean;
  onOkButtonClick?: () => void;
  onCancelButtonClick?: () => void;
  onOpenCallback?: () => void;
  onCloseCallback?: () => void;
  /** Above pages and dialogs instead of below them. */
  shouldShowOnTop?: boolean;
}

/**
 * The base of the sheets that slide up from the bottom edge. A sheet is shown once: it destroys itself when it
 * has slid out. Subclasses supply `getContent`.
 */
export class ModalSliding<Options extends SheetOptions = SheetOptions> {
  container: HTMLElement | undefined;
  bgContainer: HTMLElement | undefined;
  bgContent: HTMLElement | undefined;
  contentContainer: HTMLElement | undefined;
  closeBtn: HTMLButtonElement | undefined;
  buttonContainer: HTMLElement | undefined;
  cancelButton: HTMLButtonElement | undefined;
  okButton: HTMLButtonElement | undefined;
  /**
   * True from `open`, also while the content is awaited, until the sheet has come; and again from
   * `close` until `destroy`.
   */
  isAnimating = false;
  /**
   * Turns true before the content is there, and false as soon as `close` is called, not when the
   * slide out ends.
   */
  isOpen = false;

  /**
   * Assigned in `updateOptions`, which the constructor calls; hence the `!`.
   */
  closeOnOverlayClick!: boolean;
  closeOnPopupClick!: boolean;
  closeOnXButtonClick!: boolean;
  xButtonPosition!: 'left' | 'right';
  isButtonsHidden!: boolean;
  shouldShowOnTop!: boolean;
  onOkButtonClick: (() => void) | undefined;
  onCancelButtonClick: (() => void) | undefined;
  onOpenCallback: (() => void) | undefined;
  onCloseCallback: (() => void) | undefined;

  protected showing = new Scope();

  constructor(protected options: Options = {} as Options) {
    // Runs before the fields of a subclass are set, so an override of `_defaultButtonsVisibility`
    // can't rely on them.
    this.updateOptions(options);
  }

  /** Whether the Cancel and OK row is hidden unless the options say otherwise. */
  _defaultButtonsVisibility() {
    return true;
  }

  _defaultText() {
    return { okButton: 'OK', cancelButton: 'Cancel' };
  }

  /**
   * Replaces all options: one that is left out returns to its default, not to its last value. On
   * an open sheet the tap rules change at once, but the buttons and the close icon stay as
   * `createBaseStructure` made them.
   */
  updateOptions(options: Options) {
    this.options = options;
    this.closeOnOverlayClick = options.closeOnOverlayClick ?? true;
    this.closeOnPopupClick = options.closeOnPopupClick ?? false;
    this.closeOnXButtonClick = options.closeOnXButtonClick ?? false;
    this.xButtonPosition = options.xButtonPosition ?? 'left';
    this.isButtonsHidden = options.isButtonsHidden ?? this._defaultButtonsVisibility();
    this.shouldShowOnTop = options.shouldShowOnTop ?? false;
    // Without the row its callbacks are dropped: `{ onOkButtonClick }` alone keeps the default of
    // hidden buttons, so the callback is not stored.
    this.onOkButtonClick = this.isButtonsHidden ? undefined : options.onOkButtonClick;
    this.onCancelButtonClick = this.isButtonsHidden ? undefined : options.onCancelButtonClick;
    this.onOpenCallback = options.onOpenCallback;
    this.onCloseCallback = options.onCloseCallback;
  }

  destroy() {
    this.showing.end();
    this.container?.remove();
    // An `open` or `slide` that is still waiting compares its container with this field, and stops
    // when it has changed.
    this.container = this.bgContainer = this.bgContent = this.contentContainer = undefined;
    this.closeBtn = this.buttonContainer = this.cancelButton = this.okButton = undefined;
    this.onOkButtonClick = this.onCancelButtonClick = undefined;
    this.onOpenCallback = this.onCloseCallback = undefined;
    this.isOpen = this.isAnimating = false;
  }

  /** Resolves when the sheet starts to slide in. */
  async open(..._content: unknown[]): Promise<void> {
    // A call while the sheet loads, shows or slides out does nothing, and its content is not
    // rendered.
    if (this.isOpen || this.isAnimating) return;
    this.createBaseStructure();
    this.isAnimating = true;
    this.isOpen = true;
    const { container, contentContainer, bgContent } = this;
    if (!container || !contentContainer || !bgContent) return;
    container.addEventListener('click', event => this.onClick(event.target as Element));

    try {
      setContent(contentContainer, await this.getContent());
    } catch (error) {
      // Resets `isOpen` and `isAnimating`, or a later `open` would return at once. The caller gets
      // the error; the close callback does not run.
      this.destroy();
      throw error;
    }
    // `close` may have destroyed the sheet during the wait, and another `open` may even have built
    // a new container. The comparison catches both.
    if (this.container !== container) return;
    document.body.append(container);
    this.showing.add(
      enterOverlay({
        element: bgContent,
        // A sheet on top may make way for a page that it opens.
        get level() {
          return container.matches('.move-front') ? OVERLAY_LEVEL.topSheet : OVERLAY_LEVEL.sheet;
        },
        dismiss: () => this.dismiss(),
      }),
    );
    // The browser must have laid out the hidden sheet, or nothing slides.
    container.getBoundingClientRect();
    container.classList.add('show-popup');
    void this.slide();
  }

  close() {
    if (!this.isOpen) return;
    this.isOpen = false;
    this.isAnimating = true;
    this.showing.end();
    // Closed while the content was awaited: nothing is on the page to slide, so the sheet goes at
    // once and without its close callback.
    if (!this.container?.isConnected) {
      this.destroy();
      return;
    }
    this.container.classList.remove('show-popup');
    void this.slide();
  }

  onAnimationEnd() {
    this.isAnimating = false;
    if (this.isOpen) {
      this.container?.classList.add('has-come');
      this.onOpen();
    } else {
      // Must come before `destroy`, which clears `onCloseCallback`.
      this.onClose();
      this.destroy();
    }
  }

  onClickPopup() {
    if (this.closeOnPopupClick) this.close();
  }

  onClickXClose() {
    if (this.closeOnXButtonClick) this.close();
  }

  onClickBgContainer() {
    if (this.closeOnOverlayClick) this.close();
  }

  onClickCancelButton() {
    // The callback may call `close` itself; the second call then returns at once.
    this.onCancelButtonClick?.();
    this.close();
  }

  onClickOkButton() {
    this.onOkButtonClick?.();
    this.close();
  }

  createBaseStructure() {
    const element = (className: string) => {
      const created = document.createElement('div');
      created.className = className;
      return created;
    };
    const button = (className: string) => {
      const created = document.createElement('button');
      created.type = 'button';
      created.className = className;
      return created;
    };
    this.container = element('modal-sliding');
    this.container.classList.toggle('move-front', this.shouldShowOnTop);
    this.bgContainer = element('modal-sliding-bg');
    this.bgContent = element('modal-sliding-content-bg');
    this.bgContent.role = 'dialog';
    this.bgContent.ariaModal = 'true';
    this.contentContainer = element('modal-sliding-content');
    this.bgContent.append(this.contentContainer);
    this.container.append(this.bgContainer, this.bgContent);

    if (!this.isButtonsHidden) {
      const labels = this._defaultText();
      this.buttonContainer = element('modal-sliding-button-container');
      this.cancelButton = button('button button--secondary modal-sliding-cancel-button');
      this.cancelButton.textContent = labels.cancelButton;
      this.okButton = button('button button--primary modal-sliding-ok-button');
      this.okButton.textContent = labels.okButton;
      this.buttonContainer.append(this.cancelButton, this.okButton);
      this.bgContent.append(this.buttonContainer);
    }
    if (this.closeOnXButtonClick) {
      this.closeBtn = button(`icon-button modal-sliding-close-button ${this.xButtonPosition}`);
      this.closeBtn.ariaLabel = 'Close';
      setContent(this.closeBtn, icon('close'));
      this.bgContent.append(this.closeBtn);
    }
  }

  /**
   * Called by each `open` that goes ahead, after `createBaseStructure`, so an override may use
   * `bgContent` or the buttons. While a promise is pending the sheet stays off the page.
   */
  getContent(): Content | Promise<Content> {
    return html``;
  }

  onOpen() {
    this.onOpenCallback?.();
  }

  onClose() {
    this.onCloseCallback?.();
  }

  /** The back button and Escape: as the gentlest way out that the sheet offers. */
  protected dismiss(): BackButtonAnswer {
    // By default a tap beside the sheet closes it, so this closes without the cancel callback.
    // With all three flags false, a visible button row makes it act as Cancel; with a hidden row
    // the sheet stays open.
    if (this.closeOnOverlayClick || this.closeOnPopupClick || this.closeOnXButtonClick) this.close();
    else if (this.isButtonsHidden) return undefined;
    else this.onClickCancelButton();
    return true;
  }

  private onClick(target: Element) {
    // While the sheet slides in, the container itself gets the taps.
    if (!this.isOpen || target === this.container) return;
    // `contains` also accepts a tap on something inside the button, such as the close icon.
    if (this.cancelButton?.contains(target)) this.onClickCancelButton();
    else if (this.okButton?.contains(target)) this.onClickOkButton();
    else if (this.closeBtn?.contains(target)) this.onClickXClose();
    else if (target === this.bgContainer) this.onClickBgContainer();
    // A tap that has just closed the sheet ends here. Any other one, on the content or on a
    // background that doesn't close, still counts for `closeOnPopupClick`.
    if (this.isOpen) this.onClickPopup();
  }

  private async slide() {
    // Remembers which slide this is. If `close` comes 100 ms into the slide in, this call started
    // with `isOpen` true, finds it false and leaves the ending to the slide out.
    const { isOpen, container } = this;
    // On the way in, both waits must end, so it takes 280 ms even if the motion ends sooner. On
    // the way out the second entry is false and adds no wait.
    await Promise.all([afterMotion(this.bgContent!, SLIDE_MS), isOpen && sleep(NO_TAPS_MS)]);
    if (this.isOpen === isOpen && this.container === container && container) this.onAnimationEnd();
  }
}
