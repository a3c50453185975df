import type { NativeStorage } from '../platform';

const STORE = 'values';

const settled = <Value>(request: IDBRequest<Value>): Promise<Value> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

/** Stands in for the phone's native storage: it survives a cleared local store. */
export async function openSimulatedStorage(name: string): Promise<NativeStorage> {
  const opening = indexedDB.open(name, 1);
  opening.onupgradeneeded = () => opening.result.createObjectStore(STORE);
  const database = await settled(opening);
  const store = (mode: IDBTransactionMode) => database.transaction(STORE, mode).objectStore(STORE);
  return {
    get: key => settled(store('readonly').get(key)),
    set: async (key, value) => void (await settled(store('readwrite').put(value, key))),
    remove: async key => void (await settled(store('readwrite').delete(key))),
  };
}
