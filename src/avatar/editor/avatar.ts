import './avatar.css';
import '../../core/ui/components/img-switcher';
import { LoadingScreenManager } from '../../app/loaders/loading-screen-manager';
import { openPurchase } from '../../app/purchase/open-purchase';
import { app } from '../../app/registry';
import { reportError } from '../../app/report-error';
import type { ShownScreen } from '../../app/root-view/screens';
import { noticeNetworkFailure } from '../../app/tell-network-failure';
import { getBackground } from '../../catalog/episode-files';
import { AVATAR_MODE, SCREEN_TYPE } from '../../config/enumerations';
import { NETWORK_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import { setMarkup } from '../../core/markup';
import { Scope } from '../../core/scope';
import { formatCoins } from '../../core/text/formats';
import { pushBackButtonHook } from '../../core/ui/back-button';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { AvatarModel } from '../model/avatar-model';
import { AvatarView } from '../views/avatar-view';
import { avatarScreen } from './avatar.template';
import type { Closet } from './closet';

declare module '../../app/registry' {
  interface Views {
    avatar: Avatar;
  }
}

export interface AvatarOptions {
  /** The first-run onboarding takes the screen over. */
  isTutorial?: boolean;
  /** Leaves underwear and swimwear out of the closet. */
  hideUnderwear?: boolean;
  /** Begins with the closet open. */
  openCategories?: boolean;
  /** The look to start from; the screen edits a copy. The reader's own avatar unless given. */
  targetAvatar?: Pick<AvatarModel, 'toJSON'>;
  /** Called on "Finish"; it decides what to keep of the screen's `avatarModel`. */
  returnFn?(screen: Avatar): void;
}

/** The avatar editor: one avatar in a bedroom, and the closet that dresses it. */
export class Avatar implements ShownScreen {
  readonly el = document.querySelector<HTMLElement>('#fullscreen-container > .avatar')!;
  readonly avatarView = AvatarView.playerShared;
  /** The edited avatar. */
  avatarModel = new AvatarModel();
  isTutorial = false;
  mode: AVATAR_MODE = AVATAR_MODE.View;
  private options: AvatarOptions = {};
  private scope = new Scope();
  private closet: Closet | undefined;
  /** The look before the reader changes anything. */
  private openedLook = '';

  constructor(
    options: AvatarOptions,
    /** Takes the overlay for a newcomer. The scope ends when the screen is left or drawn again. */
    private readonly startFirstRun: (screen: Avatar, overlay: HTMLElement, scope: Scope) => unknown,
  ) {
    this.update(options);
  }

  update(options: AvatarOptions) {
    this.options = options;
    const isUnfinished = !app.user.isTutorialComplete('avatar');
    this.isTutorial = Boolean(options.isTutorial) || isUnfinished;
  }

  render() {
    this.scope.end();
    const scope = new Scope();
    this.scope = scope;
    this.closet = undefined;
    // The screen has a strip of its own in place of the header.
    app.header.show(false);
    app.footer.remove(true);
    setMarkup(this.el, avatarScreen(this.isTutorial ? '' : getBackground('bedroom_03')));
    this.part('.AV_avatar').append(this.avatarView.el);
    scope.listen(this.el, 'click', event => this.tap(event.target));
    app.Managers.analytics.logFacebookAppEvent('EVENT_NAME_VIEWED_CONTENT', { screen: 'avatar' });
    this.setMode(AVATAR_MODE.View);
    if (this.isTutorial) {
      // The overlay covers the whole screen, so neither the room nor the avatar is drawn.
      const overlay = this.part('.avatar-tutorial');
      this.el.replaceChildren(overlay);
      void this.startFirstRun(this, overlay, scope);
      return;
    }
    scope.listen(window, 'item_balance_updated', () => this.showCoins());
    void app.Managers.store.built.then(() => scope.isEnded || this.showCoins());
    this.loadAvatar();
    const goBack = () => this.onBackButton();
    // A step back in the history would lose the new look.
    scope.add(pushBackButtonHook(goBack, () => true));
    LoadingScreenManager.getInstance().hideLoadingScreen();
    if (this.options.openCategories) void this.toggleCustomizationMode();
    else this.initializeCloset().catch(() => undefined);
  }

  cleanup() {
    this.scope.end();
    this.avatarModel.set('clothing', 'normal');
    this.avatarView.clear();
    app.footer.remove(false);
    // Developer builds show this tag until the first run is over.
    document.getElementById('dev-player-id')?.remove();
  }

  /** Changes the edited avatar and draws it. */
  updateAvatar(attributes: Record<string, unknown> = {}) {
    this.avatarModel.set(attributes);
    this.avatarView.draw(this.avatarModel).catch(error => {
      log.warn('[Avatar] The avatar was not drawn.', error);
      if (!this.scope.isEnded) showNotice(NETWORK_FAILURE);
    });
  }

  async toggleCustomizationMode() {
    if (this.mode === AVATAR_MODE.Edit) return this.setMode(AVATAR_MODE.View);
    this.setMode(AVATAR_MODE.Edit);
    try {
      await this.initializeCloset();
    } catch (error) {
      reportError('[Avatar] The closet could not be loaded', error);
      this.setMode(AVATAR_MODE.View);
      void noticeNetworkFailure();
    }
  }

  /** The element behind a selector of the screen's template. */
  part<Part extends HTMLElement>(selector: string) {
    return this.el.querySelector<Part>(selector)!;
  }

  private loadAvatar() {
    const target =
      this.options.targetAvatar?.toJSON() ?? app.playerAvatarManager.getNorvanStyleAvatarProperties();
    this.avatarModel = new AvatarModel(target);
    this.updateAvatar({ clothing: 'normal' });
    this.openedLook = JSON.stringify(this.avatarModel);
  }

  /** The closet's code is loaded apart: the onboarding uses the screen without it. */
  private async initializeCloset() {
    const { scope } = this;
    const { Closet } = await import('./closet');
    if (scope.isEnded) return;
    this.closet ??= new Closet(scope, {
      root: this.el,
      model: this.avatarModel,
      hideUnderwear: this.options.hideUnderwear,
      draw: () => this.updateAvatar(),
      onCategory: category => {
        if (this.isTutorial) app.Managers.analytics.logEvent('Avatar_Tutorial_Category', { category });
      },
    });
  }

  private setMode(mode: AVATAR_MODE) {
    this.mode = mode;
    this.el.classList.toggle('is-editing', mode === AVATAR_MODE.Edit);
    this.el.classList.toggle('is-tutorial', this.isTutorial);
    this.part('.AV_closet').inert = mode !== AVATAR_MODE.Edit;
    this.showCoins();
  }

  private showCoins() {
    this.part('.coin_container span').textContent = app.coins.textAs(formatCoins);
    // Without a pack of coins on sale it only shows the balance.
    const isOnSale = Boolean(app.Managers.store.getItemsForType('coins')?.length);
    Object.assign(this.part('.coin_container'), {
      disabled: !isOnSale,
      title: isOnSale ? 'Buy coins' : 'Coins',
    });
  }

  private tap(target: Element) {
    const isOn = (selector: string) => target.closest(selector) !== null;
    if (isOn('.AV_avatar')) this.onAvatarClick();
    else if (isOn('.AV_closet_close')) this.onEditNavFinished();
    else if (isOn('.AV_show_closet')) void this.toggleCustomizationMode();
    else if (isOn('.back-button')) this.onBackClick();
    else if (isOn('.closet_back')) this.onClosetBack();
    else if (isOn('.coin_container')) openPurchase('coins', SCREEN_TYPE.Avatar);
  }

  private onBackButton() {
    if (this.mode === AVATAR_MODE.Edit) this.onClosetBack();
    else this.onBackClick();
    return true;
  }

  private onAvatarClick() {
    if (!this.isTutorial || this.closet?.isCategoryOpen) this.onClosetBack();
  }

  private onClosetBack() {
    if (this.closet?.isCategoryOpen) this.closet.back();
    else this.onEditNavFinished();
  }

  private onEditNavFinished() {
    if (this.mode === AVATAR_MODE.Edit) {
      void app.Managers.notificationManager.sendTag('avatar_set', String(Math.floor(Date.now() / 1000)));
    }
    void this.toggleCustomizationMode();
  }

  /** "Finish". It can be reached only with the closet closed, so no preview is worn. */
  private onBackClick() {
    const { returnFn, targetAvatar } = this.options;
    if (returnFn) return returnFn(this);
    if (!targetAvatar) this.storeOwnAvatar();
    const view = app.getInstance();
    // Kept in the history, the editor would open again at a step back from the profile.
    view.router.replace('profile');
    void view.showProfileScreen();
  }

  storeOwnAvatar() {
    const look = this.avatarModel.toJSON();
    // Another phone may have changed the stored one meanwhile.
    if (JSON.stringify(look) === this.openedLook) return;
    app.playerAvatarManager.setNorvanStyleAvatarProperties(look);
    void app.activityLog.add('avatar', 'update', {});
  }
}
