import { z } from 'zod';
import type { DecisionsApi, RememberedDecision } from '../../contracts/game-server/decisions';
import type { EpisodeId } from '../../contracts/story-content';
import { checked, count, id, text } from '../plumbing/checks';
import type { Handlers } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';
import { playerOf } from './players';

export const answerKey = (episodeId: string, branch: string, answer: number) =>
  `${episodeId} ${branch} ${answer}`.toLowerCase();

/** By "{player} {answerKey}". An answer once paid for stays paid. */
export const paidAnswersOf = table<true>('paid-answers');
/** By "{player} {episode}". */
export const decisionsOf = table<RememberedDecision[]>('decisions');
/** By "{player} {episode number}": the choices to which live rooms have taken them. */
export const choicesMetLiveOf = table<string[]>('choices-met-live');

/** Whoever goes on in these episodes as another player finds the answers that they made and paid for. */
export function copyDecisions(state: State, episodes: EpisodeId[], from: string, to: string) {
  const [made, paid] = [decisionsOf(state), paidAnswersOf(state)];
  for (const episode of episodes) {
    const decisions = made.get(`${from} ${episode}`) ?? [];
    if (decisions.length > 0) made.set(`${to} ${episode}`, structuredClone(decisions));
    for (const { node_name, answer_index } of decisions) {
      const answer = answerKey(episode, node_name, answer_index);
      if (paid.has(`${from} ${answer}`)) paid.set(`${to} ${answer}`, true);
    }
  }
}

const decision = z.object({ episode_uuid: id, node_name: text(), answer_index: count });

/** Whether hearts were paid comes from the payments, not from what a device says. */
export const decisions = {
  '/getDecisionHistoryForPlaythrough': checked({ episode_id: id }, call => {
    const { playerId } = playerOf(call);
    const made = decisionsOf(call.state);
    const paid = paidAnswersOf(call.state);
    const { episode_id } = call.body;
    return (made.get(`${playerId} ${episode_id}`) ?? []).map(decision => ({
      ...decision,
      has_paid: paid.has(`${playerId} ${answerKey(episode_id, decision.node_name, decision.answer_index)}`),
    }));
  }),

  '/rememberDecisions': checked({ decisions: z.array(decision).max(1000) }, call => {
    const { playerId } = playerOf(call);
    const made = decisionsOf(call.state);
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
  }),
} satisfies Handlers<DecisionsApi>;
