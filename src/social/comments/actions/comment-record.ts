import type { EpisodeNumber } from '../../../../contracts/story-content';
import { app } from '../../../app/registry';
import { sameId } from '../../../core/data/same-id';
import { withoutGaps } from '../../../core/text/without-gaps';
import { BLOCKED_WRITER, isBlockedLocally } from '../../people/blocked-players';

type Flag = boolean | 0 | 1;

/** A comment or reply in any of the spellings of the comment API and the message center. */
export interface CommentRecord {
  id?: number;
  replyId?: number;
  parentReplyId?: number | null;
  player_id?: string;
  playerId?: string;
  userId?: string;
  story_id?: EpisodeNumber;
  storyId?: EpisodeNumber;
  branch?: string;
  username: string;
  avatar_url?: string;
  message: string;
  timestamp?: number | string;
  score?: number;
  likes?: number;
  replies?: number;
  replyCount?: number;
  /** The reader has starred it when either of these two is set. */
  favorite?: Flag;
  liked?: Flag;
  deleted?: Flag;
  blocked?: Flag;
  creator?: Flag;
  follower?: Flag;
}

export const DELETED_COMMENT = 'This comment was deleted';

export const writerOf = (record: CommentRecord) => record.player_id ?? record.playerId ?? record.userId ?? '';

export const isOwn = (record: CommentRecord) => sameId(writerOf(record), app.user.id);

/** A `parentReplyId` of null is a reply to the comment itself. */
export const isReply = (record: CommentRecord) =>
  record.replyId !== undefined || record.parentReplyId !== undefined;

export const idOf = (record: CommentRecord) => (record.replyId ?? record.id) as number;

/** Two records of one text: comments and replies are numbered apart. */
export const isSameText = (one: CommentRecord, other: CommentRecord) =>
  isReply(one) === isReply(other) && idOf(one) === idOf(other);

export const replyCountOf = (record: CommentRecord) => record.replies || record.replyCount || 0;

/** By the server's word or since the app started. */
export const isBlocked = (record: CommentRecord) =>
  Boolean(record.blocked) || isBlockedLocally(writerOf(record));

/** What a row shows of a record. The record keeps its real text, for a report or an unblock. */
export function appearanceOf(record: CommentRecord, freshPicture: (address: string | undefined) => string) {
  const isMasked = isBlockedLocally(writerOf(record));
  const { username, message, avatar_url } = isMasked ? BLOCKED_WRITER : record;
  const picture = (isOwn(record) && app.user.profilePicUrl) || freshPicture(avatar_url);
  return {
    username,
    text: record.deleted ? DELETED_COMMENT : withoutGaps(message),
    picture: picture || BLOCKED_WRITER.avatar_url,
    isMasked,
    isDimmed: isMasked || Boolean(record.deleted || record.blocked),
  };
}
