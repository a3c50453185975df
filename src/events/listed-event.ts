/*
 * Gives rows what they need beyond the server's event: whose it is, whether the user attends, and
 * the cover of its book. A change of attendance takes two steps: `sendAttendance` tells the
 * server, and `markAttendance` brings the local event into line. Neither calls the other, so a
 * caller joins them.
 */
import type { ScheduledEvent } from '../../contracts/game-server/events';
import { app } from '../app/registry';
import { thumbnailAddress } from '../catalog/books/cover-address';
import { GENERIC_FAILURE } from '../config/texts';
import { sameId } from '../core/data/same-id';
import { setPicture } from '../core/ui/framed-picture';
import { isRefusal } from '../net/server-error';
import { NO_LONGER_SCHEDULED } from './reveal-event';

export interface ListedEvent extends ScheduledEvent {
  isAttending: boolean;
}

export const isOwnEvent = ({ creatorId }: ScheduledEvent) => sameId(creatorId, app.user.userData.authorId);

export async function fetchAttending(): Promise<number[]> {
  // No answer counts as attending nothing, but a failed request still rejects.
  return (await app.Managers.serverGateway.getAttendingScheduledEvents())?.eventsAttending ?? [];
}

export function sendAttendance(eventId: number, isAttending: boolean) {
  const { serverGateway } = app.Managers;
  return serverGateway[isAttending ? 'addScheduledEventAttendee' : 'removeScheduledEventAttendee'](eventId);
}

/** Trying again helps only while there is an event to attend. */
export const attendanceFailure = (error: unknown) =>
  isRefusal(error) && [404, 409].includes(error.status) ? NO_LONGER_SCHEDULED : GENERIC_FAILURE;

export function markAttendance(event: ListedEvent, isAttending: boolean) {
  // The count moves only together with the flag, so marking the same state twice doesn't count the
  // user twice.
  if (event.isAttending === isAttending) return;
  event.isAttending = isAttending;
  // A count that is already 0 stays there when the user leaves.
  event.attendees = Math.max(0, event.attendees + (isAttending ? 1 : -1));
}

export const toSharedEvent = ({ eventId, creatorId, hostUsername, eventTitle, storyId }: ScheduledEvent) => ({
  eventId,
  hostCreatorId: creatorId,
  hostUsername,
  eventName: eventTitle,
  storyId,
});

/** Puts the cover of the event's book into a frame. Null for a book that is gone; throws when it can't be had now. */
export async function showCover(frame: Element, { storyId }: ScheduledEvent) {
  const book = await app.storyManager.findStory(storyId);
  // For a book that is gone the frame keeps what it has.
  if (book) setPicture(frame, thumbnailAddress(book));
  return book;
}
