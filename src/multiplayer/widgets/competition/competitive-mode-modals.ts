/*
 * Builds the competition's dialogs: the elimination notice, the rules and the list of survivors.
 * Each subclass composes its markup first and hands it to the base class with a class-name prefix.
 * The base wraps it in a card, wires the close button and appends the layer at once, so
 * constructing a dialog already shows it. A Scope per dialog holds its listeners and timer until
 * destroy() ends it. The survivors' dialog can replace itself with the rules and keeps hold of
 * them.
 */
import type { EventReward } from '../../../../contracts/game-server/events';
import { app } from '../../../app/registry';
import { createElement, html, type TrustedMarkup } from '../../../core/markup';
import { Scope } from '../../../core/scope';
import { counted } from '../../../core/text/formats';
import { portrait } from '../../../core/ui/framed-picture';
import { icon } from '../../../core/ui/icons';
import { nameDialog } from '../../../core/ui/name-dialog';
import { partsOf, setShown } from '../../../core/ui/parts';
import {
  type CompetitiveUser,
  competitiveModeManager as competition,
} from '../../competition/competitive-mode-manager';
import { sessionIcon } from '../session-icons';
import './competitive-mode.css';

/**
 * Looked up at each call, so the element has to exist only by the time a dialog opens. The "!"
 * hides a missing one from the type checker, and the append in the constructor would then throw.
 */
export const fullscreenContainer = () => document.getElementById('fullscreen-container')!;

const trophy = html`<span class="competitive-mode-trophy">${sessionIcon('trophy')}</span>`;

/** A plain layer over a room's screen: the story goes on behind it, and the back button isn't its. */
class CompetitiveModeModalBase {
  protected readonly wrapper: HTMLElement;
  protected readonly closeButton: HTMLElement;
  protected readonly showing = new Scope();

  /**
   * `className` is a prefix: "competitive-mode-rules" gives the layer
   * "competitive-mode-rules-wrapper" and its button "competitive-mode-rules-close-button", which
   * is how the button is found again below.
   */
  constructor(parent: Element, markup: TrustedMarkup, className: string) {
    this.wrapper = createElement(html`
      <div class="competitive-mode-layer ${className}-wrapper" role="dialog">
        <div class="competitive-mode-card">
          ${markup}
          <button type="button" class="icon-button ${className}-close-button" aria-label="Close">${icon('close')}</button>
        </div>
      </div>`);
    this.closeButton = partsOf(this.wrapper)(`${className}-close-button`);
    this.showing.listen(this.closeButton, 'click', () => this.destroy());
    nameDialog(this.wrapper);
    parent.append(this.wrapper);
  }

  /**
   * Both the close button and an owner may call this, so it can run more than once on the same
   * dialog.
   */
  destroy() {
    this.showing.end();
    this.wrapper.remove();
  }
}

export class CompetitiveModeEliminatedModal extends CompetitiveModeModalBase {
  static readonly defaultEliminationText =
    'Oh no!  A monster jumped out and attacked you and ate your face.  You fall to your death, thinking of all the things you’ve never done. You fall to your death, thinking of all the things you’ve never done.';

  constructor(parent: Element, text = CompetitiveModeEliminatedModal.defaultEliminationText) {
    const markup = html`
      <p class="competitive-mode-last-words">${text}</p>
      <span class="competitive-mode-fallen">${portrait(app.user.userData.avatarURL)}${icon('close')}</span>
      <h2>You’ve been eliminated!</h2>
      <p>But don’t worry! You can keep watching as a spectator.</p>`;
    super(parent, markup, 'competitive-mode-eliminated');
  }
}

export class CompetitiveModeRulesModal extends CompetitiveModeModalBase {
  /**
   * With a null `reward` the whole reward block is left out; a reward without an icon keeps its
   * heading and description.
   */
  constructor(parent: Element, reward: EventReward | null) {
    const markup = html`
      ${trophy}
      <h2>Choose Carefully!</h2>
      <p>Everyone in the audience at the start of the episode is a competitor.
        If you answer any elimination round question incorrectly, you are eliminated and become a spectator.</p>
      <p>Avoid elimination until the end of the episode and you become a winner!</p>
      ${
        reward &&
        html`<div class="competitive-mode-reward"><h3>Reward</h3>${reward.icon && html`<img src="${reward.icon}" alt="">`}${reward.shortDescription}</div>`
      }`;
    super(parent, markup, 'competitive-mode-rules');
  }
}

/**
 * The id on the button is what the click listener of the survivors' dialog reads to know whose
 * profile to open.
 */
const survivor = ({ playerId, avatarUrl, username }: CompetitiveUser) => html`
  <button type="button" data-player-id="${playerId}">
    ${portrait(avatarUrl)}<span class="competitive-mode-check">${icon('check')}</span><span dir="auto">${username}</span>
  </button>`;

/**
 * A plain function, because its result is an argument of super(), where `this` can't be used yet.
 * It reads the manager once, so later eliminations don't change a dialog that is already open.
 */
function survival() {
  const competitors = competition.getCompetitors();
  const eliminated = competition.getEliminatedInLatestRound().length;
  return html`
    <h2>${counted(competitors.length, 'Competitor')} Remaining!</h2>
    ${trophy}
    ${competition.eliminationChoiceCount > 0 && html`<p>${eliminated} eliminated last round</p>`}
    <button type="button" class="button button--secondary button--small competitive-mode-how">How to play</button>
    <div class="competitive-mode-survivors">${competitors.map(survivor)}</div>`;
}

const MODAL_TYPE = { CLOSE: 1, WAIT: 2 } as const;
const SHOW_TIME = 5000;

/** Who is still in, as it was when the dialog opened. */
export class CompetitiveModeSurvivalModal extends CompetitiveModeModalBase {
  /** With its close button, or closing by itself. */
  static readonly MODAL_TYPE = MODAL_TYPE;
  private howToPlayModal: CompetitiveModeRulesModal | undefined;

  constructor(parent: Element, modalType: 1 | 2 = MODAL_TYPE.CLOSE) {
    super(parent, survival(), 'competitive-mode-survival');
    const part = partsOf(this.wrapper);
    setShown(this.closeButton, modalType === MODAL_TYPE.CLOSE);
    // The timer belongs to the dialog's scope. If the player opens the rules after 2 of the 5
    // seconds, destroy() ends that scope and the timer with it.
    if (modalType === MODAL_TYPE.WAIT) this.showing.after(SHOW_TIME, () => this.destroy());
    this.showing.listen(part('competitive-mode-how'), 'click', () => {
      // Closes this dialog before the rules take its place in the same parent. `howToPlayModal` is
      // still undefined here, so the override has nothing else to close.
      this.destroy();
      this.howToPlayModal = new CompetitiveModeRulesModal(parent, competition.rewardData);
    });
    // One listener on the list serves all the survivors. A click on a portrait or name climbs to
    // its button; a click in a gap finds none and does nothing.
    this.showing.listen(part('competitive-mode-survivors'), 'click', ({ target }) => {
      const playerId = target.closest('[data-player-id]')?.dataset.playerId;
      if (playerId) void app.viewPlayerProfile(playerId);
    });
  }

  /**
   * The owner still holds this dialog after the rules have replaced it, so a second call from
   * there closes the rules.
   */
  override destroy() {
    this.howToPlayModal?.destroy();
    super.destroy();
  }
}
