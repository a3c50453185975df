/*
 * Reads the countdown's text at its limits: whole days drop the remaining hours, and an end
 * reached or passed gives an empty text.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { getTimeLeft, getTimeToDisplay } from './time-left';

afterEach(() => void vi.useRealTimers());

test.each([
  [74 * 3600, '3 days left'],
  [29 * 3600, '1 day left'],
  [24 * 3600 - 55, '23:59:05 left'],
  [2 * 3600 + 309, '2:05:09 left'],
  [45, '00:45 left'],
  [0, ''],
  [-90, ''],
])('an end %i seconds away reads "%s"', (seconds, text) => {
  // Stops the clock, so no second passes between setting the end and reading it.
  vi.useFakeTimers();
  expect(getTimeToDisplay(getTimeLeft(Date.now() + seconds * 1000))).toBe(text);
});
