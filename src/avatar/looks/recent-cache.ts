interface Entry<Value> {
  loading: Promise<Value>;
  weight: number;
}

/** Makes each thing once while it is kept, and lets go of those asked for longest ago when they weigh too much. */
export class RecentCache<Value> {
  private readonly entries = new Map<string, Entry<Value>>();
  private total = 0;

  constructor(
    private readonly limit: number,
    private readonly weigh: (value: Value) => number,
  ) {}

  /** What can't be made is tried again the next time. */
  get(key: string, make: () => Promise<Value>): Promise<Value> {
    const known = this.entries.get(key);
    if (known) {
      this.entries.delete(key);
      this.entries.set(key, known);
      return known.loading;
    }
    const entry: Entry<Value> = { loading: make(), weight: 0 };
    this.entries.set(key, entry);
    entry.loading.then(
      value => {
        if (this.entries.get(key) !== entry) return;
        entry.weight = this.weigh(value);
        this.total += entry.weight;
        this.shrink(key);
      },
      () => this.forget(key, entry),
    );
    return entry.loading;
  }

  private shrink(newest: string) {
    for (const [key, entry] of this.entries) {
      if (this.total <= this.limit) return;
      if (key !== newest && entry.weight) this.forget(key, entry);
    }
  }

  private forget(key: string, entry: Entry<Value>) {
    if (this.entries.get(key) !== entry) return;
    this.entries.delete(key);
    this.total -= entry.weight;
  }
}
