/*
 * Loads a list of people, draws it through an infinite scroller and lets the user search it, open
 * a profile or follow a creator. A page's state comes in through `setState`, and `connected` then
 * starts `load`, which gets the rows from the subclass's `request` into `entries`. `filter` picks
 * the matching ones and `show` makes them `activeData`, from which the scroller draws rows by
 * their place. `entryOfRow` leads from a drawn row back to its person, for taps and for changes of
 * the follow state. `disconnected` cancels the load and empties the list, but the element and the
 * scroller object are kept for the next page.
 */
import type { FollowListEntry, PatronListEntry } from '../../../contracts/game-server/profiles';
import { app } from '../../app/registry';
import { INFINITE_SCROLLER_TYPE } from '../../config/enumerations';
import { El } from '../../core/elements';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { createElement } from '../../core/markup';
import { Scope } from '../../core/scope';
import { SearchField } from '../../core/ui/components/search-field';
import { Tabs } from '../../core/ui/components/tabs';
import { setPicture } from '../../core/ui/framed-picture';
import { InfiniteScroller } from '../../core/ui/lists/infinite-scroller';
import type { InfiniteScrollerSource } from '../../core/ui/lists/infinite-scroller-source';
import { emptyState, failureState, loadingShapes } from '../../core/ui/load-states';
import type { PageView } from '../../core/ui/pages/page-view';
import { partsOf, setShown } from '../../core/ui/parts';
import { toggleFollow } from '../people/toggle-follow';
import { peopleList, personRow } from './people-list.template';
import { pictureAddress } from './picture-address';
import '../../core/ui/person-row.css';
import './people-list.css';

/** A row of any of the lists. */
export type ListEntry = Partial<FollowListEntry & PatronListEntry> & {
  /** The place in the order by hearts. */
  rankNum?: number;
  /** Makes this the row that stands for the patrons who are only counted. */
  anonymousCount?: number;
};

/** A person as the message center's activities name them. */
export interface ListedUser {
  username?: string;
  playerId?: string | null;
  avatarUrl?: string | null;
  isCreator?: boolean;
  creatorId?: number | string | null;
  following?: boolean;
  anonymous?: boolean;
  isPrimary?: boolean;
  rank?: number;
}

export interface ListViewData {
  playerId?: string | null;
  creatorId?: number | null;
  profileName?: string;
  profileImage?: string;
  /** In place of the profile's name. */
  title?: string;
  /** The page writes the chosen tab and the counts back, so that they are there when it returns. */
  tab?: string;
  followersCount?: number;
  followingCount?: number;
  patronsCount?: number;
  /** The rows of a custom list. */
  list?: ListedUser[] | ListEntry[];
  /** The activity that a custom list belongs to. */
  itemId?: string | number;
  type?: string;
}

/**
 * `isCustomList` takes the rows from `list` in place of the server. `shouldFormatData` says that
 * they are still `ListedUser` objects; the first load converts them and clears the flag.
 */
export interface PeopleListState {
  listViewData: ListViewData;
  settings?: Partial<
    Record<'isCustomList' | 'isTabsHidden' | 'isSearchHidden' | 'shouldFormatData', boolean>
  >;
}

/**
 * Brings a `ListedUser` to the field names of the server's rows. A creator id of "42" becomes 42,
 * while null, 0 or text that is no number becomes '', which the rest of the page reads as no
 * creator.
 */
const formatListItemData = (user: ListedUser): ListEntry => ({
  username: user.username,
  player_id: user.playerId ?? '',
  avatar_url: user.avatarUrl ?? '',
  is_creator: user.isCreator,
  creator_id: Number(user.creatorId) || '',
  following: user.following,
  anonymous: user.anonymous,
  is_primary: user.isPrimary,
  rank: user.rank,
});

const formatFollow = ({ creator_id: creatorId, following }: ListEntry) => ({ creatorId, following });

/** A page with a list of people to search, open and follow. One object serves every place in the page stack. */
export abstract class PeopleListView implements PageView<PeopleListState>, InfiniteScrollerSource<number> {
  readonly usesCustomHeader = true;
  protected readonly el = createElement(peopleList());
  protected readonly part = partsOf(this.el);
  protected readonly tabs = new Tabs();
  protected info: PeopleListState = { listViewData: {} };
  /** Everybody of the last load. */
  protected entries: ListEntry[] = [];
  /**
   * The rows that the search leaves, in the order shown; the scroller's places point into this
   * array and not into `entries`.
   */
  private activeData: ListEntry[] = [];
  private readonly rows = this.part('people-list__rows');
  private readonly field = new SearchField('Search by username', 50);
  /**
   * Written by `render` each time it fills a row. Being weak, it does not keep dropped rows in
   * memory.
   */
  private readonly entryOfRow = new WeakMap<Element, ListEntry>();
  private readonly loading = new Latest();
  private scroller: InfiniteScroller<number> | undefined;
  /** The rows of the list before: every letter of a search starts a new list. */
  private spareRows: HTMLElement[] = [];
  private scope = new Scope();

