/*
 * Shows an invitation whose markup comes from the server and closes with the player's answer. A
 * creative has to be loaded or set first, and open checks it before createModalView parses it
 * again and wires its buttons. Both buttons and dismiss end in finish, which alone permits
 * closing. One shared instance keeps the creative between openings.
 */
import type { Creative } from '../../../contracts/game-server/content';
import { app } from '../../app/registry';
import { INVITE_TYPE, SCREEN_TYPE } from '../../config/enumerations';
import { Modal } from '../../core/ui/dialogs/modal';
import { parseCreative } from './parse-creative';
import './promotions.css';

const LOCATION = 'ftue-creative';
const YES = '.promo-multiplayer-yes-btn';
const NO = '.promo-multiplayer-no-btn';

/** Invites a new player to bring friends, in a look from the server. Closes with true after its yes button. */
export class PromoMultiplayerModal extends Modal<boolean> {
  private creative: Creative | undefined;
  /**
   * False while a share is under way, which blocks a second share as well as finish.
   */
  private clickable = true;

  constructor() {
    super('modal-full-screen', { ariaLabel: 'Invite friends' });
  }

  async loadCreative() {
    // Asks the server only while the dialog is closed.
    if (this.isClosed())
      this.setCreative(await app.Managers.serverGateway.post('/getCreativeTemplate', { location: LOCATION }));
  }

  /** An incomplete creative leaves the last one in place. */
  setCreative({ name, template }: Partial<Creative>) {
    if (name && template) this.creative = { name, template };
  }

  hasCreative() {
    return this.creative !== undefined;
  }

  /** A creative that lacks one of the buttons would be a trap, and is not shown. */
  override async open() {
    const view = parseCreative(this.creative?.template);
    if (!view?.querySelector(YES) || !view.querySelector(NO)) return undefined;
    this.allowClose(false);
    return super.open();
  }

  override createModalView() {
    // The assertions here rely on open having found both buttons in the same template.
    const view = parseCreative(this.creative?.template)!;
    view.querySelector(YES)!.addEventListener('click', () => void this.share());
    view.querySelector(NO)!.addEventListener('click', () => this.finish(false));
    return view;
  }

  /**
   * Counts as the no button, and has no effect while a share is under way.
   */
  protected override dismiss() {
    this.finish(false);
    return true;
  }

  private async share() {
    if (!this.clickable) return;
    this.clickable = false;
    const tags = [`${LOCATION}:${this.creative?.name}`];
    // A failure to get the link is swallowed, so the dialog still closes with true.
    await app.socialSharing
      .getShareAppUrl({
        screen: SCREEN_TYPE.MultiplayerCreative,
        type: INVITE_TYPE.MultiplayerCreative,
        tags,
      })
      .catch(() => undefined);
    // Must be reset before finish, which would otherwise return early and leave the dialog open.
    this.clickable = true;
    this.finish(true);
  }

  private finish(isAccepted: boolean) {
    if (!this.clickable || !this.isOpen()) return;
    this.allowClose(true);
    this.close(isAccepted, true);
  }
}

let shared: PromoMultiplayerModal | undefined;

export function promoMultiplayerModalInstance() {
  shared ??= new PromoMultiplayerModal();
  return shared;
}
