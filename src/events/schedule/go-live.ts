import { SCHEDULED_EVENT_TIME_BEFORE, type ScheduledEvent } from '../../../contracts/game-server/events';
import { app } from '../../app/registry';
import { NETWORK_FAILURE } from '../../config/texts';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { formatStart, hasPassed } from '../event-times';
import type { EventItem } from './event-item';

const COOLDOWN_MS = 1500;
const EARLY_NOTICE_MS = 5000;

function trace(name: string, data: object) {
  const always = { timeNow: Date.now(), isJoiningMultiplayer: Boolean(app.isJoiningMultiplayer) };
  const creator = { creator_id: app.user.userData.authorId };
  app.Managers.analytics.logEvent(`scheduled_event_${name}`, creator, { ...always, ...data });
}

function refuseEarly({ eventId, startTime }: ScheduledEvent) {
  trace('early', { eventId });
  const notice = `Your event starts at ${formatStart(startTime)}. You can start your event ${SCHEDULED_EVENT_TIME_BEFORE} minutes before the scheduled time.`;
  showNotice(notice, EARLY_NOTICE_MS);
}

/** What a tap on a row's "GO LIVE" or "JOIN NOW" does. One attempt runs at a time. */
export class GoLive {
  isStreamStarting = false;
  private lastClickTime = Date.now();

  constructor(private readonly rebuildList: () => unknown) {}

  async onTap(item: EventItem) {
    const { eventId, timeAfter } = item.eventData;
    trace('clicked', { eventId });
    // Too late looks the same on the row, and the server says what has become of the event.
    if (item.isEarly && !hasPassed(timeAfter)) return refuseEarly(item.eventData);
    if (this.isStreamStarting) return trace('click_starting', { eventId });
    if (!this.isClickPossible()) return;
    this.lastClickTime = Date.now();
    this.isStreamStarting = true;
    try {
      await this.startLiveSession(item);
    } catch (error) {
      this.traceIssue((error as Error | undefined)?.message || 'unknown');
      showNotice(NETWORK_FAILURE);
    }
    this.isStreamStarting = false;
  }

  private async startLiveSession({ eventData, multiplayerId: shownRoom }: EventItem) {
    const { eventId, episodeId, storyId } = eventData;
    const isWanted = () => app.getInstance().screenClassName === 'eventSchedule';
    trace('info', { eventId, multiplayerId: shownRoom, episodeId, storyId });
    const event = await app.Managers.serverGateway.getScheduledEvent(eventId);
    trace('data', event ?? {});
    // The reader has gone elsewhere meanwhile.
    if (!isWanted()) return;
    // A running session may last longer than its event's window.
    if (!event || event.status === 2 || (event.status === 0 && Date.now() >= Date.parse(event.timeAfter))) {
      this.rebuildList();
      return showNotice('This event no longer exists');
    }
    // Moved meanwhile: a room that opens now would not be the event's.
    if (!shownRoom && event.status === 0 && !hasPassed(event.timeBefore)) {
      this.rebuildList();
      return refuseEarly(event);
    }
    // The host may have closed the room that the row names, and opened another.
    const multiplayerId = shownRoom && (event.multiplayerId || shownRoom);
    trace(multiplayerId ? 'join_attempt' : 'start_attempt', {
      episode_id: episodeId,
      story_id: storyId,
      multiplayer_room_id: multiplayerId,
      event_id: eventId,
    });
    const { status } = await app.enterRoom('schedule', { multiplayerId, episodeId, isWanted });
    // The row may still name a room that has closed.
    if (status === 'error' && event.multiplayerId !== multiplayerId) this.rebuildList();
  }

  private isClickPossible() {
    const passed = Date.now() - this.lastClickTime;
    if (passed < 0) {
      this.traceIssue('lastClickTime too large');
      this.lastClickTime = Date.now();
    }
    return passed > COOLDOWN_MS;
  }

  private traceIssue(issue: string) {
    trace('click_issue', { issue, lastClickTime: this.lastClickTime });
  }
}
