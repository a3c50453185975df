/*
 * Shows one filtered list of books and carries out the taps in it. Opening ends the previous
 * visit, starts a new one and shows loading shapes while the list and the counts are fetched. The
 * markup then goes in whole, with a placeholder per book that is filled once it has been seen.
 * Loading the list and opening a story check their visit after waiting, so that a late answer
 * can't disturb a newer one. Parameters, template and counts stay on the instance for the click
 * handler and the cells.
 */
import type { BookCounts } from '../../../contracts/game-server/content';
import type { BookId, BookRecord } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import type { FilteredListParameters } from '../../app/root-view/instant-story-history';
import { writersPage } from '../../app/writers-page';
import { viewAuthor } from '../../catalog/books/view-author';
import { CLIENT_CONFIG } from '../../config/client-config';
import { SCREEN_TYPE } from '../../config/enumerations';
import { WINDOW_OPEN_FEATURES } from '../../config/environments';
import { ENABLE_CREATION_TOOLS } from '../../config/flags';
import { GENERIC_FAILURE } from '../../config/texts';
import { isUUID } from '../../core/data/is-uuid';
import { log } from '../../core/log';
import { createElement, setMarkup } from '../../core/markup';
import { Scope } from '../../core/scope';
import { askUntilAnswered } from '../../core/timing/ask-until-answered';
import { takeBackButton } from '../../core/ui/back-button';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { emptyState, failureState, loadingShapes } from '../../core/ui/load-states';
import { setShown } from '../../core/ui/parts';
import { Screen } from '../../core/ui/screen';
import { whenSeen } from '../../core/ui/when-seen';
import { whileLocked } from '../../core/ui/while-locked';
import { platform } from '../../platform/platform';
import { logTemplateUse } from '../log-template-use';
import { filteredList, filteredStoryItem, listHeader } from './filtered-stories.template';
import { loadFilteredList, type TemplateBook } from './load-filtered-list';
import { recordOfOldStory } from './record-of-old-story';
import './filtered-stories.css';

declare module '../../app/registry' {
  interface Views {
    filteredStories: FilteredStories;
  }
}

const NO_STORIES = 'No stories available at this time. Check back later.';
/** Fewer are broken records, which the list goes without. */
const MOST_REFUSALS = 6;

/** A grid of books: those with a tag, those by a book's authors, or those made from one template. */
export class FilteredStories extends Screen {
  private readonly showCommentLikes = app.clientConfig.getValue(
    CLIENT_CONFIG.Comments,
    'showCommentLikesWithStory',
  );
  private params!: FilteredListParameters;
  private templateBook: TemplateBook | undefined;
  /**
   * Empty means that the counts aren't known, in which case none are shown.
   */
  private stats = new Map<BookId, BookCounts>();
  /**
   * Set while a tapped story is being fetched, so that a second tap doesn't open another cover.
   */
  private isOpeningStory = false;
  /** From an opening to the close. */
  private visit = new Scope();

  override get className() {
    return 'filtered-screen';
  }

  /**
   * One listener on the screen's own element serves all buttons, since the markup inside is
   * replaced with every opening and cells are filled later.
   */
  protected override didLoad() {
    this.el.addEventListener('click', event => void this.handleEvent(event.target as Element));
  }

  /**
   * Also the way to try again after a failure, so it has to end the earlier visit itself and can't
   * count on a close in between.
   */
  override didOpen(params: FilteredListParameters) {
    this.visit.end();
    // Kept in a local variable too: the failure handler below must ask about this visit, while the
    // field may hold a newer one by then.
    const visit = new Scope();
    this.visit = visit;
    this.params = params;
    this.templateBook = undefined;
    app.footer.unlockButtons(true, true);
    visit.add(takeBackButton(() => this.goBack()));
    this.showInPlace(loadingShapes('covers'));
    this.show(visit).catch(error => {
      log.warn('[FILTERED] The list could not be loaded.', error);
      if (!visit.isEnded) this.showInPlace(failureState(() => this.didOpen(params)));
    });
  }

  override didClose() {
    this.visit.end();
  }

