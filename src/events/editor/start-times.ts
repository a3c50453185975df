/*
 * Turns days and quarter hours into instants and tells which of them may be chosen. Days and times
 * are strings in local time, while blocked periods are read as UTC; both are compared as
 * milliseconds.
 */
import type { EventSchedule } from '../../../contracts/game-server/events';
import { twoDigits } from '../../core/text/formats';

export type BlockedTimes = EventSchedule['blockedTimes'];

/** "00:00" to "23:45". */
export const QUARTER_HOURS = Array.from(
  { length: 96 },
  (_, quarter) => `${twoDigits(Math.floor(quarter / 4))}:${twoDigits((quarter % 4) * 15)}`,
);

/** "yyyy-mm-dd" in local time. */
export const toDay = (date: Date) =>
  `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;

export const toTime = (date: Date) => `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;

/**
 * An empty day gives an invalid date. It compares false with everything, so it is neither blocked
 * nor selectable.
 */
export const atLocal = (day: string, time: string) => new Date(`${day}T${time}:00`);

/** From 23:30 on, today has no start left that is worth offering. */
export const earliestDay = () => toDay(new Date(Date.now() + 30 * 60_000));

/**
 * A time without a zone counts as UTC: "2027-03-05 21:00:00" is read as "2027-03-05T21:00:00Z".
 */
const readUtc = (time: string) => Date.parse(/z$/i.test(time) ? time : `${time.replace(' ', 'T')}Z`);

/**
 * Both ends belong to the period.
 */
export const isBlocked = (instant: Date, blocked: BlockedTimes) =>
  blocked.some(
    ({ start_time, end_time }) => readUtc(start_time) <= +instant && +instant <= readUtc(end_time),
  );

export const isSelectable = (instant: Date, blocked: BlockedTimes) =>
  +instant > Date.now() && !isBlocked(instant, blocked);
