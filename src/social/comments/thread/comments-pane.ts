/*
 * Joins the order buttons, the optional topic, the comment list and the composer into one pane for
 * a branch. Choosing an order or posting a comment restarts the list, which then calls back into
 * `loadPage` for each page it needs. `mode` is the state these paths share: it selects the pressed
 * button, goes out with each page request and decides whether a new comment needs pointing out.
 * The scope ends the listeners and timers together with the pane.
 */
import type { CommentOrder } from '../../../../contracts/comments';
import { app } from '../../../app/registry';
import { INFINITE_SCROLLER_TYPE } from '../../../config/enumerations';
import { EMPTY_COMMENTS_MESSAGE } from '../../../config/texts';
import { createElement, html } from '../../../core/markup';
import type { Scope } from '../../../core/scope';
import { Composer } from '../../../core/ui/components/composer';
import { Toast } from '../../../core/ui/toast';
import { type CommentRecord, isOwn } from '../actions/comment-record';
import { postComment } from '../actions/post-comment';
import { CommentList } from './comment-list';
import { plainStoryText } from './plain-story-text';
import { markCommentsRead } from './read-marks';
import { INTRO, type Thread } from './thread';

const SORT_LOCK_MS = 500;
/** About as many rows as show without scrolling. */
const ROWS_IN_SIGHT = 4;

/** The comments of one branch: their order, the topic, the list and the field for a new one. */
export class CommentsPane {
  readonly el: HTMLElement;
  readonly list: CommentList;
  readonly composer: Composer;
  private mode: CommentOrder;
  private isSortLocked = false;

  constructor(
    private readonly scope: Scope,
    private readonly thread: Thread,
    { showsTopic, onReply }: { showsTopic: boolean; onReply(record: CommentRecord): void },
  ) {
    // A missing prompt comes back as an empty string, so `||` lets the general question stand in
    // for it as well as for a prompt with no visible text.
    const topic = showsTopic && (plainStoryText(thread.request.prompt) || 'Tell us what you think!');
    this.mode = thread.request.mode ?? 'hot';
    this.el = createElement(html`
      <div class="thread-pane">
        ${topic && html`<div class="thread-topic"><h3>TOPIC</h3><p>${topic}</p></div>`}
        <div class="thread-sort" role="group" aria-label="Order">
          <button type="button" value="hot">HOT</button><button type="button" value="new">NEW</button>
        </div>
      </div>`);
    this.list = new CommentList(scope, {
      type: INFINITE_SCROLLER_TYPE.COMMENT,
      thread,
      loadPage: page => this.loadPage(page),
      emptyText: thread.branch === INTRO ? EMPTY_COMMENTS_MESSAGE : "What's your choice?",
      onReply,
      // `this.list` is read when a record changes, not here, where it has no value yet.
      onChange: () => this.list.redraw(),
    });
    this.composer = new Composer(scope, {
      submit: text => this.post(text),
      unsent: thread.unsentText(),
      keyboard: app.Managers.keyboard,
    });
    this.el.append(this.list.el, this.composer.el);
    for (const button of this.sortButtons) {
      scope.listen(button, 'click', () => this.sort(button.value as CommentOrder));
    }
    // Comes last because it needs both the buttons and the list.
    void this.load();
  }

  private get sortButtons() {
    return this.el.querySelectorAll<HTMLButtonElement>('.thread-sort button');
  }

  private sort(mode: CommentOrder) {
    // Taps within 500 ms of an accepted one are dropped, not queued. The order already in use is
    // accepted too and loads the list afresh.
    if (this.isSortLocked) return;
    this.isSortLocked = true;
    this.scope.after(SORT_LOCK_MS, () => {
      this.isSortLocked = false;
    });
    this.mode = mode;
    void this.load();
  }

  private load() {
    // Marks the button before the answer arrives, so the tap shows at once.
    for (const button of this.sortButtons) button.ariaPressed = String(button.value === this.mode);
    return this.list.load();
  }

  private async loadPage(page: number) {
    // The order is taken before the first wait. If the reader switches meanwhile, this request
    // keeps its old order, and the list discards the answer because a newer load has begun.
    const { thread, mode } = this;
    const episodeNumber = await thread.findEpisodeNumber();
    const answer = await app.Managers.serverChat.getStoryMessages(episodeNumber, thread.branch, mode, page);
    // Stars arrive apart from the messages, so they are copied onto the records: a star with
    // `message_id` 7 makes record 7 a favorite. Without `stars` the set is empty and no record
    // changes.
    const starred = new Set(answer.stars?.map(({ message_id }) => message_id));
    const records: CommentRecord[] = answer.messages ?? [];
    for (const record of records) if (starred.has(record.id!)) record.favorite = true;
    // Only the first page is reported, and not after the pane has ended. The list does not wait
    // for it, and a failure is logged inside `markCommentsRead`.
    if (page === 0 && !this.scope.isEnded) void markCommentsRead(records);
    return { records, total: answer.messageCount ?? 0 };
  }

  private async post(text: string) {
    if (!(await postComment(this.thread, text))) return false;
    // The answer to the composer does not wait for the reload. The check for the comment does,
    // since it reads the freshly loaded records.
    void this.load().then(() => this.pointToOwnComment(text));
    return true;
  }

  /** Under HOT a comment without stars may land far down, which would look as if it were lost. */
  private pointToOwnComment(text: string) {
    // Compares trimmed text on both sides, so outer spaces do not hide a match. A match at index 3
    // is in sight; one at index 4 brings up the toast.
    const isInSight = this.list.records
      .slice(0, ROWS_IN_SIGHT)
      .some(record => isOwn(record) && record.message.trim() === text.trim());
    if (isInSight || this.mode !== 'hot' || this.scope.isEnded) return;
    const action = () => this.sort('new');
    void Toast.show({
      title: 'Comment posted',
      body: 'You will find it under NEW.',
      dismissible: true,
      action,
    });
  }
}
