import { askBackButtonHook, isLayerInFront } from '../../core/ui/back-button';
import { isScreenCovered } from '../../core/ui/overlay';
import { readerActivity } from '../reader-activity';
import { app } from '../registry';
import { releasedDrafts } from '../released-drafts';

/** The state of every entry that the app has shown: without it an address is new. */
export const SHOWN = 'shown';

/** The same for the one with which the app began, below which lies another site, and for its double. */
const FIRST = 'first';
const DOUBLE = 'double';

/** A return takes no longer from one step to the next. */
const RETURN_MS = 1500;

/**
 * Pages, sheets and dialogs have no history entry, so a browser's own Back would change the screen under them, and
 * it would lead out of a room without a question. Such a step is undone, and counts as a press of the phone's back
 * button.
 */
export class BrowserBack {
  /** Where undone steps have led, until the change to that address has been announced. */
  private undone: string[] = [];
  /** Where a step came from that is being undone. */
  private origin: NavigationHistoryEntry | undefined;
  /** The same in a browser without the navigation API. */
  private originURL: string | undefined;
  private undoneAt = 0;
  private isOnDouble: boolean;

  constructor() {
    // A reload finds the state of before.
    history.replaceState(history.state ?? FIRST, '');
    this.isOnDouble = history.state === DOUBLE;
    // Whatever opens takes the focus. A page that the start has opened waits for a tap: browsers, too, let a step back
    // pass over what nobody has touched.
    for (const event of ['focusin', 'pointerdown'])
      document.addEventListener(event, () => setTimeout(() => this.doubleFirst()));
    if (!window.navigation) window.addEventListener('popstate', () => this.undoFromDouble());
    window.navigation?.addEventListener('currententrychange', ({ navigationType, from }) => {
      // A new address overtakes the return.
      if (navigationType === 'push') this.origin = undefined;
      if (navigationType !== 'traverse') return;
      this.origin ??= isForBackButton() ? from : undefined;
      if (!this.origin) return this.passRepeated(from);
      if (from.url !== location.href) this.undone.push(location.href);
      if (navigation.currentEntry?.key === this.origin.key) this.origin = undefined;
      else void this.returnTo(this.origin);
    });
  }

  /** Whether this change of the address opens no screen. */
  hasUndone(change: HashChangeEvent) {
    const { newURL } = change;
    if (!window.navigation) return this.undo(change);
    const isUndone = this.undone.shift() === newURL;
    if (!isUndone) this.undone = [];
    return isUndone;
  }

  /** Older browsers, such as Safari before 26.2, tell only the addresses, so every step counts as one back. */
  private undo({ oldURL, newURL, timeStamp }: HashChangeEvent) {
    const isStep = history.state !== null;
    // From a step forward no return arrives, and the next step is one of its own.
    if (timeStamp - this.undoneAt > RETURN_MS) this.originURL = undefined;
    this.undoneAt = timeStamp;
    history.replaceState(history.state ?? SHOWN, '');
    if (!isStep || !isForBackButton()) {
      this.originURL = undefined;
      return false;
    }
    this.originURL ??= oldURL;
    if (newURL === this.originURL) {
      this.originURL = undefined;
      pressBackButton();
    } else {
      history.forward();
    }
    return true;
  }

  /** Only a step back that ends in the app can count for what lies over the feed. */
  private doubleFirst() {
    // A step that is being undone moves the focus, too, where its address names a control.
    if (this.origin || this.originURL) return;
    if (history.state !== FIRST || !isForBackButton() || readerActivity() !== 'browsing') return;
    history.pushState(DOUBLE, '');
    this.isOnDouble = true;
  }

  /** No change of the address tells older browsers of this step. */
  private undoFromDouble() {
    const { isOnDouble } = this;
    this.isOnDouble = history.state === DOUBLE;
    if (!isOnDouble || history.state !== FIRST) return;
    if (!isForBackButton()) return history.back();
    history.forward();
    pressBackButton();
  }

  /** A step to an entry that would change nothing goes on to the next other one, or leaves the app. */
  private passRepeated({ index, url }: NavigationHistoryEntry) {
    const isRepeated = (address: string) => address === url || releasedDrafts.has(address);
    if (!isRepeated(location.href)) return;
    if (url !== location.href) this.undone.push(location.href);
    const entries = navigation.entries();
    const at = navigation.currentEntry!.index;
    const ahead = at < index ? entries.slice(0, at).reverse() : entries.slice(at + 1);
    const next = ahead.find(entry => !isRepeated(entry.url!));
    // Another navigation may overtake it.
    if (next) navigation.traverseTo(next.key).finished?.catch(() => undefined);
    // Before the first of them lies another site.
    else if (at < index) history.go(-at - 1);
  }

  private async returnTo({ key }: NavigationHistoryEntry) {
    try {
      await navigation.traverseTo(key).finished;
    } catch {
      // Another step has overtaken the return, and is undone in its turn; a new address decides what shows.
      return;
    }
    pressBackButton();
  }
}

function pressBackButton() {
  if (isSheetOfPhoneOpen()) document.dispatchEvent(new Event('backbutton'));
  else void askBackButtonHook();
}

const isForBackButton = () => isSheetOfPhoneOpen() || isScreenCovered() || isLayerInFront() || isInRoom();

/** A lobby that is still opening can be left at once. */
const isInRoom = () =>
  app.Views?.lobby?.isOpen ||
  (app.getInstance?.().screenClassName === 'story' && app.multiplayerManager?.playing);

/** A modal sheet of the simulated phone. It may have lost the focus to a control that the new address names. */
const isSheetOfPhoneOpen = () =>
  [...document.body.children].some(({ shadowRoot }) => shadowRoot?.querySelector(':modal'));
