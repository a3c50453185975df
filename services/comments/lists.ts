import { z } from 'zod';
import type { CommentsApi, StoryComment } from '../../contracts/comments';
import { hasBlocked } from '../game-server/blocks';
import { accountOfPlayer, type Caller, callerOf, playersOf } from '../game-server/players';
import { followsOf } from '../game-server/preferences';
import { chatRoleOf } from '../game-server/rights';
import { checked, count, text } from '../plumbing/checks';
import type { Handlers } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import {
  type Message,
  messagesOf,
  messageWithId,
  review,
  starsOf,
  storyNumber,
  threadNamed,
} from './messages';

const paging = { page: count, pageSize: z.int().min(1).max(50) };

/** A message as this viewer may see it, with the writer's present name and picture. */
export function rowOf(state: State, message: Message, viewer: Caller): StoryComment {
  if (chatRoleOf(viewer.account)) review(message);
  const { id, playerId, branch, replies, stars, time, deleted } = message;
  const viewerId = viewer.player.playerId;
  const writer = playersOf(state).get(playerId);
  const blocked = hasBlocked(state, viewerId, playerId);
  return {
    id,
    // The devices of an account share one main player, and each knows only its own id.
    player_id: playerId === viewerId ? viewer.ownId : playerId,
    username: blocked ? 'user blocked' : writer?.name || 'Reader',
    avatar_url: blocked ? '' : (writer?.avatarUrl ?? ''),
    message: blocked ? 'blocked' : message.message,
    timestamp: time,
    score: stars,
    replies,
    deleted,
    blocked,
    creator: !blocked && Boolean(accountOfPlayer(state, playerId)?.isCreator),
    follower: !blocked && followsOf(state).has(`${playerId} ${viewer.account.authorId}`),
    branch,
  };
}

export const hasStarred = (state: State, viewer: Caller, { id }: Message) =>
  starsOf(state).has(`${viewer.player.playerId} ${id}`);

export const commentLists = {
  '/getStoryMessages': checked(
    { story_id: storyNumber, branch: text(), sort: z.enum(['hot', 'new']), ...paging },
    call => {
      const { state } = call;
      const { story_id: storyId, branch, sort, page, pageSize } = call.body;
      const viewer = callerOf(call);
      const thread = { storyId, branch: threadNamed(state, storyId, branch), parentId: null };
      const messages = messagesOf(state).find(thread, {
        orderBy: sort === 'hot' ? ['stars desc', 'time desc'] : 'time desc',
        newestFirst: true,
        offset: page * pageSize,
        limit: pageSize,
      });
      return {
        messages: messages.map(message => rowOf(state, message, viewer)),
        messageCount: messagesOf(state).count(thread),
        stars: messages.filter(one => hasStarred(state, viewer, one)).map(({ id }) => ({ message_id: id })),
      };
    },
  ),

  '/getStoryReplies': checked({ parent_id: count, ...paging }, call => {
    const { state } = call;
    const { parent_id, page, pageSize } = call.body;
    const viewer = callerOf(call);
    const parent = messageWithId(state, parent_id, 'comment');
    const replies = messagesOf(state).find(
      { parentId: parent.id },
      { orderBy: 'time desc', newestFirst: true, offset: page * pageSize, limit: pageSize },
    );
    return {
      messageCount: parent.replies,
      replies: replies.map(reply => ({
        ...rowOf(state, reply, viewer),
        parentReplyId: reply.parentReplyId,
        score: 0,
        likes: reply.stars,
        liked: hasStarred(state, viewer, reply),
      })),
    };
  }),
} satisfies Handlers<CommentsApi>;
