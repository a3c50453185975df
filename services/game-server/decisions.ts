import type { DecisionsApi, RememberedDecision } from '../../contracts/game-server/decisions';
import type { Handlers } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import { playerOf } from './players';

export const answerKey = (episodeId: string, branch: string, answer: number) =>
  `${episodeId} ${branch} ${answer}`.toLowerCase();

/** An answer once paid for stays paid. */
export function paidAnswersOf(state: State, playerId: string): string[] {
  const all = state.collection<string[]>('paid-answers');
  const own = all.get(playerId) ?? [];
  all.set(playerId, own);
  return own;
}

/** Whether hearts were paid comes from the payments, not from what a device says. */
export const decisions: Handlers<DecisionsApi> = {
  '/getDecisionHistoryForPlaythrough': call => {
    const { playerId } = playerOf(call);
    const made = call.state.collection<RememberedDecision[]>('decisions');
    const paid = paidAnswersOf(call.state, playerId);
    const { episode_id } = call.body;
    return (made.get(`${playerId} ${episode_id}`) ?? []).map(decision => ({
      ...decision,
      has_paid: paid.includes(answerKey(episode_id, decision.node_name, decision.answer_index)),
    }));
  },

  '/rememberDecisions': call => {
    const { playerId } = playerOf(call);
    const made = call.state.collection<RememberedDecision[]>('decisions');
    for (const { episode_uuid, node_name, answer_index } of call.body.decisions) {
      const key = `${playerId} ${episode_uuid}`;
      const ofEpisode = made.get(key) ?? [];
      const isKnown = ofEpisode.some(
        known => known.node_name === node_name && known.answer_index === answer_index,
      );
      if (!isKnown) ofEpisode.push({ node_name, answer_index, has_paid: false });
      made.set(key, ofEpisode);
    }
    return {};
  },
};
