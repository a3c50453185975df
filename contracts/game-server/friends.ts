import type { EpisodeId, EpisodeNumber } from '../story-content';

/** What an activity's sentence is made of. */
export type ActivityDetails = {
  book?: string;
  chapter?: number;
  storyId?: EpisodeId | EpisodeNumber;
  /** A reply to a comment. */
  reply?: boolean;
  hostName?: string | null;
  /** A meme's template. */
  template?: string;
};

/** Something that a player did, as their friends may see it. */
export interface ActivityRecord {
  /** "story", "multiplayer", "avatar" or "meme". */
  category?: string;
  action?: string;
  date?: string | number;
  /** Wins over `data`. */
  detail?: ActivityDetails;
  data?: ActivityDetails;
}

/** A player in a list of friends, requests, suggestions or search results. It has one of the two ids. */
export interface FriendRow {
  playerId?: string;
  player_id?: string;
  username: string;
  avatar_url: string;
  experience: number;
  /** In the list of friends only. */
  lastActivity?: ActivityRecord;
}

export type FriendshipStatus = 'notFriends' | 'waitingForThem' | 'waitingOnYou' | 'friends' | 'self';

type List<Answer> = { request: undefined; answer: Answer };
type Action = { request: { friendPlayerId: string }; answer: unknown };
type Search = { searchText: string; page: number; pageSize: number };

export interface FriendsApi {
  '/listFriends': List<{ friends: FriendRow[] }>;
  '/listLobbyFriends': List<{ friends: FriendRow[] }>;
  '/listFriendPlayerIds': List<{ friends?: string[] }>;
  '/listIncomingRequests': List<FriendRow[]>;
  '/listOutgoingRequests': List<FriendRow[]>;
  '/listSuggestedFriendsV2': List<{ suggestedFriends?: FriendRow[] }>;
  '/createFriendRequest': Action;
  '/cancelFriendRequest': Action;
  '/acceptRequest': Action;
  '/rejectRequest': Action;
  '/removeFriend': Action;
  /** Makes friends at once, for an invite link. */
  '/addFriend': Action;
  '/searchUsername': { request: Search; answer: { results?: FriendRow[] } };
  '/searchCreatorName': { request: Search; answer: { results: { creatorId: number; username: string }[] } };
  /** Here `page` is the number of rows to skip. The results are player ids. */
  '/searchUsernameV2': {
    request: Search & { count: boolean };
    answer: { results: string[]; totalCount?: number };
  };
  /** When the player last read each episode. */
  '/getUserReadDataV2': { request: { otherPlayerId: string }; answer: Record<EpisodeId, number> };
  '/addUserActivity': {
    request: { category: string; action: string; activityData: ActivityDetails };
    answer: unknown;
  };
}
