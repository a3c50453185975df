import { app } from '../../app/registry';
import { POPUP_ACTIONS_TYPES } from '../../config/enumerations';
import { WINDOW_OPEN_FEATURES } from '../../config/environments';
import type { PopupMenuItem } from '../../config/texts';
import { createElement, html, type TrustedMarkup } from '../../core/markup';
import { takeBackButton } from '../../core/ui/back-button';
import { type IconName, icon } from '../../core/ui/icons';
import type { PageView } from '../../core/ui/pages/page-view';
import { Toast } from '../../core/ui/toast';
import { whileLocked } from '../../core/ui/while-locked';
import { getContactUsUrl } from '../../core/web/get-contact-us-url';
import { platform } from '../../platform/platform';
import { SOCIAL_ICONS } from '../icons';
import { tellFailure } from '../notices';
import { ViewManagerPopupMenuTextPopup } from './copyright-notice';
import { menuRow } from './menu-row';
import '../../core/ui/dialogs/modal.css';
import './popup-menu.css';

const TOAST_MS = 10_000;
const BELOW = { transform: 'translateY(100%)' };
const IN_PLACE = { transform: 'none' };

/** Not every device has an emoji typeface, so the emoji of the app's own rows are drawn. */
const DRAWN_EMOJI: Record<string, TrustedMarkup> = {
  '🚩': SOCIAL_ICONS.flag,
  '🛠️': SOCIAL_ICONS.wrench,
  '🚫': SOCIAL_ICONS.block,
  '💔': SOCIAL_ICONS.brokenHeart,
};

function rowIcon({ icon: name, emojiIcon, svgIcon }: PopupMenuItem) {
  if (name) return icon(name as IconName);
  if (emojiIcon) return DRAWN_EMOJI[emojiIcon] ?? emojiIcon;
  return svgIcon && html`<img src="${svgIcon}" alt="">`;
}

/** A bottom sheet on the page stack: rows that act or open a nested list in place, and the copyright policy. */
export abstract class ViewManagerPopupMenu implements PageView {
  readonly usesCustomHeader = true;
  readonly shouldHideOnEmptySpaceClick = true;
  readonly customClassList = ['no-back', 'popup-menu-page'];
  readonly animateDirection = { show: [BELOW, IN_PLACE], hide: [IN_PLACE, BELOW] };

  /** The class of the sheet while a nested list shows. */
  protected nestedClass = 'fullscreen';
  private readonly el: HTMLElement;
  private readonly rows: HTMLElement;
  private readonly notice = new ViewManagerPopupMenuTextPopup(reason =>
    this.run(() => this.performReporting(reason)),
  );
  /** The lists above the current one. */
  private readonly path: (readonly PopupMenuItem[])[] = [];
  private items: readonly PopupMenuItem[] = [];
  private leaveBackButton = () => {};

  constructor(title: string) {
    this.el = createElement(html`
      <div class="popup-menu" tabindex="-1">
        <header class="popup-menu__header">
          <button type="button" class="icon-button popup-menu__back" aria-label="Back">${icon('back')}</button>
          <h2>${title}</h2>
        </header>
        <div class="popup-menu__body"><div class="menu-rows"></div></div>
        <button type="button" class="button button--secondary popup-menu__cancel">Cancel</button>
      </div>`);
    this.rows = this.el.querySelector('.menu-rows')!;
    this.rows.after(this.notice.el);
    for (const button of this.el.querySelectorAll('.popup-menu__back, .popup-menu__cancel')) {
      button.addEventListener('click', () => this.onBackButtonClick());
    }
  }

  /** Without a reason the reader only wants to see the thing no more. Throws when the report wasn't taken. */
  protected abstract performReporting(reason?: string): Promise<void>;
  protected shutDownMultiplayer?(): Promise<void>;
  protected performRepairStream?(): Promise<void>;

  getElement() {
    return this.el;
  }

  disconnected() {
    this.leaveBackButton();
  }

  get currentItems() {
    return this.items;
  }

  set currentItems(items: readonly PopupMenuItem[]) {
    this.items = items;
    this.rows.replaceChildren(
      ...items.map(item => {
        const row = createElement(
          menuRow(item.action?.name, item.title, rowIcon(item), item.items && 'forward'),
        );
        row.addEventListener('click', () => this.onActionItemClick(item));
        return row;
      }),
    );
    const isNested = this.path.length > 0;
    this.el.classList.toggle(this.nestedClass, isNested);
    this.el.focus({ preventScroll: true });
    // The page stack would close the whole menu.
    this.leaveBackButton();
    if (!isNested) return;
    this.leaveBackButton = takeBackButton(() => this.onBackButtonClick());
  }

  /** Tells the outcome and closes the menu. */
  protected finish(title: string, body: string) {
    void Toast.show({ title, body, timeout: TOAST_MS, dismissible: true });
    this.close();
  }

  /** Pops this menu's page, and no other one when the reader has closed the menu meanwhile. */
  protected close() {
    this.el.dispatchEvent(new CustomEvent('close', { bubbles: true }));
  }

  private onBackButtonClick() {
    if (this.rows.matches('.removed')) return this.showCopyrightPolicy(false);
    const above = this.path.pop();
    if (above) this.currentItems = above;
    else this.close();
  }

  private onActionItemClick({ action, items = [] }: PopupMenuItem) {
    switch (action?.name) {
      case POPUP_ACTIONS_TYPES.Blacklist:
        return this.run(() => this.performReporting());
      case POPUP_ACTIONS_TYPES.Report:
        return this.run(() => this.performReporting(action.params?.reason));
      case POPUP_ACTIONS_TYPES.ShutDown:
        return this.run(() => this.shutDownMultiplayer?.());
      case POPUP_ACTIONS_TYPES.RepairStream:
        return this.run(() => this.performRepairStream?.());
      case POPUP_ACTIONS_TYPES.ContactUs:
        return this.run(() => this.displayContactUsForm());
      case POPUP_ACTIONS_TYPES.ShowCopyrightPolicy:
        return this.showCopyrightPolicy(true);
      default:
        this.path.push(this.items);
        this.currentItems = items;
    }
  }

  /** One action at a time; after a failure the menu stays. */
  private run(action: () => Promise<void> | undefined) {
    whileLocked(this.el, async () => action()).catch(tellFailure);
  }

  private showCopyrightPolicy(isShown: boolean) {
    this.notice.el.classList.toggle('removed', !isShown);
    this.rows.classList.toggle('removed', isShown);
    this.el.focus({ preventScroll: true });
  }

  private async displayContactUsForm() {
    platform.openInApp(await getContactUsUrl(app.Managers.statsigManager), '_blank', WINDOW_OPEN_FEATURES);
  }
}
