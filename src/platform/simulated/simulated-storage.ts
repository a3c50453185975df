import type { NativeStorage } from '../platform';

const STORE = 'values';

const settled = <Value>(request: IDBRequest<Value>): Promise<Value> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

function open(name: string) {
  const opening = indexedDB.open(name, 1);
  opening.onupgradeneeded = () => opening.result.createObjectStore(STORE);
  return settled(opening);
}

function memory(): NativeStorage {
  const values = new Map<string, string>();
  return {
    get: async key => values.get(key),
    set: async (key, value) => void values.set(key, value),
    remove: async key => void values.delete(key),
  };
}

/**
 * Stands in for the phone's native storage: it survives a cleared local store. In a browser that refuses site data it
 * holds until the app ends.
 */
export async function openSimulatedStorage(name: string): Promise<NativeStorage> {
  const database = await new Promise<IDBDatabase>(resolve => resolve(open(name))).catch(() => undefined);
  if (!database) return memory();
  const store = (mode: IDBTransactionMode) => database.transaction(STORE, mode).objectStore(STORE);
  return {
    get: key => settled(store('readonly').get(key)),
    set: async (key, value) => void (await settled(store('readwrite').put(value, key))),
    remove: async key => void (await settled(store('readwrite').delete(key))),
  };
}
