/*
 * Holds the markup of the profile page, its loading shapes, the notice for a blocked player and
 * the head with picture, figures and buttons. The functions attach no handlers and, apart from the
 * name in the notice, put in no player data. Other classes find the elements by class name and
 * fill them, so a renamed class breaks those lookups.
 */
import { html } from '../../core/markup';
import { portrait } from '../../core/ui/framed-picture';
import { icon } from '../../core/ui/icons';
import { loadNotice } from '../../core/ui/load-states';
import { SOCIAL_ICONS } from '../icons';

/**
 * The friends button starts out `removed`; `Profile` shows it on the player's own screen.
 */
export const profilePage = () => html`
  <div class="profile-page">
    <header class="page-header profile-strip">
      <button type="button" class="icon-button profile-back" aria-label="Back">${icon('back')}</button>
      <button type="button" class="button button--secondary button--small social_button removed">
        ${SOCIAL_ICONS.people}Friends
      </button>
      <button type="button" class="icon-button profile-share" data-needs="links" aria-label="Share profile">${SOCIAL_ICONS.share}</button>
      <button type="button" class="icon-button profile-more" aria-label="More">${icon('more')}</button>
    </header>
    <div class="profile-body">
      <div class="profile-tabs"></div>
      <div class="profile-content"></div>
    </div>
    <div class="profile-layer"></div>
  </div>`;

export const profileShapes = () => html`
  <div class="profile-shapes" role="status" aria-label="Loading"><span></span><span></span><span></span></div>`;

export const blockedNotice = (name: string) =>
  loadNotice({
    drawing: SOCIAL_ICONS.block,
    title: `${name} is blocked`,
    text: html`Are you sure you want to view this profile?<br>Viewing the profile won't unblock ${name}`,
    button: html`<button type="button" class="button button--secondary button--small profile-view-blocked">View Profile</button>`,
    className: 'profile-blocked',
  });

/**
 * The title makes the class as well: `Patrons` gives `profile-patrons`, the name by which
 * `ProfileUserInfo` fills the number. Changing the wording would cut that tie.
 */
const figure = (title: string) => html`<b class="profile-${title.toLowerCase()}"></b> <span>${title}</span>`;

/**
 * The empty span has to stay last in the follow and friend buttons, because `ProfileButtons`
 * writes to `lastElementChild`. The figures for patrons and followers need their button as direct
 * parent, since that is where the click handler is put.
 */
export const userInfo = () => html`
  <section class="profile-info">
    <div class="profile-picture">
      ${portrait()}
      <span class="profile-initial"></span>
      <button type="button" class="profile-edit" aria-label="Change picture">${SOCIAL_ICONS.edit}</button>
    </div>
    <h1 class="profile-name-line">
      <button type="button" class="profile-name-button">
        <span class="profile-name" dir="auto"></span> <span class="profile-pronouns"></span>
      </button>
    </h1>
    <div class="profile-figures">
      <div>${figure('Level')}</div>
      <div>${figure('Experience')}</div>
      <button type="button">${figure('Patrons')}</button>
      <button type="button">${figure('Followers')}</button>
    </div>
    <div class="profile-buttons">
      <button type="button" class="button button--small profile-follow">${icon('bell')}<span></span></button>
      <span class="profile-friend-label">${icon('check')}Friend</span>
      <button type="button" class="button button--small button--secondary profile-friend">
        ${SOCIAL_ICONS.addFriend}<span></span>
      </button>
    </div>
  </section>`;
