/*
 * Shows the result of an episode and passes the reader's choice on to the app. The rows come
 * sorted from getSortedPerformanceRanks, so this code decides nothing about stars or order. Replay
 * calls the app at once, while Continue first closes the dialog and tells the app after a delay.
 * Both callbacks leave it to the caller to take the modal down.
 */
import { useEffect, useRef, useState } from 'react';
import type { IPerformanceRankDTO } from '../../../contracts/story-content';
import { getSortedPerformanceRanks, type SummaryItem, type SummaryMemory } from './performance-ranks';
import styles from './performance-ranks-modal.module.css';
import { Rating } from './rating';

const STAR_WIDTH = 26;
const REPLAY_PAUSE = 1500;
const CLOSING_MS = 500;

export interface PerformanceRanksModalProps {
  storyTitle: string;
  memories: SummaryMemory[];
  performanceRanks: IPerformanceRankDTO;
  onReplayClick(): void;
  onContinueClick(): void;
}

function PerformanceRanksRow({ memory: { icon, displayName, value }, ranks, stars }: SummaryItem) {
  // The ranks keep the order of the file, so the total shown is that of the last entry. One entry
  // is the top mark and no star: four ranks draw three stars.
  return (
    <li className={styles.row}>
      <img className={styles.icon} src={icon} alt={`${displayName} icon`} />
      <h3 className={`line-clamp-2 ${styles.name}`} dir="auto">
        {displayName}
      </h3>
      <p className={styles.points}>
        <strong>
          {value}/{ranks.at(-1)?.minRequirement}
        </strong>
        points earned
      </p>
      <Rating initialValue={stars} iconsCount={ranks.length - 1} size={STAR_WIDTH} />
    </li>
  );
}

/** The points and stars of an episode. It never removes itself: the app unmounts it. */
export function PerformanceRanksModal(props: PerformanceRanksModalProps) {
  const { storyTitle, memories, performanceRanks, onReplayClick, onContinueClick } = props;
  const [isOpen, setOpen] = useState(true);
  const lastReplayTap = useRef(Number.NEGATIVE_INFINITY);

  // Runs the closing time after Continue. Unmounting within it clears the timer, so
  // onContinueClick is not called then. A new onContinueClick function in that time starts the
  // wait again from zero, so callers do well to pass a stable one.
  useEffect(() => {
    if (isOpen) return;
    const timer = setTimeout(onContinueClick, CLOSING_MS);
    return () => clearTimeout(timer);
  }, [isOpen, onContinueClick]);

  // Every tap is noted, also an ignored one, so the pause counts from the latest tap: with taps at
  // 0, 1000 and 2000 ms just the first replays. The start value of minus infinity lets the first
  // tap through.
  const replay = () => {
    const pause = performance.now() - lastReplayTap.current;
    lastReplayTap.current = performance.now();
    if (pause >= REPLAY_PAUSE) onReplayClick();
  };

  return (
    <div className={styles.backdrop}>
      <section className={styles.box} role="dialog" aria-label="Episode Summary" inert={!isOpen}>
        <header className={styles.header}>
          <p dir="auto">{storyTitle}</p>
          <h2>Episode Summary</h2>
        </header>
        <ul className={styles.list}>
          {getSortedPerformanceRanks(performanceRanks, memories).map(item => (
            <PerformanceRanksRow key={item.memory.key} {...item} />
          ))}
        </ul>
        <footer className={styles.footer}>
          <button type="button" onClick={replay}>
            Replay
          </button>
          <button type="button" className={styles.strong} onClick={() => setOpen(false)}>
            Continue
          </button>
        </footer>
      </section>
    </div>
  );
}
