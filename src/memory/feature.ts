import { feature } from '../app/feature';
import { app } from '../app/registry';
import { createCatalogue } from '../catalog/create-catalogue';
import { createChoiceMemory } from './create-choice-memory';

export const memory = feature({
  managers: {
    // The catalogue has no place among the managers, and the memories are the first to need it.
    choiceMemoryManager() {
      createCatalogue({
        isPlayingLive: () => app.multiplayerManager?.playing ?? false,
        associateMainPlayerId: () => app.Managers.recommender.associateMainPlayerId(),
      });
      return createChoiceMemory();
    },
  },
  start() {
    const { choiceMemoryManager, engineService } = app.Managers;
    const sendUnsent = () =>
      void engineService.whenAuthorized().then(() => choiceMemoryManager.saveMissedPlace());
    window.addEventListener('online', sendUnsent);
    sendUnsent();
  },
});
