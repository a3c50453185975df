import type { PaymentRefusal } from '../../../contracts/game-server/economy';
import type { Hearts } from '../../account/player/balances';
import type { Keys } from '../../account/player/keys';
import type { PlayerAnalytics } from '../../account/player/player-partners';
import { ERROR_CODES } from '../../config/enumerations';
import { log } from '../../core/log';
import { CurrencyErrorModal } from '../../core/ui/dialogs/currency-error-modal';
import { ServerError } from '../../net/server-error';
import type { ServerGateway } from '../../net/server-gateway';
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

export interface PurchasePartners {
  server: Pick<ServerGateway, 'payChoiceCost'>;
  catalogue: Pick<StoryCatalogue, 'getStoryData'>;
  hearts: Pick<Hearts, 'balance' | 'setHearts'>;
  keys: Pick<Keys, 'getKeysByTrait'>;
  analytics: Pick<PlayerAnalytics, 'logBranchEvent'>;
  /** Offers hearts. */
  openStore(): void;
}

const NO_MESSAGE =
  'Something went wrong. Please check your network connection and try again. Contact support if the problem persists.';
const FORBIDDEN = 403;

/** Decides whether an answer costs this player something, and pays for it. */
export class AnswerPurchasingViewService {
  private readonly running = new Map<string, Promise<PaymentReceipt>>();

  constructor(
    private readonly partners: PurchasePartners,
    /** Asked each time: a room may start or end between two answers. */
    private readonly isPlayingLive: () => boolean,
    private readonly history: IDecisionHistory,
  ) {}

  canAffordAnswer(listing: ChoicePurchaseListing) {
    const { cost = 0 } = listing.answer;
    return !this.requirePaymentForAnswer(listing) || this.partners.hearts.balance >= cost;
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
    const { analytics, hearts, server } = this.partners;
    const level = answer.data?.level ?? -1;
    const paid = await this.describe(request, level)
      .then(payment => server.payChoiceCost(payment))
      .catch(error => {
        log.warn('[Answers] The payment has failed.', error);
        if (error instanceof ServerError) this.explain(error);
      });
    if (!paid) return createReceipt(request, false);
    hearts.setHearts(paid.balance);
    analytics.logBranchEvent('SPEND_CREDITS', undefined, {
      currency: HEARTS,
      cost: level,
      episode: episodeId,
      branch: branchName,
      answer: answer.num,
    });
    return createReceipt(request, true, { [HEARTS]: answer.cost ?? 0 });
  }

  private async describe(request: ChoicePaymentRequest, level: number) {
    const { answer, branchName, bookId, storyId, episodeId, episodeVersion } = request;
    const episode = await this.partners.catalogue.getStoryData(episodeId, episodeVersion);
    const trait = answer.traits?.[0]?.id;
    return {
      type: HEARTS,
      level,
      bonus: answer.bonusContent ?? false,
      // The server calls the book a story.
      storyId: bookId,
      storyUid: storyId,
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
