import { formatForThousands } from '../../core/text/formats';

export const DEFAULT_GOALS = [100, 500, 1000, 2500, 5000, 10_000];

/** A cheer and the total that contains it are sent together, so they arrive within this time of each other. */
const PAIRING_MS = 1000;

/** A room's hearts on the ladder of goals. Cheers and totals come in either order; each cheer counts once. */
export class GoalLadder {
  /** The room's last total, plus the cheers that it doesn't contain yet. */
  private expected: number;
  /** What totals have added beyond the cheers heard. A latecomer's first total never gets its cheer. */
  private unexplained: { from: number; hearts: number; time: number }[] = [];

  constructor(
    readonly goalsList: readonly number[],
    /** The room's last total. */
    public heartsCollected: number,
  ) {
    this.expected = heartsCollected;
  }

  /** From 1; the last level lies beyond the last goal. */
  get level() {
    return this.levelOf(this.expected);
  }

  get isMaxLevelReached() {
    return this.level > this.goalsList.length;
  }

  /** At the last level, the last goal. */
  get heartsGoal() {
    return this.goalsList[this.level - 1] ?? this.goalsList.at(-1) ?? 0;
  }

  get missing() {
    return Math.max(0, this.heartsGoal - this.expected);
  }

  get percent() {
    if (this.isMaxLevelReached) return 100;
    return Math.round((Math.min(this.heartsCollected, this.heartsGoal) / this.heartsGoal) * 100);
  }

  takeTotal(total: number) {
    this.heartsCollected = total;
    if (total <= this.expected) return;
    this.unexplained.push({ from: this.expected, hearts: total - this.expected, time: Date.now() });
    this.expected = total;
  }

  /** Returns the levels that this cheer has taken the room to. */
  takeCheer(hearts: number): number[] {
    this.unexplained = this.unexplained.filter(({ time }) => Date.now() - time < PAIRING_MS);
    const counted = this.unexplained.find(step => step.hearts === hearts);
    this.unexplained = this.unexplained.filter(step => step !== counted);
    const from = counted?.from ?? this.expected;
    if (!counted) this.expected += hearts;
    const before = this.levelOf(from);
    return Array.from({ length: this.levelOf(from + hearts) - before }, (_, step) => before + step + 1);
  }

  private levelOf(total: number) {
    const index = this.goalsList.findIndex(goal => goal > total);
    return (index < 0 ? this.goalsList.length : index) + 1;
  }
}

export function formatHeartsNum(total: number) {
  if (total < 10_000) return total.toLocaleString('en-US');
  return total < 100_000 ? formatForThousands(total) : `${Math.round(total / 1000)}k`;
}
