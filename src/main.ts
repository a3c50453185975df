import { bindUserProfilePicUrl } from './account/bind-user-profile-pic-url';
import { PfpManager } from './account/pictures/pfp-manager';
import { ProfilePictureGenerator } from './account/pictures/profile-picture-generator';
import { createPlayer } from './account/player/create-player';
import { DateManager } from './account/player/date-manager';
import { showClientUpdate } from './account/start/client-update-modal';
import { maintenanceModalInstance } from './account/start/maintenance-modal';
import { verificationModalInstance } from './account/start/verification-modal';
import { Application, type ManagerFactories } from './app/application';
import { installDeveloperHooks } from './app/developer-hooks';
import { DeviceEvents } from './app/device-events';
import { app } from './app/registry';
import { AppView } from './app/root-view/app-view';
import { StartRouteManager } from './app/start-route-manager';
import { StartUp } from './app/start-up';
import { AvatarPoolManager } from './avatar/avatar-pool-manager';
import { createPlayerAvatars, initializePlayerAvatars } from './avatar/create-player-avatars';
import { installAvatarTools } from './avatar/install-avatar-tools';
import { lookStudio } from './avatar/looks/look-studio';
import { AvatarModel } from './avatar/model/avatar-model';
import { getAvatarSystem, loadAvatarSystem, reloadAvatarSystem } from './avatar/system/load-avatar-system';
import { generateProfilePicture } from './avatar/views/generate-profile-picture';
import { Showcase } from './browse/showcase/showcase';
import { createCatalogue } from './catalog/create-catalogue';
import { storyDirectory } from './catalog/story-directory';
import { DEVELOPER_MODE } from './config/flags';
import { applyNoConsole } from './core/log';
import { Scope } from './core/scope';
import { notificationModalInstance } from './core/ui/dialogs/notification-modal';
import { StyleUpdater } from './core/ui/keyboard-style-updater';
import { deviceServices } from './device/device-services';
import { NativeUtilsManager } from './device/native-utils-manager';
import { createChoiceMemory } from './memory/create-choice-memory';
import { AvailableThreads } from './memory/progress/threads';
import { serverClients } from './net/server-clients';
import { platform } from './platform/platform';
import { startSimulatedPhone } from './platform/simulated/simulated-phone';
import { norvanStorage } from './storage/norvan-storage';
import { createStoryScreen, prepareStoryPlayer } from './story/create-story-screen';

applyNoConsole(localStorage);
Object.assign(platform, await startSimulatedPhone());

/** After the first screen has come to rest. */
const QUIET_MS = 2000;

/** Lives as long as the page. */
const page = new Scope();
const nativeUtils = new NativeUtilsManager(platform, () => app.Managers.analytics);
const deviceEvents = new DeviceEvents({ platform, reloadAvatars: reloadAvatarSystem });
const device = deviceServices({ platform, store: norvanStorage });

const managers: ManagerFactories = {
  ...device.managers,
  ...serverClients({ platform, store: norvanStorage, secrets: nativeUtils }),
  imageCreator: () => new ProfilePictureGenerator(avatar => generateProfilePicture(avatar as AvatarModel)),
  date: () => new DateManager(norvanStorage, app.Managers.serverGateway),
  avatarPool: () => new AvatarPoolManager(),
  pfpManager: () => new PfpManager(app.Managers.engineService),
  choiceMemoryManager: () => {
    createCatalogue({
      isPlayingLive: () => app.multiplayerManager?.playing ?? false,
      associateMainPlayerId: async () => undefined,
    });
    return createChoiceMemory();
  },
  startRoute: () => new StartRouteManager(norvanStorage),
};

function createModels() {
  createPlayerAvatars(text => void notificationModalInstance(text).open());
  createPlayer({
    createAvatar: () => new AvatarModel(),
    playerAvatar: app.playerAvatarManager,
    findBookId: episodeId => app.episodes.getFromStoriesById(episodeId.toLowerCase())?.bookId,
    activeSince: () => deviceEvents.activeSince,
  });
}

function createRootView() {
  const view = new AppView({
    platform,
    screens: {
      Showcase: () => Showcase.create(),
      Story: createStoryScreen,
    },
    stories: storyDirectory(AvailableThreads.Main),
    storage: norvanStorage,
    createModels,
    loadConfiguration: device.loadConfiguration,
    initializeAvatars: initializePlayerAvatars,
    createAvatar: () => new AvatarModel(),
    getHideRevenueSplitIds: () => app.storyManager.getHideRevenueSplitIds(),
    allowDeviceToSleep: canSleep => nativeUtils.allowDeviceToSleep(canSleep),
    verification: verificationModalInstance(),
    maintenance: maintenanceModalInstance(),
  });
  app.showClientUpdate = showClientUpdate;
  bindUserProfilePicUrl(page, app.user, address => view.header.updateProfilePic(address));
  void view.start();
  void view.whenFinishInitialization().then(() =>
    page.after(QUIET_MS, () => {
      void prepareStoryPlayer();
      lookStudio.prepare();
    }),
  );
}

const application = new Application({
  platform,
  createAnalytics: device.createAnalytics,
  managers,
  createRootView,
});
const startUp = new StartUp({
  platform,
  store: norvanStorage,
  callbacks: [loadAvatarSystem, () => AvatarModel.build(getAvatarSystem())],
  init: () => application.init(),
});

if (DEVELOPER_MODE) {
  installDeveloperHooks();
  installAvatarTools();
}
document.body.classList.add(/Android/.test(navigator.userAgent) ? 'android' : 'ios');
StyleUpdater.start(page);
deviceEvents.listen();
platform.on('deviceready', () => void startUp.deviceReady());
