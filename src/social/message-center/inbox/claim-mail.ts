import type { SystemMail } from '../../../../contracts/game-server/rewards';
import { updateCurrencies } from '../../../account/update-currencies';
import { app } from '../../../app/registry';
import { log } from '../../../core/log';
import { Toast } from '../../../core/ui/toast';
import { ServerError } from '../../../net/server-error';
import { mailManager, messageCenterManager } from '../../mail/managers';
import { carriesRewards } from './mail-rules';

type Kind = 'reward' | 'system';

/** By mail id: the inbox may be drawn anew while a claim runs. */
const running = new Map<number, Promise<boolean>>();

const logFailure = (error: unknown) => log.warn('[MAIL] A request failed.', error);

/** Collects what a mail carries and dismisses it. Resolves with whether the mail is gone; a failure is told. */
export function claimMail(mail: SystemMail): Promise<boolean> {
  const claim = running.get(mail.id) ?? collect(mail).finally(() => running.delete(mail.id));
  running.set(mail.id, claim);
  return claim;
}

async function collect(mail: SystemMail) {
  const { message } = mail;
  const { type = 'system', hearts = 0, coins = 0 } = message;
  try {
    const isPaid =
      type === 'daily_reward'
        ? await claimDailyReward(mail)
        : await claimReward(mail, type === 'reward' ? 'reward' : 'system');
    // No answer carries the coins.
    if (coins || !isPaid) app.coins.syncWithServer().catch(logFailure);
    if (isPaid && carriesRewards(message)) {
      app.Managers.analytics.logEvent('Mailbox_Reward', { mail_type: type, coins, hearts });
    }
  } catch (error) {
    logFailure(error);
    void Toast.showGenericError();
    return false;
  }
  // Also for a mail claimed before: the answer to that claim may never have arrived.
  grantClothesReward(message.clothes ?? []).catch(logFailure);
  return true;
}

async function claimDailyReward({ id }: SystemMail) {
  updateCurrencies(app.hearts, await mailManager.dailyRewardReceived());
  mailManager.onMessageDismissed(id, 'dailyReward');
  void messageCenterManager.updateBadgeCounts();
  return true;
}

/** False when the mail had been claimed before. */
async function claimReward(mail: SystemMail, kind: Kind) {
  let isPaid = true;
  try {
    updateCurrencies(app.hearts, await app.Managers.serverGateway.redeemRewardMail(mail, kind));
  } catch (error) {
    const { status, originalMessage = '' } = error instanceof ServerError ? error : { status: 0 };
    if (originalMessage === 'already redeemed') {
      void Toast.showError({ title: 'Already claimed', body: "Sorry, you've already claimed this reward." });
    } else if (status !== 500 || !originalMessage.startsWith('Duplicate entry')) throw error;
    isPaid = false;
    await app.hearts.syncWithServer().catch(logFailure);
  }
  mailManager.dismissSystemUserMail(mail.id).then(() => messageCenterManager.updateBadgeCounts(), logFailure);
  mailManager.onMessageDismissed(mail.id, kind);
  return isPaid;
}

function grantClothesReward(clothes: NonNullable<SystemMail['message']['clothes']>) {
  const items = clothes
    .filter(({ category, itemId }) => !app.purchases.has(`${category}:${itemId}`))
    .map(item => ({ ...item, type: 'clothing' as const, amount: 1 }));
  return app.rewardCodes.showItems(items, true);
}
