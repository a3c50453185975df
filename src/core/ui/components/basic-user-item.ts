import { createElement, html } from '../../markup';
import { portrait, setPicture } from '../framed-picture';
import '../person-row.css';

export interface BasicUser {
  playerId?: string;
  avatarUrl?: string;
  username: string;
}

/** A row of a `List` with a user's picture and name; a tap opens the profile. */
export class BasicUserItem {
  /** Opens a profile; the profiles put it in. */
  static viewPlayerProfile: (playerId: string) => void = () => {};

  readonly el = createElement<HTMLButtonElement>(html`
    <button type="button" class="person-row basic-user-item">
      ${portrait()}
      <span class="person-row__name basic-user-item-username" dir="auto"></span>
    </button>`);
  playerId: string | undefined;
  canClick = true;

  constructor() {
    this.el.addEventListener('click', () => {
      if (this.canClick && this.playerId) BasicUserItem.viewPlayerProfile(this.playerId);
    });
  }

  /** The picture is loaded once the row comes near the screen. */
  update({ playerId, avatarUrl = '', username }: BasicUser, canClick = true) {
    this.playerId = playerId;
    this.canClick = canClick;
    this.el.disabled = !canClick || !playerId;
    this.el.dataset.id = playerId ?? '';
    setPicture(this.el, avatarUrl);
    this.el.querySelector('.basic-user-item-username')!.textContent = username;
  }
}
