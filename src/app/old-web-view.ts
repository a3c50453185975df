import { WEB_VIEW_UPDATE_LINK } from '../config/environments';

const TEXTS = {
  title: 'WEBVIEW UPDATE NEEDED!',
  message: 'Your device webview is not compatible with this app. Go to the Google Play Store to update.',
};

/** Probes the newest features that the app uses. */
export const supportsES6 = () =>
  'findLast' in Array.prototype && 'structuredClone' in globalThis && 'any' in AbortSignal;

/** The texts for a start that has failed because of the web view, whatever it looked like; else nothing. */
export const oldWebViewTexts = () =>
  !supportsES6() && /Android/.test(navigator.userAgent) ? TEXTS : undefined;

/** Comes before the app is loaded: in such a web view the start fails long before the managers exist. */
export function offerWebViewUpdate() {
  if (oldWebViewTexts() && window.confirm(`${TEXTS.title}\n\n${TEXTS.message}\n`))
    location.href = WEB_VIEW_UPDATE_LINK;
}
