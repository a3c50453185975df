/*
 * Checks the sentence for several kinds of activity, and the empty text where the verb, the object
 * or the category gives no words.
 */
import { expect, test } from 'vitest';
import { ActivityLog } from './activity-log';

const story = { book: 'Tide', chapter: 4 };

test.each([
  ['story', 'finish', story, 'Finished episode 4 of Tide, 3 hours ago'],
  ['story', 'comment', { ...story, reply: true }, 'Replied to a comment on episode 4 of Tide, 3 hours ago'],
  ['multiplayer', 'stream_start', story, 'Joined stream of ep 4 of Tide, 3 hours ago'],
  [
    'multiplayer',
    'stream_finish',
    { ...story, hostName: 'Kit' },
    'Joined stream by Kit playing ep 4 of Tide, 3 hours ago',
  ],
  ['avatar', 'update', {}, 'Changed their avatar, 3 hours ago'],
  ['story', 'finish', {}, ''],
  ['meme', 'dance', {}, ''],
  ['', 'create', {}, ''],
])('%s %s in words', (category, action, data, sentence) => {
  // Half an hour past the third hour, so the moments between this line and the check can't change
  // the "3 hours ago".
  const date = Date.now() - 3.5 * 3_600_000;
  expect(ActivityLog.predicateFromActivity({ category, action, data, date })).toBe(sentence);
});
