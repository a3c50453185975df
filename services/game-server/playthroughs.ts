import type { DecisionsApi } from '../../contracts/game-server/decisions';
import type { Handlers } from '../plumbing/framework';
import { playerOf } from './players';

/** Nobody has read here before there were threads. */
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
