/** Cut to one decimal, never rounded up; in whole numbers, so that 11300 is 11.3k. */
function cut(count: number, unit: number, suffix: string) {
  const tenths = Math.floor(count / (unit / 10));
  return `${Math.floor(tenths / 10)}.${tenths % 10}${suffix}`;
}

export const formatForThousands = (count: number) => (count >= 1000 ? cut(count, 1000, 'k') : String(count));

export const formatForTenThousand = (count: number) =>
  count >= 10_000 ? cut(count, 1000, 'k') : String(count);

const grouped = new Intl.NumberFormat('en-US', { maximumFractionDigits: 3 });

export function formatForLargeNumber(count: number) {
  if (count >= 1_000_000) return cut(count, 1_000_000, 'M');
  return count >= 100_000 ? cut(count, 1000, 'k') : grouped.format(count);
}

/** Thousands, rounded to one decimal. */
const inThousands = (balance: number) =>
  `${balance < 0 ? '-' : ''}${Math.round(Math.abs(balance) / 100) / 10}`;

export const formatCoins = (balance: number) =>
  Math.abs(balance) > 99_999 ? `${inThousands(balance)}k` : String(balance);

export const formatHearts = (balance: number, noSpace = false) =>
  Math.abs(balance) > 999 ? `${inThousands(balance)}${noSpace ? '' : ' '}k` : String(balance);

/** 0.25 is 25%. */
export const toPercentage = (share: number) => `${share * 100}%`;

export const twoDigits = (value: number) => String(value).padStart(2, '0');

export const milliseconds = (hours = 0, minutes = 0, seconds = 0) =>
  (hours * 3600 + minutes * 60 + seconds) * 1000;

/** Minutes and seconds within the hour: "2:05". */
export function formatForTimer(milliseconds: number) {
  const seconds = Math.floor(Math.max(0, milliseconds) / 1000);
  return `${Math.floor(seconds / 60) % 60}:${twoDigits(seconds % 60)}`;
}

const AGES = [
  ['y', 364 * 86_400],
  ['w', 7 * 86_400],
  ['d', 86_400],
  ['h', 3600],
  ['m', 60],
] as const;

/** How long ago something was, in the largest unit that it exceeds: "5m", "3d". */
export function formatDateToTimeAgo(date: number | string | Date) {
  const age = Math.max(0, Math.floor((Date.now() - new Date(date).getTime()) / 1000));
  const [suffix, length] = AGES.find(([, length]) => age > length) ?? ['s', 1];
  return `${Math.floor(age / length)}${suffix}`;
}

/** Kept, because making one costs more than drawing a row of a list. */
let monthAndDay: Intl.DateTimeFormat | undefined;

/** Today's dates as the time of day ("9:05 AM"), others as month and day ("Mar 07"). */
export function showTimeOrDate(value: number | string | Date) {
  const date = new Date(value);
  if (date.toDateString() !== new Date().toDateString()) {
    monthAndDay ??= new Intl.DateTimeFormat('en-US', { month: 'short', day: '2-digit' });
    return Number.isNaN(date.getTime()) ? '' : monthAndDay.format(date);
  }
  const hours = date.getHours();
  return `${hours % 12 || 12}:${twoDigits(date.getMinutes())} ${hours < 12 ? 'AM' : 'PM'}`;
}

/** "1 day", "2 days". */
export const counted = (count: number, noun: string) => `${count} ${noun}${count === 1 ? '' : 's'}`;
