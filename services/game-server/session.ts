/*
 * Signs devices in and keeps what they report about themselves and their reader. Two ids are in
 * use: reports and the counts behind review requests belong to the device's own player, while
 * names and episode times belong to the player that playerOf or callerOf yields for the account.
 * Signing in tells a device whether its player matches the account; until it does, a change of
 * name from that device is ignored. Most of the reporting routes are built by keepReport and
 * differ only in subject and fields.
 */
import { z } from 'zod';
import type { SessionApi } from '../../contracts/game-server/session';
import { mustPull } from '../accounts';
import { rename } from '../author-names';
import { anyRecord, checked, count, flag, id, text } from '../plumbing/checks';
import type { Handlers } from '../plumbing/framework';
import { table } from '../plumbing/state';
import { callerOf, gameDataOf, isNameFree, playerOf, signIn } from './players';

/** What devices report about themselves, by the device's own player and then by subject. */
export const deviceReportsOf = table<Record<string, unknown>>('device-reports');
const finishedEpisodesOf = table<number>('finished-episodes');
const finishedStreamsOf = table<number>('finished-streams');
/** Both by "{player} {episode}". */
const completionTimesOf = table<number>('completion-times');
export const lastSeenTimesOf = table<number>('last-seen-times');

/**
 * Builds a route that checks the fields and stores the whole body under the given subject. A new
 * report replaces the last one on that subject and leaves the others: after 'push' and 'timeZone',
 * another 'push' changes only the first.
 */
const keepReport = <Fields extends z.ZodRawShape>(name: string, fields: Fields) =>
  checked(z.object(fields), call => {
    const { ownId } = callerOf(call);
    const reports = deviceReportsOf(call.state);
    reports.set(ownId, { ...reports.get(ownId), [name]: call.body });
    return {};
  });

const optionalText = text().nullish();

const SUGGESTIONS = 3;
/** With this finished episode a reader is asked to review the app. */
const REVIEW_AFTER = 3;

export const session = {
  'PUT /authenticate': call => {
    const { device, account, player } = signIn(call);
    const { user, playerLevel, purchases } = gameDataOf(call.state).get(player.playerId) ?? {};
    // The name comes from the player's record and overrides the one in the uploaded data, which
    // may be older. Without uploaded data, user stays undefined.
    return {
      playerIdMatch: !mustPull(device, account),
      userData: { user: user && { ...user, name: player.name }, playerLevel, purchases },
      // A device that has uploaded before would keep quiet while this server knows nothing of it.
      isDataDumpRequired: player.hasDumped ? undefined : true,
      norvanId: account.uuid,
      adminKey: account.adminKey,
      createdAt: player.createdAt,
      lastUpdated: player.updatedAt,
    };
  },

  'PUT /updateUserV3': checked({ username: text(), pronouns: optionalText }, call => {
    const caller = callerOf(call);
    const { device, account, player } = caller;
    // A device that must first pull the account's data changes nothing and gets an empty answer.
    if (mustPull(device, account)) return {};
    rename(call.state, caller, call.body.username);
    // Both null and a missing field clear the pronouns.
    player.pronouns = call.body.pronouns ?? undefined;
    // Read back after the renaming, so that the stored data and the answer carry the name that the
    // player now has, not the text that was typed.
    const { name, pronouns } = player;
    // Another device may ask for the record before this one has uploaded its own.
    Object.assign(gameDataOf(call.state).get(player.playerId)?.user ?? {}, { name, pronouns });
    return { username: name };
  }),

  '/checkUsername': checked({ username: text(), suggestNames: flag }, call => {
    const player = playerOf(call);
    const { username, suggestNames } = call.body;
    const isTaken = (name: string) => !isNameFree(call.state, player, name);
    const suggestedNames: string[] = [];
    // Numbers start at 2 and taken names are skipped: for 'mia', with 'mia3' taken, the result is
    // mia2, mia4 and mia5. Without suggestNames the loop does not run.
    for (let number = 2; suggestNames && suggestedNames.length < SUGGESTIONS; number++) {
      if (!isTaken(username + number)) suggestedNames.push(username + number);
    }
    return { userExists: isTaken(username), suggestedNames: suggestNames ? suggestedNames : undefined };
  }),

  '/getMainAccountPlayerId': call => ({ mainAccountPlayerId: playerOf(call).playerId }),
  '/checkBuildVersion': call => {
    playerOf(call);
    return {};
  },
  '/checkClientUpdate': call => {
    playerOf(call);
    return { updateRequired: false };
  },

  '/updateUserStatsV2': checked(
    {
      stats: z.object({ single_episode: count.optional(), streams_completed: count.optional() }),
      returnType: optionalText,
    },
    call => {
      const { ownId } = callerOf(call);
      if (call.body.returnType === 'rateAppStream') {
        const streams = finishedStreamsOf(call.state);
        // The old count is kept aside, because the answer depends on what it was before this
        // report is added.
        const before = streams.get(ownId) ?? 0;
        streams.set(ownId, before + (call.body.stats.streams_completed ?? 0));
        // After the first one that the player saw from its start.
        return { request: before === 0 };
      }
      const finished = finishedEpisodesOf(call.state);
      const count = (finished.get(ownId) ?? 0) + (call.body.stats.single_episode ?? 0);
      finished.set(ownId, count);
      // The count must be exactly 3, so a reader is not asked again at 4; a report that goes from
      // 2 straight to 4 does not ask at all.
      return { request: call.body.returnType === 'rateAppSingle' && count === REVIEW_AFTER };
    },
  ),

  '/reportNorvanId': keepReport('accountIds', {
    norvanIdClient: optionalText,
    norvanIdServer: optionalText,
    sourceTag: optionalText,
  }),
  '/updateUserFirebaseToken': keepReport('push', { token: text(4000) }),
  '/updateUserUtcDiff': keepReport('timeZone', { diff_hour: z.number() }),
  '/updateNotificationPermissionStatus': keepReport('notifications', {
    enabled: z.literal([0, 1]),
    status: count,
  }),
  '/logEvent': keepReport('lastEvent', { info: anyRecord() }),

  '/setUserTime': checked({ episodeUid: id, time: z.number() }, call => {
    const { playerId } = playerOf(call);
    const times = completionTimesOf(call.state);
    const key = `${playerId} ${call.body.episodeUid}`;
    // The first time for an episode stands; later reports are ignored.
    if (!times.has(key)) times.set(key, call.body.time);
    return {};
  }),
  '/setUserLastSeen': checked({ episodeUid: id, lastSeen: z.number() }, call => {
    const { playerId } = playerOf(call);
    const seen = lastSeenTimesOf(call.state);
    // Unlike the completion time, this one is overwritten by each report.
    seen.set(`${playerId} ${call.body.episodeUid}`, call.body.lastSeen);
    return {};
  }),
} satisfies Handlers<SessionApi>;
