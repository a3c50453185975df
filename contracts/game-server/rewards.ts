import type { EpisodeId } from '../story-content';
import type { DailyGoalProgress } from './player-data';

export interface RewardItem {
  type: 'coins' | 'hearts' | 'clothing';
  amount: number;
  /** For clothing. */
  category?: string;
  itemId?: string;
  title?: string;
  message?: string;
  /** Shown above the message. */
  text?: string;
}

export interface InvitationAnswer {
  /** What the invited player receives. */
  rewards: RewardItem[];
  balances: { hearts: number; coins: number };
  inviterName?: string;
}

export interface SystemMail {
  id: number;
  posted: string;
  messageTypeId: number;
  message: {
    /** Anything else, or none, is plain mail. */
    type?: 'daily_reward' | 'reward' | 'sticky' | (string & {});
    title: string;
    body: string;
    hearts?: number;
    coins?: number;
    clothes?: { category: string; itemId: string }[];
  };
}

/** Mails by kind. */
export type MailLists = { systemMail: SystemMail[] } & Record<string, SystemMail[]>;

export interface DailyGoalData {
  id?: number;
  /** Only "complete_episodes" advances with completed episodes. */
  type: string;
  level: number;
  required_amount: number;
  reward_type: string;
  reward_amount: number;
  next_goal_id?: number | null;
  /** When a limited-time goal ends. */
  end_time?: string | null;
  has_daily_limit: 0 | 1;
  skip_next_goal_timer: 0 | 1;
  is_sequential: 0 | 1;
  /** Texts and pictures of the goal's card and dialogs. */
  ui_data: Record<string, string>;
}

export interface DailyGoalAnswer {
  /** Absent: no goal is active. */
  goalData?: DailyGoalData;
  userProgress?: DailyGoalProgress;
  /** The goal has just been assigned. */
  isNewGoal?: boolean;
}

export interface DailyGoalReport {
  userDailyGoalsId?: number;
  userProgress: number;
  totalProgress?: number;
  lastTaskCompleteTime?: string | number | null;
  nextTaskAvailableTime?: string | number | null;
  isSequential?: 0 | 1;
  hoursUntilNextDay: number;
}

export interface ContestReward {
  success: boolean;
  reward?: { type: string; amount: number; title?: string; message?: string };
}

export interface RewardsApi {
  '/getUserMailCount': {
    request: { lastSystemMessageId: number };
    answer: { activeSystemMailCount: number };
  };
  '/getUserMail': { request: { lastSystemMessageId: number }; answer: MailLists };
  '/dailyRewardReceivedV2': { request: undefined; answer: { hearts?: number } };
  '/dismissSystemUserMail': { request: { systemUserMailId: number }; answer: unknown };
  /** Refused with the message "already redeemed" for a mail claimed before. */
  '/redeemRewardMailV2': {
    request: { messageTypeId: number; id: number; itemType: 'reward' | 'system' };
    answer: { hearts?: number };
  };
  '/createPromoCode': { request: { type: string; category: string }; answer: { rewardCode: string } };
  /** Refused with the code "code_already_claimed" or "invalid_code". */
  '/redeemPromoCode': { request: { code: string }; answer: { rewards: RewardItem[] } };
  '/firstReward': { request: undefined; answer: RewardItem[] };
  /** Asked again, it answers the same and pays once. */
  '/processInvitationV2': { request: { inviter: string; userDeviceTag: string }; answer: InvitationAnswer };
  /** Sends the player a mail with a reward, for trying mails out. */
  '/sendTestRewardMail': { request: undefined; answer: unknown };
  '/updatePendingInvite': { request: { inviter: string }; answer: unknown };
  '/checkPendingInvite': { request: undefined; answer: { invitedPlayerId?: string } };
  '/getDailyGoals': { request: { platform: string }; answer: DailyGoalAnswer };
  '/getNextDailyGoal': { request: { nextDailyGoalId?: number | null }; answer: DailyGoalAnswer };
  '/updateDailyGoalsProgress': { request: DailyGoalReport; answer: DailyGoalProgress };
  '/claimDailyGoalsRewardV2': {
    request: { userDailyGoalsId?: number; goalData: DailyGoalData | null };
    answer: DailyGoalAnswer;
  };
  '/contestTrigger': {
    request: { trigger?: string; episode?: EpisodeId; [field: string]: unknown };
    answer: ContestReward;
  };
}

/** For developer builds, under /admin. */
export interface AdminApi {
  '/sendUserDailyReward': { request: { adminoverride: string }; answer: unknown };
  '/sendUserReward': {
    request: { adminoverride: string; coffee: 0; coins: number; stamina: 0; hearts: number };
    answer: unknown;
  };
  '/sendDailyGoalsNotificationToUser': {
    request: undefined;
    answer: { utcDiff: number; usersReceivingNotifications: string[] };
  };
}
