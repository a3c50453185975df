/*
 * Markup for the template search screen and for the dialog on advanced creation. The pieces hold
 * no behaviour: their buttons carry a data-id, which PromptSearch and AdvancedCreationModal read
 * from the tap to choose what to do. Class names are a contract too, since the screen finds its
 * parts and fills its rows by them.
 */
import { websiteUrl } from '../../config/environments';
import { html } from '../../core/markup';
import { smallCover } from '../../core/ui/framed-picture';
import { icon } from '../../core/ui/icons';

/**
 * Worked out once at import; a website address that is no valid URL would throw there and stop the
 * module from loading.
 */
const SITE = new URL(websiteUrl).host;

/**
 * The mark differs by place because two handlers read it: 'linkToSignUp' on the screen, 'signup'
 * in the dialog.
 */
const siteLink = (mark: string) =>
  html`<button type="button" class="prompt-search__link" data-id="${mark}">${SITE}</button>`;

const benefits = html`
  <ul class="prompt-search__benefits">
    <li>Make games from scratch</li>
    <li>Upload your own locations and characters</li>
    <li>See how much money you\`ve made</li>
    <li>... and much more</li>
  </ul>`;

/**
 * Count and list start hidden and the message visible; the screen's showList swaps them.
 */
export const promptSearch = html`
  <form class="prompt-search__form" role="search">
    <input type="search" dir="auto" class="field-input" placeholder="Search templates" aria-label="Search templates" maxlength="100" enterkeyhint="search">
    <button type="submit" class="button button--primary button--small start">Search</button>
  </form>
  <p class="prompt-search__count" hidden><b></b> STORY results</p>
  <div class="prompt-search__list" hidden></div>
  <div class="prompt-search__message" role="status"></div>`;

export const promotion = html`
  <div class="prompt-search__promotion">
    <p>Grab a template and make your game in less than 5 minutes here or get full access on ${siteLink('linkToSignUp')} - where you can</p>
    ${benefits}
    <div class="prompt-search__buttons">
      <button type="button" class="button button--secondary button--small" data-id="howToMakeGames">How to Make Games</button>
      <button type="button" class="button button--secondary button--small" data-id="advancedCreation">Advanced Creation</button>
    </div>
  </div>`;

/**
 * An empty row, used both for templates and for tombstones. The endings title, author, description
 * and comments must match the keys of the texts in promptListRender, which builds its selectors
 * from them.
 */
export const promptRow = html`
  <button type="button" class="prompt-row">
    ${smallCover()}
    <span class="prompt-row__text">
      <strong class="prompt-row__title" dir="auto"></strong>
      <span class="prompt-row__author" dir="auto"></span>
      <span class="prompt-row__description" dir="auto"></span>
      <span class="prompt-row__foot">${icon('chat')}<span class="prompt-row__comments"></span><b>Use template</b></span>
    </span>
  </button>`;

export const loadingMessage = html`<span class="spinner"></span><h2>Loading...</h2>`;

export const noResults = (text: string) => html`<h2><b>No results for</b> "${text}"</h2>`;

export const advancedCreation = html`
  <button type="button" class="icon-button" data-id="close" aria-label="Close">${icon('close')}</button>
  <h2 class="modal-title">Advanced Creation Tools</h2>
  <p>available on:<br>${siteLink('signup')}<br>- where you can</p>
  ${benefits}
  <button type="button" class="button button--primary button--wide" data-id="signup">GET ACCESS!</button>
  <small>(For full feature access)</small>`;