  /** Draws the tab row from `data`. */
  protected abstract showTabs(): void;
  /** Asks for the rows, unless they are given. What it returns is run only if the answer is still wanted. */
  protected abstract request(custom: ListEntry[] | undefined): Promise<() => ListEntry[]>;
  protected abstract get emptyText(): string;
  protected abstract get followSource(): Parameters<typeof toggleFollow>[2];

  constructor() {
    this.tabs.appendTo(this.part('people-list__tabs'));
    this.part('people-list__search').prepend(this.field);
    this.part('people-list__back').onclick = () =>
      this.el.dispatchEvent(new Event('close', { bubbles: true }));
    this.part('people-list__cancel').onclick = () => this.cancelSearch();
    this.field.oninput = () => this.filter(this.field.value);
    this.field.onfocus = () => {
      this.field.value = '';
      this.part('people-list__search').classList.add('is-searching');
    };
    this.rows.onclick = event => this.tapRow(event.target as Element);
  }

  protected get data() {
    return this.info.listViewData;
  }

  getElement() {
    return this.el;
  }

  /**
   * Hands back the same object that `setState` got, including the tab, counts and converted list
   * written to it since.
   */
  getState() {
    return this.info;
  }

  /**
   * Has to come before `connected`, because the load reads `info` for its settings and ids.
   */
  setState(info: PeopleListState) {
    this.info = info;
    this.part('people-list__title').textContent = this.data.title ?? this.data.profileName ?? '';
    setShown(this.part('people-list__search'), !info.settings?.isSearchHidden);
    this.showTabs();
  }

  connected() {
    // Ends the earlier watcher first, so that connecting twice in a row does not leave two of
    // them.
    this.scope.end();
    this.scope = new Scope();
    this.scope.add(
      app.follows.watch(() => {
        // Placeholders are among these children too; they have no entry, and `showFollow` passes
        // over them.
        for (const row of this.rows.children) this.showFollow(row);
      }),
    );
    void this.load();
  }

  disconnected() {
    this.scope.end();
    this.loading.cancel();
    // The disposed scroller stays in its field, and the next `show` restarts it.
    this.scroller?.dispose();
    this.entries = this.activeData = [];
    this.rows.replaceChildren();
  }

  getMessageCount() {
    return this.activeData.length;
  }

  /** The scroller's items are places in `activeData`, counted from 1: it copies what it is given. */
  async fetch(_type: unknown, _index: number, loaded: number) {
    // `loaded` is the number of places the scroller already has: with five rows and two loaded,
    // this gives 3, 4 and 5.
    return this.places.slice(loaded);
  }

  createTombstone() {
    return El('div', 'person-row tombstone');
  }

  render(place: number, row = this.spareRows.pop() ?? createElement(personRow())) {
    // Place 1 is index 0. A place beyond the end of the list gives an empty entry and so a blank
    // row.
    const entry = this.activeData[place - 1] ?? {};
    const { player_id, creator_id, anonymousCount, username = '' } = entry;
    // Either id will do. The counting record has neither, so it gets a text but no place, picture
    // or profile to open.
    const isSomebody = Boolean(player_id || creator_id);
    const part = partsOf(row);
    // Must come before `showFollow`, which looks the entry up by the row. A reused row would
    // otherwise show the button of its former person.
    this.entryOfRow.set(row, entry);
    row.classList.toggle('is-blank', !isSomebody && !anonymousCount);
    part('person-row__place').textContent = isSomebody ? this.placeLabel(entry) : '';
    part('person-row__name').textContent = anonymousCount ? `${anonymousCount} anonymous users` : username;
    Object.assign(part('person-row__picture'), {
      disabled: !isSomebody,
      ariaLabel: `Profile of ${username}`,
    });
    setPicture(row, isSomebody ? pictureAddress(entry.avatar_url) : '');
    this.showFollow(row);
    return row;
  }

  /**
   * Empty unless a subclass numbers its rows, as the patrons list does when sorted by hearts.
   */
  protected placeLabel(_entry: ListEntry) {
    return '';
  }

