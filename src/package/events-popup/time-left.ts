/*
 * Turns an end time into the text of a countdown, empty when there is no end or no time left.
 */
import { counted, twoDigits } from '../../core/text/formats';
import { type TimeLeft, timeLeft } from '../../core/timing/time-left';

export const getTimeLeft = (end?: string | number | null) => (end ? timeLeft(end) : undefined);

export function formatTime(hours: number, minutes: number, seconds: number) {
  if (![hours, minutes, seconds].some(value => value > 0)) return '';
  // Hours are left out at zero and stand unpadded: 2:05:09, but 00:45.
  return `${hours > 0 ? `${hours}:` : ''}${twoDigits(minutes)}:${twoDigits(seconds)} left`;
}

export function getTimeToDisplay(left?: TimeLeft) {
  if (!left) return '';
  if (left.days > 0) return `${counted(left.days, 'day')} left`;
  return formatTime(left.hours, left.minutes, left.seconds);
}
