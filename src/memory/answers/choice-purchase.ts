import type { BookId, EpisodeId } from '../../../contracts/story-content';
import type { AnyEpisodeId } from '../../catalog/episodes';
import { COST_TYPE } from '../../renderer/enumerations';
import type { PreparedAnswer } from './choice-utils';

/** What an answer would cost this player. */
export interface ChoicePurchaseListing {
  answer: PreparedAnswer;
  /** The branch of the choice. */
  branchName: string;
  /** Authors of the episode read without paying. */
  isAuthor: boolean;
}

export interface ChoicePaymentRequest extends ChoicePurchaseListing {
  bookId: BookId;
  /** With which the story screen was opened: the episode's id or its older number. */
  requestedId: AnyEpisodeId;
  episodeId: EpisodeId;
  /** The revision being played; absent for the latest. */
  episodeVersion?: number;
}

export interface PaymentReceipt {
  request: ChoicePaymentRequest;
  /** The answer may be taken. */
  success: boolean;
  paidActualCurrency: boolean;
  /** What was paid, by currency. */
  actualTransaction: Record<string, number>;
}

export const createReceipt = (
  request: ChoicePaymentRequest,
  success: boolean,
  actualTransaction: PaymentReceipt['actualTransaction'] = {},
): PaymentReceipt => ({
  request,
  success,
  paidActualCurrency: success && Object.values(actualTransaction).some(amount => amount > 0),
  actualTransaction,
});

export const HEARTS = 'hearts';

/** Hearts go by another name as a currency. */
export const currencyOf = ({ costType }: PreparedAnswer) =>
  costType === COST_TYPE.HEART ? HEARTS : costType;
