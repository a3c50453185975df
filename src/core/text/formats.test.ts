/*
 * Checks the number, timer and date formats together with the revenue shares, mostly as tables of
 * input and expected text. The cases sit at the edges where a format changes its unit or its
 * rounding. Tests that depend on the present moment fake the clock, and the hook below gives the
 * real one back.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { calculateStreamerRevenuePercent, getRoleSplitShareText } from '../rules/revenue-share';
import {
  formatCoins,
  formatDateToTimeAgo,
  formatForLargeNumber,
  formatForTenThousand,
  formatForThousands,
  formatForTimer,
  formatHearts,
  showTimeOrDate,
} from './formats';

afterEach(() => {
  vi.useRealTimers();
});

// The `formatFor…` counts are cut, while coins and hearts are rounded: 1999 holds 19 full tenths
// and gives 1.9k, but 1250 hearts are 12.5 tenths, which round to 13 and give 1.3 k. The timer
// leaves out whole hours: 3,723,000 ms are 62 minutes and 3 seconds, shown as 2:03.
test.each([
  [formatForThousands, 999, '999'],
  [formatForThousands, 1000, '1.0k'],
  [formatForThousands, 1999, '1.9k'],
  [formatForThousands, 1_234_567, '1234.5k'],
  [formatForTenThousand, 9999, '9999'],
  [formatForTenThousand, 11_300, '11.3k'],
  [formatForTenThousand, 20_100, '20.1k'],
  [formatForLargeNumber, 1234.5678, '1,234.568'],
  [formatForLargeNumber, -5000, '-5,000'],
  [formatForLargeNumber, 99_999, '99,999'],
  [formatForLargeNumber, 100_100, '100.1k'],
  [formatForLargeNumber, 999_999, '999.9k'],
  [formatForLargeNumber, 1_999_999, '1.9M'],
  [formatCoins, 99_999, '99999'],
  [formatCoins, 123_456, '123.5k'],
  [formatCoins, -150_000, '-150k'],
  [formatHearts, 999, '999'],
  [formatHearts, 1000, '1 k'],
  [formatHearts, 1250, '1.3 k'],
  [formatHearts, -1234, '-1.2 k'],
  [formatForTimer, 9000, '0:09'],
  [formatForTimer, 59_999, '0:59'],
  [formatForTimer, 3_723_000, '2:03'],
  [formatForTimer, -20, '0:00'],
])('%o of %d is %s', (format: (value: number) => string, value, text) => {
  expect(format(value)).toBe(text);
});

// An age must exceed a unit to be told in it, so 60 seconds stay "60s" and 61 become "1m". A year
// counts as 364 days here, which is why 31,449,600 seconds, exactly that long, are still "52w".
test.each([
  [0, '0s'],
  [60, '60s'],
  [61, '1m'],
  [3600, '60m'],
  [3601, '1h'],
  [90_000, '1d'],
  [604_800, '7d'],
  [31_449_600, '52w'],
  [400 * 86_400, '1y'],
])('%d seconds ago is %s', (seconds, text) => {
  // The clock stands still, so the age is exactly the given number of seconds.
  vi.useFakeTimers();
  expect(formatDateToTimeAgo(Date.now() - seconds * 1000)).toBe(text);
});

test("today's dates show their time, others their day", () => {
  // These dates are built from local parts and the function reads local parts, so the result is
  // the same in any time zone.
  vi.useFakeTimers({ now: new Date(2024, 2, 8, 12) });
  expect(showTimeOrDate(new Date(2024, 2, 8, 0, 5))).toBe('12:05 AM');
  expect(showTimeOrDate(new Date(2024, 2, 8, 13, 30))).toBe('1:30 PM');
  expect(showTimeOrDate(new Date(2024, 2, 7, 23, 59))).toBe('Mar 07');
});

// Shares of 0.25 and 0.1 make a royalty of 0.1 + 0.9 × 0.25 = 0.325, which leaves 67.5 and rounds
// up to 68.
test.each([
  [undefined, undefined, 100],
  [1, 0, 0],
  [0.3, undefined, 70],
  ['0.3', '0.2', 56],
  [0.25, 0.1, 68],
])('a stream share of %s and a spin-off share of %s leave %d %%', (stream, spinOff, percent) => {
  expect(calculateStreamerRevenuePercent(stream, spinOff)).toBe(percent);
});

test('a spin-off has several authors', () => {
  expect(getRoleSplitShareText(56, 44, 0.2)).toBe('56% to you / 44% to authors');
  expect(getRoleSplitShareText(70, 30)).toBe('70% to you / 30% to author');
});
