/*
 * Checks which account links take effect, by opening them as the device would and reading the
 * unsent text or the set-up page.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { app } from '../../app/registry';
import { platform } from '../../platform/platform';
import { norvanStorage } from '../../storage/norvan-storage';
import { UnsentText } from '../../storage/unsent-text';
import { AccountSetUp } from '../set-up/account-set-up';
import { openAccountLink } from './open-account-link';
import { startSignOut } from './sign-out';

// Vitest lifts this above the imports, so `openAccountLink` gets the stub and doesn't wait for an
// account start that no test runs.
vi.mock('../start/when-account-is-settled', () => ({ whenAccountIsSettled: async () => undefined }));

const open = (path: string) => openAccountLink(`https://norvan.example/u/${path}`);

beforeEach(() => {
  norvanStorage.clear();
  Object.assign(platform, { device: { platform: 'android' }, openInBrowser() {} });
  Object.assign(app, { user: { isNewUser: () => false } });
  Object.assign(app.Managers, { analytics: { logEvent() {} }, userService: {} });
});

test('only a sign-out that began on this device forgets what is unsent, and only once', async () => {
  const text = new UnsentText('comment');
  text.keep('Half a thought');
  // No start of a sign-out is stored yet, so the link is ignored. The second link finds one and
  // deletes it, which is why the third is ignored again.
  await open('logout/ok');
  expect(text.read()).toBe('Half a thought');
  startSignOut();
  await open('logout/ok');
  expect(text.read()).toBe('');
  text.keep('Another');
  await open('logout/ok');
  expect(text.read()).toBe('Another');
});

// The page is one shared instance, so what the first link left on it is still there for the
// second. The second address has its @ written as `%40` and so also checks the decoding.
test.each(['closed', 'left open'])('one’s own link counts after a stranger’s was %s', async end => {
  const page = AccountSetUp.sharedInstance;
  const text = () => page.getElement().querySelector('.form-text')!.textContent;
  await open('reset/stranger@example.com/111111');
  expect(text()).toContain('stranger@example.com');
  if (end === 'closed') page.close();
  await open('reset/mina%40example.com/222222');
  expect(text()).toContain('mina@example.com');
  page.close();
});

test('a stranger’s link replaces no address for which the reader has asked for a code', async () => {
  const page = AccountSetUp.sharedInstance;
  await open('reset/stranger@example.com/111111');
  // The stored address and the changed form stand for a reader who has asked for a code.
  norvanStorage.set('accountSetupEmail', 'mina@example.com');
  page.changeForm({ form: 'createPassword' });
  await open('reset/stranger@example.com/111111');
  expect(page.getElement().querySelector('.form-text')!.textContent).toContain('mina@example.com');
  page.close();
});
