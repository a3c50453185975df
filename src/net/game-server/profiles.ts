/*
 * Covers what players show of themselves and of each other: pictures, avatars, profiles, follows
 * and memes. Most methods post and return the answer as it comes. The meme methods read the whole
 * reply and reduce it to a boolean, and `listSuggestedFriends` turns a failure into null, so
 * callers must handle these results differently. Two of the lookups also send the player's admin
 * key.
 */
import type { MemeRecord, ProfileQuery, StoredAvatar } from '../../../contracts/game-server/profiles';
import type { GameServerConnection } from './connection';

/** The player's picture and avatar, other players' profiles, follows and memes. */
export function profiles(server: GameServerConnection) {
  // Reads the player at each call, so the key is the current one and not that of the moment when
  // this object was built.
  const adminKey = () => ({ adminKey: server.options.player().adminKey });

  return {
    // The picture and avatar updates that ask for `login` wait for it, so they can be called
    // before the player is signed in.
    updateAvatarConfig: (avatar: Record<string, unknown>, initializing: boolean) =>
      server.post('/updateAvatarConfig', { avatar, initializing }, { needs: 'login' }),
    // The address says `Default`: this sends the picture's data, while the two custom variants
    // send a URL or a path.
    updateProfileImageData: (picData: string) =>
      server.post('/updateDefaultProfileImageData', { picData }, { needs: 'login' }),
    updateCustomProfileImageUrl: (profilePicUrl: string) =>
      server.post('/updateCustomProfileImageUrl', { profilePicUrl }, { needs: 'login' }),
    // Renames the fields on the way: `path` goes as `imagePath`, `type` as `imageType`.
    updateCustomProfileImageInfo: ({ path, type }: { path: string; type: string }) =>
      server.post('/updateCustomProfileImageInfo', { imagePath: path, imageType: type }),
    /** Throws unless the server answered: only its answer can say that it has no avatar. */
    getUserAvatarV2: (style: string) => server.post('/getUserAvatarV2', { style }, { tries: 3 }),
    // The avatar is the whole body, without a field around it.
    updateUserAvatarV2: (avatar: StoredAvatar) => server.post('/updateUserAvatarV2', avatar),

    /** Takes what is known of the player; the rest is null. */
    getPlayerProfile: (known: Partial<ProfileQuery>) =>
      server.post('/getPlayerProfile', {
        profilePlayerId: null,
        creatorId: null,
        norvanId: null,
        ...known,
        ...adminKey(),
      }),
    getPlayerInfo: (profilePlayerId: string) => server.post('/getPlayerInfo', { profilePlayerId }),
    getCreatorInfo: (creatorId: number) => server.post('/getCreatorInfo', { creatorId }),
    getAuthorUserData: (authorId: number) =>
      server.post('/getAuthorUserData', { authorId }, { comments: true }),

    /** Null when there is no answer. */
    listSuggestedFriends: () => server.post('/listSuggestedFriendsV2').catch(() => null),
    // The three lists take both ids and send null for the one that isn't known.
    getFollowersListForProfile: (creatorId: number | null, profilePlayerId: string | null) =>
      server.post('/getFollowersListForProfile', { creatorId, profilePlayerId }),
    getFollowingListForProfile: (creatorId: number | null, profilePlayerId: string | null) =>
      server.post('/getFollowingListForProfile', { creatorId, profilePlayerId }),
    getPatronsListForProfile: (creatorId: number | null, profilePlayerId: string | null) =>
      server.post('/getPatronsListForProfile', { creatorId, profilePlayerId, ...adminKey() }),
    autoFollowCreators: () => server.post('/autoFollowCreators'),
    getSubscriptionsForUser: () => server.post('/getSubscriptionsForUser'),
    // Repeating it does no harm: the creator stays listed once, and the server answers 201 instead
    // of 200.
    subscribeToCreator: (creatorId: number) => server.post('/subscribeToCreator', { creatorId }),
    unsubscribeFromCreator: (creatorId: number) => server.post('/unsubscribeFromCreator', { creatorId }),

    /** False when the server didn't take the meme. */
    async addUserMeme(memeData: MemeRecord) {
      // Only the exact text `success` counts. A rejected request isn't caught, so false means that
      // an answer came and was something else.
      return (await server.postForReply('/addUserMeme', { memeData })).body === 'success';
    },
    getUserMemes: () => server.post('/getUserMemes'),
    /** False when the server didn't delete the meme. */
    async deleteMeme(memeUid: string) {
      return (await server.postForReply('/deleteMeme', { memeUid })).body === 'success';
    },
  };
}
