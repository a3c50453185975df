/*
 * Checks small helpers for texts, passwords, addresses and level tables, mostly as tables of input
 * and result. The tests share no state, so their order is free. The expected levels and tutorial
 * steps come from the real configuration tables, so a change to those can make cases here fail.
 */
import { expect, test } from 'vitest';
import { isPasswordFormatValid } from '../../../contracts/identity';
import { diffObjects } from '../data/compare';
import { getLevelData, getLevelDataByXp, getTutorialStep } from '../rules/progression';
import { FileExtensionValidator } from '../web/file-extension-validator';
import { packUrl } from '../web/pack-url';
import { isEmailAddressValid } from './account-formats';
import { generatePass } from './generate-pass';
import { toUnderscore } from './text-case';
import { template } from './text-template';

test('a template is filled wholly or not at all', () => {
  const fileName = template('{type}/hair/{hair}');
  expect(fileName({ type: 'female', hair: 'long' })).toBe('female/hair/long');
  expect(fileName({ type: 'female', hair: '' })).toBeNull();
  // A placeholder's name consists of word characters, so "{}" and "{a-b}" are plain text and need
  // no value.
  expect(template('{} {a-b}')({})).toBe('{} {a-b}');
});

// A difference is a pair: what the one side has and what the other has in its place. Equal values
// give null, and a key that holds undefined counts as equal to a missing one.
test.each([
  [{ a: 1, b: [1, 2] }, { a: 1, b: [1, 3] }, [{ b: { 1: 2 } }, { b: { 1: 3 } }]],
  [1, '1', [1, '1']],
  [new Set([1, 2]), new Set([2, 3]), [[1], [3]]],
  [{ a: { b: null } }, { a: { b: null }, c: undefined }, null],
])('the difference of %o and %o', (one, other, difference) => {
  expect(diffObjects(one, other)).toEqual(difference);
});

// Each capital gets its own underscore: "ABTest" turns into "_A_B_Test", then loses the first
// underscore and its capitals.
test.each([
  ['StoryCover', 'story_cover'],
  ['ABTest', 'a_b_test'],
  ['Showcase', 'showcase'],
])('%s is %s', (name, text) => {
  expect(toUnderscore(name)).toBe(text);
});

test.each([
  [' ada@norvan.example ', true],
  ['ada@norvan', false],
  ['@norvan.example', false],
])('the address "%s" counts: %s', (text, isValid) => {
  expect(isEmailAddressValid(text)).toBe(isValid);
});

// "Abcdef12" fails with nothing but letters and digits, and "Abcde1!" with seven characters. An é
// is enough beside letters and digits in "Abcdef1é", but the last case, where it is the sole small
// letter, fails.
test.each([
  ['Abcdef1!', true],
  ['Abcdef1é', true],
  ['Abcdef12', false],
  ['Abcdé 1!', false],
  ['Abcde1!', false],
  ['ÀBCDEF1é', false],
])('the password "%s" counts: %s', (text, isValid) => {
  expect(isPasswordFormatValid(text)).toBe(isValid);
});

test('a generated password has 9 letters, 9 digits without 0 and 2 special characters', () => {
  // Each character is replaced by a sign for its kind; a 0 or anything unexpected becomes "?" and
  // spoils the comparison.
  const kinds = [...generatePass()].map(character =>
    /[a-z]/i.test(character) ? 'a' : /[1-9]/.test(character) ? '1' : '!@#_%^'.includes(character) ? '!' : '?',
  );
  // The password is shuffled, so the signs are sorted before they are compared: "!" comes before
  // "1", and "1" before "a".
  expect(kinds.sort().join('')).toBe('!!111111111aaaaaaaaa');
});

test('a parameter takes the place of its older self', () => {
  expect(packUrl('https://norvan.example/a?t=1&x=y', { t: 2 })).toBe('https://norvan.example/a?t=2&x=y');
});

// The case of the extension doesn't matter, but a query behind it does.
test.each([
  ['photo.PNG', true],
  ['photo', false],
  ['photo.png?x=1', false],
  ['archive.tar.gz', false],
])('%s is a picture: %s', (path, isPicture) => {
  expect(FileExtensionValidator.ForImages().hasValidExtension(path)).toBe(isPicture);
});

// The cases lie on both sides of a threshold: 4 is still level 0 and 5 is level 1, as 199 is level
// 1 and 200 level 2.
test.each([
  [0, 0],
  [4, 0],
  [5, 1],
  [199, 1],
  [200, 2],
  [1_000_000, 10],
])('%d experience is level %d', (experience, level) => {
  // `toBe` asks for the very same row object, not for one with equal contents.
  expect(getLevelDataByXp(experience)).toBe(getLevelData(String(level)));
});

// Position 10 of "avatar" and the section "nowhere" have no step, so both give 0.
test.each([
  ['AVATAR', 9, 10],
  ['avatar', 10, 0],
  ['profile', 1, 1],
  ['nowhere', 0, 0],
])('the section %s has at %d the step %d', (section, position, step) => {
  expect(getTutorialStep(section, position)).toBe(step);
});
