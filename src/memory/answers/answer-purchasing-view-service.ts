import type { PaymentRefusal } from '../../../contracts/game-server/economy';
import type { Hearts } from '../../account/player/balances';
import type { Keys } from '../../account/player/keys';
import type { PlayerAnalytics } from '../../account/player/player-partners';
import { ERROR_CODES } from '../../config/enumerations';
import { log } from '../../core/log';
import { CurrencyErrorModal } from '../../core/ui/dialogs/currency-error-modal';
import { ServerError } from '../../net/server-error';
import type { ServerGateway } from '../../net/server-gateway';
import type { LocalStore } from '../../storage/local-store';
import { OwnedEntry } from '../../storage/owned-entry';
import type { StoryCatalogue } from '../memory-partners';
import {
  type ChoicePaymentRequest,
  type ChoicePurchaseListing,
  createReceipt,
  currencyOf,
  HEARTS,
  type PaymentReceipt,
} from './choice-purchase';
import type { IDecisionHistory } from './decision-history';
import { OpenPayment } from './open-payment';

export interface PurchasePartners {
  server: Pick<ServerGateway, 'payChoiceCost'>;
  catalogue: Pick<StoryCatalogue, 'getStoryData'>;
  hearts: Pick<Hearts, 'balance' | 'isKnown' | 'setHearts' | 'syncWithServer'>;
  /** Keeps what the server may not know yet, for this player. */
  store: LocalStore;
  playerId(): string | undefined;
  keys: Pick<Keys, 'getKeysByTrait'>;
  analytics: Pick<PlayerAnalytics, 'logBranchEvent'>;
  /** Offers hearts. */
  openStore(): void;
}

const NO_MESSAGE =
  'Something went wrong. Please check your network connection and try again. Contact support if the problem persists.';
const FORBIDDEN = 403;
const MAINTENANCE = 503;

/** Whether the server has surely taken no hearts. After any other failure it may have taken them all the same. */
const isUnpaid = (error: unknown): error is ServerError =>
  error instanceof ServerError &&
  error.status >= 400 &&
  (error.status < 500 || error.status === MAINTENANCE || error.errorCode !== undefined);

/** Decides whether an answer costs this player something, and pays for it. */
export class AnswerPurchasingViewService {
  private readonly running = new Map<string, Promise<PaymentReceipt>>();
  private readonly open: OpenPayment;

  constructor(
    private readonly partners: PurchasePartners,
    /** Asked each time: a room may start or end between two answers. */
    private readonly isPlayingLive: () => boolean,
    private readonly history: IDecisionHistory,
  ) {
    const { store, playerId, hearts } = partners;
    this.open = new OpenPayment(new OwnedEntry(store, 'openPayment', playerId), hearts);
  }

  /** True also where only the server can tell: with an unknown balance, or a payment still open. */
  canAffordAnswer(listing: ChoicePurchaseListing) {
    const { answer, branchName } = listing;
    const { isKnown, balance } = this.partners.hearts;
    if (!this.requirePaymentForAnswer(listing) || !isKnown || balance >= (answer.cost ?? 0)) return true;
    const open = this.open.current;
    return open?.branchName === branchName && open.answerIndex === answer.num;
  }

  /** Honours a payment whose answer was lost, if the balance shows it. Throws when the balance can't be read. */
  async settleOpenPayment() {
    if (!this.open.current && this.partners.hearts.isKnown) return;
    const paid = await this.open.findPaid();
    if (paid) this.history.recordDecision(paid.branchName, paid.answerIndex, paid.cost, paid.episodeId);
  }

  get hasOpenPayment() {
    return this.open.current !== null;
  }

  /** Free are: live sessions, the author's own episodes, and what has been paid for before. */
  requirePaymentForAnswer({ answer, branchName, isAuthor }: ChoicePurchaseListing) {
    return (
      !this.isPlayingLive() &&
      currencyOf(answer) === HEARTS &&
      !isAuthor &&
      !this.history.hasMadeDecision(branchName, answer.num)
    );
  }

