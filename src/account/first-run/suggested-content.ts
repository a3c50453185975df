/*
 * Shows the suggestions to a newcomer and hands a single pick to whoever opened the page. setState
 * stores the callback and starts loading; the loaded items are kept in the same order as their
 * buttons, so a click is traced back to its item by position. A pick or a failed load clears the
 * callback and closes the page.
 */
import type { SuggestedItem } from '../../../contracts/game-server/content';
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { log } from '../../core/log';
import { createElement, html, setMarkup } from '../../core/markup';
import { closeAllPages } from '../../core/ui/pages/close-all-pages';
import type { PageView } from '../../core/ui/pages/page-view';
import { partsOf } from '../../core/ui/parts';
import { showPrivacyPolicy, showTermsOfUse } from '../start/web-pages';
import { suggestionsFor } from './early-suggestions';
import { ContentItem, suggestedContentPage, waitingItems } from './suggested-content.template';

export interface SuggestedPick {
  type: SuggestedItem['content']['type'];
  id: SuggestedItem['content']['id'];
  extra?: SuggestedItem['extra'];
}

interface State {
  /** Called once: with the pick, or with null when there is nothing to pick from. */
  callback?(pick: SuggestedPick | null): unknown;
  /** Hears of everything that can be picked. */
  onOffer?(item: SuggestedPick): void;
  data?: SuggestedItem[];
}

/** The page of the first run on which a new reader picks a story, a creator or a stream. */
export class SuggestedContent implements PageView<State> {
  private static instance: SuggestedContent | undefined;

  /**
   * Created at first use and then kept, so the element, its listener and the last loaded items
   * outlive each showing of the page.
   */
  static get sharedInstance() {
    SuggestedContent.instance ??= new SuggestedContent();
    return SuggestedContent.instance;
  }

  readonly usesCustomHeader = true;
  readonly hideCloseButton = true;
  readonly customClassList = ['no-back'];
  readonly animateDirection = {
    show: [{ opacity: 0 }, { opacity: 1 }],
    hide: [{ opacity: 1 }, { opacity: 0 }],
  };
  private readonly el = createElement(suggestedContentPage());
  private readonly part = partsOf(this.el);
  private readonly info = { data: [] as SuggestedItem[] };
  private callback: State['callback'];

  /**
   * One listener on the root serves all buttons, so the list's markup can be replaced without
   * attaching anything anew.
   */
  private constructor() {
    this.el.addEventListener('click', ({ target }) => this.onClick(target as Element));
  }

  getElement() {
    return this.el;
  }

  getState() {
    return this.info;
  }

  /** Without a callback the page only returns to the top. */
  setState({ callback, onOffer }: State) {
    if (!callback) return;
    this.callback = callback;
    // A failed request and an empty list both end here. The callback is taken from the argument
    // because clear() has emptied the field by the time it is called with null, which lets the
    // first run go on without a pick.
    this.load(onOffer).catch(error => {
      log.warn('[FTUE] There are no suggestions.', error);
      this.clear();
      closeAllPages(this.el);
      callback(null);
    });
  }

  onDeviceBack() {
    return undefined;
  }

  private async load(onOffer: State['onOffer']) {
    const texts = app.clientConfig.getObjectForKey(CLIENT_CONFIG.FtueUI);
    const list = this.part('suggested-list');
    this.part('suggested-title').textContent = texts?.ftueHeaderText ?? '';
    this.part('suggested-text').textContent = texts?.ftueSubHeaderText ?? '';
    // The waiting shapes lack the class that onClick looks for, so a tap on them picks nothing.
    setMarkup(list, waitingItems());
    const items = await suggestionsFor(app.user.userData.id);
    // Thrown so that an empty list takes the same way out as a failed request.
    if (!items.length) throw new Error('The list is empty.');
    // Stored before the buttons are drawn, so that every button on show already has its item at
    // the same index.
    this.info.data = items;
    for (const { content } of items) onOffer?.(content);
    setMarkup(list, html`${items.map(item => ContentItem(item, Boolean(texts?.ftueShowCreator)))}`);
    app.Managers.analytics.logEvent('suggested_content_load');
  }

  private onClick(target: Element) {
    const view = target.closest('.suggested-item');
    // Taps may land on a picture or text inside the button, so the enclosing item is looked up
    // first.
    if (view) this.onItemClick([...this.part('suggested-list').children].indexOf(view));
    else if (target.closest('[data-page="terms"]')) showTermsOfUse();
    else if (target.closest('[data-page="privacy"]')) showPrivacyPolicy();
  }

  private onItemClick(index: number) {
    const { callback } = this;
    const item = this.info.data[index];
    // After a pick the callback is gone, so a second tap while the page fades out does nothing.
    if (!callback || !item) return;
    const { type, id } = item.content;
    callback({ type, id, extra: item.extra });
    this.clear();
    closeAllPages(this.el);
    // Compared by identity, not by id: ids of different content types may coincide. With four
    // items and a tap on the third, index is 2, slot_number 3, and the other three are reported.
    const others = this.info.data.filter(other => other !== item).map(({ content }) => content);
    app.Managers.analytics.logEvent('suggested_content_selected', {
      id: item.id,
      slot_number: index + 1,
      content_type: type,
      content_id: id,
      other_item_ids: JSON.stringify(others.map(other => other.id)),
      other_item_types: JSON.stringify(others.map(other => other.type)),
    });
  }

  private clear() {
    this.callback = undefined;
  }
}
