export interface SeenStore {
  get(key: string): string | null;
  set(key: string, value: number): void;
}

/** The id of the last mail or reply that the player has seen. The store uploads it. */
export class SeenId {
  id = 0;

  constructor(
    private readonly store: SeenStore,
    private readonly key: string,
  ) {
    this.load();
  }

  load() {
    this.id = Math.trunc(Number(this.store.get(this.key))) || 0;
  }

  update(id: number) {
    if (id === this.id || !(id > 0)) return;
    this.id = id;
    this.store.set(this.key, id);
  }
}
