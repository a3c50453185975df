/*
 * Builds comment rows and fills them from records. The markup is parsed once into a model that
 * `createCommentRow` clones, and `drawCommentRow` writes a record into such a clone. Rows are
 * recycled while scrolling, so drawing sets each state both ways, on and off; a part set only when
 * it applies would keep what the previous record left there.
 */
import { createElement, html } from '../../../core/markup';
import { formatForThousands, showTimeOrDate } from '../../../core/text/formats';
import { portrait, setPicture } from '../../../core/ui/framed-picture';
import { icon } from '../../../core/ui/icons';
import { SOCIAL_ICONS } from '../../icons';
import {
  appearanceOf,
  type CommentRecord,
  idOf,
  isReply,
  replyCountOf,
  writerOf,
} from '../actions/comment-record';
import { drawStar, starButton } from '../actions/star';
import './comment-row.css';

let model: HTMLElement | undefined;

export function createCommentRow(): HTMLElement {
  // The model carries no listeners, and clones would not copy them. The list listens on the
  // container of the rows and tells the buttons apart by their classes, so renaming a class here
  // also breaks its taps.
  model ??= createElement(html`
    <article class="comment">
      <button type="button" class="comment__portrait" tabindex="-1" aria-hidden="true">${portrait()}</button>
      <header class="comment__head">
        <button type="button" class="comment__name" dir="auto"></button>
        <span class="comment__chip comment__chip--creator">Creator</span>
        <span class="comment__chip comment__chip--follower">Follows You</span>
      </header>
      <p class="comment__text" dir="auto"></p>
      <footer class="comment__foot">
        <time></time>
        <button type="button" class="comment__reply">${SOCIAL_ICONS.comment}<span></span></button>
        ${starButton()}
        <button type="button" class="comment__menu" aria-label="More">${icon('more')}</button>
      </footer>
    </article>`);
  return document.importNode(model, true);
}

/**
 * Takes no arguments, so it can be handed straight to `Array.from`, whose value and index it
 * ignores.
 */
export const createTombstone = () =>
  createElement(html`<div class="tombstone comment-tombstone" aria-hidden="true"></div>`);

/** Makes a row, new or recycled, show the record. `isParent`: the comment that heads its replies. */
export function drawCommentRow(
  row: HTMLElement,
  record: CommentRecord,
  isParent: boolean,
  freshPicture: (address: string | undefined) => string,
) {
  // The selectors must match the markup above: a missing part is null despite the `!`, and writing
  // to it throws.
  const part = (selector: string) => row.querySelector<HTMLElement>(selector)!;
  const { username, text, picture, isMasked, isDimmed } = appearanceOf(record, freshPicture);
  const replies = replyCountOf(record);
  row.dataset.id = String(idOf(record));
  row.dataset.playerId = writerOf(record);
  row.classList.toggle('comment--dimmed', isDimmed);
  row.classList.toggle('comment--parent', isParent);
  row.classList.toggle('comment--reply', isReply(record));
  setPicture(row, picture);
  part('.comment__name').textContent = username;
  // A masked record shows neither chip, since either would still tell something about its writer.
  part('.comment__chip--creator').hidden = isMasked || !record.creator;
  part('.comment__chip--follower').hidden = isMasked || !record.follower;
  // Set as text, so tags in a comment appear as typed characters and create no elements.
  part('.comment__text').textContent = text;
  part('time').textContent = record.timestamp === undefined ? '' : showTimeOrDate(record.timestamp);
  part('.comment__reply').ariaLabel = `Replies: ${formatForThousands(replies)}`;
  // With no replies the number stays blank, while the label still reads "Replies: 0".
  part('.comment__reply span').textContent = replies > 0 ? formatForThousands(replies) : '';
  drawStar(part('.comment-star'), record);
}
