/*
 * Fills the two tabs of books in a player's profile and settles which tab a profile opens on.
 * Opening draws loading shapes, asks for the landing tab and passes it to changeView, which awaits
 * the entries and the counts and then draws a view. Every new load ends the scope of the one
 * before, and open and changeView look at their scope after waiting, so a late answer never draws
 * over a newer choice. The lists are kept as promises by tab, so clear has to come before another
 * profile is opened.
 */
import { app } from '../../../app/registry';
import { PLAYER_PROFILE_TABS } from '../../../config/enumerations';
import { ENABLE_CREATION_TOOLS } from '../../../config/flags';
import { StatsigVariables } from '../../../config/statsig-variables';
import { log } from '../../../core/log';
import { Scope } from '../../../core/scope';
import { type TabChange, Tabs } from '../../../core/ui/components/tabs';
import { failureState, loadingShapes } from '../../../core/ui/load-states';
import { norvanStorage } from '../../../storage/norvan-storage';
import type { Shown } from '../player-profile-modal';
import { landingTab } from './landing-tab';
import { ownBooks } from './own-books';
import type { GridEntry } from './story-grid';
import { creatorStoryView, favoriteStoryView } from './story-views';
import './stories.css';

const { Favorites, WriterStories } = PLAYER_PROFILE_TABS;
const LAST_TAB = 'lastSelectedTabInPlayerOwnProfile';
const AVATAR_SCREENS = ['avatar', 'customUserAvatarCropper'];

async function getWriterStories({ isSelf, creatorId }: Shown): Promise<GridEntry[]> {
  if (!isSelf) return creatorId ? app.storyManager.getStoryIdsByAuthorId(creatorId) : [];
  const engine = app.Managers.engineService;
  await engine.whenAuthorized();
  // A reader who is no author gets an empty list, which leads to the empty notice and not to the
  // failure state.
  if (!engine.authorData?.id) return [];
  return ownBooks((await engine.getDraftsForCurrentAuthor()).books, ENABLE_CREATION_TOOLS);
}

async function getFavoriteStories({ playerId }: Shown): Promise<GridEntry[]> {
  const answer = playerId ? await app.Managers.serverGateway.getFavoriteStories(playerId) : undefined;
  // Ids become strings because the grid tells an id from an own book by its type; a number would
  // be taken for a book.
  return answer?.stories?.map(String) ?? [];
}

/** Covers show without their counts when those can't be had. */
async function getStats() {
  const counts = await app.storyManager.getShowcaseCounts().catch(() => null);
  return new Map(counts?.map(entry => [entry.bookId, entry]));
}

/** A profile's two tabs of books. */
export class PlayerInfoView {
  readonly tabs = new Tabs();
  /** By tab, until the next profile. A list that failed is forgotten. */
  private lists = new Map<string, Promise<GridEntry[]>>();
  private shown: Shown | undefined;
  /** Ends when another tab or profile is wanted. */
  private scope = new Scope();

  constructor(
    slot: HTMLElement,
    private readonly content: HTMLElement,
  ) {
    this.tabs.update([
      { id: Favorites, name: 'FAVORITES' },
      { id: WriterStories, name: 'GAMES' },
    ]);
    this.tabs.appendTo(slot);
    this.tabs.on('change', event => {
      const { next } = (event as CustomEvent<TabChange>).detail;
      app.Managers.analytics.logEvent(next === Favorites ? 'profile_tab_favorites' : 'profile_tab_games');
      void this.changeView(next);
    });
  }

  clear() {
    this.shown = undefined;
    this.lists = new Map();
    // Without an active tab refresh does nothing until a tab has been opened again.
    this.tabs.active = undefined;
    this.showLoading();
  }

  /** Opens the landing tab, unless the reader chooses one meanwhile. */
  async open(shown: Shown, forceTab?: string | null) {
    this.shown = shown;
    const scope = this.showLoading();
    const tab = await landingTab({
      isSelf: shown.isSelf,
      forceTab,
      isAfterAvatar: AVATAR_SCREENS.includes(app.getInstance().previousScreenClassName),
      storedTab: norvanStorage.get(LAST_TAB),
      configuredTab: () =>
        app.Managers.statsigManager.get(StatsigVariables.PlayerOwnProfileDefaultLandingTab),
      // The list asked for here stays in the map, so opening the games tab afterwards doesn't
      // request it twice.
      hasBooks: async () => (await this.list(WriterStories, shown)).length > 0,
    }).catch(() => Favorites);
    // A tab chosen during the wait has ended this scope through showLoading, and the landing tab
    // must not replace it.
    if (!scope.isEnded) void this.changeView(tab);
  }

  /** Draws the open tab anew, from the lists that are there. */
  refresh() {
    if (this.tabs.active) void this.changeView(this.tabs.active);
  }

  private async changeView(tab: string): Promise<void> {
    const { shown } = this;
    if (!shown) return;
    const scope = this.showLoading();
    this.tabs.active = tab;
    // Only the reader's own profile remembers its tab; looking at others leaves the stored one
    // alone.
    if (shown.isSelf) norvanStorage.set(LAST_TAB, tab);
    try {
      const [entries, stats] = await Promise.all([this.list(tab, shown), getStats()]);
      if (scope.isEnded) return;
      const view = tab === Favorites ? favoriteStoryView : creatorStoryView;
      this.content.replaceChildren(view(scope, { ...shown, entries, stats }));
    } catch (error) {
      log.warn(`[PROFILE] The books of the tab "${tab}" could not be loaded.`, error);
      // The retry asks the server anew, since list has already dropped the rejected promise.
      if (!scope.isEnded) this.content.replaceChildren(failureState(() => this.changeView(tab)));
    }
  }

  private list(tab: string, shown: Shown) {
    // The map is held locally, so that a failure arriving after clear removes the entry from the
    // old map and not from the next profile's.
    const { lists } = this;
    const list = lists.get(tab) ?? (tab === Favorites ? getFavoriteStories : getWriterStories)(shown);
    lists.set(tab, list);
    list.catch(() => lists.delete(tab));
    return list;
  }

  private showLoading() {
    this.scope.end();
    this.scope = new Scope();
    this.content.replaceChildren(loadingShapes('covers', 3));
    return this.scope;
  }
}
