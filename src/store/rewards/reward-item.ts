/*
 * Decides how a reward looks and presents it. `describeReward` maps an item to its texts and
 * picture and has no side effects, so the pending rewards also use it to find out which item will
 * get a dialog. `rewardItem` relies on the same answer: without a look it neither credits nor
 * shows anything. Otherwise it credits the balance first and then opens the dialog.
 */
import type { RewardItem } from '../../../contracts/game-server/rewards';
import { getItemInfo } from '../../avatar/model/get-item-info';
import { PATH_TO_ASSETS } from '../../config/environments';
import { log } from '../../core/log';
import { html, sanitize } from '../../core/markup';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { REWARDS } from './reward-kinds';
import type { RewardsPartners } from './rewards-partners';
import './reward-item.css';

/**
 * What a dialog needs to show one item; without a `title` the general one is used.
 */
interface RewardLook {
  title?: string;
  message: string;
  image: string;
  name: string;
}

/** Nothing for an unknown kind, or for clothing that the characters don't have. */
export function describeReward(item: RewardItem): RewardLook | undefined {
  const { amount = 0 } = item;
  // Only amounts above 1 take the plural: 1 gives "1 Heart" and 5 gives "5 Hearts".
  const ending = amount > 1 ? 's' : '';
  switch (item.type) {
    case REWARDS.Coins:
      return {
        message: `You've been awarded ${amount} coins!`,
        image: `${PATH_TO_ASSETS}img/ui/icon-coin.svg`,
        name: `${amount} Coins`,
      };
    case REWARDS.Hearts:
      return {
        title: item.title,
        message:
          item.message ||
          `Here is your ${amount} heart${ending} reward.\nYou can use it for supporting your favorite creators!`,
        image: `${PATH_TO_ASSETS}img/ui/icon-heart.svg`,
        name: `${amount} Heart${ending}`,
      };
    case REWARDS.Avatar:
      try {
        // The lookup throws for an item it doesn't have. The catch turns that into undefined, so
        // one such item can't stop the rest of a list.
        const { label, image } = getItemInfo('female', item.category ?? '', item.itemId ?? '');
        return { message: 'You received a new clothing item!', image, name: label };
      } catch {
        return undefined;
      }
    default:
      return undefined;
  }
}

/** Adds the item to the balance that the device shows (the server has counted it already) and presents it. */
export async function rewardItem(item: RewardItem, { coins, hearts }: RewardsPartners) {
  const look = describeReward(item);
  // Returns normally, so a caller that loops over several items goes on to the next.
  if (!look) return log.warn('Ignored unknown item', item);
  const { type, amount = 0, text } = item;
  // Credited before the dialog opens, so the shown balance doesn't wait for the player to close
  // it. Clothing has no balance; its ownership is recorded by the manager.
  if (type === REWARDS.Coins) coins.credit(amount);
  if (type === REWARDS.Hearts) hearts.credit(amount);
  const title = look.title || 'CONGRATS!';
  const dialog = new AlertModal('reward-modal');
  dialog.properties = { ariaLabel: title };
  // An item's own `text`, such as the welcome of an invitation, stands above the usual message
  // with a blank line between them.
  return dialog.open(html`
    <h2 class="modal-title">${title}</h2>
    <div class="reward__message">${sanitize('formatted', text ? `${text}\n\n${look.message}` : look.message)}</div>
    <div class="reward__picture" data-kind="${type}"><img src="${look.image}" alt=""></div>
    <strong class="reward__name">${look.name}</strong>`);
}
