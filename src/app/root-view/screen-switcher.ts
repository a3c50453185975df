import type { FooterButton } from '../../config/enumerations';
import { raise } from '../../core/raise';
import { Waiters } from '../../core/timing/waiters';
import type { Footer } from '../footer/footer';
import type { Header } from '../header/header';
import { app } from '../registry';
import type { HashRouter } from '../router/hash-router';
import {
  registryName,
  type ScreenClass,
  type ScreenFactories,
  type ScreenOptions,
  type ShownScreen,
  screenRoute,
} from './screens';

declare global {
  interface WindowEventMap {
    /** Another screen is in front. */
    norvan_screenchange: Event;
  }
}

export interface GetScreenRules {
  /** Hands the options to a screen that exists already. */
  refresh?: boolean;
  /** Leaves the address as it is. */
  noRoute?: boolean;
  /** The address to write, for a screen whose options don't belong in one. */
  route?: string;
}

const NO_BADGE_REFRESH = new Set(['messageCenter', 'lobby', 'story']);
const ACTIVE = ['is-active', 'is-active-no-overflow'] as const;

/** Owns the single instance of every screen and puts one of them in front. */
export abstract class ScreenSwitcher {
  /** The screen whose instance was asked for last: the one in front, or about to come in front. */
  screenClassName = '';
  previousScreenClassName = '';
  /** The screen in front. */
  previousScreen: ShownScreen | undefined;
  private readonly firstScreen = new Waiters();

  abstract readonly router: HashRouter;
  protected abstract readonly header: Header;
  protected abstract readonly footer: Footer;
  private readonly screenContainer = document.getElementById('screen-container') as HTMLElement;
  private readonly waiting = new Map<ScreenClass, Promise<ShownScreen>>();
  /** The options that each screen has got last. */
  private readonly given = new Map<ScreenClass, object>();
  /** How far each screen was scrolled when it went: off the page an element forgets it. */
  private readonly scrolled = new WeakMap<ShownScreen, number>();

  constructor(private readonly factories: ScreenFactories) {}

  /** The instance of a screen that exists, by its registry name. */
  protected screen(name: string): ShownScreen | undefined {
    return (app.Views as object as Record<string, ShownScreen | undefined>)[name];
  }

  /** The screen in front, or about to come in front, once it exists. */
  get screenInUse() {
    return this.screen(this.screenClassName);
  }

  /** The screen's one instance. The screen in front is cleaned up, whatever the instance is wanted for. */
  async getScreen<Name extends ScreenClass>(
    name: Name,
    options: ScreenOptions<Name>,
    { refresh, noRoute, route }: GetScreenRules = {},
  ) {
    if (!app.leaderboard?.goToNextStory) await this.previousScreen?.cleanup?.();
    if (!noRoute) this.router.write(route ?? screenRoute(name, options));
    this.previousScreenClassName = this.screenClassName;
    this.screenClassName = registryName(name);
    const screen = this.screen(this.screenClassName) ?? (await this.create(name, options));
    if (refresh && this.given.get(name) !== options) {
      this.given.set(name, options);
      await screen.update?.(options);
    }
    return screen;
  }

  /** Fetches the code of a screen without options that is likely to come next; a failure shows when it is opened. */
  prepareScreen<Name extends ScreenClass>(name: Name) {
    if (this.screen(registryName(name))) return;
    this.create(name, {} as ScreenOptions<Name>).catch(() => undefined);
  }

  /** Puts a screen in front; the parameters reach its `didOpen` or `render`. */
  gotoScreen(next: ShownScreen, hasOverflow = true, ...parameters: unknown[]) {
    if (!NO_BADGE_REFRESH.has(this.screenClassName)) app.Managers.messageCenterManager.updateBadgeCounts();
    this.closeScreenInFront();
    this.screenContainer.ariaBusy = null;
    this.previousScreen = next;
    if (next.isScreenComponent) this.openComponent(next, parameters);
    else this.openBoundScreen(next, hasOverflow, parameters);
    this.firstScreen.open();
    raise('norvan_screenchange');
  }

  /** Resolves when the first screen has its content. */
  async whenFilled() {
    await this.firstScreen.when();
    await this.previousScreen?.whenFilled?.();
  }

  /** Makes the screen's one instance, whose code may have to be loaded first. */
  protected async create<Name extends ScreenClass>(name: Name, options: ScreenOptions<Name>) {
    const running = this.waiting.get(name);
    if (running) return running;
    const creating = Promise.resolve(this.factories[name](options) as ShownScreen);
    this.waiting.set(name, creating);
    this.given.set(name, options);
    try {
      const screen = await creating;
      (app.Views as object as Record<string, ShownScreen>)[registryName(name)] = screen;
      return screen;
    } finally {
      this.waiting.delete(name);
    }
  }

  private closeScreenInFront() {
    const screen = this.previousScreen;
    if (screen?.isScreenComponent) {
      this.scrolled.set(screen, screen.el.scrollTop);
      screen.remove?.();
      screen.didClose?.();
      return;
    }
    for (const active of ACTIVE) {
      for (const element of document.querySelectorAll(`#app-view .screen.${active}`)) {
        element.classList.remove(active);
        element.classList.add('removed');
      }
    }
  }

  private openComponent(next: ShownScreen, parameters: unknown[]) {
    const { showsHeader = true, showsFooter = true } = next;
    this.header.show(showsHeader);
    if (showsHeader) {
      this.header.displayHud(true);
      this.header.configureHeader({ title: ' ' });
    }
    if (showsFooter) this.footer.unlockButtons(true);
    this.footer.show(showsFooter);
    this.screenContainer.append(next.el);
    next.el.scrollTop = this.scrolled.get(next) ?? 0;
    next.didOpen?.(...parameters);
  }

  private openBoundScreen(next: ShownScreen, hasOverflow: boolean, parameters: unknown[]) {
    this.header.show(true);
    this.footer.unlockButtons(true);
    this.footer.show(!next.el.matches('.profile.screen'));
    next.el.classList.remove('removed');
    next.el.classList.add(hasOverflow ? 'is-active-no-overflow' : 'is-active');
    next.render?.(...parameters);
  }

  /** The screen in front shows that another one is on its way. */
  protected expectScreen(footer?: FooterButton | 'message-center') {
    this.screenContainer.ariaBusy = 'true';
    if (footer) this.footer.expect(footer);
  }

  protected keepScreen() {
    this.screenContainer.ariaBusy = null;
    this.footer.keepPlace();
  }

  protected markFooter(name: FooterButton | 'message-center') {
    this.footer.activateButton(name);
  }
}
