/*
 * Serves the app's carousels and keeps the list of players who want to hear when a promoted event
 * begins. Registrations are stored under the promotion's identifier and read back in two ways: for
 * one promotion by the notification route, and for an event by registeredFor, which gathers the
 * players of the promotions that match it. Registration and notification both go through
 * promotedEvent, so they agree on whether the event has begun. The event screens are also narrowed
 * to the reader, by what they have read and whom they follow.
 */
import type { ContentApi, Creative, EventScreen, RewardScreen } from '../../contracts/game-server/content';
import type { ScheduledEvent } from '../../contracts/game-server/events';
import { catalogue, revisionsOf } from '../catalogue';
import { checked, id, text } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';
import { checkOverride } from './developer';
import { callerOf, gameDataOf, playerOf } from './players';
import { followsOf } from './preferences';

export const eventScreensOf = table<EventScreen>('event-screens');
export const rewardScreensOf = table<RewardScreen>('reward-screens');
/** By the place in the app that shows them. */
export const creativesOf = table<Creative>('creatives');
/** The players who want to hear of a promoted event's start, by the promotion's identifier. */
const registrationsOf = table<string[]>('event-registrations');

/** A promotion's `data.start_time` says when its event begins. */
function promotedEvent(state: State, identifier: string) {
  // The search goes by the screen's own identifier field, not by the table's key; if two screens
  // shared an identifier, the first one found would answer.
  const screen = eventScreensOf(state)
    .find()
    .find(own => own.identifier === identifier);
  if (!screen) throw new Refusal(404, { message: 'No such promotion' });
  const start = String(screen.data.start_time ?? '');
  const players = registrationsOf(state).get(identifier) ?? [];
  // A start time that cannot be parsed gives NaN, and NaN <= now is false, so such a promotion
  // counts as not started and still takes registrations.
  return { data: screen.data, start, players, hasStarted: Date.parse(start) <= state.now() };
}

/** Who has asked, on a promotion of this event or of its host's streams of that episode, to hear when it begins. */
export const registeredFor = (
  state: State,
  { eventId, creatorId, episodeId }: Pick<ScheduledEvent, 'eventId' | 'creatorId' | 'episodeId'>,
) =>
  eventScreensOf(state)
    .find()
    .filter(
      ({ data }) =>
        Number(data.event_id) === eventId ||
        (Number(data.follow_creator) === creatorId && data.episode === episodeId),
    )
    .flatMap(({ identifier }) => registrationsOf(state).get(identifier) ?? []);

/** The carousels' screens. */
export const promotions = {
  '/getEventScreens': call => {
    const { account, player } = callerOf(call);
    const { playerId } = player;
    const { playerHistory, lastSeen } = gameDataOf(call.state).get(playerId) ?? {};
    const episodeId = playerHistory?.last_story;
    // A book that the reader has begun is no news.
    const isBegun = ({ type, data }: EventScreen) => type === 'episode' && lastSeen?.[String(data.episode)];
    // Only an explicit 0 hides a screen; one without the field is shown. The sort order survives
    // the filters and decides which author is the fallback below.
    const screens = eventScreensOf(call.state)
      .find({}, { orderBy: 'sort_order' })
      .filter(screen => screen.active !== 0 && !isBegun(screen));
    const read = catalogue(call.state).find(book =>
      revisionsOf(book).some(({ entry }) => entry.id === episodeId),
    );
    // Of the other authors, a reader meets the one whom they have just read, unless they follow them.
    const authors = screens.filter(
      ({ type, data }) => type === 'creator' && data.follow_creator !== account.authorId,
    );
    // If the screens promote authors 4, 7 and 9 and the last episode belongs to a book by 7, the
    // choice is 7; if it belongs to an author who is not promoted, the choice is 4.
    const author = authors.find(({ data }) => data.follow_creator === read?.record.author.id) ?? authors[0];
    const isFollowed = followsOf(call.state).has(`${playerId} ${author?.data.follow_creator}`);
    // At most one creator screen remains. If the chosen author is already followed, none does,
    // since no other author takes the place.
    return screens.filter(screen => screen.type !== 'creator' || (screen === author && !isFollowed));
  },
  '/registerForEventNotification': checked({ identifier: id }, call => {
    const { playerId } = playerOf(call);
    const { identifier } = call.body;
    const { players, hasStarted } = promotedEvent(call.state, identifier);
    // The start is checked before the list, so a registered player who asks again after the start
    // hears 'started'.
    if (hasStarted) return { status: 'started' as const };
    if (players.includes(playerId)) return { status: 'registered' as const };
    registrationsOf(call.state).set(identifier, [...players, playerId]);
    return { status: 'success' as const };
  }),
  '/getEventNotification': checked({ event: id, adminoverride: text().default('') }, call => {
    checkOverride(call.body.adminoverride);
    const { data, start, players, hasStarted } = promotedEvent(call.state, call.body.event);
    return {
      event_identifier: call.body.event,
      host_user_id: 0,
      host_creator_id: Number(data.follow_creator ?? 0),
      host_email: '',
      story_uid: String(data.story ?? ''),
      episode_uid: String(data.episode ?? ''),
      time_before: start,
      start_time: start,
      time_after: start,
      status: Number(hasStarted),
      notification_list: players,
    };
  }),
  '/getCreativeTemplate': checked({ location: id }, call => {
    playerOf(call);
    return creativesOf(call.state).get(call.body.location) ?? {};
  }),
  '/getRewardScreens': call => {
    playerOf(call);
    return rewardScreensOf(call.state).find();
  },
} satisfies Handlers<ContentApi>;
