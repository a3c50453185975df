/*
 * Builds the frame round a view and carries it through its life on the stack. The stack calls
 * frame and activate, appends the page and then calls enter; deactivate and a new activate follow
 * when another page covers and uncovers it, and leave ends it. The view's state is kept here in
 * between. The buttons don't remove the page themselves: they raise a bubbling "close" event, and
 * the stack pops the page if it is the top one.
 */
import { createElement, html } from '../../markup';
import { prefersReducedMotion } from '../../timing/after-motion';
import { closeAllWithPages } from '../dialogs/close-all-modals';
import { defineElement, HostElement } from '../host-element';
import { icon } from '../icons';
import type { PageClose, PageView } from './page-view';

const SLIDE = { duration: 250, easing: 'cubic-bezier(0.25, 0.5, 0.25, 1)' };
const FROM_THE_RIGHT = {
  show: [{ transform: 'translateX(100%)' }, { transform: 'none' }],
  hide: [{ transform: 'none' }, { transform: 'translateX(100%)' }],
};

// A view that is itself an element may carry the protocol's members, too.
const protocolOf = (view: PageView<never> | HTMLElement) => view as Partial<PageView<unknown>>;

/** Frames one view with a header that has a back and a close button. */
export class ViewManagerPage extends HostElement {
  /**
   * Kept just as it was passed in, because the stack compares it by identity to tell whether a
   * view is in front.
   */
  _view!: PageView<never> | HTMLElement;
  /**
   * The pushed state at first, then whatever getState returned when the page was last covered.
   */
  _state: unknown;
  private header!: HTMLElement;
  private titleHolder!: HTMLElement;
  private content!: HTMLElement;

  /**
   * Stands in for a constructor: an element made by createElement may not gain attributes or
   * children in its constructor.
   */
  static frame(view: PageView<never> | HTMLElement, state: unknown = {}): ViewManagerPage {
    const page = document.createElement('nrv-viewmanagerpage') as ViewManagerPage;
    page._view = view;
    page._state = state;
    page.role = 'dialog';
    page.ariaModal = 'true';
    page.header = createElement(html`
      <header class="page-header">
        <button type="button" class="icon-button page-back" aria-label="Back">${icon('back')}</button>
        <span class="page-header-spacer"></span>
        <div class="page-header-slot"></div>
        <span class="page-header-spacer"></span>
        <button type="button" class="icon-button page-close" aria-label="Close">${icon('close')}</button>
      </header>`);
    page.titleHolder = page.header.querySelector<HTMLElement>('.page-header-slot')!;
    page.content = createElement(html`<div class="page-content"></div>`);
    page.append(page.header, page.content);
    page.addEventListener('click', event => page.onClick(event));
    return page;
  }

  get view() {
    return protocolOf(this._view);
  }

  /** The header element of the view when it has one, else its element. */
  get firstView(): Element | null {
    return this.titleHolder.firstElementChild ?? this.content.firstElementChild;
  }

  /**
   * Runs before the page is in the document and again at each return with a reload, so it reads
   * the view's flags anew.
   */
  activate() {
    const { view, header } = this;
    header.classList.toggle('removed', Boolean(view.usesCustomHeader));
    header.querySelector('.page-close')!.classList.toggle('removed', Boolean(view.hideCloseButton));
    for (const spacer of header.querySelectorAll('.page-header-spacer')) {
      spacer.classList.toggle('removed', Boolean(view.hideHeaderSpacer));
    }
    if (view.headerClassName) header.classList.add(view.headerClassName);
    // Comes before the header and the element are asked for, so that a view can build them from
    // its state.
    view.setState?.(this._state);
    const title = view.getHeaderElement?.();
    if (title && title.parentElement !== this.titleHolder) this.titleHolder.replaceChildren(title);
    const element = this._view instanceof HTMLElement ? this._view : this._view.getElement();
    // An element already in place is left alone, since putting it in again would lose its scroll
    // position. One that a newer page has taken over is fetched back.
    if (element.parentElement !== this.content) this.content.replaceChildren(element);
    this.comeToFront();
  }

  /**
   * Enough by itself when a page is to return without a reload: the view is not told and its state
   * stays as it is.
   */
  comeToFront() {
    this.toggleAttribute('active', true);
    this.inert = false;
  }

  deactivate() {
    if (this.view.getState) this._state = this.view.getState();
    this.toggleAttribute('active', false);
    this.inert = true;
  }

  /** Called once the page is in the document. */
  enter() {
    this.classList.add(...(this.view.customClassList ?? []));
    void this.slide('show');
    this.view.connected?.();
  }

  /** Resolves when the page has slid out and left the document. */
  async leave() {
    // Marks the page as sliding out, which is how the stack's isUncovering finds it after it has
    // left the list of pages.
    this.toggleAttribute('removed', true);
    this.inert = true;
    await this.slide('hide');
    this.remove();
    // Without its element here, the view shows in a newer page already.
    if (this.content.firstChild) this.view.disconnected?.();
  }

  goBack() {
    this.view.closeCallback?.();
    this.requestClose({ all: false });
  }

  private onClick(event: Event) {
    const target = event.target as Element;
    const button = target.closest('button');
    // Buttons that the view puts into the header lie deeper, in the slot, so they are not mistaken
    // for back or close.
    if (button?.parentElement === this.header) {
      if (button.matches('.page-back')) this.goBack();
      else this.closeAll();
    } else if (this.view.shouldHideOnEmptySpaceClick && (target === this || target === this.content)) {
      this.requestClose({ all: false });
    }
  }

  /**
   * Only this page's view gets its closeCallback; the pages below are popped without theirs.
   */
  private closeAll() {
    closeAllWithPages();
    this.view.closeCallback?.();
    this.requestClose({ all: true });
  }

  private requestClose(detail: PageClose) {
    this.dispatchEvent(new CustomEvent('close', { bubbles: true, detail }));
  }

  /** A hidden page gets no frames, so a time-out stands behind the end of the slide. */
  private async slide(direction: 'show' | 'hide') {
    const still = prefersReducedMotion();
    const keyframes = (this.view.animateDirection ?? FROM_THE_RIGHT)[direction];
    const animation = this.animate(keyframes, {
      ...SLIDE,
      duration: still ? 0 : SLIDE.duration,
      fill: 'backwards',
    });
    // With motion this fires after 250 + 50 = 300 ms, so the animation normally ends first.
    const latest = new Promise(resolve => setTimeout(resolve, still ? 0 : SLIDE.duration + 50));
    // A cancelled animation rejects its promise. That is swallowed so that leave still goes on to
    // remove the page.
    await Promise.race([animation.finished.catch(() => {}), latest]);
  }
}

// Has to run before the first call of frame, or createElement would return an element without this
// class's methods.
defineElement('nrv-viewmanagerpage', ViewManagerPage);