  /** Pays when the answer costs something, and remembers it. A second tap joins the payment that runs. */
  payForChoiceIfNecessary(request: ChoicePaymentRequest): Promise<PaymentReceipt> {
    const key = JSON.stringify([request.episodeId, request.branchName, request.answer.num]);
    const running = this.running.get(key);
    if (running) return running;
    const payment = this.acquire(request).finally(() => this.running.delete(key));
    this.running.set(key, payment);
    return payment;
  }

  showStore() {
    this.partners.openStore();
  }

  private async acquire(request: ChoicePaymentRequest) {
    const receipt = this.requirePaymentForAnswer(request)
      ? await this.pay(request)
      : createReceipt(request, true);
    if (receipt.success) {
      const { answer, branchName } = request;
      this.history.recordDecision(branchName, answer.num, receipt.actualTransaction[HEARTS]);
    }
    return receipt;
  }

  private async pay(request: ChoicePaymentRequest): Promise<PaymentReceipt> {
    const { answer, branchName, episodeId } = request;
    const { analytics } = this.partners;
    const level = answer.data?.level ?? -1;
    try {
      await this.settleOpenPayment();
      if (!this.requirePaymentForAnswer(request)) return createReceipt(request, true);
      await this.send(request, level);
    } catch (error) {
      log.warn('[Answers] The payment has failed.', error);
      if (isUnpaid(error)) this.explain(error);
      else void new CurrencyErrorModal(NO_MESSAGE, false).open();
      return createReceipt(request, false);
    }
    analytics.logBranchEvent('SPEND_CREDITS', undefined, {
      currency: HEARTS,
      cost: level,
      episode: episodeId,
      branch: branchName,
      answer: answer.num,
    });
    return createReceipt(request, true, { [HEARTS]: answer.cost ?? 0 });
  }

  /** Resolves when the hearts have been taken. */
  private async send(request: ChoicePaymentRequest, level: number) {
    const { answer, branchName, episodeId } = request;
    const payment = await this.describe(request, level);
    this.open.begin({ episodeId, branchName, answerIndex: answer.num, cost: answer.cost ?? 0 });
    try {
      const { balance } = await this.partners.server.payChoiceCost(payment);
      this.open.end();
      this.partners.hearts.setHearts(balance);
    } catch (error) {
      if (isUnpaid(error)) this.open.end();
      // If the balance doesn't show it, the payment stays open: it may still be on its way.
      else if (await this.open.findPaid().catch(() => undefined)) return;
      throw error;
    }
  }

  private async describe(request: ChoicePaymentRequest, level: number) {
    const { answer, branchName, bookId, requestedId, episodeId, episodeVersion } = request;
    const episode = await this.partners.catalogue.getStoryData(episodeId, episodeVersion);
    const trait = answer.traits?.[0]?.id;
    return {
      type: HEARTS,
      level,
      bonus: answer.bonusContent ?? false,
      // The server calls the book a story.
      storyId: bookId,
      storyUid: requestedId,
      episodeUid: episodeId,
      nodeId: branchName,
      answerId: answer.num,
      revision: episode?.setting.revision ?? episodeVersion ?? 0,
      trait: trait ?? '',
      traitKeyCount: trait ? this.partners.keys.getKeysByTrait(trait).count : 0,
    } as const;
  }

  private explain({ status, answer }: ServerError) {
    if (status === FORBIDDEN || typeof answer !== 'object' || answer === null) return;
    const { balance, errorCode, message } = answer as PaymentRefusal;
    if (balance) this.partners.hearts.setHearts(balance);
    if (!errorCode) return;
    const offersStore = errorCode === ERROR_CODES.INSUFFICIENT_BALANCE;
    void new CurrencyErrorModal(message || NO_MESSAGE, offersStore).open().then(choice => {
      if (choice === 'iap') this.showStore();
    });
  }
}
