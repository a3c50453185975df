import type { LocalStore } from '../storage/local-store';

/** Whether the last check under this key fell on today's day and month, in any year. Records this check. */
export function checkedToday(store: Pick<LocalStore, 'get' | 'set'>, key: string) {
  const last = new Date(store.get(key) ?? Number.NaN);
  const now = new Date();
  store.set(key, String(now));
  return last.getDate() === now.getDate() && last.getMonth() === now.getMonth();
}
