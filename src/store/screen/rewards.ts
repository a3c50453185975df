/*
 * Shows events and giveaways behind two tabs. Both contents are attached once, in didLoad; after
 * that showTab hides one by its class and updates the other. The first tab is looked up before the
 * screen is made, and didOpen uses it unless an event was asked for. Closing clears both contents,
 * and the next opening fills the one it shows.
 */
import { app } from '../../app/registry';
import { REWARDS_SCREEN_DEFAULT_TAB } from '../../config/flags';
import { StatsigVariables } from '../../config/statsig-variables';
import { REWARDS_TABS } from '../../config/texts';
import { log } from '../../core/log';
import { type TabChange, Tabs } from '../../core/ui/components/tabs';
import { StyleUpdater } from '../../core/ui/keyboard-style-updater';
import { Screen } from '../../core/ui/screen';
import { EventsContent } from '../../events/competitive/events-content';
import { RewardsContent } from './rewards-content';

declare module '../../app/registry' {
  // Merges into the registry's own interface, so the type checker knows this screen under the name
  // rewards.
  interface Views {
    rewards: Rewards;
  }
}

export interface RewardsOptions {
  /** The competitive event that a shared link leads to. */
  eventId?: string | number;
}

/** What the player can earn, in two tabs. */
export class Rewards extends Screen {
  private readonly tabs = new Tabs();
  private readonly eventsContent = new EventsContent();
  private readonly rewardsContent = new RewardsContent();

  /** The screen exists only once its first tab is known, so an opening never has to wait. */
  static async withDefaultTab() {
    const tab = await app.Managers.statsigManager.get(StatsigVariables.RewardsScreenDefaultTab);
    // A falsy answer falls back to the configured tab.
    return Rewards.create(String(tab || REWARDS_SCREEN_DEFAULT_TAB));
  }

  constructor(private readonly defaultTab: string) {
    super();
  }

  override get className() {
    return 'rewards-screen screen is-active';
  }

  protected override didLoad() {
    const { tabs } = this;
    // The names are blanked in copies; the shared REWARDS_TABS keep theirs.
    tabs.update(REWARDS_TABS.map(tab => ({ ...tab, name: '' })));
    tabs.tabStyle = 'rewards-screen-tabs';
    tabs.on('change', event => {
      const { prev, next } = (event as CustomEvent<TabChange>).detail;
      if (next !== prev) this.showTab(next);
    });
    this.el.append(tabs.el, this.eventsContent.el, this.rewardsContent.el);
  }

  override didOpen(options?: RewardsOptions) {
    app.footer.unlockButtons(true);
    // Not awaited: the screen opens meanwhile, and a failure is only logged.
    app.rewardCodes.grantQueuedItems().catch(error => log.warn('[Rewards] The queue stays.', error));
    app.footer.remove(false);
    StyleUpdater.enableKeyboardHeight(true);
    // An event id wins over the default tab. An id of 0 counts as none.
    this.showTab(options?.eventId ? 'events' : this.defaultTab, options);
  }

  override didClose() {
    StyleUpdater._setKeyboardHeight(0);
    StyleUpdater.enableKeyboardHeight(false);
    this.rewardsContent.clear();
    this.eventsContent.clear();
  }

  markStreamStarts(eventIds: number[]) {
    // While giveaways are showing, the ids are dropped, not kept for later.
    if (this.tabs.active === 'events') this.eventsContent.markStreamStarts(eventIds);
  }

  showTab(tab: string, options?: RewardsOptions) {
    // Any name but 'giveaways' shows the events, so an unexpected default still brings up a
    // content.
    const isGiveaways = tab === 'giveaways';
    this.tabs.active = tab;
    this.eventsContent.el.classList.toggle('removed', isGiveaways);
    this.rewardsContent.el.classList.toggle('removed', !isGiveaways);
    // Only the content coming into view is updated. A change of tab by hand passes no options, so
    // the event of a link isn't asked for again.
    void (isGiveaways ? this.rewardsContent.update() : this.eventsContent.update(options));
  }
}