  private async show(visit: Scope) {
    const { storyManager, header, follows } = app;
    // Both are needed before anything is drawn, so a rejection of either one ends in the failure
    // state. Counts that come back as nothing are accepted and leave the map empty.
    const [list, counts] = await Promise.all([
      loadFilteredList(this.params),
      storyManager.getShowcaseCounts(),
    ]);
    // The reader has left or opened another list meanwhile; the element no longer belongs to this
    // visit.
    if (visit.isEnded) return;
    // A template without any entries is still worth showing, so the empty state needs both to be
    // missing.
    if (!list.template && !list.entries.length) {
      this.showInPlace(emptyState({ drawing: 'play', title: 'No stories yet' }));
      return showNotice(NO_STORIES);
    }
    this.stats = new Map(counts?.map(entry => [entry.bookId, entry]));
    this.templateBook = list.template;
    // The follow buttons must be in the page before their state can be set, hence the order of
    // these steps.
    setMarkup(this.el, filteredList(list, this.countsOf(list.template?.id)));
    this.showFollows();
    visit.add(follows.watch(() => this.showFollows()));
    // The template block takes the place of the list header and has no back button, so the app's
    // own one is shown until the visit ends.
    if (list.template) {
      header.showAppBackButton(() => this.goBack());
      visit.add(() => header.hideAppBackButton());
    }
    // The cells get a scope of their own, which a retry can end while the visit goes on.
    this.fillCells(visit.inner());
  }

  /** Shows something in the list's place, with the way back above it. */
  private showInPlace(element: HTMLElement) {
    this.el.replaceChildren(createElement(listHeader({ title: '' })), element);
    this.el.scrollTop = 0;
  }

  /**
   * Nothing is returned while no counts are known. Once they are, a book without an entry has 0
   * comments and 0 likes, and the likes are dropped where the configuration hides them.
   */
  private countsOf(bookId: BookId = '') {
    if (!this.stats.size) return {};
    const { comments = 0, likes = 0 } = this.stats.get(bookId) ?? {};
    return { comments, likes: this.showCommentLikes ? likes : undefined };
  }

  /**
   * Books that are gone make room once another one has come. When none comes, the list has failed. After several
   * refusals it ends with "Try again": the rest would move up and be asked for in vain.
   */
  private fillCells(scope: Scope) {
    const list = this.el.querySelector('.filtered-story-list')!;
    // Cells that hold a book, are being asked for, or may still get one. A retry starts with those
    // already filled: with 4 books showing, the set begins at 4 and further failures can't replace
    // the whole list.
    const hopeful = new Set(list.querySelectorAll(':scope > :not(.lazystory)'));
    // Separate from the scope of the requests: ending it stops further cells from being asked for,
    // while those under way may still bring their book.
    const watch = scope.inner();
    let refusals = 0;
    let notice: HTMLElement | undefined;
    // Hides what is left and puts the retry below the list. A cell whose request is still open can
    // come back, because showing its book takes the class away again.
    const endList = () => {
      watch.end();
      for (const cell of list.querySelectorAll('.lazystory')) cell.classList.add('is-gone');
      notice = failureState(() => {
        scope.end();
        // First, so that the list never gets shorter, which would move it.
        for (const cell of list.querySelectorAll('.lazystory')) cell.classList.remove('is-gone');
        notice?.remove();
        // A new round with its own set, count of refusals and scope. It picks up the cells that
        // still carry the lazystory class, so filled ones aren't asked for again.
        this.fillCells(this.visit.inner());
      });
      list.after(notice);
    };
    const load = async (cell: HTMLElement) => {
      const find = async () => {
        // Added on each attempt, as a failed one has removed the cell.
        hopeful.add(cell);
        let book: BookRecord | null = null;
        try {
          book = await app.storyManager.findStory(cell.dataset.id!);
          return book;
        } finally {
          if (!book) hopeful.delete(cell);
          // The last hope is gone only when no book has come and no other cell is being asked for.
          // One found book stays in the set and keeps the list for good.
          if (!hopeful.size && !scope.isEnded) {
            scope.end();
            notice?.remove();
            list.replaceWith(failureState(() => this.didOpen(this.params)));
          }
        }
      };
      // Two kinds of failure are told apart here: null is an answer without a book, undefined a
      // request that was given up with an error.
      const book = await askUntilAnswered(scope, find).catch(() => undefined);
      if (book) this.showStoryItem(cell, book);
      else cell.classList.add('is-gone');
      // Only errors count as refusals, not missing books. The strict comparison lets the list end
      // once: the 6th refusal ends it, a 7th from a request under way does nothing more.
      if (book === undefined && ++refusals === MOST_REFUSALS) endList();
    };
    for (const cell of list.querySelectorAll<HTMLElement>('.lazystory'))
      whenSeen(watch, cell, () => load(cell));
  }

  private showStoryItem(cell: HTMLElement, book: BookRecord) {
    cell.classList.remove('lazystory', 'is-gone');
    const { comments = 0, likes = 0 } = this.stats.get(book.id) ?? {};
    // The record takes over the loaded counts, with likes even where they are hidden. Without
    // loaded counts it is left alone, or the zeros above would overwrite what it has.
    if (book.stats && this.stats.size)
      Object.assign(book.stats, { commentCount: comments, likeCount: likes });
    // Takes away the "Loading" label, which would otherwise go on hiding the title from screen
    // readers.
    cell.ariaLabel = null;
    setMarkup(cell, filteredStoryItem(book, this.countsOf(book.id), app.user.hasStoryProgress(book.id)));
  }

