import { LoadingScreenManager } from '../app/loaders/loading-screen-manager';
import { openPurchase } from '../app/purchase/open-purchase';
import { app } from '../app/registry';
import { catalogueForMemories } from '../catalog/catalogue-for-memories';
import { SCREEN_TYPE } from '../config/enumerations';
import { log } from '../core/log';
import { openModals } from '../core/ui/dialogs/modal';
import { showNotice } from '../core/ui/dialogs/notification-modal';
import { norvanStorage } from '../storage/norvan-storage';
import { AnswerPurchasingViewServiceFactory } from './answers/answer-purchasing-view-service-factory';
import { ChoiceMemoryManager } from './choice-memory-manager';
import type { MemoryPartners } from './memory-partners';
import { followReader } from './progress/follow-reader';

/** The choice memory, connected with the rest of the app; `others` take the place of the app's own services. */
export const createChoiceMemory = (others: Partial<MemoryPartners> = {}) =>
  new ChoiceMemoryManager({
    engine: app.Managers.engineService,
    server: app.Managers.serverGateway,
    analytics: app.Managers.analytics,
    catalogue: catalogueForMemories,
    store: norvanStorage,
    player: () => app.user,
    flags: { get: name => app.Managers.statsigManager.get(name) },
    getConfiguration: (section, item) => app.clientConfig.getValue(section, item),
    leaveWithNotice(text) {
      // The story that was opening has gone, and with it whoever would have lifted the loading screen.
      void app
        .getInstance()
        .showMainScreen()
        .finally(() => LoadingScreenManager.getInstance().hideLoadingScreen());
      // Whatever else has failed with it may have said so.
      if (openModals.size === 0) showNotice(text);
    },
    followReader: bookId =>
      void followReader(bookId, app.Managers.choiceMemoryManager, app.getInstance()).catch(error =>
        log.warn('[SAVE] The newer place was not opened.', error),
      ),
    ...others,
  });

/** What sells answers. Make it once, when the player's models exist. */
export const createAnswerPurchases = (onPurchase?: (isBought: boolean) => void) =>
  new AnswerPurchasingViewServiceFactory({
    server: app.Managers.serverGateway,
    analytics: app.Managers.analytics,
    catalogue: catalogueForMemories,
    store: norvanStorage,
    playerId: () => norvanStorage.playerId,
    hearts: app.hearts,
    keys: app.keys,
    openStore: () => openPurchase('hearts', SCREEN_TYPE.Story, onPurchase),
  });
