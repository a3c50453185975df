import type { EventScreen } from '../../../contracts/game-server/content';
import { CLIENT_CONFIG } from '../../config/client-config';
import { STORAGE_SETTINGS } from '../../story/follow-prompt/saved-prompt';
import { checkedToday } from '../checked-today';
import type { PromotionsPartners } from './promotions-partners';

type History = Record<string, { seen: boolean; loaded: number }>;

const HISTORY = 'eventsHistory';
const LAST_CHECK = 'eventsdate';
const HISTORY_MS = 15 * 24 * 3_600_000;

/** Which promotions this reader gets, in which order, and whether they have had them today. */
export class PromotionList {
  eventList: EventScreen[] | null = null;
  /** The selection for the first run, which may be empty. */
  ftueEventList: EventScreen[] | null = null;

  constructor(private readonly partners: Pick<PromotionsPartners, 'configuration' | 'store' | 'user'>) {}

  /** What the carousel shows. A creator whom the reader was offered to follow after a story comes last. */
  get creatives() {
    const dismissals = this.partners.store.readJSON<Record<number, number>>(
      STORAGE_SETTINGS.DISMISSED_CREATORS,
    );
    const wasAsked = ({ data }: EventScreen) => Number(Boolean(dismissals?.[Number(data.follow_creator)]));
    const creatives = this.ftueEventList ?? this.eventList ?? [];
    return creatives.toSorted((one, other) => wasAsked(one) - wasAsked(other));
  }

  get isFtue() {
    return Boolean(this.ftueEventList?.length);
  }

  find(identifier: string) {
    return this.eventList?.findLast(event => event.identifier === identifier);
  }

  setEvents(events: EventScreen[]) {
    const { user, configuration, store } = this.partners;
    const history = new Map(Object.entries(store.readJSON<History>(HISTORY) ?? {}));
    const kept = events.filter(({ type }) => type !== (user.email ? 'email' : 'email-exists'));
    const unseen = new Set(kept.filter(({ identifier }) => !history.has(identifier)));
    const prefersNew = configuration.getValue(CLIENT_CONFIG.Events, 'prioritizeNewEvents') === 1;
    const rank = (event: EventScreen) => (prefersNew && !unseen.has(event) ? 1000 : 1);
    this.eventList = kept.sort((one, other) => rank(one) - rank(other) || one.sort_order - other.sort_order);
    this.ftueEventList = user.isFirstAppSession ? kept.filter(({ ftue }) => ftue) : null;

    const now = Date.now();
    for (const { identifier } of kept) history.set(identifier, { seen: false, loaded: now });
    const recent = [...history].filter(([, { loaded }]) => loaded >= now - HISTORY_MS);
    store.setJSON(HISTORY, Object.fromEntries(recent));
    // A new promotion may show on a day that has had its carousel.
    if (unseen.size > 0) store.delete(LAST_CHECK);
  }

  /** Whether the last check fell on today's day and month; the check itself counts as today's showing. */
  shownToday() {
    return checkedToday(this.partners.store, LAST_CHECK);
  }

  cleanup() {
    if (!this.ftueEventList) return;
    this.ftueEventList = null;
    this.shownToday();
  }
}
