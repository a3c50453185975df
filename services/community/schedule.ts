/*
 * Keeps a calendar of sample events ahead of the clock. A plan gives its time relative to now;
 * schedule turns it into a stored event with a host and attendees, and notes the new id under the
 * plan's title. That table of ids is the shared state from which keepAhead tells which plans are
 * due again. Filling writes the past cup and the first week, after which the rooms' schedule event
 * repeats keepAhead. For a room about to open, announce schedules a single plan with a given host.
 */
import type { EventReward } from '../../contracts/game-server/events';
import type { LibraryBook } from '../../library/compiler/load-library';
import {
  addEvent,
  attend,
  blockedTimesOf,
  deleteEvent,
  eventsOf,
  roomOfEvent,
  type StoredEvent,
  statusOf,
} from '../events/events';
import { DAY, HOUR, MINUTE } from '../plumbing/durations';
import { table } from '../plumbing/state';
import { sampleLibrary } from '../sample-library';
import type { Community, Subject } from './community';
import { authorOf, crowd, host as marlowe, type Person, regulars } from './people';

export interface Plan {
  /**
   * Also the key under which the plan's latest event is remembered, so two plans must not share a
   * title.
   */
  eventTitle: string;
  /** Its place in the library; without one, the book for competitions. */
  book?: number;
  /** From now to its start. */
  ahead: number;
  /**
   * Taken from the front of the crowd, so a number above the crowd's size just brings everybody.
   */
  attendees: number;
  /** The book's author unless given. */
  host?: Person;
  /**
   * Spread last into the new event, so it wins over the defaults such as pinned 0 and the empty
   * description.
   */
  more?: Partial<StoredEvent>;
}

const prize = (amount: number): EventReward => ({
  title: `${amount} hearts`,
  amount,
  type: 'hearts',
  shortDescription: `${amount} hearts`,
  fullDescription: 'For everybody who is still in when the lamp is lit.',
  icon: 'assets/img/ui/icon-heart.svg',
});
const description =
  'Five questions stand between you and the keeper’s keys. Listen closely: all you need is said once.';

/** The events of the two sample rooms that have one. */
export const READING_NOW: Plan = {
  eventTitle: 'All aboard: a first crossing',
  book: 0,
  ahead: -4 * MINUTE,
  attendees: 23,
};
export const ABOUT_TO_BEGIN: Plan = {
  eventTitle: 'Open trial: who keeps the light?',
  ahead: 5 * MINUTE,
  attendees: 14,
  more: { description, rewardData: prize(25) },
};

const WEEK: Plan[] = [
  {
    eventTitle: 'The author reads, and you decide',
    book: 0,
    ahead: 2 * DAY,
    attendees: 96,
    more: { pinned: 1 },
  },
  { eventTitle: 'Midnight snacks and bad decisions', book: 1, ahead: 3 * HOUR, attendees: 31, host: marlowe },
  { eventTitle: 'Lights out: a read in the dark', book: 2, ahead: DAY, attendees: 18 },
  { eventTitle: 'Tea and letters', book: 3, ahead: DAY + 2 * HOUR, attendees: 7, host: marlowe },
  {
    eventTitle: 'The Keeper’s Cup',
    ahead: 3 * DAY,
    attendees: 64,
    host: marlowe,
    more: { description, rewardData: prize(100) },
  },
  { eventTitle: 'Who ate the strawberry?', book: 4, ahead: 4 * DAY, attendees: 12 },
  { eventTitle: 'Cook along with the night market', book: 1, ahead: 6 * DAY, attendees: 0 },
];

const { priya, kofi, odette, wren, ilya } = regulars;
/**
 * The winners keep schedule from deleting this event. It isn't part of the week, so keepAhead
 * doesn't renew it either.
 */
const LAST_CUP: Plan = {
  eventTitle: 'The First Lamp Night',
  ahead: -3 * DAY,
  attendees: 71,
  host: marlowe,
  more: {
    pinned: 1,
    description,
    rewardData: prize(100),
    winningPlayers: Object.fromEntries([priya, kofi, odette, wren, ilya].map(one => [one.playerId, true])),
  },
};

/** The latest event of each plan, by its title. */
const plannedOf = table<number>('planned-events');

