/*
 * Shows the invitation card and opens the invite dialog when it is tapped, passing on the screen
 * it was built for. The owner appends `el` itself and calls `destroy` when it clears the page.
 */
import { app } from '../../app/registry';
import type { SCREEN_TYPE } from '../../config/enumerations';
import { createElement } from '../../core/markup';
import { RewardInviteModal } from '../dialogs/reward-invite-modal';
import { inviteCallToAction } from './rewards.template';

/** The card that leads to the invitation; all of it is one tap target. */
export class InviteFriendsCallToAction {
  readonly el = createElement(inviteCallToAction());

  constructor(private readonly screen: SCREEN_TYPE) {
    // The listener sits on the root element, so taps on anything inside the card bubble up to it.
    this.el.addEventListener('click', () => this.openInviteFriendsModal());
  }

  openInviteFriendsModal() {
    app.Managers.analytics.logEvent('rewards_select', { module_name: 'invite_friends' });
    void new RewardInviteModal().open(this.screen);
  }

  destroy() {
    // Leaves the object without content, so the owner makes a new one for the next build.
    this.el.replaceChildren();
    this.el.remove();
  }
}
