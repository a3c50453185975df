import type { Currency } from '../../../contracts/game-server/economy';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { raise } from '../../core/raise';
import { formatForTenThousand, formatHearts } from '../../core/text/formats';
import { cancelTimer, replaceTimer } from '../../core/timing/replace-timer';
import { retryPause } from '../../core/timing/retry-pause';
import type { ServerGateway } from '../../net/server-gateway';
import type { PlayerAnalytics } from './player-partners';

declare global {
  interface WindowEventMap {
    heartsbalanceupdated: Event;
    item_balance_updated: CustomEvent<{ item: 'hearts' | 'coins'; value: number }>;
  }
}

declare module '../../app/registry' {
  interface App {
    hearts: Hearts;
    coins: Coins;
  }
}

type BalanceServer = Pick<ServerGateway, 'getBalance' | 'setBalance'>;

/** A balance that the game server keeps: every value comes from one of its answers. */
abstract class Balance {
  balance = 0;
  /** False until a server has named the balance: the 0 means nothing then. */
  isKnown = false;
  private failures = 0;
  protected abstract readonly type: Currency;
  private readonly sync = new Latest();

  constructor(
    private readonly server: BalanceServer,
    private readonly analytics: PlayerAnalytics,
  ) {}

  /** For counters: a balance that isn't known never reads 0. */
  textAs(format: (balance: number) => string) {
    return this.isKnown ? format(this.balance) : '…';
  }

  /** Gives the server's answer. Fails when the request does; a balance that isn't known yet is then asked for again by itself. */
  async syncWithServer() {
    const run = this.sync.start();
    try {
      const { balance } = await this.server.getBalance(this.type, this.knownBalance());
      if (!Number.isFinite(balance)) throw new Error('The answer names no balance.');
      // A payment or reward that ended meanwhile knows better.
      if (!run.isStale) this.change(balance);
      return balance;
    } catch (error) {
      const askAgain = () => void this.syncWithServer().catch(() => undefined);
      if (!this.isKnown) replaceTimer(this, 'again', retryPause(++this.failures), askAgain);
      throw error;
    }
  }

  /** Adds a reward that the server has counted already. A balance that isn't known is asked for instead. */
  credit(amount: number) {
    if (this.isKnown) this.change(this.balance + amount);
    else void this.syncWithServer().catch(() => undefined);
  }

  /** What an earlier version has counted on the device. */
  protected knownBalance(): number | undefined {
    return undefined;
  }

  /** For developer builds; nothing elsewhere. */
  protected async ask(balance: number) {
    const answer = await this.server.setBalance(this.type, balance);
    if (answer) this.change(answer.balance);
  }

  protected change(balance: number) {
    if (!Number.isFinite(balance)) return log.warn(`[BALANCE] An answer names no number of ${this.type}.`);
    this.sync.cancel();
    cancelTimer(this, 'again');
    this.isKnown = true;
    const previous = this.balance;
    this.balance = Math.max(balance, 0);
    this.show();
    raise('item_balance_updated', { item: this.type, value: this.balance });
    if (this.balance !== previous) this.report(previous, this.analytics);
  }

  protected write(className: string, text: string) {
    for (const element of document.getElementsByClassName(className)) element.textContent = text;
  }

  protected abstract show(): void;
  protected abstract report(previous: number, analytics: PlayerAnalytics): void;
}

export class Hearts extends Balance {
  protected readonly type = 'hearts';

  /** The balance as counters show it. */
  get text() {
    return this.textAs(formatHearts);
  }

  setHearts(balance: number) {
    this.change(balance);
  }

  setDevBalance(balance: number) {
    return this.ask(balance);
  }

  protected show() {
    this.write('user-heart-amount', formatForTenThousand(this.balance));
    raise('heartsbalanceupdated');
  }

  protected report(previousHearts: number, analytics: PlayerAnalytics) {
    analytics.logEvent('User_Hearts_Updated', { hearts: this.balance, previousHearts });
  }
}

export class Coins extends Balance {
  protected readonly type = 'coins';

  constructor(
    server: BalanceServer,
    analytics: PlayerAnalytics,
    private readonly countedCoins: () => number | undefined,
  ) {
    super(server, analytics);
  }

  setCoins(balance: number) {
    this.change(balance);
  }

  setBalance(balance: number) {
    return this.ask(balance);
  }

  updateCoins(change: number) {
    return this.ask(this.balance + change);
  }

  protected override knownBalance() {
    return this.countedCoins() ?? 0;
  }

  protected show() {
    this.write('user-coin-amount', String(this.balance));
  }

  protected report(previousCoins: number, analytics: PlayerAnalytics) {
    analytics.logEvent('User_Coins_Updated', { coins: this.balance, previousCoins });
  }
}
