import type { SystemMail } from '../../../../contracts/game-server/rewards';
import { MAIL_ICONS } from '../../../config/tables';

type Message = SystemMail['message'];

export const carriesRewards = ({ hearts, coins, clothes }: Message) =>
  Boolean(hearts || coins || clothes?.length);

export function getMailIcon({ hearts, coins }: Message) {
  if (hearts) return coins ? MAIL_ICONS.multi : MAIL_ICONS.heart;
  return coins ? MAIL_ICONS.coins : MAIL_ICONS.default;
}

/** By date, and by id where the dates are equal or one is missing. */
export const newestFirst = (one: SystemMail, other: SystemMail) =>
  Date.parse(other.posted) - Date.parse(one.posted) || other.id - one.id;
