/*
 * Checks which passive answers completeAnswers makes paid, and which places and traits all of them
 * end up with.
 */
import { expect, it } from 'vitest';
import type { StoryAnswer } from '../../../contracts/story-content';
import { completeAnswers } from './story-answers';

/**
 * Carries two traits, so the test can see romance dropped and humor kept.
 */
const passive = (hasBonus: boolean): StoryAnswer => ({
  text: '',
  type: 'passive',
  traits: [{ id: 'humor' }, { id: 'romance' }],
  modifiers: hasBonus ? [{ id: 'bonus_content' }] : [],
});

it.each([
  [
    [true, true],
    ['paid', 'passive'],
  ],
  [
    [true, true, true],
    ['paid', 'paid', 'passive'],
  ],
  [
    [true, false],
    ['paid', 'passive'],
  ],
  [[true], ['passive']],
  [
    [false, false],
    ['passive', 'passive'],
  ],
])('bonus content makes passive answers paid, but one stays: %s', (bonuses, types) => {
  const answers = completeAnswers(bonuses.map(passive));
  // As humor remains, 'paid' comes out only while HIDE_TRAITS is on; otherwise the type would be
  // 'active'.
  expect(answers.map(({ type }) => type)).toEqual(types);
  expect(answers.map(({ realIndex }) => realIndex)).toEqual([...types.keys()]);
  for (const { type, traits } of answers) expect(traits).toEqual(type === 'paid' ? [{ id: 'humor' }] : []);
});
