import type { EventScreen } from '../../../contracts/game-server/content';
import { log } from '../../core/log';
import type { Scope } from '../../core/scope';
import type { EventPromosModal } from '../dialogs/event-promos-modal';
import type { PromotionList } from './promotion-list';
import type { PromotionsPartners } from './promotions-partners';

declare module '../../app/registry' {
  interface App {
    promotions: Promotions;
  }
}

export interface PromotionsOptions {
  /** The screen's visit: after its end nothing opens. */
  scope?: Scope;
  /** Asks the server itself when the start has loaded no list. */
  loadsList?: boolean;
}

/** What the app knows of the promotions. The list's rules and the carousel load when a screen offers them. */
export class Promotions {
  /** The server's last answer. */
  events: EventScreen[] | undefined;
  list: PromotionList | undefined;
  modal: EventPromosModal | undefined;
  /** The start's request. */
  loading: Promise<void> | undefined;

  constructor(readonly partners: PromotionsPartners) {}

  load() {
    this.loading = this.partners.server.getEventScreens().then(events => this.setEvents(events));
    return this.loading;
  }

  setEvents(events: EventScreen[]) {
    this.events = events;
    this.list?.setEvents(events);
  }

  getEventData() {
    return this.list?.eventList ?? this.events ?? [];
  }

  isClosed() {
    return this.modal?.isClosed() ?? true;
  }

  closeCarousel(force = false) {
    this.modal?.closeCarousel(force);
  }

  openEventPromosModal(canShowError = true, dailyCheck = false, options: PromotionsOptions = {}) {
    return import('./offer-promotions')
      .then(code => code.offerPromotions(this, canShowError, dailyCheck, options))
      .catch(error => log.warn('[PROMOTIONS] The carousel did not open.', error));
  }
}
