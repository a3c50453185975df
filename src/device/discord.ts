import { app } from '../app/registry';
import { CLIENT_CONFIG } from '../config/client-config';
import { COMMUNITY_LINK } from '../config/environments';
import type { Platform } from '../platform/platform';

declare module '../app/registry' {
  interface App {
    discord: Discord;
  }
}

const APP_SCHEME = 'discord://';

/** The community's chat server, a place outside the app. */
export class Discord {
  /** Whether its own app can open the invitation; the browser always can. */
  isAppAvailable = false;

  constructor(private readonly platform: Platform) {}

  async canOpenDiscord() {
    const isPhoneToAsk = this.platform.device.platform.toLowerCase() === 'ios';
    this.isAppAvailable = !isPhoneToAsk || ((await this.platform.canOpenApp?.(APP_SCHEME)) ?? false);
  }

  openDiscord() {
    const link = app.clientConfig.getValue(CLIENT_CONFIG.Discord, 'url') || COMMUNITY_LINK;
    this.platform.openInBrowser(link, '_blank');
  }
}
