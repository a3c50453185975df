import { waitAtMost } from '../core/timing/waits';
import { ConfirmModal } from '../core/ui/dialogs/confirm-modal';
import { isCodeMissing } from '../core/web/load-code';
import { hasUnsentWords, readerActivity } from './reader-activity';
import { app } from './registry';

/** It is named after all that it leads to, so every release has another one. */
const FIRST_SCRIPT = /<script type="module"[^>]* src="([^"]+)"/;
const PATIENCE = 5000;
/** A page that began anew so short a time ago was not helped by it: a server's machines may differ for a while. */
const LEAST_AGE = 60_000;

let running: Promise<boolean> | undefined;
/** A failed screen tells its place just after the screen behind it has come back, which may have asked already. */
let wantedPlace: string | undefined;

async function isReplaced() {
  const page = await fetch(location.pathname, { cache: 'no-store' });
  const [, script] = FIRST_SCRIPT.exec(await page.text()) ?? [];
  return script !== undefined && !document.querySelector(`script[src="${script}"]`);
}

const wasJustReloaded = () =>
  performance.now() < LEAST_AGE &&
  performance.getEntriesByType('navigation').some(entry => 'type' in entry && entry.type === 'reload');

/** A reload takes nothing from the reader. */
function isFree() {
  const activity = readerActivity();
  return (activity === 'browsing' || activity === 'starting') && !hasUnsentWords();
}

/** An address that leads back to where the reader is; that of a running story also names what it was begun with. */
function presentPlace() {
  const room = app.multiplayerManager?.multiplayerId;
  if (readerActivity() === 'room' && room) return `lobby/${room}/null/null`;
  return location.hash.slice(1).replace(/^(story\/[^/]+).*/, '$1/null/home');
}

export function startAnew(place = presentPlace()) {
  history.replaceState(null, '', place ? `#${place}` : location.pathname + location.search);
  location.reload();
}

async function outlive() {
  if (!(await waitAtMost(isReplaced(), PATIENCE))) return false;
  if (isFree()) {
    if (wasJustReloaded()) return false;
    startAnew(wantedPlace);
    return true;
  }
  const question = 'This needs the new version of the app. You come back to where you are.';
  const isAgreed = await new ConfirmModal().open(question, {
    headerLabel: 'Update is available!',
    okLabel: 'Update',
    cancelLabel: 'Not now',
  });
  if (isAgreed) startAnew(wantedPlace);
  return true;
}

/**
 * Where a release has taken away code that the page needs, the page starts anew, at the place that was wanted; but it
 * interrupts nobody without asking. False: the failure has another reason.
 */
export async function outliveRelease(wanted?: string): Promise<boolean> {
  if (!isCodeMissing()) return false;
  wantedPlace = wanted ?? wantedPlace;
  running ??= outlive().finally(() => {
    running = undefined;
    wantedPlace = undefined;
  });
  return running;
}

/** Not everything says that its code is missing, so the next screen is a good moment, too. */
export function watchForReleases() {
  window.addEventListener('norvan_screenchange', () => void (isFree() && outliveRelease()));
}
