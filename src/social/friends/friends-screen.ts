/*
 * Runs the friends screen with its three tabs: the friends, the search and suggestions, and the
 * incoming requests. A tab's load, a search and an action each start a run of work, fetch through
 * app.friends, keep the fetched lists in fields and draw only while the run is the newest.
 * setViewState decides which areas show. The kept lists also tell which buttons a search result
 * gets, so an action is followed by a fetch of lists it may have changed. Taps in the body arrive
 * at one handler, which reads the action and the player from data-id.
 */
import type { SocialUser } from '../../account/social-user';
import { pageScope } from '../../app/page-scope';
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { SCREEN_TYPE, VIEWSTATE } from '../../config/enumerations';
import { USERNAME_MAX_LIMIT, USERNAME_MIN_LIMIT } from '../../config/limits';
import { sameId } from '../../core/data/same-id';
import { Latest, type Run } from '../../core/latest';
import { log } from '../../core/log';
import { getLevelDataByXp } from '../../core/rules/progression';
import { List } from '../../core/ui/components/list';
import { type TabChange, Tabs } from '../../core/ui/components/tabs';
import { ConfirmModal } from '../../core/ui/dialogs/confirm-modal';
import { TextInputModal } from '../../core/ui/dialogs/text-input-modal';
import { failureState, loadingShapes } from '../../core/ui/load-states';
import { partsOf, setShown } from '../../core/ui/parts';
import { Screen } from '../../core/ui/screen';
import { tellTryAgain } from '../notices';
import { freshPictures } from '../people/fresh-pictures';
import { backToProfile } from '../profile/back-to-profile';
import { ActivityLog } from './activity-log';
import { FRIENDS_CHANGED_EVENT, REQUEST_COUNT_EVENT } from './friend-events';
import { type FriendAction, FriendListItem, type FriendRowContent } from './friend-list-item';
import { friendsScreen } from './friends-screen.template';
import './friends-screen.css';

declare module '../../app/registry' {
  interface Views {
    friends: FriendsScreen;
  }
}

type TabId = 'friends' | 'invite' | 'requests';
type Describe = (user: SocialUser) => FriendRowContent;

const BANNER = 'Invite friends & each of you will earn a reward when they join!';
const { LOADING, READY, UPDATING } = VIEWSTATE;

/**
 * Method names of app.friends by action. There is no entry for "friends", which is a label rather
 * than something to do, so act can't be called with it.
 */
const SERVICE_CALLS = {
  add: 'createOutgoingRequest',
  cancel: 'cancelOutgoingRequest',
  accept: 'acceptIncomingRequest',
  reject: 'rejectIncomingRequest',
} as const;

/**
 * The id stays the bare action and the suffix goes into the text alone: cancel with " request"
 * reads "cancel request", yet a tap still finds "cancel".
 */
const buttons = (ids: FriendAction[], suffix = '') => ({
  buttons: ids.map(id => ({ id, text: id + suffix })),
});

/**
 * The default covers a missing activity and the ?? a null one; either way both texts come out
 * empty.
 */
const asFriend: Describe = ({ lastActivity = {} }) => {
  const [status, timestamp] = ActivityLog.predicateFromActivity(lastActivity ?? {}, true);
  return { status, timestamp };
};
const asRequest: Describe = () => ({ status: 'sent you a friend request', ...buttons(['reject', 'accept']) });
const asSuggestion: Describe = ({ experience }) => ({
  level: getLevelDataByXp(experience)?.level,
  ...buttons(['add']),
});

/** The player's friends, the ways to find more, and the requests that wait for an answer. */
export class FriendsScreen extends Screen {
  private readonly part = partsOf(this.el);
  private readonly tabs = new Tabs();
  private readonly searchDialog = new TextInputModal();
  private readonly fresh = freshPictures();
  private readonly mainList = this.createList();
  private readonly results = this.createList();
  private readonly suggestions = this.createList();
  private readonly sentRequests = this.createList();
  /** A tab's load, a search or an action: only the newest one draws. */
  private readonly work = new Latest();
  /**
   * Kept apart from work, so that asking for more suggestions doesn't outdate a tab's load or an
   * action.
   */
  private readonly suggesting = new Latest();
  private tab: TabId = 'invite';
  /**
   * The query of the last drawn results; updateInvite empties it, and updateAfter uses it to
   * repeat the search.
   */
  private lastSearch = '';
  private removeBackHook = () => {};
  /**
   * Fetched lists are stored even by a stale run; performSearch looks people up in all three.
   */
  private friendsList: SocialUser[] = [];
  private pendingFriendRequestsList: SocialUser[] = [];
  private incomingFriendRequestsList: SocialUser[] = [];

  override get className() {
    return 'friends-screen';
  }

  protected override get template() {
    return friendsScreen(app.clientConfig.getValue(CLIENT_CONFIG.InviteRewardInfo, 'bannerText') || BANNER);
  }

