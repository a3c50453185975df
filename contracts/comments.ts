import type { BookId, EpisodeId, EpisodeNumber } from './story-content';

/** Characters of a comment or a reply. */
export const COMMENT_MAX_LENGTH = 475;

type Flag = boolean | 0 | 1;

export type CommentOrder = 'hot' | 'new';

export interface StoryComment {
  id: number;
  player_id: string;
  username: string;
  avatar_url: string;
  message: string;
  /** Milliseconds since the epoch, or an ISO date. */
  timestamp: number | string;
  /** A comment's stars. */
  score: number;
  /** Either field may carry the number of replies; `replies` is read first. */
  replies?: number;
  replyCount?: number;
  deleted?: Flag;
  /** The viewer has blocked the writer, and the server has masked the row. */
  blocked?: Flag;
  creator?: Flag;
  /** The writer follows the viewer. */
  follower?: Flag;
  /** The viewer has starred the row. Pages of comments say so in their `stars`. */
  liked?: Flag;
  branch: string;
}

export interface StoryCommentReply extends StoryComment {
  /** Null for a reply to the comment itself. Only replies have this field. */
  parentReplyId: number | null;
  /** A reply's stars. */
  likes: number;
}

export interface CommentBoardEntry {
  branch: string;
  commentCount: number;
  /** The player has answered this choice, which unlocks its thread. */
  hasUserRead: 0 | 1;
  hasUserCommented: 0 | 1;
}

/** 1: one branch; 2: the whole episode; 3: all branches but "intro". */
export type CountOption = 1 | 2 | 3;

export interface CountRule {
  branch: string | null;
  /** Replies count, too. */
  replies: boolean;
  option: CountOption;
}

/** Names an episode whose number the app doesn't know yet. */
export interface CatalogueCount extends CountRule {
  bookId: BookId;
  episodeId: EpisodeId;
  chapter: number;
  revision: number;
  title: string;
  authorData: { id?: number | string; fullname?: string; username?: string };
}

export interface EpisodeCommentCount {
  episodeId: EpisodeId;
  storyId: EpisodeNumber;
  comments: number;
}

/** A refused post; the reader sees `message` when `showMessage` is set. */
export interface PostRefusal {
  message?: string;
  showMessage?: boolean;
}

/** The branch "intro" is the episode's own thread, every other one the thread of a choice. */
interface Thread {
  story_id: EpisodeNumber;
  branch: string;
}

interface Page {
  /** From 0. */
  page: number;
  pageSize: number;
  sort: CommentOrder;
}

export interface Post extends Thread {
  message: string;
  score: 0;
  username: string;
  avatar_url: string;
  /** When the post was first tried; a repeat carries the same time. */
  timestamp: number;
}

/** The comments, under /v4 of the game server. The player is `player_id` and `server_id` unless noted. */
export interface CommentsApi {
  '/getStoryMessages': {
    request: Thread & Page;
    answer: { messages: StoryComment[]; messageCount: number; stars: { message_id: number }[] };
  };
  '/getStoryReplies': {
    request: Thread & Page & { parent_id: number };
    answer: { replies: StoryCommentReply[]; messageCount: number };
  };
  '/postStoryMessage': { request: Post; answer: unknown };
  '/postStoryReply': { request: Post & { parent_id: number }; answer: unknown };
  '/postReplyToReply': { request: Post & { parent_id: number; parent_reply_id: number }; answer: unknown };
  '/starStoryMessage': { request: Partial<Thread> & { message_id: number }; answer: unknown };
  '/removeMessageStar': { request: { message_id: number }; answer: unknown };
  '/starStoryReply': { request: { reply_id: number }; answer: unknown };
  '/removeReplyStar': { request: { reply_id: number }; answer: unknown };
  '/getStoryMessagesCount': {
    request: (CountRule & { storyId: EpisodeNumber }) | CatalogueCount;
    answer: { storyId: EpisodeNumber; messageCount: number };
  };
  '/getCommentBoardData': {
    request: { story_id: EpisodeNumber };
    answer: { commentBoardData: CommentBoardEntry[] };
  };

  // From here on the player is `playerId` and `serverId`.
  '/deleteStoryMessage': { request: { messageId: number }; answer: unknown };
  '/deleteStoryReply': { request: { messageId: number }; answer: unknown };
  '/getAllCommentCountsForStory': {
    request: { storyUuid: BookId; build?: string | number };
    answer: EpisodeCommentCount[];
  };
  '/updateReadData': { request: { readData: unknown }; answer: unknown };
}
