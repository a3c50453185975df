/*
 * Builds the markup of one system mail. A single test, carriesRewards, decides both whether the
 * reward tiles are put in and whether the button says CLAIM or OK, so the two can't disagree. The
 * functions only return markup; the mail's id goes into data-id.
 */
import type { SystemMail } from '../../../../contracts/game-server/rewards';
import { getItemInfo } from '../../../avatar/model/get-item-info';
import { MAIL_ICONS } from '../../../config/tables';
import { log } from '../../../core/log';
import { html } from '../../../core/markup';
import { showTimeOrDate } from '../../../core/text/formats';
import { carriesRewards, getMailIcon } from './mail-rules';

function garmentTile({ category, itemId }: { category: string; itemId: string }) {
  try {
    const item = getItemInfo('female', category, itemId);
    return html`
      <li class="mail__tile mail__tile--garment">
        <img src="${item.image}" alt=""><span><small>${item.category}</small>${item.label}</span>
      </li>`;
  } catch (error) {
    // A garment that can't be looked up costs only its own tile; without the catch, one such item
    // would stop the whole card.
    log.warn('[MAIL] A garment is unknown.', error);
    return '';
  }
}

/**
 * An amount of 0 gives no tile, just like a missing one: 50 coins and 0 hearts show a single
 * amount.
 */
const amountTile = (amount: number | undefined, picture: string, name: string) =>
  amount ? html`<li class="mail__tile">${amount}<img src="${picture}" alt="${name}"></li>` : '';

export function mailCard({ id, posted, message }: SystemMail) {
  const isClaim = carriesRewards(message);
  const tiles = html`
    <ul class="mail__tiles">
      ${message.clothes?.map(garmentTile)}
      ${amountTile(message.coins, MAIL_ICONS.coins, 'coins')}${amountTile(message.hearts, MAIL_ICONS.heart, 'hearts')}
    </ul>`;
  // The footer leaves this button out for a sticky mail, even when that mail carries rewards.
  const button = html`
    <button type="button" class="button button--small button--${isClaim ? 'primary' : 'secondary'}">${isClaim ? 'CLAIM' : 'OK'}</button>`;
  return html`
    <article class="mail" data-id="${id}">
      <div class="mail__card">
        <img class="mail__icon" src="${getMailIcon(message)}" alt="">
        <h3 dir="auto">${message.title}</h3>
        <p dir="auto">${message.body}</p>
        ${isClaim ? tiles : ''}
        <footer><time>${posted ? showTimeOrDate(posted) : ''}</time>${message.type === 'sticky' ? '' : button}</footer>
      </div>
    </article>`;
}
