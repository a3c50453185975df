/*
 * Keeps what players choose for themselves: hashtags, the switch for NSFW content, notifications,
 * favorite stories and followed creators. Settings lie in one record per player, read through
 * preferencesOf and rewritten by prefer; favorites and follows are one row per pair in tables of
 * their own. Handlers find the player through playerOf or callerOf, so the choices belong to the
 * account's main player once it has one. A new follow also files an activity for the creator's
 * player, and an unfollow withdraws it.
 */
import { z } from 'zod';
import type { ContentApi } from '../../contracts/game-server/content';
import type { ProfilesApi } from '../../contracts/game-server/profiles';
import { fileActivity, withdrawActivity } from '../messages/activity';
import { checked, count, flag, id, text } from '../plumbing/checks';
import { type Call, type Handlers, Reply } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';
import { sampleLibrary } from '../sample-library';
import { callerOf, playerIdOfAuthor, playerOf } from './players';

interface Preferences {
  hashtags: string[];
  /**
   * Absent until the player sets it, so a reader has to tell "never asked" from false.
   */
  showNsfwContent?: boolean;
  /** Notification settings that differ from the usual. */
  notifications: Record<string, 0 | 1>;
}

/**
 * The settings are answered in this order. Each type is also the key in the stored records: under
 * a new name, a switch that a player had turned off would count as active again.
 */
const NOTIFICATIONS = [
  { type: 'general', label: 'All notifications' },
  { type: 'replies', label: 'Replies to my comments' },
  { type: 'likes', label: 'Likes' },
  { type: 'favorite_releases', label: 'New episodes of my favorites' },
  { type: 'creator_releases', label: 'New stories by creators I follow' },
  { type: 'live_events', label: 'Live events' },
  { type: 'daily_goals', label: 'Daily goals' },
] as const;

export type NotificationKind = (typeof NOTIFICATIONS)[number]['type'];

const storedPreferencesOf = table<Preferences>('preferences');

/** By "{player} {book}". */
export const favoritesOf = table<{ playerId: string; bookId: string; time: number }>('favorites', {
  indexes: [['playerId'], ['bookId']],
});

/** By "{player} {creator}"; creators go by their author ids. */
export const followsOf = table<{ playerId: string; creatorId: number; time: number }>('follows', {
  indexes: [['playerId'], ['creatorId', 'time']],
});

/**
 * Reading doesn't store the defaults. The table itself isn't exported, so that changes go through
 * prefer.
 */
export const preferencesOf = (state: State, playerId: string): Readonly<Preferences> =>
  storedPreferencesOf(state).get(playerId) ?? { hashtags: [], notifications: {} };

const ownPreferences = (call: Call) => preferencesOf(call.state, playerOf(call).playerId);

/**
 * Replaces whole fields and leaves the others as they were. Whoever changes one notification must
 * therefore hand over the full map, or the other switches are lost.
 */
function prefer(call: Call, changes: Partial<Preferences>) {
  storedPreferencesOf(call.state).set(playerOf(call).playerId, { ...ownPreferences(call), ...changes });
  return {};
}

/**
 * 201 tells the device that nothing has changed, as when a player subscribes to a creator he
 * follows already.
 */
const changed = (isChanged: boolean) => new Reply(isChanged ? 200 : 201, {});

/** False when the player follows the creator already. */
function follow(state: State, playerId: string, creatorId: number) {
  const key = `${playerId} ${creatorId}`;
  // A repeated follow keeps its first time and files no second activity.
  if (followsOf(state).has(key)) return false;
  followsOf(state).set(key, { playerId, creatorId, time: state.now() });
  // A creator may have no player to notify; the follow counts all the same.
  const creator = playerIdOfAuthor(state, creatorId);
  if (creator) fileActivity(state, creator, { type: 'follow' }, playerId);
  return true;
}

export const preferences = {
  '/getUserHashtags': call => {
    const { hashtags, showNsfwContent } = ownPreferences(call);
    return { hashtags: { hashtags: { hashtags }, showNsfwContent } };
  },
  '/updateUserHashtags': checked({ hashtags: z.array(text()).max(200) }, call => prefer(call, call.body)),
  '/updateUserNsfwSettings': checked({ showNsfwContent: flag }, call => prefer(call, call.body)),

  '/getFavoriteStories': checked({ profilePlayerId: id }, call => {
    const { ownId, player } = callerOf(call);
    const asked = call.body.profilePlayerId.toLowerCase();
    // A device knows its own player's id, but favorites lie under the main player's. With main
    // player "a", a device of "b" that asks for "b" gets the list of "a"; another player's id is
    // looked up as it is.
    const favorites = favoritesOf(call.state).find({ playerId: asked === ownId ? player.playerId : asked });
    return { stories: favorites.map(({ bookId }) => bookId) };
  }),
  '/addFavoriteStory': checked({ bookId: id }, call => {
    const { playerId } = playerOf(call);
    const { bookId } = call.body;
    const favorites = favoritesOf(call.state);
    const key = `${playerId} ${bookId}`;
    // Adding a favorite again must not change the time of the first.
    if (!favorites.has(key)) favorites.set(key, { playerId, bookId, time: call.state.now() });
    return {};
  }),
  '/removeFavoriteStory': checked({ bookId: id }, call => {
    favoritesOf(call.state).delete(`${playerOf(call).playerId} ${call.body.bookId}`);
    return {};
  }),

  '/getSubscriptionsForUser': call => {
    const follows = followsOf(call.state).find({ playerId: playerOf(call).playerId });
    return { creatorSubscriptions: follows.map(({ creatorId }) => creatorId) };
  },
  '/subscribeToCreator': checked({ creatorId: count }, call =>
    changed(follow(call.state, playerOf(call).playerId, call.body.creatorId)),
  ),
  // A newcomer's first creators are the library's authors.
  '/autoFollowCreators': call => {
    const { playerId } = playerOf(call);
    // An author with several stories in the library is followed once.
    const authors = new Set(sampleLibrary().map(({ record }) => record.author.id));
    // The filter does the following: follow returns true for new follows alone, so a second
    // request in a row answers with an empty list.
    return { creatorIds: [...authors].filter(creatorId => follow(call.state, playerId, creatorId)) };
  },
  '/unsubscribeFromCreator': checked({ creatorId: count }, call => {
    const { state, body } = call;
    const { playerId } = playerOf(call);
    const creator = playerIdOfAuthor(state, body.creatorId);
    // Takes the same arguments with which follow filed the activity, so that the two match.
    if (creator) withdrawActivity(state, creator, { type: 'follow' }, playerId);
    return changed(followsOf(state).delete(`${playerId} ${body.creatorId}`));
  }),

  '/getNotificationSettings': call => {
    const { notifications } = ownPreferences(call);
    // Only deviations are stored, so a type without an entry is active.
    return NOTIFICATIONS.map(setting => ({ ...setting, active: notifications[setting.type] ?? 1 }));
  },
  '/updateNotificationSettings': checked({ changes: z.record(text(), flag) }, call => {
    // A copy, because the stored record must not change before prefer writes it.
    const notifications = { ...ownPreferences(call).notifications };
    // Going through the known types drops any other key. With { likes: 0 } stored, the changes {
    // likes: 1, other: 0 } leave { likes: 1 }.
    for (const { type } of NOTIFICATIONS) {
      const active = call.body.changes[type];
      if (active !== undefined) notifications[type] = active ? 1 : 0;
    }
    return prefer(call, { notifications });
  }),
} satisfies Handlers<ContentApi & ProfilesApi>;
