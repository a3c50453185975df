import type { ReplyChain } from '../../../../contracts/game-server/inbox';
import type { EpisodeNumber } from '../../../../contracts/story-content';
import { app } from '../../../app/registry';
import type { Scope } from '../../../core/scope';
import type { CommentRecord } from '../../comments/actions/comment-record';
import { type ThreadRequest, topicOf } from '../../comments/thread/thread';

interface Opening
  extends Partial<
    Pick<ThreadRequest, 'parentMessage' | 'location' | 'creatorUnreadReplyIds' | 'onRepliesRead'>
  > {
  /** For the analytics. */
  source: string;
  /** Without the slide. */
  isAtOnce?: boolean;
}

/** The comment at the head of a chain, as the comment panel knows comments. */
export function commentOf(chain: ReplyChain): CommentRecord {
  const { branch, message, username, avatar_url, liked, deleted } = chain;
  return {
    id: chain.commentId,
    story_id: chain.storyId,
    player_id: chain.userId,
    timestamp: chain.createdAt,
    score: chain.likes,
    replies: chain.replyCount,
    branch,
    message,
    username,
    avatar_url,
    liked,
    deleted,
  };
}

/** Opens the comment panel on the replies to `parentMessage`, or without one on the branch's comments. */
export async function openThread(
  scope: Scope,
  { storyId: episodeNumber, branch }: { storyId: EpisodeNumber; branch: string },
  { source, isAtOnce = false, ...request }: Opening,
) {
  // Replies show their comment in place of the topic.
  const prompt = request.parentMessage ? '' : await topicOf(episodeNumber, branch);
  const { storyChat } = app.Managers;
  if (scope.isEnded || storyChat.isCommentsOpen()) return;
  storyChat.initialize({
    chapterId: episodeNumber,
    branchId: branch,
    location: 'messagecenter',
    prompt,
    isChapterComment: true,
    mode: request.parentMessage ? 'new' : 'hot',
    fromReplyChain: Boolean(request.parentMessage),
    ...request,
  });
  storyChat.showComments(isAtOnce, { source });
}
