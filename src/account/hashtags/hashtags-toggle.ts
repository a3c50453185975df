import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { GENERIC_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import '../../core/ui/switch.css';
import './hashtags.css';

/** The switch for steamy stories. A tap only changes what it shows; `saveNsfwSettings` stores that. */
export class HashtagsToggle {
  readonly el = createElement(html`
    <div class="steamy-switch">
      <label>Steamy Content<input type="checkbox" class="switch" role="switch" checked disabled></label>
      <p></p>
    </div>`);
  showNsfwContent = true;
  private readonly input = this.el.querySelector('input') as HTMLInputElement;

  constructor() {
    this.input.addEventListener('change', () => this.show(this.input.checked));
  }

  /** Shows the reader's setting; the switch takes taps once that is known. */
  async update() {
    const { user } = app;
    this.input.disabled = true;
    if (!user.didLoadHashtags()) await user.loadUserHastags();
    this.show(await user.showUserNsfwContent());
    this.input.disabled = false;
  }

  async saveNsfwSettings() {
    // A switch that never showed the setting must not overwrite it.
    if (this.input.disabled) return;
    app.user.setUserNsfwSettings(this.showNsfwContent);
    await app.Managers.serverGateway.updateUserNsfwSettings(this.showNsfwContent).catch(error => {
      log.warn('[HASHTAGS] The steamy setting was not saved.', error);
      showNotice(GENERIC_FAILURE);
    });
  }

  private show(isOn: boolean) {
    this.showNsfwContent = isOn;
    this.input.checked = isOn;
    const message = app.clientConfig.getValue(CLIENT_CONFIG.NsfwToggle, isOn ? 'onMessage' : 'offMessage');
    this.el.querySelector('p')!.textContent = message ?? '';
  }
}
