/*
 * Checks which separator is the decimal mark: three digits follow the comma in "US$1,234", so it
 * groups thousands, but two follow it in "4,99 €".
 */
import { expect, test } from 'vitest';
import { parsePrice } from './parse-price';

test.each([
  ['$4.99', 4.99],
  ['4,99 €', 4.99],
  ['US$1,234', 1234],
  ['$1,234.56', 1234.56],
  ['1.234,56 €', 1234.56],
  ['1 234,5 kr.', 1234.5],
  ['CHF 1’234.50', 1234.5],
  ['¥600', 600],
  ['-0.99', -0.99],
  ['', 0],
])('%s costs %d', (text, price) => expect(parsePrice(text)).toBe(price));
