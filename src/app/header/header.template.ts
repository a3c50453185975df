/*
 * Gives the static markup of the top bar, which Header draws once and then changes in place.
 * Header finds the parts and tells taps apart by the class names here, so a renamed class has to
 * change there too.
 */
import { html } from '../../core/markup';
import { icon } from '../../core/ui/icons';

/**
 * The portrait button is the one control that shows from the start. The balances start hidden as a
 * group, so their inner parts stay unseen whatever their own hidden state is.
 */
export const header = () => html`
  <header class="header">
    <button type="button" class="icon-button back-button" aria-label="Back" hidden>${icon('back')}</button>
    <button type="button" class="icon-button app-header-back-button" aria-label="Back" hidden>${icon('back')}</button>
    <button type="button" class="icon-button menu-button" aria-label="Menu" hidden>${icon('menu')}</button>
    <button type="button" class="profile_button" aria-label="Your profile">${icon('person')}</button>
    <h1 class="header__title-text" hidden>Title</h1>
    <div class="hud-item-balances" hidden>
      <div class="create_container"><button type="button" class="create_button">Create</button></div>
      <div class="mail_container">
        <button type="button" class="icon-button header-notification-button" aria-label="Messages" aria-describedby="mail-count">${icon('bell')}</button>
        <span class="mail-badge count-badge" hidden><span class="mail-badge-inner-text" id="mail-count"></span></span>
      </div>
      <div class="heart_container">
        <button type="button" class="hearts_button hearts-pill" data-needs="purchases">
          ${icon('heart')}<span class="user-heart-amount"></span><span class="unseen"> hearts</span>
        </button>
      </div>
    </div>
  </header>`;
