import type { FlagServiceApi } from '../../contracts/flag-service';
import type { Handlers } from '../plumbing/framework';
import { EXPERIMENTS, GATES } from './flags';

/** Decides gates and experiments; in this stand-in everybody is in the same group. */
export const flagService = {
  '/initialize': () => ({
    gates: GATES,
    experiments: Object.fromEntries(
      Object.entries(EXPERIMENTS).map(([name, values]) => [name, { values, ruleId: `${name}_everybody` }]),
    ),
  }),
  '/event': () => ({}),
} satisfies Handlers<FlagServiceApi>;
