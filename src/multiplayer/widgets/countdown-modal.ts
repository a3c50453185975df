import { MULTIPLAYER_START_COUNTDOWN_TIMER } from '../../config/timers';
import { createElement, html } from '../../core/markup';
import { Scope } from '../../core/scope';
import { countSeconds } from '../../core/timing/ticker';
import { multiplayerManager } from '../multiplayer-manager';
import './countdown-modal.css';

/** A start that the room hasn't announced by then was refused or lost. */
const START_PATIENCE_MS = 10_000;
/** The story's loading screen fades in beneath the countdown. */
const LOADING_SCREEN_MS = 1000;

const template = () => html`
  <div class="starting-countdown" role="timer" aria-live="assertive">
    <div class="starting-countdown-label"></div>
    <div class="starting-countdown-time"></div>
  </div>`;

/** Covers the app while a room's story is about to begin. It only shows: the room opens the story. */
export class CountdownModal {
  el: HTMLElement | undefined;
  isCreated = false;
  private timers = new Scope();

  create() {
    if (this.isCreated) return;
    this.isCreated = true;
    this.el = createElement(template());
    (document.getElementById('app-view') ?? document.body).append(this.el);
    this.updateLabel('WAIT...');
  }

  /** Shows "WAIT..." for the host's start. When no countdown follows, the overlay goes and `onGiveUp` runs. */
  awaitStart(onGiveUp: () => void) {
    this.create();
    this.restartTimers().after(START_PATIENCE_MS, () => {
      this.remove();
      onGiveUp();
    });
  }

  remove() {
    this.isCreated = false;
    this.timers.end();
    this.el?.remove();
  }

  updateLabel(label: string) {
    this.el?.firstElementChild?.replaceChildren(label);
  }

  /** Each text is a new element, so that its entrance plays again. */
  updateTime(time: string | number) {
    const className = typeof time === 'number' ? 'is-number' : 'is-word';
    this.el?.lastElementChild?.replaceChildren(
      createElement(html`<span class="${className}">${time}</span>`),
    );
  }

  /** Stops early when the player is no longer in that room. */
  startCountdown(multiplayerId: number) {
    const timers = this.restartTimers();
    const count = (left: number) => {
      if (left < 1) {
        this.updateLabel('');
        this.updateTime('STARTING!');
      } else if (multiplayerId === multiplayerManager.multiplayerId) {
        this.updateTime(left);
      } else {
        timers.end();
      }
    };
    this.updateLabel('STARTING IN');
    this.updateTime('');
    countSeconds(timers, Math.round(MULTIPLAYER_START_COUNTDOWN_TIMER / 1000) - 1, count);
    // What lies below shows the story loading, or says why it can't, and has a way out.
    timers.after(MULTIPLAYER_START_COUNTDOWN_TIMER + LOADING_SCREEN_MS, () => this.remove());
  }

  private restartTimers() {
    this.timers.end();
    this.timers = new Scope();
    return this.timers;
  }
}

export const countdownModal = new CountdownModal();
