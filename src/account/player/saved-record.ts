import { isRecord } from '../../core/data/is-record';
import type { LocalStore } from '../../storage/local-store';

type Fields = Record<string, unknown>;

/** Copies what the record lacks from the defaults, also one level down; names what it copied. */
function fill(record: Fields, defaults: Fields, path = ''): string[] {
  return Object.entries(defaults).flatMap(([field, value]) => {
    const own = record[field];
    if (own === undefined) {
      record[field] = structuredClone(value);
      return [path + field];
    }
    return path === '' && isRecord(value) && isRecord(own) ? fill(own, value, `${field}.`) : [];
  });
}

export interface LoadedRecord<Data> {
  data: Data;
  /** False: the store held nothing usable. */
  wasStored: boolean;
  /** The fields that the stored record lacked. */
  filled: string[];
}

/** Reads a model's record from the store, completed by its defaults. */
export function loadRecord<Data extends object>(
  store: LocalStore,
  key: string,
  defaults: Data,
): LoadedRecord<Data> {
  const stored = store.readJSON<unknown>(key);
  const data = isRecord(stored) ? stored : {};
  const filled = fill(data, defaults as Fields);
  return { data: data as Data, wasStored: isRecord(stored), filled };
}
