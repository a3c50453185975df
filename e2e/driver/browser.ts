import { type Browser, chromium } from 'playwright-core';
import { findBrowser } from '../../scripts/find-browser.mjs';

/** A camera and a microphone that exist, and are granted without a question. */
export const FAKE_MEDIA = [
  '--use-fake-device-for-media-stream',
  '--use-fake-ui-for-media-stream',
  '--allow-loopback-in-peer-connection',
];

/** A full Chromium keeps hidden pages for its address bars, which take half of the processor time. */
const ADDRESS_BAR_PAGES = ['WebUIOmniboxPopup', 'WebUIOmniboxAimPopup'];

/** Playwright's own list, since the last switch of a name counts alone. An upgrade may bring others. */
const OFF_ANYWAY = [
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsUpgrades',
  'HttpsFirstBalancedModeAutoEnable',
  'LensOverlay',
  'MediaRouter',
  'PaintHolding',
  'SuppressFullscreenFromUnfocusedView',
  'ThirdPartyStoragePartitioning',
  'AvoidCorsURLLoaderRestartOnRedirect',
  'TcpPortRandomizationWin',
  'OptimizationHints',
  'NetworkTimeServiceQuerying',
  'AimEnabled',
  'PreconnectToSearch',
  'msForceBrowserSignIn',
  'msEdgeUpdateLaunchServicesPreferredVersion',
];

const LEAN = ['--disable-gpu', `--disable-features=${[...OFF_ANYWAY, ...ADDRESS_BAR_PAGES]}`];

const browsers = new Map<string, Promise<Browser>>();

/** Starting a browser is slow, so all phones with the same flags share one. */
export function sharedBrowser(flags: readonly string[] = []): Promise<Browser> {
  const key = flags.join(' ');
  const browser =
    browsers.get(key) ?? chromium.launch({ executablePath: findBrowser(), args: [...LEAN, ...flags] });
  browsers.set(key, browser);
  return browser;
}

export async function closeBrowsers() {
  const running = [...browsers.values()];
  browsers.clear();
  await Promise.all(running.map(async browser => (await browser).close()));
}
