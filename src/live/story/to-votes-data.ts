import type { VoteEnd } from '../../../contracts/live/records';
import { sameId } from '../../core/data/same-id';
import { GUEST_PICTURE } from '../../multiplayer/room/guest-picture';
import type { VotesData } from '../../renderer/records';

/** Names one vote. */
export const decisionKey = (branch: string, decisionCount: number) => `${branch}_${decisionCount}`;

/**
 * A vote's result as the stage draws it: pictures of the broadcasters and of the player, the others as a count.
 * `ownAnswer` is -1 when the player didn't vote. A spectator names neither vote nor player, and gets all results.
 */
export function toVotesData({ winningAnswer, votingResults }: VoteEnd, key?: string, ownId?: string) {
  const votesData: Required<VotesData> = { winningAnswer, votersAvatarsArr: [], votesCountsArr: [] };
  let ownAnswer = -1;
  for (const { choice, answer, votes, players } of votingResults) {
    if (key && choice !== key) continue;
    const own = players.find(
      ({ playerId, deviceId }) => ownId && [playerId, deviceId].some(id => sameId(id, ownId)),
    );
    const pictured = players.filter(player => player.isBroadcaster || player === own);
    if (own) ownAnswer = answer;
    const before = votesData.votersAvatarsArr[answer] ?? [];
    votesData.votersAvatarsArr[answer] = [
      ...before,
      ...pictured.map(player => player.avatar_url || GUEST_PICTURE),
    ];
    votesData.votesCountsArr[answer] = {
      count: votes - pictured.length,
      broadcasterPlayersCount: pictured.length,
    };
  }
  return { votesData, ownAnswer };
}
