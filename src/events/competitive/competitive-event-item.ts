/*
 * Draws one event as a row and keeps the row, its countdown and an open flyout in step with a
 * single record, `eventData`. That record is changed in place, by a tap or by a fresh answer of
 * the server, and then drawn again; replacing it with a copy would cut the flyout off, since it
 * recognises its event by identity. Taps on the row either share, change attendance or open the
 * flyout, whose callbacks lead back into the same methods. The countdown moves from the start time
 * to the end of the wait for the host, and asks the server at each of these moments.
 */
import { app } from '../../app/registry';
import { SCREEN_TYPE } from '../../config/enumerations';
import { updateText } from '../../core/elements';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import type { Scope } from '../../core/scope';
import { formatForTenThousand } from '../../core/text/formats';
import { askUntilAnswered, askUntilKnown } from '../../core/timing/ask-until-answered';
import { everySecond } from '../../core/timing/ticker';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { portrait, smallCover } from '../../core/ui/framed-picture';
import { flyoutInstance } from '../../core/ui/menus/flyout';
import { partsOf, setShown } from '../../core/ui/parts';
import { whenSeen } from '../../core/ui/when-seen';
import { whileLocked } from '../../core/ui/while-locked';
import { sessionIcon } from '../../multiplayer/widgets/session-icons';
import { formatStart, hasPassed, startsIn } from '../event-times';
import {
  attendanceFailure,
  isOwnEvent,
  type ListedEvent,
  markAttendance,
  sendAttendance,
  showCover,
  toSharedEvent,
} from '../listed-event';
import { CompetitiveFlyout, type CompetitiveFlyoutOptions } from './competitive-flyout';
import { drawButton, picture, togglesAttendance } from './event-parts';
import { eventsConfig, typeConfig } from './events-config';

/**
 * The countdown, the attendance and the action button are left empty here, because their content
 * changes later: `draw` and `buildCountdownSection` find them by class name and fill them. A past
 * event has no share button.
 */
const template = (event: ListedEvent, { label, icon } = typeConfig(event.storyType)) => html`
  <article class="competitive-event event-type-${event.storyType} ${event.status === 2 && 'is-past'}" data-event-id="${event.eventId}">
    <header>
      ${picture(icon)}<b class="competitive-event-type">${label}</b>${event.storyType === 'competitive' && html`<small>beta</small>`}
      <time datetime="${event.startTime}">${formatStart(event.startTime)}</time>
    </header>
    <div class="competitive-event-cover">${smallCover()}</div>
    <div class="competitive-event-text">
      <h3 dir="auto"><button type="button">${event.eventTitle}</button></h3>
      <p class="competitive-host">${portrait(event.avatarUrl)}<span>Hosted by <b dir="auto">${event.hostUsername}</b></span></p>
      ${event.rewardData && html`<p class="competitive-event-prize">Reward: <b dir="auto">${event.rewardData.shortDescription}</b>${picture(event.rewardData.icon)}</p>`}
      <p class="competitive-countdown removed"></p>
    </div>
    <footer>
      <span class="competitive-event-attendance"></span>
      ${event.status !== 2 && html`<button type="button" class="icon-button competitive-event-share" data-needs="links" aria-label="Share">${sessionIcon('share')}</button>`}
      <button type="button" class="competitive-action"></button>
    </footer>
  </article>`;

/** One competition in the Events tab. Its flyout shares its record. */
export class CompetitiveEventItem {
  readonly el: HTMLElement;
  private readonly part: ReturnType<typeof partsOf>;
  /**
   * Does nothing until a ticker runs, so that it can be called without a check.
   */
  private stopCountdown = () => {};

  constructor(
    private readonly scope: Scope,
    readonly eventData: ListedEvent,
    private readonly tab: Pick<CompetitiveFlyoutOptions, 'rulesTypes' | 'winnersPlayerData'>,
  ) {
    this.el = createElement(template(eventData));
    this.part = partsOf(this.el);
    // `closest` finds the button even when the tap hit a picture inside it. Whatever neither
    // shares nor toggles attendance opens the flyout: the title, the bare row, and the action
    // button of a live, past or own event. A tap on Join in the row, with status 1, therefore
    // leads to the flyout and not straight into the room.
    this.el.onclick = ({ target }) => {
      const button = (target as Element).closest('button');
      if (button?.matches('.competitive-event-share')) void whileLocked(button, () => this.onShareClick());
      else if (button?.matches('.competitive-action') && togglesAttendance(eventData))
        void this.onButtonClick();
      else this.onItemClick();
    };
    this.draw();
    // The cover and the first countdown wait for this callback. A cover that fails to load is
    // passed over, and the row stays usable.
    whenSeen(scope, this.el, () => {
      showCover(this.part('competitive-event-cover'), eventData).catch(() => undefined);
      this.buildCountdownSection();
    });
  }

