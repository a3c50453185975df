/*
 * Makes the server requests behind app.friends and turns most of their rows into SocialUser
 * values. Actions on one player go through act, which logs the analytics event once the server has
 * agreed. The number of incoming requests is shared state: listIncomingRequests writes it to
 * app.friends and raises an event, at which a listener here updates the badges. A second listener
 * reads the requests again after a change on a profile, so the count follows.
 */
import type { FriendRow, FriendsApi } from '../../../contracts/game-server/friends';
import type { BookId } from '../../../contracts/story-content';
import type { SocialUser } from '../../account/social-user';
import { app } from '../../app/registry';
import { log } from '../../core/log';
import { raise } from '../../core/raise';
import { FRIENDS_CHANGED_EVENT, REQUEST_COUNT_EVENT } from './friend-events';

/**
 * Picks the paths whose request carries a friendPlayerId; the others become never and drop out of
 * the union, so act can't be given a path that takes something else.
 */
type ActionPath = {
  [Path in keyof FriendsApi]: FriendsApi[Path]['request'] extends { friendPlayerId: string } ? Path : never;
}[keyof FriendsApi];

const FIRST_PAGE = { page: 0, pageSize: 25 };

/**
 * Read at each call, so the module can load before the gateway is set.
 */
const server = () => app.Managers.serverGateway;
const searchTextOf = (query: string) => ({ searchText: query.trim().toLowerCase() });

/**
 * Rows spell the id in two ways; playerId goes first, and a row with neither gets an empty id.
 */
const toSocialUser = (row: FriendRow): SocialUser => ({
  id: row.playerId || row.player_id || '',
  pic: row.avatar_url,
  name: row.username,
  experience: row.experience,
  lastActivity: row.lastActivity,
});

async function listNamed(path: '/listFriends' | '/listLobbyFriends'): Promise<SocialUser[]> {
  const { friends } = await server().post(path);
  return friends.filter(({ username }) => username).map(toSocialUser);
}

/**
 * role names the analytics field for the other player; a rejection logs requestor_id instead of
 * friend_id. When the post fails, nothing is logged and the error goes to the caller.
 */
async function act(path: ActionPath, id: string, event: string, role = 'friend_id'): Promise<void> {
  await server().post(path, { friendPlayerId: id });
  app.Managers.analytics.logEvent(event, { player_id: app.user.id, [role]: id });
}

/** The requests of `app.friends`. Each throws when the server refuses it. */
export const friendOperations = {
  listFriends: () => listNamed('/listFriends'),
  listLobbyFriends: () => listNamed('/listLobbyFriends'),
  listFriendPlayerIds: async (): Promise<string[]> =>
    (await server().post('/listFriendPlayerIds'))?.friends ?? [],

  async listIncomingRequests(): Promise<SocialUser[]> {
    const requests = (await server().post('/listIncomingRequests')).map(toSocialUser);
    // The count must be set before the event, because listeners read it from app.friends.
    app.friends.friendRequestCount = requests.length;
    raise(REQUEST_COUNT_EVENT);
    return requests;
  },
  listOutgoingRequests: async (): Promise<SocialUser[]> =>
    (await server().post('/listOutgoingRequests')).map(toSocialUser),
  /** Null when there is no answer. */
  listSuggestedFriends: async (): Promise<SocialUser[] | null> =>
    (await server().listSuggestedFriends())?.suggestedFriends?.map(toSocialUser) ?? null,

  createOutgoingRequest: (id: string) => act('/createFriendRequest', id, 'friend_invite_sent'),
  cancelOutgoingRequest: (id: string) => act('/cancelFriendRequest', id, 'friend_invite_cancelled'),
  async acceptIncomingRequest(id: string): Promise<void> {
    await act('/acceptRequest', id, 'friend_request_accepted');
    void app.notificationPrompt.tryOpen('friend_accepted', { location: 'friend_accepted', ftue: false });
  },
  rejectIncomingRequest: (id: string) => act('/rejectRequest', id, 'friend_invite_rejected', 'requestor_id'),
  removeFriend: (id: string) => act('/removeFriend', id, 'friend_removed'),
  /** Makes friends at once, without a request. */
  addFriend: (id: string) => act('/addFriend', id, 'friend_added'),

  async search(query: string, signal?: AbortSignal): Promise<SocialUser[] | null> {
    const answer = await server().post(
      '/searchUsername',
      { ...searchTextOf(query), ...FIRST_PAGE },
      { signal },
    );
    return answer.results?.map(toSocialUser) ?? null;
  },
  searchCreatorName: (query: string, signal?: AbortSignal) =>
    server().post('/searchCreatorName', { ...searchTextOf(query), ...FIRST_PAGE }, { signal }),
  /** `count` asks for the number of all matches too. */
  searchUsername: (query: string, limit: number, offset: number, count: boolean, signal?: AbortSignal) =>
    server().post(
      '/searchUsernameV2',
      { ...searchTextOf(query), page: offset, pageSize: limit, count },
      { signal },
    ),

  /** The books that a player has read, the latest first. */
  async getUserStoriesReadV2(otherPlayerId: string): Promise<BookId[]> {
    const { storyLookup } = server();
    // The episode mapping has to be ready as well, or the look-ups below could miss books.
    const [times] = await Promise.all([
      server().post('/getUserReadDataV2', { otherPlayerId }),
      storyLookup.whenRead(),
    ]);
    // Sorted by time, latest first, then mapped to books; unknown episodes vanish. With times
    // a=10, b=30, c=20, where a and c belong to book X and b to Y, this gives Y, X, X, and the Set
    // keeps Y, X.
    const books = Object.entries(times)
      .sort(([, one], [, other]) => other - one)
      .flatMap(([episodeId]) => storyLookup.episodeStoryMapping.get(episodeId.toLowerCase()) ?? []);
    return [...new Set(books)];
  },
};

// Every Friends button shows how many requests wait. Nobody knows a count before this module is loaded.
globalThis.window?.addEventListener(REQUEST_COUNT_EVENT, () => {
  const count = app.friends.friendRequestCount;
  for (const button of document.querySelectorAll<HTMLElement>('.social_button')) {
    if (count > 0) button.dataset.badge = String(count);
    else delete button.dataset.badge;
  }
});

// An answer or a block on a profile ends a request, and the own profile may lie beneath that page.
globalThis.window?.addEventListener(FRIENDS_CHANGED_EVENT, () => {
  // With no request known there is none that the change could have ended, so the server isn't
  // asked.
  if (!app.friends.friendRequestCount) return;
  friendOperations
    .listIncomingRequests()
    .catch(error => log.warn('[FRIENDS] No count of friend requests.', error));
});
