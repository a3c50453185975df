/*
 * Carries out attending and following from a schedule row, each as a request first, with its
 * visible and logged effects only after it succeeds. The notification prompts are started without
 * being awaited, so callers don't wait for the reader's answer. The path for a suggested stream
 * reuses both actions with showPopup off and then opens a prompt of its own.
 */
import { app } from '../../app/registry';
import { log } from '../../core/log';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { attendanceFailure, markAttendance, sendAttendance } from '../listed-event';
import type { EventItem } from './event-item';

/** Changes the row once the server has agreed. Resolves with whether it has. */
export async function updateAttendanceStatus(item: EventItem, isAttending: boolean, showPopup = true) {
  const { eventId, creatorId } = item.eventData;
  try {
    // Sent before anything is changed locally, so a failure leaves the row's data and drawing as
    // they were. The failure notice appears even when showPopup is false, which silences only the
    // success text.
    await sendAttendance(eventId, isAttending);
  } catch (error) {
    log.warn('[Schedule] The attendance was not changed.', error);
    showNotice(attendanceFailure(error));
    return false;
  }
  markAttendance(item.eventData, isAttending);
  item.draw();
  if (showPopup)
    showNotice(
      isAttending
        ? 'Success! You will be notified when this event starts'
        : 'You will no longer be notified about this event',
    );
  const name = `scheduled_event_attendee_${isAttending ? 'added' : 'removed'}`;
  app.Managers.analytics.logEvent(name, { creator_id: creatorId, event_id: eventId });
  if (isAttending)
    void app.notificationPrompt.tryOpen('schedule_attending', {
      location: 'schedule_attending',
      ftue: false,
      eventId,
    });
  return true;
}

export async function subscribeToCreator({ eventData: { creatorId, eventId } }: EventItem, showPopup = true) {
  // A falsy answer ends here, so neither the prompt nor the 'creator_followed' event comes after
  // it.
  if (!(await app.follows.subscribeToCreator(creatorId))) return;
  const source = { location: 'schedule_follow', ftue: false, creatorId };
  void (showPopup
    ? app.notificationPrompt.afterFollow(source)
    : app.notificationPrompt.tryOpen('follow_creator', source));
  const followed = { creator_id: creatorId, followed_from: 'schedule', event_id: eventId };
  app.Managers.analytics.logEvent('creator_followed', followed);
}

/** A new reader who has picked a suggested stream follows its host and attends it. */
export async function processFromSuggestedContentScreen(item: EventItem) {
  const { eventId } = item.eventData;
  const event = await app.Managers.serverGateway
    .getScheduledEvent(eventId)
    .catch(error => log.warn('[Schedule] The suggested event could not be read.', error));
  if (!event) return;
  void subscribeToCreator(item, false);
  // A link may have signed the reader up already.
  if (!item.eventData.isAttending) void updateAttendanceStatus(item, true, false);
  // Neither request above is awaited, so this prompt is asked for while they may still be running.
  void app.notificationPrompt.tryOpen('force', { location: 'schedule_attending', ftue: true, eventId });
}
