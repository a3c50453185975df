/*
 * Plugs the account's parts into the app: the link check, managers, player models, the avatar
 * screen and the work at start. Nearly everything is given as a function, so `app` is read when
 * the function runs and not when this module loads. The debug view and the first run's screens
 * come through dynamic imports, which keeps their code out of the initial load.
 */
import { feature } from '../app/feature';
import { pageScope } from '../app/page-scope';
import { app } from '../app/registry';
import { AvatarModel } from '../avatar/model/avatar-model';
import { generateProfilePicture } from '../avatar/views/generate-profile-picture';
import { ALLOW_DEBUG_VIEW } from '../config/flags';
import { norvanStorage } from '../storage/norvan-storage';
import { bindUserProfilePicUrl } from './bind-user-profile-pic-url';
import { createAccountWidgets } from './create-account-widgets';
import { askForSuggestions } from './first-run/early-suggestions';
import { authLink } from './links/auth-link';
import { PfpManager } from './pictures/pfp-manager';
import { ProfilePictureGenerator } from './pictures/profile-picture-generator';
import { createPlayerModels } from './player/create-player-models';
import { DateManager } from './player/date-manager';
import { showClientUpdate } from './start/client-update-modal';

async function createDebugView() {
  // The bundler knows only the first, and leaves the view's code out of a release.
  if (!__DEVELOPMENT__ || !ALLOW_DEBUG_VIEW) return;
  const { DebugView } = await import('./developer/debug-view');
  app.debug = new DebugView(document.getElementById('debug-container')!);
  document.querySelector('.debug-button-hidden')?.classList.add('is-allowed');
}

/**
 * Shared by the early load in `start` and by the Avatar screen. A module is evaluated once, so the
 * screen gets what the early load has fetched.
 */
const loadFirstRun = () => import('./first-run/create-avatar-screen');

export const account = feature({
  install() {
    app.checkAccountLink = authLink;
  },
  prepare: createDebugView,
  managers: {
    imageCreator: () => new ProfilePictureGenerator(avatar => generateProfilePicture(avatar as AvatarModel)),
    // This factory and the next read other managers, which must be available on app.Managers by
    // the time they run.
    date: () => new DateManager(norvanStorage, app.Managers.serverGateway),
    pfpManager: () => new PfpManager(app.Managers.engineService),
  },
  createModels: () =>
    createPlayerModels({
      createAvatar: () => new AvatarModel(),
      playerAvatar: app.playerAvatarManager,
      // Looks the episode up by its id in lower case; an unknown one gives undefined.
      findBookId: episodeId => app.episodes.getFromStoriesById(episodeId.toLowerCase())?.bookId,
      // A function and not a value, so each call reads the present time stamp.
      activeSince: () => app.deviceEvents.activeSince,
    }),
  screens: {
    Avatar: async options => (await loadFirstRun()).createAvatarScreen(options),
  },
  start() {
    createAccountWidgets();
    // Only readers who haven't finished the avatar tutorial need the first run's code. A failure
    // of this early load is ignored, since the Avatar screen asks for the code itself.
    if (!app.user.isTutorialComplete('avatar')) {
      // Behind the sign-in, since only a few requests travel at once.
      pageScope.after(0, () => void loadFirstRun().catch(() => undefined));
      askForSuggestions();
    }
    app.showClientUpdate = showClientUpdate;
    bindUserProfilePicUrl(pageScope, app.user, address => app.header.updateProfilePic(address));
  },
});
