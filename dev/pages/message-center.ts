/*
 * Shows two group chat messages and two book releases as rows of one list. Opening signs in, takes
 * a book id from the lookup of story 7101, builds the four items and draws each into a row of its
 * own; the finished list then goes to swipeRows.
 */
import type { ActivityItem } from '../../contracts/game-server/inbox';
import { app } from '../../src/app/registry';
import { ActivityRows, createActivityRow } from '../../src/social/message-center/activity/activity-rows';
import { swipeRows } from '../../src/social/message-center/activity/swipe-rows';
import type { DevelopmentPage } from '../development-page';
import { section } from '../examples';
import { signIn } from '../sign-in';

/**
 * 7,500,000 ms is two hours and five minutes before the module loads. All four sample items share
 * this one moment.
 */
const created_at = new Date(Date.now() - 7_500_000).toISOString();

const chat = (subType: 1 | 2, text: string): ActivityItem => ({
  type: 'group_chat',
  created_at,
  subType,
  channelId: 'sample',
  extra: { user: { name: 'Odette' }, channel: { name: 'Theories' }, message: { text } },
});

export const page: DevelopmentPage = {
  title: 'Activity rows',
  group: 'Social',
  intro: "The message center's rows for chats and releases. Swipe one to the left.",
  async open(host, scope) {
    await signIn();
    const { bookUid: bookId } = (await app.Managers.serverGateway.storyLookup.find(7101))!;
    const items: ActivityItem[] = [
      chat(1, '@Reader did you see who held the key?'),
      chat(2, 'A new round of guesses starts tonight.'),
      { type: 'fav_book_release', created_at, bookId, newEpisodes: 1 },
      { type: 'creator_subscription_book_release', created_at, bookId, newEpisodes: 3 },
    ];
    const list = section(host, 'Chats and releases').appendChild(document.createElement('div'));
    const rows = new ActivityRows(scope);
    // appendChild returns the row it was given, so the row already stands in the list when draw
    // fills it.
    for (const item of items) rows.draw(list.appendChild(createActivityRow()), item);
    swipeRows(scope, list);
  },
};
