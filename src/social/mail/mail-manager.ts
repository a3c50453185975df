import type { MailLists } from '../../../contracts/game-server/rewards';
import { app } from '../../app/registry';
import { runtime } from '../../config/runtime';
import { REQUEST_PATIENCE } from '../../config/timers';
import { addTimeout } from '../../core/timing/waits';
import { SeenId, type SeenStore } from './seen-id';

/** The player's mail, merged across downloads, and the last mail that they have seen. */
export class MailManager {
  private mailData: MailLists | undefined;
  /** A download that was under way during a dismissal must not bring the mail back. */
  private readonly dismissed = new Set<number>();
  private readonly seen: SeenId;

  constructor(store: SeenStore) {
    this.seen = new SeenId(store, 'lastMailId');
  }

  /** The data may now be another player's, whose mail this isn't. */
  load() {
    this.seen.load();
    this.mailData = undefined;
  }

  getLastMailId() {
    return this.seen.id;
  }

  updateLastMailId(id: number) {
    this.seen.update(id);
  }

  /** Waits for the login. Resolves with a copy of all mail. */
  async downloadPlayerMail() {
    if (runtime.useNorvanServer) await app.Managers.serverGateway.whenAuthorized();
    return this.startPlayerMailDownload();
  }

  async startPlayerMailDownload(): Promise<MailLists> {
    const reply = await app.Managers.serverGateway.downloadPlayerMail(this.seen.id);
    this.mailData ??= { systemMail: [] };
    for (const [category, mails] of Object.entries(reply)) {
      const all = [...(this.mailData[category] ?? []), ...mails];
      this.mailData[category] = [...new Map(all.map(mail => [Number(mail.id), mail])).values()];
    }
    this.dropDismissed();
    return structuredClone(this.mailData);
  }

  onMessageDismissed(id: number | string, type: string) {
    this.dismissed.add(Number(id));
    this.dropDismissed();
    app.Managers.analytics.logEvent('Mail_Dismissed', { mail_id: id, mail_type: type });
  }

  async dailyRewardReceived() {
    await this.whenSignedIn();
    return app.Managers.serverGateway.dailyRewardReceived();
  }

  async dismissSystemUserMail(id: number) {
    await this.whenSignedIn();
    return app.Managers.serverGateway.dismissSystemUserMail(id);
  }

  /** Each return to the app begins with a login, and these requests are refused until it has ended. */
  private async whenSignedIn() {
    if (runtime.useNorvanServer)
      await addTimeout(app.Managers.serverGateway.whenAuthorized(), REQUEST_PATIENCE);
  }

  private dropDismissed() {
    const { mailData } = this;
    if (mailData)
      mailData.systemMail = mailData.systemMail.filter(({ id }) => !this.dismissed.has(Number(id)));
  }
}
