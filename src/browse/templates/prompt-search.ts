/*
 * Runs the screen on which a reader browses and searches templates. An opening sets up listeners
 * that last for one visit and then loads a list; a load shows a message first and replaces it with
 * an infinite scroller, a note that nothing was found, or a failure with a retry. The scroller
 * fetches further pages and asks this class to draw its rows. A tap on a row loads the book and
 * shows its cover. The close ends the visit and cancels the running load, so late answers leave
 * the screen alone.
 */
import type { BookTemplate } from '../../../contracts/engine/catalogue';
import type { BookId } from '../../../contracts/story-content';
import { OpenInWebBrowser } from '../../app/open-in-web-browser';
import { app } from '../../app/registry';
import { authorsOf } from '../../catalog/books/author-line';
import { thumbnailAddress } from '../../catalog/books/cover-address';
import { INFINITE_SCROLLER_TYPE } from '../../config/enumerations';
import { GENERIC_FAILURE } from '../../config/texts';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { createElement } from '../../core/markup';
import { Scope } from '../../core/scope';
import { takeBackButton } from '../../core/ui/back-button';
import { type Content, setContent } from '../../core/ui/content';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { setPicture } from '../../core/ui/framed-picture';
import { InfiniteScroller } from '../../core/ui/lists/infinite-scroller';
import type { InfiniteScrollerSource } from '../../core/ui/lists/infinite-scroller-source';
import { failureState } from '../../core/ui/load-states';
import { Screen } from '../../core/ui/screen';
import { whileLocked } from '../../core/ui/while-locked';
import { logTemplateUse } from '../log-template-use';
import { AdvancedCreationModal } from './advanced-creation-modal';
import { loadingMessage, noResults, promotion, promptRow, promptSearch } from './prompt-search.template';
import './prompt-search.css';

declare module '../../app/registry' {
  interface Views {
    promptSearch: PromptSearch;
  }
}

/** The promotion is the first item of the list of all templates, so that it scrolls away with the rows. */
type Item = BookTemplate | 'promotion';

/**
 * Size of the first page and of the pages that the scroller fetches later.
 */
const FETCH_LIMIT = 10;
/** The tap that closes the keyboard opens no template. */
const BLUR_GUARD_MS = 250;

/** Lists the templates from which a reader may start a story of their own, and searches them. */
export class PromptSearch extends Screen {
  /** Null for the list of all templates. */
  private searchQuery: string | null = null;
  /**
   * Comment counts by book id, replaced at each successful load and read while rows are drawn.
   */
  private comments = new Map<string, number>();
  private preventClick = false;
  private scroller: InfiniteScroller<Item> | undefined;
  private readonly loads = new Latest();
  /** From an opening to the close. */
  private visit = new Scope();

  override get className() {
    return 'prompt-search-screen';
  }

  protected override get template() {
    return promptSearch;
  }

  override didOpen(title?: string | null) {
    // The listeners below hold this constant and not the field, so a timer set in one visit can't
    // land in the next one.
    const visit = new Scope();
    this.visit = visit;
    visit.add(takeBackButton(() => app.getInstance().leavePlace()));
    const { field } = this;
    const button = this.part('[type="submit"]');
    visit.listen(this.el, 'click', event => this.onClick(event.target));
    visit.listen(this.el, 'submit', event => {
      event.preventDefault();
      // An empty submit loads nothing here; the blur that follows brings back the full list if a
      // search was showing.
      if (field.value) void this.loadList(field.value);
      field.blur();
    });
    // The field keeps the focus, or the button would be gone before the tap ends.
    visit.listen(button, 'mousedown', event => event.preventDefault());
    visit.listen(field, 'focus', () => {
      button.classList.remove('start', 'hide');
      button.classList.add('show');
    });
    visit.listen(field, 'blur', () => {
      button.classList.replace('show', 'hide');
      this.preventClick = true;
      visit.after(BLUR_GUARD_MS, () => {
        this.preventClick = false;
      });
      // Leaving an emptied field ends the search. The null check keeps the full list from loading
      // again when it is already there.
      if (!field.value && this.searchQuery !== null) void this.loadList(null);
    });
    app.footer.unlockButtons(true, true);
    field.value = title ?? '';
    // An empty title counts as none, so it gives the full list and not a search for nothing.
    void this.loadList(title || null);
  }

  override didClose() {
    // Ending the visit comes first, so that the clean-up below sets off none of its listeners.
    this.visit.end();
    this.loads.cancel();
    this.searchQuery = null;
    // The timer that would have lifted the guard belongs to the ended visit, so it is lifted here.
    this.preventClick = false;
    this.field.value = '';
    this.showMessage(loadingMessage);
  }

  private get field() {
    return this.part('input') as HTMLInputElement;
  }

