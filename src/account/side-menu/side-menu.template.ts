/*
 * Draws the side menu's markup, whose buttons carry either an item name or an address for the
 * panel's click listener. The frame is drawn with empty account and extra sections, which the
 * panel fills through accountCard and extraLink and can redraw without touching the rest.
 */
import { DEVELOPER_MODE, REQUIRE_VERIFICATION } from '../../config/flags';
import { html } from '../../core/markup';
import { portrait } from '../../core/ui/framed-picture';
import { icon, lineIcon } from '../../core/ui/icons';

/**
 * The first entry of each pair is both the visible name and the data-item value, so it must match
 * a key in the panel's table of actions.
 */
const SOCIAL = [
  [
    'Instagram',
    lineIcon(html`<path d="M4 8h3.500L9 5.500h6L16.500 8H20v11H4z"/><circle cx="12" cy="13" r="3"/>`),
  ],
  ['Twitter', lineIcon(html`<path d="M9.500 4l-2 16M16.500 4l-2 16M5 9h15M4 15h15"/>`)],
  [
    'TikTok',
    lineIcon(
      html`<rect x="6" y="3" width="12" height="18" rx="3"/><path d="M10.500 9.500l4 2.500-4 2.500z"/>`,
    ),
  ],
  ['Discord', icon('chat')],
] as const;

/**
 * Visible text and action key are the same string, so rewording a label here also needs the
 * panel's key changed.
 */
const item = (label: string) =>
  html`<button type="button" class="sidemenu-link" data-item="${label}">${label}${icon('forward')}</button>`;

export const extraLink = ({ text, url }: { text: string; url: string }) =>
  html`<button type="button" class="sidemenu-link" data-url="${url}">${text}${icon('forward')}</button>`;

/**
 * A null or empty address counts as signed out: the account line gives way to the invitation and
 * its button. The username is shown in both cases, with its direction taken from its own text.
 */
export const accountCard = (name: string, picture: string, email: string | null) => html`
  ${portrait(picture)}
  <dl>
    ${email && html`<dt>Account:</dt><dd>${email}</dd>`}
    <dt>Username:</dt><dd dir="auto">${name}</dd>
  </dl>
  ${
    !email &&
    html`<p>Sign in to save your progress and unlock special features!</p>
      <button type="button" class="button button--primary" data-item="Sign In">Sign In</button>`
  }`;

/**
 * The separate "Login" entry appears only while REQUIRE_VERIFICATION is off.
 */
export const sideMenu = (version: string, build: string | number) => html`
  <div class="sidemenu" role="dialog" aria-modal="true" aria-label="Account">
    <header>
      <img src="/assets/img/ui/icon.svg" alt=""><h1>NORVAN</h1>${DEVELOPER_MODE && html`<small>[DEVELOPER]</small>`}
      <button type="button" class="icon-button sidemenu-close" data-item="Close" aria-label="Close">${icon('close')}</button>
    </header>
    ${!REQUIRE_VERIFICATION && item('Login')}
    <section class="sidemenu-account"></section>
    <section class="sidemenu-social">
      <h2>Follow us and get our latest news!</h2>
      ${SOCIAL.map(([name, drawing]) => html`<button type="button" data-item="${name}">${drawing}${name}</button>`)}
    </section>
    <nav>
      <div class="sidemenu-extra"></div>
      ${['Terms of Use', 'Privacy Policy', 'Credits', 'Contact us'].map(item)}
    </nav>
    <p class="sidemenu-version">Client Version: ${version}<br>Build: ${build}</p>
    <button type="button" class="sidemenu-delete" data-item="Delete Account">Delete Account</button>
  </div>`;
