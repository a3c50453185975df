/*
 * Defines a wide card filled from its attributes, whose click depends on the kind given to the
 * constructor. The kind 'invite' opens the invitation dialog, 'merch' logs the choice and opens
 * the shop in the browser, and other kinds do nothing.
 */
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { SCREEN_TYPE } from '../../config/enumerations';
import { MERCH_STORE_NORVAN_LIVE_LINK } from '../../config/environments';
import { html, sanitize, setMarkup } from '../../core/markup';
import { setBackgroundImageURL } from '../../core/pictures/images';
import { defineElement, HostElement } from '../../core/ui/host-element';
import { platform } from '../../platform/platform';
import { RewardInviteModal } from '../dialogs/reward-invite-modal';
import { reflectAttributes, shadowContent } from './shadow-content';

/** A wide card of the store page that leads elsewhere: to the invitation or to the merchandise. */
export class Module extends HostElement {
  static readonly observedAttributes = ['image', 'title', 'description', 'button', 'label', 'appearance'];

  private readonly find = shadowContent(
    this,
    html`
      <div class="module">
        <h3 class="title"></h3>
        <p class="description"></p>
        <p class="label"></p>
        <button type="button" class="button"></button>
      </div>`,
  );

  constructor(private readonly kind?: string) {
    super();
    // The listener sits on the host, so the whole card reacts, not just its button.
    this.addEventListener('click', () => this.select());
  }

  attributeChangedCallback(name: string, _before: string | null, value: string | null) {
    // Only the label may carry markup, and it is sanitized first. The remaining names double as
    // class names of the parts, so a newly observed attribute needs a part of that class or a
    // branch here.
    if (name === 'image') setBackgroundImageURL(this.find('module'), value);
    else if (name === 'label') setMarkup(this.find('label'), sanitize('label', value ?? ''));
    else if (name !== 'appearance') this.find(name).textContent = value;
  }

  private select() {
    if (this.kind === 'invite') void new RewardInviteModal().open(SCREEN_TYPE.IAP);
    if (this.kind !== 'merch') return;
    app.Managers.analytics.logEvent('merch_select', { title_text: this.title });
    // An empty configured address also falls back to the constant.
    const address = app.clientConfig.getValue(CLIENT_CONFIG.Merch, 'url') || MERCH_STORE_NORVAN_LIVE_LINK;
    platform.openInBrowser(address, '_blank');
  }
}

reflectAttributes(Module.prototype, Module.observedAttributes);
defineElement('norvan-module', Module);
