/*
 * Draws the invite panel and a single friend row as markup without data or listeners.
 * `InvitePanel` and its rows look the pieces up by class, `textfield` among them, so a class has
 * to be renamed in both places.
 */
import { html } from '../../core/markup';
import { portrait } from '../../core/ui/framed-picture';
import { icon } from '../../core/ui/icons';
import { sessionIcon } from '../../multiplayer/widgets/session-icons';
import '../../core/ui/person-row.css';

/**
 * The state element sits in the list's container, apart from the rows, so loading, failure and
 * empty messages can be swapped on their own. The web link button starts as `removed` until its
 * switch turns out to be on.
 */
export const invitePanel = () => html`
  <section class="itg-friends-body" role="dialog" aria-label="Invite friends">
    <header class="itg-header">
      <h2>Invite friends to your group</h2>
      <form class="itg-search">
        <input class="field-input textfield" dir="auto" placeholder="Search by name" aria-label="Search by name" enterkeyhint="search">
        <button type="submit" class="button button--secondary button--small search-friends">FILTER</button>
      </form>
    </header>
    <div class="itg-friends-list"><div class="itg-friends-state"></div></div>
    <div class="itg-share-link-container" data-needs="links">
      <h3>INVITE FRIENDS TO PLAY &amp; CHAT!</h3>
      <div class="itg-share-row">
        <button type="button" class="itg-web-client-share-link removed" aria-label="Share a link to this session">
          ${sessionIcon('link')}
        </button>
        <button type="button" class="itg-share-link-button" aria-label="Share with an app">
          ${sessionIcon('share')}${icon('chat')}${sessionIcon('send')}${sessionIcon('mail')}${icon('more')}
        </button>
        <span class="spinner"></span>
      </div>
      <button type="button" class="button button--secondary button--wide lobby-contacts-button" data-needs="contacts">
        <span>Invite your contacts<small>to join the party!</small></span>
      </button>
    </div>
  </section>`;

/**
 * Name, level and button text stay blank here because one row serves different friends in turn.
 */
export const friendRow = () => html`
  <div class="person-row itg-friend-li">
    <button type="button" class="person-row__picture itg-friend-li-pic" aria-label="Profile">${portrait()}</button>
    <span class="person-row__texts"><b class="person-row__name itg-friend-li-name" dir="auto"></b><span class="itg-friend-li-level"></span></span>
    <button type="button" class="button button--primary button--small invite-friend"></button>
  </div>`;
