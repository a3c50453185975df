/*
 * Runs the pickers on real form elements, with an event that is first shown for tomorrow.
 */
import { expect, test, vi } from 'vitest';
import { El } from '../../core/elements';
import { StartPickers } from './start-pickers';
import { toDay } from './start-times';

// Setting `value` from code fires no change event, so the test dispatches one itself.
test('an event that is moved to today asks for a new time', () => {
  const [day, time] = [El('input', { type: 'date' }), El('select')];
  const onChoice = vi.fn();
  const tomorrow = new Date(Date.now() + 86_400_000);
  expect(new StartPickers(day, time, onChoice).show(tomorrow.toISOString())).toBe(true);
  day.value = toDay(new Date());
  day.dispatchEvent(new Event('change'));
  expect(time.selectedOptions[0]?.text).toBe('Select a time');
  expect(onChoice).toHaveBeenCalledWith(undefined);
});
