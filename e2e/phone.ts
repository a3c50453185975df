/*
 * Starts a set of services and a browser for one phone and hands both over together with the
 * page's errors. The services come first because the page's address is theirs, and whoever opens a
 * phone must call `stop()`, which closes the browser before the servers it talks to.
 */
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core';
import { findBrowser } from '../scripts/find-browser.mjs';
import { type RunningServices, startServices } from '../services/plumbing/start';

/** One reader's phone: the built app in a real browser, against servers of its own. */
export interface Phone {
  services: RunningServices;
  page: Page;
  context: BrowserContext;
  /** What the page has reported as errors. */
  errors: string[];
  stop(): Promise<void>;
}

const VIEWPORT = { width: 390, height: 844 };

export async function openPhone({ path = '/', open = true } = {}): Promise<Phone> {
  const services = await startServices({ port: 0, state: 'memory', page: 'dist' });
  const browser: Browser = await chromium.launch({ executablePath: findBrowser() });
  const context = await browser.newContext({ viewport: VIEWPORT, hasTouch: true, isMobile: true });
  const page = await context.newPage();
  const errors: string[] = [];
  // Both listeners are attached before the page opens, so errors during loading count too. The
  // returned `errors` is this same array and keeps growing.
  page.on('pageerror', error => errors.push(String(error)));
  page.on('console', message => message.type() === 'error' && errors.push(message.text()));
  if (open) await page.goto(services.address + path);
  return {
    services,
    page,
    context,
    errors,
    async stop() {
      await browser.close();
      await services.stop();
    },
  };
}
