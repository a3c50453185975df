import { defineElement, HostElement } from '../host-element';
import { StyleUpdater } from '../keyboard-style-updater';
import { enterOverlay, OVERLAY_LEVEL } from '../overlay';
import type { PageClose, PageView } from './page-view';
import { ViewManagerPage } from './view-manager-page';
import '../controls.css';
import './view-manager.css';

interface Showing {
  popped: () => void;
  leave: () => void;
}

/** The stack of full-screen pages over the current screen. */
export class ViewManager extends HostElement {
  private showing = new Map<ViewManagerPage, Showing>();
  private isReady = false;

  /** Shows the view as the new top page. Resolves when that page is popped. */
  push<State>(view: PageView<State> | HTMLElement, state?: State): Promise<void> {
    this.prepare();
    this.top?.deactivate();
    const page = ViewManagerPage.frame(view as PageView<never>, state);
    page.activate();
    this.append(page);
    const leave = enterOverlay({
      element: page,
      level: OVERLAY_LEVEL.page,
      dismiss: () => {
        if (page.view.onDeviceBack) return page.view.onDeviceBack();
        page.goBack();
        return true;
      },
    });
    const popped = new Promise<void>(resolve => {
      this.showing.set(page, { popped: resolve, leave });
    });
    page.enter();
    return popped;
  }

  /** Removes the top page. The one below gets back the state that it was left in, unless `skipReload` is set. */
  pop(skipReload = false) {
    const page = this.top;
    if (!page) return;
    const { popped, leave } = this.showing.get(page)!;
    this.showing.delete(page);
    void page.leave();
    const below = this.top;
    if (skipReload) below?.comeToFront();
    else {
      below?.activate();
      below?.view.connected?.();
    }
    leave();
    popped();
  }

  _popAll() {
    for (let count = this._getChildren().length; count > 0; count--) this.pop(true);
  }

  /** The pages on the stack, the bottom one first; a page that slides out is no longer on it. */
  _getChildren(): ViewManagerPage[] {
    return [...this.showing.keys()];
  }

  /** The header element, else the element of the view below the top page, or of the only page. */
  _getPreviousView(): Element | null {
    return this.previousPage?.firstView ?? null;
  }

  getPreviousViewPage(): PageView | HTMLElement | undefined {
    return this.previousPage?._view as PageView | HTMLElement | undefined;
  }

  /** Whether the view is that of the top page. */
  isInFront(view: object) {
    return this.top?._view === view;
  }

  /** Whether a page is sliding out. */
  get isUncovering() {
    return this.querySelector(':scope > [removed]') !== null;
  }

  private get top(): ViewManagerPage | undefined {
    return this._getChildren().at(-1);
  }

  private get previousPage(): ViewManagerPage | undefined {
    const pages = this._getChildren();
    return pages.at(-2) ?? pages.at(-1);
  }

  private prepare() {
    // Before everything else in the page: dialogs of the same level cover the stack.
    if (!this.isConnected) document.body.prepend(this);
    if (this.isReady) return;
    this.isReady = true;
    this.addEventListener('close', event => this.onClose(event as CustomEvent<PageClose | null>));
  }

  private onClose(event: CustomEvent<PageClose | null>) {
    const page = (event.target as Element).closest('nrv-viewmanagerpage');
    if (page && page === this.top) {
      if (event.detail?.all) this._popAll();
      else this.pop();
    }
    if (event.detail?.keyboardHeight) StyleUpdater.enableKeyboardHeight(true);
  }
}

defineElement('nrv-viewmanager', ViewManager);

export const viewManager = new ViewManager();
