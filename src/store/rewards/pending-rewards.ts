/*
 * Turns one stored text of the reward queue into dialogs. The text is parsed, an invitation is
 * exchanged for its rewards at the server, and the rewards are then shown one after another
 * through the manager. The manager empties the stored queue before it calls in here, so a record
 * that deserves another try has to be put back by this code or it is lost.
 */
import type { InvitationAnswer } from '../../../contracts/game-server/rewards';
import { verificationModalInstance } from '../../account/start/verification-modal';
import { log } from '../../core/log';
import { escapeText } from '../../core/markup';
import { sleep } from '../../core/timing/waits';
import { platform } from '../../platform/platform';
import { maySucceedLater } from '../may-succeed-later';
import type { PendingReward, RewardCodeManager } from './reward-code-manager';
import { describeReward } from './reward-item';
import { REWARDS } from './reward-kinds';
import type { RewardsPartners } from './rewards-partners';

/** The choice of a main player follows the verification by a moment. */
const NEXT_DIALOG_MS = 500;

/**
 * Settles on the next `modal_close` only, so it must be called while a dialog is still open;
 * otherwise it waits for some later one.
 */
const nextModalClose = () =>
  new Promise(resolve => window.addEventListener('modal_close', resolve, { once: true }));

async function waitForSignInDialogs({ isChoosingPlayer }: RewardsPartners) {
  const verification = verificationModalInstance();
  if (!verification.isClosed()) {
    await verification.whenClosed();
    await sleep(NEXT_DIALOG_MS);
  }
  // Asked only after the pause, since the choice of a player can open once the verification has
  // closed.
  if (isChoosingPlayer()) await nextModalClose();
}

/** The welcome heads the first dialog that will show. */
function withWelcome({ rewards = [], inviterName }: InvitationAnswer) {
  const text = inviterName
    ? `Welcome! You received a bonus for accepting an invite from ${escapeText(inviterName)}!`
    : 'Welcome! You got the invitee bonus!';
  // An item without a description opens no dialog, so a welcome on it would never be read. With
  // unknown clothing, hearts and coins, the hearts get the text.
  const first = rewards.find(describeReward);
  return rewards.map(item => (item === first ? { ...item, text } : item));
}

/** The stored record with its rewards; nothing when it is broken, refused, or back in the queue. */
async function processQueuedItems(manager: RewardCodeManager, text: string) {
  let record: PendingReward | undefined;
  try {
    // A stored `null` becomes undefined here. If parsing throws, `record` stays undefined, so the
    // catch below can't queue a broken text again.
    record = JSON.parse(text) || undefined;
    // Other kinds already carry their rewards and need no server.
    if (record?.type !== REWARDS.Invite) return record;
    const { deviceTag } = platform.device;
    const answer = await manager.partners.server.processInvitation(record.playerId ?? '', deviceTag);
    await waitForSignInDialogs(manager.partners);
    return { ...record, rewards: withWelcome(answer) };
  } catch (error) {
    log.warn('[Rewards] A pending reward was not granted.', error);
    if (record && maySucceedLater(error)) manager.queueItem(record);
    return undefined;
  }
}

export async function grantPendingReward(manager: RewardCodeManager, text: string) {
  const { analytics, hearts, coins } = manager.partners;
  const { rewards } = (await processQueuedItems(manager, text)) ?? {};
  // Stored JSON can hold anything, so the shape is checked before the loop.
  if (!Array.isArray(rewards) || !rewards.length) return;
  // Comes before the first dialog, so the clothing is owned even if the player leaves while a
  // dialog is open.
  manager.ownClothing(rewards);
  for (const [index, item] of rewards.entries()) {
    // Waiting for each dialog to close keeps them from piling up, and the event is logged only
    // after the item was shown.
    await manager.rewardItem(item);
    analytics.logEvent('invite_reward_granted', {
      item: index + 1,
      total_items: rewards.length,
      type: item.type,
    });
  }
  // The balances may have held these rewards before the dialogs added them.
  await Promise.allSettled([hearts.syncWithServer(), coins.syncWithServer()]);
}
