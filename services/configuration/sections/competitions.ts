/*
 * Supplies the texts, icons and links for scheduled events, both regular ones and competitions.
 * The caller passes in the website and a function for picture addresses, so nothing here knows the
 * server's own address. The keys regular and competitive are the story types that the sample
 * schedule gives its events. Words between underscores, such as _count_, leave here unfilled.
 */
import type { ClientConfiguration } from '../../../contracts/game-server/configuration';

/**
 * Limits the result to two sections, so the compiler refuses a misspelt or additional key here
 * before the spread in the client configuration could carry it along.
 */
type Sections = Pick<ClientConfiguration, 'competitive_events_config' | 'competitive_events_promotion'>;

/** The events in which wrong answers eliminate players. */
export const competitions = (
  picture: (name: string, type?: string) => string,
  website: string,
): Sections => ({
  competitive_events_config: {
    eventsScreen: {
      text: {
        featuredList: 'Featured events',
        upcomingList: 'Upcoming events',
        pastList: 'Past events',
        emptyList: 'Nothing is planned right now. New events appear here first.',
        waitingForHost: 'Waiting for the host…',
      },
      latestWinners: { title: 'Latest winners', heading: '_count_ made it through _event_' },
      type: {
        regular: { label: 'live event', icon: picture('together') },
        competitive: { label: 'competition', icon: picture('trophy') },
      },
    },
    buttons: {
      0: { text: 'Attend', flyout: 'Attend this event', class: 'upcoming-event' },
      1: { text: 'Join live', class: 'live-event' },
      2: { text: 'See results', class: 'past-event' },
      3: { text: 'Attending', class: 'attending-event' },
      4: { text: 'Start', flyout: 'Start my event', class: 'own-event' },
      invite: { text: 'Invite friends' },
    },
    flyout: {
      pastEventText: 'This event is over.',
      pastEventWinnersHeading: 'Winners',
      pastWinnersEmptyText: 'Nobody made it to the end this time.',
      challengeStartedText: 'The challenge has started!',
      waitingForHostText: 'Waiting for the host to start…',
    },
  },
  competitive_events_promotion: {
    promotion: { image: picture('season', 'jpg'), linkType: 'web', url: `${website}/competitions` },
  },
});
