export interface TimeLeft {
  days: number;
  hours: number;
  minutes: number;
  seconds: number;
}

const [SECOND, MINUTE, HOUR, DAY] = [1000, 60_000, 3_600_000, 86_400_000] as const;

/** Once the end has passed, no value is above 0. */
export function getTimeLeft(end?: string | number | null): TimeLeft | undefined {
  if (!end) return undefined;
  const left = new Date(end).getTime() - Date.now();
  return {
    days: Math.floor(left / DAY),
    hours: Math.floor((left % DAY) / HOUR),
    minutes: Math.floor((left % HOUR) / MINUTE),
    seconds: Math.floor((left % MINUTE) / SECOND),
  };
}

const twoDigits = (value: number) => String(value).padStart(2, '0');

export function formatTime(hours: number, minutes: number, seconds: number) {
  if (![hours, minutes, seconds].some(value => value > 0)) return '';
  return `${hours > 0 ? `${hours}:` : ''}${twoDigits(minutes)}:${twoDigits(seconds)} left`;
}

export function getTimeToDisplay(left?: TimeLeft) {
  if (!left) return '';
  if (left.days > 0) return `${left.days} ${left.days === 1 ? 'day' : 'days'} left`;
  return formatTime(left.hours, left.minutes, left.seconds);
}
