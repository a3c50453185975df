/*
 * Runs story variables through a bank built from one small blueprint: showing, saving and loading,
 * remembering, checking, switching and filling texts. Each test starts with a fresh bank from the
 * same factory, so a changed value does not reach the next one; bug reports land in a spy and the
 * console is silenced. The tables of cases pin exact results, including those of refused or odd
 * input.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CheckCondition, MemoryBankBlueprint, MemoryDTO } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { CheckLogic } from './check-logic';
import type { MemoryBank } from './memory-bank';
import { MemoryBankFactory } from './memory-bank-factory';
import { MemoryContext } from './memory-context';
import { MemoryTextSubstitution } from './memory-text-substitution';
import { convertMemoriesToServerResponseFormat } from './memory-values';
import { RememberLogic } from './remember-logic';
import { SwitchLogic } from './switch-logic';
import { CharacterVariablesResolver, CompositeMemoryValueResolver } from './value-resolvers';

/**
 * The book's defaults hold 'gone', which the blueprint lacks, so that leftovers of a story can be
 * tested.
 */
const factory = new MemoryBankFactory(
  'http://images',
  { getStoryData: () => ({ defaultVariables: { trust: 10, gone: 1 }, setting: { scene: 'a' } }) },
  new MemoryContext('http://assets/prod'),
);
const number = (defaultValue: number, more: Partial<MemoryDTO> = {}): MemoryDTO => ({
  type: 'number',
  defaultValue,
  ...more,
});
/**
 * doubt and fear share the value 7 for the ties in checks and switches, and trust names the HUD
 * twice in different case to show that modes are lowered and merged.
 */
const BLUEPRINT: MemoryBankBlueprint = {
  trust: number(2, { displayName: 'Trust', icon: 'star', showIn: ['HUD', 'hud', 'Panel'] as never }),
  doubt: number(7),
  fear: number(7),
  met: { type: 'boolean', defaultValue: false, showIn: ['hud'] },
  letter: { type: 'string', defaultValue: 'Ann' },
  hero: { type: 'character', defaultValue: 'odile' },
};

let bank: MemoryBank;
const reported = vi.fn();
beforeEach(() => {
  app.Managers.bugTracking = { captureException: reported } as never;
  for (const level of ['error', 'warn', 'log'] as const) vi.spyOn(console, level).mockReturnValue();
  bank = factory.createFromBlueprint(BLUEPRINT);
});
// reported is made once for all tests, so its calls must be cleared, or the counts would include
// earlier ones.
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  reported.mockClear();
});

it('shows numbers where their blueprint says, and anything where a step says', () => {
  const shown = (mode: string) => bank.getMemoriesToShowIn(mode).map(({ key }) => key);
  expect([shown('hud'), shown('panel'), shown('alert')]).toEqual([['trust'], ['trust'], []]);
  // A text shows nowhere by its blueprint, yet a step can place it; for trust the step's list
  // replaces the blueprint's, which takes it out of the HUD.
  bank.setVisibility('letter', ['hud']);
  bank.setVisibility('trust', ['panel']);
  expect([shown('hud'), shown('panel')]).toEqual([['letter'], ['trust']]);
  expect([bank.getHudMemoryTime('letter') > 0, bank.getHudMemoryTime('trust')]).toEqual([true, 0]);

  // The modes set by steps travel among the value records, so a new bank that loads them shows the
  // same memories.
  const later = factory.createFromBlueprint(BLUEPRINT);
  later.loadFromSaveState(convertMemoriesToServerResponseFormat(bank.getValueRecords()));
  expect(later.getMemoriesToShowIn('hud').map(({ key }) => key)).toEqual(['letter']);
  expect(factory.createFromBlueprint({ met: BLUEPRINT.met! }).checkIfProgressionStory()).toBe(true);
});

