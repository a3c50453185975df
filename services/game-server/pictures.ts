import type { ProfilesApi, StoredAvatar } from '../../contracts/game-server/profiles';
import { digest } from '../accounts';
import { type Handlers, Refusal, Reply } from '../plumbing/framework';
import { callerOf, playerOf } from './players';

interface Picture {
  type: string;
  /** Base64. */
  data: string;
}

const PICTURE_DATA = /^data:(image\/(?:png|jpeg|webp));base64,([A-Za-z0-9+/=]+)$/;
const MOST_BYTES = 1_000_000;

/** Profile pictures and avatars. */
export const pictures: Handlers<ProfilesApi> = {
  '/updateDefaultProfileImageData': call => {
    const { device, player } = callerOf(call);
    if (device.mustPull) return { avatarUrl: player.avatarUrl };
    const [, type, data] = PICTURE_DATA.exec(call.body.picData) ?? [];
    if (!type || !data || data.length > MOST_BYTES) throw new Refusal(400, { message: 'That is no picture' });
    const kept = call.state.collection<Picture>('pictures');
    const former = player.avatarUrl.split('/pictures/')[1];
    if (former) kept.delete(former);
    // The same picture keeps its address, which other phones may be showing, each from its own host.
    const id = digest(player.playerId + data);
    kept.set(id, { type, data });
    player.avatarUrl = `/game/pictures/${id}`;
    return { avatarUrl: player.avatarUrl };
  },

  '/updateCustomProfileImageUrl': call => {
    const { protocol } = new URL(call.body.profilePicUrl, call.address);
    if (!/^https?:$/.test(protocol)) throw new Refusal(400, { message: 'That is no web address' });
    playerOf(call).avatarUrl = call.body.profilePicUrl;
    return {};
  },

  '/updateAvatarConfig': call => {
    const { playerId } = playerOf(call);
    call.state.collection('avatar-models').set(playerId, call.body.avatar);
    return {};
  },

  '/getUserAvatarV2': call => {
    const avatar = call.state.collection<StoredAvatar>('avatars').get(playerOf(call).playerId);
    return { avatars: avatar?.style === call.body.style ? [avatar] : [] };
  },

  '/updateUserAvatarV2': call => {
    const { player } = callerOf(call);
    const { name, main, style, properties } = call.body;
    call.state.collection<StoredAvatar>('avatars').set(player.playerId, { name, main, style, properties });
    return {};
  },
};

interface PicturesApi {
  'GET /:picture': { request: undefined; answer: never };
}

export const storedPictures: Handlers<PicturesApi> = {
  'GET /:picture': ({ state, params }) => {
    const picture = state.collection<Picture>('pictures').get(params.picture ?? '');
    if (!picture) throw new Refusal(404, { message: 'No such picture' });
    return new Reply(200, Buffer.from(picture.data, 'base64'), {
      'content-type': picture.type,
      'access-control-allow-origin': '*',
      'cache-control': 'public, max-age=31536000, immutable',
    });
  },
};
