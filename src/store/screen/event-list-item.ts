/*
 * Draws one event as a card that logs a tap and passes the event to the callback of its owner.
 */
import type { EngineEvent } from '../../../contracts/engine/accounts';
import { app } from '../../app/registry';
import { El } from '../../core/elements';
import { setMarkup } from '../../core/markup';
import { setBackgroundImageURL } from '../../core/pictures/images';
import { eventListItem } from './rewards.template';

/** The wide picture card of a running event. */
export class EventListItem {
  readonly el = El('article', 'event-list-item');

  update(event: EngineEvent, onSelect: (event: EngineEvent) => void) {
    setMarkup(this.el, eventListItem(event));
    setBackgroundImageURL(this.el, event.imageUrl);
    // Assigned as a property, so another `update` replaces the former handler. With added
    // listeners a reused row would log and open its old events too.
    this.el.onclick = tap => {
      tap.stopPropagation();
      app.Managers.analytics.logEvent('rewards_select', { module_name: event.title });
      onSelect(event);
    };
  }
}
