/** What the store needs of the web view's local storage. */
export interface BackingStorage
  extends Pick<Storage, 'length' | 'key' | 'getItem' | 'setItem' | 'removeItem'> {
  /** Whether the device has room for the entry; else it ends with the app. */
  lasts?(key: string): boolean;
}

/** Stands in for the local storage where there is none, as in tests outside a browser. */
export function memoryStorage(entries: Record<string, string> = {}): BackingStorage {
  const texts = new Map(Object.entries(entries));
  return {
    get length() {
      return texts.size;
    },
    key: index => [...texts.keys()][index] ?? null,
    getItem: key => texts.get(key) ?? null,
    setItem: (key, text) => void texts.set(key, String(text)),
    removeItem: key => void texts.delete(key),
  };
}
