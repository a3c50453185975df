/*
 * Runs the screen with the live streams and the planned ones. Opening it loads the list and counts
 * the sessions side by side, and the count decides which tab comes up unless one is already in
 * front. Every build of the list goes through `updateEventList`, which fetches, discards outdated
 * answers and hands the events to `draw`. Taps on rows arrive at one handler and are matched to
 * items by event id. Two nested scopes bound the work: one for the opening, and inside it one for
 * the current list.
 */
import { showAccountSetUp } from '../../account/set-up/show-account-set-up';
import { app } from '../../app/registry';
import { SCREEN_TYPE } from '../../config/enumerations';
import { GENERIC_FAILURE } from '../../config/texts';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { Scope } from '../../core/scope';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { failureState, loadingShapes } from '../../core/ui/load-states';
import { partsOf, setShown } from '../../core/ui/parts';
import { Screen } from '../../core/ui/screen';
import { whileLocked } from '../../core/ui/while-locked';
import type { StoryPreset } from '../../live/feed/live-feed-place';
import { CreateScheduledEvent } from '../editor/create-scheduled-event';
import { type EventHost, toEventForm } from '../editor/event-form';
import { formatDay } from '../event-times';
import { fetchAttending, isOwnEvent, type ListedEvent, markAttendance, toSharedEvent } from '../listed-event';
import { NO_LONGER_SCHEDULED } from '../reveal-event';
import { CreatorRegistrationModal } from './creator-registration-modal';
import { EventItem } from './event-item';
import { EventList } from './event-list';
import { FilterPanel } from './filter-panel';
import { GoLive } from './go-live';
import { processFromSuggestedContentScreen, subscribeToCreator, updateAttendanceStatus } from './row-actions';
import { type Filter, NO_EVENTS, schedule } from './schedule.template';
import { ScheduleTabs, TAB_TYPE } from './schedule-tabs';
import '../../core/ui/controls.css';
import './schedule.css';

declare module '../../app/registry' {
  interface Views {
    eventSchedule: EventSchedule;
  }
}

export interface ScheduleParameters {
  /** The event to scroll to. */
  eventId?: string | number | null;
  /** The first run's suggestions sent the reader here for that event. */
  isFtue?: boolean;
}

/**
 * `attending` is judged when the rows are built, so a row whose reminder is taken back stays until
 * the next build.
 */
const ADMITS: Record<Filter, (event: ListedEvent) => boolean> = {
  all: () => true,
  hosting: isOwnEvent,
  attending: event => event.isAttending,
};

/** After this a return to the app renews the rows: events have begun or ended meanwhile. */
const ROWS_LAST_MS = 15 * 60_000;

/** The live streams that run now, and those that are planned. */
export class EventSchedule extends Screen {
  static readonly TAB_TYPE = TAB_TYPE;
  activeFilter: Filter = 'all';
  /** When the rows were built. */
  private drawn = Date.now();
  /** When they were last asked for. */
  private asked = 0;
  /** The rows need a refresh, which waits until their tab is in front. */
  private isOutdated = false;
  /**
   * Comes with each schedule, and again from the check that precedes editing another host's event.
   */
  private isAdmin = false;
  private readonly part = partsOf(this.el);
  private readonly tabs = new ScheduleTabs(this.el, preset => this.createStream(preset));
  private readonly filters = new FilterPanel(this.el);
  private readonly goLive = new GoLive(() => this.updateEventList(this.activeFilter));
  /**
   * Starting a build makes the earlier one stale, so a slow answer can't replace a newer one.
   */
  private readonly builds = new Latest();
  private opening = new Scope();
  /**
   * Ended whenever the content of the list is replaced.
   */
  private listing = new Scope();
  private list: EventList | undefined;
  /** What the opening was for; it waits for the first list that is drawn. */
  private wish: ScheduleParameters = {};

  override get className() {
    return 'schedule-screen';
  }

  override get showsHeader() {
    return false;
  }

