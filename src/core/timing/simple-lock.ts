/** A flag that one task raises and others look at; nobody waits in it. */
export class SimpleLock {
  private locked = false;

  lock() {
    this.locked = true;
  }

  unlock() {
    this.locked = false;
  }

  isLocked() {
    return this.locked;
  }
}
