/*
 * Shows one book as a row of search results and offers it for selection if the player may stream
 * it. The row starts as a busy placeholder without its button; `load` fetches the book, then
 * either hides the row or fills it in. A tap passes the loaded book to `pick`.
 */
import type { BookId, BookRecord } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { thumbnailAddress } from '../../catalog/books/cover-address';
import { isRestrictedForReader } from '../../catalog/books/restricted-games';
import { sameId } from '../../core/data/same-id';
import { createElement, html } from '../../core/markup';
import { isAllowedToStreamTournamentByNonCreators } from '../../core/rules/is-allowed-to-stream-tournament-by-non-creators';
import { setPicture, smallCover } from '../../core/ui/framed-picture';
import { partsOf, setShown } from '../../core/ui/parts';
import { whileLocked } from '../../core/ui/while-locked';

const template = () => html`
  <li class="story-search-item" aria-busy="true">
    ${smallCover()}
    <p><b class="story-search-title" dir="auto"></b> <span class="story-search-author" dir="auto"></span></p>
    <button type="button" class="button button--primary button--small story-search-select removed">SELECT</button>
  </li>`;

/** One result. It asks for its book when it comes into view. */
export class StorySearchItem {
  readonly el = createElement(template());

  constructor(
    private readonly bookId: BookId,
    private readonly pick: (book: BookRecord) => Promise<void>,
  ) {}

  async load() {
    const { storyManager, user } = app;
    const { authorId } = user.userData;
    const book = await storyManager.getStoryById(this.bookId);
    // A book that can't be had or mustn't be streamed by this player hides its row; the
    // placeholder would otherwise stay busy.
    if (!book || !isAllowedToStreamTournamentByNonCreators(book, authorId)) return setShown(this.el, false);
    const part = partsOf(this.el);
    this.el.ariaBusy = null;
    setPicture(this.el, thumbnailAddress(book));
    part('story-search-title').textContent = book.title;
    part('story-search-author').textContent = book.author.name;
    const select = part('story-search-select');
    const isAuthor = sameId(book.author.id, authorId);
    // Authors may select their own book whatever its settings. For others it must both allow live
    // streaming and be unrestricted; failing either, the title shows without a button.
    setShown(select, isAuthor || (Boolean(book.liveSessionStreaming) && !isRestrictedForReader(book.id)));
    select.onclick = () => whileLocked(select, () => this.pick(book));
  }
}