it('loads what it can and reports what the book has dropped', () => {
  const records = [
    { variable: 'trust', value: 3 },
    { variable: 'gone', value: 1 },
    { variable: 'doubt', value: '5' },
    { variable: 'fear', value: null },
    { variable: 'letter', value: 'Lee' },
  ];
  // The text '5' and null are no numbers, so doubt and fear keep their 7.
  bank.loadFromSaveState(records);
  expect(bank.getValueRecords()).toEqual({
    ...{ trust: 3, doubt: 7, fear: 7, met: false },
    ...{ letter: 'Lee', hero: 'odile' },
  });
  expect(reported).toHaveBeenCalledOnce();
});

it('travels to other players under the names that their devices read', () => {
  expect(JSON.stringify(bank.getMemory('trust'))).toBe(
    '{"_key":"trust","_value":2,"_defaultValue":2,"_type":"number","_displayName":"Trust",' +
      '"_icon":"http://assets/prod/icons/choiceMemoryIcons/star.png",' +
      '"_defaultChangeDescription":"Trust changed.","_showIn":{}}',
  );
});

// A step can succeed and still change nothing: 'Ann' minus 'Lee' is NaN and false + true is 1, and
// both memories refuse the result. 'polish' is no operator and acts as set, so 2 becomes 9 with a
// delta of 7. The text '3' is refused earlier, as its kind differs from that of the number 2.
it.each([
  ['increase', 'trust', 3, { success: true, value: 5, delta: 3, actuallyChanged: true }],
  ['Decrease', 'trust', 3, { success: true, value: -1, delta: -3, actuallyChanged: true }],
  ['set', 'trust', 2, { success: true, value: 2, delta: 0, actuallyChanged: false }],
  ['polish', 'trust', 9, { success: true, value: 9, delta: 7 }],
  ['increase', 'letter', 'Lee', { success: true, value: 'AnnLee', delta: undefined, actuallyChanged: true }],
  ['decrease', 'letter', 'Lee', { success: true, value: 'Ann', actuallyChanged: false }],
  ['increase', 'met', true, { success: true, value: false, actuallyChanged: false }],
  ['increase', 'trust', '3', { success: false, value: 2, message: expect.stringContaining('invalid value') }],
  ['View', 'trust', ['hud'], { success: false, value: 2 }],
  ['set', 'gone', 1, { success: false, message: 'Memory gone not found' }],
  ['view', 'letter', ['hud'], { success: true, value: ['hud'], type: 'view', delta: undefined }],
])('remembers: %s %s by %j', (type, variable, value, expected) => {
  const { success, changes } = new RememberLogic().remember({ action: { type, variable, value } }, bank);
  expect(changes).toHaveLength(1);
  const [change] = changes;
  // The memory's fields are spread over the report's, so a row can name value, type and delta side
  // by side; success is the whole result's.
  expect({ ...change, ...change?.memory, success }).toMatchObject(expected);
});

const check = (operator: string, variable: string | undefined, value?: unknown) =>
  ({ operator, variable, value }) as CheckCondition;
const named = (variable: string) => ({ type: 'variable', variable });

// 7 is not greater than 7 but is at least 7. The text ' 3 ' converts to 3 for an order, while
// equal keeps '2' and 2 apart. With no value to compare, the check on letter gives the text
// itself.
it.each([
  [check('greater', 'doubt', 3), true],
  [check('greater', 'doubt', named('fear')), false],
  [check('atLeast', 'doubt', named('fear')), true],
  [check('like', 'trust', 2), true],
  [check('equal', 'trust', '2'), false],
  [check('less', 'trust', ' 3 '), true],
  [check('equal', 'nobody', named('nothing')), true],
  [check('greater', 'nobody', 0), false],
  [check('equal', 'letter'), 'Ann'],
  [check('max', undefined, { type: 'variable[]', variable: ['trust', 'fear'] }), 7],
  [check('min', undefined, { type: 'variable[]', variable: [] }), undefined],
  [check('max', undefined, named('trust')), 2],
])('checks %j', (condition, expected) => {
  expect(new CheckLogic().evaluateCheckQuery(condition, bank)).toBe(expected);
});

