import { El } from '../../elements';
import { Scope } from '../../scope';
import { afterMotion } from '../../timing/after-motion';
import { setContent } from '../content';
import { closeWithAllModals } from '../dialogs/close-all-modals';
import { icon } from '../icons';
import { enterOverlay, OVERLAY_LEVEL } from '../overlay';
import { stayUnderNewPages } from '../pages/stay-under-new-pages';
import '../controls.css';
import './flyout.css';

export interface FlyoutContent<Options = unknown> {
  readonly el: HTMLElement;
  /** Closes the flyout; set before `build` runs. */
  closeFlyout?: () => void;
  build(options: Options): void;
  destroy?(): void;
}

const SLIDE_MS = 400;

/** A panel that slides in from the right and shows one component at a time. */
export class Flyout {
  /** From the end of the slide in to the end of the slide out. */
  isDisplayed = false;
  component: FlyoutContent | undefined;
  private readonly overlay = El('div', 'flyout-overlay');
  private showing = new Scope();
  private isLeaving = false;

  constructor(readonly container: HTMLElement) {
    container.classList.add('flyout');
    // The container is on the page already, and would be seen to slide away.
    for (const motion of container.getAnimations()) motion.finish();
    container.role = 'dialog';
    container.ariaModal = 'true';
    container.inert = true;
    this.overlay.addEventListener('click', () => this.hideFlyout());
    container.before(this.overlay);
    closeWithAllModals('flyout', () => this.hideFlyout());
  }

  /** Ignored while another component is on show or on its way. Fails when the component can't be built. */
  displayFlyout<Options>(ContentClass: new () => FlyoutContent<Options>, options: Options) {
    if (this.component) return;
    const component = new ContentClass();
    this.component = component as FlyoutContent;

    const closeButton = El('button', {
      type: 'button',
      className: 'icon-button flyout-close-button',
      ariaLabel: 'Close',
    });
    setContent(closeButton, icon('close'));
    closeButton.addEventListener('click', () => this.clickCloseButton());
    this.container.append(closeButton, component.el);
    component.closeFlyout = () => this.hideFlyout();
    try {
      component.build(options);
    } catch (error) {
      this.component = undefined;
      this.container.replaceChildren();
      throw error;
    }

    this.container.inert = false;
    this.container.ariaLabel = null;
    this.showing = new Scope();
    for (const element of [this.overlay, this.container]) stayUnderNewPages(element, this.showing);
    this.container.getBoundingClientRect();
    // What is hidden takes no focus.
    this.slide(true);
    this.showing.add(
      enterOverlay({
        element: this.container,
        level: OVERLAY_LEVEL.page,
        dismiss: () => {
          this.hideFlyout();
          return true;
        },
      }),
    );
  }

  hideFlyout() {
    if (!this.isDisplayed || this.isLeaving) return;
    this.isLeaving = true;
    this.showing.end();
    this.container.inert = true;
    this.slide(false);
  }

  clickCloseButton() {
    this.hideFlyout();
  }

  private async slide(isIn: boolean) {
    this.container.classList.toggle('flyout--shown', isIn);
    this.overlay.classList.toggle('flyout-overlay--shown', isIn);
    await afterMotion(this.container, SLIDE_MS);
    this.isDisplayed = isIn;
    if (isIn) return;
    this.isLeaving = false;
    this.component?.destroy?.();
    this.component = undefined;
    this.container.replaceChildren();
  }
}

let shared: Flyout | undefined;

/** The app's one flyout, in the page's place for it. */
export const flyoutInstance = () =>
  (shared ??= new Flyout(document.querySelector<HTMLElement>('#flyout-container')!));
