/*
 * Builds the rewards page from three parts and takes it down again. `update` fills the page once
 * and does nothing more until `clear` resets it. Events and goal progress can arrive after that,
 * so two late paths redraw their part, each checking first that the page is still built. The goal
 * card is a single shared instance, which the page may release only while it still holds it.
 */
import type { EngineEvent } from '../../../contracts/engine/accounts';
import { SeenIds } from '../../app/footer/seen-ids';
import { app } from '../../app/registry';
import { SCREEN_TYPE } from '../../config/enumerations';
import { log } from '../../core/log';
import { createElement } from '../../core/markup';
import { List } from '../../core/ui/components/list';
import { flyoutInstance } from '../../core/ui/menus/flyout';
import type { PageView } from '../../core/ui/pages/page-view';
import { dailyGoalsTrackerInstance } from '../goals/daily-goals-tracker';
import { EventFlyout, logEngineEvent } from './event-flyout';
import { EventListItem } from './event-list-item';
import { InviteFriendsCallToAction } from './invite-friends-call-to-action';
import { rewardsContent } from './rewards.template';
import './rewards.css';

/**
 * Adds the shown ids to the stored ones, leaving out those already known and events without an id.
 */
function markSeen(key: 'eventIdsSeen' | 'dailyGoalsSeen', ids: (number | string | undefined)[]) {
  const seen = new SeenIds(key);
  const known = seen.read();
  for (const id of ids) if (id !== undefined && !known.includes(id)) seen.add(id);
}

/** The daily goal, the running events and the invitation: a tab of the Rewards screen, or a page of its own. */
export class RewardsContent implements PageView {
  readonly el = createElement(rewardsContent());
  private isBuilt = false;
  private invite: InviteFriendsCallToAction | undefined;
  private readonly card = dailyGoalsTrackerInstance(app.dailyGoalsManager);
  private readonly events = new List(EventListItem, (row, event: EngineEvent) =>
    row.update(event, () => this.onClickEventPlay(event)),
  );

  constructor() {
    app.Managers.analytics.logEvent('rewards_load');
  }

  getElement() {
    return this.el;
  }

  closeCallback() {
    this.releaseCard();
  }

  /** A page is also popped without its back button, by "Collect" for one. */
  disconnected() {
    this.releaseCard();
  }

  async update() {
    // Only the call that builds the page answers true.
    if (this.isBuilt) return undefined;
    this.isBuilt = true;
    // The ids as one string make the lists easy to compare: ids 1 and 2 give "1,2". A list not
    // loaded yet gives "undefined", which differs even from an empty one.
    const known = String(app.engineEvents?.map(({ id }) => id));
    this.showEvents();
    this.showGoal();
    this.invite = new InviteFriendsCallToAction(SCREEN_TYPE.Rewards);
    this.part('.friends-invite-container').append(this.invite.el);
    void app.dailyGoalsManager.checkForWiggle().then(() => {
      // Events begin and end while the app is open, and a start may not have got them yet.
      if (!this.isBuilt || String(app.engineEvents?.map(({ id }) => id)) === known) return;
      this.showEvents();
      // The redraw has marked the new ids as seen, so the check has to run again on the changed
      // state.
      void app.dailyGoalsManager.checkForWiggle();
    });
    return true;
  }

  clear() {
    this.releaseCard();
    this.invite?.destroy();
    // Lets `update` build again and makes the late callbacks above and below return without
    // drawing.
    this.isBuilt = false;
    this.part('.goal-tracker-container').replaceChildren();
    this.events.update([]);
    this.events.remove();
    this.part('.goal-section-header').hidden = false;
  }

  onClickEventPlay(event: EngineEvent) {
    try {
      // An event with an unreadable target makes `EventFlyout` throw while it builds. The log call
      // comes second, so it is skipped if opening throws.
      flyoutInstance().displayFlyout(EventFlyout, event);
      logEngineEvent('event_cta', event);
    } catch (error) {
      log.error('Malformed data in event', error);
    }
  }

  /**
   * An arrow property, as the card gets it as a bare callback and `releaseCard` compares it by
   * identity. Each page therefore has its own function, which marks the card as its own.
   */
  readonly removeDailyGoalsTracker = () => {
    this.releaseCard();
    this.card.el.remove();
    this.part('.goal-section-header').hidden = true;
  };

  private showEvents() {
    const events = app.engineEvents ?? [];
    this.events.appendTo(this.part('.events-container'));
    markSeen(
      'eventIdsSeen',
      events.map(({ id }) => id),
    );
    this.events.update(events);
  }

  private showGoal() {
    const { dailyGoalsManager: goals } = app;
    // Without an active goal there is nothing to mark as seen yet, so the page waits for one
    // progress update and then runs this method again.
    if (goals.isActive) markSeen('dailyGoalsSeen', [goals.userProgress?.id]);
    else goals.addEventListener('update_goal_progress', this.showLateGoal, { once: true });
    // Hands the card this page's callback, and the answer tells whether there is a goal to show;
    // if not, the heading is hidden as well.
    const isShown = this.card.update(this.removeDailyGoalsTracker);
    this.part('.goal-section-header').hidden = !isShown;
    if (isShown) this.part('.goal-tracker-container').append(this.card.el);
  }

  private readonly showLateGoal = () => {
    // The update may come after the page was cleared or left, and drawing then would take the
    // shared card from the page that now shows it.
    if (this.isBuilt && this.el.isConnected) this.showGoal();
  };

  /** The one card may belong to another page by now. */
  private releaseCard() {
    if (this.card.removeDailyGoalsTracker === this.removeDailyGoalsTracker) this.card.clear();
  }

  private part(selector: string) {
    return this.el.querySelector<HTMLElement>(selector)!;
  }
}
