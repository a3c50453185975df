/*
 * Shows the paged list of activity and answers taps on it. Each page that arrives first teaches
 * the follow service about the people in it, then moves the seen marks and the badge count forward
 * if the view is still open. ActivityRows draws the rows; a change of follows redraws only their
 * buttons, a change of blocks the whole list. One click handler on the panel finds the tapped row
 * and picks the action from the part that was hit and the item's type. Listeners live as long as
 * the view's scope, and the steps that open a book or a list of people check it again after their
 * wait.
 */
import type {
  ActivityItem,
  FollowActivity,
  LikeActivity,
  PatronActivity,
  ReleaseActivity,
  ReplyActivity,
} from '../../../../contracts/game-server/inbox';
import { app } from '../../../app/registry';
import { tellNetworkFailure } from '../../../app/tell-network-failure';
import { log } from '../../../core/log';
import { viewManager } from '../../../core/ui/pages/view-manager';
import { Toast } from '../../../core/ui/toast';
import { whileLocked } from '../../../core/ui/while-locked';
import { popStar, pressedMessageStar } from '../../comments/actions/star';
import { messageCenterManager } from '../../mail/managers';
import { watchBlocks } from '../../people/blocked-players';
import { toggleFollow } from '../../people/toggle-follow';
import { emptyTab } from '../message-center.template';
import { PagedList } from '../paged-list';
import { openMessageMenu } from '../threads/message-controls';
import type { View } from '../view';
import { ActivityRows, createActivityRow, drawActivityButtons } from './activity-rows';
import { dismissalOf, isRelease } from './activity-rules';
import { swipeRows } from './swipe-rows';

const PAGE_SIZE = 20;
const FOLLOW_SOURCE = { followedFrom: 'message_center', location: 'message_center' };

interface Ways {
  openReplyChain(item: ReplyActivity): void;
  openLikes(item: LikeActivity): void;
  /** Gets the ids of the replies that the page names. */
  onFirstPage(replyIds: number[]): unknown;
}

/** Who has replied, liked, followed or given hearts, and which books and chats have news. */
export class ActivityTab {
  private readonly list: PagedList<ActivityItem>;
  /**
   * Cleared by the first answer that reaches an open view, so that the steps after it in markSeen
   * run once for each tab.
   */
  private isFirstPage = true;

  constructor(
    private readonly view: View,
    private readonly ways: Ways,
  ) {
    const { scope } = view;
    const rows = new ActivityRows(scope);
    this.list = new PagedList(view, {
      pageSize: PAGE_SIZE,
      request: page => this.request(page),
      // The dismissal doubles as the key: reply 12 becomes "removeFromMessageQueue 12". An item
      // that can't be dismissed has no key.
      keyOf: item => dismissalOf(item)?.join(' '),
      createRow: createActivityRow,
      draw: (row, item) => rows.draw(row, item),
      emptyNotice: emptyTab('activity'),
    });
    swipeRows(scope, this.list.panel);
    // swipeRows listens on this same panel in the capture phase, so a click that ends a swipe is
    // stopped before it gets here.
    scope.listen(this.list.panel, 'click', (event: Event) => this.tap(event.target as Element));
    scope.add(app.follows.watch(() => this.drawButtons()));
    watchBlocks(scope, () => this.list.redraw());
  }

  open() {
    return this.list.open();
  }

  private async request(page: number) {
    // Taken before the request goes out, because a follow tapped during the wait may be missing
    // from the answer.
    const askedAt = performance.now();
    const { messageData: items, totalLength } = await messageCenterManager.getMessageCenterData(page);
    const people = items.flatMap(item =>
      item.type === 'follow' || item.type === 'patron' ? (item.users ?? []) : [],
    );
    app.follows.learn(people, askedAt);
    // An answer that comes after the view has closed was not shown, so it must not move the seen
    // marks.
    if (!this.view.scope.isEnded) this.markSeen(items);
    return { items, totalLength };
  }

