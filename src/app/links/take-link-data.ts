import type { LinkData } from '../../../contracts/links';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import { app } from '../registry';
import { logAnalyticsEvent, logAnalyticsEventForAdPartner } from './click-reports';
import { initBranchData, textOf } from './link-record';

/** A new player came by somebody's link: the game server rewards the two of them later. */
export function wasInvited(inviterId: string) {
  if (app.user.isTutorialComplete('avatar')) return;
  app.Managers.serverGateway
    .updatePendingInvite(inviterId)
    .catch(error => log.warn('updatePendingInvite error =', JSON.stringify(error)));
}

/** No failure of these steps may cost the link its destination. */
async function aside(step: () => unknown) {
  try {
    await step();
  } catch (error) {
    log.error('BRANCH Deep Link error: ', error);
  }
}

/** Ends when the last link's sharer is a friend, or that has failed or waits for the login. */
export let befriending = Promise.resolve();

/** Befriends the sharer, reports the click and makes the link the pending one. Tells whether it leads anywhere. */
export function takeLinkData(data: LinkData): boolean {
  const sharer = textOf(data.player_id);
  if (sharer && !sameId(sharer, app.user.userData.id)) {
    befriending = aside(() => app.friends.queueAddFriend(sharer));
    void aside(() => wasInvited(sharer));
  }
  if (data.$3p || data['~advertising_partner_name']) void aside(() => logAnalyticsEventForAdPartner(data));
  if (data['+clicked_branch_link'] !== true) return false;
  void aside(() => app.Managers.analytics.logEvent('branch', null, data));
  const shareType = initBranchData(data);
  void aside(() => logAnalyticsEvent(shareType, data, data['+is_first_session'] === true));
  return shareType !== 'app';
}
