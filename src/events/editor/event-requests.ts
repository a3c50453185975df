/*
 * Sends the editor's form to the server gateway and reports changes to the analytics. Which of
 * four gateway calls saves an event depends on two things: whether the form has an id and whether
 * the administrator mode is on. Saving and logging are separate, so a caller does both.
 */
import type { EventFields } from '../../../contracts/game-server/events';
import { app } from '../../app/registry';
import { toServerTime } from '../event-times';
import type { EventForm } from './event-form';

/** Sends a complete form. */
export function saveEvent(form: EventForm, isAdminMode: boolean) {
  const { serverGateway: server } = app.Managers;
  const { id, bookId, episodeId, startTime, title: eventTitle, storyType } = form;
  const fields = { storyId: bookId, episodeId, startTime, eventTitle, storyType } as EventFields;
  if (!isAdminMode) return id ? server.updateScheduledEvent(id, fields) : server.addScheduledEvent(fields);
  // The administrator's calls carry these fields as well, so a form without them sends the
  // defaults.
  const { pinned = 0, hidden = 0, description = '', rewardData = null, eventHostData } = form;
  const all = {
    ...fields,
    pinned,
    hostPlayerId: eventHostData?.playerId ?? '',
    hidden,
    description,
    rewardData,
  };
  return id ? server.updateScheduledEventAsAdmin(id, all) : server.addScheduledEventAsAdmin(all);
}

export function logChange(change: 'created' | 'edited' | 'deleted', form: EventForm, isAdminMode: boolean) {
  const { startTime = '', eventHostData } = form;
  // A deletion names the event's host even outside the administrator mode. Where no creator id is
  // known, the user's own `authorId` is logged.
  const host = isAdminMode || change === 'deleted' ? eventHostData?.creatorId : undefined;
  // A start that ends in "Z" is rewritten, so "2027-03-05T16:05:00.000Z" is logged as "2027-03-05
  // 16:05:00"; other starts go out as they are.
  app.Managers.analytics.logEvent(`scheduled_event_${change}`, {
    creator_id: host ?? app.user.userData.authorId,
    event_id: form.id,
    event_name: form.title,
    event_date: /z$/i.test(startTime) ? toServerTime(startTime) : startTime,
    story_id: form.bookId,
    episode_id: form.episodeId,
    admin_mode: isAdminMode,
  });
}
