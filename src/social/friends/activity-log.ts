/*
 * Turns an activity into a sentence for friends to read, and records the player's own activities
 * on the server. The sentence is a verb chosen by the action, an object chosen by the category and
 * the time since; if the verb or the object is missing, the whole text is empty. Recording logs
 * such a sentence and then posts the raw fields.
 */
import type { ActivityDetails, ActivityRecord } from '../../../contracts/game-server/friends';
import { app } from '../../app/registry';
import { log } from '../../core/log';
import { timeAgo } from '../../core/text/time-ago';

const VERBS: Record<string, string | undefined> = {
  comment: 'Commented on',
  create: 'Created',
  finish: 'Finished',
  share: 'Shared',
  start: 'Started',
  stream_start: 'Joined stream',
  stream_finish: 'Joined stream',
  update: 'Changed',
};

const timeSince = (date: string | number = Date.now()) => timeAgo(date, 'just now');

function objectOf(category: string, { book, chapter, hostName }: ActivityDetails) {
  if (category === 'avatar') return 'their avatar';
  if (category === 'meme') return 'a meme';
  // Story and multiplayer need both a book and a chapter; chapter 0 counts as given.
  if (!book || chapter === undefined) return undefined;
  if (category === 'story') return `episode ${chapter} of ${book}`;
  if (category !== 'multiplayer') return undefined;
  return `${hostName ? `by ${hostName} playing` : 'of'} ep ${chapter} of ${book}`;
}

/** An activity in words: one text, or the sentence and its time apart. Empty for one that has no words. */
function predicateFromActivity(activity: ActivityRecord, multiline?: false): string;
function predicateFromActivity(activity: ActivityRecord, multiline: true): [sentence: string, time: string];
function predicateFromActivity(activity: ActivityRecord, multiline = false) {
  const { category = '', action = '', date } = activity;
  const details = activity.detail ?? activity.data ?? {};
  const verb = action === 'comment' && details.reply ? 'Replied to a comment on' : VERBS[action];
  const object = objectOf(category, details);
  // The type test also stops an action such as "toString", for which the plain object yields an
  // inherited function rather than undefined.
  if (typeof verb !== 'string' || !object) return multiline ? ['', ''] : '';
  const texts = [`${verb} ${object}`, timeSince(date)];
  return multiline ? texts : texts.join(', ');
}

export const ActivityLog = {
  predicateFromActivity,

  /** Records what the player did, for their friends to see. A failure is only logged. */
  async add(category: string, action: string, activityData: ActivityDetails = {}): Promise<void> {
    // Without a date the time counts from now. An activity that has no words is still posted.
    log.info('[ACTIVITY]', predicateFromActivity({ category, action, data: activityData }));
    await app.Managers.serverGateway
      .post('/addUserActivity', { category, action, activityData })
      .catch(error => log.warn('[ACTIVITY] The activity was not recorded.', error));
  },
};
