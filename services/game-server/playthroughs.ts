import type { DecisionsApi } from '../../contracts/game-server/decisions';
import type { Handlers } from '../plumbing/framework';
import { playerOf } from './players';

/** Playthroughs are older than threads, with which everybody here has begun: there are none. */
export const playthroughs = {
  '/choiceMemory/getPlaythroughV2': call => {
    playerOf(call);
    return {};
  },
  '/choiceMemory/getLastFinishedPlaythrough': call => {
    playerOf(call);
    return {};
  },
} satisfies Handlers<DecisionsApi>;
