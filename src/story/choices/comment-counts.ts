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
  /** The same without the time limit. */
  private readonly answers = new Map<string, Promise<string>>();

  private refreshShown = () => {};

  constructor(private readonly play: EpisodePlay) {
    play.scope.listen(window, 'comment_posted', () => this.refreshShown());
  }

  /** Keeps the count of the choice on screen true: when it comes late, and when the reader has posted. */
  follow(branch: string, shown: string, show: (count: string) => void) {
    const write = (count: string) => {
      if (!this.play.isOver && this.play.path.branch === branch) show(count);
    };
    const ignore = () => {};
    this.answers.get(branch)?.then(count => count !== shown && write(count), ignore);
    this.refreshShown = () => {
      this.asked.delete(branch);
      this.ask(branch).then(write, ignore);
    };
  }

  /** Late or failed, it counts as none: comments never hold up a story. */
  getChoiceCommentCount(branch: string): Promise<string> {
    const known = this.asked.get(branch);
    if (known) return known;
    const count = this.ask(branch);
    const inTime = addTimeout(count, PATIENCE).catch(error => {
      log.warn('getChoiceCommentCount failed. Returning 0 instead. Error:', error);
      return '0';
    });
    this.asked.set(branch, inTime);
    this.answers.set(branch, count);
    // Whoever asks again later gets what came late.
    count.then(
      () => this.asked.set(branch, count),
      () => undefined,
    );
    return inTime;
  }

  private async ask(branch: string) {
    const { requestedId, isMultiplayer } = this.play.state;
    const { serverChat, storyManager } = this.play.partners;
    // Rooms talk in their own chat.
    if (isMultiplayer) return '0';
    const id = isUUID(requestedId) ? await storyManager.getIntegerId(requestedId) : requestedId;
    if (id === undefined) return '0';
    const { messageCount } = await serverChat.getStoryMessagesCount(id, branch, true, 1);
    return formatForThousands(messageCount);
  }
}
