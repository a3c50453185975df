/*
 * Shows one event in full from the record that its row owns. `build` writes the markup, ties the
 * new buttons to their actions and starts a ticker that draws the changing parts; a past event
 * gets a list of winners instead, without buttons or ticker. The row calls `updateEventData` after
 * each change of its own, which draws again or rebuilds. Attending and sharing are handed back to
 * the row through the options, while entering the room happens here.
 */
import { app } from '../../app/registry';
import { El, updateText } from '../../core/elements';
import { html, sanitize, setMarkup } from '../../core/markup';
import { everySecond } from '../../core/timing/ticker';
import { portrait } from '../../core/ui/framed-picture';
import type { FlyoutContent } from '../../core/ui/menus/flyout';
import { partsOf } from '../../core/ui/parts';
import { whileLocked } from '../../core/ui/while-locked';
import { formatLongStart, hasPassed, startsIn } from '../event-times';
import type { ListedEvent } from '../listed-event';
import {
  drawButton,
  isTooEarly,
  picture,
  togglesAttendance,
  type Winners,
  winnersList,
  winnersOf,
} from './event-parts';
import { eventsConfig, typeConfig } from './events-config';

export interface CompetitiveFlyoutOptions {
  /** The row's own record. */
  eventData: ListedEvent;
  /**
   * Rules as markup, looked up by the event's `rulesName`.
   */
  rulesTypes: Record<string, string>;
  /**
   * The map that all rows of the tab share. A row may add winners to it after the flyout was
   * opened, so it is read when the winners are drawn.
   */
  winnersPlayerData: Winners;
  attendEventCallback(): Promise<unknown>;
  shareCallback(): Promise<unknown>;
}

/**
 * Used for live events too, in fact for every status but 2. A reward without a title is named by
 * amount and type, so 50 and "coins" would give "50 coins". Rules are markup and pass through
 * `sanitize` before they go into the page.
 */
const upcoming = ({ rewardData: reward }: ListedEvent, rules: string | undefined) => html`
  <p class="competitive-countdown" role="timer"></p>
  ${
    reward &&
    html`
    <section class="competitive-flyout-reward">
      <div><h3>REWARD</h3><b dir="auto">${reward.title || `${reward.amount} ${reward.type}`}</b><p dir="auto">${reward.fullDescription}</p></div>
      ${picture(reward.icon)}
    </section>`
  }
  ${rules && html`<h3>Rules</h3><div class="competitive-flyout-rules">${sanitize('pictures', rules)}</div>`}`;

/**
 * The countdown and both buttons exist only while the event isn't past. Code that looks for them
 * must run after such a build.
 */
function template({ eventData: event, rulesTypes }: CompetitiveFlyoutOptions) {
  const { label, icon } = typeConfig(event.storyType);
  const { pastEventText, pastEventWinnersHeading } = eventsConfig('flyout');
  const isPast = event.status === 2;
  return html`
    <div class="competitive-flyout-content">
      <p class="competitive-flyout-type event-type-${event.storyType}">${picture(icon)}${label}</p>
      <h2 dir="auto">${event.eventTitle}</h2>
      <time datetime="${event.startTime}">${formatLongStart(event.startTime)}</time>
      <button type="button" class="competitive-host">${portrait(event.avatarUrl)}<span>Hosted by <b dir="auto">${event.hostUsername}</b></span></button>
      <p dir="auto">${event.description}</p>
      ${isPast ? html`<p><b>${pastEventText}</b></p><h3>${pastEventWinnersHeading}</h3>` : upcoming(event, rulesTypes[event.rulesName ?? ''])}
    </div>
    ${
      !isPast &&
      html`
      <footer>
        <button type="button" class="competitive-action"></button>
        <button type="button" class="button button--secondary competitive-flyout-invite" data-needs="links">${eventsConfig('buttons').invite.text}</button>
      </footer>`
    }`;
}

