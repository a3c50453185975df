/*
 * Starts the app, step by step at module level. Console and touch set-up come first, then the
 * simulated phone is started and merged into the shared platform object, and the device events are
 * built on that object. Last, the features are started from a list whose order matters. The root
 * view gets its parts from a function, and some of them are callbacks that look up members of app
 * only when they are called.
 */
import { account } from './account/feature';
import { maintenanceModalInstance } from './account/start/maintenance-modal';
import { verificationModalInstance } from './account/start/verification-modal';
import { installDeveloperHooks } from './app/developer-hooks';
import { DeviceEvents } from './app/device-events';
import { app } from './app/registry';
import { startFeatures } from './app/start-features';
import { initializePlayerAvatars } from './avatar/create-player-avatars';
import { avatar } from './avatar/feature';
import { AvatarModel } from './avatar/model/avatar-model';
import { reloadAvatarSystem } from './avatar/system/load-avatar-system';
import { browse } from './browse/feature';
import { storyDirectory } from './catalog/story-directory';
import { chat } from './chat/feature';
import { DEVELOPER_MODE } from './config/flags';
import { applyNoConsole } from './core/log';
import { dropHeldEnter, dropSecondTaps } from './core/touch/second-taps';
import { creation } from './creation/feature';
import { createAnalytics, device, loadConfiguration } from './device/feature';
import { notifications } from './device/notifications/feature';
import { events } from './events/feature';
import { live } from './live/feature';
import { memory } from './memory/feature';
import { AvailableThreads } from './memory/progress/threads';
import { multiplayer } from './multiplayer/feature';
import { net } from './net/feature';
import { packageScreens } from './package/feature';
import { deviceStorage } from './platform/device-storage';
import { platform } from './platform/platform';
import { startSimulatedPhone } from './platform/simulated/simulated-phone';
import { comments } from './social/comments/feature';
import { messageCenter } from './social/message-center/feature';
import { profiles } from './social/profile/feature';
import { sharing } from './social/sharing/feature';
import { norvanStorage } from './storage/norvan-storage';
import { store } from './store/feature';
import { story } from './story/feature';

/** Each after those that it needs at the start. */
const FEATURES = [
  device,
  notifications,
  net,
  avatar,
  // The player's models exist from here on.
  account,
  // Early, so that the bell's count doesn't wait for the others' downloads.
  messageCenter,
  memory,
  story,
  multiplayer,
  live,
  events,
  comments,
  profiles,
  sharing,
  store,
  browse,
  packageScreens,
  chat,
  creation,
];

applyNoConsole(deviceStorage);
dropSecondTaps();
dropHeldEnter();
// Filled in place, because other modules import this same object and a new one would not reach
// them. The await holds back all lines below, so DeviceEvents and the features get a filled
// platform; if the phone fails to start, none of them runs.
Object.assign(platform, await startSimulatedPhone());
if (DEVELOPER_MODE) installDeveloperHooks();
app.deviceEvents = new DeviceEvents({ platform, reloadAvatars: reloadAvatarSystem });

startFeatures(FEATURES, {
  store: norvanStorage,
  createAnalytics,
  // A function, so the directory and the two modal instances are asked for when the view is built,
  // not while this module runs.
  rootView: () => ({
    stories: storyDirectory(AvailableThreads.Main),
    storage: norvanStorage,
    loadConfiguration,
    initializeAvatars: initializePlayerAvatars,
    createAvatar: () => new AvatarModel(),
    // Reads app.storyManager at the call, so the manager need not exist yet when this object is
    // made. Passing the method itself would read it too early and lose its receiver. The same
    // holds for nativeUtils below.
    getHideRevenueSplitIds: () => app.storyManager.getHideRevenueSplitIds(),
    allowDeviceToSleep: canSleep => app.nativeUtils.allowDeviceToSleep(canSleep),
    verification: verificationModalInstance(),
    maintenance: maintenanceModalInstance(),
  }),
});
