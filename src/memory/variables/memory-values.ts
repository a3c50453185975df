/** Values of story variables by name, with their property entries: what save points and rooms carry. */
export type MemoryValueMap = Record<string, unknown>;

/** The form that a memory bank loads. */
export interface LoadableMemoryRecord {
  variable: string;
  value?: unknown;
  /** The older playthroughs' id of the variable. */
  id?: number;
}

export const convertMemoriesToServerResponseFormat = (values: MemoryValueMap): LoadableMemoryRecord[] =>
  Object.entries(values).map(([variable, value]) => ({ variable, value }));

/** Takes both forms; of two records with one name the later counts. */
export const toValueMap = (values: MemoryValueMap | readonly LoadableMemoryRecord[]): MemoryValueMap =>
  Array.isArray(values)
    ? Object.fromEntries(values.map(({ variable, value }) => [variable, value]))
    : (values as MemoryValueMap);
