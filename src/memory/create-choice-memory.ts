import { openPurchase } from '../app/purchase/open-purchase';
import { app } from '../app/registry';
import { SCREEN_TYPE } from '../config/enumerations';
import { notificationModalInstance } from '../core/ui/dialogs/notification-modal';
import type { PurchasePartners } from './answers/answer-purchasing-view-service';
import { AnswerPurchasingViewServiceFactory } from './answers/answer-purchasing-view-service-factory';
import { ChoiceMemoryManager } from './choice-memory-manager';
import type { MemoryPartners } from './memory-partners';

/** The choice memory, connected with the rest of the app. */
export const createChoiceMemory = (partners: Pick<MemoryPartners, 'catalogue' | 'getConfiguration'>) =>
  new ChoiceMemoryManager({
    ...partners,
    engine: app.Managers.engineService,
    server: app.Managers.serverGateway,
    analytics: app.Managers.analytics,
    player: () => app.user,
    flags: { get: name => app.Managers.statsigManager.get(name) },
    leaveWithNotice(text) {
      void app.getInstance().showMainScreen();
      void notificationModalInstance(text).open();
    },
  });

/** What sells answers. Make it once, when the player's models exist. */
export const createAnswerPurchases = (partners: Pick<PurchasePartners, 'analytics' | 'catalogue'>) =>
  new AnswerPurchasingViewServiceFactory({
    ...partners,
    server: app.Managers.serverGateway,
    hearts: app.hearts,
    keys: app.keys,
    openStore: () => openPurchase('hearts', SCREEN_TYPE.Story),
  });
