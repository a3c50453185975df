import type { Platform, SocialPort } from '../platform/platform';

declare module '../app/registry' {
  interface Managers {
    facebook: FacebookManager;
  }
}

/** The social network's kit. Every operation fails when the phone has none or the kit refuses. */
export class FacebookManager {
  constructor(private readonly platform: Platform) {}

  requestAppTracking = () => this.ask('requestAppTracking', social => social.requestAppTracking());
  login = () => this.ask('login', social => social.login(['email', 'public_profile']));
  logout = () => this.ask('logout', social => social.logout());
  openFriendFinder = () => this.ask('openFriendFinder', social => social.openFriendFinder());
  shareMedia = (files: string[]) => this.ask('shareMedia', social => social.shareMedia(files));
  getLoginStatus = () => this.ask('getLoginStatus', social => social.getLoginStatus());
  getAccessToken = () => this.ask('getAccessToken', social => social.getAccessToken());
  getDeferredApplink = () => this.ask('getDeferredApplink', social => social.getDeferredApplink());

  /** Results are secrets of the player's: the log only says whether it worked. */
  private async ask<Result>(name: string, use: (social: SocialPort) => Promise<Result>): Promise<Result> {
    if (!this.platform.social) throw new Error('No social kit on this device.');
    try {
      const result = await use(this.platform.social);
      console.warn(`[FacebookManager] ${name} succeeded`);
      return result;
    } catch (error) {
      console.warn(`[FacebookManager] ${name} failed`);
      throw error;
    }
  }
}
