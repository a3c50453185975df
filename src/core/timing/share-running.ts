/** Callers that ask for the same key while its request is under way share that request. */
export function shareRunning<Key, Value>(ask: (key: Key) => Promise<Value>) {
  const running = new Map<Key, Promise<Value>>();
  return (key: Key) => {
    const answer = running.get(key) ?? ask(key).finally(() => running.delete(key));
    running.set(key, answer);
    return answer;
  };
}
