/*
 * Creates the two shared mail managers over one storage; when that is rebuilt, both reload their
 * seen ids before the badges are counted with them.
 */
import { norvanStorage } from '../../storage/norvan-storage';
import { MailManager } from './mail-manager';
import { MessageCenterManager } from './message-center-manager';

export const mailManager = new MailManager(norvanStorage);
export const messageCenterManager = new MessageCenterManager(norvanStorage, mailManager);

norvanStorage.onRebuild(() => {
  mailManager.load();
  messageCenterManager.load();
  void messageCenterManager.updateBadgeCounts();
});
