import type { CommentOrder } from '../../../../contracts/comments';
import type { EpisodeNumber } from '../../../../contracts/story-content';
import { app } from '../../../app/registry';
import type { AnyEpisodeId } from '../../../catalog/episodes';
import { EMPTY_COMMENTS_MESSAGE } from '../../../config/texts';
import { isUUID } from '../../../core/data/is-uuid';
import { log } from '../../../core/log';
import { UnsentText } from '../../../storage/unsent-text';
import { freshPictures } from '../../people/fresh-pictures';
import type { CommentRecord } from '../actions/comment-record';

export type CommentLocation = 'story' | 'commentboard' | 'messagecenter' | 'writersmctab';

/** The branch that holds the comments on an episode as a whole. */
export const INTRO = 'intro';

/** Which comments to show, and how. */
export interface ThreadRequest {
  chapterId: AnyEpisodeId;
  branchId: string;
  location: CommentLocation;
  /** The topic above the comments; story text, which may hold tags and placeholders. */
  prompt?: string;
  mode?: CommentOrder;
  /** Opened from a board that may offer "SEE MORE", and leads back to it. */
  fromFeed?: boolean;
  /** Not opened from a step of a story: the footer hides while the panel shows. */
  isChapterComment?: boolean;
  /** Opens on the replies to this comment. Stars, deletes and new replies change this very record. */
  parentMessage?: CommentRecord;
  /** The replies have no comment list behind them: going back closes the panel. */
  fromReplyChain?: boolean;
  creatorUnreadReplyIds?: number[];
  /** So many of those are marked as read now. */
  onRepliesRead?(count: number): void;
}

/** The `prompt` for an opener that doesn't have the choice's question at hand. */
export async function topicOf(chapterId: AnyEpisodeId, branch: string) {
  if (branch === INTRO) return EMPTY_COMMENTS_MESSAGE;
  return app.episodeFiles.getPromptForChoice(chapterId, branch).catch(error => {
    log.warn('[COMMENTS] The question of a choice could not be read.', error);
    return '';
  });
}

/** One opening of a thread: what its lists and rows share. */
export class Thread {
  /** The number by which comments know the episode, once it is known. */
  episodeNumber: EpisodeNumber | undefined;
  readonly freshPicture = freshPictures();
  private lookUp: Promise<EpisodeNumber | undefined> | undefined;

  constructor(readonly request: ThreadRequest) {
    const { chapterId } = request;
    this.episodeNumber = isUUID(chapterId)
      ? app.episodes.getFromStoriesById(chapterId.toLowerCase())?.storyId
      : chapterId;
  }

  get branch() {
    return this.request.branchId;
  }

  /** What was typed under the thread, or under one of its comments, and not sent. */
  unsentText(parentId?: number) {
    const { episodeNumber = this.request.chapterId, branch } = this;
    return new UnsentText(['comment', episodeNumber, branch, parentId].join('/'));
  }

  /** What the comment events of analytics say about a thread. */
  get analytics() {
    const { episodeNumber, branch, request } = this;
    return { story_id: episodeNumber, branch, location: request.location, player_id: app.user.id };
  }

  /** Throws when the number can't be had: no thread is asked for without it. */
  async findEpisodeNumber(): Promise<EpisodeNumber> {
    if (this.episodeNumber === undefined) {
      this.lookUp ??= this.askCatalogue().finally(() => {
        this.lookUp = undefined;
      });
      this.episodeNumber = await this.lookUp;
    }
    if (this.episodeNumber === undefined)
      throw new Error(`The episode ${this.request.chapterId} has no number.`);
    return this.episodeNumber;
  }

  private async askCatalogue() {
    const episode = await app.episodes.getStoryInfo(this.request.chapterId);
    return episode && app.storyManager.getIntegerId(episode.id.toLowerCase());
  }
}
