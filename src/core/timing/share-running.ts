/**
 * Callers that ask for the same key while its request is under way share that request. After `patience` ms without an
 * answer the next caller gets a request of its own.
 */
export function shareRunning<Key, Value>(ask: (key: Key) => Promise<Value>, patience?: number) {
  const running = new Map<Key, Promise<Value>>();
  return (key: Key) => {
    const known = running.get(key);
    if (known) return known;
    const forget = () => void (running.get(key) === answer && running.delete(key));
    const answer = ask(key).finally(forget);
    running.set(key, answer);
    if (patience) setTimeout(forget, patience);
    return answer;
  };
}