  protected override get template() {
    return schedule();
  }

  protected override didLoad() {
    const { part, tabs, filters } = this;
    part('schedule-create').onclick = () => this.onCreateClick();
    part('schedule-title-tab').onclick = () => {
      // While the live streams are in front, a tap on this tab only leads back to the schedule.
      // The next one opens the filters.
      if (!tabs.isLive) return filters.toggle();
      tabs.showScheduled();
      if (this.isOutdated) this.refresh();
    };
    // A tap on the overlay finds no filter and just closes the panel.
    part('schedule-filters').onclick = part('schedule-overlay').onclick = ({ target }) => {
      const filter = (target as Element).closest<HTMLElement>('[data-filter]')?.dataset.filter;
      if (filter) void this.filterEventList(filter as Filter);
      filters.setOpen(false);
    };
    part('schedule-live-tab').onclick = () => {
      filters.hideAtOnce();
      tabs.showLiveStreams();
    };
    // Rows come and go while scrolling, so the handler sits on their container.
    part('schedule-list').onclick = ({ target }) => this.onRowClick(target as Element);
  }

  override async didOpen(parameters?: ScheduleParameters) {
    // Kept in a local because the screen may be closed and opened again during the wait below;
    // `this.opening` would then be another one.
    const opening = new Scope();
    this.opening = opening;
    this.wish = parameters ?? {};
    const isForAnEvent = Boolean(this.wish.eventId || this.wish.isFtue);
    this.goLive.isStreamStarting = false;
    app.footer.unlockButtons(true);
    this.filters.offerHosting(Boolean(app.user.userData.authorId));
    // "Create Stream" leads to a sign-in, which brings other events of one's own and other attendance.
    opening.listen(window, 'main_player_account_id_changed', () => {
      this.filters.offerHosting(Boolean(app.user.userData.authorId));
      this.refresh();
    });
    opening.add(
      app.follows.watch(() => {
        for (const item of this.list?.items ?? []) item.draw();
      }),
    );
    // This also settles the tab, so the session count below no longer switches it.
    if (isForAnEvent) this.tabs.showScheduled();
    // The list and the sessions load side by side, so that either works without the other.
    void this.filterEventList('all').then(() => {
      // `updateEventList` handles its own failures, so only the presence of a list tells that one
      // was drawn.
      if (!opening.isEnded && this.list) app.Managers.analytics.logEvent('upcoming_streams_load');
    });
    const sessions = await this.tabs.countSessions();
    // The reader may have picked a tab during the count, and that choice stands.
    if (opening.isEnded || this.tabs.tabType !== TAB_TYPE.NONE) return;
    if (!sessions) return this.tabs.showScheduled();
    this.filters.hideAtOnce();
    this.tabs.showLiveStreams();
  }

  /**
   * The opening ends first, so a later `updateEventList` returns at once; `cancel` deals with a
   * build that is still running.
   */
  override didClose() {
    this.opening.end();
    this.builds.cancel();
    this.showInList();
    this.tabs.close();
    this.filters.hideAtOnce();
    CreateScheduledEvent.sharedInstance.clearForm();
  }

  pause() {
    this.tabs.pause();
  }

  resume() {
    this.tabs.resume();
    const now = Date.now();
    const isToday = formatDay(this.drawn) === formatDay(now);
    // Rows drawn at 23:55 are renewed at 00:05 although they are only ten minutes old, because the
    // "TODAY" heading is wrong by then. In that case a failure replaces them; after twenty minutes
    // within one day they would stay.
    if (now - this.drawn > ROWS_LAST_MS || !isToday) this.refresh(isToday);
  }

  /** What couldn't be had without the network comes now. */
  online() {
    this.refresh();
  }

  private refresh(keepsRows = false) {
    // While the live streams are in front, only a note is made. Loading now would pull the reader
    // over to the schedule, since `updateEventList` switches the tab.
    this.isOutdated = this.tabs.isLive;
    if (!this.isOutdated) void this.updateEventList(this.activeFilter, keepsRows);
  }

