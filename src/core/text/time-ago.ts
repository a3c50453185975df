/**
 * Words a date's age in the largest unit that fits in it fully, or as `recently` when none does,
 * as for a future date. The units must run from long to short, because the first match is taken.
 */
const UNITS = [
  ['year', 31_536_000],
  ['month', 2_592_000],
  ['day', 86_400],
  ['hour', 3600],
  ['minute', 60],
] as const;

let words: Intl.RelativeTimeFormat | undefined;

/** "5 minutes ago"; `recently` stands for less than a minute. */
export function timeAgo(date: string | number, recently = 'a few seconds ago') {
  const seconds = (Date.now() - new Date(date).getTime()) / 1000;
  const [unit, length] = UNITS.find(([, length]) => seconds >= length) ?? [];
  if (!unit || !length) return recently;
  words ??= new Intl.RelativeTimeFormat('en');
  // Rounding comes before the sign: 119 seconds give -1, "1 minute ago", where rounding -1.98 down
  // would give 2.
  return words.format(-Math.floor(seconds / length), unit);
}
