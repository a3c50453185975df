/** Serves operations named "when…": resolves at once when the moment has come, else when it comes. */
export class Waiters<Value = void> {
  private waiting: { resolve: (value: Value) => void; reject: (reason: unknown) => void }[] = [];
  private reached: { value: Value } | undefined;

  get isOpen() {
    return this.reached !== undefined;
  }

  when(): Promise<Value> {
    if (this.reached) return Promise.resolve(this.reached.value);
    return new Promise((resolve, reject) => this.waiting.push({ resolve, reject }));
  }

  open(value: Value) {
    this.reached = { value };
    const waiting = this.waiting;
    this.waiting = [];
    for (const { resolve } of waiting) resolve(value);
  }

  /** From now on callers wait again. */
  close() {
    this.reached = undefined;
  }

  /** Fails all who wait now; later callers wait again. */
  fail(reason: unknown) {
    const waiting = this.waiting;
    this.waiting = [];
    for (const { reject } of waiting) reject(reason);
  }
}
