import { app } from '../../app/registry';
import { isUUID } from '../../core/data/is-uuid';
import { log } from '../../core/log';
import { formatForThousands } from '../../core/text/formats';
import { addTimeout } from '../../core/timing/waits';
import type { EpisodePlay } from '../episode-play';

/** No choice waits longer for the number on its comments button. */
const PATIENCE = 300;

/** How many comments the choices of an episode have. */
export class CommentCounts {
  private readonly asked = new Map<string, Promise<string>>();

  constructor(private readonly play: EpisodePlay) {}

  /** Asks ahead of the choice, so that it has its number at once. */
  prepare(branch: string) {
    const count = this.asked.get(branch) ?? this.ask(branch);
    this.asked.set(branch, count);
    count.catch(() => this.asked.delete(branch));
    return count;
  }

  /** Late or failed, it counts as none: comments never hold up a story. */
  async getChoiceCommentCount(branch: string): Promise<string> {
    try {
      return await addTimeout(this.prepare(branch), PATIENCE);
    } catch (error) {
      log.warn('getChoiceCommentCount failed. Returning 0 instead. Error:', error);
      return '0';
    }
  }

  private async ask(branch: string) {
    const { serverChat } = app.Managers;
    if (!serverChat?.getStoryMessagesCount) return '0';
    const { storyId } = this.play.state;
    const id = isUUID(storyId) ? await app.storyManager.getIntegerId(storyId) : storyId;
    const { messageCount } = await serverChat.getStoryMessagesCount(id, branch, true, 1);
    return formatForThousands(messageCount);
  }
}
