/*
 * Gives the markup of the friends screen as fixed places that the screen fills: tabs, the invite
 * area, the main list and the load state. The class names are the contract with it: they find the
 * parts, and those on the connect, search and more buttons decide what a tap does.
 */
import { html } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import { SOCIAL_ICONS } from '../icons';

/**
 * Suggestions are inserted before the MORE SUGGESTIONS button, so it stays last. Their section and
 * the sent one start out with the class removed.
 */
export const friendsScreen = (bannerText: string) => html`
  <div class="friends-tabs"></div>
  <div class="friends-body">
    <div class="friends-invite">
      <div class="friends-connect-card" data-needs="contacts">
        <button type="button" class="button button--primary button--capitals button--wide friends-connect">
          ${SOCIAL_ICONS.globe}CONNECT
        </button>
        <p>${bannerText}</p>
      </div>
      <button type="button" class="friends-search">${icon('search')}Search for players</button>
      <h2 class="friends-heading friends-invite-heading"></h2>
      <div class="friends-results"></div>
      <section class="friends-suggestions removed">
        <h3 class="friends-caption">SUGGESTED FRIENDS</h3>
        <div class="friends-suggestions-state"></div>
        <div class="friends-suggested">
          <button type="button" class="button button--quiet button--small button--capitals button--wide friends-more">
            ${SOCIAL_ICONS.refresh}MORE SUGGESTIONS
          </button>
        </div>
      </section>
      <section class="friends-sent removed"><h3 class="friends-heading">Waiting for responses from</h3></section>
    </div>
    <div class="friends-main"><h2 class="friends-heading friends-main-heading"></h2></div>
    <div class="friends-state"></div>
  </div>`;
