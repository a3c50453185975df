import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startServices } from '../../services/plumbing/start';
import { wirePlayer } from '../../services/testing/wire-player';
import { type Bench, percentile } from '../measures/bench';

const SAVES = 1000;
/** Some 5 kB, as a reader has who is deep in a book. */
const memories = Object.fromEntries(Array.from({ length: 300 }, (_, index) => [`memory_${index}`, index]));

/** A new player with a thread; gives what saves their place and says how long that took. */
async function reader(servers: { address: string }, name: string) {
  const { ask } = await wirePlayer(servers, name);
  const { id } = (await ask('PUT /engine/v2/threads', { bookId: 'book', mode: 0 })).body.data.thread;
  const place = {
    episodeId: 'episode',
    branchName: 'intro',
    state: memories,
    isFinal: false,
    isSavePoint: false,
  };
  return async (stepIndex: number) => {
    const start = performance.now();
    const { status } = await ask(`PUT /engine/v2/threads/${id}/save`, { ...place, stepIndex });
    if (status !== 200) throw new Error(`A save was answered with ${status}.`);
    return performance.now() - start;
  };
}

/** Two stand-ins on disk take their saves in turns, so that a busy machine slows both alike. */
export const bench: Bench = {
  async run() {
    const folder = mkdtempSync(join(tmpdir(), 'norvan-'));
    const empty = await startServices({ state: join(folder, 'empty') });
    const full = await startServices({ state: join(folder, 'full') });
    try {
      for (let player = 1; player < 10_000; player++) await (await reader(full, `player-${player}`))(0);
      const [saveAlone, saveAmongMany] = [await reader(empty, 'mina'), await reader(full, 'mina')];
      const alone: number[] = [];
      const amongMany: number[] = [];
      for (let step = 0; step < SAVES; step++) {
        alone.push(await saveAlone(step));
        amongMany.push(await saveAmongMany(step));
      }
      const slow = percentile(amongMany, 0.95);
      return [
        { name: 'Database: a save with 10,000 players, 95th percentile (ms)', value: slow },
        {
          name: 'Database: the same against a save with one player',
          value: slow / percentile(alone, 0.95),
          limit: 2,
        },
      ];
    } finally {
      await Promise.all([empty.stop(), full.stop()]);
      rmSync(folder, { recursive: true });
    }
  },
};
