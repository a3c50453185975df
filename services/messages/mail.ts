/*
 * Keeps each player's system mail and pays out the hearts and coins in it. Mail is stored
 * unclaimed and undismissed; claiming credits the player, and dismissing hides the mail from the
 * inbox without deleting it. The two marks are separate, so a claimed mail stays listed until it
 * is dismissed. The handlers find mail through `inboxOf` or `removableMail`, which both keep to
 * the caller's own.
 */
import type { AdminApi, RewardsApi, SystemMail } from '../../contracts/game-server/rewards';
import { checkOverride } from '../game-server/developer';
import { type Player, playerOf } from '../game-server/players';
import { checked, count, text } from '../plumbing/checks';
import { type Call, type Handlers, Refusal } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';

type Message = SystemMail['message'];

interface Mail extends SystemMail {
  playerId: string;
  isClaimed: boolean;
  isDismissed: boolean;
}

const mailOf = table<Mail>('mail', { indexes: [['playerId']] });

/**
 * The order matters: the place in this list, counted from 1, is the `messageTypeId`, so `reward`
 * is 3. A type that isn't listed becomes 0.
 */
const MESSAGE_TYPES = ['system', 'sticky', 'reward', 'daily_reward'];

const DAILY_REWARD: Message = {
  type: 'daily_reward',
  title: 'Your daily hearts',
  body: 'A little something for today’s hardest choice. Come back tomorrow for more!',
  hearts: 5,
};

export const GIFT: Message = {
  type: 'reward',
  title: 'A gift for your first chapter',
  body: 'Hearts for bold choices, coins for your closet, and a flower that no shop sells.',
  hearts: 20,
  coins: 150,
  clothes: [{ category: 'headwearstyle', itemId: 'flower_white' }],
};

export function sendMail(state: State, playerId: string, message: Message) {
  const id = state.nextId('mail');
  const messageTypeId = MESSAGE_TYPES.indexOf(message.type ?? 'system') + 1;
  const mail = { id, playerId, message, messageTypeId, posted: state.timestamp() };
  mailOf(state).set(id, { ...mail, isClaimed: false, isDismissed: false });
}

/**
 * Counts claimed and dismissed mail too, as both stay in the table.
 */
export const hasHadMail = (state: State, playerId: string) => mailOf(state).count({ playerId }) > 0;

const isDaily = ({ message }: Mail) => message.type === 'daily_reward';

/** One a day of this machine's time zone, and none while an earlier one waits. */
export function sendDailyReward(state: State, playerId: string) {
  // Compares calendar days, not hours: after a reward posted at 23:50 and claimed, the next may
  // come at 00:10.
  const isToday = (time: string) => new Date(time).toDateString() === new Date(state.now()).toDateString();
  // Includes dismissed mail, so putting today's reward away doesn't bring a second one today.
  const earlier = mailOf(state).find({ playerId }).filter(isDaily);
  if (earlier.some(({ posted, isClaimed }) => !isClaimed || isToday(posted))) return;
  sendMail(state, playerId, DAILY_REWARD);
}

const inboxOf = (call: Call) =>
  mailOf(call.state)
    .find({ playerId: playerOf(call).playerId })
    .filter(({ isDismissed }) => !isDismissed);

function removableMail(call: Call, id: number) {
  const mail = mailOf(call.state).get(id);
  // A missing mail and another player's get the same answer; for a missing one the left side is
  // `undefined`.
  if (mail?.playerId !== playerOf(call).playerId)
    throw new Refusal(404, { message: 'There is no such mail' });
  if (mail.message.type === 'sticky') throw new Refusal(400, { message: 'This mail stays' });
  return mail;
}

function claim(player: Player, mail: Mail) {
  // Refused before anything changes, so a mail pays once.
  if (mail.isClaimed) throw new Refusal(400, { message: 'already redeemed' });
  mail.isClaimed = true;
  player.hearts += mail.message.hearts ?? 0;
  player.coins += mail.message.coins ?? 0;
}

export const mail = {
  // A reward that was seen and not claimed must come again, so the last seen id plays no part.
  '/getUserMail': call => ({
    systemMail: inboxOf(call).map(({ id, posted, messageTypeId, message }) => ({
      id,
      posted,
      messageTypeId,
      message,
    })),
  }),
  '/getUserMailCount': checked({ lastSystemMessageId: count }, call => ({
    activeSystemMailCount: inboxOf(call).filter(
      ({ id, message }) => message.type !== 'sticky' || id > call.body.lastSystemMessageId,
    ).length,
  })),
  '/redeemRewardMailV2': checked({ id: count }, call => {
    const player = playerOf(call);
    claim(player, removableMail(call, call.body.id));
    // The new balance, not the amount paid.
    return { hearts: player.hearts };
  }),
  '/dismissSystemUserMail': checked({ systemUserMailId: count }, call => {
    removableMail(call, call.body.systemUserMailId).isDismissed = true;
    return {};
  }),
  // Asked again after a lost answer, it tells the balance and pays nothing.
  '/dailyRewardReceivedV2': call => {
    const player = playerOf(call);
    // The first call dismisses the mail, so a repeated call finds none and only reads the balance.
    // A reward already claimed through `/redeemRewardMailV2` is just dismissed.
    const waiting = inboxOf(call).find(isDaily);
    if (waiting && !waiting.isClaimed) claim(player, waiting);
    if (waiting) waiting.isDismissed = true;
    return { hearts: player.hearts };
  },
  '/sendTestRewardMail': call => {
    // The result of the check isn't used, so it can stop the mail only by throwing and must come
    // first.
    checkOverride(process.env.VITE_SERVER_OVERRIDE ?? '');
    sendMail(call.state, playerOf(call).playerId, GIFT);
    return {};
  },
} satisfies Handlers<RewardsApi>;

/** Mails that a developer sends to themselves. */
export const developerMail = {
  '/sendUserDailyReward': checked({ adminoverride: text() }, call => {
    checkOverride(call.body.adminoverride);
    // Calls `sendMail` directly, so the limit of one a day in `sendDailyReward` doesn't apply.
    sendMail(call.state, playerOf(call).playerId, DAILY_REWARD);
    return {};
  }),
  '/sendUserReward': checked({ adminoverride: text(), hearts: count, coins: count }, call => {
    const { adminoverride, hearts, coins } = call.body;
    checkOverride(adminoverride);
    const message = { type: 'reward', title: 'A reward for you', body: 'Enjoy!', hearts, coins };
    sendMail(call.state, playerOf(call).playerId, message);
    return {};
  }),
} satisfies Handlers<AdminApi>;
