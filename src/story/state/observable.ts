/**
 * Makes a record report changes of its fields. A write through the proxy reaches the record first;
 * then its `Watchers` note the old value and run the field's effects, at once or when the
 * outermost batch ends. `watch` and `batch` look the `Watchers` up by the proxy, so they need what
 * `observable` returned, not the raw record.
 */
type Effect = (value: unknown, before: unknown) => void;

class Watchers {
  private readonly effects = new Map<PropertyKey, Set<Effect>>();
  private readonly before = new Map<PropertyKey, unknown>();
  private depth = 0;

  constructor(private readonly record: object) {}

  watch(field: PropertyKey, effect: Effect) {
    const effects = this.effects.get(field) ?? new Set();
    this.effects.set(field, effects.add(effect));
    return () => void effects.delete(effect);
  }

  changed(field: PropertyKey, before: unknown) {
    // The first old value stays: 1 to 2 to 3 within a batch gives one call with 3 and 1, and 1 to
    // 2 to 1 gives none.
    if (!this.before.has(field)) this.before.set(field, before);
    if (this.depth === 0) this.tell();
  }

  batch(action: () => void) {
    this.depth++;
    try {
      action();
    } finally {
      // Also after an action that throws; otherwise the depth would stay above 0 and no later
      // change would be told.
      this.depth--;
      if (this.depth === 0) this.tell();
    }
  }

  private tell() {
    // Copied and emptied first, because an effect may write fields itself and so come back into
    // this method.
    const changes = [...this.before];
    this.before.clear();
    for (const [field, before] of changes) {
      const value: unknown = Reflect.get(this.record, field);
      if (Object.is(value, before)) continue;
      for (const effect of [...(this.effects.get(field) ?? [])]) effect(value, before);
    }
  }
}

const watchersOf = new WeakMap<object, Watchers>();

/** The record itself, but it tells `watch` of every field that gets another value. */
export function observable<Fields extends object>(record: Fields): Fields {
  const watchers = new Watchers(record);
  const observed = new Proxy(record, {
    set(target, field, value) {
      const before: unknown = Reflect.get(target, field);
      Reflect.set(target, field, value);
      if (!Object.is(before, value)) watchers.changed(field, before);
      return true;
    },
  });
  watchersOf.set(observed, watchers);
  return observed;
}

/** Runs the effect right after each change of the field. Returns the end of watching. */
export function watch<Fields extends object, Name extends keyof Fields>(
  observed: Fields,
  field: Name,
  effect: (value: Fields[Name], before: Fields[Name]) => void,
): () => void {
  return watchersOf.get(observed)!.watch(field, effect as Effect);
}

/** Effects see the action's changes together, after its end. */
export function batch(observed: object, action: () => void) {
  watchersOf.get(observed)!.batch(action);
}