it('leads a check to its case, else to the default, else anywhere rather than nowhere', () => {
  // Each branch is named after its case's value, so the default case leads to 'undefined'.
  const go = (condition: CheckCondition, ...values: (string | number | boolean | undefined)[]) =>
    new SwitchLogic(new CheckLogic()).computeDestinationBranch(
      { check: condition, switch: values.map(value => ({ value, goto: { branch: String(value) } })) },
      bank,
    ).branch;
  const highest = check('max', undefined, { type: 'variable[]', variable: ['trust', 'doubt', 'fear'] });
  expect(go(highest, 'trust', 'doubt', 'fear')).toBe('doubt');
  expect(go(check('equal', 'trust'), undefined, 2)).toBe('2');
  expect(go(check('equal', 'trust'), 5, undefined)).toBe('undefined');
  expect(go(check('equal', 'trust'), true, false)).toMatch(/true|false/);
  expect(() => go(highest)).toThrow('Not valid switch data: []');
});

it('puts values into markup as text, and the words for whom a memory names', () => {
  app.playerAvatarManager = { getAvatarName: () => 'Mina' } as never;
  // odile's empty gender leaves her type to decide.
  const characters = {
    odile: { name: 'Odile', type: 'woman' as const, gender: '' },
    me: { name: '<PLAYER_NAME>', type: 'man' as const, isPlayer: true },
  };
  // The resolver reads this object at each lookup, which lets the test rename the reader later.
  const identity = { name: 'A & <b>', pronouns: 'they' };
  const resolver = new CompositeMemoryValueResolver([
    new CharacterVariablesResolver(characters, bank, () => identity),
    bank,
  ]);
  const fill = (text: string) =>
    new MemoryTextSubstitution().substituteMemoriesWithTheirCurrentValues(text, resolver);
  // Braces and $& in a value show that it is neither filled again nor read as a replacement
  // pattern; only its & is escaped.
  bank.set('letter', '{trust} $&');
  expect(fill('<i>{trust}</i> {letter} {villain.name} {} {player.name}')).toBe(
    '<i>2</i> {trust} $&amp; {villain.name} {} A &amp; &lt;b&gt;',
  );
  expect(fill('{hero.name} lost {hero.their} key, {player.they} {player.gender}')).toBe(
    'Odile lost her key, they nonbinary',
  );
  bank.set('hero', 'me');
  // This name counts as a placeholder, so the avatar's name stands in for it.
  identity.name = 'Norvan90622eee64';
  expect(fill('{hero.name} {player.name}')).toBe('Mina Mina');
});

it('starts an episode with the book’s values below its own', async () => {
  vi.stubGlobal('fetch', async () => Response.json(BLUEPRINT));
  const start = await factory.createForEpisodeByStoryInfo({ bookId: 'b', id: 'e', version: 1 });
  // trust takes the book's 10 in place of the blueprint's 2; gone has no blueprint entry and stays
  // out.
  expect(start.getValueRecords()).toMatchObject({ trust: 10, doubt: 7 });
  expect(start.get('gone')).toBeUndefined();
});

it.each([
  ['has no blueprint', async () => new Response('', { status: 404 })],
  ['answers with an empty list', async () => Response.json([])],
])('writes loaded values back untouched when the server %s', async (_, fetch) => {
  vi.stubGlobal('fetch', fetch);
  const unknown = await factory.createForBook('b');
  // Without definitions the records must come back as they were, the 'trust.propView' entry
  // included.
  const saved = { trust: 5, letter: 'read', 'trust.propView': ['hud'] };
  unknown.loadFromSaveState(convertMemoriesToServerResponseFormat(saved));
  expect(unknown.getValueRecords()).toEqual(saved);
  expect(unknown.getMemoriesToShowIn('hud')).toEqual([]);
  expect(reported).not.toHaveBeenCalled();
});
