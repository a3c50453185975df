import { feature } from '../app/feature';
import { pageScope } from '../app/page-scope';
import { app } from '../app/registry';
import { AvatarModel } from '../avatar/model/avatar-model';
import { generateProfilePicture } from '../avatar/views/generate-profile-picture';
import { norvanStorage } from '../storage/norvan-storage';
import { bindUserProfilePicUrl } from './bind-user-profile-pic-url';
import { PfpManager } from './pictures/pfp-manager';
import { ProfilePictureGenerator } from './pictures/profile-picture-generator';
import { createPlayer } from './player/create-player';
import { DateManager } from './player/date-manager';
import { showClientUpdate } from './start/client-update-modal';

export const account = feature({
  managers: {
    imageCreator: () => new ProfilePictureGenerator(avatar => generateProfilePicture(avatar as AvatarModel)),
    date: () => new DateManager(norvanStorage, app.Managers.serverGateway),
    pfpManager: () => new PfpManager(app.Managers.engineService),
  },
  createModels: () =>
    createPlayer({
      createAvatar: () => new AvatarModel(),
      playerAvatar: app.playerAvatarManager,
      findBookId: episodeId => app.episodes.getFromStoriesById(episodeId.toLowerCase())?.bookId,
      activeSince: () => app.deviceEvents.activeSince,
    }),
  start(view) {
    app.showClientUpdate = showClientUpdate;
    bindUserProfilePicUrl(pageScope, app.user, address => view.header.updateProfilePic(address));
  },
});
