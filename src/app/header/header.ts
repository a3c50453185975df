/*
 * Runs the top bar: it draws the markup once, then shows, hides and fills the parts in place. One
 * click listener on the container tells taps apart by class and opens a screen, steps back, sends
 * menu-button-clicked or opens the purchase. The amount of hearts comes from the shared app and is
 * redrawn on the window's heartsbalanceupdated event. The header-container element must be in the
 * page before a Header is made, because the parts are looked up within it.
 */
import { SCREEN_TYPE } from '../../config/enumerations';
import { DISABLE_HEARTS, ENABLE_CREATION_TOOLS } from '../../config/flags';
import { Latest } from '../../core/latest';
import { setMarkup } from '../../core/markup';
import { setBackgroundImageURL } from '../../core/pictures/images';
import { preloadImage } from '../loaders/loading-look';
import { openPurchase } from '../purchase/open-purchase';
import { app } from '../registry';
import { header } from './header.template';
import './header.css';

declare module '../registry' {
  interface App {
    header: Header;
  }
}

export interface HeaderOptions {
  title?: string;
  showBackButton?: boolean;
  showMenuButton?: boolean;
  /** On the bar until the next configuration. */
  colorClass?: string;
}

/** Where the header's buttons lead. */
export interface HeaderPlaces {
  showMessageCenterScreen(): unknown;
  showPromptSearchScreen(): unknown;
  showProfileScreen(): unknown;
  /**
   * Read anew at each displayHud call, so it must name the current screen by then.
   */
  screenClassName: string;
}

const CREATE_SCREENS: readonly string[] = [SCREEN_TYPE.Discovery, SCREEN_TYPE.PromptSearch];

/** The bar at the top: title, back, the player's picture, messages and hearts. */
export class Header extends EventTarget {
  private readonly container = document.getElementById('header-container') as HTMLElement;
  /**
   * Gives each picture a run of its own, so that a slow older one can't replace a newer one.
   */
  private readonly pictures = new Latest();
  private colorClass: string | undefined;
  private goBack: (() => void) | undefined;

  constructor(private readonly places: HeaderPlaces) {
    super();
    setMarkup(this.container, header());
    // With the hearts switched off their element is gone, and showHearts would fail on the missing
    // part. That is why the listener isn't added here and displayHud asks the same flag.
    if (DISABLE_HEARTS) this.part('.heart_container').remove();
    else window.addEventListener('heartsbalanceupdated', () => this.showHearts());
    this.container.addEventListener('click', event => this.tap(event.target as Element));
  }

  /**
   * Without options both buttons hide and the colour class goes, but a missing or empty title
   * leaves the heading as it was. The app's own back arrow isn't touched; it has its own pair of
   * methods.
   */
  configureHeader({ title, showBackButton, showMenuButton, colorClass }: HeaderOptions = {}) {
    const heading = this.part('.header__title-text');
    if (title) {
      heading.textContent = title;
      heading.hidden = false;
    }
    this.part('.back-button').hidden = !showBackButton;
    this.part('.menu-button').hidden = !showMenuButton;
    const { classList } = this.part('.header');
    if (this.colorClass) classList.remove(this.colorClass);
    // Must be a single class name, since classList throws on a space.
    if (colorClass) classList.add(colorClass);
    this.colorClass = colorClass;
  }

  /** Shows the balances, with their values of now. */
  displayHud(isShown: boolean) {
    // Until both the user and the hearts are there the balances stay hidden, even when they are
    // asked for.
    const isReady = Boolean(app.user && app.hearts);
    if (isShown && isReady) {
      if (!DISABLE_HEARTS) this.showHearts();
      const offersCreation = ENABLE_CREATION_TOOLS && CREATE_SCREENS.includes(this.places.screenClassName);
      this.part('.create_container').hidden = !offersCreation;
    }
    this.part('.hud-item-balances').hidden = !(isShown && isReady);
  }

  show(isShown: boolean) {
    this.container.hidden = !isShown;
  }

  showBackButton() {
    this.part('.back-button').hidden = false;
  }

  hideBackButton() {
    this.part('.back-button').hidden = true;
  }

  showMenuButton() {
    this.part('.menu-button').hidden = false;
  }

  hideMenuButton() {
    this.part('.menu-button').hidden = true;
  }

  /** The own back arrow of screens that don't step back in the address. */
  showAppBackButton(goBack: () => void) {
    // A later call replaces the callback, so one arrow serves one screen at a time.
    this.goBack = goBack;
    this.part('.app-header-back-button').hidden = false;
  }

  hideAppBackButton() {
    this.goBack = undefined;
    this.part('.app-header-back-button').hidden = true;
  }

  addTransparency() {
    this.part('.header').classList.add('transparent');
  }

  removeTransparency() {
    this.part('.header').classList.remove('transparent');
  }

  /**
   * At zero or below the badge hides; 3 shows as "3".
   */
  updateMailBadge(count: number) {
    this.part('.mail-badge').hidden = count <= 0;
    this.part('.mail-badge-inner-text').textContent = String(count);
  }

  /** A new picture may lie behind an address that was shown before. */
  updateProfilePic(address: string | undefined) {
    if (!address) return;
    const isInline = /^(data|blob):/.test(address);
    // The time stamp gets past a cached copy: /a.png becomes /a.png?t=…, and /a.png?s=2 becomes
    // /a.png?s=2&t=…. Data and blob addresses hold or name the picture itself and stay as they
    // are.
    const fresh = isInline ? address : `${address}${address.includes('?') ? '&' : '?'}t=${Date.now()}`;
    const run = this.pictures.start();
    const show = () => {
      if (run.isStale) return;
      const button = this.part('.profile_button');
      button.classList.add('default');
      setBackgroundImageURL(button, fresh);
    };
    // Starts over from the plain address, which gives a new time stamp, unless a newer picture has
    // taken over.
    const again = () => run.isStale || this.updateProfilePic(address);
    // Without a network the picture that is shown stays, until the line is back.
    preloadImage(fresh).then(show, () => window.addEventListener('online', again, { once: true }));
  }

  private showHearts() {
    this.part('.user-heart-amount').textContent = app.hearts.text;
  }

  private part(selector: string) {
    return this.container.querySelector(selector) as HTMLElement;
  }

  /**
   * Looks upwards from the target, because a tap often lands on the icon within a button. The
   * selector .back-button doesn't match app-header-back-button, as a class counts only as a whole.
   */
  private tap(target: Element) {
    const { places } = this;
    const isOn = (selector: string) => Boolean(target.closest(selector));
    if (isOn('.back-button')) history.back();
    else if (isOn('.app-header-back-button')) this.goBack?.();
    else if (isOn('.menu-button')) this.dispatchEvent(new Event('menu-button-clicked'));
    else if (isOn('.header-notification-button')) places.showMessageCenterScreen();
    else if (isOn('.create_button')) this.create();
    else if (isOn('.profile_button')) places.showProfileScreen();
    else if (isOn('.hearts_button')) void openPurchase('hearts', 'header');
  }

  /**
   * Reads app.user without a check: the button lies within the balances, which displayHud shows
   * only when there is a user.
   */
  private create() {
    app.Managers.analytics.logEvent('header_create', {
      is_creator: Boolean(app.user.userData.authorId),
      has_email: Boolean(app.user.email),
    });
    this.places.showPromptSearchScreen();
  }
}