  markStreamStarts(eventIds: number[]) {
    if (this.tabs.tabType !== TAB_TYPE.SCHEDULED_STREAMS) return;
    // Ids without a row are skipped, and so are events that have already left status 0.
    for (const item of eventIds.map(id => this.list?.find(id)))
      if (item?.eventData.status === 0) void item.updateForStreamStart();
  }

  filterEventList(filter: Filter) {
    // Another filter makes the old rows wrong, so they give way to the loading shapes at once.
    this.showInList(loadingShapes('cards', 3));
    return this.updateEventList(filter);
  }

  /**
   * The rows on screen stay until the new ones are there, and the list keeps its place. With `keepsRows` they also
   * stay when there are none to be had.
   */
  async updateEventList(filter: Filter, keepsRows = false) {
    if (this.opening.isEnded) return;
    if (this.tabs.isLive) this.tabs.showScheduled();
    const run = this.builds.start();
    // Compared with `drawn` after a change of attendance, to tell whether a request is still on
    // its way.
    this.asked = Date.now();
    const { serverGateway } = app.Managers;
    this.activeFilter = filter;
    this.filters.mark(filter);
    try {
      // Both answers are needed, so the failure of either one fails the build.
      const [{ events, blockedTimes, isAdmin }, attending] = await Promise.all([
        serverGateway.getEventSchedule(),
        fetchAttending(),
      ]);
      if (run.isStale) return;
      CreateScheduledEvent.sharedInstance.setBlockedTimes(blockedTimes);
      this.isAdmin = isAdmin;
      this.draw(events.map(event => ({ ...event, isAttending: attending.includes(event.eventId) })));
    } catch (error) {
      log.warn('[Schedule] The schedule could not be loaded.', error);
      // An outdated failure must not cover newer rows.
      if (run.isStale || (keepsRows && this.list)) return;
      this.showInList(failureState(() => this.filterEventList(filter)));
    }
  }

  createStream(preset?: StoryPreset) {
    // Only a user with an `authorId` gets the editor; the others are shown how to register as a
    // writer.
    if (app.user.userData.authorId)
      return CreateScheduledEvent.sharedInstance.open({
        isAdmin: this.isAdmin,
        ...(preset && { bookId: preset.storyId, storyTitle: preset.storyTitle, isInit: true }),
      });
    app.Managers.analytics.logEvent('create_scheduled_event_attempt_error', { location: 'schedule' });
    const dialog = CreatorRegistrationModal.sharedInstance;
    if (!dialog.isOpen()) void dialog.open();
  }

  private draw(events: ListedEvent[]) {
    this.drawn = Date.now();
    const scroller = this.part('schedule-body');
    const items = events.filter(ADMITS[this.activeFilter]).map(event => new EventItem(event, this.isAdmin));
    const listing = this.opening.inner();
    // The list lays itself out before it is attached, so it already has its full height when it
    // replaces the old one and the scroller can keep its place.
    const list = new EventList(listing, scroller, items);
    this.showInList(list.el);
    // These two are assigned after `showInList`, which ends the current `listing` and clears
    // `list`. Assigned earlier, the new list would be ended right away.
    this.listing = listing;
    this.list = list;
    // With no events at all the general text is shown. Five events of which none is the user's own
    // give the text for `hosting`.
    const reason = events.length ? this.activeFilter : 'all';
    this.part('schedule-empty').querySelector('.load-notice__text')!.textContent = NO_EVENTS[reason];
    setShown(this.part('schedule-empty'), items.length === 0);

    const { eventId, isFtue } = this.wish;
    // Cleared before it is acted on, so later builds neither scroll again nor repeat the notice.
    this.wish = {};
    if (!eventId) return;
    const item = list.find(Number(eventId));
    if (!item) return showNotice(NO_LONGER_SCHEDULED);
    list.reveal(item);
    if (isFtue) void processFromSuggestedContentScreen(item);
  }

