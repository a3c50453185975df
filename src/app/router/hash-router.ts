import { decodeSegment } from '../../core/text/decode-segment';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { viewManager } from '../../core/ui/pages/view-manager';
import { mayLeaveFor, type PendingLink } from '../opening-link';
import { BrowserBack, SHOWN } from './browser-back';

export type RouteHandler = (...parameters: (string | null)[]) => unknown;

interface RouteRules {
  /** Its place is on screen already, so the address changes nothing. */
  isShown?(parameter: string | null): boolean | undefined;
  /** The handler finds out whether the place exists, and closes what is in its way only then. */
  mayBeGone?: true;
  /** What has to exist before anybody loses something for it. */
  place?(...parameters: (string | null)[]): PendingLink | undefined;
}

export type RouteTable = readonly (readonly [pattern: string, handler: RouteHandler, rules?: RouteRules])[];

/**
 * A pattern's `:name` takes one segment, and a pair of parentheses encloses a group that matches whole or not
 * at all.
 */
function toExpression(pattern: string): RegExp {
  const source = pattern
    .replace(/[.*+?^${}|[\]\\]/g, '\\$&')
    .replace(/\((.*?)\)/g, '(?:$1)?')
    .replace(/:\w+/g, '([^/?]+)');
  return new RegExp(`^${source}(?:\\?.*)?$`);
}

/** A segment with a broken percent escape stays as it is. */
const decode = (segment: string | undefined) => (segment === undefined ? null : decodeSegment(segment));

const screenOf = (route: string) => route.split(/[/?]/, 1)[0];

/** Turns the part of the address after "#" into a call of the first route that matches it. */
export class HashRouter {
  private readonly routes: { expression: RegExp; handler: RouteHandler; rules: RouteRules }[];
  /** The route whose handler ran last, until a screen has written its own. */
  private handled: string | undefined;
  /** The present screen's route. */
  private written = '';
  /** The route that the app itself has put into the address last. */
  private own: string | undefined;

  constructor(table: RouteTable) {
    this.routes = table.map(([pattern, handler, rules = {}]) => ({
      expression: toExpression(pattern),
      handler,
      rules,
    }));
  }

  get current() {
    return location.hash.slice(1);
  }

  /** Handles the present route and from now on every change. Tells whether a route matched. */
  start(): boolean {
    const browserBack = new BrowserBack();
    window.addEventListener('hashchange', event => {
      if (browserBack.hasUndone(event)) return;
      // A screen that has just come up may have put its own route over the one that was opened.
      const { hash } = new URL(event.newURL);
      if (hash !== location.hash && this.current === this.own) this.replace(hash.slice(1));
      this.follow();
    });
    return this.handle();
  }

  /**
   * Names the screen in the address as a new history entry; no handler runs. An address that has opened this very
   * screen gives up its entry, or a step back would open the screen again. So does one that opens nothing, such as a
   * running story's: the step back would change only the address.
   */
  write(route: string) {
    const { handled } = this;
    this.handled = undefined;
    this.written = route;
    const isOpened = handled === this.current && screenOf(handled) === screenOf(route);
    if (isOpened || !this.find().route) return this.replace(route);
    const { hash } = new URL(`#${route}`, location.href);
    if (hash === location.hash || (!hash && !location.hash)) return;
    history.pushState(SHOWN, '', hash || location.pathname + location.search);
    this.own = this.current;
  }

  /**
   * Runs a route's handler, also when the address names it already: some screens leave the address as it is. An address
   * that opens nothing gives up its entry here, too.
   */
  open(route: string) {
    const isNamed = new URL(`#${route}`, location.href).hash === location.hash;
    if (!isNamed && this.find().route) {
      location.hash = route;
    } else {
      this.replace(route);
      this.follow();
    }
  }

  /** Gives the present history entry another route; no handler runs. */
  replace(route: string) {
    history.replaceState(
      history.state ?? SHOWN,
      '',
      route ? `#${route}` : location.pathname + location.search,
    );
    this.own = this.current;
  }

  /** Names the present screen again, in place of an address that has led nowhere. */
  restore() {
    this.replace(this.written);
  }

  /** Whatever lies over the screen would hide the one that the address names. */
  private follow() {
    const { route, parameters } = this.find();
    if (!route) return;
    const { isShown, mayBeGone, place } = route.rules;
    if (isShown?.(parameters[0] ?? null)) {
      viewManager._popAll();
      return this.restore();
    }
    if (mayBeGone) return void this.handle();
    const link = place?.(...parameters);
    if (link) void this.leaveFor(link);
    else this.leave();
  }

  private async leaveFor(link: PendingLink) {
    const { current } = this;
    const mayLeave = await mayLeaveFor(link);
    // Another address has come meanwhile.
    if (this.current !== current) return;
    if (mayLeave) this.leave();
    else this.restore();
  }

  private leave() {
    closeAllModals();
    viewManager._popAll();
    this.handle();
  }

  private handle(): boolean {
    const { route, parameters } = this.find();
    if (!route) return false;
    this.handled = this.current;
    void route.handler(...parameters);
    return true;
  }

  private find() {
    for (const route of this.routes) {
      const match = route.expression.exec(this.current);
      if (match) return { route, parameters: match.slice(1).map(decode) };
    }
    return { parameters: [] };
  }
}
