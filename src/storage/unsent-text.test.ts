/*
 * Checks the limit and the ownership of unsent texts through the real store, with a stubbed player
 * id that the test switches between two accounts.
 */
import { expect, it } from 'vitest';
import { norvanStorage } from './norvan-storage';
import { forgetUnsentTexts, UnsentText } from './unsent-text';

it('keeps the last fifty texts, apart for each account, until it signs out', () => {
  let playerId = 'ann';
  norvanStorage.connect({} as never, { playerId: () => playerId } as never);
  // This writes 51 texts, one over the limit, so text 0 drops out.
  for (let count = 0; count < 51; count++) new UnsentText(`comment/${count}`).keep(`Text ${count}`);
  const texts = () => [0, 1, 50].map(count => new UnsentText(`comment/${count}`).read());
  expect(texts()).toEqual(['', 'Text 1', 'Text 50']);
  playerId = 'ben';
  expect(texts()).toEqual(['', '', '']);
  playerId = 'ann';
  forgetUnsentTexts();
  expect(texts()).toEqual(['', '', '']);
});
