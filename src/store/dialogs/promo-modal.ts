import { openPurchase } from '../../app/purchase/open-purchase';
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { SCREEN_TYPE } from '../../config/enumerations';
import { PATH_TO_ASSETS } from '../../config/environments';
import { html } from '../../core/markup';
import { OVERLAY_LEVEL } from '../../core/ui/overlay';
import { stayUnderNewPages } from '../../core/ui/pages/stay-under-new-pages';
import { PictureModal } from './picture-modal';

/** Promotes cheering a creator with hearts, before the lobby of their room. */
export class PromoModal extends PictureModal {
  // It covers the page or panel from which the reader joins, but not the store that it leads to.
  protected override level = OVERLAY_LEVEL.page;

  constructor() {
    super(['modal-full-screen', 'picture-modal', 'promo-modal'], { ariaLabel: 'Cheer with hearts' });
  }

  override open() {
    const closed = super.open();
    stayUnderNewPages(this.$container, this.opening);
    return closed;
  }

  protected content() {
    return {
      image:
        app.clientConfig.getValue(CLIENT_CONFIG.HeartsForCheers, 'imageUrl') ||
        `${PATH_TO_ASSETS}img/promos/cheers-promo.jpg`,
      text: 'Cheer your favorite creators: send hearts while they play live.',
      action: 'Get hearts',
      above: html`
        <p class="promo-modal__balance">
          <img src="${PATH_TO_ASSETS}img/ui/icon-heart.svg" alt="Your hearts:" width="22" height="22">
          <span class="user-heart-amount">${app.hearts.text}</span>
        </p>`,
    };
  }

  protected accept() {
    return openPurchase('hearts', SCREEN_TYPE.Story);
  }
}
