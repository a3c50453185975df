/*
 * Shows the configured invitation picture and offers a share link from its button. The screen
 * given to open is used for the opening event and again for the share, so the two can be matched.
 */
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { INVITE_TYPE, type SCREEN_TYPE } from '../../config/enumerations';
import { log } from '../../core/log';
import { PictureModal } from './picture-modal';

/** Asks the player to share the app with a friend. */
export class RewardInviteModal extends PictureModal {
  private screen = 'unknown';
  private isSharing = false;

  constructor() {
    super(['modal-full-screen', 'picture-modal', 'invite-modal'], { ariaLabel: 'Invite a Friend' });
  }

  override open(screen?: SCREEN_TYPE) {
    const closed = super.open();
    this.screen = screen ?? 'unknown';
    app.Managers.analytics.logEvent('incentivized_invite_modal_opened', { screen: this.screen });
    return closed;
  }

  protected content() {
    // Without a configuration the dialog still has its buttons, but no picture address and an
    // empty text.
    const { imageUrl, bannerText = '' } =
      app.clientConfig.getObjectForKey(CLIENT_CONFIG.InviteRewardInfo) ?? {};
    return { image: imageUrl, text: bannerText, action: 'Share your invitation' };
  }

  protected async accept() {
    // Further taps are ignored until the running share has ended.
    if (this.isSharing) return;
    this.isSharing = true;
    try {
      const share = { screen: this.screen, type: INVITE_TYPE.RewardModal, tags: ['referral-program'] };
      // Without a link the dialog stays open, and the player can try again.
      if (await app.socialSharing.getShareAppUrl(share)) this.closeIfPossible();
    } catch (error) {
      // The sharing service has told the reader.
      log.warn('[Rewards] No link for the invitation.', error);
    } finally {
      this.isSharing = false;
    }
  }
}
