/*
 * Brings up the services that a signed-in player needs and signs in, once per page. The steps
 * build on each other: features install first, then the managers are created into app.Managers,
 * then come the catalogue, the player models and the widgets, and only then the sign-in requests.
 */
import { createAccountWidgets } from '../src/account/create-account-widgets';
import { PfpManager } from '../src/account/pictures/pfp-manager';
import { createPlayerModels } from '../src/account/player/create-player-models';
import { DateManager } from '../src/account/player/date-manager';
import type { ManagerFactories } from '../src/app/application';
import { app } from '../src/app/registry';
import { createCatalogue } from '../src/catalog/create-catalogue';
import { createAnalytics, device } from '../src/device/feature';
import { notifications } from '../src/device/notifications/feature';
import { createChoiceMemory } from '../src/memory/create-choice-memory';
import { net } from '../src/net/feature';
import { sharing } from '../src/social/sharing/feature';
import { norvanStorage } from '../src/storage/norvan-storage';
import { store } from '../src/store/feature';

const noAvatar = { set() {}, toJSON: () => ({}) };

/** Stands in for the root view. */
const noScreens = { showMaintenanceScreen() {}, resetViewport() {}, showMainScreen: async () => undefined };

/** Signs this phone's player in to the local servers, without the rest of the app. */
async function startServices() {
  device.install?.();
  net.install?.();
  store.install?.();
  notifications.install?.();
  sharing.install?.();
  createAnalytics();
  app.getInstance ??= () => noScreens as never;
  const factories: Partial<ManagerFactories> = {
    ...net.managers,
    ...device.managers,
    ...store.managers,
    ...notifications.managers,
    date: () => new DateManager(norvanStorage, app.Managers.serverGateway),
    pfpManager: () => new PfpManager(app.Managers.engineService),
  };
  // Each manager is put in place before the next is made, so date and pfpManager, which are listed
  // last, can read serverGateway and engineService from app.Managers.
  for (const [name, create] of Object.entries(factories)) Object.assign(app.Managers, { [name]: create() });
  createCatalogue({ isPlayingLive: () => false, associateMainPlayerId: async () => undefined });
  createPlayerModels({
    createAvatar: () => noAvatar,
    playerAvatar: { initialize: async () => undefined, setAvatarName() {} },
    findBookId: id => app.episodes.getFromStoriesById(id)?.bookId,
    // The moment this page began to load, in milliseconds since the epoch.
    activeSince: () => performance.timeOrigin,
  });
  createAccountWidgets();
  const { engineService, serverGateway } = app.Managers;
  await Promise.all([
    serverGateway.authenticate({ resumed: false, username: '', pushToken: '', uaChannel: '' }),
    engineService.login(),
  ]);
  // Starts only when both sign-ins above have succeeded; a failure of either rejects
  // startServices.
  await Promise.all([app.clientConfig.load(), app.hearts.syncWithServer()]);
  app.Managers.choiceMemoryManager = createChoiceMemory();
}

let started: Promise<void> | undefined;

export const signIn = () => {
  // The promise is kept, not its result, so calls made during the sign-in share it. A failed one
  // is kept too and rejects later callers alike.
  started ??= startServices();
  return started;
};