  async updateForStreamStart() {
    const { eventData: event } = this;
    // Kept from before the request. If it differs once the answer is here, the user has tapped
    // meanwhile, and the record's own attendee count is kept over the one in the answer.
    const { isAttending } = event;
    const { serverGateway } = app.Managers;
    const warn = (error: unknown) => log.warn('[Events] The event could not be read again.', error);
    const ask = () => serverGateway.getCompetitiveEvent(event.eventId);
    // A phone that has just woken up may have no network yet.
    const fresh = await askUntilAnswered(this.scope, ask).catch(warn);
    if (fresh?.status === 2 && fresh.winningPlayers) {
      // The list came without the names of those who have won since.
      const list = await askUntilKnown(this.scope, () => serverGateway.getCompetitiveEvents());
      // The map is shared by the rows of the tab and the flyout, so it is added to and not
      // replaced. This comes before `draw`, which may make the flyout list the winners from it.
      for (const winner of list.allWinners) this.tab.winnersPlayerData.set(winner.originalPlayerId, winner);
    }
    // Without an answer the row stays as it was. The scope is tested after the waiting, as the tab
    // may have been cleared in that time.
    if (!fresh || this.scope.isEnded) return;
    // The answer may be older than a tap that came meanwhile.
    Object.assign(event, fresh, isAttending !== event.isAttending && { attendees: event.attendees });
    this.draw();
    // The answer may have moved the start or changed the status, so the ticker is set up anew.
    this.buildCountdownSection();
  }

  /**
   * Works in two phases while the status is 0. With a start at 18:00 and `timeAfter` at 18:30, the
   * line counts down until 18:00, then says that the host is awaited, and after 18:30 no further
   * ticker starts.
   */
  private buildCountdownSection() {
    const { eventData: event } = this;
    const line = this.part('competitive-countdown');
    const isWaiting = hasPassed(event.startTime);
    // Stopped before the early return below, so that a row has at most one ticker and a started or
    // past event has none.
    this.stopCountdown();
    // The host's own row shows no line once the start has passed: nobody has to tell them to wait
    // for themselves.
    setShown(line, event.status === 0 && !(isWaiting && isOwnEvent(event)));
    line.classList.toggle('waiting', isWaiting);
    if (isWaiting) updateText(line, eventsConfig('eventsScreen').text.waitingForHost);
    // An event whose host doesn't come is over in the end.
    const change = isWaiting ? event.timeAfter : event.startTime;
    if (hasPassed(change) || event.status !== 0) return;
    // The button is drawn on each tick because a host's own button depends on the clock as well as
    // on the record. When `change` has passed, the rebuild stops this ticker before the server is
    // asked, so the question is put once for each phase.
    const tick = () => {
      drawButton(this.part('competitive-action'), event, 'row');
      // While waiting, the text is fixed and was set above, so only the countdown is written here.
      if (!hasPassed(change)) return isWaiting || updateText(line, startsIn(event.startTime));
      this.buildCountdownSection();
      void this.updateForStreamStart();
    };
    this.stopCountdown = this.scope.add(everySecond(tick));
  }

  private draw() {
    const { eventData: event } = this;
    const attendance = `${formatForTenThousand(event.attendees)} ${event.status === 2 ? 'attended' : 'attending'}`;
    updateText(this.part('competitive-event-attendance'), attendance);
    updateText(this.el.querySelector('time')!, formatStart(event.startTime));
    drawButton(this.part('competitive-action'), event, 'row');
    // The open flyout may belong to another row; it compares the record and ignores a foreign one.
    const panel = flyoutInstance().component;
    if (panel instanceof CompetitiveFlyout) panel.updateEventData(event);
  }

  /** Row and flyout change at once, and back when the server refuses. */
  private onButtonClick() {
    const { eventData: event } = this;
    // The lock is on the row's button even when the tap came from the flyout, since both run
    // through this method.
    return whileLocked(this.part('competitive-action'), async () => {
      // The new value is fixed before the record changes, so the way back is its opposite: from
      // false to true, and to false again on a refusal.
      const isAttending = !event.isAttending;
      markAttendance(event, isAttending);
      this.draw();
      try {
        await sendAttendance(event.eventId, isAttending);
        this.logSelection();
      } catch (error) {
        log.warn('[Events] The attendance was not changed.', error);
        markAttendance(event, !isAttending);
        this.draw();
        showNotice(attendanceFailure(error));
      }
    });
  }

  private async onShareClick() {
    this.logSelection();
    // A share tells of its failure itself.
    await app.socialSharing
      .shareCompetitiveEvent(toSharedEvent(this.eventData), SCREEN_TYPE.Rewards)
      .catch(() => {});
  }

  private onItemClick() {
    flyoutInstance().displayFlyout(CompetitiveFlyout, {
      ...this.tab,
      eventData: this.eventData,
      // The flyout gets the record itself and these callbacks, so a change made there also draws
      // the row.
      attendEventCallback: () => this.onButtonClick(),
      shareCallback: () => this.onShareClick(),
    });
    // The host may have closed the room that the list was loaded with, and opened another.
    if (this.eventData.status !== 2) void this.updateForStreamStart();
    this.logSelection();
  }

  private logSelection() {
    const { eventId, multiplayerId } = this.eventData;
    app.Managers.analytics.logEvent('events_select', { name: `event_${eventId}`, stream_id: multiplayerId });
  }
}
