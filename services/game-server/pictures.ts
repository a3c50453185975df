/*
 * Sets the profile picture on the player's record and keeps avatars in two tables beside it. A
 * picture can be uploaded, chosen by its address, or taken from the account; each way ends in
 * avatarUrl, which the friend rows and the book feed show.
 */
import { z } from 'zod';
import type { ProfilesApi, StoredAvatar } from '../../contracts/game-server/profiles';
import { mustPull } from '../accounts';
import { dropPicture, keepPicture } from '../pictures';
import { anyRecord, checked, text } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import { table } from '../plumbing/state';
import { callerOf, playerOf } from './players';

/** Both by player. */
export const avatarsOf = table<StoredAvatar>('avatars');
const avatarModelsOf = table<Record<string, unknown>>('avatar-models');

/**
 * Matched against the path alone and from its start: '/images/a.png' fits, '/game/images/a.png'
 * does not.
 */
const PICTURE_PLACES = /^\/(game\/pictures|images|assets)\//;

const storedAvatar = {
  name: text(),
  main: z.union([z.boolean(), z.literal([0, 1])]),
  style: text(),
  properties: anyRecord(),
};

/** Profile pictures and avatars. */
export const pictures = {
  '/updateDefaultProfileImageData': checked({ picData: z.string() }, call => {
    const { device, account, player } = callerOf(call);
    // In this case the upload is ignored, and the device gets the address already stored.
    if (mustPull(device, account)) return { avatarUrl: player.avatarUrl };
    // The old address has to be used before the next line overwrites it.
    dropPicture(call.state, player.playerId, player.avatarUrl);
    player.avatarUrl = keepPicture(call.state, player.playerId, call.body.picData);
    return { avatarUrl: player.avatarUrl };
  }),

  '/updateCustomProfileImageUrl': checked({ profilePicUrl: text(2000) }, call => {
    const { profilePicUrl } = call.body;
    // A relative address is resolved against this server's own, so '/images/a.png' passes the
    // origin check. Parsing is tried first because the URL constructor throws on text it cannot
    // read.
    const url = URL.canParse(profilePicUrl, call.address) ? new URL(profilePicUrl, call.address) : undefined;
    // Any other address would tell its owner who looks, or act in the name of whoever does.
    if (url?.origin !== call.address || !PICTURE_PLACES.test(url.pathname))
      throw new Refusal(400, { message: 'That is no picture of these servers' });
    // Stored as it was sent, so a relative address stays relative.
    playerOf(call).avatarUrl = profilePicUrl;
    return {};
  }),

  '/updateCustomProfileImageInfo': checked({ imagePath: text(2000) }, call => {
    const { account, player } = callerOf(call);
    // Only the picture already on the caller's account is accepted. An account without one refuses
    // every path.
    if (call.body.imagePath !== account.imageUrl) throw new Refusal(404, { message: 'No such upload' });
    player.avatarUrl = account.imageUrl;
    return { profilePicUrl: player.avatarUrl };
  }),

  '/updateAvatarConfig': checked({ avatar: anyRecord() }, call => {
    const { playerId } = playerOf(call);
    avatarModelsOf(call.state).set(playerId, call.body.avatar);
    return {};
  }),

  '/getUserAvatarV2': checked({ style: text() }, call => {
    const avatar = avatarsOf(call.state).get(playerOf(call).playerId);
    // There is one stored avatar per player, so asking for another style, or before any was saved,
    // gives an empty list.
    return { avatars: avatar?.style === call.body.style ? [avatar] : [] };
  }),

  '/updateUserAvatarV2': checked(storedAvatar, call => {
    const { player } = callerOf(call);
    // Replaces the earlier avatar, also one of another style.
    avatarsOf(call.state).set(player.playerId, call.body);
    return {};
  }),
} satisfies Handlers<ProfilesApi>;
