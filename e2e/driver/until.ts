import { setTimeout as pause } from 'node:timers/promises';

/** Long enough for a machine that is busy with other work; only a failure waits this long. */
export const PATIENCE = 60_000;

/** Asks until the answer is truthy, and gives it; undefined when the time is over first. */
export async function within<Value>(ms: number, ask: () => Value | Promise<Value>) {
  for (const end = performance.now() + ms; ; await pause(20)) {
    const answer = await ask();
    if (answer) return answer;
    if (performance.now() > end) return undefined;
  }
}

/** As `within`, but fails with what it was waiting for. */
export async function until<Value>(what: string, ask: () => Value | Promise<Value>) {
  const answer = await within(PATIENCE, ask);
  if (!answer) throw new Error(`Waited in vain for ${what}.`);
  return answer;
}

/**
 * Repeats an action that the app may ignore, until it has counted. A try has all the time that it needs, and
 * then `ms` to show its effect; one that still waits for its turn when the effect shows is called off.
 */
export async function repeatUntil(
  what: string,
  act: (signal: AbortSignal) => Promise<unknown>,
  hasCounted: () => unknown,
  ms = 1000,
) {
  const over = new AbortController();
  let acting: Promise<unknown> | undefined;
  let nextTry = 0;
  const rest = () => {
    nextTry = performance.now() + ms;
  };
  try {
    await until(what, async () => {
      const isDue = performance.now() >= nextTry;
      if (await hasCounted()) return true;
      if (!isDue) return false;
      nextTry = Number.POSITIVE_INFINITY;
      acting = act(over.signal).then(rest, rest);
      return false;
    });
  } finally {
    over.abort();
    await acting;
  }
}
