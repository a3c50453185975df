/*
 * Draws a profile's menu as markup from two inputs: the item names that menuItems has picked, and
 * the person shown. The list decides what is present, while the order on screen is fixed here. The
 * names given to the rows must match the keys of the actions in ProfileMenu, which runs them on a
 * tap. The bans are switches instead of rows and take their state from the profile record.
 */
import { html } from '../../../core/markup';
import { icon } from '../../../core/ui/icons';
import { SOCIAL_ICONS } from '../../icons';
import { menuRow } from '../../menus/menu-row';
import type { Shown } from '../player-profile-modal';
import { friendActionOf } from '../profile-buttons';
import type { menuItems } from './menu-items';

/**
 * Each key is both a menu item and the name of its switch, by which toggleBan finds the record
 * field and the gateway method to call.
 */
export const BANS = {
  groupchat: { text: 'Group Chat Ban', field: 'hasGroupChatBlock', request: 'toggleGlobalGroupChatBan' },
  streams: { text: 'Streams Ban', field: 'hasStreamsBlock', request: 'toggleGlobalStreamsBan' },
  comments: { text: 'Comments Ban', field: 'hasCommentsBlock', request: 'toggleGlobalCommentsBan' },
} as const;

type Item = ReturnType<typeof menuItems>[number];

export function profileMenu(items: Item[], shown: Shown) {
  // Gives false for an item that is not offered.
  const row = (item: Item, text: string, drawing = icon('close')) =>
    items.includes(item) && menuRow(item, text, drawing);
  // Without a friend action the row is left out, even if the list has it.
  const friend = friendActionOf(shown);
  const bans = Object.entries(BANS)
    .filter(([item]) => items.includes(item as Item))
    .map(
      ([item, { text, field }]) => html`
        <label class="menu-row">
          <span class="menu-row__title">${text}</span>
          <input type="checkbox" role="switch" class="switch" name="${item}" ${shown.profile[field] ? 'checked' : ''}>
        </label>`,
    );
  return html`
    ${row('unblock_user', 'Unblock User', SOCIAL_ICONS.unblock)}
    ${row('block_user', 'Block User', SOCIAL_ICONS.block)}
    ${row('report_user', 'Report User', SOCIAL_ICONS.flag)}
    ${friend && row('friend', friend.menuText, friend.menuIcon)}
    ${row('account', 'Account', SOCIAL_ICONS.settings)}
    ${row('notification', 'Notification Settings', icon('bell'))}
    ${row('category', 'Category Preferences', SOCIAL_ICONS.tune)}
    ${row('nsfw', 'Steamy Content', SOCIAL_ICONS.flame)}
    ${bans.length > 0 && html`<section class="profile-controls" data-stays><h2>Moderator Controls</h2>${bans}</section>`}
    ${
      items.includes('streamControls') &&
      html`
        <section class="profile-controls" data-stays>
          <h2>Stream Controls</h2>
          ${menuRow('livechat_mute', 'Live chat Mute', SOCIAL_ICONS.mute)}
          ${menuRow('livechat_remove_from_your_streams', 'Remove from your streams', SOCIAL_ICONS.removeFriend)}
        </section>`
    }
    ${row('close', 'Close')}
    ${
      items.includes('playerId') &&
      html`<button type="button" class="profile-player-id" data-action="player_id" data-stays>${shown.playerId}</button>`
    }`;
}
