/*
 * Asks the player for a reward code and gives back the rewards. Each submission runs `redeem`,
 * which calls the server, logs the outcome and turns a failure into a sentence for the player. The
 * latest attempt is kept outside the dialog, so its result doesn't depend on how the dialog ended.
 */
import type { RewardItem } from '../../../contracts/game-server/rewards';
import { TextInputModal } from '../../core/ui/dialogs/text-input-modal';
import { ServerError } from '../../net/server-error';
import type { RewardsPartners } from './rewards-partners';

const REFUSALS = new Map([
  ['code_already_claimed', "You've already claimed this code."],
  ['invalid_code', 'Invalid code.'],
]);

async function redeem(
  code: string,
  redeemLocation: string,
  { analytics, server }: RewardsPartners,
): Promise<RewardItem[]> {
  analytics.logEvent('Redeem_Code_Submit');
  try {
    const rewards = (await server.redeemRewardCode(code))?.rewards ?? [];
    const items: Record<string, number> = {};
    // Counts the rewards by type: two of hearts and one of coins give `{ hearts: 2, coins: 1 }`.
    for (const { type } of rewards) items[type] = (items[type] ?? 0) + 1;
    analytics.logEvent('Redeem_Code_Success', { code, redeemLocation, items });
    return rewards;
  } catch (error) {
    // An error with status 0 counts as `unknown` whatever code it carries, and so gets the general
    // sentence.
    const errorCode = (error instanceof ServerError && error.status > 0 && error.errorCode) || 'unknown';
    analytics.logEvent('Redeem_Code_Error', { error_code: errorCode });
    throw new Error(REFUSALS.get(errorCode) ?? 'Something went wrong. Please try again later.');
  }
}

/** Resolves with what the typed code gave, also when the dialog was closed while the server answered. */
export async function askForCode(place: string, partners: RewardsPartners): Promise<RewardItem[]> {
  // Stays an empty list when the player closes the dialog without submitting.
  let redeeming: Promise<RewardItem[]> = Promise.resolve([]);
  const dialog = new TextInputModal<RewardItem[]>();
  dialog.minLength = 1;
  dialog.validateOnInput = false;
  dialog.handleSubmit = code => {
    redeeming = redeem(code, place, partners);
    // The dialog gets the same promise, so a rejection's message can appear in it and the player
    // can try another code.
    return redeeming;
  };
  await dialog.open({ title: 'Redeem Code', message: 'Enter your reward code below.' });
  // A failed last attempt gives an empty list, for which the caller shows nothing.
  return redeeming.catch(() => []);
}
