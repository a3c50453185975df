/*
 * Builds the side menu once, keeps its changing parts up to date and carries out its taps. A
 * single listener on the root element reads what the tapped button carries: an address is opened
 * directly, and an item name is looked up in a table of actions. Account card and extra links are
 * redrawn separately from the rest, at construction and again on demand. Opening registers the
 * menu as an overlay, and closing uses the function received from that to leave it.
 */
import './side-menu.css';
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import * as addresses from '../../config/environments';
import { DEVELOPER_MODE, REQUIRE_VERIFICATION } from '../../config/flags';
import { runtime } from '../../config/runtime';
import { createElement, html, setMarkup } from '../../core/markup';
import { enterOverlay, OVERLAY_LEVEL } from '../../core/ui/overlay';
import { partsOf } from '../../core/ui/parts';
import { Toast } from '../../core/ui/toast';
import { getContactUsUrl } from '../../core/web/get-contact-us-url';
import { platform } from '../../platform/platform';
import { presentDeleteRequest } from '../email/present-delete-request';
import { showAccountSetUp } from '../set-up/show-account-set-up';
import { openWebPage } from '../start/web-pages';
import { accountCard, extraLink, sideMenu } from './side-menu.template';

/** What the side menu shows, and its taps. */
export class SideMenuPanel {
  private readonly el = createElement(sideMenu(platform.build.version, runtime.BUILD_VERSION));
  private readonly part = partsOf(this.el);
  /**
   * Stands in until the constructor's lookup delivers an address. The "Contact us" action reads
   * the field at the tap, so it picks up the later value.
   */
  private contactAddress = addresses.CONTACT_FALLBACK_LINK;
  private developerMenu: { relabel(): void } | undefined;
  /**
   * Does nothing at first, so close can run before the menu has ever been opened.
   */
  private leaveOverlay = () => {};

  /**
   * The keys must equal the data-item values in the template. A name without an entry is ignored
   * by the listener.
   */
  private readonly items: Record<string, () => unknown> = {
    Close: () => this.close(),
    Login: () => app.presentLogin().catch(() => Toast.showGenericError()),
    'Sign In': () =>
      REQUIRE_VERIFICATION && showAccountSetUp({ analyticsData: { trigger: 'norvan_menu_register' } }),
    Instagram: () => openWebPage(addresses.INSTAGRAM_LINK, 'Instagram_Social_Link'),
    Twitter: () => openWebPage(addresses.TWITTER_LINK, 'Twitter_Social_Link'),
    TikTok: () => openWebPage(addresses.TIKTOK_LINK, 'TikTok_Social_Link'),
    Discord: () => app.discord.openDiscord(),
    'Terms of Use': () => openWebPage(addresses.TERMS_OF_USE_LINK, 'Terms_of_Use'),
    'Privacy Policy': () => openWebPage(addresses.PRIVACY_POLICY_LINK, 'Privacy_Policy'),
    Credits: () => {
      this.close();
      return app.getInstance().showMusicLicenseAttribution();
    },
    'Contact us': () => openWebPage(this.contactAddress, 'Contact_Us'),
    'Delete Account': presentDeleteRequest,
  };

  constructor(container: HTMLElement) {
    container.append(this.el);
    // Listening on the root covers buttons that are drawn later, so redrawing needs no new
    // listeners. A tap may land on an icon inside a button, hence the search upwards; outside a
    // button both values are missing and nothing happens.
    this.el.addEventListener('click', ({ target }) => {
      const { item = '', url } = (target as Element).closest('button')?.dataset ?? {};
      if (url) platform.openInApp(url, '_blank', addresses.WINDOW_OPEN_FEATURES);
      else this.items[item]?.();
    });
    app.user.on('profilePicUpdate', () => this.drawAccount());
    this.drawAccount();
    this.drawLinks();
    void getContactUsUrl(app.Managers.statsigManager).then(address => {
      this.contactAddress = address;
    });
    void this.addDeveloperMenu();
  }

  /** A menu that still slides counts as open. */
  toggle() {
    if (getComputedStyle(this.el).visibility === 'visible') return this.close();
    // The developer menu arrives asynchronously, if it does at all, so it may still be undefined
    // here.
    this.developerMenu?.relabel();
    this.el.classList.add('is-open');
    const dismiss = () => {
      this.close();
      return true;
    };
    this.leaveOverlay = enterOverlay({ element: this.el, level: OVERLAY_LEVEL.sheet, dismiss });
  }

  drawAccount() {
    const { name, profilePicUrl, email } = app.user;
    setMarkup(this.part('sidemenu-account'), accountCard(name, profilePicUrl, email));
  }

  drawLinks() {
    const links = app.clientConfig.getValue(CLIENT_CONFIG.SideMenu, 'links') || [];
    // The links appear in reverse order: a configured list of A, B, C is drawn as C, B, A. A
    // missing list draws nothing.
    setMarkup(this.part('sidemenu-extra'), html`${links.map(extraLink).reverse()}`);
  }

  close() {
    this.el.classList.remove('is-open');
    this.leaveOverlay();
  }

  private async addDeveloperMenu() {
    // The bundler knows only the first, and leaves the menu's code out of a release.
    if (!__DEVELOPMENT__ || !DEVELOPER_MODE) return;
    const { DeveloperMenu } = await import('../developer/developer-menu');
    const menu = new DeveloperMenu();
    this.developerMenu = menu;
    this.el.append(menu.el);
  }
}
