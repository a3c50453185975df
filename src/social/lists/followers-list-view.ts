/*
 * Shows one of two follow lists, chosen by a tab, on top of the loading, searching and drawing
 * that `PeopleListView` does. The page's data names the tab; `showTabs` copies it to
 * `tabSelected`, which then decides what `request` asks the server for, which empty text appears
 * and what a follow is reported under. A change of tab goes the other way: it is written to the
 * data first and then starts a new load.
 */
import { app } from '../../app/registry';
import { SCREEN_TYPE } from '../../config/enumerations';
import { formatForLargeNumber } from '../../core/text/formats';
import type { TabChange } from '../../core/ui/components/tabs';
import { setShown } from '../../core/ui/parts';
import { type ListEntry, PeopleListView } from './people-list-view';

/**
 * These values are at once the tab ids, the `tab` kept in the page's data and the `followedFrom`
 * of a follow.
 */
const { Followers, Following } = SCREEN_TYPE;

/** Who follows a player or creator, and whom they follow. */
export class FollowersListView extends PeopleListView {
  private static shared: FollowersListView | undefined;
  /** A list without tabs keeps the one of the page's last use. */
  private tabSelected: string = Following;

  static get sharedInstance() {
    FollowersListView.shared ??= new FollowersListView();
    return FollowersListView.shared;
  }

  constructor() {
    super();
    this.tabs.on('change', event => {
      const { prev, next } = (event as CustomEvent<TabChange>).detail;
      if (next === prev) return;
      // Both are set before the load: `request` picks the list by `tabSelected`, and `showTabs`,
      // which runs again after the answer, would go back to the old tab if `data.tab` still held
      // it.
      this.data.tab = this.tabSelected = next;
      void this.load();
    });
  }

  protected get followSource() {
    return { followedFrom: this.tabSelected, location: 'profile_follow' };
  }

  protected get emptyText() {
    const name = this.data.profileName ?? this.data.title ?? '';
    return this.tabSelected === Followers
      ? `${name} does not yet have any followers.\n\nBe the first person to follow them!`
      : `${name} is not yet following anyone.`;
  }

  protected showTabs() {
    const hasTabs = !this.info.settings?.isTabsHidden;
    setShown(this.part('people-list__tabs'), hasTabs);
    if (!hasTabs) return;
    const { tab = Followers, followersCount = 0, followingCount = 0 } = this.data;
    this.tabs.update([
      { id: Followers, name: `${formatForLargeNumber(followersCount)} Followers` },
      { id: Following, name: `${formatForLargeNumber(followingCount)} Following` },
    ]);
    this.tabs.active = this.tabSelected = tab;
  }

  protected async request(custom: ListEntry[] | undefined) {
    // A page with hidden tabs makes no server call: it shows the given rows, or none.
    if (custom || this.info.settings?.isTabsHidden) return () => custom ?? [];
    // Held from before the wait, so that a late answer writes its counts to the page that asked,
    // even if `setState` has put another page's data in place since.
    const { data } = this;
    const { creatorId = null, playerId = null } = data;
    const server = app.Managers.serverGateway;
    if (this.tabSelected === Following) {
      const { profileFollowing = [] } = await server.getFollowingListForProfile(creatorId, playerId);
      // The length of the list replaces the earlier count, and the `showTabs` after the load draws
      // it.
      data.followingCount = profileFollowing.length;
      return () => profileFollowing;
    }
    const answer = await server.getFollowersListForProfile(creatorId, playerId);
    const { followersList = [], followingCount = 0 } = answer;
    Object.assign(data, { followersCount: followersList.length, followingCount });
    return () => followersList;
  }
}
