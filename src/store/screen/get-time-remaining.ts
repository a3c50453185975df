/*
 * Turns the end of an event into a short text, from whole days down to the clock time in the last
 * minute.
 */
import { counted } from '../../core/text/formats';

const MINUTE_MS = 60_000;
/**
 * Must run from the largest unit to the smallest, because the first one with a whole count wins.
 */
const UNITS = [
  ['day', 24 * 60 * MINUTE_MS],
  ['hour', 60 * MINUTE_MS],
] as const;

/** How long an event still runs, in its largest whole unit. */
export function getTimeRemaining(endTime: string | number, now = Date.now()) {
  const end = new Date(endTime);
  const left = end.getTime() - now;
  if (left <= 0) return 'Event ended';
  for (const [unit, length] of UNITS) {
    // 36 hours give 1.5 days, so the count is 1 day. 59 minutes give 0 for both units and fall
    // through to "Ending soon".
    const count = Math.floor(left / length);
    if (count) return `${counted(count, unit)} left`;
  }
  if (left >= MINUTE_MS) return 'Ending soon';
  return `Ending at ${end.toLocaleTimeString([], { hour: '2-digit', minute: '2-digit' })}`;
}
