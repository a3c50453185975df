/*
 * Adds, changes and deletes scheduled events. Creators and administrators come in by different
 * handlers, which check their rights and find the host and any earlier event; `save` then applies
 * the same rules to both. What breaks those rules gets `success: false`, while missing rights and
 * unknown events throw a `Refusal`. Nothing is written until all the checks have passed.
 */
import { z } from 'zod';
import { type EventsApi, SCHEDULED_EVENT_TITLE_LIMIT } from '../../contracts/game-server/events';
import type { Account } from '../accounts';
import { findBook } from '../catalogue';
import { accountOfPlayer, callerOf } from '../game-server/players';
import { storyToStream } from '../live/admission';
import { checked, count, id, text } from '../plumbing/checks';
import { type Call, type Handlers, Refusal } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import { adminKey, requireAdminKey } from './administrators';
import { existingEvent } from './event-lists';
import { addEvent, blockedTimesOf, deleteEvent, eventsOf, type StoredEvent } from './events';

const mark = z.literal([0, 1]);
const reward = z.object({
  title: text(),
  amount: count,
  type: text(),
  shortDescription: text().optional(),
  fullDescription: text(2000).optional(),
  icon: text(2000).optional(),
});
/**
 * The title's limit here is only a rough one; `save` measures it against the real limit after
 * trimming.
 */
const fields = { storyId: id, episodeId: id, startTime: text(), eventTitle: text(1000) };
const adminFields = {
  ...fields,
  adminKey,
  hostPlayerId: id,
  pinned: mark,
  hidden: mark,
  description: text(2000),
  rewardData: reward.nullable(),
};
const eventId = count;

type Fields = z.output<z.ZodObject<typeof fields>>;
/**
 * What only the administrators' handlers set; creators' saves pass none of it.
 */
type Extras = Pick<StoredEvent, 'pinned' | 'hidden' | 'description' | 'rewardData'>;

/**
 * Where a new event starts. It isn't applied to a known event, so a creator's edit keeps what an
 * administrator set.
 */
const PLAIN: Extras = { pinned: 0, hidden: 0, description: '', rewardData: null };

/** "YYYY-MM-DD HH:mm:ss" is in UTC; an unchanged start comes back as it was sent. */
const readStart = (time: string) => Date.parse(time.endsWith('Z') ? time : `${time.replace(' ', 'T')}Z`);

/**
 * Both ends of a blocked time count as blocked. An unreadable start is NaN, which isn't later than
 * now, so it is refused as well.
 */
const isFree = (state: State, start: number) =>
  start > state.now() &&
  !blockedTimesOf(state)
    .find()
    .some(({ from, to }) => from <= start && start <= to);

/**
 * `before` is the event being edited and is missing for a new one. `extras` come from
 * administrators alone.
 */
function save(state: State, host: Account | undefined, body: Fields, extras?: Extras, before?: StoredEvent) {
  const { storyId, episodeId } = body;
  const eventTitle = body.eventTitle.trim();
  const start = readStart(body.startTime);
  // The episode has to belong to the named book; an unknown book or a foreign episode ends in
  // `success: false`.
  const episode = findBook(state, storyId)?.episodes.find(({ entry }) => entry.id === episodeId);
  // A missing host or one who is no creator leaves `story` falsy, and the check below then stops
  // before it reads `host.mainPlayerId`.
  const story = episode && host?.isCreator && storyToStream(state, Number(episode.storyId), host);
  const hasTitle = eventTitle.length > 0 && eventTitle.length <= SCHEDULED_EVENT_TITLE_LIMIT;
  // An unchanged start skips `isFree`, so an event can get a new title even if its time has since
  // been blocked or has passed.
  if (!story || !host.mainPlayerId || !hasTitle || !(start === before?.start || isFree(state, start)))
    return { success: false };
  const isCompetition = story.book.record.tournament?.isTournament;
  const event = {
    storyId,
    episodeId,
    eventTitle,
    start,
    creatorId: host.authorId,
    playerId: host.mainPlayerId,
    storyType: isCompetition ? ('competitive' as const) : ('regular' as const),
    rulesName: isCompetition ? 'survival' : null,
    ...extras,
  };
  // A new event whose answer was lost comes again.
  const isSame = (one: StoredEvent) =>
    !one.hasStarted && one.start === start && one.episodeId === episodeId && one.eventTitle === eventTitle;
  // A repeated request finds the event it made the first time, by host, start, episode and trimmed
  // title, and gets the same `eventId` instead of a second event.
  const known = before ?? eventsOf(state).find({ creatorId: host.authorId }).find(isSame);
  // A known event is changed in place and keeps the fields that `event` doesn't name, such as
  // `hasStarted`. For a new one `event` comes after `PLAIN`, so an administrator's values win.
  const saved = known ? Object.assign(known, event) : addEvent(state, { ...PLAIN, ...event });
  return { success: true, eventId: saved.eventId };
}

function saveAsAdmin(call: Call<z.output<z.ZodObject<typeof adminFields>>>, eventId?: number) {
  const { state, body } = call;
  // Comes first, so that without the key nobody learns whether the event or the host exists.
  requireAdminKey(callerOf(call), body.adminKey);
  const { pinned, hidden, description, rewardData } = body;
  const before = eventId === undefined ? undefined : existingEvent(state, eventId);
  // The host is the player named in the form, not the caller. On an edit `save` writes the host's
  // ids anew, so this can also hand the event to another host.
  const host = accountOfPlayer(state, body.hostPlayerId);
  return save(state, host, body, { pinned, hidden, description, rewardData }, before);
}

const forbidden = (message: string) => new Refusal(403, { message });

/** Creators schedule their own events; an administrator, anybody's. */
export const eventEditing = {
  '/addScheduledEvent': checked(fields, call => {
    const { account } = callerOf(call);
    if (!account.isCreator) throw forbidden('Only creators may schedule an event');
    return save(call.state, account, call.body);
  }),

  '/updateScheduledEvent': checked({ ...fields, eventId }, call => {
    const { account } = callerOf(call);
    // An unknown event is a 404 before ownership is looked at.
    const event = existingEvent(call.state, call.body.eventId);
    if (event.creatorId !== account.authorId) throw forbidden("That is another host's event");
    return save(call.state, account, call.body, undefined, event);
  }),

  '/addScheduledEventAsAdmin': checked(adminFields, call => saveAsAdmin(call)),
  '/updateScheduledEventAsAdmin': checked({ ...adminFields, eventId }, call =>
    saveAsAdmin(call, call.body.eventId),
  ),

  '/deleteScheduledEvent': checked({ eventId }, call => {
    const { account } = callerOf(call);
    const event = existingEvent(call.state, call.body.eventId);
    if (event.creatorId !== account.authorId && !account.adminKey)
      throw forbidden("That is another host's event");
    deleteEvent(call.state, event.eventId);
    return {};
  }),
} satisfies Handlers<EventsApi>;
