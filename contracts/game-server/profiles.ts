import type { FriendshipStatus } from './friends';

/** A player's profile as another player sees it. */
export interface PlayerProfile {
  /** Absent for a creator without a player account. */
  playerId?: string;
  creatorId?: number | null;
  norvanId?: string;
  username: string;
  pronouns?: string;
  experience?: number;
  avatarUrl: string;
  /** Followers. */
  subscriptioncount: number;
  patronCount: number;
  decisionCount?: number;
  /** Episodes read to their end. */
  storyCount?: number;
  blocked: boolean;
  friendshipStatus: FriendshipStatus;
  /** Present when the viewing player moderates the group chat. */
  viewerRole?: 'admin' | 'moderator';
  hasGroupChatBlock?: 0 | 1;
  hasStreamsBlock?: 0 | 1;
  hasCommentsBlock?: 0 | 1;
  lastPlayerId?: string;
}

export interface CreatorInfo {
  authorFullName: string;
  authorAvatarUrl?: string;
  avatarUrl?: string;
  /** Followers. */
  subscriptionCount: number;
  publishedCount: number;
}

/** One row of a profile's followers, followed creators or patrons. */
export interface FollowListEntry {
  /** Empty for a creator without a player account. */
  player_id: string;
  /** Empty for an account that is no creator. */
  creator_id: number | '';
  username: string;
  avatar_url: string;
  is_creator: boolean;
  /** The viewing player follows this creator. */
  following: boolean;
}

export interface PatronListEntry extends FollowListEntry {
  anonymous: boolean;
  is_primary: boolean;
  rank: number;
  created_at: string;
}

/** The player's own built avatar. */
export interface StoredAvatar {
  name: string;
  main: boolean | 0 | 1;
  style: string;
  properties: Record<string, unknown>;
}

/** A posed avatar. Places and sizes in a meme are fractions of the picture. */
export type MemeAvatar = {
  type: 'avatar_player' | 'avatar_other';
  /** Its centre line. */
  x: number;
  /** Its top. */
  y: number;
  /** Its whole height. */
  scale: number;
  flipX: boolean;
  expression: string;
  props?: Record<string, unknown>;
  /** In radians, about its top. */
  angle?: number;
};

export type MemeCaption = {
  type: 'text';
  /** The centre line of its lines. */
  y: number;
  left?: number;
  right?: number;
  content: string;
  color: string;
  /** In sixteenths of the picture's width. */
  fontSize?: number;
  fontWeight?: number;
  maxLength?: number;
  /** These three in units of 16 pixels. */
  shadowOffsetX?: number;
  shadowOffsetY?: number;
  shadowBlur?: number;
  shadowColor?: string;
};

/** A meme's template, and the record of a saved meme. */
export interface MemeRecord {
  id: string;
  backgroundImage: string;
  /** Empty without an overlay. */
  foregroundImage: string;
  objects: (MemeAvatar | MemeCaption)[];
  /** A picture's name; in a saved meme the picture itself, as a data URL. */
  previewImage: string;
}

export interface SavedMeme {
  uid: string;
  url: string;
  data: MemeRecord;
}

export interface ProfileQuery {
  profilePlayerId: string | null;
  creatorId: number | null;
  norvanId: string | null;
  adminKey?: string | null;
  /** The group-chat channel from which the profile was opened. */
  chatChannelId?: string;
}

type ProfileOwner = { creatorId: number | null; profilePlayerId: string | null };
type Ban = { profilePlayerId: string; value: boolean; adminKey?: string | null };
type Message = { message?: string };
type BlockedPlayer = { blockedPlayerId: string | null; blockedCreatorId: number | null; location: string };
type ReportedMessage = { message: string; reportedUser?: string };

export interface ProfilesApi {
  '/updateAvatarConfig': {
    request: { avatar: Record<string, unknown>; initializing: boolean };
    answer: unknown;
  };
  /** Takes a data URL. */
  '/updateDefaultProfileImageData': { request: { picData: string }; answer: { avatarUrl: string } };
  '/updateCustomProfileImageUrl': { request: { profilePicUrl: string }; answer: unknown };
  '/updateCustomProfileImageInfo': {
    request: { imagePath: string; imageType: string };
    answer: { profilePicUrl: string };
  };
  '/getUserAvatarV2': { request: { style: string }; answer: { avatars: StoredAvatar[] } };
  '/updateUserAvatarV2': { request: StoredAvatar; answer: unknown };
  '/getPlayerProfile': { request: ProfileQuery; answer: PlayerProfile };
  '/getPlayerInfo': {
    request: { profilePlayerId: string };
    answer: { player_id: string; username: string; avatar_url: string };
  };
  '/getCreatorInfo': { request: { creatorId: number }; answer: CreatorInfo };
  '/getAuthorUserData': { request: { authorId: number }; answer: { playerId: string; avatarUrl: string } };
  '/getFollowersListForProfile': {
    request: ProfileOwner;
    answer: { followersList: FollowListEntry[]; followingCount: number };
  };
  '/getFollowingListForProfile': { request: ProfileOwner; answer: { profileFollowing: FollowListEntry[] } };
  '/getPatronsListForProfile': {
    request: ProfileOwner & { adminKey?: string | null };
    answer: { patronsList: PatronListEntry[]; allowRanks: boolean };
  };
  '/autoFollowCreators': { request: undefined; answer: { creatorIds: number[] } };
  '/getSubscriptionsForUser': { request: undefined; answer: { creatorSubscriptions: number[] } };
  /** 200 done, 201 already so, 202 and 203 done without a push registration. */
  '/subscribeToCreator': { request: { creatorId: number }; answer: unknown };
  '/unsubscribeFromCreator': { request: { creatorId: number }; answer: unknown };
  '/addUserMeme': { request: { memeData: MemeRecord }; answer: string };
  '/getUserMemes': { request: undefined; answer: { memes: SavedMeme[] } };
  '/deleteMeme': { request: { memeUid: string }; answer: string };
  '/reportStoryComment': {
    request: ReportedMessage & { commentId: number };
    answer: { softDelete?: boolean };
  };
  '/reportStoryReply': { request: ReportedMessage & { replyId: number }; answer: { softDelete?: boolean } };
  '/reportUser': {
    request: {
      reportedPlayerId: string | null;
      reportedCreatorId: number | null;
      location: string;
      data: Record<string, unknown>;
    };
    answer: Message;
  };
  '/blockUser': { request: BlockedPlayer & { data: Record<string, unknown> }; answer: Message };
  '/unblockUser': { request: BlockedPlayer; answer: Message };
  '/toggleGlobalGroupChatBan': { request: Ban; answer: unknown };
  '/toggleGlobalStreamsBan': { request: Ban; answer: unknown };
  '/toggleGlobalCommentsBan': { request: Ban; answer: unknown };
}
