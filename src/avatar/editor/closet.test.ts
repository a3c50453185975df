/*
 * Checks what the closet lists and how trying things on changes a look, without drawing any
 * screen. The list cases run a small stock through `itemEntries` and `categoryEntries` and compare
 * short texts or entries. The fitting cases apply steps to a real `AvatarModel` and compare the
 * look that remains after `end`.
 */
import { expect, it } from 'vitest';
import { AvatarModel } from '../model/avatar-model';
import { categoryEntries, itemEntries, likeness, type Stock } from './closet-entries';
import { Fitting } from './fitting';

/**
 * One item of each sort: `cap` is free and so counts as owned, `crown` has to be bought, and
 * `halo` is hidden unless it is owned or a promotion shows it.
 */
const hats = [
  { id: 'cap', price: 0, availability: 0 },
  { id: 'crown', price: 50, availability: 1 },
  { id: 'halo', price: 90, availability: 1, hidden: true },
];
const properties = { hat: { title: 'Hats', values: { female: hats } }, underwearstyle: { isRequired: true } };
/**
 * The category is in capitals while the stock's key is `hat`, so these cases also need the match
 * to ignore case.
 */
const promotion = (items: object, label?: string, type = 'avatar') => ({
  type,
  data: { categories: [{ category: 'HAT', label, items }] },
});

// Promotions for one category aren't merged: with two of them the later sets the crown to 5, and
// the halo that the earlier one showed is hidden again. An order of -1 puts the halo before the
// others, which count as 0, but "none" stays in front.
it.each<[string, Stock['promotions'], string[], string]>([
  ['hides what only a reward gives', [], [], 'none, cap owned, crown 50 previewed'],
  [
    'lists a hidden item that is owned',
    [],
    ['hat:halo', 'hat:crown'],
    'none, cap owned, crown owned, halo owned',
  ],
  [
    'lets a promotion show and place an item',
    [promotion({ halo: { hidden: false, order: -1 } })],
    [],
    'none, halo 90, cap owned, crown 50 previewed',
  ],
  [
    'follows the later of two promotions',
    [promotion({ halo: { hidden: false } }), promotion({ crown: { price: 5 } })],
    [],
    'none, cap owned, crown 5 previewed',
  ],
  [
    'ignores other promotions',
    [promotion({ crown: { price: 5 } }, '', 'story')],
    [],
    'none, cap owned, crown 50 previewed',
  ],
])('%s', (_, promotions, owned, expected) => {
  // The crown is worn in every case, so it is a preview wherever it isn't among the purchases.
  const entries = itemEntries(
    { properties, promotions },
    'hat',
    'crown',
    Object.fromEntries(owned.map(id => [id, true])),
  );
  const texts = entries.map(entry =>
    entry.type === 'noitem'
      ? 'none'
      : `${entry.id} ${entry.owned ? 'owned' : entry.price}${entry.previewing ? ' previewed' : ''}`,
  );
  expect(texts.join(', ')).toBe(expected);
});

it.each([
  [{ type: 'female' }, 'female'],
  [{ type: 'male' }, 'male'],
  [{ type: 'female', facialhairlowerstyle: 'goatee' }, 'male'],
])('shows the items on somebody like %j', (look, shownOn) => {
  const stock: Stock = { properties, promotions: [], shownOn: likeness(new AvatarModel(look)) };
  // Index 0 is the "none" entry, as `hat` isn't required; the cap follows it.
  expect(itemEntries(stock, 'hat', 'cap', {})[1]).toMatchObject({
    image: expect.stringMatching(`/${shownOn}/hat/cap.jpg$`),
  });
});

// The later promotion counts here too: it has no label, so the default text appears and not
// "Sale".
it('labels promoted categories and can leave the underwear out', () => {
  const promotions = [promotion({}, 'Sale'), promotion({})];
  expect(categoryEntries({ properties, promotions, hideUnderwear: true })).toEqual([
    { type: 'category', id: 'hat', name: 'Hats', specialLabel: 'Event Special!' },
  ]);
});

it.each<[string, (fitting: Fitting) => void, object]>([
  [
    'an undone preview brings the outfit back',
    fitting => fitting.wear('lace', false),
    { topinnerstyle: 'tee', outfitstyle: 'gown' },
  ],
  [
    'an owned top takes the outfit off',
    fitting => fitting.wear('vest'),
    { topinnerstyle: 'vest', outfitstyle: null },
  ],
  [
    'a bought top stays',
    fitting => [fitting.wear('lace', false), fitting.keep()],
    { topinnerstyle: 'lace', outfitstyle: null },
  ],
  [
    'no top after a preview keeps the outfit',
    fitting => [fitting.wear('lace', false), fitting.wear(null)],
    { topinnerstyle: null, outfitstyle: 'gown' },
  ],
])('%s', (_, tryOn, expected) => {
  // Each case starts from a tee under a gown, so the result shows both whether the top stayed and
  // whether the gown came back.
  const model = new AvatarModel({ topinnerstyle: 'tee', outfitstyle: 'gown' });
  const fitting = new Fitting(model, 'topinnerstyle');
  tryOn(fitting);
  // The look is compared only after `end`, which is where a preview that wasn't kept must be gone.
  fitting.end();
  expect(model.toJSON()).toEqual({ ...expected, clothing: 'normal' });
});