  private async loadList(query: string | null) {
    const run = this.loads.start();
    const { storyManager } = app;
    this.searchQuery = query;
    this.showMessage(loadingMessage);
    // No new search can be typed until this load has settled.
    this.field.disabled = true;
    try {
      // Both answers are needed before rows can be drawn; if either request fails, the failure
      // state is shown.
      const [page, counts] = await Promise.all([
        storyManager.getPromptForUser(query, 0, FETCH_LIMIT),
        storyManager.getShowcaseCounts(),
      ]);
      if (run.isStale) return;
      // Without counts the map is empty, and the rows show 0.
      this.comments = new Map(counts?.map(({ bookId, comments }) => [bookId, comments]));
      // An empty result is a message for a search alone; the full list still has its promotion to
      // show.
      if (query !== null && !page.results.length) this.showMessage(noResults(query));
      else this.setupScroller(query, page.results, page.totalCount);
    } catch (error) {
      log.warn('[TEMPLATES] The list could not be loaded.', error);
      if (run.isStale) return;
      this.showMessage(failureState(() => this.loadList(query)));
    }
    // An overtaken run returns before this line and leaves the unlocking to the newer one.
    this.field.disabled = false;
  }

  private showMessage(message: Content) {
    // The field keeps the old scroller, so dispose can run more than once on the same one.
    this.scroller?.dispose();
    this.part('.prompt-search__list').replaceChildren();
    setContent(this.part('.prompt-search__message'), message);
    this.showList(false);
  }

  private showList(isShown: boolean) {
    this.part('.prompt-search__list').hidden = !isShown;
    this.part('.prompt-search__count').hidden = !isShown;
    this.part('.prompt-search__message').hidden = isShown;
  }

  /**
   * Relies on the showMessage call at the start of loadList, which has disposed the former
   * scroller and emptied the list.
   */
  private setupScroller(query: string | null, firstPage: BookTemplate[], total: number) {
    const head: Item[] = query === null ? ['promotion'] : [];
    const source: InfiniteScrollerSource<Item> = {
      // The promotion counts as an item: 25 templates make 26 in the full list and 25 in a search.
      getMessageCount: () => head.length + total,
      // The offset leaves the promotion out: with it and ten rows loaded, 11 - 1 asks for
      // templates from 10 on.
      fetch: async (_type, _run, loaded) =>
        (await app.storyManager.getPromptForUser(query, loaded - head.length, FETCH_LIMIT)).results,
      createTombstone() {
        const row = createElement(promptRow);
        row.classList.add('tombstone');
        return row;
      },
      render: (item, recycled) =>
        item === 'promotion' ? createElement(promotion) : this.promptListRender(item, recycled),
    };
    this.part('.prompt-search__count > b').textContent = String(total);
    this.showList(true);
    const list = this.part('.prompt-search__list');
    this.scroller = new InfiniteScroller(list, source, INFINITE_SCROLLER_TYPE.PROMPT_SEARCH, [
      ...head,
      ...firstPage,
    ]);
  }

  private promptListRender(entry: BookTemplate, recycled: HTMLElement | undefined) {
    // A recycled element may be the promotion, which lacks the parts of a row, so it is taken over
    // only if it is a row.
    const row = recycled?.matches('.prompt-row') ? recycled : createElement(promptRow);
    const legal = entry.permissionModifiers?.prompt?.requireLegal;
    row.dataset.id = entry.id;
    // Data attributes hold text, so the list travels as JSON until openTemplate parses it. A
    // recycled row must lose the value of its former template.
    if (legal?.length) row.dataset.requireLegal = JSON.stringify(legal);
    else delete row.dataset.requireLegal;
    const texts = {
      title: entry.title,
      author: authorsOf(entry)
        .map(({ name }) => name)
        .join(', '),
      description: entry.description ?? '',
      comments: String(this.comments.get(entry.id) ?? 0),
    };
    for (const [name, text] of Object.entries(texts))
      row.querySelector(`.prompt-row__${name}`)!.textContent = text;
    setPicture(row, thumbnailAddress(entry));
    return row;
  }

  private onClick(target: Element) {
    const control = target.closest<HTMLElement>('[data-id]');
    const { id, requireLegal } = control?.dataset ?? {};
    // Tombstones have no id, so taps on them end here.
    if (!control || !id) return;
    // The links work even during the blur guard; it holds back just the templates, whose rows
    // carry their book's id as the mark.
    if (id === 'linkToSignUp') OpenInWebBrowser.open('NorvanSignUpURL');
    else if (id === 'howToMakeGames') OpenInWebBrowser.open('HowToMakeGames');
    else if (id === 'advancedCreation') void new AdvancedCreationModal().open();
    else if (!this.preventClick)
      void whileLocked(this.part('.prompt-search__list'), () => this.openTemplate(id, requireLegal));
  }

  private async openTemplate(id: BookId, requireLegal: string | undefined) {
    // Taken before the wait, because a new opening replaces the field and would make the old visit
    // look alive.
    const { visit } = this;
    const book = await app.storyManager.getStoryById(id);
    if (visit.isEnded) return;
    if (!book) return showNotice(GENERIC_FAILURE);
    // Set before the cover is shown, so the record already carries the requirement when it is
    // passed on.
    if (requireLegal) book.promptRequireLegal = JSON.parse(requireLegal);
    void app.storyCover.show(book);
    logTemplateUse(book, 'write_button_list');
  }

  private part(selector: string) {
    return this.el.querySelector(selector) as HTMLElement;
  }
}
