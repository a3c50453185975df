/*
 * Builds the schedule screen's markup and holds the texts that go with each filter. The filter
 * names are the keys of FILTER_TITLES, and the panel's buttons, the Filter type and the texts for
 * an empty list follow from them. The class names are the handles by which FilterPanel and
 * ScheduleTabs find their parts, so a class renamed here must be renamed there too.
 */
import { html } from '../../core/markup';
import { icon, lineIcon } from '../../core/ui/icons';
import { loadNotice } from '../../core/ui/load-states';

/**
 * The key order is the order of the buttons in the panel. The key 'hosting' yields the class
 * 'schedule-filter-hosting' and the data-filter value 'hosting', which FilterPanel.mark compares
 * with the chosen filter.
 */
export const FILTER_TITLES = { all: 'Upcoming', hosting: 'Hosting', attending: 'Attending' } as const;
/**
 * A key added to FILTER_TITLES widens this type, and NO_EVENTS then fails to compile until it has
 * a text for it.
 */
export type Filter = keyof typeof FILTER_TITLES;

const chevrons = lineIcon(html`<path d="M6 12l6-6 6 6M6 19l6-6 6 6"/>`);
const calendar = lineIcon(
  html`<rect x="4" y="5.500" width="16" height="15" rx="3"/><path d="M4 10.500h16M8.500 3.500v4M15.500 3.500v4"/>`,
);

export const NO_EVENTS: Record<Filter, string> = {
  all: 'There are currently no events scheduled. Check back later or create your own event!',
  hosting: 'You have no event of your own yet. “Create Stream” adds one.',
  attending: 'You attend no event yet. “Remind Me” adds one of the upcoming ones.',
};

/**
 * Built once when the module loads, with the text for 'all', and hidden at first by the 'removed'
 * class.
 */
const noEvents = loadNotice({
  drawing: calendar,
  text: NO_EVENTS.all,
  className: 'schedule-empty removed',
});

/** Back to front: the live feed's three layers, then the schedule. */
export const schedule = () => html`
  <div class="schedule-preview-layer removed"></div>
  <div class="schedule-feed-layer removed"></div>
  <div class="schedule-swipe-hint removed" aria-hidden="true">${chevrons}</div>
  <div class="schedule-container">
    <header class="schedule-header">
      <div class="schedule-tabs" role="tablist">
        <button type="button" role="tab" class="schedule-tab schedule-live-tab">Live streams<b class="schedule-live-count removed"></b></button>
        <span aria-hidden="true">|</span>
        <button type="button" role="tab" class="schedule-tab schedule-title-tab"><span class="schedule-title">${FILTER_TITLES.all}</span>${icon('forward')}</button>
      </div>
      <button type="button" class="button button--primary button--small schedule-create">Create Stream</button>
    </header>
    <div class="schedule-body">
      <div class="schedule-list"></div>
      ${noEvents}
    </div>
    <div class="schedule-overlay removed"></div>
    <div class="schedule-filters close-filter-panel removed">
      ${Object.entries(FILTER_TITLES).map(
        ([filter, title]) =>
          html`<button type="button" class="schedule-filter-${filter} schedule-filter ${filter === 'all' && 'active-filter'}" data-filter="${filter}">${title}${icon('check')}</button>`,
      )}
      <button type="button" class="icon-button schedule-filters-close" aria-label="Close">${icon('close')}</button>
    </div>
  </div>`;
