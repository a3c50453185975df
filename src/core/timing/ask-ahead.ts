import type { Scope } from '../scope';
import { addTimeout } from './waits';

/** An answer that was asked for ahead may be outdated after this. */
const FRESH_MS = 60_000;

/** Whoever needs the answer waits this long for the early request, which a lost connection may have swallowed. */
const PATIENCE = 2000;

type Key = [] | [string | number];

/**
 * Makes a question that can also be asked ahead of its use: `ahead` sends it, and the next call with that key takes the
 * answer. One that is old, late or has failed, or whose scope has ended, is asked for anew; `drop` hears of it.
 */
export function askAhead<Asked extends Key, Value>(
  ask: (...key: Asked) => Promise<Value>,
  drop?: (unused: Value) => void,
) {
  const early = new Map<Key[0], { answer: Promise<Value>; time: number }>();

  function discard(key: Key[0]) {
    early.get(key)?.answer.then(drop, () => undefined);
    early.delete(key);
  }

  async function question(...key: Asked): Promise<Value> {
    const known = early.get(key[0]);
    if (!known || Date.now() - known.time > FRESH_MS) {
      discard(key[0]);
      return ask(...key);
    }
    early.delete(key[0]);
    return addTimeout(known.answer, PATIENCE).catch(() => {
      known.answer.then(drop, () => undefined);
      return ask(...key);
    });
  }

  return Object.assign(question, {
    ahead(scope: Scope, ...key: Asked) {
      const asked = { answer: ask(...key), time: Date.now() };
      asked.answer.catch(() => undefined);
      discard(key[0]);
      early.set(key[0], asked);
      scope.add(() => early.get(key[0]) === asked && discard(key[0]));
    },
    /** The answers have changed. */
    forget() {
      for (const key of [...early.keys()]) discard(key);
    },
  });
}