  protected override didLoad() {
    const { part } = this;
    Object.assign(this.searchDialog, { minLength: USERNAME_MIN_LIMIT, maxLength: USERNAME_MAX_LIMIT });
    this.tabs.appendTo(part('friends-tabs'));
    this.mainList.appendTo(part('friends-main'));
    this.results.appendTo(part('friends-results'));
    this.suggestions.insertBefore(part('friends-more'));
    this.sentRequests.appendTo(part('friends-sent'));
    this.tabs.on('change', event => this.changeTab((event as CustomEvent<TabChange>).detail.next as TabId));
    part('friends-body').onclick = event => this.tap(event.target as Element);
    pageScope.listen(window, REQUEST_COUNT_EVENT, () => this.updateTabs());
    pageScope.listen(window, FRIENDS_CHANGED_EVENT, () => this.el.isConnected && this.changeTab(this.tab));
  }

  override didOpen() {
    this.removeBackHook = backToProfile();
    this.updateTabs();
    // Only this hash opens the requests; with any other the screen begins on the invite tab.
    void this.changeTab(location.hash === '#friends/requests' ? 'requests' : 'invite');
    const parameters = { player_id: app.user.id, screen: SCREEN_TYPE.Friends, icon_button: true };
    app.Managers.analytics.logEvent('social_contacts_button_shown', parameters);
  }

  override didClose() {
    this.removeBackHook();
    this.work.cancel();
  }

  private createList() {
    return new List<SocialUser, FriendListItem, Describe>(FriendListItem, (row, user, describe) =>
      row.update({ ...user, pic: this.fresh(user.pic) }, describe(user)),
    );
  }

  private updateTabs() {
    this.tabs.update([
      { id: 'friends', name: 'FRIENDS' },
      { id: 'invite', name: 'INVITE' },
      { id: 'requests', name: 'REQUESTS', badge: app.friends.friendRequestCount },
    ]);
  }

  private async changeTab(tab: TabId): Promise<void> {
    const run = this.work.start();
    const { router } = app.getInstance();
    // Set before the first wait: updateFriends and updateRequests compare this.tab with their own
    // tab when their answers come.
    this.tabs.active = this.tab = tab;
    // The tabs share one step of the history.
    if (location.hash.startsWith('#friends')) router.replace(`friends/${tab}`);
    else router.write(`friends/${tab}`);
    this.setViewState(LOADING);
    const refreshes = {
      friends: this.updateFriends,
      invite: this.updateInvite,
      requests: this.updateRequests,
    };
    try {
      await refreshes[tab].call(this, run);
      if (!run.isStale) this.setViewState(READY);
    } catch (error) {
      log.warn('[FRIENDS] The tab could not be loaded.', error);
      if (!run.isStale)
        this.setViewState(
          LOADING,
          failureState(() => this.changeTab(tab)),
        );
    }
  }

  /**
   * The invite area is shown in every state of its tab, while the main list hides during LOADING.
   * UPDATING keeps the content and makes it inert. Only LOADING goes on to empty the results and
   * hide the sent requests, so a search or an action leaves the earlier rows in sight until new
   * ones are drawn.
   */
  private setViewState(state: VIEWSTATE, placeholder = loadingShapes('rows', 5)) {
    const { part } = this;
    const isInvite = this.tab === 'invite';
    part('friends-body').inert = state === UPDATING;
    setShown(part('friends-invite'), isInvite);
    setShown(part('friends-main'), !isInvite && state !== LOADING);
    part('friends-state').replaceChildren(state === LOADING ? placeholder : '');
    if (state !== LOADING) return;
    this.clearResults();
    setShown(part('friends-sent'), false);
  }

  /** Dims the screen for an action or a search. */
  private async whileUpdating(work: (run: Run) => Promise<unknown>) {
    // A newer run, such as another tab's load, sets the state itself, so a stale one must not end
    // that loading with READY. An error becomes a notice and the old content stays.
    const run = this.work.start();
    this.setViewState(UPDATING);
    await work(run).catch(tellTryAgain);
    if (!run.isStale) this.setViewState(READY);
  }

  private async updateFriends(run: Run) {
    this.friendsList = await app.friends.listFriends();
    // This also runs on the invite tab through updateRelations; there the friends are stored and
    // the main list is left undrawn.
    if (run.isStale || this.tab !== 'friends') return;
    this.showMainList(this.friendsList, asFriend, 'Your friends', 'Invite your friends and play together!');
  }

  private async updateRequests(run: Run) {
    const requests = await app.friends.listIncomingRequests();
    this.incomingFriendRequestsList = requests;
    if (run.isStale || this.tab !== 'requests') return;
    this.showMainList(requests, asRequest, 'Waiting for approval', 'You have no pending requests');
  }

  private async updateOutgoingRequests(run: Run) {
    const requests = await app.friends.listOutgoingRequests();
    this.pendingFriendRequestsList = requests;
    if (run.isStale) return;
    this.sentRequests.update(requests, () => buttons(['cancel']));
    setShown(this.part('friends-sent'), requests.length > 0);
  }

  private updateRelations(run: Run) {
    return Promise.all([this.updateFriends(run), this.updateRequests(run), this.updateOutgoingRequests(run)]);
  }

