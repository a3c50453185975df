import { createElement, html } from '../../markup';
import { icon } from '../icons';
import './basic-user-item.css';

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
    <button type="button" class="basic-user-item">
      <span class="basic-user-item-image">${icon('person')}<img alt="" loading="lazy"></span>
      <span class="basic-user-item-username"></span>
    </button>`);
  playerId: string | undefined;
  canClick = true;
  private readonly picture = this.el.querySelector('img')!;

  constructor() {
    this.picture.addEventListener('error', () => this.picture.classList.add('removed'));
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
    const { picture } = this;
    if (picture.getAttribute('src') !== avatarUrl) {
      // Or the last user's face would stay until the new one has come.
      picture.removeAttribute('src');
      picture.classList.toggle('removed', !avatarUrl);
      if (avatarUrl) picture.src = avatarUrl;
    }
    this.el.querySelector('.basic-user-item-username')!.textContent = username;
  }
}
