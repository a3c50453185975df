import type { SessionApi } from '../../contracts/game-server/session';
import type { Call, Handlers } from '../plumbing/framework';
import { callerOf, playerOf, playersOf, signIn } from './players';

/** What devices report about themselves, kept by player and path. */
const keepReport =
  (name: string) =>
  (call: Call<object>): object => {
    const { ownId } = callerOf(call);
    const { playerId, serverId, build, ...fields } = call.body as Record<string, unknown>;
    const reports = call.state.collection<Record<string, unknown>>('device-reports');
    reports.set(ownId, { ...reports.get(ownId), [name]: fields });
    return {};
  };

const SUGGESTIONS = 3;
/** With this finished episode a reader is asked to review the app. */
const REVIEW_AFTER = 3;

export const session: Handlers<SessionApi> = {
  'PUT /authenticate': call => {
    const { device, account, player } = signIn(call);
    const { user, playerLevel, purchases } = player.gameData;
    return {
      playerIdMatch: !device.mustPull,
      userData: { user: user && { ...user, name: player.name }, playerLevel, purchases },
      // A device that has uploaded before would keep quiet while this server knows nothing of it.
      isDataDumpRequired: player.hasDumped ? undefined : true,
      norvanId: account.uuid,
      adminKey: account.adminKey,
      createdAt: player.createdAt,
      lastUpdated: player.updatedAt,
    };
  },

  'PUT /updateUserV3': call => {
    const { device, player } = callerOf(call);
    if (device.mustPull) return {};
    player.name = call.body.username;
    player.pronouns = call.body.pronouns;
    return {};
  },

  '/checkUsername': call => {
    const player = playerOf(call);
    const { username, suggestNames } = call.body;
    const others = [...playersOf(call.state).values()].filter(other => other !== player);
    const isTaken = (name: string) => others.some(other => other.name.toLowerCase() === name.toLowerCase());
    const suggestedNames: string[] = [];
    for (let number = 2; suggestNames && suggestedNames.length < SUGGESTIONS; number++) {
      if (!isTaken(username + number)) suggestedNames.push(username + number);
    }
    return { userExists: isTaken(username), suggestedNames: suggestNames ? suggestedNames : undefined };
  },

  '/getMainAccountPlayerId': call => ({ mainAccountPlayerId: playerOf(call).playerId }),
  '/validateAdminKey': call => {
    const { account } = callerOf(call);
    return { isAdmin: account.adminKey !== undefined && account.adminKey === call.body.adminKey };
  },
  '/checkBuildVersion': call => {
    playerOf(call);
    return {};
  },
  '/checkClientUpdate': call => {
    playerOf(call);
    return { updateRequired: false };
  },

  '/updateUserStatsV2': call => {
    const { ownId } = callerOf(call);
    const finished = call.state.collection<number>('finished-episodes');
    const count = (finished.get(ownId) ?? 0) + (call.body.stats.single_episode ?? 0);
    finished.set(ownId, count);
    return { request: call.body.returnType === 'rateAppSingle' && count === REVIEW_AFTER };
  },

  '/reportNorvanId': keepReport('accountIds'),
  '/updateUserFirebaseToken': keepReport('push'),
  '/updateUserUtcDiff': keepReport('timeZone'),
  '/updateNotificationPermissionStatus': keepReport('notifications'),
  '/logEvent': keepReport('lastEvent'),

  '/setUserTime': call => {
    const { playerId } = playerOf(call);
    const times = call.state.collection<number>('completion-times');
    const key = `${playerId} ${call.body.episodeUid}`;
    if (!times.has(key)) times.set(key, call.body.time);
    return {};
  },
  '/setUserLastSeen': call => {
    const { playerId } = playerOf(call);
    const seen = call.state.collection<number>('last-seen-times');
    seen.set(`${playerId} ${call.body.episodeUid}`, call.body.lastSeen);
    return {};
  },
};
