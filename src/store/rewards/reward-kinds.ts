/** An invitation is a kind of pending reward only. */
export const REWARDS = { Coins: 'coins', Hearts: 'hearts', Avatar: 'clothing', Invite: 'invite' } as const;
