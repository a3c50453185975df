/*
 * Builds the banner that announces a competition and keeps its countdown running. The markup is
 * made once from the event, then the cover picture, the invite button and the time are attached to
 * its parts. The creator places the element in the page and owns the scope that holds the click
 * listener and the ticker.
 */
import type { ScheduledEvent } from '../../../contracts/game-server/events';
import { createElement, html } from '../../core/markup';
import { setBackgroundImageURL } from '../../core/pictures/images';
import type { Scope } from '../../core/scope';
import { tickText } from '../../core/timing/ticker';
import { formatCountdown } from '../../core/timing/time-left';
import { icon } from '../../core/ui/icons';
import { partsOf } from '../../core/ui/parts';
import { sessionIcon } from '../../multiplayer/widgets/session-icons';
import './tournament-lobby-banner.css';

type Competition = Pick<ScheduledEvent, 'eventTitle' | 'startTime' | 'rewardData'>;

/**
 * A competition without reward data gets no reward block, and a reward without an icon shows a
 * heart instead. The time stays empty here, as the ticker fills it.
 */
const template = ({ eventTitle, rewardData }: Competition) => html`
  <section class="tournament-banner">
    <header>
      ${sessionIcon('trophy')}
      <p class="tournament-banner-kicker">Survival Game</p>
      <h1 dir="auto">${eventTitle}</h1>
    </header>
    <div class="tournament-banner-row">
      <span class="tournament-banner-time" role="timer"></span>
      <button type="button" class="button button--primary button--small">Invite friends</button>
    </div>
    <p class="tournament-banner-rule">Players must join before stream starts to compete!</p>
    <div class="tournament-banner-cover">
      ${
        rewardData &&
        html`
        <div class="tournament-banner-reward">
          <p><span class="tournament-banner-kicker">Reward</span>${rewardData.shortDescription}</p>
          ${rewardData.icon ? html`<img src="${rewardData.icon}" alt="">` : icon('heart')}
        </div>`
      }
    </div>
  </section>`;

/**
 * Works out the text from the start time at each call and keeps nothing between calls.
 */
export const displayTime = (start: number | string) => `Starts in ${formatCountdown(start)}`;

/** Announces a competition in its lobby: its start, its reward, and the way to invite friends. */
export class TournamentLobbyBanner {
  readonly el: HTMLElement;

  constructor(scope: Scope, cover: string, event: Competition, onClickInvite: () => void) {
    this.el = createElement(template(event));
    // The names looked up below are class names in the template, so both must change together.
    const part = partsOf(this.el);
    setBackgroundImageURL(part('tournament-banner-cover'), cover);
    scope.listen(part('button'), 'click', onClickInvite);
    // The ticker gets a function, not a finished text, so the time left can be worked out anew at
    // each tick.
    scope.add(tickText(part('tournament-banner-time'), () => displayTime(event.startTime)));
  }
}
