/*
 * Pins down which spellings `nameKey` treats as one name and which names `isStaffName` reserves.
 */
import { expect, test } from 'vitest';
import { isStaffName, nameKey } from './player-name';

test.each([
  ['another letter case', 'MiNA Hart-Well'],
  ['blanks around it', '  Mina  Hart-Well '],
  ['a no-break space', 'Mina\u00a0Hart-Well'],
  ['a no-break hyphen', 'Mina Hart\u2011Well'],
  ['a dash', 'Mina Hart–Well'],
  ['a zero-width space', 'Mi\u200bna Hart-Well'],
  ['a byte order mark', '\ufeffMina Hart-Well'],
  ['a change of direction', '\u202dMina Hart-Well\u202c'],
  ['an invisible letter', 'Mina\u3164 Hart-Well'],
  ['a control character', 'Mina\u0001 Hart-Well'],
  ['wide letters', 'Ｍｉｎａ Hart-Well'],
])('a name with %s is the same name', (_, name) => {
  expect(nameKey(name)).toBe('mina hart-well');
});

// Accents, punctuation and the difference between "Hartwell" and "Hart-Well" survive. The joiner
// inside an emoji is dropped, and a name of nothing but blanks and invisible characters ends up
// empty.
test.each([
  ['Mina Hartwell', 'mina hartwell'],
  ['Renée', 'renée'],
  ['דנה!', 'דנה!'],
  ['👩‍🚀', '👩🚀'],
  ['\u200b\u3164\u2800 ', ''],
])('"%s" is known as "%s"', (name, key) => {
  expect(nameKey(name)).toBe(key);
});

// Whole words count, and so does their place: "Norvana" and "Noor at Norvan" stay free, while "The
// Norvan Team" is reserved.
test.each([
  ['Norvan', true],
  ['norvan-Support', true],
  ['The Norvan Team', true],
  ['Moderator 2', true],
  ['Norvan8123490211', false],
  ['Norvana', false],
  ['Noor at Norvan', false],
  ['Theadora', false],
])('"%s" is for the staff: %s', (name, isReserved) => {
  expect(isStaffName(name)).toBe(isReserved);
});
