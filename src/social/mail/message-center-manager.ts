/*
 * Fetches replies and activity from the server, and turns up to three counter requests into the
 * numbers on the header's bell and on two tabs. The requests of one count run side by side and are
 * added up when all have settled. What counts as seen rests on two ids: the reply id is kept here,
 * the mail id is read from the mail manager, so both should be loaded before a count starts.
 */
import { app } from '../../app/registry';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { isCreator } from '../people/is-creator';
import type { MailManager } from './mail-manager';
import { SeenId, type SeenStore } from './seen-id';

export interface BadgeCounts {
  activityCount: number;
  mailCount: number;
}

/**
 * A counter that is missing from a reply adds zero, where a plain addition would turn the total
 * into NaN.
 */
const sum = (...counters: (number | undefined)[]) =>
  counters.reduce<number>((total, counter) => total + (counter ?? 0), 0);

/** Asks for the player's activity, and counts what is new for the bell and the tabs. */
export class MessageCenterManager {
  private readonly seen: SeenId;
  private readonly counting = new Latest();

  constructor(
    store: SeenStore,
    private readonly mail: Pick<MailManager, 'getLastMailId'>,
  ) {
    this.seen = new SeenId(store, 'lastReplyId');
  }

  load() {
    this.seen.load();
  }

  getlastReplyId() {
    return this.seen.id;
  }

  updateLastReplyId(id: number) {
    this.seen.update(id);
  }

  getReplyChain(replyId: number) {
    return app.Managers.serverGateway.getReplyChain(replyId);
  }

  getMessageCenterData(page: number) {
    return app.Managers.serverGateway.getMessageCenterData(0, page);
  }

  getMessageCenterQueueCount(replyId: number) {
    return app.Managers.serverGateway.getMessageCenterQueueCount(replyId, this.mail.getLastMailId());
  }

  /** A count that fails, or that a newer one has overtaken, changes no badge and resolves with nothing. */
  async updateBadgeCounts(): Promise<BadgeCounts | undefined> {
    // Taken before the first await, so that a later call marks this run as stale while its
    // requests are still open.
    const run = this.counting.start();
    const server = app.Managers.serverGateway;
    // Turns a refusal into undefined. Without it, Promise.all would reject at the first failure
    // and the creator's counters could spoil the whole count.
    const unanswered = (error: unknown) => void log.info('[MESSAGES] A counter is missing.', error);
    const [queue, mail, creator] = await Promise.all([
      this.getMessageCenterQueueCount(this.seen.id).catch(unanswered),
      server.getPlayerMailCount(this.mail.getLastMailId()).catch(unanswered),
      isCreator() ? server.getCreatorMCData().catch(unanswered) : undefined,
    ]);
    // The creator's answer is not asked for here: without it the bell merely lacks those two
    // counters.
    if (run.isStale || !queue || !mail) return undefined;
    const activityCount = sum(queue.queueCount, queue.storyCount);
    const mailCount = sum(mail.activeSystemMailCount);
    // These go to the bell alone, so it can show more than both tabs together.
    const others = sum(
      queue.creatorSubscriptionsStoryCount,
      queue.groupchatItemsCount,
      queue.followerItemCount,
      queue.patronItemCount,
      creator?.totalUnreadReplies,
      creator?.totalUnreadComments,
    );
    app.header.updateMailBadge(activityCount + mailCount + others);
    app.Views.messageCenter?.setBadge('activity', activityCount);
    app.Views.messageCenter?.setBadge('inbox', mailCount);
    return { activityCount, mailCount };
  }
}
