/*
 * Turns activity items into rows in two passes. The first fills a row at once from the item's
 * template and draws its buttons. The second waits until the row comes into view, then fetches the
 * episode or book that the item names and writes it in. The item last drawn into a row is
 * remembered, and a late answer is dropped if the row has been given another item since. The
 * buttons can also be redrawn alone, without building the row's markup again.
 */
import type { ActivityItem, ReleaseActivity } from '../../../../contracts/game-server/inbox';
import { app } from '../../../app/registry';
import { getPrintableAuthorName } from '../../../catalog/books/author-line';
import { thumbnailAddress } from '../../../catalog/books/cover-address';
import { El } from '../../../core/elements';
import { log } from '../../../core/log';
import { setMarkup } from '../../../core/markup';
import type { Scope } from '../../../core/scope';
import { setPicture } from '../../../core/ui/framed-picture';
import { partsOf, setShown } from '../../../core/ui/parts';
import { drawStar } from '../../comments/actions/star';
import { type EpisodeInfo, getStoryInfoByIntStoryId, knownEpisode } from '../episode-info';
import { activityRow } from './activity-row.template';
import { buttonLabelOf, isRelease } from './activity-rules';
import '../../comments/thread/comment-row.css';
import './activity-row.css';

export const createActivityRow = () => El('article', 'activity');

/** Draws what taps change: a reply's star, and the follow button as the follow service has it. */
export function drawActivityButtons(row: HTMLElement, item: ActivityItem) {
  const part = partsOf(row);
  if (item.type === 'reply') drawStar(part('comment-star'), item);
  if (item.type !== 'follow' && item.type !== 'patron') return;
  // The 0 for a missing creatorId never decides anything: without an id, buttonLabelOf answers
  // "View" or an empty label before it looks at the follow state.
  const label = buttonLabelOf(item, app.follows.isFollowing(item.users[0]?.creatorId ?? 0));
  const button = part('activity__follow');
  button.textContent = label;
  // Both classes are set from the label on each call, so a button that goes from "Follow" to
  // "Following" also loses its primary look.
  button.classList.toggle('button--primary', label === 'Follow' || label === 'Follow Back');
  button.classList.toggle('button--secondary', label === 'View' || label === 'Following');
  setShown(button, label !== '');
}

function drawEpisode(row: HTMLElement, { book, chapter, cover }: EpisodeInfo) {
  partsOf(row)('activity__episode').textContent = `${book}, Episode ${chapter}.`;
  setPicture(partsOf(row)('small-cover'), cover);
}

/** Fills rows, and asks for a row's episode or book once it comes into view. */
export class ActivityRows {
  private readonly shown = new WeakMap<Element, ActivityItem>();
  private readonly loadingObserver = new IntersectionObserver(entries => {
    for (const { target, isIntersecting } of entries) {
      if (!isIntersecting) continue;
      // One load for each draw; otherwise scrolling the row out and back in would start it again.
      this.loadingObserver.unobserve(target);
      void this.loadStoryItem(target as HTMLElement);
    }
  });

  constructor(scope: Scope) {
    scope.add(() => this.loadingObserver.disconnect());
  }

  draw(row: HTMLElement, item: ActivityItem) {
    this.shown.set(row, item);
    // Observing a row that is already observed does nothing, so a row reused before it came into
    // view has to be let go first. This also ends the wait for an item that needs no loading.
    this.loadingObserver.unobserve(row);
    row.dataset.type = item.type;
    // The class sits on the row itself, so a row pushed aside for its last item would otherwise
    // stay open for the next.
    row.classList.remove('is-swiped');
    setMarkup(row, activityRow(item));
    drawActivityButtons(row, item);
    // A known episode is drawn at once, so that the row is measured with its whole sentence.
    const episode = 'storyId' in item && knownEpisode(item.storyId);
    if (episode) drawEpisode(row, episode);
    else if ('storyId' in item || isRelease(item)) this.loadingObserver.observe(row);
  }

  private async loadStoryItem(row: HTMLElement) {
    // The observer only gets rows that draw has entered in the map, so there is an item.
    const item = this.shown.get(row)!;
    if (isRelease(item)) return this.loadBook(row, item);
    if (!('storyId' in item)) return;
    const episode = await getStoryInfoByIntStoryId(item.storyId);
    if (!episode) log.warn('NO STORY DATA - ID:', item.storyId);
    else if (this.shown.get(row) === item) drawEpisode(row, episode);
  }

  private async loadBook(row: HTMLElement, item: ReleaseActivity) {
    const book = await app.storyManager.getStoryById(item.bookId);
    if (!book) return log.warn('NO STORY DATA - ID:', item.bookId);
    if (this.shown.get(row) !== item) return;
    const part = partsOf(row);
    const isFavorite = item.type === 'fav_book_release';
    // For a favourite book the title takes the releaser's place and the second slot stays empty;
    // otherwise the author's name leads and the title follows.
    part('activity__releaser').textContent = isFavorite ? book.title : getPrintableAuthorName(book);
    part('activity__book').textContent = isFavorite ? '' : book.title;
    setPicture(row, thumbnailAddress(book));
  }
}