/**
 * Place 0 is a real book, hence the comparison with undefined instead of a test for truth. The
 * library must contain a match, including a tournament for plans without a book, because callers
 * use the result unchecked.
 */
export const bookOfPlan = ({ book }: Pick<Plan, 'book'>): LibraryBook =>
  sampleLibrary().find(({ record }, place) =>
    book === undefined ? record.tournament?.isTournament : place === book,
  )!;

/**
 * An id can outlast its event here. A missing event therefore doesn't tell whether the plan was
 * ever scheduled; keepAhead asks the table itself for that.
 */
const latestOf = ({ state }: Community, plan: Plan) =>
  eventsOf(state).get(plannedOf(state).get(plan.eventTitle) ?? 0);

function schedule(community: Community, plan: Plan, start: number, person = plan.host) {
  const { state, tools } = community;
  const before = latestOf(community, plan);
  // The plan's previous event makes way for the new one, unless it has winners to show or a room
  // still belongs to it.
  if (before && !before.winningPlayers && !roomOfEvent(tools.rooms, before))
    deleteEvent(state, before.eventId);
  const { record, episodes } = bookOfPlan(plan);
  const { playerId, authorId } = person ?? authorOf(record.id);
  const isCompetition = plan.book === undefined;
  const { eventId } = addEvent(state, {
    eventTitle: plan.eventTitle,
    description: '',
    start,
    storyId: record.id,
    episodeId: episodes[0]!.entry.id,
    storyType: isCompetition ? 'competitive' : 'regular',
    rulesName: isCompetition ? 'survival' : null,
    pinned: 0,
    hidden: 0,
    creatorId: authorId,
    playerId,
    rewardData: null,
    ...plan.more,
  });
  plannedOf(state).set(plan.eventTitle, eventId);
  for (const reader of crowd.slice(0, plan.attendees)) attend(state, eventId, reader.playerId);
}

/**
 * Rounds to the nearest hour, not upwards: three hours ahead of 14:20 is 17:20 and becomes 17:00,
 * while 14:40 leads to 18:00.
 */
const fullHour = (time: number) => Math.round(time / HOUR) * HOUR;

/** Gives a sample host the event for the room that they are about to open. */
export function announce(community: Community, plan: Plan, host: Person) {
  // The start keeps its minutes here. Rounded to the hour, a plan five minutes ahead of 14:20
  // would land at 14:00, in the past.
  community.state.transaction(() => schedule(community, plan, Date.now() + plan.ahead, host));
}

function keepAhead(community: Community) {
  const { state, tools } = community;
  const now = state.now();
  for (const plan of WEEK) {
    const event = latestOf(community, plan);
    // One that an administrator has deleted stays away.
    const isDue = event ? statusOf(state, tools.rooms, event) === 2 : !plannedOf(state).has(plan.eventTitle);
    if (isDue) schedule(community, plan, fullHour(now + plan.ahead));
  }
  const waiting = latestOf(community, ABOUT_TO_BEGIN);
  // With less than a minute left and nobody having started it, the event moves to five minutes
  // from now: at 14:04:30, a start of 14:05 becomes 14:09:30. So it stays about to begin for as
  // long as it waits.
  if (waiting && !waiting.hasStarted && waiting.start < now + MINUTE)
    waiting.start = now + ABOUT_TO_BEGIN.ahead;
  // A block that hasn't ended yet is left alone, and a missing one counts as ended. This return
  // leaves the whole function, so further upkeep belongs above it.
  if ((blockedTimesOf(state).get('sample')?.to ?? 0) > now) return;
  const from = fullHour(now + 5 * DAY);
  blockedTimesOf(state).set('sample', { from, to: from + 4 * HOUR });
}

/** A week of events that stays ahead of the clock. */
export const scheduledEvents: Subject = {
  name: 'scheduled-events',
  fill: community =>
    community.state.transaction(() => {
      schedule(community, LAST_CUP, fullHour(Date.now() + LAST_CUP.ahead));
      keepAhead(community);
    }),
  // Repeated calls do no harm, since keepAhead adds events just for plans that are due.
  live: community => void community.tools.rooms.on('schedule', () => keepAhead(community)),
};
