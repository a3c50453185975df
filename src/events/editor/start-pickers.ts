import { formatClock, toServerTime } from '../event-times';
import {
  atLocal,
  type BlockedTimes,
  earliestDay,
  isBlocked,
  isSelectable,
  QUARTER_HOURS,
  toDay,
  toTime,
} from './start-times';

/** The editor's day and time. Only the user's choices are reported, never what is set from code. */
export class StartPickers {
  blockedTimes: BlockedTimes = [];

  constructor(
    private readonly day: HTMLInputElement,
    private readonly time: HTMLSelectElement,
    onChoice: (startTime: string | undefined) => void,
  ) {
    const report = () =>
      onChoice(day.value && time.value ? toServerTime(atLocal(day.value, time.value)) : undefined);
    // The clock moves on while the form is open.
    day.onfocus = time.onfocus = () => this.restrict();
    time.onchange = report;
    day.onchange = () => {
      this.restrict();
      const isToday = day.value === toDay(new Date());
      const beginsBlocked = isBlocked(atLocal(day.value, '00:00'), this.blockedTimes);
      if (isToday || beginsBlocked || time.selectedOptions[0]?.disabled) time.value = '';
      report();
    };
  }

  /** Shows an event's start, or none. False when the start is blocked: its time is left out then. */
  show(startTime: string | undefined) {
    const start = startTime ? new Date(startTime) : undefined;
    const time = start && !isBlocked(start, this.blockedTimes) ? toTime(start) : '';
    // Without a time first. The server may have a start between two quarter hours.
    const times = [...new Set(['', ...QUARTER_HOURS, time])].sort();
    const label = (one: string) => (one ? formatClock(atLocal('2000-01-15', one)) : 'Select a time');
    this.time.replaceChildren(...times.map(one => new Option(label(one), one)));
    this.day.value = start ? toDay(start) : '';
    this.time.value = time;
    this.restrict();
    return time !== '';
  }

  private restrict() {
    const { day, time, blockedTimes } = this;
    const earliest = earliestDay();
    // Chromium forgets the half of a year that has been typed, whatever is written.
    if (day.min !== earliest) day.min = earliest;
    for (const option of time.options)
      option.disabled =
        !option.value || (day.value !== '' && !isSelectable(atLocal(day.value, option.value), blockedTimes));
  }
}
