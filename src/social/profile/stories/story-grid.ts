import type { BookCounts } from '../../../../contracts/game-server/content';
import type { BookRecord } from '../../../../contracts/story-content';
import { app } from '../../../app/registry';
import { CLIENT_CONFIG } from '../../../config/client-config';
import { isUUID } from '../../../core/data/is-uuid';
import { El } from '../../../core/elements';
import { createElement, html } from '../../../core/markup';
import { getStoryThumbnailPath } from '../../../core/pictures/covers';
import type { Scope } from '../../../core/scope';
import { formatForThousands } from '../../../core/text/formats';
import { askUntilAnswered } from '../../../core/timing/ask-until-answered';
import { smallCover } from '../../../core/ui/framed-picture';
import { icon } from '../../../core/ui/icons';
import { whenSeen } from '../../../core/ui/when-seen';
import { SOCIAL_ICONS } from '../../icons';
import type { OwnBook } from './own-books';

/** A book's id, whose record is loaded when its cell comes into view, or an own book. */
export type GridEntry = string | OwnBook;

interface Grid {
  entries: readonly GridEntry[];
  /** By book id. */
  stats: ReadonlyMap<string, BookCounts>;
  /** Leaves out what the viewer's setting for steamy stories hides. */
  isFiltered: boolean;
  open(entry: GridEntry): unknown;
}

function cellContent(title: string, path = '', counts?: BookCounts, status?: 'DRAFT' | 'PUBLISHED') {
  const showsLikes = app.clientConfig.getValue(CLIENT_CONFIG.Comments, 'showCommentLikesWithStory');
  const figures = html`
    <span class="story-cell__counts">
      <span>${Boolean(showsLikes) && html`${icon('heart')}${formatForThousands(counts?.likes ?? 0)}`}</span>
      <span>${SOCIAL_ICONS.comment}${formatForThousands(counts?.comments ?? 0)}</span>
    </span>`;
  return createElement(html`
    <span>
      <span class="story-cell__cover">
        ${smallCover(!path || path.startsWith('http') ? path : app.storyManager.imageHost + path)}
        ${status && html`<span class="story-cell__status">${status}</span>`}
        ${status !== 'DRAFT' && figures}
      </span>
      <span class="story-cell__title line-clamp-2" dir="auto">${title}</span>
    </span>`);
}

/** Older lists name a book by the number of one of its episodes. Rejects when the book can't be had now. */
export async function findBook(id: string): Promise<BookRecord | null> {
  const bookId = isUUID(id) ? id : (await app.episodes.getStoryInfo(id).catch(() => undefined))?.bookId;
  return bookId ? app.storyManager.findStory(bookId) : null;
}

async function loadStoryItem(scope: Scope, cell: HTMLElement, id: string, { stats, isFiltered }: Grid) {
  const book = await askUntilAnswered(scope, () => findBook(id)).catch(() => null);
  if (!book || (isFiltered && !(await app.storyManager.shouldShowStoryBasedOnTags(book.tags)))) {
    return cell.remove();
  }
  const counts = stats.get(book.id);
  // The record is shared: the cover page shows the same counts.
  if (counts && book.stats)
    Object.assign(book.stats, { commentCount: counts.comments, likeCount: counts.likes });
  cell.replaceChildren(cellContent(book.title, getStoryThumbnailPath(book), counts));
}

/** Covers three to a row. Each fill has cells of its own, so that a late book finds no other's cell. */
export function storyGrid(scope: Scope, grid: Grid) {
  const cells = [...new Set(grid.entries)].map(entry => {
    const cell = El('button', { type: 'button', className: 'story-cell', onclick: () => grid.open(entry) });
    if (typeof entry === 'string') whenSeen(scope, cell, () => loadStoryItem(scope, cell, entry, grid));
    else {
      const { bookTitle, thumbnail, bookUuid, isDraft } = entry;
      cell.append(
        cellContent(bookTitle, thumbnail, grid.stats.get(bookUuid), isDraft ? 'DRAFT' : 'PUBLISHED'),
      );
    }
    return cell;
  });
  return El('div', 'story-grid', cells);
}
