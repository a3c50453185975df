/*
 * Rewards both sides when a new player accepts an invitation. A pending invitation merely
 * remembers the inviter until the app processes it, and processing works without one. Every
 * inviter id goes through inviterOf, so what is stored and compared is the main player's id.
 */
import type { RewardItem, RewardsApi } from '../../../contracts/game-server/rewards';
import { checked, id, text } from '../../plumbing/checks';
import { type Handlers, Refusal } from '../../plumbing/framework';
import { type State, table } from '../../plumbing/state';
import { mainPlayerIdOf, type Player, playerOf, playersOf } from '../players';
import { pay } from './pay';

/** For each side. */
const REWARDS: RewardItem[] = [
  { type: 'hearts', amount: 1 },
  { type: 'coins', amount: 100 },
];
/** How long a player counts as new. */
const NEW_FOR_MS = 7 * 86_400_000;

/** Both by the invited player. */
const pendingOf = table<string>('pending-invitations');
/**
 * The key allows one accepted invitation per invited player, and the index finds a device that has
 * been used before.
 */
const acceptedOf = table<{ inviter: string; deviceTag: string }>('invitations', { indexes: [['deviceTag']] });

const refusal = (message: string) => new Refusal(409, { errorCode: 'invalid_invitation', message });

function inviterOf(state: State, player: Player, inviterId: string) {
  const inviter = playersOf(state).get(mainPlayerIdOf(state, inviterId) ?? '');
  if (!inviter) throw refusal('There is no such inviter');
  // The inviter has been resolved to a main player by now, so an id that leads back to the
  // caller's own account is caught too.
  if (inviter.playerId === player.playerId) throw refusal('Players cannot invite themselves');
  return inviter;
}

export const invitations = {
  '/firstReward': call => {
    playerOf(call);
    return REWARDS;
  },

  '/updatePendingInvite': checked({ inviter: id }, call => {
    const { state, body } = call;
    const player = playerOf(call);
    const { playerId } = inviterOf(state, player, body.inviter);
    // Once an invitation is accepted, a later one is ignored without an error.
    if (!acceptedOf(state).has(player.playerId)) pendingOf(state).set(player.playerId, playerId);
    return {};
  }),

  '/checkPendingInvite': call => ({ invitedPlayerId: pendingOf(call.state).get(playerOf(call).playerId) }),

  '/processInvitationV2': checked({ inviter: id, userDeviceTag: text().min(1) }, call => {
    const { state, body } = call;
    const player = playerOf(call);
    const inviter = inviterOf(state, player, body.inviter);
    const accepted = acceptedOf(state);
    const earlier = accepted.get(player.playerId);
    // Repeating the accepted invitation passes this check, skips the payment below and gets the
    // usual answer with the current balances.
    if (earlier && earlier.inviter !== inviter.playerId) throw refusal('The player was invited before');
    if (!earlier) {
      // Both refusals come before the first write, so a refused invitation leaves nothing behind.
      if (state.now() - Date.parse(player.createdAt) > NEW_FOR_MS) throw refusal('The player is not new');
      if (accepted.first({ deviceTag: body.userDeviceTag })) throw refusal('The device was invited before');
      accepted.set(player.playerId, { inviter: inviter.playerId, deviceTag: body.userDeviceTag });
      pendingOf(state).delete(player.playerId);
      pay(player, REWARDS);
      pay(inviter, REWARDS);
    }
    return {
      rewards: REWARDS,
      balances: { hearts: player.hearts, coins: player.coins },
      inviterName: inviter.name,
    };
  }),
} satisfies Handlers<RewardsApi>;
