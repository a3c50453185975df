/*
 * Puts the app's sharing, notification and promotion calls behind buttons, each returning its
 * result to the helper that drew it. Signing in comes first, because the player's id and name are
 * read once, before the buttons exist.
 */
import { app } from '../../src/app/registry';
import { INVITE_TYPE, SCREEN_TYPE } from '../../src/config/enumerations';
import type { DevelopmentPage } from '../development-page';
import { examples } from '../examples';
import { signIn } from '../sign-in';

const EVENT = { eventId: 1, hostUsername: 'Marlowe Reads', eventName: 'Lighthouse night' };

export const page: DevelopmentPage = {
  title: 'Links and promotions',
  group: 'Social',
  intro:
    'The links are real. The invite promotion is switched off in the app, and needs the sample community.',
  async open(host) {
    await signIn();
    const sharing = app.socialSharing;
    // An empty name is replaced by "A reader" when the profile is shared, hence the || there
    // rather than ??.
    const { id: sharedPlayerId, name } = app.user.userData;
    examples(host, 'Links', {
      'The app': () => sharing.getShareAppUrl({ screen: SCREEN_TYPE.Home, type: INVITE_TYPE.RewardModal }),
      'A profile': () => sharing.shareProfile({ sharedPlayerId, sharedUsername: name || 'A reader' }),
      'A scheduled event': () => sharing.shareScheduledEvent(EVENT),
      'A competitive event': () => sharing.shareCompetitiveEvent(EVENT),
    });
    examples(host, 'The phone', {
      'A text message': () => sharing.shareSMS('+15550101', 'Read with me!'),
      'Ask for notifications': () => app.notificationPrompt.tryOpen('force', { location: 'development' }),
      'Notification settings': () => app.openNotificationSettings(),
    });
    examples(host, 'Promotions', {
      async 'Invite promotion'() {
        const promotion = await app.loadInvitePromotion();
        await promotion.loadCreative();
        // The creative is loaded before this point, so the promotion opens with its content. When
        // it is already open, a second press returns false and does nothing more.
        return promotion.isClosed() && promotion.open();
      },
    });
  },
};
