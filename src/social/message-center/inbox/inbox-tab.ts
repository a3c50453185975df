/*
 * Fills the inbox: placeholders first, then a card for each mail, or a failure notice that can
 * start the download again. Once the cards are up, the highest mail id is saved and the badge
 * counted. A card's button claims the mail, tells the owner and removes the card, and the empty
 * notice replaces the panel after the last one.
 */
import type { SystemMail } from '../../../../contracts/game-server/rewards';
import { El } from '../../../core/elements';
import { log } from '../../../core/log';
import { createElement } from '../../../core/markup';
import { disableButtonToPreventDoubleClick } from '../../../core/touch/taps';
import { failureState, loadingShapes } from '../../../core/ui/load-states';
import { whileLocked } from '../../../core/ui/while-locked';
import { mailManager, messageCenterManager } from '../../mail/managers';
import { emptyTab } from '../message-center.template';
import type { View } from '../view';
import { claimMail } from './claim-mail';
import { mailCard } from './mail-card.template';
import { newestFirst } from './mail-rules';
import './inbox.css';

const FOLD_MS = 280;

/** Lists the player's mail. `onGone` hears of each mail that is claimed or dismissed. */
export async function showInbox(view: View, onGone: () => void): Promise<void> {
  const { scope, el } = view;
  el.replaceChildren(loadingShapes('cards', 3));
  const lists = await mailManager
    .downloadPlayerMail()
    .catch(error => log.warn('[MAIL] No mail came.', error));
  if (scope.isEnded) return;
  if (!lists) return el.replaceChildren(failureState(() => showInbox(view, onGone)));

  const mails = lists.systemMail.sort(newestFirst);
  // createCard runs here before panel and show have their values, so it may use them only in the
  // click handler, which runs later.
  const panel = El('div', 'message-panel inbox', mails.map(createCard));
  const show = () => el.replaceChildren(panel.childElementCount ? panel : emptyTab('inbox'));
  show();
  // Including the saved id keeps the mark from going back, and an empty inbox leaves it unchanged.
  mailManager.updateLastMailId(Math.max(mailManager.getLastMailId(), ...mails.map(({ id }) => id)));
  void messageCenterManager.updateBadgeCounts();

  function createCard(mail: SystemMail) {
    const card = createElement(mailCard(mail));
    const button = card.querySelector('button');
    if (!button) return card;
    scope.listen(button, 'click', async () => {
      if (!disableButtonToPreventDoubleClick('message_center_on_click_dismiss_button')) return;
      // After a failure claimMail has already told the player and gives false, so the card stays
      // for another try.
      if (!(await whileLocked(button, () => claimMail(mail)))) return;
      onGone();
      // The card takes no more taps while it waits to be removed.
      card.inert = true;
      scope.after(FOLD_MS, () => {
        card.remove();
        if (!panel.childElementCount) show();
      });
    });
    return card;
  }
}