  private async updateInvite(run: Run) {
    await this.updateRelations(run);
    if (run.isStale) return;
    this.lastSearch = '';
    this.results.update([], asSuggestion);
    // Not awaited, so the tab becomes ready while the suggestions still show loading shapes.
    void this.loadSuggestions();
    this.part('friends-invite-heading').textContent = 'Find new friends to play together!';
  }

  private showMainList(users: SocialUser[], describe: Describe, heading: string, emptyHeading: string) {
    this.mainList.update(users, describe);
    this.part('friends-main-heading').textContent = users.length ? heading : emptyHeading;
  }

  /** Without an answer the earlier suggestions stay. */
  private async loadSuggestions() {
    const { part } = this;
    const run = this.suggesting.start();
    setShown(part('friends-suggestions'), true);
    setShown(part('friends-suggested'), false);
    part('friends-suggestions-state').replaceChildren(loadingShapes('rows', 5));
    const users = await app.friends.listSuggestedFriends().catch(() => null);
    if (run.isStale) return;
    if (users) this.suggestions.update(users, asSuggestion);
    part('friends-suggestions-state').replaceChildren();
    setShown(part('friends-suggested'), true);
  }

  private clearResults() {
    this.suggesting.cancel();
    setShown(this.part('friends-suggestions'), false);
    this.part('friends-invite-heading').textContent = '';
    this.results.update([], asSuggestion);
  }

  private async performSearch(run: Run, query: string) {
    // The relations are fetched along with the matches, because the buttons below depend on them
    // and need current lists.
    const [users] = await Promise.all([app.friends.search(query), this.updateRelations(run)]);
    if (run.isStale) return;
    this.lastSearch = query;
    this.clearResults();
    this.part('friends-invite-heading').textContent =
      `${users?.length ? 'Results' : 'No results'} for "${query}"`;
    this.results.update(users, ({ id }) => {
      // The first match wins: a friend gets the plain label, somebody already asked gets "cancel
      // request", somebody who asked gets "reject request" and "accept request", and everybody
      // else gets "add".
      const isIn = (list: SocialUser[]) => list.some(user => sameId(user.id, id));
      if (isIn(this.friendsList)) return buttons(['friends']);
      if (isIn(this.pendingFriendRequestsList)) return buttons(['cancel'], ' request');
      return isIn(this.incomingFriendRequestsList)
        ? buttons(['reject', 'accept'], ' request')
        : buttons(['add']);
    });
  }

  private async askForSearch() {
    if (this.searchDialog.isOpen()) return;
    const query = await this.searchDialog.open({ title: 'Search for players' });
    if (query) await this.whileUpdating(run => this.performSearch(run, query));
  }

  private async act(action: keyof typeof SERVICE_CALLS, playerId: string) {
    // Asked before whileUpdating, so the screen isn't made inert, nor a running load outdated,
    // while the player decides.
    if (action === 'reject' && !(await new ConfirmModal().open('Decline this friend request?'))) return;
    await this.whileUpdating(async run => {
      // A refusal becomes a flag instead of an error, so the lists are still fetched afterwards.
      const isRefused = await app.friends[SERVICE_CALLS[action]](playerId).then(
        () => false,
        error => {
          tellTryAgain(error);
          return true;
        },
      );
      // After a refusal too: the other player may have withdrawn the request.
      await this.updateAfter(run, action, isRefused).catch(error => {
        log.warn('[FRIENDS] The lists could not be loaded again.', error);
        // After a success the old rows may be wrong, so the whole tab loads again. That starts a
        // newer run, which keeps whileUpdating from setting READY over its loading shapes. After a
        // refusal the player has already been told, and the old rows stay.
        if (!isRefused && !run.isStale) void this.changeTab(this.tab);
      });
    });
  }

  private updateAfter(run: Run, action: FriendAction, isRefused: boolean) {
    // Outside the invite tab only the incoming list is fetched. On it, accepting somebody found by
    // a search for "kit" repeats that search, so the result gets its new buttons. A request sent
    // from those results ends the search instead: updateInvite clears it and loads suggestions.
    // After a refusal outside a search just the relations are fetched.
    if (this.tab !== 'invite') return this.updateRequests(run);
    const isAnswer = action === 'accept' || action === 'reject';
    if (this.lastSearch && (isAnswer || isRefused)) return this.performSearch(run, this.lastSearch);
    // New suggestions would put somebody else under the finger that tries again.
    return isRefused ? this.updateRelations(run) : this.updateInvite(run);
  }

  private tap(target: Element) {
    const button = target.closest('button');
    if (!button) return;
    const playerId = button.closest<HTMLElement>('.friend-row')?.dataset.id;
    // The picture button has no data-id of its own, so a tap on it has a player without an action
    // and opens the profile. The "friends" label has an action but matches none of the branches,
    // so a tap on it does nothing.
    const action = button.dataset.id as FriendAction | undefined;
    if (button.matches('.friends-connect')) void app.showContacts(SCREEN_TYPE.Friends, true);
    else if (button.matches('.friends-search')) void this.askForSearch();
    else if (button.matches('.friends-more')) void this.loadSuggestions();
    else if (playerId && !action) void app.viewPlayerProfile(playerId);
    else if (playerId && action && action !== 'friends') void this.act(action, playerId);
  }
}
