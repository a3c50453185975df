/*
 * Runs a screen that shows one view at a time, either a tab or a sub-view opened from it. Each
 * showing has a scope, and each view gets an inner scope whose end removes the view's element.
 * Both kinds of view come in through enterView, which ends the former one first; tabs also set the
 * route and the active tab, while sub-views hide the bars and bring their own header. Views need
 * the scope that render creates and cleanup drops, so render has to come first.
 */
import type { LikeActivity, ReplyActivity } from '../../../contracts/game-server/inbox';
import { app } from '../../app/registry';
import type { ShownScreen } from '../../app/root-view/screens';
import { El } from '../../core/elements';
import { createElement } from '../../core/markup';
import { Scope } from '../../core/scope';
import { takeBackButton } from '../../core/ui/back-button';
import { type TabChange, Tabs } from '../../core/ui/components/tabs';
import { partsOf, setShown } from '../../core/ui/parts';
import { isCreator } from '../people/is-creator';
import { ActivityTab } from './activity/activity-tab';
import { showCreatorTab } from './creator/creator-tab';
import { CreatorUnread } from './creator/creator-unread';
import { episodeTitle } from './episode-info';
import { showInbox } from './inbox/inbox-tab';
import { subViewHeader, type TabName } from './message-center.template';
import { showLikes } from './threads/likes-view';
import { openThread } from './threads/open-thread';
import { ReplyChainView } from './threads/reply-chain-view';
import type { View } from './view';
import './message-center.css';

declare module '../../app/registry' {
  interface Views {
    messageCenter: MessageCenter;
  }
}

const ROUTE = 'message_center';
const TAB_LOCK_MS = 500;
const TAB_NAMES = { activity: 'Activity', inbox: 'Inbox', storyComments: 'Game Comments' };

/**
 * What the header buttons of a sub-view do; goBack also answers the app's back button.
 */
interface SubViewControls {
  goBack(): unknown;
  showMore(): unknown;
  showEpisode(): unknown;
}

/** The screen behind the bell. It owns the tab bar and the headers; each tab and sub-view draws the rest. */
export class MessageCenter implements ShownScreen {
  readonly el = document.querySelector<HTMLElement>('#screen-container > .message-center')!;
  activeTab: TabName = 'activity';
  private readonly tabs = new Tabs();
  /**
   * Kept apart from the buttons, so that a count set while a tab has no button is still there when
   * setUpTabs next builds the bar.
   */
  private readonly badges: Record<TabName, number> = { activity: 0, inbox: 0, storyComments: 0 };
  private readonly unread = new CreatorUnread();
  private showing: Scope | undefined;
  private view: View | undefined;

  render() {
    // The tab bar is the same element at each showing, so a second render without this would leave
    // the former change listener on it and switch twice.
    this.showing?.end();
    const showing = new Scope();
    this.showing = showing;
    app.header.configureHeader({ title: ' ' });
    app.header.displayHud(true);
    this.setUpTabs(showing);
    this.el.replaceChildren(this.tabs.el);
    showing.add(takeBackButton(() => app.getInstance().leavePlace()));
    // '#message_center/inbox' leaves 'inbox'. An ending other than the two tested below, or none,
    // opens the activity tab.
    const tab = location.hash.replace(`#${ROUTE}/`, '');
    this.switchTo(tab === 'inbox' || tab === 'storyComments' ? tab : 'activity');
    app.Managers.analytics.logFacebookAppEvent('EVENT_NAME_VIEWED_CONTENT', { screen: 'MessageCenter' });
  }

  cleanup() {
    this.showing?.end();
    this.showing = this.view = undefined;
    this.unread.forget();
    app.Managers.storyChat.empty();
    this.el.replaceChildren();
  }

  /** 0 hides the badge. */
  setBadge(tab: TabName, count: number) {
    this.badges[tab] = Math.max(0, count);
    const button = this.tabs.el.querySelector<HTMLElement>(`[data-id="${tab}"]`);
    if (button) button.dataset.badge = String(this.badges[tab]);
  }

  /**
   * Stays at 0 when it is there already, because setBadge cuts off negative counts.
   */
  decrementInboxBadge() {
    this.setBadge('inbox', this.badges.inbox - 1);
  }

  /**
   * The creator's count waits for the first page here, because the replies listed on it are marked
   * as read before the badge is set.
   */
  switchToActivityFeed() {
    const view = this.enterTab('activity');
    if (!view) return;
    void new ActivityTab(view, {
      openReplyChain: item => this.switchToReplyChain(item),
      openLikes: item => this.switchToLikes(item),
      onFirstPage: replyIds => this.countCreatorComments(replyIds),
    }).open();
  }

  switchToMail() {
    const view = this.enterTab('inbox');
    if (!view) return;
    void this.countCreatorComments();
    void showInbox(view, () => this.decrementInboxBadge());
  }

