/*
 * Builds the markup shown after an episode: an empty frame, the podium, the player rows and the
 * panel that offers the next episode. The functions keep no state and attach no listeners; they
 * turn records into `html` values, and `NextEpisode` finds the buttons of its panel again by
 * class. Ranked entries arrive with their place already set, so ties need no work here. Optional
 * pieces are written as `condition && html`, which hands the template a falsy value when there is
 * nothing to draw.
 */
import type { LeaderboardEntry, NextStory } from '../../../contracts/live/records';
import { html, type TrustedMarkup } from '../../core/markup';
import { portrait, smallCover } from '../../core/ui/framed-picture';
import { icon, lineIcon } from '../../core/ui/icons';
import { sessionIcon } from '../../multiplayer/widgets/session-icons';
import { heartIcon } from '../cheers/heart-icon';
import type { RankedEntry } from './ranking';

export const leaderboard = (storyTitle: string, storyEpisode: number) => html`
  <div class="leaderboard">
    <div class="lb-header"></div>
    <div class="lb-large-video-section"></div>
    <div class="lb-body">
      <h2 class="lb-title">${storyTitle}, Episode ${storyEpisode}</h2>
      <p class="lb-participants removed"></p>
      <div class="lb-panels"><div class="lb-panel-strip"></div></div>
      <p class="lb-own-score removed"></p>
      <div class="lb-players"></div>
    </div>
    <div class="network-offline lb-network-offline removed" role="status" aria-label="No connection">${icon('offline')}</div>
  </div>`;

/**
 * Gives `false` for a missing or negative count, so no score is drawn, while a count of 0 still
 * shows, as in `0/8`.
 */
const score = ({ winningChoices, totalChoices }: RankedEntry) =>
  typeof winningChoices === 'number' &&
  winningChoices >= 0 &&
  html`<b class="lb-score">${winningChoices}/${totalChoices}</b>`;

/**
 * The number comes from `entry.place`, not from the slot, so counts of 5, 5 and 3 show 1, 1 and 2.
 * An absent entry still yields an empty `div`, which keeps the podium at three slots.
 */
const leaderboardTopThreeItem = (entry: RankedEntry | undefined) =>
  entry
    ? html`
      <div class="lb-podium-place" data-place="${entry.place}">
        ${portrait(entry.avatar_url)}
        <b class="lb-name" dir="auto">${entry.username}</b>
        <div class="lb-podium-block"><span class="lb-podium-badge">${entry.place}</span>${score(entry)}</div>
      </div>`
    : html`<div></div>`;

/**
 * Expects entries that are sorted already. The first stands in the middle; with a single player
 * the slots are empty, first, empty.
 */
export const topThree = ([first, second, third]: RankedEntry[]) => html`
  <div class="lb-panel lb-podium">
    ${[second, first, third].map(leaderboardTopThreeItem)}
    <button type="button" class="icon-button switch-arrow switch-arrow-right" aria-label="Next episode">${icon('forward')}</button>
  </div>`;

const row = (
  entry: LeaderboardEntry,
  isOwn: boolean,
  place: number | TrustedMarkup,
  result?: TrustedMarkup | false,
) => html`
  <div class="lb-player ${isOwn && 'is-own'}">
    <span class="lb-place">${place}</span>
    <button type="button" data-player-id="${entry.playerId}" aria-label="Profile of ${entry.username}">${portrait(entry.avatar_url)}</button>
    <p class="lb-name" dir="auto">${entry.username}${isOwn && html`<small>(You)</small>`}</p>
    ${result}
  </div>`;

export const leaderboardPlayer = (entry: RankedEntry, isOwn: boolean) =>
  row(entry, isOwn, entry.place, score(entry));

/**
 * No rank and no score here: the trophy takes the slot of the place number, and `result` stays
 * undefined.
 */
export const leaderboardPlayerTournament = (entry: LeaderboardEntry, isOwn: boolean) =>
  row(entry, isOwn, sessionIcon('trophy'));

export interface NextStoryLook {
  info: NextStory | null;
  cover: string | undefined;
  isHost: boolean;
  /** The host may also play the ended episode again. */
  isTournament: boolean;
  /** The host's share, when they earn one. */
  split: string | undefined;
}

/**
 * A triangle from (8, 5.5) down to (8, 18.5), with its tip at (18, 12).
 */
const PLAY = html`<path d="M8 5.5v13l10-6.500z" fill="currentColor"/>`;

/**
 * Without a record the host gets a primary Select, joined in a tournament by a primary Replay.
 * With one, both turn secondary and Continue, or Start in a tournament, becomes primary.
 * `NextEpisode.show` looks these buttons up by their `lb-next-` classes and passes over one it
 * can't find, so a class renamed only here leaves a button that does nothing.
 */
export const nextStory = ({ info, cover, isHost, isTournament, split }: NextStoryLook) =>
  html`
  <div class="lb-panel lb-next-story">
    <button type="button" class="icon-button switch-arrow switch-arrow-left" aria-label="Podium">${icon('back')}</button>
    <div class="lb-next-heading">
      <h3>${info ? (split ? 'Next Ep:' : 'Next Episode:') : 'Stream another episode?'}</h3>
      ${split && html`<p class="lb-next-split">${split} ${heartIcon(14)}</p>`}
    </div>
    ${
      info &&
      html`
      <div class="lb-next-card">
        ${smallCover(cover)}
        <p><b dir="auto">${info.storyTitle}</b> <span dir="auto">${info.episodeTitle}</span> <small>(Episode ${info.episodeNumber})</small></p>
      </div>`
    }
    ${
      isHost &&
      html`
      <div class="lb-next-buttons">
        <button type="button" class="button button--small button--${info ? 'secondary' : 'primary'} lb-next-change">
          ${info ? html`${sessionIcon('settings')}Change` : 'Select'}
        </button>
        ${info && html`<button type="button" class="button button--small button--primary lb-next-play">${lineIcon(PLAY)}${isTournament ? 'Start' : 'Continue'}</button>`}
        ${isTournament && info && html`<span class="lb-next-or">or</span>`}
        ${isTournament && html`<button type="button" class="button button--small button--${info ? 'secondary' : 'primary'} lb-next-replay">Replay</button>`}
      </div>`
    }
  </div>`;
