/*
 * Lays out one event with its countdown, an Accept button and sections for description, rules and
 * prizes. EventsPopup draws the panel and its Close button even without an event, and EventContent
 * joins them once there is data. Both buttons just call back to the caller, which has to take the
 * panel away itself. The countdown's state lives in EventContent and is written from below by
 * EventCountdown.
 */
import { type ComponentType, type ReactNode, useState } from 'react';
import type { TimeLeft } from '../../core/timing/time-left';
import { CloseGrayIcon, type IconProps, OutlinedCheck } from '../kit/icons';
import { StoryIcon, TrophyIcon } from '../search/components/search-icons';
import { PillButton } from '../search/components/search-parts';
import { EventCountdown } from './event-countdown';
import styles from './events-popup.module.css';

interface Prize {
  label: string;
  imagePath: string;
}

export interface PopupEvent {
  title: string;
  /**
   * A missing, empty or zero end means an event without a countdown.
   */
  endTime?: string | number;
  description: string;
  /** The rules. */
  specialRequirements?: string;
  prizes?: Prize[];
}

export interface EventsPopupProps {
  eventData?: PopupEvent;
  /**
   * Gets the same object that came in as eventData.
   */
  clickCTAButtonCallback(event: PopupEvent): void;
  clickCloseButtonCallback(): void;
}

interface EventInfoSectionProps {
  icon: ComponentType<IconProps>;
  title: string;
  children: ReactNode;
}

/**
 * The icon is renamed with a capital because JSX takes a lower-case tag for an HTML element.
 */
const EventInfoSection = ({ icon: SectionIcon, title, children }: EventInfoSectionProps) => (
  <section className={styles.section}>
    <h3>
      <SectionIcon width={20} height={20} /> {title}
    </h3>
    <div>{children}</div>
  </section>
);

/**
 * The label beside the picture names the prize, so the empty alt keeps screen readers from
 * announcing it twice.
 */
const PrizeItem = ({ label, imagePath }: Prize) => (
  <li>
    <img src={imagePath} alt="" />
    {label}
  </li>
);

/**
 * The layout hangs on the number of prizes: two still stand in the column, and a third switches to
 * rows.
 */
const PrizesList = ({ prizes }: { prizes: Prize[] }) => (
  <ol className={prizes.length > 2 ? styles.prizeRows : styles.prizeColumn}>
    {prizes.map((prize, place) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a prize is known only by its place.
      <PrizeItem key={place} {...prize} />
    ))}
  </ol>
);

function EventContent({ event, onAccept }: { event: PopupEvent; onAccept(): void }) {
  const [timeLeftObj, setTimeLeftObj] = useState<TimeLeft>();
  const [timeToDisplay, setTimeToDisplay] = useState('');
  // Spread into EventCountdown, so the names here must match its props. The box is forced there,
  // so the last day's time is boxed like the days before it.
  const countdown = { timeLeftObj, setTimeLeftObj, timeToDisplay, setTimeToDisplay };
  // Each of these may be missing, and its part is then left out. Rules need at least two
  // characters, so a lone "-" draws no section, and an empty list of prizes draws no heading.
  const { endTime, specialRequirements: rules, prizes } = event;
  return (
    <>
      <h2 className={styles.title} dir="auto">
        {event.title}
      </h2>
      {endTime ? <EventCountdown endTime={endTime} {...countdown} isBoxWrapperForced /> : null}
      <hr className={styles.divider} />
      <PillButton className={styles.accept} onClick={onAccept}>
        Accept
      </PillButton>
      <div className={styles.sections}>
        <EventInfoSection icon={StoryIcon} title="Description">
          {event.description}
        </EventInfoSection>
        {rules && rules.length > 1 && (
          <EventInfoSection icon={OutlinedCheck} title="Rules">
            {rules}
          </EventInfoSection>
        )}
        {prizes && prizes.length > 0 && (
          <EventInfoSection icon={TrophyIcon} title="Prizes">
            <PrizesList prizes={prizes} />
          </EventInfoSection>
        )}
      </div>
    </>
  );
}

/** A side panel with one event of the story engine: its end, its rules and its prizes. */
export const EventsPopup = ({
  eventData,
  clickCTAButtonCallback,
  clickCloseButtonCallback,
}: EventsPopupProps) => (
  <div role="dialog" aria-label={eventData?.title} className={styles.panel}>
    <button
      type="button"
      aria-label="Close"
      className={styles.close}
      onClick={() => clickCloseButtonCallback()}
    >
      <CloseGrayIcon />
    </button>
    {eventData && <EventContent event={eventData} onAccept={() => clickCTAButtonCallback(eventData)} />}
  </div>
);