  /**
   * Sets every follow button from the follow service, after drawing and whenever the service
   * reports a change. It can run repeatedly, as it reads the author from the row and keeps nothing
   * itself.
   */
  private showFollows() {
    for (const button of this.el.querySelectorAll<HTMLElement>('.prompt-author-subscribe-button')) {
      const { id: creatorId } = button.parentElement!.dataset;
      const isFollowing = app.follows.isFollowing(creatorId!);
      setShown(button, !app.follows.isOwn(creatorId));
      button.classList.toggle('gray', isFollowing);
      // The last child is the text after the bell icon; setting the button's own text would remove
      // the icon.
      button.lastElementChild!.textContent = isFollowing ? 'Following' : 'Follow';
    }
  }

  /**
   * Finds the button around whatever was tapped, such as an icon or a title. Cells carry their id
   * from the start, so one that is still loading can be opened too.
   */
  private async handleEvent(target: Element) {
    const button = target.closest('button');
    if (!button) return;
    const { id: creatorId, username } = button.parentElement?.dataset ?? {};
    if (button.matches('.filtered-header-back')) this.goBack();
    else if (button.matches('.filtered-use-this-prompt')) this.useTemplate();
    else if (button.matches('.prompt-story:not(.noTouch), .filtered-story-item'))
      await this.openStory(button.dataset.id!);
    else if (button.matches('.prompt-author-item')) viewAuthor({ id: Number(creatorId), username });
    else if (button.matches('.prompt-share-button')) await whileLocked(button, () => this.shareTemplate());
    else if (button.matches('.prompt-author-subscribe-button'))
      await whileLocked(button, () => toggleFollow(Number(creatorId)));
  }

  private goBack() {
    const { filter, authorName, tag } = this.params;
    // The parameters may hold null where the navigation is given undefined.
    const place = { author: authorName ?? undefined, tag: tag ?? undefined };
    void app.getInstance().showPreviousInstantStoryScreen('FilteredStories', filter, place);
  }

  private useTemplate() {
    const { id, templateId, title } = this.templateBook ?? {};
    app.Managers.analytics.logEvent('use_this_template', {
      is_creator: Boolean(app.user.userData.authorId),
      has_email: Boolean(app.user.email),
      template: templateId,
      storyId: id,
      screen: SCREEN_TYPE.Filtered,
    });
    // Without the creation tools the template opens on the writers' page. With them its cover is
    // opened, or a search for its title when no id is known.
    if (!ENABLE_CREATION_TOOLS) platform.openInApp(writersPage(templateId), '_blank', WINDOW_OPEN_FEATURES);
    else if (id) void this.openStory(id);
    else void app.getInstance().showPromptSearchScreen(title);
  }

  private async shareTemplate() {
    // The reader has been told of a failure.
    await app.storyManager
      .shareStory(this.templateBook as BookRecord, SCREEN_TYPE.Filtered, true)
      .catch(() => undefined);
  }

  /**
   * Ids in UUID form come from the story manager, others are looked up as old stories. The flag is
   * cleared on failure as well, or no later tap would open anything.
   */
  private async openStory(id: string) {
    if (this.isOpeningStory) return;
    this.isOpeningStory = true;
    // Taken before the wait, so that a cover doesn't appear after the reader has left this list.
    const { visit } = this;
    const book = await (isUUID(id) ? app.storyManager.getStoryById(id) : recordOfOldStory(id)).finally(() => {
      this.isOpeningStory = false;
    });
    if (visit.isEnded) return;
    if (!book) return showNotice(GENERIC_FAILURE);
    void app.storyCover.show(book);
    app.Managers.analytics.logEvent('filtered_book_clicked', { book_uuid: id });
    if (book.isPrompt) logTemplateUse(book, 'filtered');
  }
}

/** The follow service tells the reader of a refusal and takes the change back. */
async function toggleFollow(creatorId: number) {
  const { follows } = app;
  if (follows.isFollowing(creatorId)) {
    await follows.unSubscribeToCreator(creatorId, '');
    // The state is read again after the call, since a refusal puts it back; the notice appears
    // only if the change held.
    if (!follows.isFollowing(creatorId)) showNotice('You have unfollowed');
    return;
  }
  await follows.subscribeToCreator(creatorId);
  if (!follows.isFollowing(creatorId)) return;
  await app.notificationPrompt.afterFollow({ location: 'filtered_follow', creatorId });
}
