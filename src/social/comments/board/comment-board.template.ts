/*
 * Supplies the markup of the comment board: a frame with header, tabs and areas, and a button for
 * each decision. The frame leaves its title, counters and areas empty for the modal, which finds
 * them by class, so a class renamed here must be renamed there.
 */
import { html } from '../../../core/markup';
import { formatForThousands } from '../../../core/text/formats';
import { icon } from '../../../core/ui/icons';
import { SOCIAL_ICONS } from '../../icons';
import type { DecisionRow } from './board-rules';

/**
 * The name goes into both the value and the counter's class: "story" gives
 * `comment-board__count--story`, the selector under which the modal writes that count.
 */
const tab = (name: string, title: string) => html`
  <button type="button" role="tab" value="${name}">
    ${title}${SOCIAL_ICONS.comment}<span class="comment-board__count comment-board__count--${name}"></span>
  </button>`;

/**
 * The back button has no icon or label until the modal draws the header.
 */
export const commentBoard = () => html`
  <header class="comments-header">
    <button type="button" class="icon-button comment-board__back"></button>
    <h2>Comment Board</h2>
    <button type="button" class="comment-board__more" hidden>SEE MORE</button>
  </header>
  <p class="comment-board__title" dir="auto"></p>
  <div class="comment-board__tabs" role="tablist">${tab('story', 'STORY')}${tab('decisions', 'DECISIONS')}</div>
  <div class="comment-board__areas">
    <div class="comment-board__story" role="tabpanel" aria-label="Story"></div>
    <div class="comment-board__decisions" role="tabpanel" aria-label="Decisions"></div>
  </div>`;

export function decisionRow({ branch, icon: iconName, label, count }: DecisionRow) {
  // A locked row is disabled, so the modal's click listener on it doesn't fire.
  const isLocked = iconName === 'lock';
  return html`
    <button type="button" class="decision-row decision-row--${iconName}" value="${branch}" ${isLocked && html`disabled`}>
      <span class="decision-row__icon">${isLocked ? SOCIAL_ICONS.lock : SOCIAL_ICONS.comment}</span>
      <span class="decision-row__label">${label}</span>
      ${count > 0 && html`<span class="decision-row__count">${formatForThousands(count)}</span>`}
      ${!isLocked && icon('forward')}
    </button>`;
}
