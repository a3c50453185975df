/*
 * Draws one row of the schedule and keeps it in step with its event. The element is built once
 * from the template; after that `draw` changes only what can vary, such as attendance, follow
 * state and the live button. The book's cover and titles come later through `load`. Whoever
 * changes `eventData` must call `draw`, while the passing of time needs only `followClock`.
 */
import { app } from '../../app/registry';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import { portrait, smallCover } from '../../core/ui/framed-picture';
import { icon } from '../../core/ui/icons';
import { partsOf, setShown } from '../../core/ui/parts';
import { sessionIcon } from '../../multiplayer/widgets/session-icons';
import { formatStart, isInWindow } from '../event-times';
import { isOwnEvent, type ListedEvent, showCover } from '../listed-event';
import './event-item.css';

const template = ({
  eventId,
  eventTitle,
  startTime,
  hostUsername,
  avatarUrl,
  pinned,
  storyType,
}: ListedEvent) => html`
  <article class="event-item event-item--${storyType} ${pinned === 1 && 'is-pinned'}" data-event-id="${eventId}">
    ${pinned === 1 && html`<p class="event-item-featured">${sessionIcon('star')}FEATURED</p>`}
    <div class="event-item-cover">${smallCover()}</div>
    <div class="event-item-top">
      ${storyType === 'competitive' && sessionIcon('trophy')}
      <time datetime="${startTime}">${formatStart(startTime)}</time>
      <button type="button" class="event-item-edit" data-action="edit">EDIT</button>
      <button type="button" class="icon-button" data-action="share" data-needs="links" aria-label="Share">${sessionIcon('share')}</button>
    </div>
    <div class="event-item-text">
      <h3 class="line-clamp-2" dir="auto">${eventTitle}</h3>
      <p class="event-item-story" dir="auto">&nbsp;</p>
      <p class="event-item-episode" dir="auto">&nbsp;</p>
    </div>
    <div class="event-item-host">
      <button type="button" data-action="host">${portrait(avatarUrl)}<span><small>Hosted by:</small><b dir="auto">${hostUsername}</b></span></button>
      <button type="button" class="event-item-follow" data-action="follow">FOLLOW</button>
    </div>
    <span class="event-item-attendees" title="Attending">${sessionIcon('people')}<b class="event-item-count"></b></span>
    <button type="button" class="button button--secondary button--small event-item-remind" data-action="attend">${icon('bell')}<span></span></button>
    <button type="button" class="button button--primary button--small event-item-live" data-action="live"></button>
  </article>`;

/** One event of the schedule. It makes its element when it first comes near the screen. */
export class EventItem {
  /** The session that a tap on the live button joins; 0 starts one. */
  multiplayerId = 0;
  /**
   * Both titles stay empty until the book has been loaded.
   */
  storyTitle = '';
  episodeTitle = '';
  private element: HTMLElement | undefined;
  /**
   * Shared by all callers while a request runs and after it has been answered; a failure clears
   * it.
   */
  private loading: Promise<boolean> | undefined;

  constructor(
    readonly eventData: ListedEvent,
    private readonly isAdmin: boolean,
  ) {
    // The user's own running event keeps 0, so its button says "GO LIVE" and not "JOIN NOW".
    if (!isOwnEvent(eventData) && eventData.status === 1) this.multiplayerId = eventData.multiplayerId;
  }

  get el() {
    if (!this.element) {
      this.element = createElement(template(this.eventData));
      // `draw` does nothing without an element, so the element has to be assigned first.
      this.draw();
    }
    return this.element;
  }

  /** "GO LIVE" outside the event's window, unless its room is open: the host may come back to it. */
  get isEarly() {
    // For an own event with status 0 this is true before `timeBefore` and again from `timeAfter`
    // on.
    return !this.multiplayerId && this.eventData.status !== 1 && !isInWindow(this.eventData);
  }

  /** Asks for the book until there is an answer. False for a book that is gone. */
  load() {
    // A failure also resolves to true, so the row isn't dropped over a lost connection. Clearing
    // `loading` lets the next call ask again.
    this.loading ??= this.showBook().catch(error => {
      log.warn('[Schedule] The book of an event is not known.', error);
      this.loading = undefined;
      return true;
    });
    return this.loading;
  }

  private async showBook() {
    const part = partsOf(this.el);
    const book = await showCover(part('event-item-cover'), this.eventData);
    if (!book) return false;
    this.storyTitle = book.title;
    // An episode that the book no longer has leaves the title empty.
    this.episodeTitle = book.episodes.findLast(({ uuid }) => uuid === this.eventData.episodeId)?.title ?? '';
    part('event-item-story').textContent = this.storyTitle;
    part('event-item-episode').textContent = this.episodeTitle;
    return true;
  }

  draw() {
    // A row that has never come near the screen has nothing to update; its first `el` draws the
    // current data.
    if (!this.element) return;
    const part = partsOf(this.element);
    const { creatorId, isAttending, attendees, status, multiplayerId } = this.eventData;
    const isOwn = isOwnEvent(this.eventData);
    // The live button and the reminder button exclude each other: one's own event, or one with a
    // session to join, has the live button.
    const hasLiveButton = isOwn || this.multiplayerId !== 0;
    setShown(part('event-item-edit'), isOwn || this.isAdmin);
    setShown(part('event-item-follow'), !isOwn && !app.follows.isFollowing(creatorId));

    const remind = part('event-item-remind');
    setShown(remind, !hasLiveButton);
    remind.classList.toggle('is-attending', isAttending);
    remind.lastElementChild!.textContent = isAttending ? 'ATTENDING' : 'Remind Me';

    setShown(part('event-item-live'), hasLiveButton);
    part('event-item-live').textContent = this.multiplayerId ? 'JOIN NOW' : 'GO LIVE';
    this.followClock();

    setShown(part('event-item-attendees'), attendees > 0);
    part('event-item-count').textContent = String(attendees);
    // This reads the event's own session id, since the item's is 0 for a running event of the
    // user. The row is therefore marked as live for its host too.
    this.element.classList.toggle('is-live', status === 1 && multiplayerId > 0);
  }

  /**
   * Called apart from `draw` so that a tick of the clock touches a single class. Without an
   * element it does nothing.
   */
  followClock() {
    this.element?.classList.toggle('is-early', this.isEarly);
  }

  /**
   * Reads the event again once its stream has begun. If that fails, the row stays as it was.
   */
  async updateForStreamStart() {
    const fresh = await app.Managers.serverGateway
      .getScheduledEvent(this.eventData.eventId)
      .catch(error => log.warn('[Schedule] The event could not be read again.', error));
    if (!fresh) return;
    // The fields are copied into the same object, so whoever holds the event sees them, and
    // `isAttending` survives an answer without it.
    Object.assign(this.eventData, fresh);
    this.multiplayerId = fresh.multiplayerId;
    this.draw();
  }
}
