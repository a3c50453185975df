import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import type {
  BrowserContext,
  BrowserContextOptions,
  CDPSession,
  ElementHandle,
  Locator,
  Page,
} from 'playwright-core';
import { sharedBrowser } from './browser';
import { pastFirstRun, withoutInterruptions } from './first-run';
import { landingContent } from './landing';
import { placeOf } from './place-of';
import { Reader } from './reader';
import type { StandIn } from './stand-in';
import { PATIENCE, repeatUntil } from './until';

export interface PhoneOptions {
  /** The reader's name; '' leaves them without one. */
  name?: string;
  /** A new install, in place of a reader who is past the first run. */
  firstRun?: boolean;
  /** Entries of the local store before the first start; what is not text is stored as JSON, undefined not at all. */
  stored?: Record<string, unknown>;
  /** Where the app opens. Only "/" is awaited up to the landing screen. */
  path?: string;
  /** False: the page stays blank until `goto`. */
  open?: boolean;
  /** A desktop window with a mouse. */
  wide?: boolean;
  /** The page's clock runs as usual, and `skip` puts it forward. A date is where it starts. */
  clock?: boolean | Date;
  /** For Chromium, such as `FAKE_MEDIA`. */
  flags?: readonly string[];
  /** Anything else: a time zone, a locale, permissions, reduced motion. */
  context?: BrowserContextOptions;
}

export type Point = [x: number, y: number];

/** A little longer than any of the app's guards against double taps. */
const DOUBLE_TAP = 770;

const PHONE = { viewport: { width: 390, height: 844 }, deviceScaleFactor: 3, hasTouch: true, isMobile: true };
const WIDE = { viewport: { width: 1280, height: 800 } };

// tsx wraps named functions in `__name`, also those that are sent to the page.
const PREPARE_PAGE = `
  globalThis.__name = value => value;
  addEventListener('click', ({ isTrusted, clientX: x, clientY: y }) => {
    if (isTrusted) globalThis.lastTap = { x, y, heard: performance.now() };
  }, { capture: true });
  addEventListener('securitypolicyviolation', ({ violatedDirective, blockedURI }) =>
    console.error('Content policy: ' + violatedDirective + ' ' + blockedURI));`;

/** A time zone in which it is about noon, so that no phone's day ends while it is in use. */
function zoneAtNoon() {
  const behind = new Date().getUTCHours() - 12;
  return `Etc/GMT${behind < 0 ? '' : '+'}${behind}`;
}

function localStore({ firstRun, name = '', stored }: PhoneOptions) {
  const entries = Object.entries({
    ...withoutInterruptions(),
    ...(firstRun ? {} : pastFirstRun(name)),
    ...stored,
  });
  return entries
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => ({
      name,
      value: typeof value === 'string' ? value : JSON.stringify(value),
    }));
}

/** One reader's phone: the built app in a real browser, with a local store of its own. */
export class Phone {
  page!: Page;
  /** Uncaught errors, console errors, content-policy reports and requests that failed, such as a 404. */
  readonly errors: string[] = [];
  readonly reader = new Reader(this);
  private session?: Promise<CDPSession>;

  static async create(standIn: StandIn, options: PhoneOptions): Promise<Phone> {
    const browser = await sharedBrowser(options.flags);
    const localStorage = localStore(options);
    const context = await browser.newContext({
      ...(options.wide ? WIDE : PHONE),
      timezoneId: zoneAtNoon(),
      storageState: { cookies: [], origins: [{ origin: standIn.address, localStorage }] },
      ...options.context,
    });
    context.setDefaultTimeout(PATIENCE);
    await context.addInitScript(PREPARE_PAGE);
    const { clock } = options;
    if (clock) await context.clock.install({ time: clock === true ? Date.now() : clock });
    const phone = new Phone(standIn, context, options);
    await phone.newPage();
    return phone;
  }

  private constructor(
    readonly standIn: StandIn,
    readonly context: BrowserContext,
    readonly options: PhoneOptions,
  ) {
    context.on('weberror', error => this.errors.push(String(error.error())));
    context.on('console', message => {
      if (message.type() === 'error') this.errors.push(`${message.text()} (${message.location().url})`);
    });
  }

  get services() {
    return this.standIn.services;
  }

  get loadingScreen() {
    return this.page.locator('#loading-manager__container');
  }

  /** Starts the app at an address such as "/#rewards"; in a running app a new hash only navigates. */
  async goto(path = '/') {
    await this.page.goto(this.standIn.address + path, { waitUntil: 'commit' });
  }

  async waitForLanding() {
    // A start is a hundred requests, and on a busy machine all journeys make theirs at the same time.
    await landingContent(this.page).waitFor({ timeout: 2 * PATIENCE });
    await this.waitForLoadingScreen();
  }

  /** Until the loading screen lets taps through, which is when it begins to fade. */
  async waitForLoadingScreen() {
    await this.page.waitForFunction(() =>
      document.getElementById('loading-manager__container')?.matches('.hide, .hide-animation'),
    );
  }

  /** Reloads the app, up to the landing screen. `meanwhile` runs in the page when no app can write over it. */
  async restart(meanwhile?: () => void) {
    const script = meanwhile && (await this.page.addInitScript(meanwhile));
    await this.page.reload({ waitUntil: 'commit' });
    await this.waitForLanding();
    await script?.dispose();
  }

