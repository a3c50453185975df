import { Waiters } from './waiters';

/** Something that goes through named phases, never back; others wait for one of them. */
export class Phases<Name extends string> {
  private readonly reached = new Map<Name, Waiters>();

  constructor(
    private readonly names: readonly [Name, ...Name[]],
    public current: Name = names[0],
  ) {
    for (const name of names) this.reached.set(name, new Waiters());
    this.reach(current);
  }

  /** Does nothing where that phase lies behind already. */
  reach(name: Name) {
    if (this.has(name)) return;
    this.current = name;
    for (const passed of this.names) {
      this.reached.get(passed)!.open();
      if (passed === name) return;
    }
  }

  has(name: Name) {
    return this.reached.get(name)!.isOpen;
  }

  when(name: Name) {
    return this.reached.get(name)!.when();
  }
}
