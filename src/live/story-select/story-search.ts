/*
 * Searches stories by title while the host types and gives the chosen one to the form that opened
 * the page. A new search makes the one before it stale and drops its rows; a blank or very short
 * text lists popular books instead. Rows load their books as they come into view, and a selected
 * one goes through `onStoryClick` to `setStory` and back to the form. `searches` and `picks` are
 * separate, so typing on doesn't cancel a pick under way.
 */
import type { BookId, BookRecord } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { isRestrictedForReader } from '../../catalog/books/restricted-games';
import { GENERIC_FAILURE } from '../../config/texts';
import { El } from '../../core/elements';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import { Scope } from '../../core/scope';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { emptyState, failureState, loadingShapes } from '../../core/ui/load-states';
import type { PageView } from '../../core/ui/pages/page-view';
import { viewManager } from '../../core/ui/pages/view-manager';
import { partsOf } from '../../core/ui/parts';
import { whenSeen } from '../../core/ui/when-seen';
import { loadEpisodes } from './load-episodes';
import { popularBooks } from './popular-books';
import type { StoryForm } from './story-form';
import { StorySearchItem } from './story-search-item';
import { videoBand } from './video-band';
import './story-select.css';

const SHORTEST_SEARCH = 2;
/**
 * Asked for in one request from offset 0, without paging; the rows fetch their books only when
 * seen.
 */
const MOST_RESULTS = 500;

const template = () => html`
  <div class="story-search">
    <div class="story-search-bar">
      <input class="field-input story-search-field" type="text" dir="auto" enterkeyhint="search" maxlength="100"
        placeholder="Search for story by title" aria-label="Search for story by title">
      <button type="button" class="button button--quiet button--small story-search-cancel" tabindex="-1">Cancel</button>
    </div>
    <div class="story-search-results"></div>
  </div>`;

/** The page on which a host finds the book that a stream is to play: `viewManager.push(new StorySearch(form))`. */
export class StorySearch implements PageView {
  readonly hideCloseButton = true;
  private readonly el = createElement(template());
  private readonly results = partsOf(this.el)('story-search-results');
  private readonly searches = new Latest();
  private readonly picks = new Latest();
  /**
   * Holds the watchers of the rows on show. A search ends it and starts another, so rows that are
   * gone no longer wait to be seen.
   */
  private rows = new Scope();

  constructor(private readonly form: StoryForm) {
    const field = partsOf(this.el)<HTMLInputElement>('story-search-field');
    field.oninput = () => this.search(field.value);
    if (form.showsVideos) this.el.prepend(videoBand());
    void this.search('');
  }

  getElement() {
    return this.el;
  }

  getHeaderElement() {
    return El('h2', 'story-select-heading', 'Select A Story');
  }

  /**
   * A pick whose episodes are still loading must not fill the form or pop a page after this one
   * has closed.
   */
  closeCallback() {
    this.picks.cancel();
  }

  disconnected() {
    this.picks.cancel();
    this.searches.cancel();
    this.rows.end();
  }

  private async search(typed: string) {
    const run = this.searches.start();
    this.rows.end();
    this.rows = new Scope();
    // The length counts spaces: "a" is too short and "ab" is searched, while two spaces fail
    // because nothing is left after trimming.
    if (!typed.trim() || typed.length < SHORTEST_SEARCH) {
      this.results.replaceChildren(
        emptyState({ drawing: 'search', text: 'Search for a story you would like to host!' }),
      );
      // If the popular books can't be had, the invitation to search simply stays.
      const popular = await popularBooks().catch(() => []);
      if (!run.isStale) this.addBooks(popular);
      return;
    }
    const text = typed.toLowerCase();
    this.results.replaceChildren(loadingShapes('rows', 3));
    try {
      const { uuids } = await app.storyManager.searchByStoryTitle(text, 0, MOST_RESULTS);
      // Checked after the wait, as a slow answer for "ab" could otherwise overwrite the results
      // for "abc".
      if (run.isStale) return;
      if (uuids.length > 0) {
        this.results.replaceChildren(El('h3', 'story-search-count', `${uuids.length} STORY results`));
        this.addBooks(uuids);
      } else
        this.results.replaceChildren(emptyState({ drawing: 'search', text: `No results for "${text}"` }));
    } catch (error) {
      log.warn('[StorySearch] The search has failed.', error);
      if (!run.isStale) this.results.replaceChildren(failureState(() => this.search(typed)));
    }
  }

  /**
   * Appends to what `search` has put there, so the count or the invitation stays above the list.
   */
  private addBooks(ids: BookId[]) {
    const items = ids.map(id => new StorySearchItem(id, book => this.onStoryClick(book)));
    const rows = items.map(({ el }) => el);
    this.results.append(El('ul', {}, rows));
    for (const item of items) whenSeen(this.rows, item.el, () => item.load());
  }

  private async onStoryClick(book: BookRecord) {
    const run = this.picks.start();
    const episodes = await loadEpisodes(book.id).catch(error =>
      log.warn('[StorySearch] No episodes.', error),
    );
    // Another pick or the closing of the page came first: neither the form nor an alert follows.
    if (run.isStale) return;
    if (!episodes) return void new AlertModal().open(GENERIC_FAILURE);
    const [first] = episodes;
    // A restricted first episode is withheld, so the form gets the book but the host must choose
    // an episode.
    this.form.setStory(book, episodes, first && !isRestrictedForReader(first.id) ? first : undefined);
    viewManager.pop();
  }
}
