/*
 * Tests how answers get their price and then their look. Each case builds one answer record, sends
 * it through prepareAnswers with a small price table, and compares the result or passes it on to
 * the functions that choose colour, border, icon and shown price. Look depends on price, so the
 * later tests use prepared answers and not hand-made ones.
 */
import { afterEach, expect, it, vi } from 'vitest';
import type { StoryAnswer } from '../../../contracts/story-content';
import { decorateWithViewSettings, getAnswerDisplaySettings } from './answer-look';
import { prepareAnswers } from './choice-utils';

afterEach(() => void vi.restoreAllMocks());

/**
 * Levels 3 and 0 have prices of their own. Another level costs the default 12, even with bonus
 * content; the bonus price of 18 applies only without a level.
 */
const costs = {
  default: 12,
  bonus: 18,
  overrideCosts: { 3: { normal: 5, bonus: 8 }, 0: { normal: 0, bonus: 0 } },
};
const BONUS = [{ id: 'bonus_content' }];
/**
 * The given fields come last, so an explicit undefined for traits replaces the empty list.
 */
const prepare = (answer: Record<string, unknown>, rules = {}) =>
  prepareAnswers([{ text: '', traits: [], ...answer } as Partial<StoryAnswer> as StoryAnswer], {
    costs,
    countKeys: () => 9,
    ...rules,
  })[0]!;

// Active answers change their type with the price: paid at 12, free at 0. The one with a trait
// costs hearts here although countKeys grants 9 keys. A passive answer keeps its own cost of 4,
// and multi has no pricing rule, so its cost is left as it came.
it.each([
  [
    { type: 'paid', data: { level: 3 } },
    { costType: 'heart', cost: 5 },
  ],
  [
    { type: 'paid', data: { level: 3 }, modifiers: BONUS },
    { cost: 8, bonusContent: true },
  ],
  [{ type: 'paid', data: { level: 4 }, modifiers: BONUS }, { cost: 12 }],
  [{ type: 'paid', data: {}, modifiers: BONUS }, { cost: 18 }],
  [{ type: 'erotic' }, { costType: 'heart', cost: 12, erotic: true, romantic: false }],
  [
    { type: 'active', traits: [{ id: 'humor' }] },
    { costType: 'heart', cost: 12, type: 'paid' },
  ],
  [
    { type: 'active', data: { level: 0 } },
    { cost: 0, type: 'free' },
  ],
  [
    { type: 'passive', cost: 4 },
    { costType: 'free', cost: 4 },
  ],
  [
    { type: 'multi', cost: 4 },
    { cost: 4, flattenedTags: [] },
  ],
])('prices %j', (answer, expected) => {
  expect(prepare(answer)).toMatchObject(expected);
});

it('asks nothing in a live session and in the tutorial', () => {
  const answer = { type: 'active', modifiers: BONUS };
  // The live session overwrites the price only after pricing, so the type has become paid and the
  // bonus mark is set. The tutorial returns before both steps.
  expect(prepare({ ...answer }, { isPlayingLive: true })).toMatchObject({
    ...{ costType: 'free', cost: 0, type: 'paid', bonusContent: true },
  });
  const first = prepare({ ...answer }, { isFirstRun: true });
  expect(first).toMatchObject({ costType: 'free', cost: 0, type: 'ftue' });
  expect(first.bonusContent).toBeUndefined();
});

const TRAITS = [{ id: 'humor' }];

// Columns are the record, whether an icon is due, the colour and the gold border. An empty trait
// list is not the same as a missing one: a paid answer has its border with the first and loses it
// with the second. A free answer with a trait stays plain despite its bonus.
it.each([
  [{ type: 'erotic' }, 'erotic', '#F56969', false],
  [{ type: 'romantic', modifiers: BONUS }, 'romantic', 'transparent', true],
  [{ type: 'romantic', modifiers: BONUS, data: { level: 0 } }, 'romantic', 'var(--gradient-primary)', true],
  [{ type: 'paid' }, undefined, '#2C2C2C', true],
  [{ type: 'paid', traits: TRAITS }, undefined, '#2C2C2C', true],
  [{ type: 'free' }, undefined, '#2C2C2C', false],
  [{ type: 'free', traits: TRAITS, modifiers: BONUS }, undefined, '#2C2C2C', false],
  [{ type: 'paid', traits: undefined }, undefined, '#2C2C2C', false],
])('dresses %j', (answer, icon, trait_color, gold_border) => {
  vi.spyOn(console, 'error').mockReturnValue();
  const settings = getAnswerDisplaySettings(prepare(answer));
  expect(settings).toMatchObject({ trait_color, gold_border });
  // Erotic and romantic answers share one image; rows without an icon expect undefined.
  expect(settings.special_icon).toBe(icon && 'assets/img/badges/icon-romantic-choice.png');
});

it('shows an owner no price and an author the full one', () => {
  const look = (isOwned: boolean, isAuthor: boolean, data = {}) =>
    decorateWithViewSettings(prepare({ type: 'paid', data }), { isOwned, isAuthor });
  const cost_icon = 'assets/img/ui/icon-heart.svg';
  // The owner's cost is set to 0 after the check for free answers, so the currency stays heart. In
  // the last case the price is 0 beforehand and the currency turns to free, but the heart icon was
  // already chosen.
  expect(look(true, false)).toMatchObject({ costType: 'heart', cost: 0, is_author: false, cost_icon });
  expect(look(true, true)).toMatchObject({ costType: 'heart', cost: 12, is_author: true });
  expect(look(false, false, { level: 0 })).toMatchObject({ costType: 'free', cost: 0, cost_icon });
});
