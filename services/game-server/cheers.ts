import type { CheerCost } from '../../contracts/game-server/economy';
import { table } from '../plumbing/state';

export const CHEER_COSTS: CheerCost[] = [10, 50, 100, 500, 1000].map((hearts, index) => ({
  id: index + 1,
  hearts,
}));

/** One cheer in a live room, between two main players. It makes the giver a patron of the receiver. */
export interface GivenCheer {
  giverId: string;
  receiverId: string;
  hearts: number;
  roomId: number;
  time: number;
  /** The sender's own number for it. */
  attempt?: string;
}

export const cheersOf = table<GivenCheer>('cheers', {
  indexes: [
    ['giverId', 'receiverId'],
    ['receiverId', 'time'],
  ],
});
