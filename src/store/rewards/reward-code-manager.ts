import type { RewardItem } from '../../../contracts/game-server/rewards';
import { INVITE_TYPE } from '../../config/enumerations';
import { REWARDS } from './reward-kinds';
import type { RewardsPartners } from './rewards-partners';

declare module '../../app/registry' {
  interface App {
    rewardCodes: RewardCodeManager;
  }
}

/** A reward that waits for a screen on which it can be shown. */
export interface PendingReward {
  type: string;
  /** Of an invitation: the inviter. */
  playerId?: string;
  rewards?: RewardItem[];
}

const PENDING = 'pending_rewards';

/** Hands rewards to the player, one dialog an item. The dialogs' code loads with the first reward. */
export class RewardCodeManager {
  private rewardCode: string | undefined;
  private inviterReward: RewardItem[] | undefined;

  constructor(readonly partners: RewardsPartners) {}

  /** Credits and shows one item; resolves when its dialog has closed. */
  async rewardItem(item: RewardItem) {
    return (await import('./reward-item')).rewardItem(item, this.partners);
  }

  async rewardItems(items: readonly RewardItem[]) {
    for (const item of items) await this.rewardItem(item);
  }

  /** With `grant` the player owns the clothing before the first dialog shows. */
  async showItems(items: readonly RewardItem[] | null | undefined, grant = false) {
    if (!items?.length) return;
    if (grant) this.ownClothing(items);
    await this.rewardItems(items);
  }

  ownClothing(items: readonly RewardItem[]) {
    const clothing = items.filter(({ type }) => type === REWARDS.Avatar);
    this.partners.purchases.addList(clothing.map(({ category, itemId }) => `${category}:${itemId}`));
  }

  queueItem(record: PendingReward) {
    this.partners.store.setJSON(PENDING, [...this.queue, JSON.stringify(record)]);
  }

  /** Grants everything that waits; of several calls at once, only one gets a record. */
  async grantQueuedItems() {
    if (!this.queue.length) return;
    const { grantPendingReward } = await import('./pending-rewards');
    const taken = this.queue;
    if (taken.length) this.partners.store.setJSON(PENDING, []);
    for (const text of taken) await grantPendingReward(this, text);
  }

  /** Asks for a code, then shows what it gave. */
  async openRedeemModal(place = 'unknown') {
    const { askForCode } = await import('./redeem-modal');
    await this.showItems(await askForCode(place, this.partners), true);
  }

  /** The player's own code for inviting others. */
  async getRewardCode(type: INVITE_TYPE = INVITE_TYPE.Unknown) {
    this.rewardCode ||= await this.partners.server.getRewardCode(type);
    return this.rewardCode;
  }

  async getInviterReward() {
    this.inviterReward ??= await this.partners.server.getInviterReward();
    return this.inviterReward;
  }

  private get queue(): string[] {
    const stored = this.partners.store.readJSON<string[]>(PENDING);
    return Array.isArray(stored) ? stored : [];
  }
}
