/** Runs an action at most once a period; calls that come too early are dropped. */
export class ActionCoolDown {
  private timeout: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly action: () => void,
    private readonly cooldown: number,
  ) {}

  get canPerform() {
    return this.timeout === undefined;
  }

  call() {
    if (!this.canPerform) return;
    this.timeout = setTimeout(() => this._clearTimeout(), this.cooldown);
    this.action();
  }

  /** Ends the cooldown at once. */
  _clearTimeout() {
    clearTimeout(this.timeout);
    this.timeout = undefined;
  }
}
