import type { Scope } from '../scope';
import { retryPause } from './retry-pause';

/** A pause that the network's return cuts short. */
const nextChance = (scope: Scope, failures: number) =>
  new Promise<void>(resolve => {
    const pause = scope.inner();
    const goOn = () => {
      pause.end();
      resolve();
    };
    pause.listen(window, 'online', goOn);
    pause.after(retryPause(failures), goOn);
  });

const isRefusal = (error: unknown) => (error as { status?: number } | undefined)?.status !== 0;

/**
 * Repeats a request that got no answer at all until one comes, also a refusal, which rejects. Once the scope has ended
 * the promise never settles: nobody wants the answer any more.
 */
export async function askUntilAnswered<Answer>(
  scope: Scope,
  ask: () => Promise<Answer>,
  isAnswer = isRefusal,
): Promise<Answer> {
  for (let failures = 1; ; failures++) {
    try {
      return await ask();
    } catch (error) {
      if (isAnswer(error)) throw error;
      await nextChance(scope, failures);
    }
  }
}

/** As `askUntilAnswered`, but a refusal is no answer either. */
export const askUntilKnown = <Answer>(scope: Scope, ask: () => Promise<Answer>) =>
  askUntilAnswered(scope, ask, () => false);
