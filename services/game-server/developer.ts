/*
 * Gives developer builds two routes that share one check: checkOverride compares the credential in
 * the request with the one in the environment and throws a 403 before any player is looked up.
 */
import { z } from 'zod';
import type { EconomyApi } from '../../contracts/game-server/economy';
import type { SessionApi } from '../../contracts/game-server/session';
import { checked, text } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import { currency } from './economy';
import { playerOf } from './players';

/** Developer builds are built with the same credential; without one nobody is a developer here. */
export function checkOverride(given: string) {
  // Read on each call; unset or blank, it refuses everybody.
  const credential = process.env.VITE_SERVER_OVERRIDE;
  if (!credential || given !== credential) throw new Refusal(403, { message: 'For developers only' });
}

/** What only developer builds ask for. */
export const developer = {
  '/setBalance': checked({ type: currency, balance: z.number(), adminoverride: text() }, call => {
    checkOverride(call.body.adminoverride);
    const player = playerOf(call);
    const { type, balance } = call.body;
    // Fractions are cut off and negatives become 0, so 12.9 is stored as 12 and -3 as 0.
    player[type] = Math.max(0, Math.trunc(balance));
    return { balance: player[type] };
  }),

  '/clearUserDeviceTag': checked({ adminoverride: text() }, call => {
    checkOverride(call.body.adminoverride);
    playerOf(call);
    return {};
  }),
} satisfies Handlers<EconomyApi & SessionApi>;
