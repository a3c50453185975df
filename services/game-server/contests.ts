/*
 * Pays a player a few hearts for finding a marked line in a story. The device names the trigger
 * and the episode, and the reward depends on the trigger really being in that episode and on the
 * player not having been paid for it before.
 */
import type { RewardsApi } from '../../contracts/game-server/rewards';
import { allEpisodes } from '../catalogue';
import { checked, text } from '../plumbing/checks';
import type { Handlers } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';
import { playerOf } from './players';

const findsOf = table<true>('finds');

const HEARTS = 5;

/**
 * Searches the steps of every branch in all revisions of the episode, so a line that only one
 * revision has still counts for its readers.
 */
const isInEpisode = (state: State, trigger: string, episodeId: string) =>
  allEpisodes(state)
    .filter(({ entry }) => entry.id === episodeId)
    .flatMap(({ content }) => Object.values(content.branches).flatMap(({ steps }) => steps))
    .some(({ data }) => data?.contest_trigger === trigger);

/** A few hearts for whoever finds a well-hidden line of a story, once. */
export const contests = {
  '/contestTrigger': checked({ trigger: text().optional(), episode: text().optional() }, call => {
    const player = playerOf(call);
    const { trigger = '', episode = '' } = call.body;
    const found = findsOf(call.state);
    // The episode isn't part of the key: a trigger that appears in two episodes pays only once.
    const key = `${player.playerId} ${trigger}`;
    // A repeated find and an unknown trigger get the same plain answer instead of an error.
    // Missing fields have become empty strings by now.
    if (found.has(key) || !isInEpisode(call.state, trigger, episode)) return { success: false };
    // The find is noted along with the payment, which is what makes the next request for it end
    // above.
    found.set(key, true);
    player.hearts += HEARTS;
    const [title, message] = ['You found something', 'Not every reader looks there.'];
    return { success: true, reward: { type: 'hearts', amount: HEARTS, title, message } };
  }),
} satisfies Handlers<Pick<RewardsApi, '/contestTrigger'>>;
