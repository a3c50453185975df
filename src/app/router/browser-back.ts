import { askBackButtonHook } from '../../core/ui/back-button';
import { isScreenCovered } from '../../core/ui/overlay';

/**
 * Pages, sheets and dialogs have no history entry, so a browser's own Back would change the screen under them.
 * Such a step is undone, and counts as a press of the phone's back button.
 */
export class BrowserBack {
  /** Where the step has led and where it came from, until the change to that address has been announced. */
  private undone: (string | null)[] = [];
  private isReturning = false;

  constructor() {
    // Old web views lack it, and have no Back of their own either.
    window.navigation?.addEventListener('currententrychange', ({ navigationType, from }) => {
      if (navigationType !== 'traverse' || this.isReturning) return;
      if (isSheetOfPhoneOpen() || isScreenCovered()) void this.returnTo(from);
      else this.passRepeated(from);
    });
  }

  /** Whether this change of the address opens no screen. */
  hasUndone({ newURL }: HashChangeEvent) {
    const isUndone = this.undone.shift() === newURL;
    if (!isUndone) this.undone = [];
    return isUndone;
  }

  /** A step to an entry with the same address would change nothing: it goes on to the next other one, or leaves the app. */
  private passRepeated({ index, url }: NavigationHistoryEntry) {
    if (url !== location.href) return;
    const entries = navigation.entries();
    const at = navigation.currentEntry!.index;
    const ahead = at < index ? entries.slice(0, at).reverse() : entries.slice(at + 1);
    const next = ahead.find(entry => entry.url !== url);
    // Another navigation may overtake it.
    if (next) navigation.traverseTo(next.key).finished?.catch(() => undefined);
    // Before the first of them lies another site.
    else if (at < index) history.go(-at - 1);
  }

  private async returnTo({ key, url }: NavigationHistoryEntry) {
    if (url !== location.href) this.undone.push(location.href, url);
    this.isReturning = true;
    try {
      await navigation.traverseTo(key).finished;
    } catch {
      // Another navigation has overtaken the return, and decides what shows.
      return;
    } finally {
      this.isReturning = false;
    }
    if (isSheetOfPhoneOpen()) document.dispatchEvent(new Event('backbutton'));
    else await askBackButtonHook();
  }
}

/** The simulated phone's modal sheets hold the focus. */
const isSheetOfPhoneOpen = () => Boolean(document.activeElement?.shadowRoot?.querySelector(':modal'));
