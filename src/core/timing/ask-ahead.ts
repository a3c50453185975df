import type { Scope } from '../scope';
import { addTimeout } from './waits';

/** An answer that was asked for ahead may be outdated after this. */
const FRESH_MS = 60_000;

/** Whoever needs the answer waits this long for the early request, which a lost connection may have swallowed. */
const PATIENCE = 2000;

/**
 * Makes a question that can also be asked ahead of its use: `ahead` sends it, and the next call with that key takes the
 * answer. One that is old, late or has failed, or whose scope has ended, is asked for anew; `drop` hears of it.
 */
export function askAhead<Key extends unknown[], Value>(
  ask: (...key: Key) => Promise<Value>,
  drop?: (unused: Value) => void,
) {
  const early = new Map<string, { answer: Promise<Value>; time: number }>();

  function discard(name: string) {
    early.get(name)?.answer.then(drop, () => undefined);
    early.delete(name);
  }

  async function question(...key: Key): Promise<Value> {
    const name = JSON.stringify(key);
    const known = early.get(name);
    if (!known || Date.now() - known.time > FRESH_MS) {
      discard(name);
      return ask(...key);
    }
    early.delete(name);
    return addTimeout(known.answer, PATIENCE).catch(() => {
      known.answer.then(drop, () => undefined);
      return ask(...key);
    });
  }

  return Object.assign(question, {
    ahead(scope: Scope, ...key: Key) {
      const name = JSON.stringify(key);
      const asked = { answer: ask(...key), time: Date.now() };
      asked.answer.catch(() => undefined);
      discard(name);
      early.set(name, asked);
      scope.add(() => early.get(name) === asked && discard(name));
    },
    /** The answers have changed. */
    forget() {
      for (const name of [...early.keys()]) discard(name);
    },
  });
}
