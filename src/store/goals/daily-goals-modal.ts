import { app } from '../../app/registry';
import type { BackButtonAnswer } from '../../core/ui/back-button';
import { Modal } from '../../core/ui/dialogs/modal';
import type { LocalStore } from '../../storage/local-store';
import { norvanStorage } from '../../storage/norvan-storage';
import { checkedToday } from '../checked-today';
import { getExpirationTimer } from './countdowns';
import type { DailyGoalsManager } from './daily-goals-manager';
import { goalDialog } from './goal.template';

const LAST_CHECK = 'dailygoalsdate';

/** Presents the goal once a day, and whenever a claim has brought a new one. */
export class DailyGoalsModal extends Modal {
  constructor(
    private readonly goals: DailyGoalsManager,
    private readonly store: Pick<LocalStore, 'get' | 'set'>,
  ) {
    super('daily-goals-modal');
  }

  override async open(force = false) {
    const { goals } = this;
    if (this.isOpen() || !goals.isActive) return;
    // The daily check comes first, so a check on another screen uses up the day's showing.
    if (!force && (this.shownToday() || !this.suitsScreen())) return;
    const closed = super.open();
    this.$modal.classList.toggle('limited', goals.isGoalLimitedTime);
    getExpirationTimer(this.opening, this.part('.goal__expiration'), goals, () =>
      this.close(undefined, true),
    );
    goals.logEvent('task_modal');
    await closed;
  }

  /** Compares day and month with the last check, and records this one. */
  shownToday() {
    return checkedToday(this.store, LAST_CHECK);
  }

  override handleEvent(event: Event) {
    if ((event.target as Element).closest('.goal__button')) this.closeIfPossible();
  }

  override createModalView() {
    return goalDialog(this.goals);
  }

  protected override dismiss(): BackButtonAnswer {
    this.closeIfPossible();
    return true;
  }

  private suitsScreen() {
    const screens = app.user.isFirstAppSession ? ['story'] : ['discovery', 'showcase'];
    return screens.includes(app.getInstance().screenClassName);
  }
}

let shared: DailyGoalsModal | undefined;

export const dailyGoalsModalInstance = () =>
  (shared ??= new DailyGoalsModal(app.dailyGoalsManager, norvanStorage));
