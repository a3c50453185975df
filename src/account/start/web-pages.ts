import { app } from '../../app/registry';
import { PRIVACY_POLICY_LINK, TERMS_OF_USE_LINK, WINDOW_OPEN_FEATURES } from '../../config/environments';
import { platform } from '../../platform/platform';

/** Opens one of the product's web pages in a window of the app and notes it. */
export function openWebPage(address: string, event: string) {
  app.Managers.analytics.logEvent(event, {});
  platform.openInApp(address, '_blank', WINDOW_OPEN_FEATURES);
}

/** `location` says in the analytics where the link stood. */
export const showTermsOfUse = (location = '') =>
  openWebPage(TERMS_OF_USE_LINK, `login_terms_of_use${location}`);

export const showPrivacyPolicy = (location = '') =>
  openWebPage(PRIVACY_POLICY_LINK, `login_privacy_policy${location}`);