  /** Ends the app without warning; `goto` starts it again with the same local store. */
  async kill() {
    await this.page.close();
    await this.newPage();
  }

  /** A finger's tap, or a click in a wide window. A text names a button. */
  async tap(target: Locator | Point | string) {
    const { wide } = this.options;
    if (Array.isArray(target))
      return wide ? this.page.mouse.click(...target) : this.page.touchscreen.tap(...target);
    const locator = typeof target === 'string' ? this.button(target) : target;
    // Until the page has heard the last tap. A trial click would count as one, too.
    await (wide ? locator.hover({ trial: true }) : locator.tap({ trial: true }));
    await this.waitOutDoubleTap();
    await (wide ? locator.click() : locator.tap());
  }

  /** The app takes a tap for a slip when it follows another one so fast: in the same place, or on some controls. */
  async waitOutDoubleTap(place?: Point) {
    const rest = await this.page.evaluate(
      ([place, ms]) => {
        const { lastTap } = globalThis as { lastTap?: { x: number; y: number; heard: number } };
        const isFar = lastTap && place && Math.hypot(place[0] - lastTap.x, place[1] - lastTap.y) >= 30;
        return lastTap && !isFar ? ms - (performance.now() - lastTap.heard) : 0;
      },
      [place, DOUBLE_TAP] as const,
    );
    if (rest > 0) await pause(rest);
  }

  /** Two taps of one impatient finger, in the same place whatever shows there by then. */
  async doubleTap(target: Locator, gap = 200) {
    await target.click({ trial: true });
    const [x, y] = await placeOf(target);
    const session = await this.devTools();
    const start = Date.now();
    for (const after of [0, gap]) {
      await pause(after);
      // However late a busy machine gets here, the second tap says when a finger would have come.
      const timestamp = (start + after) / 1000;
      const touch = (type: 'touchStart' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
        session.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp });
      await touch('touchStart', [{ x, y }]);
      await touch('touchEnd', []);
    }
  }

  button(name: string) {
    return this.page.getByRole('button', { name, exact: true });
  }

  /** For a control that ignores taps for a moment: taps until one has counted. */
  tapUntil(what: string, target: Locator | ElementHandle, hasCounted: () => unknown, ms?: number) {
    const tap = (signal: AbortSignal) =>
      this.options.wide ? target.click({ signal }) : target.tap({ signal });
    return repeatUntil(what, tap, hasCounted, ms);
  }

  /** Closes the dialog that has this button. Dialogs ignore taps while they appear. */
  async closeDialog(name: string) {
    const notLeaving = this.page.locator(':not([inert], [inert] *)');
    const button = (await this.button(name).and(notLeaving).last().elementHandle())!;
    const isClosed = () =>
      button
        .evaluate(element => !element.isConnected || element.closest('[inert]') !== null)
        .catch(() => true);
    await this.tapUntil(`"${name}" to close its dialog`, button, isClosed, 150);
  }

  /** Presses back until no dialog is open, and never after that. */
  async backOutOfDialog() {
    const open = this.page.locator('.modal-container:not([inert], .is-passing)');
    const press = () =>
      open.evaluateAll(
        dialogs =>
          dialogs.some(dialog => dialog.matches(':not([inert])')) &&
          document.dispatchEvent(new Event('backbutton')),
      );
    await repeatUntil('the dialog to close', press, async () => (await open.count()) === 0, 150);
    await this.page
      .locator('.modal-container[inert]:not(.is-passing)')
      .first()
      .waitFor({ state: 'detached' });
  }

  /** A quick stroke of the finger; a list runs on by itself afterwards. */
  async swipe([x, y]: Point, [toX, toY]: Point, steps = 6) {
    const session = await this.devTools();
    const touch = (type: 'touchStart' | 'touchMove', share: number) =>
      session.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: [{ x: x + (toX - x) * share, y: y + (toY - y) * share }],
      });
    await touch('touchStart', 0);
    for (let step = 1; step <= steps; step++) await touch('touchMove', step / steps);
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  }

  /** An event of the phone's shell. */
  async fire(event: 'pause' | 'resume' | 'backbutton') {
    await this.page.evaluate(name => document.dispatchEvent(new Event(name)), event);
  }

  setOffline(isOffline: boolean) {
    return this.context.setOffline(isOffline);
  }

  /** Puts this phone's clock forward; timers that fall due fire once. Needs the option `clock`. */
  skip(ms: number) {
    return this.context.clock.fastForward(ms);
  }

  /** A JSON entry of the local store. */
  stored<Value>(key: string): Promise<Value | null> {
    return this.page.evaluate(key => JSON.parse(localStorage.getItem(key) ?? 'null'), key);
  }

  /** Saves NAME.png, at one pixel a point, in the folder that the setting SHOTS names, else in .cache/shots. */
  async screenshot(name: string) {
    await this.page.locator('#loading-manager__container.hide-animation').waitFor({ state: 'hidden' });
    await this.page.screenshot({
      path: join(process.env.SHOTS ?? '.cache/shots', `${name}.png`),
      scale: 'css',
    });
  }

  devTools(): Promise<CDPSession> {
    this.session ??= this.context.newCDPSession(this.page);
    return this.session;
  }

  close() {
    return this.context.close();
  }

  private async newPage() {
    this.page = await this.context.newPage();
    this.session = undefined;
  }
}
