import { twoDigits } from '../text/formats';

export interface TimeLeft {
  days: number;
  hours: number;
  minutes: number;
  seconds: number;
}

/** Four zeros once the instant has passed, or when it can't be read. */
export function timeLeft(instant: string | number | Date): TimeLeft {
  const seconds = Math.floor(Math.max(0, new Date(instant).getTime() - Date.now()) / 1000) || 0;
  return {
    days: Math.floor(seconds / 86_400),
    hours: Math.floor(seconds / 3600) % 24,
    minutes: Math.floor(seconds / 60) % 60,
    seconds: seconds % 60,
  };
}

/** Hours, minutes and seconds up to the instant: "26:05:09". */
export function formatCountdown(instant: string | number | Date) {
  const { days, hours, minutes, seconds } = timeLeft(instant);
  return [days * 24 + hours, minutes, seconds].map(twoDigits).join(':');
}
