/*
 * Loads the events together with those the user attends, sorts them into featured, upcoming and
 * past, and builds a row for each. One `Scope` stands for one load: rows are tied to it, and its
 * end marks a late answer as no longer wanted. `update` does nothing while a load is current, so
 * `clear` has to come before the next one. The rows are kept to find an event by id, for scrolling
 * to it and for refreshing it when its stream starts.
 */
import type { EventPromotion } from '../../../contracts/game-server/configuration';
import type { CompetitiveEvents } from '../../../contracts/game-server/events';
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { WINDOW_OPEN_FEATURES } from '../../config/environments';
import { El } from '../../core/elements';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import { Scope } from '../../core/scope';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { emptyState, failureState, loadingShapes } from '../../core/ui/load-states';
import { platform } from '../../platform/platform';
import { fetchAttending, type ListedEvent } from '../listed-event';
import { NO_LONGER_SCHEDULED, revealEvent } from '../reveal-event';
import { CompetitiveEventItem } from './competitive-event-item';
import { picture, type Winners, winnersList, winnersOf } from './event-parts';
import { eventsConfig } from './events-config';
import './events-content.css';

const logSelection = (name: string) => app.Managers.analytics.logEvent('events_select', { name });
const heading = (text: string) => El('h2', 'events-heading', text);

/**
 * Sorting works on the arrays that `filter` makes and leaves the argument in its order. A pinned
 * event that is over counts as past, not as featured.
 */
function toLists(events: ListedEvent[]) {
  const byStart = (one: ListedEvent, other: ListedEvent) =>
    Date.parse(one.startTime) - Date.parse(other.startTime);
  // The higher status comes first, then the earlier start: a live event of 18:00 stands before an
  // upcoming one of 12:00.
  const coming = events
    .filter(({ status }) => status !== 2)
    .sort((one, other) => other.status - one.status || byStart(one, other));
  return {
    featured: coming.filter(({ pinned }) => pinned === 1),
    upcoming: coming.filter(({ pinned }) => pinned !== 1),
    past: events.filter(({ status }) => status === 2).sort((one, other) => byStart(other, one)),
  };
}

function latestWinners(past: ListedEvent[], records: Winners) {
  // `past` must be sorted with the newest first, as `toLists` does, for this to find the latest
  // pinned event.
  const event = past.find(({ pinned, winningPlayers }) => pinned === 1 && winningPlayers);
  const winners = event
    ? winnersOf(event, records, 'buildLatestWinners error: no user data for player id')
    : [];
  if (!event || winners.length === 0) return '';
  const { title, heading } = eventsConfig('eventsScreen').latestWinners;
  // The title is put in by a function, because `replace` would read signs such as `$&` in a plain
  // string as a pattern.
  const line = heading.replace('_count_', String(winners.length)).replace('_event_', () => event.eventTitle);
  const list = winnersList(winners);
  list.onclick = ({ target }) => {
    const playerId = (target as Element).closest('button')?.dataset.id;
    if (playerId) logSelection(`leaderboard_${playerId}`);
  };
  return El('section', 'events-winners', [El('h2', {}, title), El('p', {}, line), list]);
}

/** The Rewards screen's tab of competitions. It loads once for each opening of the screen. */
export class EventsContent {
  readonly el = El('div', 'events-content');
  private eventsList: CompetitiveEventItem[] = [];
  /** From the start of a load until the tab is cleared, or the load fails. */
  private loaded: Scope | undefined;

  async update(options?: { eventId?: string | number }) {
    if (this.loaded) return;
    const scope = new Scope();
    // Set before the first wait, so that a second call in the meantime returns at once.
    this.loaded = scope;
    this.el.replaceChildren(loadingShapes('cards', 3));
    try {
      const [reply, attending] = await Promise.all([
        app.Managers.serverGateway.getCompetitiveEvents(),
        fetchAttending(),
      ]);
      // The tab may have been cleared, and even opened again, while this load was under way.
      // Drawing then would mix two loads.
      if (scope.isEnded) return;
      this.draw(scope, reply, attending);
      // Rows are compared by strict equality with a number, and the id may come as a string.
      if (options?.eventId) this.setScrollerPosition(Number(options.eventId));
    } catch (error) {
      log.warn('[Events] The events could not be loaded.', error);
      if (scope.isEnded) return;
      // Also resets `loaded`, without which the retry would return at once. It empties the
      // element, so the failure is added after it.
      this.clear();
      this.el.append(failureState(() => this.update(options)));
    }
  }

  /**
   * Ends the scope before the rows are dropped, so that work tied to it stops with them.
   */
  clear() {
    this.loaded?.end();
    this.loaded = undefined;
    this.eventsList = [];
    this.el.replaceChildren();
  }

  /**
   * Rows that are live or past already are left alone.
   */
  markStreamStarts(eventIds: number[]) {
    for (const row of this.eventsList)
      if (row.eventData.status === 0 && eventIds.includes(row.eventData.eventId))
        void row.updateForStreamStart();
  }

  private setScrollerPosition(eventId: number) {
    const row = this.eventsList.find(({ eventData }) => eventData.eventId === eventId);
    if (!row) return showNotice(NO_LONGER_SCHEDULED);
    // `loaded` is set here because a row was found, and rows go when the scope does.
    revealEvent(this.loaded!, this.el.parentElement!, row.el.offsetTop, row.el);
  }

  private draw(scope: Scope, { events, rulesTypes, allWinners }: CompetitiveEvents, attending: number[]) {
    const { text } = eventsConfig('eventsScreen');
    // Each event is copied once with the user's attendance; from here on that copy is the record
    // which row and flyout share.
    const lists = toLists(
      events.map(event => ({ ...event, isAttending: attending.includes(event.eventId) })),
    );
    // One map for all rows: winners that one row fetches later are known to the others.
    const winnersPlayerData = new Map(allWinners.map(winner => [winner.originalPlayerId, winner]));
    const promotion = app.clientConfig.getValue(CLIENT_CONFIG.CompetitiveEventsPromotion, 'promotion');
    this.el.replaceChildren(
      promotion ? this.banner(promotion) : '',
      latestWinners(lists.past, winnersPlayerData),
    );
    // The loop below skips empty lists, heading included, so the empty state brings its own
    // heading. Past events may still follow it.
    if (lists.featured.length + lists.upcoming.length === 0)
      this.el.append(heading(text.upcomingList), emptyState({ drawing: 'gift', text: text.emptyList }));
    for (const name of ['featured', 'upcoming', 'past'] as const) {
      const rows = lists[name].map(
        event => new CompetitiveEventItem(scope, event, { rulesTypes, winnersPlayerData }),
      );
      if (rows.length > 0) this.el.append(heading(text[`${name}List`]), ...rows.map(({ el }) => el));
      this.eventsList.push(...rows);
    }
  }

  private banner({ image, linkType, url, channelId, eventId }: EventPromotion) {
    const banner = createElement(
      html`<button type="button" class="events-promotion" aria-label="More about the events">${picture(image)}</button>`,
    );
    // A link acts only when its type and its target are both there; the selection is logged for
    // any type.
    banner.onclick = () => {
      if (linkType === 'web' && url) platform.openInBrowser(url, '_blank', WINDOW_OPEN_FEATURES);
      if (linkType === 'chat' && channelId) void app.getInstance().showGroupChatScreen({ channelId });
      if (linkType === 'event' && eventId) this.setScrollerPosition(Number(eventId));
      if (linkType) logSelection(`promo_${image}`);
    };
    return banner;
  }
}
