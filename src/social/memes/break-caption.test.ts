/*
 * Checks line breaking with a ruler that counts UTF-16 units, so each of these emoji is two wide.
 */
import { expect, test } from 'vitest';
import { breakCaption } from './break-caption';

test.each([
  ['ab cd', ['ab cd']],
  ['ab cde', ['ab', 'cde']],
  ['abcdefghijklm n', ['abcdef', 'ghijkl', 'm n']],
  ['🎉🎉🎉🎉', ['🎉🎉🎉', '🎉']],
])('"%s" in lines six units wide', (caption, lines) => {
  expect(breakCaption(caption, 6, text => text.length)).toEqual(lines);
});
