import { z } from 'zod';
import type { CommentsApi } from '../../contracts/comments';
import { bookOf, episodeOf } from '../catalogue';
import { choicesMetLiveOf, decisionsOf } from '../game-server/decisions';
import { playerOf } from '../game-server/players';
import { checked, id, text } from '../plumbing/checks';
import type { Handlers } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import { episodeNumbered, INTRO, messagesOf, storyNumber, threadNamed, threadsOf } from './messages';

/** All comments and replies on a book's episodes: the number on its cover. */
export const commentCountOfBook = (state: State, bookId: string) => messagesOf(state).count({ bookId });

/** The stars of all those comments. */
export const likeCountOfBook = (state: State, bookId: string) => messagesOf(state).sum('stars', { bookId });

const countRule = {
  storyId: storyNumber.optional(),
  episodeId: id.optional(),
  branch: text().nullable(),
  replies: z.boolean(),
  option: z.literal([1, 2, 3]),
};

export const commentCounts = {
  '/getStoryMessagesCount': checked(countRule, call => {
    playerOf(call);
    const { episodeId, branch, replies, option } = call.body;
    const storyId = call.body.storyId ?? episodeOf(call.state, episodeId?.toLowerCase()).storyId;
    const branches = option === 1 ? threadNamed(call.state, storyId, branch ?? INTRO) : { not: INTRO };
    const messageCount = messagesOf(call.state).count({
      storyId,
      ...(option !== 2 && { branch: branches }),
      ...(!replies && { parentId: null }),
    });
    return { storyId, messageCount };
  }),

  '/getAllCommentCountsForStory': checked({ storyUuid: id }, call => {
    playerOf(call);
    const { episodes } = bookOf(call.state, call.body.storyUuid.toLowerCase());
    return [...new Map(episodes.map(({ entry, storyId }) => [entry.id, storyId]))].map(
      ([episodeId, storyId]) => ({
        episodeId,
        storyId,
        comments: messagesOf(call.state).count({ storyId }),
      }),
    );
  }),

  '/getCommentBoardData': checked({ story_id: storyNumber }, call => {
    const { state } = call;
    const { playerId } = playerOf(call);
    const storyId = call.body.story_id;
    const decisions = decisionsOf(state).get(`${playerId} ${episodeNumbered(state, storyId).id}`) ?? [];
    const met = new Set(choicesMetLiveOf(state).get(`${playerId} ${storyId}`));
    for (const { node_name } of decisions) met.add(node_name);
    const commentBoardData = threadsOf(state, storyId).map(branch => {
      const hasUserCommented = messagesOf(state).first({ playerId, storyId, branch }) ? 1 : 0;
      // Whoever has commented has been there, if only to think the answer over.
      const hasUserRead = hasUserCommented || met.has(branch) ? 1 : 0;
      const commentCount = messagesOf(state).count({ storyId, branch });
      return { branch, commentCount, hasUserRead, hasUserCommented } as const;
    });
    return { commentBoardData };
  }),
} satisfies Handlers<CommentsApi>;
