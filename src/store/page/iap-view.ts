/*
 * Turns a list of sections into the store page and reports which pack was clicked. open pushes a
 * view and returns it at once, so the caller can attach onSelect; setState then builds one block
 * for each section. Packs and other buttons with a data-id are handled by one listener on the
 * content, while module cards handle their own clicks.
 */
import { app } from '../../app/registry';
import { SCREEN_TYPE } from '../../config/enumerations';
import { El } from '../../core/elements';
import { setMarkup } from '../../core/markup';
import type { PageView } from '../../core/ui/pages/page-view';
import { viewManager } from '../../core/ui/pages/view-manager';
import type { StoreItem } from '../packs/products';
import { IAPItem } from './iap-item';
import { ItemBalancesElement } from './item-balances-element';
import { Module } from './module';
import { type StoreSection, textSection } from './store-section';
import './iap-view.css';

/**
 * The id goes into the dataset, where the click listener looks for it, and the multiplier is
 * dropped because the card has no use for it.
 */
function packCard({ id, strikeoutMultiplier: _, ...shown }: StoreItem) {
  const card = Object.assign(new IAPItem(), shown);
  card.dataset.id = id;
  return card;
}

/** Only the module's own attributes are taken: a server's section must not set any other property. */
function moduleCard(section: StoreSection) {
  // A setting that the section lacks becomes undefined, which removes the attribute.
  const settings = Module.observedAttributes.map(name => [name, section[name]]);
  return Object.assign(new Module(section.name), Object.fromEntries(settings));
}

/**
 * A section with neither a known type nor a title yields an empty element.
 */
function block(section: StoreSection) {
  const element = El('section', section.type ? `${section.type}-container` : '');
  if (section.type === 'iapItems') element.append(...(section.items ?? []).map(packCard));
  else if (section.type === 'module') element.append(moduleCard(section));
  else if (section.title) setMarkup(element, textSection(section));
  return element;
}

/** The store page: the balance in the header, the sections below. */
export class IAPView implements PageView<StoreSection[]> {
  readonly hideCloseButton = true;
  readonly hideHeaderSpacer = true;
  readonly headerClassName = 'iap';
  onSelect: ((id: string) => void) | undefined;
  private readonly balances = new ItemBalancesElement();
  private readonly content = El('div', 'iap-view');

  static open(sections: StoreSection[]) {
    const view = new IAPView();
    void viewManager.push(view, sections);
    return view;
  }

  constructor() {
    // Listening on the container survives replaceChildren. A click inside a card's shadow content
    // arrives with the card itself as target, so closest finds its id.
    this.content.addEventListener('click', ({ target }) => {
      const id = (target as Element).closest<HTMLElement>('norvan-iapitem, button')?.dataset.id;
      if (id) this.onSelect?.(id);
    });
    app.Managers.analytics.logEvent('social_contacts_button_shown', {
      player_id: app.user.id,
      screen: SCREEN_TYPE.IAP,
      icon_button: true,
    });
  }

  getElement() {
    return this.content;
  }

  getHeaderElement() {
    return this.balances;
  }

  setState(sections: StoreSection[]) {
    this.balances.hideAddIcon();
    this.content.replaceChildren(...sections.map(block));
  }
}
