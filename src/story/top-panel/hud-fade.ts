import type { Scope } from '../../core/scope';

const SINGLE_PLAYER_HUD_HIDE_DELAY = 10_000;

type Timer = 'hide' | 'show' | 'hold';

/** Takes the panel's buttons out of the reader's way, and brings them back when the reader pauses. */
export class HudFade {
  private isHidden = false;
  /** At most one timer runs at a time. */
  private timer: { purpose: Timer; cancel(): void } | undefined;

  constructor(
    private readonly scope: Scope,
    private readonly draw: (isVisible: boolean) => void,
  ) {}

  /** A running timer is never restarted. */
  startFadeOutTimer() {
    if (this.isHidden || this.timer) return;
    this.start('hide', SINGLE_PLAYER_HUD_HIDE_DELAY, () => {
      this.setVisible(false);
      this.startFadeInTimer();
    });
  }

  /** Every call restarts the wait. */
  startFadeInTimer() {
    if (this.isHidden) this.start('show', SINGLE_PLAYER_HUD_HIDE_DELAY, () => this.setVisible(true));
  }

  show() {
    if (!this.isHidden) return;
    this.stop();
    this.setVisible(true);
  }

  /** Shows the buttons for so long; then they hide until the reader taps. */
  hold(ms: number, onEnd: () => void) {
    this.setVisible(true);
    this.start('hold', ms, () => {
      onEnd();
      this.setVisible(false);
    });
  }

  /** Ends a hold early; the buttons stay. */
  release() {
    if (this.timer?.purpose === 'hold') this.stop();
  }

  private setVisible(isVisible: boolean) {
    this.isHidden = !isVisible;
    this.draw(isVisible);
  }

  private start(purpose: Timer, ms: number, action: () => void) {
    this.stop();
    const cancel = this.scope.after(ms, () => {
      this.timer = undefined;
      action();
    });
    this.timer = { purpose, cancel };
  }

  private stop() {
    this.timer?.cancel();
    this.timer = undefined;
  }
}