  /**
   * Ends the old list before its elements are replaced, which stops its scroll listener and its
   * ticking. Called without content it leaves the list empty.
   */
  private showInList(...content: HTMLElement[]) {
    this.listing.end();
    this.list = undefined;
    this.part('schedule-list').replaceChildren(...content);
    setShown(this.part('schedule-empty'), false);
  }

  private onCreateClick() {
    // A user without an account sets one up first; a registered one without an `authorId` gets the
    // writers' dialog from `createStream`.
    if (app.user.isUserRegistered()) this.createStream();
    else void showAccountSetUp({ analyticsData: { trigger: 'scheduled_streams_create' } });
  }

  private onRowClick(target: Element) {
    const button = target.closest<HTMLElement>('[data-action]');
    // A tap outside any row gives `Number(undefined)`, which is NaN and matches no event.
    const item = this.list?.find(Number(target.closest<HTMLElement>('.event-item')?.dataset.eventId));
    if (!button || !item) return;
    const event = item.eventData;
    if (button.dataset.action === 'live') return void whileLocked(button, () => this.goLive.onTap(item));
    const actions: Record<string, () => unknown> = {
      host: () => app.viewPlayerProfile(event.playerId),
      follow: () => subscribeToCreator(item),
      // A share tells of its failure itself.
      share: () =>
        app.socialSharing.shareScheduledEvent(toSharedEvent(event), SCREEN_TYPE.Schedule).catch(() => {}),
      edit: () => this.edit(item),
      attend: async () => {
        const isAttending = !event.isAttending;
        if (!(await updateAttendanceStatus(item, isAttending))) return;
        // The list may have been rebuilt during the request, so the row is looked up again by its
        // id.
        const shown = this.list?.find(event.eventId);
        // Same row and no request since it was drawn: with `asked` at 1000 and `drawn` at 1400
        // nothing is left to do. With `asked` at 2000, an answer from before the change may still
        // arrive.
        if (shown === item && this.asked <= this.drawn) return;
        // Rows that have come meanwhile, or are on their way, may not know of it.
        if (shown) {
          markAttendance(shown.eventData, isAttending);
          shown.draw();
        }
        // The new build makes a running one stale. The rows stay if it fails.
        this.refresh(true);
      },
    };
    void whileLocked(button, async () => actions[button.dataset.action!]?.());
  }

  private async edit(item: EventItem) {
    const { opening } = this;
    const { id, avatarURL = '', email, authorId, name } = app.user.userData;
    // The user counts as the host, unless an administrator edits the event of someone else.
    let host: Omit<EventHost, 'isValid'> | undefined = {
      playerId: id,
      avatarUrl: avatarURL,
      email: String(email ?? ''),
      creatorId: authorId,
      username: name,
    };
    if (this.isAdmin && !isOwnEvent(item.eventData)) {
      const answer = await app.Managers.serverGateway
        .validateAdminKey(item.eventData.playerId)
        .catch(error => log.warn('[Schedule] The admin key could not be checked.', error));
      // No answer means that the check itself failed, which is not the same as a refusal.
      if (!answer) return showNotice(GENERIC_FAILURE);
      this.isAdmin = answer.isAdmin;
      host = answer.eventHostData;
    }
    if (!host || !(this.isAdmin || isOwnEvent(item.eventData)))
      return showNotice('You do not have permission to edit this event.');
    // The editor shows the titles of story and episode, which only the book has. `load` resolves
    // even after a failure, and the titles are then empty.
    await item.load();
    // The screen may have been closed during the wait, and the editor must not open over another
    // one.
    if (opening.isEnded) return;
    const { storyTitle, episodeTitle } = item;
    CreateScheduledEvent.sharedInstance.open({
      ...toEventForm(item.eventData),
      storyTitle,
      episodeTitle,
      isAdmin: this.isAdmin,
      eventHostData: { ...host, isValid: true },
    });
  }
}
