import { feature } from '../../app/feature';
import { lazyService } from '../../platform/lazy-service';
import type { MailManager } from '../mail/mail-manager';
import type { MessageCenterManager } from '../mail/message-center-manager';

declare module '../../app/registry' {
  interface Managers {
    mailManager: Pick<MailManager, 'downloadPlayerMail' | 'dailyRewardReceived' | 'dismissSystemUserMail'>;
    messageCenterManager: Pick<MessageCenterManager, 'updateBadgeCounts'>;
  }
}

const managers = () => import('../mail/managers');

/** Counting begins once the first screen has come to rest. */
let isQuiet = false;

const updateBadgeCounts = async () =>
  isQuiet ? (await managers().catch(() => undefined))?.messageCenterManager.updateBadgeCounts() : undefined;

/** The bell's count, and the screen behind it: activity, mail and a creator's comments. */
export const messageCenter = feature({
  managers: {
    mailManager: () => lazyService(async () => (await managers()).mailManager),
    messageCenterManager: () => ({ updateBadgeCounts }),
  },
  screens: { MessageCenter: async () => new (await import('./message-center')).MessageCenter() },
  whenQuiet() {
    isQuiet = true;
    void updateBadgeCounts();
  },
});
