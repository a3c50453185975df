/*
 * Reads the texts and pictures of the events from the remote configuration and lays them over a
 * built-in set. Callers ask for a section each time they draw, so nothing is kept here between
 * calls.
 */
import type { ClientConfiguration } from '../../../contracts/game-server/configuration';
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { isRecord } from '../../core/data/is-record';
import { startUpperCase } from '../../core/text/text-case';

export type EventsConfig = ClientConfiguration['competitive_events_config'];

/**
 * Serves as the fallback and also as the shape that `fill` walks through. The keys 0 to 4 under
 * `buttons` are the values that `buttonState` returns, so the two must change together.
 */
const BUILT_IN: EventsConfig = {
  eventsScreen: {
    text: {
      featuredList: 'Featured',
      upcomingList: 'Upcoming',
      pastList: 'Past',
      emptyList: 'No events are planned right now.',
      waitingForHost: 'Waiting for the host',
    },
    latestWinners: { title: 'Latest winners', heading: '_count_ won _event_' },
    type: { regular: { label: 'event', icon: '' }, competitive: { label: 'competition', icon: '' } },
  },
  buttons: {
    0: { text: 'Attend', class: 'upcoming-event' },
    1: { text: 'Join', class: 'live-event' },
    2: { text: 'Results' },
    3: { text: 'Attending', class: 'attending-event' },
    4: { text: 'Start', class: 'own-event' },
    invite: { text: 'Invite' },
  },
  flyout: {
    pastEventText: 'This event has ended.',
    pastEventWinnersHeading: 'Winners',
    pastWinnersEmptyText: 'There were no winners.',
    challengeStartedText: 'The event has started!',
    waitingForHostText: 'Waiting for the host',
  },
};

/** One missing text must not take the whole tab away. */
function fill<Texts>(given: unknown, builtIn: Texts): Texts {
  // At a single text the given value wins unless it is null or undefined; an empty string counts
  // as given.
  if (!isRecord(builtIn)) return (given ?? builtIn) as Texts;
  // A value that isn't a record where a group of texts belongs is dropped, and the whole group
  // comes from the built-in set.
  const texts = isRecord(given) ? given : {};
  const filled = Object.entries(builtIn).map(([name, text]) => [name, fill(texts[name], text)]);
  // Remote entries that the built-in set doesn't know survive. For button 1, a given `{ text: 'Go'
  // }` becomes `{ text: 'Go', class: 'live-event' }`.
  return { ...texts, ...Object.fromEntries(filled) };
}

/** A section of the remote configuration; built-in texts fill what it lacks. */
export const eventsConfig = <Section extends keyof EventsConfig>(section: Section) =>
  fill(app.clientConfig.getValue(CLIENT_CONFIG.CompetitiveEventsConfig, section), BUILT_IN[section]);

export function typeConfig(storyType: keyof EventsConfig['eventsScreen']['type']) {
  // A story type that has no entry is labelled as a competition.
  const { label, icon } =
    eventsConfig('eventsScreen').type[storyType] ?? BUILT_IN.eventsScreen.type.competitive;
  return { label: startUpperCase(label), icon };
}