/** One competition in full, with the button to attend, join or start it. */
export class CompetitiveFlyout implements FlyoutContent<CompetitiveFlyoutOptions> {
  readonly el = El('div', 'competitive-flyout');
  closeFlyout?: () => void;
  /**
   * Has to stand below `el`, which it reads while the fields are set up.
   */
  private readonly part = partsOf(this.el);
  /**
   * Set by `build`, which must come before any update or drawing.
   */
  private options!: CompetitiveFlyoutOptions;
  private stopTicker = () => {};

  /**
   * May run again on the same element, as it does when the event ends while the flyout is open.
   * The buttons are new each time, so their handlers are set each time.
   */
  build(options: CompetitiveFlyoutOptions) {
    const { part } = this;
    const { eventData: event } = options;
    this.options = options;
    // The old ticker draws into parts that the new markup may lack, so it ends first.
    this.stopTicker();
    setMarkup(this.el, template(options));
    this.el.classList.toggle('no-buttons', event.status === 2);
    part('competitive-host').onclick = () => app.viewPlayerProfile(event.playerId);
    // Leaves before the buttons are looked up, because a past event has none.
    if (event.status === 2) return this.showWinners();
    const [action, invite] = [part('competitive-action'), part('competitive-flyout-invite')];
    action.onclick = () => whileLocked(action, () => this.onActionClick());
    invite.onclick = () =>
      whileLocked(invite, () => options.shareCallback().then(() => this.log('button_invite')));
    this.stopTicker = everySecond(() => this.draw());
  }

  /** Another row's event is ignored. */
  updateEventData(event: ListedEvent) {
    if (event !== this.options.eventData) return;
    // A past event has different markup, so drawing alone wouldn't do; `build` also stops the
    // ticker.
    if (event.status === 2) this.build(this.options);
    else this.draw();
  }

  destroy() {
    this.stopTicker();
  }

  /**
   * The status goes before the clock. With a start at 18:00, status 0 counts down at 17:59 and
   * waits for the host at 18:01, while status 1 reads as started at either time.
   */
  private draw() {
    const { eventData: event } = this.options;
    const { challengeStartedText, waitingForHostText } = eventsConfig('flyout');
    updateText(this.el.querySelector('time')!, formatLongStart(event.startTime));
    const line = this.part('competitive-countdown');
    const isLive = event.status === 1;
    const isWaiting = !isLive && hasPassed(event.startTime);
    line.classList.toggle('started', isLive);
    line.classList.toggle('waiting', isWaiting);
    if (isLive) updateText(line, challengeStartedText);
    else updateText(line, isWaiting ? waitingForHostText : startsIn(event.startTime));
    drawButton(this.part('competitive-action'), event, 'flyout');
  }

  /**
   * Appends to the content that `build` has just written; a second call without a rebuild would
   * add a second list.
   */
  private showWinners() {
    const { eventData, winnersPlayerData } = this.options;
    const winners = winnersOf(
      eventData,
      winnersPlayerData,
      'winnersPlayerData error - no player data for player id',
    );
    this.part('competitive-flyout-content').append(
      winners.length > 0 ? winnersList(winners) : El('p', {}, eventsConfig('flyout').pastWinnersEmptyText),
    );
  }

  private async onActionClick() {
    const { eventData: event, attendEventCallback } = this.options;
    // The button of a host who is too early only looks disabled and still takes clicks, so the
    // rule is tested again here.
    if (isTooEarly(event)) return;
    // What gets past this branch is a live event, or the host's own once `timeBefore` has passed:
    // both enter the room.
    if (togglesAttendance(event)) {
      await attendEventCallback();
      return this.log('button_signup');
    }
    const { multiplayerId, episodeId } = event;
    const { status } = await app.enterRoom('competition', { multiplayerId, episodeId });
    // With any other status the flyout stays open, so the user can try again.
    if (status === 'entered') this.closeFlyout?.();
    this.log('button_join_live');
  }

  private log(item: string) {
    app.Managers.analytics.logEvent('events_flyout_select', {
      event_id: this.options.eventData.eventId,
      item,
    });
  }
}