  protected async load(): Promise<void> {
    const run = this.loading.start();
    const { settings, listViewData: data } = this.info;
    // Taken before the request: a follow made during the wait may be missing from the answer, so
    // the answer must not count as newer than this.
    const askedAt = performance.now();
    // While this is empty `filter` returns at once, so typing during the load cannot replace the
    // loading shapes.
    this.entries = [];
    this.clearSearch();
    this.show([], loadingShapes('rows', 8));
    // The converted rows go back into the page's data, and the flag is cleared with them. On a
    // return to the page a second conversion would look for `playerId` in rows that now have
    // `player_id`, and lose the ids.
    if (settings?.shouldFormatData) {
      data.list = (data.list as ListedUser[] | undefined)?.map(formatListItemData);
      settings.shouldFormatData = false;
    }
    try {
      // A custom page without a list passes an empty array, which is truthy, so `request` still
      // treats it as given and does not ask the server.
      const take = await this.request(
        settings?.isCustomList ? ((data.list ?? []) as ListEntry[]) : undefined,
      );
      // The subclass's last step and everything drawn below belong to the newest load; an answer
      // overtaken by another load, or by leaving the page, stops here.
      if (run.isStale) return;
      this.entries = take();
      // A given list is as old as the page that it came from.
      if (!settings?.isCustomList) app.follows.learn(this.entries.map(formatFollow), askedAt);
      // A second time, since `request` may have written new counts to the data.
      this.showTabs();
      if (!this.entries.length) this.show([], emptyState({ drawing: 'person', text: this.emptyText }));
      // Applies what was typed during the load. With no entries it does nothing, which leaves the
      // empty state just shown in place.
      this.filter(this.field.value);
    } catch (error) {
      log.warn('[PROFILE] The list could not be loaded.', error);
      if (!run.isStale)
        this.show(
          [],
          failureState(() => this.load()),
        );
    }
  }

  /** Ends the search and shows everybody. */
  protected cancelSearch() {
    this.clearSearch();
    this.filter('');
  }

  /**
   * Setting `value` from code fires no `input` event, so the list does not change here; the
   * callers redraw it themselves.
   */
  private clearSearch() {
    this.field.blur();
    this.field.value = '';
    this.part('people-list__search').classList.remove('is-searching');
  }

  private filter(text: string) {
    if (!this.entries.length) return;
    const wanted = text.trim().toLowerCase();
    // " AN " finds "Hannah". An entry without a username matches only a blank search, so the row
    // of anonymous patrons disappears as soon as something is typed.
    const found = this.entries.filter(({ username }) => !wanted || username?.toLowerCase().includes(wanted));
    this.show(found, found.length ? '' : emptyState({ drawing: 'search', text: 'No search results' }));
  }

  private get places() {
    return this.activeData.map((_, index) => index + 1);
  }

  private show(entries: ListEntry[], state: HTMLElement | '') {
    // Comes first, because `places` below and every `render` read it.
    this.activeData = entries;
    this.part('people-list__state').replaceChildren(state);
    // Collected before the rows are taken out, after which the query would find none. Placeholders
    // are left out, as they lack the parts that `render` fills.
    this.spareRows = [...this.rows.querySelectorAll<HTMLElement>('.person-row:not(.tombstone)')];
    this.rows.scrollTop = 0;
    this.rows.replaceChildren();
    const run = [this.rows, this, INFINITE_SCROLLER_TYPE.LIMITED_ITEMS, this.places] as const;
    if (this.scroller) this.scroller.restart(...run);
    else this.scroller = new InfiniteScroller(...run);
    // Spare rows serve only what is drawn during the restart itself; later, `render` builds a new
    // row unless the scroller passes one.
    this.spareRows = [];
  }

  private showFollow(row: Element) {
    const entry = this.entryOfRow.get(row);
    if (!entry) return;
    const button = partsOf(row)('person-row__follow');
    const { creator_id, is_creator } = entry;
    // Only creators can be followed, and not by themselves. `Number` lets an id given as text
    // match the user's own numeric one.
    const isOffered = Boolean(is_creator && creator_id && Number(creator_id) !== app.user.userData.authorId);
    setShown(button, isOffered);
    if (!isOffered) return;
    const isFollowing = app.follows.isFollowing(creator_id!);
    button.classList.toggle('button--primary', !isFollowing);
    button.classList.toggle('button--secondary', isFollowing);
    button.lastElementChild!.textContent = isFollowing ? 'Following' : 'Follow';
  }

  /**
   * One listener serves the whole list. The button has to be a direct child of its row, since the
   * entry is looked up by the button's parent; a tap beside the buttons does nothing.
   */
  private tapRow(target: Element) {
    const button = target.closest('button');
    const entry = button && this.entryOfRow.get(button.parentElement!);
    if (!entry) return;
    const creatorId = Number(entry.creator_id);
    if (button.matches('.person-row__follow')) void toggleFollow(button, creatorId, this.followSource);
    else if (entry.player_id) void app.viewPlayerProfile(entry.player_id);
    else void app.viewPlayerProfile(null, { creatorId, username: entry.username });
  }
}
