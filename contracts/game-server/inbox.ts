/*
 * Types the routes of a player's message center and of a creator's comment inbox. `GameServerApi`
 * extends `InboxApi`, so a route key here must not clash with a differently typed one in the other
 * APIs. Message center items form a union told apart by `type`; the ids they carry feed the
 * requests that open a reply chain or dismiss an item. Creator comments have their own unread
 * lists and mark-as-read requests.
 */
import type { BookId, EpisodeNumber } from '../story-content';

export interface ActivityUser {
  playerId: string;
  username?: string;
  avatarUrl: string;
  isCreator?: boolean;
  creatorId?: number | null;
  following?: boolean;
  /** Of patrons: only primary ones are listed by name, and `rank` is the hearts that they gave. */
  isPrimary?: boolean;
  anonymous?: boolean;
  rank?: number;
}

/**
 * The literal passed as `Type` is what lets a check of `type` narrow an `ActivityItem` to one
 * member.
 */
interface Activity<Type extends string> {
  type: Type;
  created_at: string;
}

export interface ReplyActivity extends Activity<'reply'> {
  /**
   * A number, as '/getReplyChain' takes it, but '/removeFromMessageQueue' wants a string: 42 goes
   * there as "42".
   */
  replyId: number;
  storyId: EpisodeNumber;
  branch: string;
  userId: string;
  username: string;
  avatar_url: string;
  message: string;
  liked: boolean | 0 | 1;
  score: number;
  replyCount: number;
  deleted: 0 | 1;
}

export interface LikeActivity extends Activity<'like'> {
  /**
   * Not tied to the two ids by the types: after a check for 'reply', `replyId` may still be
   * undefined to the compiler.
   */
  messageType: 'comment' | 'reply';
  commentId?: number;
  replyId?: number;
  storyId: EpisodeNumber;
  branch: string;
  users: ActivityUser[];
  message: string;
  liked: boolean | 0 | 1;
  deleted: 0 | 1;
}

/**
 * Carries no item id, so it is dismissed by its `type` and `bookId` together.
 */
export interface ReleaseActivity extends Activity<'fav_book_release' | 'creator_subscription_book_release'> {
  bookId: BookId;
  newEpisodes?: number;
}

export interface GroupChatActivity extends Activity<'group_chat'> {
  /** 1: mentioned, with `messageId`; 2: a post in a channel, with `feedItemId`. */
  subType: 1 | 2;
  messageId?: number | string;
  feedItemId?: number | string;
  channelId: string;
  /**
   * Present on each item, though its members may be missing: read `extra.user?.name`.
   */
  extra: {
    /** `groupChatId` is the poster's `norvanId`. */
    user?: { name?: string; groupChatId?: string; avatarUrl?: string };
    channel?: { name?: string };
    message?: { text?: string };
  };
}

export interface FollowActivity extends Activity<'follow'> {
  followItemId: number;
  users: ActivityUser[];
}

export interface PatronActivity extends Activity<'patron'> {
  patronItemId: number;
  users: ActivityUser[];
}

/**
 * A new kind of activity must join this union, or `messageData` won't admit it.
 */
export type ActivityItem =
  ReplyActivity | LikeActivity | ReleaseActivity | GroupChatActivity | FollowActivity | PatronActivity;

interface Message {
  message: string;
  deleted: 0 | 1;
  createdAt: string;
  userId: string;
  avatar_url: string;
  username: string;
  likes: number;
  replyCount: number;
  /**
   * Test for truthiness: `liked === true` misses a 1.
   */
  liked: boolean | 0 | 1;
}

export interface ChainReply extends Message {
  id: number;
  commentId: number;
  /** Null for a direct reply to the comment. */
  parentReplyId: number | null;
}

/** A comment with a page of its replies, oldest first. */
export interface ReplyChain extends Message {
  commentId: number;
  storyId: EpisodeNumber;
  branch: string;
  /** True: older replies remain. */
  canContinue: boolean;
  replies: ChainReply[];
}

/** A comment on one of the creator's stories. */
export interface WriterComment {
  id: number;
  storyId: EpisodeNumber;
  branch: string;
  message: string;
  deleted: 0 | 1;
  username: string;
  userId: string;
  avatar_url: string;
  unreadCount: number;
  replies: number;
  liked: boolean | 0 | 1;
  score: number;
  lastUpdated: string;
}

export interface ActivityCounts {
  queueCount: number;
  /**
   * Needs a default before it is summed: 3 + undefined is NaN.
   */
  storyCount?: number;
  creatorSubscriptionsStoryCount: number;
  groupchatItemsCount: number;
  followerItemCount: number;
  patronItemCount: number;
}

/**
 * Not the same set as the items' `type`. A 'like' is dismissed as 'comment' or 'reply', the values
 * of its `messageType`, and releases go through '/dismissMessageCenterStory'.
 */
export type DismissedKind = 'comment' | 'reply' | 'group_chat' | 'group_chat_common' | 'follow' | 'patron';

export interface InboxApi {
  /** The player's identity is called `player_id` and `server_id` here. */
  '/getMessageCenterData': {
    request: { pageSize: number; lastReplyId: number; page: number };
    answer: { messageData: ActivityItem[]; totalLength: number; canContinue?: boolean };
  };
  '/getReplyChain': { request: { replyId: number }; answer: { replyChain: ReplyChain } };
  '/removeFromMessageQueue': { request: { replyId: string }; answer: unknown };
  '/dismissMessageCenterLike': { request: { type: DismissedKind; id: number | string }; answer: unknown };
  '/dismissMessageCenterStory': {
    request: { type: ReleaseActivity['type']; bookId: BookId };
    answer: unknown;
  };
  '/getMessageCenterQueueCount': {
    request: { id: number; lastSystemMessageId?: number };
    answer: ActivityCounts;
  };
  '/markActivityNotificationsAsSeen': { request: undefined; answer: unknown };
  '/getCreatorMCData': {
    request: { page?: number; pageSize: number };
    answer: {
      writerMCData: WriterComment[];
      totalUnreadReplies: number;
      totalUnreadComments: number;
      totalLength: number;
    };
  };
  '/getCreatorUnreadReplyIds': { request: undefined; answer: { replyIds: number[] } };
  '/markCreatorReplyRead': { request: { replyIds: number[] }; answer: unknown };
  '/getCreatorUnreadCommentIds': { request: undefined; answer: { commentIds: number[] } };
  '/markCreatorCommentRead': { request: { commentIds: number[] }; answer: unknown };
  '/markAllCreatorCommentsAndRepliesRead': {
    /**
     * Both lists are required, so a side with nothing to mark is sent as []. They have the shapes
     * that the two unread-id routes answer.
     */
    request: { commentIds: number[]; replyIds: number[] };
    answer: unknown;
  };
}
