/*
 * Reports the player, the device and the running build to the game server, and checks keys, names
 * and versions with it. Most methods are single posts. The object does hold state: the last push
 * token sent, and whatever `askAhead` keeps for `checkBuildVersion`. It should therefore be built
 * once per connection and shared, or a token is sent again.
 */
import type { PlayerUpdate, ReviewReason } from '../../../contracts/game-server/session';
import type { EpisodeId } from '../../../contracts/story-content';
import { runtime } from '../../config/runtime';
import { askAhead } from '../../core/timing/ask-ahead';
import type { GameServerConnection } from './connection';

/** What the server knows of the player, the device and the builds in use. */
export function session(server: GameServerConnection) {
  // Holds only the latest token: after A and then B, A would be sent again.
  let sentToken: string | undefined;
  // `player` is a function and is called at each use, while `serverOverride` is read once, here.
  const { player, platform, serverOverride } = server.options;

  return {
    /** Fails with the code "waiting" while there is no login. */
    updateUser: (update: PlayerUpdate) => server.post('PUT /updateUserV3', update, { needs: 'session' }),
    /** Waits for the login. */
    updateUserAsync: (update: PlayerUpdate) => server.post('PUT /updateUserV3', update, { needs: 'login' }),
    // `stats` maps names to numbers; an undefined `returnType` drops out of the JSON body.
    updateUserStats: (stats: Record<string, number>, returnType?: ReviewReason) =>
      server.post('/updateUserStatsV2', { platform: server.platformName, stats, returnType }),
    // Sends null when the player has no key, so the field is still present in the body.
    validateAdminKey: (hostPlayerId?: string) =>
      server.post('/validateAdminKey', { adminKey: player().adminKey ?? null, hostPlayerId }),
    validateHostByEmail: (email: string) =>
      server.post('/validateHostByEmail', { adminKey: player().adminKey ?? null, email }),
    reportNorvanId: (norvanIdClient?: string, norvanIdServer?: string, sourceTag?: string) =>
      server.post('/reportNorvanId', { norvanIdClient, norvanIdServer, sourceTag }),
    checkUsername: (username: string, suggestNames = false) =>
      server.post('/checkUsername', { username, suggestNames }),
    getMainAccountPlayerId: () => server.post('/getMainAccountPlayerId'),

    /** Sends each push registration once, even if that fails. */
    async updateUserFirebaseToken(token: string) {
      // Must come before the comparison. Nothing is awaited between the check and the assignment
      // below, so two calls that waited here with the same token lead to one request.
      await server.whenAuthorized();
      if (!token || token === sentToken) return;
      // Stored before the post, so a call made while the request is running is stopped too.
      sentToken = token;
      await server.post('/updateUserFirebaseToken', { token });
    },

    checkBuildVersion: askAhead(() =>
      server.post('/checkBuildVersion', { platform: server.platformName }, { needs: 'login' }),
    ),
    checkClientUpdate: () =>
      server.post('/checkClientUpdate', {
        platform: server.platformName,
        buildVerson: platform.build.version,
        jsVersion: runtime.BUILD_VERSION,
      }),
    /** Takes minutes, positive west of UTC. */
    updateTimezoneOffset: (offset: number) => server.post('/updateUserUtcDiff', { diff_hour: offset / 60 }),
    setUserTime: (episodeUid: EpisodeId, time: number) => server.post('/setUserTime', { episodeUid, time }),
    setUserLastSeen: (episodeUid: EpisodeId, lastSeen: number) =>
      server.post('/setUserLastSeen', { episodeUid, lastSeen }),
    updateNotificationPermissionStatus: (enabled: 0 | 1, status: number) =>
      server.post('/updateNotificationPermissionStatus', { enabled, status }, { needs: 'login' }),
    /** For developer builds; nothing elsewhere. */
    clearUserDeviceTag: async () =>
      serverOverride && server.post('/clearUserDeviceTag', { adminoverride: serverOverride }),
    // Wraps the record in `info`, so its field names can't clash with those of the request.
    logEvent: (info: Record<string, unknown>) => server.post('/logEvent', { info }),
  };
}
