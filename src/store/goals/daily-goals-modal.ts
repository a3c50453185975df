import { Scope } from '../../core/scope';
import type { BackButtonAnswer } from '../../core/ui/back-button';
import { Modal } from '../../core/ui/dialogs/modal';
import { checkedToday } from '../checked-today';
import { collectReward } from './collect-reward';
import { getExpirationTimer } from './countdowns';
import type { DailyGoalsManager } from './daily-goals-manager';
import { goalDialog } from './goal.template';
import type { GoalsPartners } from './goals-partners';

const LAST_CHECK = 'dailygoalsdate';

/** Presents the goal once a day, and whenever a claim has brought a new one. */
export class DailyGoalsModal extends Modal {
  constructor(
    private readonly goals: DailyGoalsManager,
    private readonly partners: Pick<GoalsPartners, 'rootView' | 'store' | 'user'>,
  ) {
    super('daily-goals-modal');
  }

  override async open(force = false, owner = new Scope()) {
    const { goals } = this;
    // A goal whose reward was collected has nothing left to offer.
    const isOver = goals.isComplete && !goals.isWaitingToClaimReward;
    if (this.isOpen() || !goals.isActive || isOver) return;
    // The daily check comes first, so a check on another screen uses up the day's showing.
    if (!force && (this.shownToday() || !this.suitsScreen())) return;
    const closed = super.open();
    this.opening.add(owner.add(() => this.isOpen() && this.close(undefined, true)));
    this.$modal.classList.toggle('limited', goals.isGoalLimitedTime);
    const expiration = this.$modal.querySelector('.goal__expiration');
    if (expiration) getExpirationTimer(this.opening, expiration, goals, () => this.close(undefined, true));
    goals.logEvent('task_modal');
    const isAnswered = await closed;
    if (isAnswered && goals.isWaitingToClaimReward) await collectReward(goals);
  }

  /** Compares day and month with the last check, and records this one. */
  shownToday() {
    return checkedToday(this.partners.store, LAST_CHECK);
  }

  override handleEvent(event: Event) {
    if ((event.target as Element).closest('.goal__button')) this.closeIfPossible(true);
  }

  override createModalView() {
    return goalDialog(this.goals);
  }

  protected override dismiss(): BackButtonAnswer {
    this.closeIfPossible();
    return true;
  }

  private suitsScreen() {
    const { user, rootView } = this.partners;
    const screens = user.isFirstAppSession ? ['story'] : ['discovery', 'showcase'];
    return screens.includes(rootView.screenClassName);
  }
}