  switchToStoryComments() {
    const view = this.enterTab('storyComments');
    if (!view) return;
    this.setBadge('storyComments', 0);
    showCreatorTab(view, this.unread, () => this.switchToStoryComments());
  }

  switchToReplyChain(item: ReplyActivity, openInput = false) {
    const view = this.enterSubView('Replied', item, {
      // When the user keeps a draft, mayLeave gives false and the view stays. The constant chain
      // is assigned only further down, which works because these functions run on a later tap.
      goBack: async () => (await chain.mayLeave()) && this.switchToActivityFeed(),
      showMore: () => chain.showComment(),
      showEpisode: () => chain.showThread(),
    });
    app.footer.remove(true);
    // Tied to the scope, so the footer comes back whichever way the view is left.
    view.scope.add(() => app.footer.remove(false));
    const chain = new ReplyChainView(view, item, openInput);
  }

  switchToLikes(item: LikeActivity) {
    const view = this.enterSubView('Liked', item, {
      goBack: () => this.switchToActivityFeed(),
      showMore: () => toReplyThreadFromLikes(),
      showEpisode: () => openThread(view.scope, item, { source: 'liked-by-story-title', isAtOnce: true }),
    });
    const toReplyThreadFromLikes = showLikes(view, item);
  }

  private switchTo(tab: TabName) {
    if (tab === 'activity') this.switchToActivityFeed();
    else if (tab === 'inbox') this.switchToMail();
    else this.switchToStoryComments();
  }

  private setUpTabs(showing: Scope) {
    // The order of the keys in TAB_NAMES is the order of the tabs; only creators get the one for
    // story comments.
    const names = (Object.keys(TAB_NAMES) as TabName[]).filter(id => id !== 'storyComments' || isCreator());
    this.tabs.update(names.map(id => ({ id, name: TAB_NAMES[id], badge: this.badges[id] })));
    let lockedUntil = 0;
    showing.listen(this.tabs.el, 'change', (event: CustomEvent<TabChange>) => {
      // After a switch at 1000 ms, a tap at 1300 is cancelled and doesn't prolong the lock; one at
      // 1500 goes through.
      if (performance.now() < lockedUntil) return event.preventDefault();
      lockedUntil = performance.now() + TAB_LOCK_MS;
      this.switchTo(event.detail.next as TabName);
    });
  }

  private enterView(showing: Scope): View {
    this.view?.scope.end();
    const view = { scope: showing.inner(), el: El('div', 'message-view') };
    this.view = view;
    this.el.append(view.el);
    view.scope.add(() => view.el.remove());
    return view;
  }

  /** Nothing when the screen has been left. */
  private enterTab(tab: TabName) {
    if (!this.showing) return undefined;
    const { router } = app.getInstance();
    // All tabs share one entry of the history, so that one step back leads out.
    router[router.current.startsWith(ROUTE) ? 'replace' : 'write'](`${ROUTE}/${tab}`);
    this.tabs.active = this.activeTab = tab;
    return this.enterView(this.showing);
  }

  /**
   * Call it only while the screen is shown, as it takes the scope for granted. The route and
   * activeTab stay as they are, so the tab the user came from remains the active one beneath.
   */
  private enterSubView(title: string, item: ReplyActivity | LikeActivity, controls: SubViewControls) {
    const view = this.enterView(this.showing!);
    const { scope, el } = view;
    const showBars = (areShown: boolean) => {
      app.header.show(areShown);
      setShown(this.tabs.el, areShown);
    };
    // Has to come after enterView: if the former view was a sub-view too, its end has just shown
    // the bars again.
    showBars(false);
    scope.add(() => showBars(true));

    el.append(createElement(subViewHeader(title)));
    const part = partsOf(el);
    scope.listen(part('sub-view-header__back'), 'click', controls.goBack);
    scope.listen(part('sub-view-header__more'), 'click', controls.showMore);
    scope.listen(part('sub-view-header__episode'), 'click', controls.showEpisode);
    scope.add(takeBackButton(controls.goBack, () => true));
    part('sub-view-header__back').focus({ preventScroll: true });
    void episodeTitle(item.storyId).then(text => part('sub-view-header__episode').append(text));
    return view;
  }

  /** Replies that the Activity tab has listed count as read. */
  private async countCreatorComments(listedReplyIds: number[] = []) {
    if (!isCreator()) return;
    const { unread } = this;
    try {
      await unread.refresh();
    } catch {
      // The badge keeps its former number when the count can't be loaded.
      return;
    }
    await unread.markReplies(listedReplyIds);
    // Tested after the waits, since the user may have moved to that tab in the meantime, and
    // entering it has set the badge to 0.
    if (this.activeTab !== 'storyComments') this.setBadge('storyComments', unread.count);
  }
}
