/*
 * Opens the dialogs for codes, cheers and rewards from buttons. Opening the page prepares in two
 * rounds: sign-in together with the avatar system, then the store together with the coins. The
 * buttons appear after both rounds, and a failure in either keeps them from being added.
 */
import { app } from '../../src/app/registry';
import { loadAvatarSystem } from '../../src/avatar/system/load-avatar-system';
import { AvailableThreads, type Thread } from '../../src/memory/progress/threads';
import { universalRewardModal } from '../../src/story/reward-dialog/universal-reward-modal';
import type { DevelopmentPage } from '../development-page';
import { examples } from '../examples';
import { signIn } from '../sign-in';

const reward = {
  title: 'Goal complete!',
  subHeading: 'You finished 2 episodes',
  image: '/assets/img/ui/icon-heart.svg',
  imageText: '40 hearts',
  buttonText: 'Claim reward',
};

export const page: DevelopmentPage = {
  title: 'Codes and rewards',
  group: 'Store',
  intro: 'Each of these codes works once for a player: HEARTS25, COINS200, and LANTERN for three items.',
  async open(host) {
    // Within a round the calls run side by side. The store and the coins wait for the first round,
    // so they start when sign-in is done.
    await Promise.all([signIn(), loadAvatarSystem()]);
    await Promise.all([app.Managers.store.build(), app.coins.syncWithServer()]);
    examples(host, 'Dialogs', {
      'Redeem a code': () => app.rewardCodes.openRedeemModal(),
      'Hearts for cheers': async () => (await app.loadHeartsForCheers()).open(),
    });
    // The loss spreads the sample reward first and then overrides it, so the order counts:
    // imageText becomes "-1", while the heart picture is kept. Its thread is a cast object holding
    // just threadDefinition; any other field of it is undefined.
    examples(host, 'The reward dialog', {
      'A goal’s reward': () => universalRewardModal.open(reward),
      'A loss in fun mode': () =>
        universalRewardModal.open({
          ...reward,
          title: 'That stung',
          subHeading: 'Kavi will remember this',
          imageText: '-1',
          buttonText: 'OK',
          thread: { threadDefinition: AvailableThreads.FunMode } as Thread,
          uiModifications: {
            isImageTitleHidden: true,
            isBannerHidden: true,
            isBurstHidden: true,
            titleClassName: 'highlight-light',
          },
        }),
    });
  },
};
