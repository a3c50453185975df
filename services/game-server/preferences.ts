import type { ContentApi } from '../../contracts/game-server/content';
import type { ProfilesApi } from '../../contracts/game-server/profiles';
import { type Call, type Handlers, Reply } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import { callerOf, playerOf } from './players';

interface Preferences {
  hashtags: string[];
  showNsfwContent?: boolean;
  favorites: string[];
  /** Creators by their author ids. */
  follows: number[];
  /** Notification settings that differ from the usual. */
  notifications: Record<string, 0 | 1>;
}

const NOTIFICATIONS = [
  { type: 'replies', label: 'Replies to my comments' },
  { type: 'likes', label: 'Likes' },
  { type: 'favorite_releases', label: 'New episodes of my favorites' },
  { type: 'creator_releases', label: 'New stories by creators I follow' },
  { type: 'live_events', label: 'Live events' },
  { type: 'daily_goals', label: 'Daily goals' },
];

export function preferencesOf(state: State, playerId: string): Preferences {
  const all = state.collection<Preferences>('preferences');
  const own = all.get(playerId) ?? { hashtags: [], favorites: [], follows: [], notifications: {} };
  all.set(playerId, own);
  return own;
}

const ownPreferences = (call: Call<unknown>) => preferencesOf(call.state, playerOf(call).playerId);

const add = <Item>(list: Item[], item: Item) => {
  if (list.includes(item)) return false;
  list.push(item);
  return true;
};

const remove = <Item>(list: Item[], item: Item) => {
  const place = list.indexOf(item);
  if (place >= 0) list.splice(place, 1);
  return place >= 0;
};

const changed = (isChanged: boolean) => new Reply(isChanged ? 200 : 201, {});

export const preferences: Handlers<ContentApi & ProfilesApi> = {
  '/getUserHashtags': call => {
    const { hashtags, showNsfwContent } = ownPreferences(call);
    return { hashtags: { hashtags: { hashtags }, showNsfwContent } };
  },
  '/updateUserHashtags': call => {
    ownPreferences(call).hashtags = call.body.hashtags.map(String);
    return {};
  },
  '/updateUserNsfwSettings': call => {
    ownPreferences(call).showNsfwContent = Boolean(call.body.showNsfwContent);
    return {};
  },

  '/getFavoriteStories': call => {
    const { ownId, player } = callerOf(call);
    const asked = call.body.profilePlayerId.toLowerCase();
    return { stories: preferencesOf(call.state, asked === ownId ? player.playerId : asked).favorites };
  },
  '/addFavoriteStory': call => {
    add(ownPreferences(call).favorites, call.body.bookId);
    return {};
  },
  '/removeFavoriteStory': call => {
    remove(ownPreferences(call).favorites, call.body.bookId);
    return {};
  },

  '/getSubscriptionsForUser': call => ({ creatorSubscriptions: ownPreferences(call).follows }),
  '/subscribeToCreator': call => changed(add(ownPreferences(call).follows, Number(call.body.creatorId))),
  '/unsubscribeFromCreator': call =>
    changed(remove(ownPreferences(call).follows, Number(call.body.creatorId))),

  '/getNotificationSettings': call => {
    const { notifications } = ownPreferences(call);
    return NOTIFICATIONS.map(setting => ({ ...setting, active: notifications[setting.type] ?? 1 }));
  },
  '/updateNotificationSettings': call => {
    const { notifications } = ownPreferences(call);
    for (const { type } of NOTIFICATIONS) {
      const active = call.body.changes[type];
      if (active !== undefined) notifications[type] = active ? 1 : 0;
    }
    return {};
  },
};
