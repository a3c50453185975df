import { isReaderBusy } from '../../app/reader-activity';
import { app } from '../../app/registry';
import { DEFAULT_VALUE_PROP_UI } from '../../config/flags';
import { log } from '../../core/log';
import { Waiters } from '../../core/timing/waiters';
import { waitAtMost } from '../../core/timing/waits';
import { ServerError } from '../../net/server-error';
import { norvanStorage } from '../../storage/norvan-storage';
import { LastingModal } from './lasting-modal';
import { verificationPanel } from './verification-panel.template';
import { showPrivacyPolicy, showTermsOfUse } from './web-pages';
import './verification-modal.css';

const VARIANT_PATIENCE = 3000;

export interface VerificationPartners {
  /** Resolves once the player is signed in, and their data in step with the server's. */
  whenReady(): Promise<void>;
  isReaderBusy(): boolean;
  /** The address that is linked to this device. */
  readEmail(): Promise<string | undefined>;
  /** Fails when the server doesn't confirm the address. */
  confirmEmail(email: string): Promise<unknown>;
  /** The look of the welcome. */
  getVariant(): Promise<unknown>;
  /** Nobody is linked: the player is a guest. */
  isKnownPlayer(): boolean;
  enterAsGuest(): void;
  logEvent(name: string, parameters: Record<string, unknown>): void;
}

/**
 * The gate of a start: it is closed once the player's data is here and the account confirmed. Only an address that can't
 * be confirmed brings up a dialog, so what the loading screen uncovers before that can be used at once.
 */
export class VerificationModal extends LastingModal {
  private readonly passed = new Waiters();
  private variant: unknown;

  constructor(private readonly partners: VerificationPartners) {
    super('verification');
    this.passed.open();
  }

  /** Confirms the linked address, if there is one, as soon as the app is ready. Resolves when the gate is passed. */
  override async open(): Promise<undefined> {
    const { partners } = this;
    this.passed.close();
    await partners.whenReady();
    try {
      const email = await partners.readEmail();
      if (email) await partners.confirmEmail(email);
      else if (!partners.isKnownPlayer()) partners.logEvent('login_loading_done', {});
    } catch (error) {
      log.warn('[LOGIN] The linked address was not confirmed.', error);
      this.variant = await waitAtMost(partners.getVariant(), VARIANT_PATIENCE);
      if (!partners.isReaderBusy()) await this.welcome();
    }
    this.passed.open();
  }

  override isClosed() {
    return this.passed.isOpen;
  }

  override whenClosed() {
    return this.passed.when();
  }

  override createModalView() {
    return verificationPanel(this.variant ?? DEFAULT_VALUE_PROP_UI);
  }

  override handleEvent(event: Event) {
    const target = event.target as Element;
    if (target.closest('.verification__start')) {
      this.partners.logEvent('value_prop_submit', {});
      this.partners.enterAsGuest();
      void this.closeSelf();
    } else if (target.closest('[data-page="terms"]')) showTermsOfUse();
    else if (target.closest('[data-page="privacy"]')) showPrivacyPolicy();
  }

  /** Lets a player whose address was not confirmed go on as a guest. */
  private welcome() {
    void super.open();
    return super.whenClosed();
  }
}

/** A new password has signed this phone out: the menu offers the sign-in again. */
async function forgetForeignEmail(error: unknown): Promise<never> {
  if (error instanceof ServerError && error.status === 404) {
    await app.nativeUtils.removeNativeStorageItem('email');
    const { authorData } = app.Managers.engineService;
    // Or the account's events and profile would still pass for the reader's. With a new address it is still theirs.
    if (!authorData?.email) app.user.setUserIds(authorData?.uuid, undefined, null);
    void app.sidemenu.updateEmail();
  }
  throw error;
}

let shared: VerificationModal | undefined;

export function verificationModalInstance(): VerificationModal {
  shared ??= new VerificationModal({
    whenReady: () => app.getInstance().whenFinishInitialization(),
    isReaderBusy,
    // After a sign-in that was cut off only the servers know the address; `confirmEmail` completes it.
    readEmail: async () =>
      (await app.nativeUtils.getNativeStorageItem('email', app.user.serverId)) ||
      (app.Managers.engineService.authorData?.email ?? undefined),
    async confirmEmail(email) {
      const { creatorId, users } = await app.Managers.serverGateway
        .validateExistingEmail(email)
        .catch(forgetForeignEmail);
      const { user, Managers, multiDeviceSelect, playerAvatarManager } = app;
      if (!user.email) {
        // The device still has the guest's account id, by which the own profile would be a stranger's.
        user.setUserIds(Managers.engineService.authorData?.uuid, undefined, user.adminKey ?? null);
        await (await import('../email/link-account')).storeAddress(email);
      }
      user.setAuthorId(creatorId);
      void app.sidemenu.updateEmail();
      // The start has pulled the main player's data.
      const mainId = users?.find(({ isPrimary }) => isPrimary)?.player_id;
      if (users) multiDeviceSelect.setPlayerData(users, mainId);
      // A choice that was cut off, too, decides about a guest's unsent avatar.
      if (mainId && !multiDeviceSelect.shouldSelectPlayer()) playerAvatarManager.choosePlayer(mainId);
    },
    getVariant: async () => app.Managers.statsigManager.get('value_prop_ui'),
    isKnownPlayer: () => norvanStorage.get('guest') !== null || app.user.isTutorialComplete('avatar'),
    enterAsGuest: () => norvanStorage.set('guest', true),
    logEvent: (name, parameters) => app.Managers.analytics.logEvent(name, parameters),
  });
  return shared;
}
