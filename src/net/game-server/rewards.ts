/*
 * Brings the player mail, reward codes, invitation rewards and daily goals, and reports progress
 * back to the server. Most methods hand on the answer to their post; `getRewardCode` unwraps the
 * code and `contestTrigger` swallows failures. The requests differ in how they treat a missing
 * login: those that need a `session` fail at once, those that need a `login` wait for it. Two
 * sending methods work only with a `serverOverride`.
 */
import type { DailyGoalData, DailyGoalReport, SystemMail } from '../../../contracts/game-server/rewards';
import type { EpisodeId } from '../../../contracts/story-content';
import { INVITE_TYPE, REWARD_CATEGORY } from '../../config/enumerations';
import type { GameServerConnection } from './connection';

/** Mail, codes, invites and the daily goal: whatever gives the player something. */
export function rewards(server: GameServerConnection) {
  // Both are read once, when this object is built; a later change of the options isn't seen here.
  const { logEvent, serverOverride } = server.options;

  return {
    getPlayerMailCount: (lastSystemMessageId: number) =>
      server.post('/getUserMailCount', { lastSystemMessageId }, { needs: 'session' }),
    downloadPlayerMail: (lastSystemMessageId: number) =>
      server.post('/getUserMail', { lastSystemMessageId }, { needs: 'session' }),
    dailyRewardReceived: () =>
      server.post('/dailyRewardReceivedV2', undefined, { needs: 'session', strict: true }),
    dismissSystemUserMail: (systemUserMailId: number) =>
      server.post('/dismissSystemUserMail', { systemUserMailId }, { needs: 'session', strict: true }),
    // Picks the two ids out of the mail, so its other fields don't travel. `itemType` is sent
    // along with them.
    redeemRewardMail: ({ messageTypeId, id }: SystemMail, itemType: 'reward' | 'system') =>
      server.post('/redeemRewardMailV2', { messageTypeId, id, itemType }),

    // Without arguments it asks for a code of unknown type in the invite category. A failed post
    // rejects before `rewardCode` is read.
    async getRewardCode(type: string = INVITE_TYPE.Unknown, category: string = REWARD_CATEGORY.Invite) {
      return (await server.post('/createPromoCode', { type, category })).rewardCode;
    },
    redeemRewardCode: (code: string) => server.post('/redeemPromoCode', { code }),
    getInviterReward: () => server.post('/firstReward'),
    updatePendingInvite: (inviter: string) =>
      server.post('/updatePendingInvite', { inviter }, { needs: 'login' }),
    processInvitation: (inviter: string, userDeviceTag: string) =>
      server.post('/processInvitationV2', { inviter, userDeviceTag }, { needs: 'login' }),
    checkPendingInvite(source: string) {
      // Logged before the request, so the event counts checks, not answers.
      logEvent('invite_check', { source });
      return server.post('/checkPendingInvite');
    },

    getDailyGoals: () => server.post('/getDailyGoals', { platform: server.platformName }),
    // Null is sent as null, while undefined disappears from the JSON body.
    getNextDailyGoal: (nextDailyGoalId?: number | null) =>
      server.post('/getNextDailyGoal', { nextDailyGoalId }),
    updateDailyGoalsProgress: (report: DailyGoalReport) => server.post('/updateDailyGoalsProgress', report),
    claimDailyGoalsReward: (userDailyGoalsId: number | undefined, goalData: DailyGoalData | null) =>
      server.post('/claimDailyGoalsRewardV2', { userDailyGoalsId, goalData }),
    /** Nothing when the trigger brings no answer. */
    contestTrigger: (fields: { trigger: string; episode: EpisodeId }) =>
      server.post('/contestTrigger', fields).catch(() => null),

    // For developer builds; nothing elsewhere.
    sendUserDailyReward: async () =>
      serverOverride && server.postAsAdmin('/sendUserDailyReward', { adminoverride: serverOverride }),
    // Without an override no request is made and the promise resolves with the empty value.
    // Amounts left out count as 0: `{ coins: 5 }` sends 5 coins and 0 hearts.
    sendUserMailReward: async ({ coins = 0, hearts = 0 }: { coins?: number; hearts?: number }) =>
      serverOverride &&
      server.postAsAdmin('/sendUserReward', {
        adminoverride: serverOverride,
        coffee: 0,
        coins,
        stamina: 0,
        hearts,
      }),
    sendDailyGoalsNotification: () => server.postAsAdmin('/sendDailyGoalsNotificationToUser', undefined),
  };
}
