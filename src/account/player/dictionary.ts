/** A record keyed by ids from outside. It has no prototype, so no id can meet an inherited member. */
export const dictionary = <Value>(entries?: Record<string, Value> | null): Record<string, Value> =>
  Object.assign(Object.create(null), entries);

/** The entries of both; what this device has holds over the server's copy. */
export const withMissing = <Value>(own: Record<string, Value>, server: Record<string, Value>) =>
  dictionary({ ...server, ...own });
