const timers = new WeakMap<object, Map<string, ReturnType<typeof setTimeout>>>();

/** One pending timer a purpose: a new one takes the place of the old. Returns its cancellation. */
export function replaceTimer(owner: object, purpose: string, ms: number, action: () => void): () => void {
  const own = timers.get(owner) ?? new Map<string, ReturnType<typeof setTimeout>>();
  timers.set(owner, own);
  clearTimeout(own.get(purpose));
  const timer = setTimeout(() => {
    if (own.get(purpose) === timer) own.delete(purpose);
    action();
  }, ms);
  own.set(purpose, timer);
  return () => {
    clearTimeout(timer);
    if (own.get(purpose) === timer) own.delete(purpose);
  };
}

export function cancelTimer(owner: object, purpose: string) {
  const own = timers.get(owner);
  clearTimeout(own?.get(purpose));
  own?.delete(purpose);
}
