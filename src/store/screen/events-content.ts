import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { El } from '../../core/elements';
import { emptyState } from '../../core/ui/load-states';

/** The tab of the competitive events; it says that none is planned. */
export class EventsContent {
  readonly el = El('div', 'events-content');

  update(_options?: { eventId?: string | number }) {
    const text = app.clientConfig.getValue(CLIENT_CONFIG.CompetitiveEventsConfig, 'eventsScreen')?.text
      .emptyList;
    this.el.replaceChildren(emptyState({ drawing: 'gift', text }));
  }

  clear() {
    this.el.replaceChildren();
  }
}
