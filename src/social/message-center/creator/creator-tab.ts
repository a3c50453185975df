/*
 * Shows creators the comments on their episodes, page by page, and keeps the unread lists in step.
 * Each request waits until the unread ids are known, fetches a page, marks those of its comments
 * that were unread and decides whether "Mark all as read" is still of use. A tap goes to the
 * comment's controls or opens its thread, and replies read there lower the count on the row.
 * Marking all, or unblocking the writer of a masked comment, calls for the tab to be reopened,
 * since the records it holds are then out of date.
 */
import type { WriterComment } from '../../../../contracts/game-server/inbox';
import { app } from '../../../app/registry';
import { sameId } from '../../../core/data/same-id';
import { El } from '../../../core/elements';
import { createElement, html } from '../../../core/markup';
import { icon } from '../../../core/ui/icons';
import { partsOf, setShown } from '../../../core/ui/parts';
import { whileLocked } from '../../../core/ui/while-locked';
import { createCommentRow, drawCommentRow } from '../../comments/thread/comment-row';
import { messageCenterManager } from '../../mail/managers';
import { tellFailure } from '../../notices';
import { BLOCKED_WRITER, watchBlocks } from '../../people/blocked-players';
import { type EpisodeInfo, getStoryInfoByIntStoryId, knownEpisode } from '../episode-info';
import { BOOK_ICON, emptyTab } from '../message-center.template';
import { PagedList } from '../paged-list';
import { tapComment } from '../threads/message-controls';
import { openThread } from '../threads/open-thread';
import type { View } from '../view';
import type { CreatorUnread } from './creator-unread';
import './creator-tab.css';

const PAGE_SIZE = 30;

/** Also in the spelling of the comment panel, which gets the very record. */
const toRecord = (comment: WriterComment) => ({
  ...comment,
  story_id: comment.storyId,
  player_id: comment.userId,
  timestamp: comment.lastUpdated,
});
type Listed = ReturnType<typeof toRecord>;

const heading = html`
  <div class="creator-heading removed">
    <p>${BOOK_ICON}Here you will find comments and replies on episodes you've written</p>
    <button type="button" class="button button--secondary button--small creator-heading__mark removed">
      ${icon('check')}Mark all as read
    </button>
  </div>`;

/**
 * Adds a line above the text of the shared comment row, where writerMCFeedRender names the
 * episode.
 */
function createRow() {
  const row = createCommentRow();
  const part = partsOf(row);
  row.classList.add('writer-comment');
  part('comment__text').before(El('p', 'writer-comment__episode'));
  return row;
}

function writerMCFeedRender(row: HTMLElement, comment: Listed) {
  const { id, storyId: episodeNumber, branch, unreadCount } = comment;
  const part = partsOf(row);
  drawCommentRow(row, comment, false, address => address ?? '');
  part('comment__reply').dataset.unread = String(unreadCount || 0);
  if (unreadCount > 0) part('comment__reply').ariaLabel += `, unread: ${unreadCount}`;
  const drawEpisode = (episode: EpisodeInfo | undefined) => {
    // A lookup may answer after the row has been given another comment; the id on the row shows
    // this, and the late answer is dropped.
    if (row.dataset.id !== String(id)) return;
    part('writer-comment__episode').textContent = episode
      ? `${episode.book} EP. ${episode.chapter} ${branch}`
      : '';
  };
  // Draws what is known at once, or clears the line so that a reused row doesn't keep its last
  // episode while the new one is looked up.
  drawEpisode(knownEpisode(episodeNumber));
  if (!knownEpisode(episodeNumber)) void getStoryInfoByIntStoryId(episodeNumber).then(drawEpisode);
}

/** The comments on the creator's episodes; those that are listed count as read. */
export function showCreatorTab(view: View, unread: CreatorUnread, reopen: () => void) {
  const { scope, el } = view;
  const head = el.appendChild(createElement(heading));
  const markAll = partsOf(head)('creator-heading__mark');

  async function request(page: number) {
    // The filter below needs the ids: with lists that are still empty, no comment would be found
    // unread and none would be marked.
    await unread.whenKnown();
    const answer = await app.Managers.serverGateway.getCreatorMCData(page, PAGE_SIZE);
    const { writerMCData: comments, totalLength, totalUnreadReplies, totalUnreadComments } = answer;
    if (!scope.isEnded) {
      const listed = comments.map(({ id }) => id).filter(id => unread.commentIds.includes(id));
      if (comments.length > 0) setShown(head, true);
      // The listed comments are about to be marked, so only unread ones beyond them count. With 5
      // unread, 5 listed and no unread replies the button is hidden; with 6 unread it is shown.
      setShown(markAll, totalUnreadReplies > 0 || totalUnreadComments > listed.length);
      void unread.markComments(listed);
      // markComments updates the badge only after it has sent something, so the first page asks
      // for the count itself.
      if (page === 0) void messageCenterManager.updateBadgeCounts();
    }
    return { items: comments.map(toRecord), totalLength };
  }

  const list = new PagedList<Listed>(view, {
    pageSize: PAGE_SIZE,
    request,
    keyOf: ({ id }) => String(id),
    createRow,
    draw: writerMCFeedRender,
    emptyNotice: emptyTab('storyComments'),
  });

  const openReplies = (comment: Listed) =>
    openThread(scope, comment, {
      parentMessage: comment,
      source: 'comment-link',
      location: 'writersmctab',
      creatorUnreadReplyIds: unread.replyIds,
      onRepliesRead(count) {
        // This is the record that the list holds, so the redraw shows the new number. With 2
        // unread and 3 reported as read it stops at 0.
        comment.unreadCount = Math.max(0, comment.unreadCount - count);
        list.redraw(comment);
        // The count covers comments as well as replies, so the button goes only when both lists
        // are empty.
        if (unread.count === 0) setShown(markAll, false);
      },
    });

  scope.listen(list.panel, 'click', ({ target }: Event) => {
    const { item } = list.rowAt(target) ?? {};
    if (!item) return;
    tapComment(
      target as Element,
      item,
      () => list.redraw(item),
      () => openReplies(item),
    );
  });
  // The comment panel gives the focus back when it closes.
  scope.listen(list.panel, 'focusin', ({ target }: Event) => list.redraw(list.rowAt(target)?.item));
  scope.listen(markAll, 'click', () =>
    whileLocked(markAll, async () => {
      // A refusal skips the lines below and goes to tellFailure, which leaves the list as it was.
      await unread.markAll();
      // A closed tab has nothing to reopen, but the badge still has to be counted again.
      if (scope.isEnded) await messageCenterManager.updateBadgeCounts();
      else reopen();
    }).catch(tellFailure),
  );
  watchBlocks(scope, ({ playerId, isBlocked }) => {
    // Only the server has the text of a comment that it has masked.
    const isMasked = list.rows.some(
      ({ item }) => item.username === BLOCKED_WRITER.username && sameId(item.userId, playerId),
    );
    // A block, or an unblock that concerns no masked row, needs only a redraw of what the list
    // already holds.
    if (!isBlocked && isMasked) reopen();
    else list.redraw();
  });
  void list.open();
}
