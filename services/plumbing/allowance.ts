/** How often somebody may do something within a while. Everybody is forgotten with its end. */
export class Allowance {
  private readonly used = new Map<string, number>();
  private end = 0;

  constructor(private readonly duration: number) {}

  /** Counts once more. Returns the milliseconds to wait for whoever has done it `most` times, else 0. */
  spend(key: string, most: number): number {
    const now = Date.now();
    if (now >= this.end) {
      this.used.clear();
      this.end = now + this.duration;
    }
    const used = this.used.get(key) ?? 0;
    if (used >= most) return this.end - now;
    this.used.set(key, used + 1);
    return 0;
  }
}
