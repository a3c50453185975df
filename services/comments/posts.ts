import type { z } from 'zod';
import { COMMENT_MAX_LENGTH, type CommentsApi } from '../../contracts/comments';
import { hasBlocked } from '../game-server/blocks';
import { callerOf, playerIdOfAuthor, playerOf } from '../game-server/players';
import { fileActivity, withdrawActivity } from '../messages/activity';
import { checked, count, text } from '../plumbing/checks';
import { MINUTE } from '../plumbing/durations';
import { type Call, type Handlers, Refusal } from '../plumbing/framework';
import { sendPush } from '../push/send-push';
import {
  commentBansOf,
  episodeNumbered,
  erase,
  messagesOf,
  messageWithId,
  refusal,
  starsOf,
  storyNumber,
  threadNamed,
} from './messages';

const TO_ACTIVITY = 'gotohash:message_center/activity';

/** Each reply makes a phone ring. */
const MOST_A_MINUTE = 20;

type Kind = 'comment' | 'reply';

const postFields = {
  story_id: storyNumber,
  branch: text(),
  message: text(100_000),
  timestamp: count.optional(),
};
type Post = z.output<z.ZodObject<typeof postFields>> & { parent_id?: number; parent_reply_id?: number };

/** The writer's name and picture, the time and the stars are the server's own, whatever the body says. */
function post(call: Call<Post>) {
  const { state, body } = call;
  const { story_id: storyId, parent_id, parent_reply_id, timestamp: sentAt } = body;
  const { device, player, account } = callerOf(call);
  const { playerId } = player;
  const repeated = sentAt !== undefined && messagesOf(state).first({ playerId, storyId, sentAt });
  if (repeated) return { id: repeated.id };
  const { record } = episodeNumbered(state, storyId).book;
  const branch = threadNamed(state, storyId, body.branch);
  if (!body.message.trim()) throw refusal(400, 'Write something first.');
  if (body.message.length > COMMENT_MAX_LENGTH)
    throw refusal(400, `A comment can have up to ${COMMENT_MAX_LENGTH} characters.`);
  const since = { playerId, time: { above: state.now() - MINUTE } };
  if (!device.isSample && messagesOf(state).count(since) >= MOST_A_MINUTE)
    throw refusal(429, `You have written ${MOST_A_MINUTE} comments within a minute. Please wait a moment.`);
  if (commentBansOf(state).has(player.playerId)) throw refusal(403, 'You have been banned from commenting.');
  if (hasBlocked(state, playerIdOfAuthor(state, record.author.id), player.playerId)) {
    throw refusal(403, 'You can’t comment on this creator’s games.');
  }

  const parent = parent_id === undefined ? undefined : messageWithId(state, parent_id, 'comment');
  const answered = parent_reply_id === undefined ? undefined : messageWithId(state, parent_reply_id, 'reply');
  if (parent && (parent.storyId !== storyId || parent.branch !== branch)) {
    throw refusal(404, 'This comment belongs to another thread.');
  }
  if (answered && answered.parentId !== parent_id)
    throw refusal(404, 'This reply belongs to another comment.');
  for (const message of [parent, answered]) if (message) message.replies++;

  const id = state.nextId('message');
  messagesOf(state).set(id, {
    id,
    bookId: record.id,
    storyId,
    branch,
    parentId: parent_id ?? null,
    parentReplyId: parent_reply_id ?? null,
    playerId,
    message: body.message.trim(),
    time: state.now(),
    sentAt,
    stars: 0,
    replies: 0,
    deleted: false,
    unreadBy: account.authorId === record.author.id ? null : record.author.id,
  });
  const addressee = (answered ?? parent)?.playerId;
  if (addressee && fileActivity(state, addressee, { type: 'reply', id }, player.playerId)) {
    const title = `${player.name || 'A reader'} replied to you`;
    sendPush(state, addressee, 'replies', { title, body: body.message.trim(), action: TO_ACTIVITY });
  }
  return { id };
}

function setStar(call: Call, kind: Kind, messageId: number, isStarred: boolean) {
  const { state } = call;
  const { playerId, name } = playerOf(call);
  const message = messageWithId(state, messageId, kind);
  const key = `${playerId} ${messageId}`;
  if (starsOf(state).has(key) === isStarred) return {};
  if (isStarred) starsOf(state).set(key, { playerId, messageId, time: state.now() });
  else starsOf(state).delete(key);
  message.stars += isStarred ? 1 : -1;
  const like = { type: 'like', id: messageId } as const;
  if (!isStarred) withdrawActivity(state, message.playerId, like, playerId);
  else if (fileActivity(state, message.playerId, like, playerId)) {
    const title = `${name || 'A reader'} liked your ${kind}`;
    const push = { title, body: message.message, action: TO_ACTIVITY };
    sendPush(state, message.playerId, 'likes', push, `like ${messageId} by ${playerId}`);
  }
  return {};
}

const deleteOwn = (kind: Kind) =>
  checked({ messageId: count }, call => {
    const { playerId } = playerOf(call);
    const message = messageWithId(call.state, call.body.messageId, kind);
    if (message.playerId !== playerId)
      throw new Refusal(403, { message: 'Only its writer deletes a comment' });
    erase(message);
    return {};
  });

const starComment = (isStarred: boolean) =>
  checked({ message_id: count }, call => setStar(call, 'comment', call.body.message_id, isStarred));

const starReply = (isStarred: boolean) =>
  checked({ reply_id: count }, call => setStar(call, 'reply', call.body.reply_id, isStarred));

export const commentPosts = {
  '/postStoryMessage': checked(postFields, post),
  '/postStoryReply': checked({ ...postFields, parent_id: count }, post),
  '/postReplyToReply': checked({ ...postFields, parent_id: count, parent_reply_id: count }, post),
  '/starStoryMessage': starComment(true),
  '/removeMessageStar': starComment(false),
  '/starStoryReply': starReply(true),
  '/removeReplyStar': starReply(false),
  '/deleteStoryMessage': deleteOwn('comment'),
  '/deleteStoryReply': deleteOwn('reply'),
  // What a player has read is known from their decisions.
  '/updateReadData': call => {
    playerOf(call);
    return {};
  },
} satisfies Handlers<CommentsApi>;
