/*
 * Holds the markup of the episode page: a fixed shell, a spinner, and the list that replaces it.
 * The view finds its way by what is written here: data-action names what a tap does, data-episode
 * says for which episode, and the content and comment counters are looked up by class. Renaming
 * any of these has to be done in the view as well. The same button choice serves the current
 * episode at the top and each row below.
 */
import type { EpisodeId } from '../../../contracts/story-content';
import { html } from '../../core/markup';
import { icon, lineIcon } from '../../core/ui/icons';
import { BROWSE_ICONS } from '../browse-icons';
import { type EpisodeRow, EpisodeState } from './episode-states';

const REPLAY = lineIcon(html`<path d="M5.500 9A7.500 7.500 0 1 1 4.700 14M5 4.500V9.500h5"/>`);
const LOCK = lineIcon(
  html`<rect x="5.500" y="10.500" width="13" height="9.500" rx="2"/><path d="M8.500 10.500V8a3.500 3.500 0 0 1 7 0v2.500"/>`,
);
const SETTINGS = lineIcon(
  html`<circle cx="12" cy="12" r="2.600"/><circle cx="12" cy="12" r="6.500"/><path d="M12 3v2.500M12 18.500V21M3 12h2.500M18.500 12H21M5.600 5.600l1.800 1.800M16.600 16.600l1.800 1.800M5.600 18.400l1.800-1.800M16.600 7.400l1.800-1.800" stroke-width="2.600"/>`,
);
const EPISODES = lineIcon(
  html`<rect x="4" y="9" width="16" height="11" rx="2"/><path d="M6.500 6h11M9 3h6"/>`,
);

const STREAM = { label: 'Stream', drawing: icon('stream') };
/**
 * Has no entry for locked or restricted episodes, which buttonOf turns away before it looks here.
 */
const BUTTONS = {
  [EpisodeState.Start]: { label: 'Play', drawing: BROWSE_ICONS.start },
  [EpisodeState.Resume]: { label: 'Resume', drawing: BROWSE_ICONS.start },
  [EpisodeState.Replay]: { label: 'Replay', drawing: REPLAY },
};

/**
 * Undefined means that the episode cannot be opened, and callers draw their locked form from that.
 * When streaming, every other state gets the same Stream button, whether the episode was begun or
 * not.
 */
function buttonOf({ state }: EpisodeRow, isStream: boolean) {
  if (state === EpisodeState.Locked || state === EpisodeState.Restricted) return undefined;
  return isStream ? STREAM : BUTTONS[state];
}

/**
 * Shows 0 until the view puts the real count into the span. The action differs between the top and
 * the rows, so that the two are logged under different names.
 */
const comments = (episodeId: EpisodeId, action: string) => html`
  <button type="button" class="episode-comments" data-action="${action}" data-episode="${episodeId}">
    <i role="img" aria-label="Comments">${icon('chat')}</i><span>0</span>
  </button>`;

/**
 * Built once and kept for all books; the view changes the image's source and the inside of the
 * content element.
 */
export const episodePage = html`
  <div class="episode-page shows-wait">
    <button type="button" class="icon-button episode-page__back" data-action="back" aria-label="Back">${icon('back')}</button>
    <div class="episode-page__scroller">
      <div class="episode-page__cover"><img alt="" draggable="false"></div>
      <div class="episode-page__content"></div>
    </div>
  </div>`;

export const episodesLoading = html`<div class="spinner" role="status" aria-label="Loading"></div>`;

export interface EpisodeList {
  bookTitle: string;
  authorLine: string;
  rows: EpisodeRow[];
  current: EpisodeRow;
  isStream: boolean;
  hasSettings: boolean;
  revenueLine: string;
}

/**
 * A row without a button keeps its title and comments but shows a lock, and the reason in place of
 * its description.
 */
function episodeItem(row: EpisodeRow, { isStream, current }: EpisodeList) {
  const button = buttonOf(row, isStream);
  // Worked out for each row but shown only where there is no button, so the second text is for
  // restricted episodes.
  const lockText =
    row.state === EpisodeState.Locked ? 'Play previous episodes to unlock' : 'Episode unavailable';
  // Episodes ahead of the current one are grey even if they can be opened. With chapter 3 as
  // current, chapter 4 is grey and chapter 2 is not, unless it has no button.
  const isGrey = !button || row.chapter > current.chapter;
  // The action sits on the whole item, and the button inside has none of its own, so a tap on the
  // text works like one on the button. aria-disabled does not stop clicks; the view refuses them
  // for locked rows.
  return html`
    <li class="episode-item ${isGrey && 'color-gray'} ${row.isSavePoint && 'is-save-point'}" data-action="item" data-episode="${row.id}">
      <div class="episode-item__text">
        <div class="episode-item__header">
          <h3><span class="line-clamp-3" dir="auto"><small>${row.chapter}.</small> ${row.title}</span></h3>
          ${comments(row.id, 'item-comments')}
        </div>
        <p dir="auto">${button ? row.description : lockText}</p>
      </div>
      <button type="button" class="episode-item__action" aria-disabled="${String(!button)}">
        ${row.isSavePoint && html`<span class="episode-item__badge">${BROWSE_ICONS.bookmark}My Game</span>`}
        <span class="episode-item__icon" role="img" aria-label="${!button && 'Locked: '}${row.title}">${button?.drawing ?? LOCK}</span>${button?.label}
      </button>
    </li>`;
}

/**
 * The current episode appears twice, at the top and in its place in the list. The top buttons
 * other than comments carry no episode id, which the view reads as the current one.
 */
export function episodeList(list: EpisodeList) {
  const { current } = list;
  const button = buttonOf(current, list.isStream);
  return html`
    <section class="episode-next">
      <div class="episode-next__top">
        <span class="episode-next__label">Next:</span>
        ${comments(current.id, 'comments')}
        ${list.hasSettings && html`<button type="button" class="icon-button" data-action="settings" aria-label="Settings">${SETTINGS}</button>`}
      </div>
      <p class="episode-next__book"><span dir="auto">${list.bookTitle}</span><i>|</i><span>Episode ${current.chapter}</span></p>
      <h2 class="episode-next__title line-clamp-3" dir="auto">${current.title}</h2>
      <p class="episode-next__description" dir="auto">${current.description}</p>
      <button type="button" class="episode-next__author" data-action="author"><span>More from ${list.authorLine}</span>${icon('forward')}</button>
      <button type="button" class="button button--wide episode-next__action ${button ? 'button--primary' : 'button--secondary disabled-button'}"
        data-action="action" aria-disabled="${String(!button)}">${button?.drawing}${button?.label ?? 'Episode Unavailable'}</button>
      ${list.revenueLine && html`<p class="episode-next__revenue">${list.revenueLine}</p>`}
    </section>
    <h2 class="episode-page__heading">${EPISODES}Episodes</h2>
    <ol class="episode-page__list">${list.rows.map(row => episodeItem(row, list))}</ol>`;
}
