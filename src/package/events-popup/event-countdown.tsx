/*
 * Counts down to an event's end, while the parent holds the state. Each tick works out the time
 * left and its text together and hands both to the parent's setters, whose new values come back as
 * props.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { everySecond } from '../../core/timing/ticker';
import type { TimeLeft } from '../../core/timing/time-left';
import styles from './events-popup.module.css';
import { getTimeLeft, getTimeToDisplay } from './time-left';

interface EventCountdownProps {
  /** That of the first drawing holds throughout. */
  endTime: string | number;
  timeLeftObj: TimeLeft | undefined;
  setTimeLeftObj(left: TimeLeft | undefined): void;
  timeToDisplay: string;
  setTimeToDisplay(text: string): void;
  isBoxWrapperForced?: boolean;
}

export function EventCountdown(props: EventCountdownProps) {
  const { timeLeftObj: left, timeToDisplay } = props;
  const [endTime] = useState(props.endTime);
  // An effect event, so the one subscription made on mounting still calls the latest setters.
  const tick = useEffectEvent(() => {
    const now = getTimeLeft(endTime);
    props.setTimeLeftObj(now);
    props.setTimeToDisplay(getTimeToDisplay(now));
  });
  useEffect(() => everySecond(() => tick()), []);
  // Draws nothing before the parent has a time, nor once all its parts are zero.
  if (!left || !Object.values(left).some(value => value > 0)) return null;
  // With 5 hours left and no force, the text stands bare with a star.
  const isBoxed = left.days > 0 || props.isBoxWrapperForced;
  return (
    <p role="timer" className={isBoxed ? styles.boxed : styles.bare}>
      {isBoxed ? timeToDisplay : `🌟 ${timeToDisplay}`}
    </p>
  );
}
