import type { PostRefusal } from '../../../../contracts/comments';
import type { BookId, EpisodeNumber } from '../../../../contracts/story-content';
import { app } from '../../../app/registry';
import type { AnyEpisodeId } from '../../../catalog/episodes';
import { log } from '../../../core/log';
import { raise } from '../../../core/raise';
import { showNotice } from '../../../core/ui/dialogs/notification-modal';
import { ServerError } from '../../../net/server-error';
import { UnsentText } from '../../../storage/unsent-text';
import { tellFailure } from '../../notices';
import type { Thread } from '../thread/thread';

declare global {
  interface WindowEventMap {
    comment_posted: CustomEvent<{ bookId?: BookId; storyId?: EpisodeNumber; branch?: string }>;
  }
}

/** Later on, somebody may mean to say the same once more. */
const SAME_POST_MS = 3_600_000;

/** The comment that a text answers, and the reply below it if the text is meant for that one. */
export interface Answered {
  parentId?: number;
  parentReplyId?: number;
}

/**
 * Posts a comment, a reply or a reply to a reply, and raises "comment_posted" on the window. False when the server
 * didn't take the text, which the reader is told.
 */
export async function postComment(thread: Thread, text: string, answered: Answered = {}): Promise<boolean> {
  try {
    const event = await send(thread, text, answered);
    app.Managers.analytics.logEvent(event, thread.analytics);
  } catch (error) {
    const refusal = error instanceof ServerError ? (error.answer as PostRefusal | undefined) : undefined;
    if (refusal?.showMessage && refusal.message) showNotice(String(refusal.message));
    else tellFailure(error);
    return false;
  }
  const { episodeNumber, branch } = thread;
  const bookId = app.episodes.getFromStoriesById(String(thread.request.chapterId).toLowerCase())?.bookId;
  raise('comment_posted', { bookId, storyId: episodeNumber, branch });
  recordActivity(thread.request.chapterId, answered.parentId !== undefined).catch(error =>
    log.warn('[COMMENTS] The activity was not recorded.', error),
  );
  return true;
}

/** Resolves with the name of the analytics event. */
async function send(thread: Thread, text: string, { parentId, parentReplyId }: Answered) {
  const episodeNumber = await thread.findEpisodeNumber();
  const { branch } = thread;
  const { serverChat } = app.Managers;
  // The first try may have arrived without an answer: by its time the server knows the next one for the same post.
  const firstTry = new UnsentText(
    ['posting', episodeNumber, branch, parentId, parentReplyId, text].join('/'),
  );
  const tried = Number(firstTry.read());
  const time = Date.now() - tried < SAME_POST_MS ? tried : Date.now();
  firstTry.keep(String(time));
  let event: string;
  if (parentId === undefined) {
    await serverChat.postStoryMessage(episodeNumber, branch, text, time);
    event = 'comment_posted';
  } else if (parentReplyId === undefined) {
    await serverChat.postStoryReply(episodeNumber, branch, parentId, text, time);
    event = 'comment_reply_posted';
  } else {
    await serverChat.postReplyToReply(episodeNumber, branch, parentId, parentReplyId, text, time);
    event = 'comment_reply_to_reply_posted';
  }
  firstTry.keep('');
  return event;
}

async function recordActivity(chapterId: AnyEpisodeId, reply: boolean) {
  const [book, chapter] = await app.episodes.getChapterTitleFromId(chapterId);
  await app.activityLog.add('story', 'comment', { storyId: chapterId, book, chapter, reply });
}
