import type { EpisodeId } from '../../../contracts/story-content';
import type { Hearts } from '../../account/player/balances';
import { PAYMENT_PATIENCE, REQUEST_PATIENCE } from '../../config/timers';
import { addTimeout } from '../../core/timing/waits';
import type { OwnedEntry } from '../../storage/owned-entry';

export interface SentPayment {
  episodeId: EpisodeId;
  branchName: string;
  answerIndex: number;
  cost: number;
  balanceBefore: number;
}

/**
 * The payment whose outcome nobody has heard. It is noted on the device before it is sent, and only the balance can
 * tell whether it arrived: a server needn't recognise a repeat, so it is never simply sent again.
 */
export class OpenPayment {
  constructor(
    private readonly entry: OwnedEntry<SentPayment>,
    private readonly hearts: Pick<Hearts, 'balance' | 'syncWithServer'>,
  ) {}

  get current() {
    return this.entry.read();
  }

  begin(payment: Omit<SentPayment, 'balanceBefore'>) {
    this.entry.write({ ...payment, balanceBefore: this.hearts.balance });
  }

  end() {
    this.entry.write(null);
  }

  /**
   * Reads the balance anew; gives the open payment and ends it if the balance has moved. A reward or a purchase in
   * between can hide the price, and a free answer is better than one paid twice. Throws without an answer.
   */
  async findPaid(): Promise<SentPayment | undefined> {
    const balance = await addTimeout(this.hearts.syncWithServer(), REQUEST_PATIENCE - PAYMENT_PATIENCE);
    const payment = this.current;
    if (!payment || balance === payment.balanceBefore) return undefined;
    this.end();
    return payment;
  }
}
