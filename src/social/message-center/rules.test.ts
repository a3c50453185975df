/*
 * Pins down the pure rules behind the activity list and the inbox: the wording of an item, its
 * button, the split of a mention, the call that dismisses it, and the order of mails. The items
 * carry only the fields that their rule reads, hence the casts to never.
 */
import { expect, test } from 'vitest';
import type { SystemMail } from '../../../contracts/game-server/rewards';
import { buttonLabelOf, dismissalOf, phraseOf, splitMention } from './activity/activity-rules';
import { newestFirst } from './inbox/mail-rules';

/**
 * Nameless users: the cases depend on how many there are and on whether they have a creatorId.
 */
const people = (count: number, creatorId?: number) => Array.from({ length: count }, () => ({ creatorId }));

// The number leaves out the first user, so two people give "1 other" and three give "2 others".
test.each([
  [{ type: 'like', messageType: 'comment', users: people(1) }, 'liked your comment on'],
  [{ type: 'like', messageType: 'reply', users: people(2) }, 'and 1 other liked your reply on'],
  [{ type: 'follow', users: people(3) }, 'and 2 others followed you!'],
  [{ type: 'patron', users: people(1) }, 'became your patron!'],
])('the sentence of %j', (item, phrase) => expect(phraseOf(item as never)).toBe(phrase));

// Two followers give View whoever they are, while a single one gets a follow button only with a
// creatorId.
test.each([
  ['follow', people(2), false, 'View'],
  ['follow', people(1), false, ''],
  ['follow', people(1, 7), false, 'Follow Back'],
  ['patron', people(1, 7), false, 'Follow'],
  ['patron', people(1, 7), true, 'Following'],
])('the button of a %s by %j, followed: %s', (type, users, isFollowing, label) =>
  expect(buttonLabelOf({ type, users } as never, isFollowing)).toBe(label),
);

// Only sub-type 1 is split, at the first space, which stays with the second part. A bare @ is no
// mention.
test.each([
  [1, '@Ann look here', ['@Ann', ' look here']],
  [1, '@Ann', ['@Ann', '']],
  [1, '@ Ann', ['', '@ Ann']],
  [2, '@Ann look', ['', '@Ann look']],
])('a chat message of sub-type %i: %s', (subType, text, parts) =>
  expect(splitMention({ subType, extra: { message: { text } } } as never)).toEqual(parts),
);

// Sub-type 1 of a group chat is dismissed by its messageId, sub-type 2 by its feedItemId. An
// undefined result means that no call fits the item.
test.each([
  [{ type: 'like', replyId: 5, users: people(1) }, 'dismissMessageCenterLike reply 5'],
  [{ type: 'like', commentId: 5, users: people(1) }, 'dismissMessageCenterLike comment 5'],
  [{ type: 'fav_book_release', bookId: 'b' }, 'dismissMessageCenterStory fav_book_release b'],
  [
    { type: 'group_chat', subType: 1, messageId: 'm', feedItemId: 2 },
    'dismissMessageCenterLike group_chat m',
  ],
  [
    { type: 'group_chat', subType: 2, messageId: 'm', feedItemId: 2 },
    'dismissMessageCenterLike group_chat_common 2',
  ],
  [{ type: 'follow', followItemId: 3, users: people(1) }, 'dismissMessageCenterLike follow 3'],
  [{ type: 'patron', patronItemId: 3, users: people(1) }, 'dismissMessageCenterLike patron 3'],
  [{ type: 'group_chat', subType: 3, messageId: 'm' }, undefined],
  [{ type: 'follow', followItemId: 3, users: [] }, undefined],
  [{ type: 'something_new' }, undefined],
])('the dismissal of %j', (item, call) => expect(dismissalOf(item as never)?.join(' ')).toBe(call));

test('a reply is dismissed by its id as text', () =>
  expect(dismissalOf({ type: 'reply', replyId: 5 } as never)).toEqual(['removeFromMessageQueue', '5']));

// The ids are the positions in the list of dates. In the second case the empty date parses to NaN,
// which is falsy like a difference of 0, so the higher id comes first.
test.each([
  [
    ['2026-03-02', '2026-03-03', '2026-03-01'],
    [1, 0, 2],
  ],
  [
    ['2026-03-02', '2026-03-02', ''],
    [2, 1, 0],
  ],
])('mails of %j stand in the order %j', (dates, ids) => {
  const mails = dates.map((posted, id) => ({ id, posted }) as SystemMail);
  expect(mails.sort(newestFirst).map(({ id }) => id)).toEqual(ids);
});
