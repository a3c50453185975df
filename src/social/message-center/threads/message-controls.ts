/*
 * Connects taps on a comment's row with the comment actions, using the texts and the location of
 * the message center. The caller passes the record along with the functions that redraw and reply.
 */
import { app } from '../../../app/registry';
import { MESSAGE_REPORTED } from '../../../config/texts';
import { openBottomMenu } from '../../comments/actions/bottom-menu';
import { type CommentRecord, writerOf } from '../../comments/actions/comment-record';
import { popStar, pressedMessageStar } from '../../comments/actions/star';

export const openMessageMenu = (record: CommentRecord, redraw: () => void) =>
  openBottomMenu(record, { redraw, location: 'messageCenter', reportNotice: MESSAGE_REPORTED });

/** Answers a tap in a comment's row: on its writer, its star, its menu or its reply button. */
export function tapComment(target: Element, record: CommentRecord, redraw: () => void, reply: () => unknown) {
  // The tap may land on a picture inside a control, so each test looks upwards from the target.
  const star = target.closest<HTMLElement>('.comment-star');
  if (star) {
    void pressedMessageStar(record, redraw);
    popStar(star);
  } else if (target.closest('.comment__menu')) void openMessageMenu(record, redraw);
  else if (target.closest('.comment__reply')) reply();
  else if (target.closest('.comment__name, .comment__portrait') && writerOf(record)) {
    // A record without a writer opens no profile.
    void app.viewPlayerProfile(writerOf(record));
  }
}
