/*
 * Draws one person as a row with picture, name, status lines and action buttons, and can be
 * updated for another person. The row has no handlers: it writes the player's id on itself and an
 * action on each button, and the screen's click handler reads both.
 */
import type { SocialUser } from '../../account/social-user';
import { GUEST_NAME } from '../../config/texts';
import { createElement, html, setMarkup } from '../../core/markup';
import { portrait, setPicture } from '../../core/ui/framed-picture';
import { partsOf } from '../../core/ui/parts';
import '../../core/ui/person-row.css';

export type FriendAction = 'add' | 'cancel' | 'accept' | 'reject' | 'friends';

export interface FriendRowContent {
  status?: string;
  timestamp?: string;
  level?: number;
  buttons?: { id: FriendAction; text: string }[];
}

/**
 * The Record type demands a look for every FriendAction, so a new action won't compile without
 * one.
 */
const LOOKS: Record<FriendAction, string> = {
  add: 'button--primary',
  accept: 'button--primary',
  cancel: 'button--secondary',
  reject: 'button--secondary',
  friends: 'friend-row__done',
};

/** A row of the friends screen, which handles its taps by the row's and the buttons' `data-id`. */
export class FriendListItem {
  readonly el = createElement(html`
    <div class="person-row friend-row">
      <button type="button" class="person-row__picture">${portrait()}</button>
      <span class="person-row__texts">
        <span class="person-row__name" dir="auto"></span>
        <span class="friend-row__level"></span>
        <span class="friend-row__status"></span>
        <span class="friend-row__time"></span>
      </span>
      <span class="friend-row__buttons"></span>
    </div>`);

  update(
    { id, name: givenName, pic }: SocialUser,
    { status = '', timestamp = '', level = -1, buttons }: FriendRowContent,
  ) {
    // Each text part is written on every update, with empty text for what is missing, so no words
    // of an earlier person remain in the row.
    const part = partsOf(this.el);
    const name = givenName || GUEST_NAME;
    this.el.dataset.id = id;
    setPicture(this.el, pic);
    part('person-row__picture').ariaLabel = `Profile of ${name}`;
    part('person-row__name').textContent = name;
    // Level 0 is shown as "Lv. 0"; the default of -1 stands for no level and leaves the part
    // empty.
    part('friend-row__level').textContent = level >= 0 ? `Lv. ${level}` : '';
    part('friend-row__status').textContent = status;
    part('friend-row__time').textContent = timestamp;
    const markup = buttons?.map(
      ({ id, text }) =>
        html`<button type="button" class="button button--capitals ${LOOKS[id]}" data-id="${id}">${text}</button>`,
    );
    setMarkup(part('friend-row__buttons'), html`${markup}`);
  }
}
