import type { ScheduledEvent } from '../../contracts/game-server/events';
import { twoDigits } from '../core/text/formats';
import { timeLeft } from '../core/timing/time-left';

type Instant = string | number | Date;
type Parts = Record<Intl.DateTimeFormatPartTypes, string>;

/** The named parts of a local time, in English. The formatter is kept: making one costs more than a row. */
function partsBy(options: Intl.DateTimeFormatOptions) {
  let formatter: Intl.DateTimeFormat | undefined;
  let zone: number | undefined;
  return (instant: Instant) => {
    // Whoever has travelled with the app in the pocket needs another one.
    const here = new Date().getTimezoneOffset();
    if (!formatter || here !== zone) formatter = new Intl.DateTimeFormat('en-US', options);
    zone = here;
    const parts = formatter.formatToParts(new Date(instant));
    return Object.fromEntries(parts.map(({ type, value }) => [type, value])) as Parts;
  };
}

const clock = { day: 'numeric', hour: 'numeric', minute: '2-digit' } as const;
const short = partsBy({ weekday: 'short', month: 'short', ...clock });
const long = partsBy({ weekday: 'long', month: 'numeric', ...clock });

/** "Tue, Mar 5" */
export function formatDay(instant: Instant) {
  const { weekday, month, day } = short(instant);
  return `${weekday}, ${month} ${day}`;
}

/** "7:30 PM" */
export function formatClock(instant: Instant) {
  const { hour, minute, dayPeriod } = short(instant);
  return `${hour}:${minute} ${dayPeriod}`;
}

/** "Mar 5, 7:30 PM" */
export function formatStart(instant: Instant) {
  const { month, day } = short(instant);
  return `${month} ${day}, ${formatClock(instant)}`;
}

/** "Saturday 12/19, 4:05PM" */
export function formatLongStart(instant: Instant) {
  const { weekday, month, day, hour, minute, dayPeriod } = long(instant);
  return `${weekday} ${month}/${day}, ${hour}:${minute}${dayPeriod}`;
}

/** "YYYY-MM-DD HH:mm:ss" in UTC, as the server takes a start. */
export const toServerTime = (instant: Instant) =>
  new Date(instant).toISOString().slice(0, 19).replace('T', ' ');

export function startsIn(instant: Instant) {
  const { days, hours, minutes } = timeLeft(instant);
  return `Starts in ${twoDigits(days)}d ${twoDigits(hours)}h ${twoDigits(minutes)}m`;
}

export const hasPassed = (instant: string) => Date.now() > Date.parse(instant);

/** The host may go live. */
export const isInWindow = ({ timeBefore, timeAfter }: Pick<ScheduledEvent, 'timeBefore' | 'timeAfter'>) =>
  hasPassed(timeBefore) && Date.now() < Date.parse(timeAfter);
