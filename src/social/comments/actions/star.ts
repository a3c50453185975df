import type { EpisodeNumber } from '../../../../contracts/story-content';
import { app } from '../../../app/registry';
import { html } from '../../../core/markup';
import { formatForThousands } from '../../../core/text/formats';
import { prefersReducedMotion } from '../../../core/timing/after-motion';
import { icon } from '../../../core/ui/icons';
import { tellFailure } from '../../notices';
import { type CommentRecord, idOf, isReply } from './comment-record';
import './star.css';

interface StarPlace {
  episodeNumber?: EpisodeNumber;
  branch?: string;
}

/** For each comment with requests under way: the last of them, and the star as the server has it. */
const pending = new Map<string, { last: Promise<void>; confirmed: boolean }>();

export const isStarred = (record: CommentRecord) => Boolean(record.favorite || record.liked);

/** Replies count their stars in `likes`, except the message center's, which have no `id`. */
const countField = (record: CommentRecord) =>
  (isReply(record) && record.id !== undefined) || record.score === undefined ? 'likes' : 'score';

export const starButton = () =>
  html`<button type="button" class="comment-star">${icon('heart')}<span></span></button>`;

/** Makes a `starButton` show the record's star. */
export function drawStar(button: HTMLElement, record: CommentRecord) {
  const count = record[countField(record)] ?? 0;
  button.ariaPressed = String(isStarred(record));
  button.ariaLabel = `Likes: ${formatForThousands(count)}`;
  button.lastElementChild!.textContent = count > 0 ? formatForThousands(count) : '';
}

/** Lets the heart of a `starButton` pop after a tap. */
export function popStar(button: HTMLElement) {
  if (prefersReducedMotion()) return;
  button.firstElementChild?.animate({ scale: [0.7, 1.35, 1] }, { duration: 260, easing: 'ease-out' });
}

/**
 * Stars or unstars at once, and takes that back when the server refuses; `redraw` runs after each change of the
 * record. The requests for one comment go one after another. `thread` serves records that don't name their own.
 */
export function pressedMessageStar(record: CommentRecord, redraw: () => void, thread: StarPlace = {}) {
  const starred = !isStarred(record);
  const place = {
    episodeNumber: record.storyId ?? record.story_id ?? thread.episodeNumber,
    branch: record.branch ?? thread.branch,
  };
  setStar(record, starred);
  redraw();
  logStar(record, starred, place);

  const key = `${isReply(record)} ${idOf(record)}`;
  const line = pending.get(key) ?? { last: Promise.resolve(), confirmed: !starred };
  const request = line.last.then(async () => {
    try {
      await send(record, starred, place);
      line.confirmed = starred;
    } catch (error) {
      // A newer tap decides what shows.
      if (line.last !== request) return;
      setStar(record, line.confirmed);
      redraw();
      tellFailure(error);
    }
    if (line.last === request) pending.delete(key);
  });
  line.last = request;
  pending.set(key, line);
  return request;
}

function setStar(record: CommentRecord, starred: boolean) {
  if (isStarred(record) === starred) return;
  const field = countField(record);
  record[field] = Math.max(0, (record[field] ?? 0) + (starred ? 1 : -1));
  record.favorite = record.liked = starred;
}

function send(record: CommentRecord, starred: boolean, { episodeNumber, branch }: StarPlace) {
  const { serverChat } = app.Managers;
  const id = idOf(record);
  if (isReply(record)) return starred ? serverChat.starStoryReply(id) : serverChat.removeReplyStar(id);
  return starred ? serverChat.starStoryMessage(episodeNumber, branch, id) : serverChat.removeMessageStar(id);
}

function logStar(record: CommentRecord, starred: boolean, { episodeNumber, branch }: StarPlace) {
  const [starEvent, unstarEvent, idField] = isReply(record)
    ? ['comment_reply_star', 'user_unliked_reply', 'reply_id']
    : ['comment_star', 'user_unliked_comment', 'comment_id'];
  app.Managers.analytics.logEvent(starred ? starEvent : unstarEvent, {
    [idField]: idOf(record),
    story_id: episodeNumber,
    branch,
    location: app.getInstance().screenClassName || 'unknown',
  });
}
