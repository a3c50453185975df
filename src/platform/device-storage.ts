type Texts = Pick<Storage, 'length' | 'key' | 'getItem' | 'setItem' | 'removeItem'>;

/** A local store in which everything finds room: what the device doesn't take holds until the app ends. */
export class DeviceStorage implements Texts {
  private readonly held = new Map<string, string>();

  /** Without `lasting` all of it is held. */
  constructor(private readonly lasting?: Texts) {}

  get length() {
    return this.keys().length;
  }

  key(index: number) {
    return this.keys()[index] ?? null;
  }

  getItem(key: string) {
    return this.held.get(key) ?? this.lasting?.getItem(key) ?? null;
  }

  setItem(key: string, text: string) {
    try {
      if (!this.lasting) throw new Error('The browser refuses site data.');
      this.lasting.setItem(key, text);
      this.held.delete(key);
    } catch (error) {
      if (!this.held.size) console.warn('[STORE] This holds only until the app ends:', key, error);
      this.held.set(key, text);
    }
  }

  /** False for what found no room. Without site data nothing lasts, and nobody needs to hear it of each entry. */
  lasts(key: string) {
    return !this.lasting || !this.held.has(key);
  }

  removeItem(key: string) {
    this.held.delete(key);
    this.lasting?.removeItem(key);
  }

  private keys() {
    const { lasting } = this;
    const kept = Array.from({ length: lasting?.length ?? 0 }, (_, index) => lasting!.key(index)!);
    return [...new Set([...kept, ...this.held.keys()])];
  }
}

function ownStorage(name: 'localStorage' | 'sessionStorage') {
  try {
    return globalThis[name];
  } catch {
    // A browser may refuse site data, and then already the name fails.
    return undefined;
  }
}

export const deviceStorage = new DeviceStorage(ownStorage('localStorage'));
export const visitStorage = new DeviceStorage(ownStorage('sessionStorage'));
