/*
 * Offers the reader a sheet of actions on one comment or reply and carries out the one that is
 * tapped. A table of rows holds, for each action, when it is offered and how it is done; the sheet
 * lists those that fit the record and resolves with the tapped one, which is then run with the
 * caller's options. Reader deletions and reports that end in a soft delete share one last step: it
 * changes the caller's record in place, lets the caller redraw and tells the window.
 */
import { app } from '../../../app/registry';
import { html, type TrustedMarkup } from '../../../core/markup';
import { raise } from '../../../core/raise';
import { showNotice } from '../../../core/ui/dialogs/notification-modal';
import { icon } from '../../../core/ui/icons';
import { ModalSliding } from '../../../core/ui/sheets/modal-sliding';
import { SOCIAL_ICONS } from '../../icons';
import { menuRow } from '../../menus/menu-row';
import { tellFailure } from '../../notices';
import { askYesOrCancel, blockPlayer, reportPlayer } from '../../people/report-and-block';
import { type CommentRecord, idOf, isBlocked, isOwn, isReply, writerOf } from './comment-record';

declare global {
  interface WindowEventMap {
    comment_deleted: CustomEvent<CommentRecord>;
  }
}

export interface BottomMenuOptions {
  /** Runs after the record has turned into a deleted one. Blocks are announced through `watchBlocks`. */
  redraw(): void;
  /** Sent with a complaint about the writer. */
  location?: string;
  /** Shown once a report of the text has reached the server. */
  reportNotice?: string;
}

interface Row {
  title: string;
  icon: TrustedMarkup;
  isOffered(record: CommentRecord): boolean;
  perform(record: CommentRecord, options: Required<BottomMenuOptions>): Promise<unknown>;
}

/**
 * Blocking and reporting send the same details. The type goes along because comments and replies
 * are numbered apart: a record with `replyId` 7 gives type "reply" and id 7, which is another text
 * than comment 7.
 */
const complaint = (record: CommentRecord, location: string) => ({
  playerId: writerOf(record),
  username: record.username,
  location,
  data: { messageType: isReply(record) ? 'reply' : 'comment', messageId: idOf(record) },
});

const ROWS: Row[] = [
  {
    title: 'Block this user',
    icon: SOCIAL_ICONS.block,
    // Once the writer is blocked, by the server's word or locally, this row goes away while the
    // report rows stay.
    isOffered: record => !isOwn(record) && !isBlocked(record),
    perform: (record, { location }) => blockPlayer(complaint(record, location)),
  },
  {
    title: 'Report this user',
    icon: icon('person'),
    isOffered: record => !isOwn(record),
    perform: (record, { location }) => reportPlayer(complaint(record, location)),
  },
  {
    title: 'Report this Comment',
    icon: SOCIAL_ICONS.flag,
    isOffered: () => true,
    async perform(record, { redraw, reportNotice }) {
      // A cancelled question ends the action quietly, with no request and no notice.
      if (!(await askYesOrCancel('Report this comment as inappropriate or abusive?'))) return;
      const report = isReply(record) ? 'reportStoryReply' : 'reportStoryComment';
      const writer = writerOf(record);
      const reported = { message: record.message, player_id: writer };
      const answer = await app.Managers.serverGateway[report](idOf(record), reported, writer);
      // The record changes only if the server's answer asks for it; otherwise the reported text
      // stays as it was.
      if (answer?.softDelete) markDeleted(record, redraw);
      showNotice(reportNotice);
    },
  },
  {
    title: 'Delete this Comment',
    icon: SOCIAL_ICONS.trash,
    // A deleted record can still be drawn, with a placeholder text, so its menu must not offer the
    // deletion again.
    isOffered: record => isOwn(record) && !record.deleted,
    async perform(record, { redraw }) {
      const remove = isReply(record) ? 'deleteStoryReply' : 'deleteStoryMessage';
      // Waiting comes first: if the server refuses, the rejection skips the lines below and the
      // record stays undeleted.
      await app.Managers.serverChat[remove](idOf(record), writerOf(record));
      markDeleted(record, redraw);
      showNotice('This comment has been successfully deleted');
    },
  },
];

function markDeleted(record: CommentRecord, redraw: () => void) {
  // Set before the redraw and the event, so that both already meet a deleted record.
  record.deleted = 1;
  redraw();
  raise('comment_deleted', record);
}

export const bottomMenuRows = (record: CommentRecord) => ROWS.filter(row => row.isOffered(record));

class BottomMenu extends ModalSliding {
  constructor(private readonly rows: Row[]) {
    super({ shouldShowOnTop: true });
  }

  /** Resolves with the tapped row, or with nothing when the sheet was dismissed. */
  choose() {
    return new Promise<Row | undefined>(resolve => {
      this.showing.add(() => resolve(undefined));
      void this.open();
      this.bgContent!.classList.add('menu-sheet');
      this.bgContent!.ariaLabel = 'Comment actions';
      this.showing.listen(window, 'norvan_screenchange', () => this.close());
      this.showing.listen(this.contentContainer!, 'click', (event: Event) => {
        const button = (event.target as Element).closest('button');
        if (!button) return;
        // The button carries the row's position in `rows`, so "1" picks the second one. Resolving
        // must come before closing, which resolves with nothing: a promise keeps its first result.
        resolve(this.rows[Number(button.dataset.action)]);
        this.close();
      });
    });
  }

  override getContent() {
    const rows = this.rows.map((row, index) => menuRow(String(index), row.title, row.icon));
    return html`<div class="menu-rows">${rows}</div>`;
  }
}

/** Offers what the reader can do about a comment or reply, and does it. Resolves when all of that is over. */
export async function openBottomMenu(
  record: CommentRecord,
  {
    redraw,
    location = 'comments',
    reportNotice = 'This comment has been successfully flagged and reported',
  }: BottomMenuOptions,
) {
  // The footer stays locked through the sheet and the action; `finally` unlocks it after a
  // dismissal or a failure, too.
  app.footer.unlockButtons(false);
  try {
    const row = await new BottomMenu(bottomMenuRows(record)).choose();
    await row?.perform(record, { redraw, location, reportNotice });
  } catch (error) {
    tellFailure(error);
  } finally {
    app.footer.unlockButtons(true);
  }
}
