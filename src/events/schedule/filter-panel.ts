/*
 * Opens and closes a filter panel by switching two opposite classes on it, and keeps the overlay,
 * the tab's expanded state, the hide timer and the back button in step with them. The other ways
 * of opening and closing go through setOpen. The class, not the visibility, records whether the
 * panel is open.
 */
import { cancelTimer, replaceTimer } from '../../core/timing/replace-timer';
import { takeBackButton } from '../../core/ui/back-button';
import { partsOf, setShown } from '../../core/ui/parts';
import { FILTER_TITLES, type Filter } from './schedule.template';

const CLOSING_MS = 500;

/** The panel under the header's title, in which the reader chooses which events are listed. */
export class FilterPanel {
  private readonly part: ReturnType<typeof partsOf>;
  private removeBackHook: (() => void) | undefined;

  constructor(private readonly screen: HTMLElement) {
    this.part = partsOf(screen);
  }

  /**
   * Reads the class, so a tap within the 500 ms of closing, while the panel is still shown, opens
   * it again.
   */
  toggle() {
    this.setOpen(this.part('schedule-filters').matches('.close-filter-panel'));
  }

  setOpen(isOpen: boolean) {
    const panel = this.part('schedule-filters');
    panel.classList.toggle('open-filter-panel', isOpen);
    panel.classList.toggle('close-filter-panel', !isOpen);
    this.part('schedule-title-tab').ariaExpanded = String(isOpen);
    setShown(this.part('schedule-overlay'), isOpen);
    this.removeBackHook?.();
    if (!isOpen) return void replaceTimer(this, 'hide', CLOSING_MS, () => setShown(panel, false));
    // Without this, a panel reopened 200 ms after closing would vanish 300 ms later, when the
    // pending timer fires.
    cancelTimer(this, 'hide');
    setShown(panel, true);
    this.removeBackHook = takeBackButton(() => this.setOpen(false));
  }

  hideAtOnce() {
    this.setOpen(false);
    // Must come after setOpen(false), which has just started this timer.
    cancelTimer(this, 'hide');
    setShown(this.part('schedule-filters'), false);
  }

  offerHosting(isOffered: boolean) {
    setShown(this.part('schedule-filter-hosting'), isOffered);
  }

  mark(filter: Filter) {
    this.part('schedule-title').textContent = FILTER_TITLES[filter] ?? FILTER_TITLES.all;
    for (const item of this.screen.querySelectorAll<HTMLElement>('.schedule-filter'))
      item.classList.toggle('active-filter', item.dataset.filter === filter);
  }
}
