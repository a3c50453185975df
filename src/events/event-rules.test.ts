/*
 * Checks the rules for closed times, the formats of dates and the choice of a row's button. The
 * clock is set by hand, and the dates have no zone, so they are local wherever the tests run.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { buttonState } from './competitive/button-state';
import { atLocal, earliestDay, isSelectable, QUARTER_HOURS } from './editor/start-times';
import { formatDay, formatLongStart, formatStart, startsIn } from './event-times';

// Without this the set clock would carry over into the next test.
afterEach(() => void vi.useRealTimers());

const at = (time: string) => new Date(`2027-03-${time}`);
const period = (from: string, to: string) => [
  { start_time: at(from).toISOString(), end_time: at(to).toISOString() },
];

// Each row expects the first closed time, the last one and their number. At 22:10 today is closed
// from 00:00 to 22:00, which is 22 × 4 + 1 = 89 quarter hours.
it.each([
  ['today', '01', [], ['00:00', '22:00', 89]],
  ['the first day of a period', '05', period('05T21:00', '06T01:00'), ['21:00', '23:45', 12]],
  ['its last day', '06', period('05T21:00', '06T01:00'), ['00:00', '01:00', 5]],
  ['a day inside a period', '06', period('05T21:00', '07T01:00'), ['00:00', '23:45', 96]],
])('closes the times of %s', (_, day, blocked, expected) => {
  vi.setSystemTime(at('01T22:10'));
  const closed = QUARTER_HOURS.filter(time => !isSelectable(atLocal(`2027-03-${day}`, time), blocked));
  expect([closed[0], closed.at(-1), closed.length]).toEqual(expected);
});

// Thirty minutes after 23:30 is midnight, so the earliest day is already the 2nd.
it('writes times as each place wants them', () => {
  vi.setSystemTime(at('01T23:30'));
  const start = at('05T16:05');
  expect([formatDay(start), formatStart(start), formatLongStart(start)]).toEqual([
    'Fri, Mar 5',
    'Mar 5, 4:05 PM',
    'Friday 3/5, 4:05PM',
  ]);
  expect([startsIn(start), startsIn(0)]).toEqual(['Starts in 03d 16h 35m', 'Starts in 00d 00h 00m']);
  expect(earliestDay()).toBe('2027-03-02');
});

// The columns are the status, whether the user attends, whether the event is the user's own, and
// the expected state.
it.each([
  [0, false, false, '0'],
  [0, true, false, '3'],
  [1, true, false, '1'],
  [1, false, true, '4'],
  [2, true, true, '2'],
] as const)('gives status %i (attending: %s, own: %s) the button %s', (status, isAttending, isOwn, state) => {
  expect(buttonState({ status, isAttending }, isOwn)).toBe(state);
});
