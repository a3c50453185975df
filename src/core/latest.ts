export interface Run {
  /** True once a newer run has started or the work was cancelled: its answer comes too late. */
  readonly isStale: boolean;
}

/** Tells an answer that arrives late that it is late. */
export class Latest {
  private current: object | undefined;

  start(): Run {
    this.current = {};
    return this.watch();
  }

  /** Goes stale with the next start, and overtakes nothing itself. */
  watch(): Run {
    const own = this.current;
    const latest = this;
    return {
      get isStale() {
        return latest.current !== own;
      },
    };
  }

  cancel() {
    this.current = undefined;
  }
}
