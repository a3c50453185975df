import { app } from '../../../app/registry';
import { PRONOUNS } from '../../../config/enumerations';
import { AVATAR_NICKNAME_CHECK_TYPE_DELAY, REQUEST_PATIENCE } from '../../../config/timers';
import { html } from '../../../core/markup';
import { Scope } from '../../../core/scope';
import { addTimeout } from '../../../core/timing/waits';
import type { BackButtonAnswer } from '../../../core/ui/back-button';
import { Modal } from '../../../core/ui/dialogs/modal';
import { icon } from '../../../core/ui/icons';
import { cleanName } from './clean-name';
import './profile-edit-modal.css';

const NAME_STATUS = {
  failure: 'Oh no! Something went wrong! Check your network connection and try again',
  available: 'Available',
  taken: 'Username unavailable',
  checking: 'Checking availability...',
  invalid: '',
};

interface ProfileInfo {
  name: string;
  pronouns: string;
}

/** The part of a profile that shows what the dialog edits. */
type EditedInfo = ProfileInfo & { updateProfileInfo(info: ProfileInfo): void };

/** Changes the player's name and pronouns. While the name is typed, the server is asked whether it is free. */
class ProfileEditModal extends Modal<never> {
  info!: EditedInfo;
  /** The pause after a keystroke and the request that follows it. */
  private check = new Scope();

  constructor() {
    super('profile-edit-modal');
  }

  override createModalView() {
    const { name, pronouns } = this.info;
    const options = Object.entries(PRONOUNS).map(
      ([key, text]) => html`<option value="${key}" ${key === pronouns && 'selected'}>${text}</option>`,
    );
    return html`
      <button type="button" class="icon-button profile-edit-modal__close" aria-label="Close">${icon('close')}</button>
      <label class="field">
        <h2 class="field-label">Profile Name</h2>
        <input class="field-input" placeholder="Name" dir="auto" autocomplete="off" value="${name}">
        <span class="field-message" role="status"></span>
      </label>
      <label class="field profile-edit-modal__pronouns">
        <span class="field-label">Pronouns (optional)</span>
        <select class="field-input">${options}</select>
        ${icon('forward')}
      </label>
      <button type="button" class="button button--primary button--wide modal-ok">Confirm</button>`;
  }

  override open() {
    const closed = super.open();
    this.$container.classList.add('expects-text-input');
    this.opening.listen(this.nameInput, 'input', () => this.onNameInput());
    this.opening.listen(this.nameInput, 'keydown', (event: KeyboardEvent) => {
      if (event.key !== 'Enter' || event.isComposing) return;
      event.preventDefault();
      const { readOnly, value } = this.nameInput;
      if (!readOnly && cleanName(value).isValid) void this.onConfirmButton();
    });
    this.opening.listen(this.part('.modal-ok'), 'click', () => this.onConfirmButton());
    this.opening.listen(this.part('.profile-edit-modal__close'), 'click', () => this.closeIfPossible());
    return closed;
  }

  /** The back button waits while the server is asked for the name. */
  protected override dismiss(): BackButtonAnswer {
    return this.nameInput.readOnly || super.dismiss();
  }

  private get nameInput() {
    return this.part<HTMLInputElement>('input');
  }

  private get pronounsInput() {
    return this.part<HTMLSelectElement>('select');
  }

  private onNameInput() {
    const { name, isValid } = cleanName(this.nameInput.value);
    if (name !== this.nameInput.value) this.nameInput.value = name;
    this.check.end();
    this.updateNameStatus(isValid ? 'checking' : 'invalid');
    if (!isValid) return;
    const check = this.opening.inner();
    this.check = check;
    check.after(AVATAR_NICKNAME_CHECK_TYPE_DELAY, async () => {
      const { userExists, error } = await app.user.checkUsername(name.trim(), true);
      if (!check.isEnded) this.updateNameStatus(error ? 'failure' : userExists ? 'taken' : 'available');
    });
  }

  private updateNameStatus(status: keyof typeof NAME_STATUS) {
    const field = this.part('.field');
    field.dataset.status = status;
    field.classList.toggle('error', status === 'failure' || status === 'taken');
    this.part('.field-message').textContent = NAME_STATUS[status];
    // Without an answer the player can send the name all the same.
    this.part<HTMLButtonElement>('.modal-ok').disabled = !['available', 'failure'].includes(status);
  }

  /** What the reader leaves as it is may have been changed on another phone since the profile was opened. */
  private get edited(): ProfileInfo {
    const { info, nameInput, pronounsInput } = this;
    const { name, pronouns = 'none' } = app.getInstance().isInStep ? app.user.userData : info;
    return {
      name: nameInput.value === info.name ? name : nameInput.value,
      pronouns: pronounsInput.value === info.pronouns ? pronouns : pronounsInput.value,
    };
  }

  /** The dialog stays open until the server has given the player the new name. */
  private async onConfirmButton() {
    const { info, nameInput } = this;
    const isSame = nameInput.value === info.name && this.pronounsInput.value === info.pronouns;
    // The record may differ from what the profile shows, and would be taken back to it.
    if (isSame) return void this.closeIfPossible();
    if (this.edited.name !== app.user.name) {
      // Stories call the reader by the profile's name until another one is chosen there.
      const isPlayed = app.playerAvatarManager.getAvatarName('') === app.user.name;
      if (!(await this.takeName())) return;
      if (isPlayed) app.playerAvatarManager.setAvatarName(app.user.name);
      app.storyManager.renameAuthor(app.user.userData.authorId, app.user.name);
    }
    app.user.setProfileInfo(this.edited);
    // Another tab may have changed the name.
    const { name, pronouns = 'none' } = app.user.userData;
    info.updateProfileInfo({ name, pronouns });
    this.closeIfPossible();
  }

  private async takeName() {
    this.check.end();
    this.updateNameStatus('checking');
    this.nameInput.readOnly = true;
    this.allowClose(false);
    // The name waits for the newest data, which may not come without a network: nobody could close the dialog meanwhile.
    const status = await addTimeout(app.getInstance().whenFinishInitialization(), REQUEST_PATIENCE)
      .then(() => app.user.takeName(this.edited))
      .then(
        isOurs => (isOurs ? 'available' : 'taken'),
        () => 'failure' as const,
      );
    this.allowClose(true);
    this.nameInput.readOnly = false;
    this.updateNameStatus(status);
    return status === 'available';
  }
}

let shared: ProfileEditModal | undefined;

export function profileEditModalInstance(info: EditedInfo) {
  shared ??= new ProfileEditModal();
  shared.info = info;
  return shared;
}
