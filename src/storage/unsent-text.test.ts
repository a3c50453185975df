import { expect, it } from 'vitest';
import { app } from '../app/registry';
import { forgetUnsentTexts, UnsentText } from './unsent-text';

it('keeps the last fifty texts, apart for each account, until it signs out', () => {
  app.user = { id: 'ann' } as never;
  for (let count = 0; count < 51; count++) new UnsentText(`comment/${count}`).keep(`Text ${count}`);
  const texts = () => [0, 1, 50].map(count => new UnsentText(`comment/${count}`).read());
  expect(texts()).toEqual(['', 'Text 1', 'Text 50']);
  app.user = { id: 'ben' } as never;
  expect(texts()).toEqual(['', '', '']);
  app.user = { id: 'ann' } as never;
  forgetUnsentTexts();
  expect(texts()).toEqual(['', '', '']);
});