  private markSeen(items: ActivityItem[]) {
    // Likes on a reply carry a replyId too, so they count here along with the replies; items
    // without one add nothing.
    const replyIds = items.flatMap(item => ('replyId' in item && item.replyId ? item.replyId : []));
    // The saved id is among the arguments, so the mark never goes back and a page without replies
    // keeps it: with 50 saved, replies 48 and 53 make it 53.
    messageCenterManager.updateLastReplyId(Math.max(messageCenterManager.getlastReplyId(), ...replyIds));
    if (!this.isFirstPage) return;
    this.isFirstPage = false;
    const count = () => messageCenterManager.updateBadgeCounts();
    // Counted now, as the last reply id may have moved, and once more after the server has taken
    // the seen mark.
    void count();
    if (items.length > 0) void app.Managers.serverGateway.markActivityNotificationsAsSeen().then(count);
    this.ways.onFirstPage(replyIds);
  }

  private drawButtons() {
    for (const { row, item } of this.list.rows) drawActivityButtons(row, item);
  }

  private tap(target: Element) {
    const { row, item } = this.list.rowAt(target) ?? {};
    if (!row || !item) return;
    const on = (className: string) => target.closest<HTMLElement>(`.${className}`);
    // The delete button and the person come before the tests by type, because a release, a like or
    // a chat takes a tap anywhere else on its row.
    if (on('activity__delete')) return this.deleteMessage(item);
    if (on('activity__person')) return this.viewPerson(item);
    if (isRelease(item)) return whileLocked(row, () => this.openBook(item));
    if (item.type === 'like') return this.ways.openLikes(item);
    if (item.type === 'group_chat') {
      const { channelId, messageId } = item;
      return app.getInstance().showGroupChatScreen({ channelId, messageId: messageId?.toString() });
    }
    if (item.type !== 'reply') {
      const button = on('activity__follow');
      if (!button) return;
      if (item.users.length > 1) return whileLocked(button, () => this.openList(item));
      // For a lone user the button is shown only if there is a creatorId, and both assertions rest
      // on that rule in buttonLabelOf.
      return toggleFollow(button, item.users[0]!.creatorId!, FOLLOW_SOURCE);
    }
    // Only replies get this far: the menu and the star act on the message, and a tap elsewhere
    // opens its chain.
    if (on('comment__menu')) return openMessageMenu(item, () => this.list.redraw(item));
    const star = on('comment-star');
    if (!star) return this.ways.openReplyChain(item);
    popStar(star);
    return pressedMessageStar(item, () => this.drawButtons());
  }

  /**
   * A chat message names its person by group chat id, a reply by its writer's id, and other items
   * by the first user listed.
   */
  private viewPerson(item: ActivityItem) {
    if (item.type === 'group_chat') return app.viewPlayerProfile(null, null, item.extra?.user?.groupChatId);
    if (item.type === 'reply') return app.viewPlayerProfile(item.userId);
    return 'users' in item && app.viewPlayerProfile(item.users[0]?.playerId);
  }

  private async openBook({ bookId }: ReleaseActivity) {
    const book = await app.storyManager.getStoryById(bookId);
    if (this.view.scope.isEnded) return;
    if (book) void app.storyCover.show(book);
    else tellNetworkFailure();
  }

  private async openList(item: FollowActivity | PatronActivity) {
    // A failed load is told to the player and becomes undefined, which ends the method at the next
    // check.
    const lists = await import('./people-lists').catch(() => void tellNetworkFailure());
    if (!lists || this.view.scope.isEnded) return;
    const { sharedInstance } = item.type === 'patron' ? lists.PatronsListView : lists.FollowersListView;
    // The follow state is read from the service now, as it may have changed since the page was
    // fetched.
    const list = item.users.map(user => ({
      ...user,
      following: app.follows.isFollowing(user.creatorId ?? 0),
    }));
    const itemId = item.type === 'patron' ? item.patronItemId : item.followItemId;
    void viewManager.push(sharedInstance, {
      listViewData: { itemId, type: item.type, list, title: app.user.userData.name },
      settings: { isCustomList: true, isTabsHidden: true, isSearchHidden: true, shouldFormatData: true },
    });
  }

  private async deleteMessage(item: ActivityItem) {
    const [call, ...values] = dismissalOf(item)!;
    // The cast is needed because the possible calls take different arguments. The method is called
    // apart from the gateway, so it must not depend on being called as its member.
    const dismiss = app.Managers.serverGateway[call] as (...values: unknown[]) => Promise<unknown>;
    try {
      await this.list.remove(item, () => dismiss(...values));
    } catch (error) {
      log.warn('[MESSAGES] An activity could not be dismissed.', error);
      void Toast.showGenericError();
    }
  }
}
