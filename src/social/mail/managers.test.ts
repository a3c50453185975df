/*
 * Runs the two mail managers against a fake server, header and store, which are put into the
 * shared registry before each test. The counters are distinct powers of two, so a total tells
 * exactly which of them went into it. Answers that are queued for one call are used up in call
 * order, so a test queues them right before the call that should get them.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { app } from '../../app/registry';
import { MailManager } from './mail-manager';
import { MessageCenterManager } from './message-center-manager';

/**
 * With the mail's 64 these make 1 + 2 + 4 + 8 + 16 + 32 + 64 = 127; a creator's 128 and 256 raise
 * that to 511.
 */
const QUEUE = {
  queueCount: 1,
  storyCount: 2,
  creatorSubscriptionsStoryCount: 4,
  groupchatItemsCount: 8,
  followerItemCount: 16,
  patronItemCount: 32,
};
const store = { get: () => '7', set() {} };
const updateMailBadge = vi.fn();
const server = {
  downloadPlayerMail: vi.fn(),
  getMessageCenterQueueCount: vi.fn(async (): Promise<object> => QUEUE),
  getPlayerMailCount: async () => ({ activeSystemMailCount: 64 }),
  getCreatorMCData: async () => ({ totalUnreadReplies: 128, totalUnreadComments: 256 }),
};
const createManager = () => new MessageCenterManager(store, new MailManager(store));

beforeEach(() => {
  updateMailBadge.mockClear();
  Object.assign(app, { header: { updateMailBadge }, user: { userData: { authorId: 0 } } });
  Object.assign(app.Managers, { serverGateway: server, analytics: { logEvent() {} } });
});

test.each([
  [0, 127],
  [12, 511],
])(
  'with the author id %i the bell shows %i, and the Activity tab only two counters',
  async (authorId, bell) => {
    app.user.userData.authorId = authorId;
    expect(await createManager().updateBadgeCounts()).toEqual({ activityCount: 3, mailCount: 64 });
    expect(updateMailBadge.mock.calls).toEqual([[bell]]);
  },
);

test('a failed or overtaken count leaves the bell alone', async () => {
  const manager = createManager();
  server.getMessageCenterQueueCount.mockRejectedValueOnce(new Error('refused'));
  await manager.updateBadgeCounts();
  // The first of the two counts gets this late, empty answer. It would put 64 on the bell, from
  // the mail alone, if a stale run were not dropped.
  server.getMessageCenterQueueCount.mockReturnValueOnce(new Promise(done => setTimeout(done, 5, {})));
  await Promise.all([manager.updateBadgeCounts(), manager.updateBadgeCounts()]);
  expect(updateMailBadge.mock.calls).toEqual([[127]]);
});

test('downloads merge by id, and bring no dismissed mail back', async () => {
  const manager = new MailManager(store);
  const download = async (posted: string, ...ids: number[]) => {
    server.downloadPlayerMail.mockResolvedValueOnce({ systemMail: ids.map(id => ({ id, posted })) });
    return (await manager.startPlayerMailDownload()).systemMail.map(mail => `${mail.id} ${mail.posted}`);
  };
  await download('old', 1, 2, 3);
  manager.onMessageDismissed('3', 'system');
  // A repeated id keeps its old place but takes the newer mail, so 1 stays first and reads "new".
  expect(await download('new', 4, 3, 1)).toEqual(['1 new', '2 old', '4 new']);
});
