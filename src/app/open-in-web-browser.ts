/*
 * Picks the address for a named page, from the client configuration or else from the built-in
 * list, and hands it to the platform to open.
 */
import { CLIENT_CONFIG } from '../config/client-config';
import { HOW_TO_WRITE_LINK, WRITER_REGISTRATION_LINK, websiteUrl } from '../config/environments';
import { platform } from '../platform/platform';
import { app } from './registry';

const BUILT_IN = {
  NorvanSignUpURL: WRITER_REGISTRATION_LINK,
  HowToMakeGames: HOW_TO_WRITE_LINK,
  NorvanHomeURL: websiteUrl,
};

/** Opens a page of the product's web site outside the app. */
export const OpenInWebBrowser = {
  open(type: keyof typeof BUILT_IN, target = '_blank', features?: string) {
    const address = app.clientConfig.getValue(CLIENT_CONFIG.OpenInWebBrowser, type);
    // An empty configured address falls back to the built-in one as well, not just an absent one.
    platform.openInBrowser(address || BUILT_IN[type], target, features);
  },
};
