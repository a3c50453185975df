/*
 * Checks how answers look to a spectator and how a vote's result is summed up. Both are plain
 * functions, so no room or stage is needed.
 */
import { expect, test } from 'vitest';
import type { VoteEnd } from '../../../contracts/live/records';
import type { StoryAnswer } from '../../../contracts/story-content';
import { toVotesData } from '../story/to-votes-data';
import { preparePreviewAnswer } from './prepare-preview-answer';

const modifiers = [{ id: 'bonus_content' }];
const special_icon = 'assets/img/badges/icon-romantic-choice.png';

// Only the fields named in a row are compared. The erotic row combines a bonus with level 1 to
// show that the bonus decides the colour while the type still decides the icon.
test.each<[Omit<StoryAnswer, 'text'>, object]>([
  [
    { type: 'passive' },
    { type: 'free', cost: 0, costType: 'free', trait_color: '#2C2C2C', gold_border: false },
  ],
  [
    { type: 'romantic', data: { level: 2 } },
    { cost: 2, costType: 'heart', trait_color: '#F56969', special_icon },
  ],
  [
    { type: 'free', modifiers },
    { bonusContent: true, trait_color: 'var(--gradient-primary)' },
  ],
  [
    { type: 'erotic', modifiers, data: { level: 1 } },
    { trait_color: 'transparent', special_icon },
  ],
  [{ type: 'paid' }, { type: 'paid', gold_border: true, special_icon: undefined }],
])('a spectator sees the answer %j', (answer, look) => {
  expect(preparePreviewAnswer({ text: 'Yes', ...answer }, 1)).toMatchObject({ num: 1, ...look });
});

test('a spectator sees the broadcasters among the voters, and the others as a count', () => {
  const players = ['a', 'b', 'c'].map(avatar_url => ({ avatar_url, isBroadcaster: avatar_url !== 'c' }));
  // Five votes came in and two of the voters, a and b, are broadcasters, so 5 - 2 = 3 remain as
  // the count. The answer's number is its index, which leaves place 0 undefined.
  const result = { winningAnswer: 1, votingResults: [{ choice: 'any_4', answer: 1, votes: 5, players }] };
  expect(toVotesData(result as VoteEnd).votesData).toEqual({
    winningAnswer: 1,
    votersAvatarsArr: [undefined, ['a', 'b']],
    votesCountsArr: [undefined, { count: 3, broadcasterPlayersCount: 2 }],
  });
});
