/*
 * Offers a small panel with a back button, the info element it is given, and a hearts button that
 * follows the balance.
 */
import { app } from '../../app/registry';
import { createElement, html } from '../../core/markup';
import type { Scope } from '../../core/scope';
import { icon } from '../../core/ui/icons';
import type { TopPanel } from './top-panel';
import './plain-top-panel.css';

/** The way out, and the reader's hearts while answers have prices. */
export class PlainTopPanel implements TopPanel {
  readonly el = createElement(html`
    <div class="story-top-panel-wrapper">
      <button type="button" class="icon-button story-back-button" aria-label="Leave the story">${icon('back')}</button>
      <button type="button" class="heart_container story-top-panel-hud-item-balances" disabled aria-label="Get hearts">
        ${icon('heart')}<span class="user-heart-amount"></span>
      </button>
    </div>`);
  private readonly hearts = this.el.querySelector<HTMLButtonElement>('.heart_container')!;

  constructor(scope: Scope, info: HTMLElement, onHeartsTap: () => void) {
    this.hearts.before(info);
    this.hearts.addEventListener('click', onHeartsTap);
    const update = () => this.updateUserHeartsAmount();
    // The window outlives the panel, so this listener is bound to the scope; those on the panel's
    // own buttons go with their elements.
    scope.listen(window, 'heartsbalanceupdated', update);
    // The event tells only of later changes, so the first amount is written here.
    update();
  }

  setOnClickBack(callback: () => unknown) {
    // Assigning `onclick` replaces an earlier callback, so one tap never runs two.
    this.el.querySelector<HTMLButtonElement>('.story-back-button')!.onclick = () => void callback();
  }

  toggleSinglePlayerHudItemBalancesVisibility(isVisible: boolean) {
    // The button starts disabled, and a disabled button sends no click: the hearts callback cannot
    // run before this is called with true.
    this.hearts.disabled = !isVisible;
  }

  private updateUserHeartsAmount() {
    this.hearts.querySelector('.user-heart-amount')!.textContent = app.hearts.text;
  }
}
